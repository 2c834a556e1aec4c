#pragma once

#include <memory>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/numberBars/BarController.hpp"
#include "platform/Sprite.hpp"

namespace om {

// What is checked: one subtask and its display.
struct CheckedTask {
  Sentence tokens = {};
  std::vector<DisplayRow> rows = {};
  bool addComma = false;          // the sentence is a list of numbers
  Ref<Sprite> display = nullptr;  // holds one container for each row, in their order
  Ref<Sprite> overlay = nullptr;  // above the display, transparent and empty: here the check is shown
};

class Regrouping;
class SideComparison;
struct CheckingRow;

// Shows why an answer is right or where it goes wrong. It doesn't judge: it shows the verdict that it is given. Every
// check ends by raising "TaskEvent.CHECKING_ANIMATION_COMPLETE" once. One instance checks all answers to a subtask.
//
// An addition or subtraction hides the display and shows the overlay; after a right answer these may stay so.
class CheckingController : public Owner {
 public:
  using Items = std::vector<Ref<BarController>>;

  explicit CheckingController(CheckedTask task);
  ~CheckingController() override;

  // These only wait for what is spoken meanwhile.
  void showSequencingCheck(double seconds);
  void showInequalitiesCheck(double seconds);
  void showMatchingCheck(double seconds);

  // placed: what the pupil put into the slots; their `pos` is the number of the slot among those of the task.
  // items: all of the display, row by row and token by token.
  void showAdditionCheck(const Items& placed, bool isCorrect, const Items& items);
  // The sum is that of the hidden row of bars, which follows the pupil's numbers.
  void showComboAdditionCheck(const Items& placed, bool isCorrect, const Items& hiddenBars, const Items& items);

 private:
  void show(const Sentence& tokens, const Items& placed, const Items& items);
  void finishSetUp();
  void fadeSigns();
  void group();
  void compare();
  void compared(bool backToTask);
  void ungroup();
  void reset();
  void returnToTask(double pause);
  void checkingSequenceComplete();

  CheckedTask _task;
  bool _isCorrect = false;
  std::unique_ptr<CheckingRow> _row;
  std::unique_ptr<Regrouping> _regrouping;
  std::unique_ptr<SideComparison> _comparison;
};

}  // namespace om
