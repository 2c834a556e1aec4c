/*
 * Gives tests of the task screen a counter for events on the global dispatcher and a minimal task
 * to play. The task turns each display row into a sentence row and completes its check within the
 * call that starts it, so no animation has to be waited for. Tests steer its hints and read its
 * counters through public fields.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "controller/AudioController.hpp"
#include "controller/task/TaskMaster.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/task/SliderView.hpp"
#include "view/task/TaskView.hpp"

namespace om {

// Counts how often a name is raised: Heard scores(DataEvent::SET_TASK_SCORE);
class Heard : public Owner {
 public:
  template <class Data>
  explicit Heard(EventName<Data> name) {
    GlobalDispatcher::getInstance().addEventListener(name, *this, &Heard::hear);
  }
  int times = 0;

 private:
  void hear() { ++times; }
};

// A sentence of number tiles, checked at once: the smallest family there can be.
class SumTask : public AbstractType {
 public:
  using AbstractType::AbstractType;
  using AbstractType::isCorrect;
  using AbstractType::showWithDirections;

  bool hints = false;
  int checks = 0;
  int ownHints = 0;
  double hintedAt = 0;

  [[nodiscard]] const Ref<TypeItemController>& item(std::size_t index) const { return _fillItems.at(index); }
  void drop(const std::string& value, std::size_t index) {
    const auto tile = _dragsLayer->add(make<SliderItemController>(value, false, _dragsLayer, "numbers"));
    // The position is that of the tile's corner, so half its size is taken off to put its centre
    // on the blank's card. HIT_TEST is then raised directly, without a simulated drag.
    const Point at = item(index)->card()->boundsOnStage().centre();
    tile->setPosition(at.x - tile->width() / 2, at.y - tile->height() / 2);
    _dispatcher.dispatchEvent(TaskEvent::HIT_TEST, {.item = tile});
  }

 protected:
  void init() override {
    AbstractType::init();
    for (const DisplayRow& row : _displayArray) addSentenceRow(row, _taskArray);
    // Comes last, so that the rows are in place when the task reports itself ready.
    taskReady();
  }
  void taskCheckingSequence() override {
    ++checks;
    completeCheck(1);
  }
  bool hintAvailable() override { return hints; }
  double giveTaskTypeHint() override {
    ++ownHints;
    // Taken from the platform's clock, so a test can compare it with the time it has let pass.
    hintedAt = Platform::current().clock().now();
    return 0.5;
  }
};

}  // namespace om
