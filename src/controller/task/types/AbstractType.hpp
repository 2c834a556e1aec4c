#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/GoButton.hpp"
#include "controller/task/types/SentenceRow.hpp"
#include "controller/task/types/SolvedAnswers.hpp"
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
class AbstractType : public Sprite {
 public:
  AbstractType(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer, TaskMaster& taskMaster);

  void checkButtonAction();
  void hintButtonAction();
  void helpButtonAction();                                   // the directions again
  virtual double narrateDirections(bool showSlider = true);  // a second call while they play cuts them short
  virtual void narrationDone();
  [[nodiscard]] virtual bool allFills(bool checkHelpItems = false);  // every blank holds a complete value

 protected:
  // --- Hooks, in the order in which a task meets them. An override says whether it also calls the base's version. ---

  void onAddedToStage() override;      // listens, then calls init
  void onRemovedFromStage() override;  // overrides end by calling it
  virtual void init();                 // empty rows and lists; called first by most families
  virtual void onHitTest(const HitTest& drop);
  // The blank that takes a dropped value; nullptr: none does.
  [[nodiscard]] virtual Ref<TypeItemController> blankFor(const SliderItemController& value);
  virtual void onValuesChanged() {}                      // after a drop, and when a hint has filled something in
  virtual void removeSymbol(const Ref<Sprite>& symbol);  // discards a dropped value
  [[nodiscard]] virtual bool isCorrect(bool checkHelpItems = false);
  [[nodiscard]] static bool isRight(const TypeItemController& item, int solution = -1);
  virtual bool checkAudReq();  // the answers named in the directions are right; else takes the wrong ones out
  [[nodiscard]] virtual bool isAlreadyUsed() { return false; }
  virtual void alreadyUsed() {}
  // Shows the answer checked; every way through it ends with completeCheck. The pupil can press nothing until then.
  virtual void taskCheckingSequence() {}
  virtual double resetFillinsWithErrors();
  [[nodiscard]] virtual bool hintAvailable() { return true; }  // a hint of the family's own is left
  // Begins when the effect "hint" has been heard. When it makes the answer right, the check follows by itself.
  virtual double giveTaskTypeHint() { return 0; }
  virtual double populateNextEmptyFillin();
  virtual double populateAllEmptyFillins();
  // Until the next question stands, enableButtons(false) keeps the same answer from being counted again.
  virtual void setUpNextSolution() { endTask(); }
  virtual void endTask();

  // --- Speaking. ---

  [[nodiscard]] virtual std::vector<std::string> currentDisplay(bool solution = false);  // up to the first wrong blank
  [[nodiscard]] virtual std::vector<SoundCue> displaySentenceAll();                      // what the sentence may need
  [[nodiscard]] virtual std::vector<SoundCue> displaySentenceCurrent(bool solution = false);
  virtual double narrateDisplay();
  // Tells `highlight` of each cue that has a position as it is spoken. The answer is the time until all is said.
  double narrate(const std::vector<SoundCue>& cues, std::function<void(const SoundCue&)> highlight);
  virtual void onHighlightItem(const SoundCue& cue);
  void resetHighlightCallback();
  void glowWhileSpoken(const Ref<Sprite>& object, const SoundCue& cue);
  virtual void highlightItem(const SoundCue& cue);  // the item at the cue's position glows while it is spoken

  // --- Services for the families. ---

  // Runs `then` once, when these sounds and the directions are there or won't come; with nothing missing, at once.
  // The pupil can press nothing meanwhile: what is needed later on, AudioController::loadInBackground fetches.
  void loadSounds(std::vector<SoundCue> sounds, std::function<void()> then);
  void taskReady();                        // the rows are built: waits for the task before, then speaks the directions
  void completeCheck(double seconds = 0);  // raises "TaskEvent.CHECKING_SEQUENCE_COMPLETE" after so long
  void showCheck(bool show, bool updateSlider = true);
  void showSlider(bool show, bool updateCheck = true);
  // Why the pupil can press nothing: the task checks or helps, or something is being drawn that a press would disturb.
  // The buttons work again when no reason is left.
  enum class Busy : char { Flow, Drawing };
  void enableButtons(bool enable, Busy reason = Busy::Flow);
  double unshuffleSlider();

  // --- Rows. A sentence with blanks is the fill row; one of givens, or one kept for later ([-1]), the help row. ---

  // Where the tray has cards and numbers, both may have blanks: then the second one is the help row.
  [[nodiscard]] bool isHelpRow(const DisplayRow& display) const;
  // Builds the row's items from the sentence and places it. Several pictures may have sentences of their own.
  void addSentenceRow(const DisplayRow& display, const Sentence& sentence, const SentenceRowOptions& options = {});
  // Centred, and at its height; one that is kept for later ([-1]) stays hidden until animateHelpRow.
  void placeRow(const DisplayRow& display) { placeRow(display, isHelpRow(display)); }
  void placeRow(const DisplayRow& display, bool lower);  // under the other one
  [[nodiscard]] double rowY(bool lower) const;
  virtual double animateHelpRow();
  double _firstRowY = 200;
  [[nodiscard]] double firstRowY() const;  // under a word problem all rows stand lower

  // --- Answers that fill in by themselves. ---

  // From the value's place in the tray to the middle of the target.
  void fly(const Ref<Sprite>& object, const std::string& value, const Sprite& target, std::function<void()> landed);
  virtual void fillIn(int solutionNo, int fillNo);  // flies one answer from the tray into its blank
  void fillIn(int solutionNo, const Ref<TypeItemController>& item);
  double hearFillIn(double seconds);  // the values land after so long; the answer is the time until that was heard
  virtual void onFillInComplete(const Ref<TypeItemController>& fillItem, const Ref<SliderItemController>& value);
  // Whether all entries but -1 are the same.
  [[nodiscard]] static bool evaluateMultipleSolutions(const std::vector<int>& solutions);
  void countSolution();  // a solution is found: the next one, the next subtask or the end

  // --- Several solutions. A family that takes them has these do the work of its hooks. ---

  // For alreadyUsed: says so; `empty` then takes the values out.
  void refuseSolution(std::function<void()> empty);
  // For setUpNextSolution: the display becomes a small picture. Then `reset` shows the question anew, or the next
  // subtask, which is the current one by then.
  void askForAnother(Sprite& display, SolvedAnswers::Solution solution, std::function<void(bool newSubtask)> reset);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  const TaskDefinition _definition;
  TaskView& _taskView;
  Ref<Sprite> _dragsLayer;  // above everything: dragged and flying values

  Ref<Sprite> _holder;  // of the rows
  Ref<SolvedAnswers> _solutions;
  // The i-th item of the fill row and of the help row is that of the i-th token.
  std::vector<Ref<TypeItemController>> _fillItems;
  std::vector<Ref<TypeItemController>> _secondFillItems;
  std::vector<Ref<TypeItemController>> _helpItems;
  Ref<Sprite> _fillRow;
  Ref<Sprite> _secondFillRow;
  Ref<Sprite> _helpRow;

  std::vector<SoundCue> _directionsArray;
  std::vector<int> _audReqArray;
  std::optional<std::string> _wp;  // the word problem
  std::string _orient;             // "v": the rows stand side by side
  std::vector<Sentence> _tasksArray;
  int _currSubtask = 0;
  int _taskType = 0;
  std::vector<std::string> _taskTypeArray;
  Sentence _taskArray;
  int _maxSolutions = 0;
  std::vector<DisplayRow> _displayArray;
  std::vector<int> _fillArray;
  int _requiredSolutions = 1;
  int _requiredSolutionCount = 0;
  int _hintNo = 0;
  bool _addComma = false;  // the sentence is a list of numbers
  bool _narrating = false;
  bool _narrationPlayed = false;
  bool _showSliderAfterNarration = true;
  bool _audReqFailed = false;
  std::function<void(const SoundCue&)> _highlightCallback;  // empty: nothing is highlighted

 private:
  void beginNextSubtask();
  void start();
  [[nodiscard]] bool hasBegun() const { return _narrating || _narrationPlayed; }
  void runTaskCheckingSequence();
  void onCheckingSequenceComplete();
  void giveHint();
  void giveOwnHint();
  void fillNextValue();
  bool checkFilledIn();
  void returnControls();
  void showStrategyMessage();
  void endPreview();
  [[nodiscard]] static bool areRight(const std::vector<Ref<TypeItemController>>& items, int solution);
  [[nodiscard]] int solutionInUse() const;

  TaskMaster& _taskMaster;
  std::set<Busy> _busy;
  int _readyPolls = 0;
  bool _checking = false;
  bool _hintPressed = false;
  int _narration = 0;  // counts them, so that the end of one cut short is not taken for the next one's
  GoButton _goButton;
};

}  // namespace om
