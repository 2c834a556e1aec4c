#include "controller/task/types/numberBars/checking/CheckingController.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/checking/CheckingRow.hpp"
#include "controller/task/types/numberBars/checking/Regrouping.hpp"
#include "controller/task/types/numberBars/checking/SideComparison.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr double MOVE = CheckTimes::MOVE;
constexpr double PAUSE = CheckTimes::PAUSE;

double centred(const Sprite& row) { return -roundHalfUp(row.width() / 2); }

// How high the ones of a side will stand on one another.
double stackHeight(const BarSide& side) {
  const BarColumn& ones = side.at(Place::Ones);
  double height = 0;
  if (ones.stackers.empty()) return height;
  for (const auto& bar : ones.bars()) height += bar->height();
  return height;
}

}  // namespace

CheckingController::CheckingController(CheckedTask task) : _task(std::move(task)) {}
CheckingController::~CheckingController() = default;

void CheckingController::showSequencingCheck(double seconds) {
  after(seconds, [this] { checkingSequenceComplete(); });
}

void CheckingController::showInequalitiesCheck(double seconds) { showSequencingCheck(seconds); }
void CheckingController::showMatchingCheck(double seconds) { showSequencingCheck(seconds); }

void CheckingController::showAdditionCheck(const Items& placed, bool isCorrect, const Items& items) {
  _isCorrect = isCorrect;
  show(_task.tokens, placed, items);
}

void CheckingController::showComboAdditionCheck(const Items& placed, bool isCorrect, const Items& hiddenBars,
                                                const Items& items) {
  _isCorrect = isCorrect;
  Sentence tokens;
  for (const auto& bar : hiddenBars) tokens.emplace_back(bar->value());
  show(tokens, placed, items);
}

// A copy of the task takes its place, at first without a difference to be seen.
void CheckingController::show(const Sentence& tokens, const Items& placed, const Items& items) {
  const auto& overlay = _task.overlay;
  overlay->removeAll();
  overlay->setTakesPointer(false);
  overlay->setChildrenTakePointer(false);
  CheckedTask task = _task;
  task.tokens = tokens;
  _row = std::make_unique<CheckingRow>(task, placed, items);
  _row->container->setPosition(centred(*_row->container), BarController::ROW_TOP);
  overlay->add(_row->container);
  // A wide sum is drawn smaller, on the same line; its numbers stay as they are.
  const double scale = std::min(1.0, BarController::ROOM / _row->container->width());
  const double lower = (BarController::ROW_TOP + BarController::BASE_LINE) * (1 - scale);
  if (_row->numbers) {
    const auto& last = _task.display->children().back();
    _row->numbers->setScale(1 / scale);
    _row->numbers->setPosition(centred(*_row->numbers), (last->y() - lower) / scale);
    overlay->add(_row->numbers);
  }
  overlay->setScale(scale);
  overlay->setPosition(_task.display->position() + Point{0, lower});
  _task.display->setAlpha(0);
  overlay->setAlpha(1);
  after(0.01, [this] { finishSetUp(); });
}

void CheckingController::finishSetUp() {
  const bool belowZero =
      std::min(_row->left.subtracts ? _row->left.total() : 0, _row->right.subtracts ? _row->right.total() : 0) < 0;
  if (belowZero || !_row->equals) {
    after(1, [this] { reset(); });
    return;
  }
  const double height = std::max(stackHeight(_row->left), stackHeight(_row->right));
  if (height <= Constants::BAR_MAX_HEIGHT) return fadeSigns();
  const auto& overlay = _task.overlay;
  tween(*overlay, MOVE).y(overlay->y() + height - Constants::BAR_MAX_HEIGHT).then([this] { fadeSigns(); });
}

void CheckingController::fadeSigns() {
  for (const auto& sign : _row->signs) tween(*sign, MOVE).alpha(0);
  after(MOVE, [this] { group(); });
}

void CheckingController::group() {
  _regrouping = std::make_unique<Regrouping>(
      *_row, [this] { compare(); }, [this] { ungroup(); });
  const double middle = _regrouping->layOut(_row->left, 0);
  tween(*_row->equals, MOVE).x(middle);
  const double end = _regrouping->layOut(_row->right, middle + _row->equals->width() + 2 * Constants::BAR_SPACER);
  AudioController::play({{.file = "barsChecking"}});
  tween(*_row->container, MOVE).x(-(end - Constants::BAR_SPACER) / 2).then([this] { _regrouping->start(); });
}

void CheckingController::compare() {
  _comparison = std::make_unique<SideComparison>(*_row, _isCorrect, [this](bool back) { compared(back); });
  _comparison->start();
}

void CheckingController::compared(bool backToTask) {
  if (!_isCorrect) return reset();
  if (!backToTask) return checkingSequenceComplete();
  tween(*_task.overlay, MOVE).y(0).ease(Ease::SineIn);
  returnToTask(PAUSE / 2);
}

// A side takes away more than it has: everything goes back to where it was.
void CheckingController::ungroup() {
  const auto children = _row->container->children();
  for (const auto& child : children) {
    const auto isHome = [&](const auto& home) { return home.bar == child; };
    if (std::none_of(_row->homes.begin(), _row->homes.end(), isHome)) child->leave();
  }
  for (const auto& [bar, at] : _row->homes) {
    bar->removeRed();
    bar->setVisible(true);
    _row->container->add(bar);
    tween(*bar, MOVE).position(at.x, at.y).alpha(1).ease(Ease::SineIn);
  }
  const Point first = _task.display->children().front()->position();
  tween(*_row->container, MOVE).position(first.x, first.y);
  after(2 * PAUSE + MOVE, [this] { reset(); });
}

void CheckingController::reset() {
  if (_isCorrect) {
    after(MOVE + PAUSE, [this] { checkingSequenceComplete(); });
  } else {
    after(0.2, [this] { returnToTask(MOVE + PAUSE); });
  }
}

void CheckingController::returnToTask(double pause) {
  tween(*_task.overlay, MOVE).alpha(0).ease(Ease::SineIn);
  tween(*_task.display, MOVE).alpha(1).ease(Ease::SineIn);
  after(pause, [this] { checkingSequenceComplete(); });
}

void CheckingController::checkingSequenceComplete() {
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::CHECKING_ANIMATION_COMPLETE);
}

}  // namespace om
