#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/GoButton.hpp"
#include "controller/task/types/SentenceRow.hpp"
#include "controller/task/types/SolvedAnswers.hpp"
#include "controller/task/types/TaskVoice.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/SoundCue.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

class TaskMaster;
class TaskView;

// The base of every task type: one task on the screen, from its definition to its score. It reads the sentence, speaks
// the directions, takes the drops, and runs check, hints, score and end. A family builds the items of the rows in
// `init` and fills in the hooks, most of all taskCheckingSequence, which shows why an answer is right or where it goes
// wrong.
//
// The life of a task: put on the task screen -> init -> (the family loads its sounds, builds its rows) taskReady -> the
// directions -> the pupil drops values -> check or hint -> ... -> endTask. The driver then takes it off the screen,
// also within its own last step; nothing that it began runs afterwards.
//
// Steps are timed in seconds: an operation that begins an animation or a narration returns how long it takes.
//
//   void init() override {
//     AbstractType::init();
//     loadSounds(displaySentenceAll(), [this] { buildRows(); taskReady(); });
//   }
//   void taskCheckingSequence() override { completeCheck(isCorrect() ? narrateDisplay() : 0); }
//
// Hooks are virtual, services are not. An override calls the base's version where it adds to it.
class AbstractType : public Sprite {
 public:
  AbstractType(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer, TaskMaster& taskMaster);

  // What the definition lacks of all that such a task needs, as in TaskFlaws.hpp. One that lacks something never comes
  // to the screen.
  [[nodiscard]] virtual std::string flaw() const { return ""; }
  [[nodiscard]] virtual bool allFills();  // every blank holds a complete value
  void checkButtonAction();
  void hintButtonAction();
  void helpButtonAction();  // the directions again; pressed once more, it ends them

 protected:
  // --- The beginning. ---

  void onAddedToStage() override;      // listens, then calls init
  void onRemovedFromStage() override;  // overrides end by calling it
  virtual void init();                 // empty rows and lists; called first by most families
  // Runs `then` once, when these sounds, the directions and the base's own comments are there or won't come; with
  // nothing missing, at once. The pupil can press nothing meanwhile: what is needed later on,
  // AudioController::loadInBackground fetches.
  void loadSounds(std::vector<SoundCue> sounds, std::function<void()> then);
  void taskReady();              // the rows are built: waits for the task before, then speaks the directions
  virtual void narrationDone();  // the directions are over, or gave way
  // What is shown with the directions takes so long from now on: the pupil's turn comes after both.
  void showWithDirections(double seconds) { _voice.accompany(seconds); }

  // --- Rows. A sentence with blanks is the fill row; one of givens, or one kept for later ([-1]), the help row. ---

  // Where the tray has cards and numbers, both may have blanks: then the second one is the help row.
  [[nodiscard]] bool isHelpRow(const DisplayRow& display) const;
  // Builds the row's items from the sentence and places it. Several pictures may have sentences of their own.
  void addSentenceRow(const DisplayRow& display, const Sentence& sentence, const SentenceRowOptions& options = {});
  // Centred, and at its height; one that is kept for later ([-1]) stays hidden until animateHelpRow.
  void placeRow(const DisplayRow& display) { placeRow(display, isHelpRow(display)); }
  void placeRow(const DisplayRow& display, bool lower);  // under the other one
  [[nodiscard]] double rowY(bool lower) const;
  double _firstRowY = 200;
  double _rowDistance = 160;
  double _rowScale = 1;                    // of rows that are placed from now on; a long one is smaller still
  [[nodiscard]] double firstRowY() const;  // under a word problem all rows stand lower

  // --- What the pupil does. ---

  virtual void onHitTest(const HitTest& drop);
  // The blank that takes a dropped value; nullptr: none does.
  [[nodiscard]] virtual Ref<TypeItemController> blankFor(const SliderItemController& value);
  // After a drop, when a hint has filled something in, and when wrong values are gone: what else shows them follows.
  virtual void onValuesChanged() {}
  virtual void removeSymbol(const Ref<Sprite>& symbol);  // discards a dropped value

  // --- The check. ---

  [[nodiscard]] virtual bool isCorrect();
  [[nodiscard]] static bool isRight(const TypeItemController& item, int solution = -1);
  // Of a number of the sentence, in the fill row: one, or its digits where each has a blank of its own.
  [[nodiscard]] virtual std::vector<Ref<TypeItemController>> itemsAt(int position) const;
  virtual bool checkAudReq();  // the answers named in the directions are right; else takes the wrong ones out
  // Shows the answer checked; every way through it ends with completeCheck. The pupil can press nothing until then.
  virtual void taskCheckingSequence() {}
  void completeCheck(double seconds = 0);  // raises "TaskEvent.CHECKING_SEQUENCE_COMPLETE" after so long
  virtual void endTask();

  // --- The spoken sentence. All else is spoken with `speak`. ---

  [[nodiscard]] virtual std::vector<SoundCue> displaySentenceAll();      // what it may need
  [[nodiscard]] virtual std::vector<std::string> currentDisplay();       // its values, up to the first wrong blank
  [[nodiscard]] virtual std::vector<SoundCue> displaySentenceCurrent();  // these values
  // What shows a position of the sentence: it glows while that is spoken.
  [[nodiscard]] virtual std::vector<Ref<Sprite>> picturesOf(int position) const;
  double narrate(const std::vector<SoundCue>& cues);
  double narrateDisplay() { return narrate(displaySentenceCurrent()); }

  // --- Hints. Wrong values go first; then comes a hint of the family's own, or, when none is left, a value. ---

  // The blanks of which the answer is made, row by row.
  [[nodiscard]] std::vector<Ref<TypeItemController>> blanks() const;
  // Where blanks have several answers, those belong together: what is right alone may be wrong beside the others.
  [[nodiscard]] std::vector<Ref<TypeItemController>> wrongBlanks() const;
  [[nodiscard]] int solutionInUse() const;  // that the others do not go with
  virtual double resetFillinsWithErrors();
  // They are shown as wrong, and gone after so long.
  double takeOut(const std::vector<Ref<TypeItemController>>& wrong, int glows = 2);
  [[nodiscard]] virtual bool hintAvailable() { return true; }  // one of the family's own
  // Begins when the effect "hint" has been heard. When it makes the answer right, the check follows by itself.
  virtual double giveTaskTypeHint() { return 0; }
  virtual double populateNextEmptyFillin();

  // What many families help with: the hidden row, the words under a comparison, the tray in order.
  [[nodiscard]] bool isHelpRowHidden() const { return _helpRow->alpha() == 0; }
  virtual double animateHelpRow();
  double showWords();
  [[nodiscard]] static bool isTrayShuffled();
  double unshuffleSlider();

  // --- Values that come by themselves. ---

  [[nodiscard]] Ref<SliderItemController> makeTrayValue(const std::string& value, const std::string& kind) const;
  // From the value's place in the tray to the middle of the target.
  void fly(const Ref<Sprite>& object, const std::string& value, const Sprite& target, std::function<void()> landed);
  void flyInto(const Ref<TypeItemController>& blank, const std::string& value);
  // Flies one of the answers into its blank; of a fraction, into the parts that are wrong.
  virtual void fillIn(int solutionNo, const Ref<TypeItemController>& blank);
  double hearFillIn(double seconds);  // the values land after so long; the answer is the time until that was heard
  virtual void onFillInComplete(const Ref<TypeItemController>& blank, const Ref<SliderItemController>& value);

  // --- Several solutions. A family that takes them has refuseSolution and askForAnother do the work of its hooks. ---

  [[nodiscard]] virtual bool isAlreadyUsed() { return false; }
  virtual void alreadyUsed() {}
  // For alreadyUsed: says so; `empty` then takes the values out.
  void refuseSolution(std::function<void()> empty);
  // Whether one is left to be found: else those that were are enough, however many are asked for.
  [[nodiscard]] virtual bool hasOtherSolution() { return true; }
  // Until the next question stands, enableButtons(false) keeps the same answer from being counted again.
  virtual void setUpNextSolution() { endTask(); }
  // For setUpNextSolution: the display becomes a small picture. Then `reset` shows the question anew, or the next
  // subtask, which is the current one by then.
  void askForAnother(Sprite& display, SolvedAnswers::Solution solution, std::function<void(bool newSubtask)> reset);
  void beginNextSubtask();

  // --- The task screen. ---

  void showCheck(bool show, bool updateSlider = true);
  void showSlider(bool show, bool updateCheck = true);
  void enableButtons(bool enable);  // while the task checks or helps the pupil can press nothing

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  const TaskDefinition _definition;
  TaskView& _taskView;
  Ref<Sprite> _dragsLayer;  // above everything: dragged and flying values

  Ref<Sprite> _holder;  // of the rows
  Ref<Sprite> _fillRow;
  Ref<Sprite> _helpRow;
  // The i-th item of a row is that of the i-th token.
  std::vector<Ref<TypeItemController>> _fillItems;
  std::vector<Ref<TypeItemController>> _helpItems;
  bool _bothRows = false;  // the blanks of the help row belong to the answer too

  // Of the present subtask; the definition has all of them.
  Sentence _taskArray;
  int _taskType = 0;
  int _currSubtask = 0;
  int _maxSolutions = 0;
  std::vector<DisplayRow> _displayArray;
  std::vector<int> _fillArray;     // the blanks for the present tray
  std::vector<int> _audReqArray;   // positions that the directions name
  std::optional<std::string> _wp;  // the word problem
  int _hintNo = 0;
  Ref<SolvedAnswers> _solutions;

 private:
  // Whether the rows take the pointer: what is being checked stays as it is.
  void setRowsActive(bool active);
  void startInTurn(int polls);
  void start();
  void onDirected(bool first);
  void runTaskCheckingSequence();
  void onCheckingSequenceComplete();
  void countSolution();
  void giveHint();
  void giveOwnHint();
  void fillNextValue();
  bool checkFilledIn();
  void returnControls();
  void showStrategyMessage();
  void endPreview();
  [[nodiscard]] static bool areRight(const std::vector<Ref<TypeItemController>>& items, int solution);

  TaskMaster& _taskMaster;
  TaskVoice _voice;
  int _requiredSolutionCount = 0;  // found of them
  bool _checkOffered = false;
  bool _checking = false;
  bool _hintPressed = false;
  GoButton _goButton;
};

}  // namespace om
