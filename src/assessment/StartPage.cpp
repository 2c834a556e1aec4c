/*
 * Lays out the fields and buttons of the first page and passes on what was typed. The page checks
 * nothing itself: a press reads the fields at that moment and hands their texts to begin or
 * preview, which the owner sets. The password field and the buttons are kept as members, because
 * setBusy and askForPassword reach for them after the page is built.
 */
#include "assessment/StartPage.hpp"

#include <utility>

#include "assessment/Area.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "pictures/Tones.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr Colour TEXT = 0x333333;
constexpr double TITLE_Y = 70;
constexpr double TITLE_SIZE = 40;
constexpr double FIRST_FIELD = 180;
constexpr double ROW = 70;
constexpr double LABEL_WIDTH = 170;
// Its y stays 0, since each field brings its own; x and width also line up the buttons.
constexpr Rect BOX{391, 0, 320, 48};  // of what is typed
constexpr double MARGIN = 10;
constexpr double TEXT_SIZE = 24;
constexpr double BUTTONS_Y = 410;
constexpr double PREVIEW_Y = 540;
constexpr double BUTTON_LIFT = 5;  // beside a field
constexpr double BETWEEN_BUTTONS = 168;

}  // namespace

StartPage::StartPage(bool offersPreview) {
  const auto title = add(quentaTools::makeText(
      "Orvanta Assessment", {.width = area::WIDTH, .size = TITLE_SIZE, .align = Align::Centre, .colour = tones::INK}));
  title->setY(TITLE_Y);
  const auto account = addField("Account #", FIRST_FIELD);
  const auto username = addField("Username", FIRST_FIELD + ROW);
  _password = addField("Password", FIRST_FIELD + 2 * ROW);
  _password->setPassword(true);
  // Makes one handler for each subject. It holds the fields themselves, not their texts, so it
  // sees what is typed later; `this` is a bare pointer, so the handler must not run once the page
  // is gone.
  const auto start = [this, account, username](bool reading) {
    return [this, account, username, reading] {
      // Without an owner's function a press does nothing.
      if (begin) begin({account->text(), username->text(), _password->text()}, reading);
    };
  };
  addButton("Math", {BOX.x, BUTTONS_Y}, start(false));
  addButton("Reading", {BOX.x + BETWEEN_BUTTONS, BUTTONS_Y}, start(true));
  // Whatever both kinds of users need has to be added above this line.
  if (!offersPreview) return;
  const auto item = addField("Item", PREVIEW_Y);
  addButton("Preview", {BOX.x + BOX.width + 2 * MARGIN, PREVIEW_Y - BUTTON_LIFT}, [this, item] {
    if (preview) preview(item->text());
  });
}

Ref<Text> StartPage::addField(const std::string& label, double y) {
  const auto text = add(quentaTools::makeText(
      label, {.width = LABEL_WIDTH, .size = TEXT_SIZE, .align = Align::Right, .colour = tones::INK}));
  // Puts the label's right edge 10 before the box: 391 - 10 - 170 = 211. Half the difference in
  // height centres it on the box.
  text->setPosition(BOX.x - MARGIN - LABEL_WIDTH, y + (BOX.height - text->height()) / 2);

  const auto box = add(make<Sprite>());
  box->graphics().roundRect({BOX.x, y, BOX.width, BOX.height}, 24, fill(0xFFFFFF).withLine(2, tones::ONES.edge));
  const auto input = make<Text>("", TextFormat{.size = TEXT_SIZE, .colour = TEXT, .bold = true});
  input->setName(label);
  input->setInput(true);
  // The height has to be set before the position below, which centres the field by it.
  input->setFieldHeight(input->textHeight() + 2 * Text::BORDER);
  input->setFieldWidth(BOX.width - 2 * MARGIN, false);
  input->setPosition(BOX.x + MARGIN, y + (BOX.height - input->height()) / 2);
  // The field is 20 narrower than its box, so a press on the margin must put the cursor in the
  // field too.
  on(*box, Pointer::Press, [input] { Platform::current().stage().setFocus(input); });
  return add(input);
}

void StartPage::addButton(const std::string& label, Point at, std::function<void()> pressed) {
  const auto art = make<Picture>("dialogBtn");
  // Art without a text of this name still makes a button, only unlabelled.
  if (const auto text = art->find<Text>("btnText")) text->setText(label);
  const auto button = add(make<quentaBtn>(art));
  button->setName(label);
  button->setPosition(at);
  button->released = std::move(pressed);
  button->setState(quentaBtn::State::On);
  // Kept so that setBusy reaches it; that goes for Preview as well.
  _buttons.push_back(button);
}

void StartPage::setBusy(bool busy) {
  // Just the buttons are switched; the fields can still be typed in.
  for (const auto& button : _buttons) button->setState(busy ? quentaBtn::State::Off : quentaBtn::State::On);
}

void StartPage::askForPassword() {
  // Account and username stay, so that only the password has to be typed again.
  _password->setText("");
  Platform::current().stage().setFocus(_password);
}

}  // namespace om::assessment
