/*
 * Runs the check of a calculation and speaks a right answer while its pictures glow. check()
 * brings in the line or its labels as the form needs, waits, and speaks only if the answer is
 * right; completeCheck() ends it either way. speakStory() turns phrases into spoken words, with
 * pictures that picturesOf() collects from the sentence and the line. Where the pupil draws, the
 * solution that was drawn decides which numbers are spoken.
 */
#include <algorithm>

#include "controller/task/types/numberLines/NumberLinesOperationController.hpp"

// The check of a calculation: the jumps glow while their numbers are spoken.
namespace om {

std::vector<SoundCue> NumberLinesOperationController::sounds() {
  auto cues = NumberLinesController::sounds();
  for (const Story& story : {labelledStory(), drawnStory()}) {
    for (const Phrase& phrase : story) {
      if (!phrase.word.empty()) cues.push_back(languageCue(phrase.word));
    }
  }
  return cues;
}

// A wrong answer ends it at once: its values or jumps are then shown as wrong and taken away.
Sequence NumberLinesOperationController::check() {
  const double toLook = secondsToLook();
  double seconds = 0;
  if (form() == Form::Hidden) {
    if (checkShowsLine()) seconds = animateHelpRow();
  } else if (form() != Form::Labelled) {
    line()->showLabels();
  }
  co_await seconds;
  if (isCorrect()) {
    if (form() == Form::Hidden) {
      line()->showLabels();
      // The time to look runs from the start of the check: of 2 seconds, 1.5 are left after an
      // animation of 0.5, and a longer animation leaves no wait.
      co_await std::max(toLook - seconds, 0.0);
    }
    showSolution();
    co_await speakAnswer();
  }
  completeCheck();
}

// Jumps that the directions name come first, one for each position of a number that is drawn.
bool NumberLinesOperationController::checkAudReq() {
  if (!drawn() || _audReqArray.empty() || scale().style() == LineScale::Style::Numbers)
    return NumberLinesController::checkAudReq();
  const auto& made = drawn()->landings();
  const auto isDrawn = [this](int position) {
    // The last position is the result, which is no jump to be named. So the search stops before
    // it, and end() - 1 means not found.
    return std::find(_positions.begin(), _positions.end() - 1, position) != _positions.end() - 1;
  };
  const auto asked = std::count_if(_audReqArray.begin(), _audReqArray.end(), isDrawn);
  for (int solution = 0; solution < _maxSolutions; ++solution) {
    const auto right = landings(solution);
    // With two numbers named, three landings in the solution and one drawn, only the first is
    // compared. The minimum also keeps equal() inside both lists.
    const auto named = std::min({asked, std::ssize(right), std::ssize(made)});
    if (std::equal(right.begin(), right.begin() + named, made.begin())) return true;
  }
  // No solution starts as the pupil's jumps do, so all of them are taken back.
  drawn()->rejectAll();
  return false;
}

// The sentence tells what the pupil has drawn, where several solutions are right.
void NumberLinesOperationController::showSolution() {
  if (!drawn()) return;
  const auto values = currentDisplay();
  for (std::size_t i = 0; i < _helpItems.size(); ++i) {
    if (_helpItems[i]->written() != values.at(i)) _helpItems[i]->write(values[i]);
  }
}

double NumberLinesOperationController::speakAnswer() {
  if (form() == Form::Labelled) return speakStory(labelledStory());
  // The watched and hidden forms take the empty story and so have their sentence read.
  const Story story = form() == Form::Drawn ? drawnStory() : Story();
  return story.empty() ? narrateDisplay() : speakStory(story);
}

double NumberLinesOperationController::speakStory(const Story& story) {
  // Jumps that match no solution fall back to the first one.
  const int solution = drawn() ? drawnSolution().value_or(0) : 0;
  std::vector<Spoken> words;
  for (const auto& [word, sign, number, closing, pause] : story) {
    if (number) {
      const int position = _positions.at(*number);
      words.push_back(Spoken::number(answerAt(position, solution), picturesOf(position), closing, IN_PARTS));
    } else {
      // A sign that isn't in the sentence gives the index after the last token, where the base has
      // no picture.
      const auto token = std::find(_taskArray.begin(), _taskArray.end(), Token(sign));
      words.emplace_back(word, picturesOf(static_cast<int>(token - _taskArray.begin())));
    }
    if (pause > 0) words.emplace_back(SoundCue{.pause = pause});
  }
  return speak(*this, words);
}

std::vector<Ref<Sprite>> NumberLinesOperationController::picturesOf(int position) const {
  auto pictures = NumberLinesController::picturesOf(position);
  const auto found = std::find(_positions.begin(), _positions.end(), position);
  if (found == _positions.end()) return pictures;
  const auto onLine = jumpsOf(static_cast<std::size_t>(found - _positions.begin()));
  pictures.insert(pictures.end(), onLine.begin(), onLine.end());
  return pictures;
}

std::vector<Ref<Sprite>> NumberLinesOperationController::jumpsOf(std::size_t number) const {
  const auto numbers = answers(drawn() ? drawnSolution().value_or(0) : 0);
  // The index in this list also picks the curve and the point, so jumps() has to keep the order in
  // which they are drawn.
  const auto all = drawn() ? jumps(numbers) : _jumps->jumps();
  std::vector<Ref<Sprite>> pictures;
  for (std::size_t i = 0; i < all.size(); ++i) {
    const bool isTotal = all[i].point == LineJump::Point::None;
    if (all[i].number == number && all[i].spoken) {
      pictures.push_back(!drawn() ? _jumps->curve(i) : isTotal ? drawn()->total() : drawn()->curve(i));
    }
    // No curve bears the count, so the 3 of 3 x 4 glows as the points of the three jumps.
    if (all[i].countedBy == number) pictures.push_back(drawn() ? Ref<Sprite>(drawn()->point(i)) : _jumps->point(i));
  }
  const auto tick = scale().tickOf(*numbers.at(number));
  if (number == numberOnTick() && tick) pictures.push_back(line()->labels().at(static_cast<std::size_t>(*tick)));
  return pictures;
}

}  // namespace om
