#pragma once

#include "controller/task/types/numberBars/BarRows.hpp"
#include "controller/task/types/numberBars/checking/CheckFilm.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

class CheckingRow;

// Shows why an answer is right or where it goes wrong. It doesn't judge: it shows the verdict that it is given. Every
// check ends by raising "TaskEvent.CHECKING_ANIMATION_COMPLETE" once. One instance checks all answers to a subtask.
class CheckingController : public Owner {
 public:
  // display: the rows of the task. overlay: stands above it, transparent; here the check is shown.
  // top: of the stage, where the room for it begins.
  CheckingController(Ref<Sprite> display, Ref<Sprite> overlay, double top = 0);
  ~CheckingController() override;

  // These only wait for what is spoken meanwhile.
  void showSequencingCheck(double seconds);
  void showInequalitiesCheck(double seconds);
  void showMatchingCheck(double seconds);

  // Works the row of bars out. Until it ends, and after some right answers also then, the display is hidden.
  void showAdditionCheck(const BarRows& rows, bool isCorrect) { show(rows, isCorrect, false); }
  void showGroupsCheck(const BarRows& rows, bool isCorrect) { show(rows, isCorrect, true); }

 private:
  void show(const BarRows& rows, bool isCorrect, bool groups);
  void copy(const BarRows& rows);
  void makeRoom();
  void play();
  void compareHeights();
  void soundVerdict();
  void concludeRight();
  void concludeWrong();
  void returnToTask(double pause);
  void checkingSequenceComplete();

  Ref<Sprite> _display;
  Ref<Sprite> _overlay;
  double _top;
  bool _isCorrect = false;
  bool _withNumbers = false;  // a sentence, spoken when its bars are right
  CheckFilm _film;
  Ref<CheckingRow> _row;
  Ref<Sprite> _line;  // nullptr while heights are not compared
};

}  // namespace om
