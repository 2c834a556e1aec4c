/*
 * Builds the display of a subtask and handles what the pupil drops on it. init makes empty sprites
 * and loads the sounds; only then does layoutTask make the rows, place them and report the task
 * ready. A drop goes through onHitTest into a slot or is removed, and both ways end in
 * valuesChanged, which redraws the rows and updates the check button. Families change single steps
 * through the virtual methods, so calls here go through put, takes, dropMissed and followValues
 * instead of straight to the rows.
 */
#include "controller/task/types/numberBars/BarTaskController.hpp"

#include <algorithm>
#include <utility>

#include "controller/AudioController.hpp"
#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/Blanks.hpp"
#include "event/AppEvent.hpp"
#include "event/NumberBarEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/StringUtil.hpp"

// The display and the pupil's values.
namespace om {

namespace {

constexpr double HOLDER_Y = 100;
constexpr double MOST_ROOM_FOR_PROBLEM = 90;
constexpr double HIDDEN_ROW = 200;
constexpr double CHECK_BUTTON = 504;  // where it begins, a little above the raised tray
constexpr double TABS_OF_BARS = 24;   // so far above it the tabs of a tray of bars begin
constexpr double BARS_AND_NUMBERS_TRAY = 452;

// A number must be whole: 3.5 differs from its integer value and is refused.
bool canBeShown(const std::string& text) {
  return StringUtil::isSign(text) || (isNumber(text) && toNumber(text) == toInt(text));
}

}  // namespace

// An empty result means that no flaw was found; otherwise the first one is told. Each row that
// asks for something must match the tray, unless the tray holds both kinds.
std::string BarTaskController::flaw() const {
  const std::string& tray = TaskModel::sliderType;
  bool asks = false;
  for (const DisplayRow& row : _displayArray) {
    if (!asksIn(row)) continue;
    asks = true;
    if (tray != row.kind && tray != "barsnumbers") return "has blanks for " + row.kind + ", but sliderType " + tray;
  }
  if (!asks) return "has no blank in its displayArray";
  for (const Sentence& sentence : _definition.subtasks) {
    if (!hasBlanks(_displayArray, sentence.size())) return "has a sentence without a blank";
    for (const Token& token : sentence) {
      const auto& values = token.values();
      const auto other = std::find_if_not(values.begin(), values.end(), canBeShown);
      if (other != values.end()) return "has " + *other + ", which no bar can show";
    }
  }
  return "";
}

bool BarTaskController::asksIn(const DisplayRow& row) const { return hasBlanks({row}, _taskArray.size()); }

void BarTaskController::onAddedToStage() {
  _dispatcher.addEventListener(NumberBarEvent::REMOVE_SYMBOL, *this, &BarTaskController::onPickedUp);
  _dispatcher.addEventListener(TaskEvent::CHECKING_ANIMATION_COMPLETE, *this, &BarTaskController::onAnimationComplete);
  AbstractType::onAddedToStage();
}

void BarTaskController::onRemovedFromStage() {
  // There is no checking controller before the first init.
  if (_checking) _checking->release();
  AbstractType::onRemovedFromStage();
}

void BarTaskController::init() {
  _rows = {};
  _hidden = _raised = false;
  _holder->leave();
  // The overlay does not exist at the first init, while the holder is expected to be there.
  if (_overlay) _overlay->leave();
  // The holder is added first, so the overlay lies above it. Both start invisible; the holder
  // fades in once the rows are laid out.
  for (Ref<Sprite>* const part : {&_holder, &_overlay}) {
    *part = add(make<Sprite>());
    (*part)->setX(Stage::WIDTH / 2);
    (*part)->setAlpha(0);
  }
  // Made anew each time, since it is given the sprites that were just replaced.
  _checking = std::make_unique<CheckingController>(_holder, _overlay, _wp ? WordProblemController::BOTTOM : 0);

  loadSounds(displaySentenceAll(), [this] { layoutTask(); });
}

void BarTaskController::layoutTask() {
  _rows = makeRows();
  _hidden = _rows.hiddenRow() != nullptr;
  _raised = _hidden && _rows.rows().front().hidden && TaskModel::sliderType == "numbers";
  // Arranged before roomForProblem measures where the last row ends.
  showValues();
  const double y = HOLDER_Y - (_raised ? HIDDEN_ROW : 0) + roomForProblem();
  tween(*_holder, 0.3).alpha(1).y(y).ease(Ease::SineIn);
  taskReady();
}

// How far all moves down under a word problem, but not behind the check button or the raised tray; a row that would
// stand behind the higher tray of bars and numbers moves up.
double BarTaskController::roomForProblem() const {
  const bool highTray = TaskModel::sliderType == "barsnumbers";
  if (!_wp && !highTray) return 0;
  const auto& last = _rows.rows().back();
  const double below = std::max(roomForLabels(), TaskModel::sliderType == "bars" ? TABS_OF_BARS : 0);
  const double end = HOLDER_Y + last.top + last.sprite->ownBounds().bottom() + below;
  const double room = (highTray ? BARS_AND_NUMBERS_TRAY : CHECK_BUTTON) - end;
  // With a word problem an end at 450 gives 54 of room, and one at 380 gives 124, cut to 90; the
  // display never moves up. Without one, the high tray moves an end at 470 up by 18 and leaves one
  // at 400 alone.
  return _wp ? std::clamp(room, 0.0, MOST_ROOM_FOR_PROBLEM) : std::min(room, 0.0);
}

// The value is enabled but has no place on the stage yet; the caller adds it.
Ref<BarController> BarTaskController::makeValue(const std::string& kind, const std::string& value) const {
  auto made = make<BarController>(kind, std::vector{value}, BarRows::lookOf(kind, value), _dragsLayer);
  made->enable(TaskModel::taskState);
  return made;
}

// In the place where the pupil let go of the tray's value.
Ref<BarController> BarTaskController::adopt(SliderItemController& value) {
  auto item = _holder->add(makeValue(value.itemType(), value.value()));
  const Point middle = _holder->fromStage(value.card()->boundsOnStage().centre());
  // The card is centred, not the item's origin: for a middle of (200, 50) and a card centre of
  // (10, -20) within the item, the item goes to (190, 70).
  item->setPosition(middle - item->item()->card()->boundsIn(*item).centre());
  value.leave();
  return item;
}

void BarTaskController::onHitTest(const HitTest& drop) {
  auto item = std::dynamic_pointer_cast<BarController>(drop.item);
  // A value from the tray is replaced by one in the holder before slotFor looks at it; one that
  // was already on the display is used as it is.
  if (const auto value = std::dynamic_pointer_cast<SliderItemController>(drop.item)) item = adopt(*value);
  if (!item) return;
  const auto slot = _rows.slotFor(*item);
  if (slot && takes(*slot, *item)) {
    AudioController::play({{.file = "dropHit"}});
    put(item, *slot);
  } else {
    AudioController::play({{.file = "dropMiss"}});
    dropMissed(item);
  }
  // Needed after a miss too: the value may have come out of a slot, which is now empty.
  valuesChanged();
}

void BarTaskController::put(const Ref<BarController>& value, std::size_t slot) { _rows.put(value, slot); }
void BarTaskController::dropMissed(const Ref<BarController>& value) { _rows.remove(value); }

void BarTaskController::showValues() {
  // Comes first, so that whatever a family changes here is laid out by the same arrange.
  followValues();
  _rows.arrange();
}

void BarTaskController::valuesChanged() {
  showValues();
  if (!_solved) showCheck(allFills());
}

void BarTaskController::removeSymbol(const Ref<Sprite>& symbol) {
  if (const auto item = std::dynamic_pointer_cast<BarController>(symbol)) {
    _rows.remove(item);
  } else {
    symbol->leave();
  }
}

// Nothing is redrawn here; the caller follows with showValues, valuesChanged or init.
void BarTaskController::takeAllOut() {
  for (std::size_t slot = 0; slot < _rows.slots().size(); ++slot) _rows.takeOut(slot);
}

void BarTaskController::showHidden() {
  // Cleared before showValues, so that followValues already finds the row revealed.
  _hidden = false;
  lowerDisplay(0.3);
  showValues();
  _dispatcher.dispatchEvent(NumberBarEvent::SHOW_HIDDEN, true);
}

double BarTaskController::lowerDisplay(double seconds) {
  // The exchange makes a second call harmless: it moves nothing and returns 0. The shift undoes
  // the one that layoutTask made.
  if (!std::exchange(_raised, false)) return 0;
  tween(*_holder, seconds).y(_holder->y() + HIDDEN_ROW);
  return seconds;
}

}  // namespace om
