/*
 * Plays the check of an answer on an overlay that covers the task. show() copies the rows, has a
 * CheckFilm worked out from the copy, and starts a chain of delayed steps: make room, play the
 * scenes, compare heights if the film ends that way, sound the verdict, conclude. Both verdicts
 * finish by dispatching CHECKING_ANIMATION_COMPLETE, mostly after fading back to the task. The
 * steps share _film, _row and _line, so these must stay valid until the chain has ended.
 */
#include "controller/task/types/numberBars/checking/CheckingController.hpp"

#include <algorithm>
#include <utility>

#include "constants/Constants.hpp"
#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/checking/CheckingRow.hpp"
#include "controller/task/types/numberBars/checking/HeightLine.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"

namespace om {

namespace {

constexpr double MOVE = CheckTimes::MOVE;
constexpr double PAUSE = CheckTimes::PAUSE;
constexpr double LINE_MOVES = 2;
constexpr double FOOT = 745;  // above the tray's handle

}  // namespace

CheckingController::CheckingController(Ref<Sprite> display, Ref<Sprite> overlay, double top)
    : _display(std::move(display)), _overlay(std::move(overlay)), _top(top) {}
CheckingController::~CheckingController() = default;

void CheckingController::showSequencingCheck(double seconds) {
  after(seconds, [this] { checkingSequenceComplete(); });
}

void CheckingController::showInequalitiesCheck(double seconds) { showSequencingCheck(seconds); }
void CheckingController::showMatchingCheck(double seconds) { showSequencingCheck(seconds); }

void CheckingController::show(const BarRows& rows, bool isCorrect, bool groups) {
  release();  // what is left of the last check
  _isCorrect = isCorrect;
  copy(rows);
  if (!_row->equals()) {  // there is nothing to work out
    // The end is set because it is Meeting by default, and the conclusions would then move the row
    // or show scenes that were not made.
    _film = {.end = CheckFilm::End::BelowZero};
    after(1, [this] { _isCorrect ? concludeRight() : concludeWrong(); });
    return;
  }
  _film = CheckFilm::of(_row->parts(), _row->equals()->width(), groups);
  if (_row->alpha() > 0) return makeRoom();
  tween(*_row, MOVE / 2).alpha(1);
  after(MOVE, [this] { makeRoom(); });
}

// The copy takes the place of the task, without a difference to be seen.
void CheckingController::copy(const BarRows& rows) {
  _overlay->removeAll();
  _overlay->setButton(false);
  // An empty row comes first, so show() has a _row to ask even if no row is of kind "bars".
  _row = make<CheckingRow>(std::vector<Ref<BarController>>{});
  _withNumbers = rows.rows().size() > 1;
  for (const BarRows::Row& row : rows.rows()) {
    const auto items = rows.contents(row);
    Ref<Sprite> copied;
    if (row.kind == "bars") {
      copied = _row = make<CheckingRow>(items);
      copied->setAlpha(items.front()->alpha());  // it may not have been seen yet
    } else {
      copied = make<Sprite>();
      for (const auto& item : items) {
        BarOptions options = item->options();
        options.isFill = false;
        copied->add(make<BarController>(row.kind, std::vector{item->value()}, options))->setPosition(item->position());
      }
    }
    copied->setPosition(row.sprite->position());
    copied->setScale(row.sprite->scaleX());
    _overlay->add(copied);
  }
  _overlay->setPosition(_display->position());
  _display->setAlpha(0);
  _overlay->setAlpha(1);
}

// What stands higher than usual begins lower, as far as the stage reaches.
void CheckingController::makeRoom() {
  // The film is centred on x = 0, so the farther side counts twice: from -300 to 200 it needs 600.
  const double width = 2 * std::max(-_film.room.left(), _film.room.right());
  const double height = BarController::BASE_LINE - _film.room.top();
  const double before = _row->scaleX();
  const double line = _row->y() + BarController::BASE_LINE * before;
  const double usual = std::min(line - BarController::ROW_TOP - BarController::BASE_LINE + Constants::BAR_MAX_HEIGHT,
                                _overlay->y() + line - _top);
  // Lowering the overlay until its bottom reaches FOOT gains this much height on top of the usual.
  const double mostHeight = usual + FOOT - _overlay->boundsOnStage().bottom();
  // The scale in use is among the candidates, so the row may shrink but is not enlarged.
  const double scale = std::min({before, BarController::BETWEEN_BUTTONS / width, mostHeight / height});
  const auto begin = [this, before, scale] {
    _row->fadeSigns(MOVE);
    after(MOVE, [this, before, scale] {
      // Scaling alone would lift the base line. From scale 1 to 0.75 the row moves down by a
      // quarter of BASE_LINE, which keeps the feet of the bars in place.
      const double y = _row->y() + BarController::BASE_LINE * (before - scale);
      tween(*_row, MOVE).position(0, y).scale(scale);
      play();
    });
  };
  const double excess = height * scale - usual;
  if (excess <= 0) return begin();
  tween(*_overlay, MOVE).y(_overlay->y() + excess).then(begin);
}

void CheckingController::play() {
  AudioController::play({{.file = "barsChecking"}});
  for (const CheckFilm::Scene& scene : _film.scenes) {
    // The callbacks hold references into _film.scenes, so _film must not be replaced while they
    // wait; show() calls release() before it assigns a new one.
    after(scene.start, [this, &scene] { _row->show(scene); });
  }
  after(_film.seconds, [this] { _film.end == CheckFilm::End::Height ? compareHeights() : soundVerdict(); });
}

// The line comes down onto the tallest bar.
void CheckingController::compareHeights() {
  _line = _overlay->add(make<HeightLine>());
  _line->setY(_row->y());
  // top() is measured within the row, so it is scaled and shifted to get a position on the
  // overlay.
  tween(*_line, LINE_MOVES).y(_row->y() + _film.top() * _row->scaleY());
  after(LINE_MOVES + 0.2, [this] { soundVerdict(); });
}

void CheckingController::soundVerdict() {
  constexpr double MARK = 1;
  if (!_isCorrect) _row->markWrong(_film.surplus, MARK);
  AudioController::play({{.file = _isCorrect ? "barsMatch" : "barsThump"}});
  after(0.5, [this] { _isCorrect ? concludeRight() : concludeWrong(); });
}

// A sentence in numbers is spoken next and glows meanwhile, so the task must be seen.
void CheckingController::concludeRight() {
  if (_line) _line->leave();
  _line = nullptr;
  // Bars without numbers that did not meet stay on view; the task is not faded back in.
  if (_film.end != CheckFilm::End::Meeting && !_withNumbers) return checkingSequenceComplete();
  if (_film.end == CheckFilm::End::Meeting) {
    tween(*_row, MOVE / 2).y(_row->y() - _overlay->y()).ease(Ease::SineIn);
  }
  // With numbers the wait is 0.8 s, just when the task has fully appeared; without them completion
  // is announced after 0.125 s, during the fade.
  returnToTask(_withNumbers ? MOVE : PAUSE / 2);
}

void CheckingController::concludeWrong() {
  double wait = 0;
  if (const auto line = std::exchange(_line, nullptr)) {
    tween(*line, LINE_MOVES).y(_row->y()).thenRemove();
    wait = 1.25;
  } else if (_film.end == CheckFilm::End::Meeting) {
    // Only a meeting fills `apart`. The sides lie together for 0.8 s and take another 0.8 s to
    // part, hence the wait of 1.6 s.
    after(MOVE, [this] { _row->show(_film.apart); });
    wait = 2 * MOVE;
  }
  after(wait, [this] { returnToTask(MOVE + PAUSE); });
}

// First the bars go, then the task comes; numbers under them seem to stay.
void CheckingController::returnToTask(double pause) {
  tween(*_row, MOVE / 2).alpha(0).ease(Ease::SineIn);
  tween(*_overlay, MOVE / 2).y(_display->y());
  // The task fades in from 0.4 s to 0.8 s, after the bars have gone. The overlay is hidden only
  // then, so its copied numbers, already back at the height of the task, cover the change.
  tween(*_display, MOVE / 2).alpha(1).ease(Ease::SineIn).delay(MOVE / 2).then([this] { _overlay->setAlpha(0); });
  after(pause, [this] { checkingSequenceComplete(); });
}

void CheckingController::checkingSequenceComplete() {
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::CHECKING_ANIMATION_COMPLETE);
}

}  // namespace om
