/*
 * Draws a notice with an OK button itself, without a picture of the library, and opens it when the
 * show event brings a text. Panel, button and label are placed once in the constructor; the
 * message is centred anew each time, because its width changes.
 */
#include "view/MessageView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/TextField.hpp"

namespace om {

namespace {

constexpr double WIDTH = 520;
constexpr double HEIGHT = 220;
constexpr double MARGIN = 20;
constexpr double BUTTON_WIDTH = 94;
constexpr double BUTTON_HEIGHT = 50;

// Rounded to a whole number, so that edges do not fall between pixels: a width of 93 in 520 would
// start at 213.5 and starts at 214.
double centred(double width, double in) { return roundHalfUp((in - width) / 2); }

}  // namespace

MessageView::MessageView() : ModalPanel(0) {
  const auto panel = add(make<Sprite>());
  const Gradient grey{{0, 0}, {0, HEIGHT}, {{0, 0xF8F8F8}, {1, 0xDDDDDD}}};
  panel->graphics().rect({0, 0, WIDTH, HEIGHT}, fill(grey).withLine(2, 0x999999));
  panel->setPosition(centred(WIDTH, Stage::WIDTH), centred(HEIGHT, Stage::HEIGHT));
  _text = panel->add(make<TextField>("", TextFieldStyle{.size = 16}));
  _text->setY(MARGIN);

  const auto button = panel->add(make<Sprite>());
  button->graphics().rect({0, 0, BUTTON_WIDTH, BUTTON_HEIGHT}, fill(0xFFFFFF));
  button->setPosition(centred(BUTTON_WIDTH, WIDTH), HEIGHT - MARGIN - BUTTON_HEIGHT);
  const auto label = button->add(make<TextField>("OK", TextFieldStyle{.size = 16}));
  label->setPosition(centred(label->width(), BUTTON_WIDTH), centred(label->height(), BUTTON_HEIGHT));
  button->setButton(true);
  on(*button, Pointer::Click, [this] { close(); });
}

void MessageView::onAddedToStage() {
  GlobalDispatcher::getInstance().addEventListener(AppEvent::SHOW_MESSAGE, *this, &MessageView::onShow);
}

void MessageView::onShow(const std::string& text) {
  // The base's setMessage looks in a library picture, which this panel does not have, so the text
  // is set directly.
  _text->setText(text);
  _text->setX(centred(_text->width(), WIDTH));
  // No Enter action is given, so that key does not close the notice.
  open();
}

}  // namespace om
