/*
 * Leads from one counted solution to the next question. askForAnother locks the buttons, keeps the
 * solution as a small picture and, when enough were found, switches to the next subtask; after the
 * animation it frees the buttons and lets the family's `reset` redraw. The count it reads is the
 * one that countSolution has just raised.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "platform/Numbers.hpp"

// What comes after a right answer when more are asked for.
namespace om {

namespace {

constexpr double THUMBNAIL_SECONDS = 0.8;
// The question is reset a quarter of a second after the picture has arrived, at 1.05 seconds.
constexpr double NEXT_SOLUTION = THUMBNAIL_SECONDS + 0.25;

}  // namespace

void AbstractType::refuseSolution(std::function<void()> empty) {
  constexpr double PAUSE = 0.25;
  AudioController::play({{.pause = 0.5}, languageCue("alreadyUsed")});
  after(PAUSE, [this, empty = std::move(empty)] {
    empty();
    showSlider(true);
  });
}

void AbstractType::askForAnother(Sprite& display, SolvedAnswers::Solution solution, std::function<void(bool)> reset) {
  enableButtons(false);
  _solutions->keep(std::move(solution), display, THUMBNAIL_SECONDS);
  // Has to be read before beginNextSubtask, which sets the count back to 0.
  const bool newSubtask = _requiredSolutionCount == _definition.requiredSolutions;
  if (newSubtask) beginNextSubtask();
  after(NEXT_SOLUTION, [this, newSubtask, reset = std::move(reset)] {
    enableButtons(true);
    _hintNo = 0;
    reset(newSubtask);
    if (newSubtask) return;
    AudioController::play({languageCue("good"), {.pause = 0.5}, languageCue("findAnother")});
    showSlider(true, false);
  });
}

void AbstractType::beginNextSubtask() {
  _requiredSolutionCount = 0;
  ++_currSubtask;
  // Throws when there is no further subtask; countSolution ends the task at the last one, before
  // its hook can lead here.
  _taskArray = _definition.subtasks.at(static_cast<std::size_t>(_currSubtask));
  for (const Token& token : _taskArray) _maxSolutions = std::max(_maxSolutions, token.length());
  _taskType = toInt(_definition.taskTypes.at(static_cast<std::size_t>(_currSubtask)));
  _solutions->forget();
}

}  // namespace om
