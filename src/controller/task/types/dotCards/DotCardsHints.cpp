#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"

// What helps the pupil.
namespace om {

namespace {

// The help that a kind of task has, from the first to the last.
struct Ladder {
  bool helpRow = false;
  bool words = false;
  bool rule = false;   // of powers of ten
  bool order = false;  // of the tray
};

Ladder ladderOf(int taskType) {
  switch (taskType) {
    case 1:
    case 2:
      return {.order = true};
    case 3:
      return {.helpRow = true, .order = true};
    case 4:
      return {.words = true, .order = true};
    case 5:
      return {.helpRow = true, .words = true, .order = true};
    case 7:
    case 9:
    case 20:
    case 23:
    case 30:
      return {.helpRow = true};
    case 24:
    case 25:
      return {.rule = true};
    case 26:
      return {.helpRow = true, .rule = true};
    default:
      return {};
  }
}

}  // namespace

bool DotCardsController::wordsHidden() const {
  return std::any_of(_fillItems.begin(), _fillItems.end(),
                     [](const auto& item) { return !item->word().empty() && !item->wordVisible(); });
}

bool DotCardsController::hintAvailable() {
  const Ladder ladder = ladderOf(_taskType);
  return (ladder.helpRow && isHelpRowHidden()) || (ladder.words && wordsHidden()) || (ladder.rule && !_ruleTold) ||
         (ladder.order && isTrayShuffled());
}

double DotCardsController::giveTaskTypeHint() {
  const Ladder ladder = ladderOf(_taskType);
  if (ladder.helpRow && isHelpRowHidden()) return animateHelpRow();
  if (ladder.words && wordsHidden()) return showWords();
  if (ladder.rule && !_ruleTold) return tellPowerOfTen(false);
  return unshuffleSlider();
}

double DotCardsController::narrateWords() {
  std::vector<Spoken> words;
  for (const auto& item : _fillItems) {
    if (item->word().empty()) {
      words.emplace_back(SoundCue{.pause = 1});
    } else {
      words.emplace_back(languageCue(item->word()), std::vector<Ref<Sprite>>{item});
    }
  }
  return speak(*this, words);
}

}  // namespace om
