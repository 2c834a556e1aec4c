/*
 * Shows a message with one or two buttons and reports which was chosen. The constructor sizes the
 * box to its text, adds the buttons for the type and starts the slide into place. The dark screen
 * behind is drawn only once the dialog is on the stage, since its size depends on where the dialog
 * stands. Each button leads to close, which takes the dialog away and then tells the answer.
 */
#include "assessment/quentaUI/quentaDialog.hpp"

#include <algorithm>
#include <utility>

#include "assessment/Area.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr double PADDING = 45;
constexpr double SIDE = 30;  // of a pair of buttons
constexpr double SLIDE = 6;
constexpr double TEXT_SIZE = 18;

}  // namespace

quentaDialog::quentaDialog(const std::string& text, Type type, std::function<void(Answer)> closed)
    : _closed(std::move(closed)), _screen(add(make<Sprite>())) {
  _screen->setName("dialogscrn");

  const auto box = add(make<Sprite>());
  const auto ground = box->add(make<Picture>("dialogbck"));
  const auto message = quentaTools::makeText(text, {.width = ground->width() - 2 * PADDING, .size = TEXT_SIZE});
  message->setPosition(PADDING, PADDING);
  const double buttons = make<Picture>("dialogBtn")->height();
  // One padding each above the text, between text and buttons, and below them: a text 200 high
  // with buttons of 40 needs 200 + 135 + 40 = 375.
  const double height = std::max(ground->height(), message->height() + 3 * PADDING + buttons);
  if (height > ground->height()) {
    // The grid keeps the border of the picture unstretched, so only its middle grows with the
    // height.
    ground->setScaleGrid(Rect{PADDING, PADDING, ground->width() - 2 * PADDING, ground->height() - 2 * PADDING});
    ground->setHeight(height);
  }
  box->add(message);
  switch (type) {
    case Type::OK:
      addButtons(*box, {{"OK", Answer::Ok}});
      break;
    case Type::YesNo:
      addButtons(*box, {{"Yes", Answer::Yes}, {"No", Answer::No}});
      break;
    case Type::SkipBack:
      addButtons(*box, {{"Skip", Answer::Skip}, {"Finish", Answer::Back}});
      break;
  }
  const double y = (area::HEIGHT - height) / 2;
  box->setPosition((area::WIDTH - ground->width()) / 2, y - SLIDE);
  box->setAlpha(0);
  tween(*box, 0.5).alpha(1).y(y).ease(Ease::ExpoOut);
}

// The area reaches down to the foot of the stage, below the top bar, or stands in the middle of the stage.
void quentaDialog::onAddedToStage() {
  // The stage's foot is turned into the dialog's own space, so the screen fits wherever the parent
  // stands.
  const double foot = fromStage({0, Stage::HEIGHT}).y;
  const double top = std::min(area::HEIGHT - foot, -area::TO_THE_TOP_BAR);
  _screen->graphics().clear().rect({Stage::WIDE.x, top, Stage::WIDE.width, foot - top}, fill(0, 0.3));
}

// One in the middle, or the first at the right and the second at the left. The safe answer is green.
void quentaDialog::addButtons(Sprite& box, const std::vector<Choice>& choices) {
  // Measured once, before any button is added, so that the first button cannot shift the second.
  // Ground and message must be in the box by then.
  const double width = box.width();
  const double height = box.height();
  for (const Choice& choice : choices) {
    const bool safe = choice.answer != Answer::Skip && choice.answer != Answer::No;
    const auto art = make<Picture>(safe ? "dialogBtn" : "dialogBtnBlue");
    if (const auto label = art->find<Text>("btnText")) label->setText(choice.label);
    const auto button = box.add(make<quentaBtn>(art));
    button->setName(choice.label);
    const bool first = choice.answer == choices.front().answer;
    const double x = choices.size() == 1 ? (width - art->width()) / 2 : first ? width - art->width() - SIDE : SIDE;
    button->setPosition(x, height - art->height() - PADDING);
    button->released = [this, answer = choice.answer] { close(answer); };
    button->setState(quentaBtn::State::On);
  }
}

void quentaDialog::close(Answer answer) {
  const auto self = ref();  // until the answer is told
  // Emptied before the call, so the answer is told once at most, even if close runs again.
  const auto told = std::exchange(_closed, nullptr);
  leave();
  if (told) told(answer);
}

}  // namespace om::assessment
