/*
 * Lets the chosen answer appear in the blank of a question. build() decides where the blank is and
 * keeps that sprite in _place. After that there are two ways: a reading item with text answers has
 * its whole sentence set anew with the answer in it, while otherwise a copy of the answer is laid
 * over the blank or the picture. A filled _sentence is what tells press() to take the first way.
 */
#include "assessment/qtypes/qtype2.hpp"

#include <algorithm>

#include "assessment/quentaUI/ItemMarkup.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

constexpr const char* BLANK = "<emptybox>";
constexpr double SENTENCE = 0.8 * area::TEXT_WIDTH;
constexpr std::size_t LONGEST_GAP = 10;  // letters, in a sentence
constexpr double PADDING = 10;           // in the blank, around the widest answer
constexpr Point MOST_BLANK{450, 80};     // longer answers become smaller in it
constexpr Point PICTURE_BLANK{180, 80};  // for answers that are pictures

}  // namespace

void qtype2::build() {
  const std::string& shown = shownContent();
  const bool isLost = isPicture(shown) && !host().picture(shown);
  // The question gets the blank if it has one already, if there is nothing under it, or if the
  // picture cannot be had, as there would be no other place for the answer.
  const bool inQuestion = hasBlank(questionText()) || shown.empty() || isLost;
  const bool inText = !inQuestion && !isPicture(shown);
  const bool writes = host().isReading() && (inQuestion || inText) && !answersArePictures();
  const auto style = [&](double size, bool blank) {
    ItemTextStyle made = textStyle(host().isReading() ? readingSize() : size);
    // The blank is measured with the answers at this font size, so the size must be settled first.
    if (blank) made.blank = blankSize(made.size);
    if (writes) made.width = std::min(SENTENCE, room().width);
    return made;
  };
  openPassage();
  addIntroduction();
  const auto question = addQuestion(inQuestion ? withBlank(questionText()) : questionText(),
                                    style(quentaTools::QUESTION_SIZE, inQuestion), Speaker::WithAnswers);
  const auto picture = addPicture(inText ? withBlank(shown) : shown, style(textSize(), inText), Speaker::WithAnswers);
  addCards({});
  placeCards(picture);

  _place = inQuestion ? question : picture.picture;
  if (writes) {
    _sentence = withBlank(inQuestion ? questionText() : shown);
    // Up to ten underscores stand for the blank: a longest answer of 14 letters gives 10, one of 6
    // gives 6.
    write(std::string(std::min(longestText(), LONGEST_GAP), '_'));
    return;
  }
  // On a picture the cast gives nullptr and _blank stays empty, which placeCopy() takes as the
  // sign to use the item's offsets.
  if (const auto text = std::dynamic_pointer_cast<ItemText>(_place)) {
    _blank = text->blank();
    text->add(quentaUIdresser::panel("fillinbck", _blank.width, _blank.height))->setPosition(_blank.x, _blank.y);
  }
}

double qtype2::textSize() const { return host().isReading() ? readingSize() : quentaTools::getFontSize(longestText()); }

// More pictures than "qImg" accounts for means that some belong to answers.
bool qtype2::answersArePictures() const { return pictures().size() > picturesIn({"qImg"}).size(); }

void qtype2::write(const std::string& words) {
  // Works on a copy, so that _sentence keeps its BLANK for the next answer. Without BLANK in it,
  // replace() would throw.
  std::string text = _sentence;
  text.replace(text.find(BLANK), std::string(BLANK).size(), words);
  ItemTextStyle style = textStyle(readingSize());
  style.width = std::min(SENTENCE, room().width);
  _place->removeAll();
  _place->add(make<ItemText>(text, style));
}

ItemTextStyle qtype2::answerStyle(double size) const {
  ItemTextStyle style = textStyle(size);
  style.width = MOST_BLANK.x - 2 * PADDING;
  return style;
}

Point qtype2::blankSize(double size) const {
  const auto answers = texts();
  if (answersArePictures() || answers.empty()) return PICTURE_BLANK;
  Point blank;
  for (const auto& answer : answers) {
    // A text is made only to be measured: an answer 200 wide asks for a blank of 220.
    const ItemText shown(answer, answerStyle(size));
    blank = {std::max(blank.x, shown.width() + 2 * PADDING), std::max(blank.y, shown.height())};
  }
  return {std::min({blank.x, MOST_BLANK.x, room().width}), std::min(blank.y, MOST_BLANK.y)};
}

void qtype2::press(Sprite& card) {
  // Takes away the earlier copy and its mark. It must come before markOnly(), or it would clear
  // the new mark.
  empty();
  markOnly(&card);
  if (!_sentence.empty()) {
    write(content(card));
    return;
  }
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
  return make<ItemText>(content(card), answerStyle(textSize()));
}

void qtype2::placeCopy() {
  _place->add(_copy);
  if (_blank.empty()) {
    double widest = 0;
    // Narrower answers are centred within the width of the widest: if that is 100, one of 60
    // starts 20 further right.
    for (const auto& card : cards()) widest = std::max(widest, makeContent(*card)->width());
    _copy->setPosition(toInt(item().text("targetOffsetX")) + (widest - _copy->width()) / 2,
                       toInt(item().text("targetOffsetY")));
    return;
  }
  if (_copy->width() > _blank.width - PADDING || _copy->height() > _blank.height - PADDING) {
    _copy->setScale(std::min(_blank.width / _copy->width(), _blank.height / _copy->height()));
  }
  // Width and height follow the scale, so the middle is worked out after the shrinking.
  const Point middle = _blank.centre();
  _copy->setPosition(middle.x - _copy->width() / 2, middle.y - _copy->height() / 2);
}

}  // namespace om::assessment
