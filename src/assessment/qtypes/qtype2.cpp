#include "assessment/qtypes/qtype2.hpp"

#include <algorithm>

#include "assessment/quentaUI/ItemMarkup.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

constexpr double PADDING = 10;           // in the blank, around the widest answer
constexpr Point PICTURE_BLANK{180, 80};  // for answers that are pictures

}  // namespace

void qtype2::build() {
  const std::string& shown = item().text("qImg");
  const bool inQuestion = hasBlank(questionText()) || shown.empty();
  const bool inText = !inQuestion && !isPicture(shown);
  const auto style = [this](double size, bool blank) {
    ItemTextStyle made = textStyle(size);
    if (blank) made.blank = blankSize(size);
    return made;
  };
  addIntroduction();
  const auto question = addQuestion(inQuestion ? withBlank(questionText()) : questionText(),
                                    style(quentaTools::QUESTION_SIZE, inQuestion), Speaker::WithAnswers);
  const auto picture = addPicture(inText ? withBlank(shown) : shown, style(textSize(), inText), Speaker::WithAnswers);
  addCards({});
  placeAnswers(cards(), room(), picture);

  _place = inQuestion ? question : picture.picture;
  if (const auto text = std::dynamic_pointer_cast<ItemText>(_place)) {
    _blank = text->blank();
    text->add(quentaUIdresser::panel("fillinbck", _blank.width, _blank.height))->setPosition(_blank.x, _blank.y);
  }
}

double qtype2::textSize() const { return quentaTools::getFontSize(longestText()); }

Point qtype2::blankSize(double size) const {
  const auto answers = texts();
  if (pictures().size() > picturesIn({"qImg"}).size() || answers.empty()) return PICTURE_BLANK;
  Point blank;
  for (const auto& answer : answers) {
    const ItemText shown(answer, textStyle(size));
    blank = {std::max(blank.x, shown.width() + 2 * PADDING), std::max(blank.y, shown.height())};
  }
  return blank;
}

void qtype2::press(Sprite& card) {
  empty();
  markOnly(&card);
  _copy = makeContent(card);
  _copy->setName("answer");
  _copy->setButton(true);
  on(*_copy, Pointer::Press, [this] { empty(); });
  placeCopy();
}

void qtype2::empty() {
  markOnly(nullptr);
  if (_copy) _copy->leave();
  _copy = nullptr;
}

Ref<Sprite> qtype2::makeContent(const Sprite& card) const {
  if (isPicture(content(card))) return picture(content(card));
  return make<ItemText>(content(card), textStyle(textSize()));
}

void qtype2::placeCopy() {
  _place->add(_copy);
  if (_blank.empty()) {
    double widest = 0;
    for (const auto& card : cards()) widest = std::max(widest, makeContent(*card)->width());
    _copy->setPosition(toInt(item().text("targetOffsetX")) + (widest - _copy->width()) / 2,
                       toInt(item().text("targetOffsetY")));
    return;
  }
  if (_copy->width() > _blank.width - PADDING || _copy->height() > _blank.height - PADDING) {
    _copy->setScale(std::min(_blank.width / _copy->width(), _blank.height / _copy->height()));
  }
  const Point middle = _blank.centre();
  _copy->setPosition(middle.x - _copy->width() / 2, middle.y - _copy->height() / 2);
}

}  // namespace om::assessment
