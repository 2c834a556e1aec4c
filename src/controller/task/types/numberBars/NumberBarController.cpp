#include "controller/task/types/numberBars/NumberBarController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/BarSpeech.hpp"
#include "event/AppEvent.hpp"
#include "event/NumberBarEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "platform/display/Stage.hpp"

// The display and the pupil's values.
namespace om {

namespace {

constexpr double HOLDER_Y = 100;
constexpr double UNDER_PROBLEM = 90;
constexpr double HIDDEN_ROW = 200;
constexpr double LABELS = 40;         // under a comparison
constexpr double CHECK_BUTTON = 504;  // where it begins, a little above the raised tray
constexpr double BARS_AND_NUMBERS_TRAY = 452;

}  // namespace

void NumberBarController::onAddedToStage() {
  _dispatcher.addEventListener(NumberBarEvent::REMOVE_SYMBOL, *this, &NumberBarController::onPickedUp);
  _dispatcher.addEventListener(AppEvent::ENABLE_BUTTONS, *this, &NumberBarController::onButtonsEnabled);
  _dispatcher.addEventListener(TaskEvent::CHECKING_ANIMATION_COMPLETE, *this,
                               &NumberBarController::onAnimationComplete);
  AbstractType::onAddedToStage();
}

void NumberBarController::init() {
  _rows = {};
  _labelsShown = _hidden = _raised = false;
  _holder->leave();
  if (_overlay) _overlay->leave();
  for (Ref<Sprite>* const part : {&_holder, &_overlay}) {
    *part = add(make<Sprite>());
    (*part)->setX(Stage::WIDTH / 2);
    (*part)->setAlpha(0);
  }
  _checking = std::make_unique<CheckingController>(_holder, _overlay);

  loadSounds(displaySentenceAll(), [this] { layoutTask(); });
}

void NumberBarController::layoutTask() {
  _rows = BarRows(_holder, _taskArray, _displayArray, _taskType);
  _hidden = _rows.hiddenRow() != nullptr;
  _raised = _hidden && _rows.rows().front().hidden && TaskModel::sliderType == "numbers";
  updateHiddenRow();
  const double y = HOLDER_Y - (_raised ? HIDDEN_ROW : 0) + roomForProblem();
  tween(*_holder, 0.3).alpha(1).y(y).ease(Ease::SineIn);
  taskReady();
}

// How far all moves down under a word problem, but not behind the check button or the raised tray.
double NumberBarController::roomForProblem() const {
  if (!_wp) return 0;
  const auto& last = _rows.rows().back();
  const double end = HOLDER_Y + last.top + last.sprite->ownBounds().bottom() + (compares() ? LABELS : 0);
  const double bottom = TaskModel::sliderType == "barsnumbers" ? BARS_AND_NUMBERS_TRAY : CHECK_BUTTON;
  return std::clamp(bottom - end, 0.0, UNDER_PROBLEM);
}

// What is being checked stays as it is.
void NumberBarController::onButtonsEnabled(const bool& enabled) {
  _holder->setTakesPointer(enabled);
  _holder->setChildrenTakePointer(enabled);
}

Ref<BarController> NumberBarController::makeValue(const std::string& kind, const std::string& value) const {
  auto made = make<BarController>(kind, std::vector{value}, BarRows::lookOf(kind, value), _dragsLayer);
  made->enable(TaskModel::taskState);
  return made;
}

// In the place where the pupil let go of the tray's value.
Ref<BarController> NumberBarController::adopt(SliderItemController& value) {
  auto item = _holder->add(makeValue(value.itemType(), value.value()));
  const Point middle = _holder->fromStage(value.card()->boundsOnStage().centre());
  item->setPosition(middle - item->item()->card()->boundsIn(*item).centre());
  value.leave();
  return item;
}

void NumberBarController::onHitTest(const HitTest& drop) {
  auto item = std::dynamic_pointer_cast<BarController>(drop.item);
  if (const auto value = std::dynamic_pointer_cast<SliderItemController>(drop.item)) item = adopt(*value);
  if (!item) return;
  if (const auto slot = _rows.slotFor(*item)) {
    put(item, *slot);
  } else {
    AudioController::play({{.file = "dropMiss"}});
    item->leave();
    valuesChanged();
  }
}

void NumberBarController::put(const Ref<BarController>& value, std::size_t slot) {
  AudioController::play({{.file = "dropHit"}});
  _rows.put(value, slot);
  valuesChanged();
}

void NumberBarController::valuesChanged() {
  updateHiddenRow();
  _rows.arrange();
  if (!_solved) showCheck(allFills());
}

void NumberBarController::removeSymbol(const Ref<Sprite>& symbol) {
  if (const auto item = std::dynamic_pointer_cast<BarController>(symbol)) _rows.pickedUp(*item);
  symbol->leave();
}

void NumberBarController::takeAllOut() {
  for (std::size_t slot = 0; slot < _rows.slots().size(); ++slot) _rows.takeOut(slot);
}

bool NumberBarController::barsFollowNumbers() const {
  return TaskModel::sliderType == "numbers" && (_taskType == 4 || _taskType == 6 || _taskType == 8);
}

// Where it doesn't follow the pupil, it shows the answer: that is the hint.
void NumberBarController::updateHiddenRow() {
  for (const auto& slot : _rows.slots()) {
    const bool shown = barsFollowNumbers() || BarAnswers::right(slot.answer());
    _rows.showInHiddenRow(slot.position, shown ? slot.held() : slot.item->value(), !_hidden);
  }
}

void NumberBarController::showHidden() {
  _hidden = false;
  lowerDisplay(0.3);
  updateHiddenRow();
  _rows.arrange();
  _dispatcher.dispatchEvent(NumberBarEvent::SHOW_HIDDEN, true);
}

void NumberBarController::lowerDisplay(double seconds) {
  if (!_raised) return;
  _raised = false;
  tween(*_holder, seconds).y(_holder->y() + HIDDEN_ROW);
}

std::vector<std::string> NumberBarController::currentDisplay(bool /*solution*/) {
  std::vector<std::string> values;
  for (std::size_t position = 0; position < _taskArray.size(); ++position) {
    std::string value = _taskArray[position].first();
    for (const auto& slot : _rows.slots()) {
      if (slot.position != static_cast<int>(position)) continue;
      if (!BarAnswers::right(slot.answer())) return values;
      value = slot.held();
    }
    values.push_back(value);
  }
  return values;
}

std::vector<SoundCue> NumberBarController::displaySentenceAll() {
  auto sounds = BarSpeech::soundsOf(_taskArray, _taskType, _fillArray);
  if (_requiredSolutions > 1) {
    sounds.push_back(languageCue("findAnother"));
    sounds.push_back(languageCue("alreadyUsed"));
  }
  return sounds;
}

std::vector<SoundCue> NumberBarController::displaySentenceCurrent(bool solution) {
  return BarSpeech::sentence(currentDisplay(solution), _taskType, _taskArray);
}

void NumberBarController::onHighlightItem(const SoundCue& cue) {
  for (const auto& item : _rows.items()) {
    if (item->pos() == cue.pos) glowWhileSpoken(item->item(), cue);
  }
}

}  // namespace om
