/*
 * Tells whether a hint is left and gives one for each request, trying the hidden row first, then
 * the hidden words, the untold rule and the order of the tray. Both methods test in the same
 * order, so a new kind of help has to go into both.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"

// What helps the pupil.
namespace om {

bool DotCardsController::wordsHidden() const {
  return std::any_of(_fillItems.begin(), _fillItems.end(),
                     [](const auto& item) { return !item->word().empty() && !item->wordVisible(); });
}

bool DotCardsController::hintAvailable() {
  const CardTask::Help& help = task().help;
  return (help.row && isHelpRowHidden()) || (help.words && wordsHidden()) || (help.rule && !_ruleTold) ||
         (help.order && isTrayShuffled());
}

double DotCardsController::giveTaskTypeHint() {
  const CardTask::Help& help = task().help;
  if (help.row && isHelpRowHidden()) return animateHelpRow();
  if (help.words && wordsHidden()) return showWords();
  if (help.rule && !_ruleTold) return tellPowerOfTen(false);
  // Has no test of its own: it counts on hintAvailable() having been true, which leaves only the
  // shuffled tray here.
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
