/*
 * Lays out a choice question with several right answers, and returns the marked letters joined by
 * commas. The base class keeps the marks; this code adds text sizes, the picture's place and a
 * spoken and written hint when too few are marked.
 */
#include "assessment/qtypes/qtype8.hpp"

#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/text/Utf8.hpp"

namespace om::assessment {

namespace {

constexpr const char* WARNING = "type8warn.mp3";
constexpr double WARNING_SECONDS = 3;
constexpr std::size_t LONG_QUESTION = 350;  // letters

}  // namespace

std::vector<std::string> qtype8::sounds() const {
  auto files = ChoiceQuestion::sounds();
  if (host().narratesByItself()) files.emplace_back(WARNING);
  return files;
}

void qtype8::build() {
  // A question of 351 letters is set at three quarters of the usual size, one of 350 at full size.
  // With a passage, readingSize() is used instead.
  const double size = quentaTools::QUESTION_SIZE * (toLetters(questionText()).size() > LONG_QUESTION ? 0.75 : 1);
  openPassage();
  addIntroduction();
  addQuestion(questionText(), textStyle(hasPassage() ? readingSize() : size));
  addCards({.underPicture = !shownContent().empty(), .wait = false});
  const std::string& shown = shownContent();
  auto picture =
      addPicture(shown, textStyle(host().isReading() ? quentaTools::getFontSizePassage(toLetters(shown).size())
                                                     : quentaTools::getFontSize(longestText())));
  picture.above = 1.0 / 6;
  picture.below = 1.0 / 3;
  placeCards(picture);
}

std::string qtype8::answer() const {
  std::string all;
  for (const auto& letter : marked()) all += (all.empty() ? "" : ",") + letter;
  return all;
}

void qtype8::refuseNext() {
  // With nothing marked the base class's reply fits; the hint about two answers is for a child who
  // has begun.
  if (marked().empty()) {
    ChoiceQuestion::refuseNext();
    return;
  }
  if (host().narratesByItself()) host().say(WARNING, nullptr);
  host().notice("There are at least two answers.", WARNING_SECONDS);
}

}  // namespace om::assessment
