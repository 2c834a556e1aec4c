#include "samples/SentenceTask.hpp"

#include "controller/Speaking.hpp"

namespace om {

void SentenceTask::init() {
  AbstractType::init();
  loadSounds(displaySentenceAll(), [this] {
    for (const DisplayRow& row : _displayArray) addSentenceRow(row, _taskArray);
    taskReady();
  });
}

// The sentence is read; where it is right, what was found is said once more.
Sequence SentenceTask::check() {
  co_await narrateDisplay();
  if (isCorrect()) {
    const auto& found = _fillItems.back();
    const double seconds = speak(*this, {Spoken::number(found->written(), {found}, true)});
    co_await seconds;
  }
  completeCheck();
}

}  // namespace om
