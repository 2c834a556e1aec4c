/*
 * Lets the pupil draw with the pointer on a pad that can be dragged by its rim. A press on the
 * paper starts a stroke, moves extend it, and a release or leaving the paper ends it. A stroke is
 * a sprite holding pieces of line, so undo can remove it whole. Points are kept in the pad's own
 * space, so the strokes move along with it.
 */
#include "assessment/quentaUI/sketchpad.hpp"

#include "assessment/quentaUI/quentaBtn.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr Point HOME{496, 80};
constexpr Point PAPER{5, 25};
constexpr std::size_t PIECE = 40;  // segments; a long stroke in one piece would be drawn anew with every move

}  // namespace

sketchpad::sketchpad() {
  const auto rim = add(make<Picture>("sketchpadcanvas"));
  on(*rim, Pointer::Press, [this] { startDrag(); });
  // Also where the pointer has left the rim.
  on(Platform::current().stage(), Pointer::Release, [this] { stopDrag(); });

  _paper = add(make<Picture>("drawingcanvas"));
  _paper->setPosition(PAPER);
  _paper->setChildrenTakePointer(false);
  on(*_paper, Pointer::Press, [this] { beginStroke(pointer()); });
  on(*_paper, Pointer::Move, [this] {
    if (_drawing) drawTo(pointer());
  });
  on(*_paper, Pointer::Release, [this] { endStroke(); });
  on(*_paper, Pointer::RollOver,
     [this] { Platform::current().stage().setPointerPicture(*_paper, make<Picture>("linecursor")); });
  on(*_paper, Pointer::RollOut, [this] {
    Platform::current().stage().setPointerPicture(*_paper, nullptr);
    endStroke();
  });
  addButtons();
  hideCanvas();
}

void sketchpad::addButtons() {
  // Measured before the buttons are in, because the close button juts out 10 past the right edge.
  const double width = this->width();
  const double height = this->height();
  const auto close = add(make<quentaBtn>(make<Picture>("closesketchpadbtn")));
  close->setPosition(width - close->width() + 10, 0);
  close->released = [this] { hideCanvas(); };
  close->setState(quentaBtn::State::On);
  const auto undo = add(make<quentaBtn>(make<Picture>("undoIcon")));
  undo->setPosition(PAPER.x, height - undo->height() - 4);
  undo->released = [this] { undoIt(); };
  undo->setState(quentaBtn::State::On);
}

Point sketchpad::pointer() const { return fromStage(Platform::current().stage().pointer()); }

void sketchpad::toggleCanvas() {
  // A pad pulled so far left that x is 0 or less counts as out of reach: the toggle then brings it
  // home instead of hiding it.
  if (visible() && x() > 0) {
    hideCanvas();
  } else {
    showCanvas();
  }
}

void sketchpad::showCanvas() {
  setVisible(true);
  setPosition(HOME);
}

void sketchpad::hideCanvas() {
  endStroke();
  stopDrag();
  setVisible(false);
}

void sketchpad::beginStroke(Point at) {
  _drawing = true;
  const auto stroke = make<Sprite>();
  // Strokes lie on the pad above the paper and would catch the presses and moves meant for it.
  stroke->setTakesPointer(false);
  stroke->setChildrenTakePointer(false);
  _strokes.push_back(add(stroke));
  _piece = nullptr;
  _ink = {at};
  drawTo(at);  // a dot, if it stays at that
}

void sketchpad::drawTo(Point at) {
  // 41 points make 40 segments; the next piece starts from the last point of the full one, so the
  // line has no gap.
  if (!_piece || _ink.size() > PIECE) {
    _piece = _strokes.back()->add(make<Sprite>());
    _ink = {_ink.back()};
  }
  _ink.push_back(at);
  Path path;
  path.moveTo(_ink.front().x, _ink.front().y);
  for (std::size_t i = 1; i < _ink.size(); ++i) path.lineTo(_ink[i].x, _ink[i].y);
  _piece->graphics().clear().path(path, line(2, 0x333333));
}

void sketchpad::endStroke() { _drawing = false; }

void sketchpad::undoIt() {
  if (_strokes.empty()) return;
  _strokes.back()->leave();
  _strokes.pop_back();
}

}  // namespace om::assessment
