/*
 * Shows a question with a box, a unit and a keypad, and takes a typed number as the answer. The
 * accepted answers go into _number, whose limit sets the width of the box. A key changes _number
 * first and showNumber then redraws from its text, so the display holds no value of its own.
 */
#include "assessment/qtypes/qtype5.hpp"

#include "assessment/Area.hpp"
#include "assessment/quentaUI/quentaNumPad.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "assessment/quentaUI/quentaUIdresser.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

constexpr double SIZE = 28;    // of the number and its unit
constexpr double DIGIT = 28;   // width of the box for each letter
constexpr double BORDER = 15;  // of the panel
constexpr double GAP = 10;     // between box, unit and number
constexpr double TO_PAD = 60;  // beyond box and unit
constexpr double PICTURE_TEXT = 48;

}  // namespace

qtype5::qtype5(const Item& item, EngineHost& host)
    : NarratedQuestion(item, host), _number(quentaTools::splitList(item.text("sCorrect"))) {}

void qtype5::build() {
  openPassage();
  addQuestion(questionText(), textStyle(quentaTools::QUESTION_SIZE));
  const auto picture = addPicture(shownContent(), textStyle(PICTURE_TEXT));
  _entry = add(makeEntry());
  _entry->setName("entry");
  placeAnswers({_entry}, room(), picture);
}

Ref<Sprite> qtype5::makeEntry() {
  auto entry = make<Sprite>();
  const auto pad = make<quentaNumPad>(toInt(item().text("ccsgrade")) > 3);
  pad->pressed = [this](const std::string& key) {
    _number.press(key);
    showNumber();
  };
  const std::string& name = item().text("userentry");
  // A blank stands in for a missing unit, because the height of the box is derived from the unit's
  // text.
  const auto unit = make<ItemText>(name.empty() ? " " : name, textStyle(SIZE));
  const double boxWidth = DIGIT * static_cast<double>(_number.limit());
  const double boxHeight = 1.5 * unit->height();
  const double boxY = BORDER + (pad->height() - boxHeight) / 2;
  const bool unitFirst = name == "$";
  const double boxX = unitFirst ? BORDER + unit->width() + GAP : BORDER;
  // Holds for either order of box and unit, as both take the same width together. The gap between
  // them uses 10 of the 60, leaving 50 before the pad.
  const double padX = BORDER + boxWidth + unit->width() + TO_PAD;

  entry->add(quentaUIdresser::panel("fluencybck", padX + pad->width() + BORDER, pad->height() + 2 * BORDER))
      ->setAlpha(0.75);
  entry->add(quentaUIdresser::panel("fillinbck", boxWidth, boxHeight))->setPosition(boxX, boxY);
  const double unitY = boxY + (boxHeight - unit->height()) / 2;
  entry->add(unit)->setPosition(unitFirst ? BORDER : BORDER + boxWidth + GAP, unitY);
  entry->add(pad)->setPosition(padX, BORDER);
  // The right end and top of the number, set so that it stands level with the unit's last line.
  _end = {boxX + boxWidth - GAP, unitY + unit->lastLine()};
  return entry;
}

void qtype5::showNumber() {
  if (_shown) _shown->leave();
  _shown = nullptr;
  if (_number.text().empty()) return;
  _shown = _entry->add(make<ItemText>(quentaTools::formatNumber(_number.text()), textStyle(SIZE)));
  // Placed by its right end, so that digits grow to the left as they are typed.
  _shown->setPosition(_end.x - _shown->width(), _end.y);
}

}  // namespace om::assessment
