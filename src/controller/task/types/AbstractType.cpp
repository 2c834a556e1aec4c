/*
 * Carries what the kinds of task share: two rows of items, the drop of tray values into blanks,
 * the check of the answer and the moves that show a solution. Entering the stage connects the
 * listeners and makes empty rows, which addSentenceRow() fills and places. A drop then goes
 * through onHitTest() into a blank, and the check is offered once the blanks are full. Solutions
 * shown by the program fly from the tray into the same blanks. The items of the two rows are the
 * shared state: placing, checking and filling in all read them.
 */
#include "controller/task/types/AbstractType.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/TaskMaster.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "view/task/TaskView.hpp"

namespace om {

namespace {

constexpr double UNDER_PROBLEM = 80;  // how much lower the rows stand
constexpr double ROW_SECONDS = 0.3;
constexpr double SOLUTIONS_Y = 40;
constexpr double TRAY_ROW = 85;  // the middle of the tray's values, above the foot of the stage

// Where a value lies in the tray, for an object of this size.
Point placeInTray(const std::string& value, double width, double height) {
  const auto& tray = TaskModel::sliderContents;
  const auto found = std::find(tray.begin(), tray.end(), value);
  // A value that is not in the tray gets place -1 and starts one place left of the first.
  // Otherwise, with 100 of room and a width of 60, place 2 gives 2 * 100 + 20 = 220.
  const double place = found == tray.end() ? -1 : static_cast<double>(found - tray.begin());
  const double room = AppModel::sliderItemWidth;
  return {roundHalfUp(place * room + (room - width) / 2), Stage::HEIGHT - TRAY_ROW - height / 2};
}

}  // namespace

// The definition must have at least one subtask and one task type, as the first of each is read
// unchecked. The Go button is given the member _dragsLayer, because the parameter has been moved
// from; the class therefore has to declare _dragsLayer before _goButton.
AbstractType::AbstractType(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer,
                           TaskMaster& taskMaster)
    : _definition(definition),
      _taskView(taskView),
      _dragsLayer(std::move(dragsLayer)),
      _holder(add(make<Sprite>())),
      _taskArray(definition.subtasks.front()),
      _taskType(toInt(definition.taskTypes.front())),
      _displayArray(definition.rows),
      _fillArray(definition.fillsFor(TaskModel::sliderType)),
      _audReqArray(definition.audioPositions),
      _wp(definition.wordProblem),
      _solutions(add(make<SolvedAnswers>())),
      _taskMaster(taskMaster),
      _voice(languageCues(definition.directions), [this](bool first) { onDirected(first); }),
      _goButton(_dragsLayer, [this] {
        // Cleared first, so that listeners to both events already find the button inactive.
        TaskModel::goButtonActive = false;
        _dispatcher.dispatchEvent(DataEvent::SET_TASK_SCORE);
        _dispatcher.dispatchEvent(TaskEvent::END_TASK_AUDIO_COMPLETE);
      }) {
  _solutions->setY(SOLUTIONS_Y);
  // The token with the most solutions sets how many the checks below try.
  for (const Token& token : _taskArray) _maxSolutions = std::max(_maxSolutions, token.length());
  TaskModel::goButtonActive = false;
}

void AbstractType::onAddedToStage() {
  _dispatcher.addEventListener(TaskEvent::HIT_TEST, *this, &AbstractType::onHitTest);
  _dispatcher.addEventListener(TaskEvent::CHECKING_SEQUENCE_COMPLETE, *this, &AbstractType::onCheckingSequenceComplete);
  _dispatcher.addEventListener(AppEvent::ENABLE_BUTTONS, *this, &AbstractType::setRowsActive);
  _dispatcher.addEventListener(AppEvent::SHOW_NOTICE, *this, [this] { _voice.giveWay(); });
  _dispatcher.dispatchEvent(AppEvent::ENABLE_HOW_TO_BUTTON, false);  // until the directions are over
  init();
}

void AbstractType::onRemovedFromStage() {
  _taskView.resetCheckButtonY();
  _goButton.takeAway();
  // Sent before release(), and needed because the task may be left while the buttons are off.
  enableButtons(true);
  // Whatever it has begun ends here: nothing of a task reaches the next one.
  _voice.release();
  release();
}

void AbstractType::init() {
  _hintNo = 0;
  _fillItems.clear();
  _helpItems.clear();
  // Pointers to the members, so that the new sprites replace the rows themselves. On the first
  // call there is no old row to remove.
  for (Ref<Sprite>* const row : {&_fillRow, &_helpRow}) {
    if (*row) (*row)->leave();
    *row = _holder->add(make<Sprite>());
  }
}

// Handles a tray value that was let go; other dropped objects are ignored. Hit or miss, the check
// is decided anew at the end, because a miss may have emptied a blank that was full before.
void AbstractType::onHitTest(const HitTest& drop) {
  const auto value = std::dynamic_pointer_cast<SliderItemController>(drop.item);
  if (!value) return;
  if (const auto taker = blankFor(*value)) {
    value->enable(TaskModel::taskState, false);
    taker->setFill(value);
    AudioController::play({{.file = "dropHit"}});
  } else {
    AudioController::play({{.file = "dropMiss"}});
    removeSymbol(value);
  }
  onValuesChanged();
  showCheck(allFills());
}

// Looks at the fill row alone; blanks in the help row are not considered here.
Ref<TypeItemController> AbstractType::blankFor(const SliderItemController& value) {
  return mostCovered(_fillItems, value);
}

void AbstractType::removeSymbol(const Ref<Sprite>& symbol) {
  auto* const item = dynamic_cast<TypeItemController*>(symbol->parent());
  // A blank that holds the symbol has to let go of it through setFill(), or it would still count
  // as filled. A symbol without such a parent just leaves.
  if (item != nullptr && item->fill() == symbol) {
    item->setFill(nullptr);
  } else {
    symbol->leave();
  }
}

void AbstractType::setRowsActive(bool active) {
  _holder->setTakesPointer(active);
  _holder->setChildrenTakePointer(active);
}

// Givens count as complete, and the help row matters only when _bothRows is set. Without any items
// the answer is true.
bool AbstractType::allFills() {
  const auto complete = [](const Ref<TypeItemController>& item) { return !item->isFill() || item->completeFill(); };
  return std::all_of(_fillItems.begin(), _fillItems.end(), complete) &&
         (!_bothRows || std::all_of(_helpItems.begin(), _helpItems.end(), complete));
}

// A given is right, whatever its kind answers for itself.
bool AbstractType::isRight(const TypeItemController& item, int solution) {
  return !item.isFill() || item.isCorrect(false, solution);
}

bool AbstractType::areRight(const std::vector<Ref<TypeItemController>>& items, int solution) {
  return std::all_of(items.begin(), items.end(), [&](const auto& item) { return isRight(*item, solution); });
}

// All items must be right in the same solution. With the solutions 3 + 2 and 1 + 4, the fills 3
// and 4 fail: 4 is wrong in the first, 3 in the second.
bool AbstractType::isCorrect() {
  for (int solution = 0; solution < _maxSolutions; ++solution) {
    if (areRight(_fillItems, solution) && (!_bothRows || areRight(_helpItems, solution))) return true;
  }
  return false;
}

std::vector<Ref<TypeItemController>> AbstractType::itemsAt(int position) const {
  if (position < 0 || position >= std::ssize(_fillItems)) return {};
  return {_fillItems[static_cast<std::size_t>(position)]};
}

// Checks just the items at the positions in _audReqArray. True if there are none or if one
// solution suits them all; otherwise the wrong ones are taken out and the result is false.
bool AbstractType::checkAudReq() {
  std::vector<Ref<TypeItemController>> named;
  for (const int position : _audReqArray) {
    const auto items = itemsAt(position);
    named.insert(named.end(), items.begin(), items.end());
  }
  if (named.empty()) return true;
  int candidate = -1;
  for (int solution = 0; solution < _maxSolutions; ++solution) {
    if (areRight(named, solution)) return true;
    // The first named item picks the solution to measure the others by. With 3 + 2 and 1 + 4 as
    // solutions and the fills 3 and 4, it is the first, so 3 stays and 4 is taken out.
    if (candidate < 0 && isRight(*named.front(), solution)) candidate = solution;
  }
  std::erase_if(named, [candidate](const auto& item) { return isRight(*item, candidate); });
  takeOut(named, 6);
  return false;
}

void AbstractType::showCheck(bool show, bool updateSlider) {
  _checkOffered = show;
  _dispatcher.dispatchEvent(TaskEvent::SHOW_CHECK, {show, updateSlider});
}

void AbstractType::showSlider(bool show, bool updateCheck) {
  _dispatcher.dispatchEvent(TaskEvent::SHOW_SLIDER, {show, updateCheck});
}

void AbstractType::enableButtons(bool enable) { _dispatcher.dispatchEvent(AppEvent::ENABLE_BUTTONS, enable); }

double AbstractType::firstRowY() const { return _firstRowY + (_wp ? UNDER_PROBLEM : 0); }
double AbstractType::rowY(bool lower) const { return firstRowY() + (lower ? _rowDistance : 0); }

// Besides rows marked as help, a row without fills counts as one. With a "cardsnumbers" tray, so
// does a row whose kind differs from the first row to be filled: if that one shows cards, a row of
// numbers is help.
bool AbstractType::isHelpRow(const DisplayRow& display) const {
  if (display.fills.empty() || display.isHelp()) return true;
  const auto first = std::find_if(_displayArray.begin(), _displayArray.end(),
                                  [](const DisplayRow& row) { return !row.fills.empty() && !row.isHelp(); });
  return TaskModel::sliderType == "cardsnumbers" && first != _displayArray.end() && first->kind != display.kind;
}

// The items must be built before the row is placed, since placeRow() measures them.
void AbstractType::addSentenceRow(const DisplayRow& display, const Sentence& sentence,
                                  const SentenceRowOptions& options) {
  const bool help = isHelpRow(display);
  (help ? _helpItems : _fillItems) = buildSentenceRow(help ? *_helpRow : *_fillRow, display, sentence, options);
  placeRow(display);
}

void AbstractType::placeRow(const DisplayRow& display, bool lower) {
  Sprite& row = isHelpRow(display) ? *_helpRow : *_fillRow;
  // Back to full size first, so that an earlier scale does not enter the measured width.
  row.setScale(1);
  const double room = 2 * roomBeside(isHelpRow(display) ? _helpItems : _fillItems);
  // Shrinks a row that is too wide together with the room on both sides, and never exceeds
  // _rowScale. The 1.0 keeps an empty row from dividing by zero.
  row.setScale(std::min(_rowScale, Stage::WIDTH / std::max(row.width() + room, 1.0)));
  row.setX(roundHalfUp((Stage::WIDTH - row.width()) / 2));
  row.setAlpha(0);
  // Rows marked as help stay transparent until animateHelpRow(). One that is help only for want of
  // fills, or by its kind, still fades in.
  if (display.isHelp()) return;
  tween(row, ROW_SECONDS).alpha(1).y(rowY(lower)).ease(Ease::SineIn);
}

// Fades the help row in at the upper place while the fill row moves down to the lower one. The
// result is 0 if nothing moves, else 0.5, a little more than the 0.3 of the tweens.
double AbstractType::animateHelpRow() {
  if (!isHelpRowHidden()) return 0;
  tween(*_helpRow, ROW_SECONDS).alpha(1).y(rowY(false)).ease(Ease::SineIn);
  tween(*_fillRow, ROW_SECONDS).y(rowY(true)).ease(Ease::SineIn);
  return 0.5;
}

double AbstractType::showWords() {
  bool shown = false;
  // The call stands before the "or", since otherwise the first word shown would keep the later
  // items from showing theirs.
  for (const auto& item : _fillItems) shown = item->showWord() || shown;
  return shown ? 1 : 0;
}

bool AbstractType::isTrayShuffled() { return TaskModel::sliderType != "none" && TaskModel::randomSlider == 1; }

// Returns 0 and sends nothing if the tray is in order already or there is none.
double AbstractType::unshuffleSlider() {
  if (!isTrayShuffled()) return 0;
  _dispatcher.dispatchEvent(TaskEvent::UNSHUFFLE_SLIDER);
  return 2;
}

void AbstractType::fly(const Ref<Sprite>& object, const std::string& value, const Sprite& target,
                       std::function<void()> landed) {
  constexpr double SECONDS = 0.5;
  _dragsLayer->add(object);
  // Placed only after it has joined the layer, in whose coordinates the target is measured too.
  // The flight ends with the middles on each other: a middle at 300 and a width of 60 give x =
  // 270.
  object->setPosition(placeInTray(value, object->width(), object->height()));
  const Point middle = target.boundsIn(*_dragsLayer).centre();
  tween(*object, SECONDS)
      .x(roundHalfUp(middle.x - object->width() / 2))
      .y(roundHalfUp(middle.y - object->height() / 2))
      .then(std::move(landed));
}

Ref<SliderItemController> AbstractType::makeTrayValue(const std::string& value, const std::string& kind) const {
  auto made = make<SliderItemController>(value, false, _dragsLayer, kind);
  // Switched off just as a dropped value is in onHitTest().
  made->enable(TaskModel::taskState, false);
  return made;
}

void AbstractType::flyInto(const Ref<TypeItemController>& blank, const std::string& value) {
  const auto flying = makeTrayValue(value, blank->valueType());
  // The callback holds both the blank and the value, so they live until the landing.
  fly(flying, value, *blank->card(), [this, blank, flying] { onFillInComplete(blank, flying); });
}

// A blank can report several missing parts, and their values set off together.
void AbstractType::fillIn(int solutionNo, const Ref<TypeItemController>& blank) {
  for (const auto& [part, value] : blank->missing(solutionNo)) flyInto(part, value);
}

// Ends a flight as a drop ends, but does not offer the check.
void AbstractType::onFillInComplete(const Ref<TypeItemController>& blank, const Ref<SliderItemController>& value) {
  blank->setFill(value);
  onValuesChanged();
}

}  // namespace om
