/*
 * Draws one jump on a number line: an arc from a start to an end, an arrowhead at its top and a
 * label beneath that. draw() works out all positions from the two ends and the height, and
 * whatever changes one of these calls it again. The end can follow another sprite frame by frame.
 * showParts() decides from the value and the options whether arc and label are seen.
 */
#include "view/task/types/numberLines/AdditionItemView.hpp"

#include <cmath>

#include "controller/task/types/SentenceRow.hpp"
#include "controller/task/types/numberLines/LabelRoom.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {
constexpr double LINE_Y = 6;  // of the row, where the ends of an arc lie
}

AdditionItemView::AdditionItemView(double startX, const std::string& value, const JumpOptions& options)
    : _options(options),
      _startX(startX),
      _endX(startX),
      _curveContainer(add(make<Sprite>())),
      _arc(_curveContainer->add(make<Sprite>())),
      _arrow(_curveContainer->add(make<Picture>("assets.types.numberLines.RightArrowhead"))) {
  _curveContainer->setFilter(glow(0xFFFFFF, 1, 3, 4));  // so that it shows on dark backgrounds too
  _curveContainer->setTakesPointer(false);
  _curveContainer->setChildrenTakePointer(false);
  // The value has to come first, because draw() places _item and only setValue() creates it.
  setValue(value);
  setCurveHeight(_options.height);
}

// --- The arc. ---

void AdditionItemView::animateCurve(const Ref<Sprite>& end) {
  _trackingObject = end;
  // The former following ends first, so that only one runs at a time. The direct call of follow()
  // below saves waiting for the next frame.
  _following.end();
  _following = eachFrame([this] { follow(); });
  follow();
}

void AdditionItemView::follow() {
  if (_trackingObject->x() == _endX) return;
  _endX = _trackingObject->x();
  draw();
}

void AdditionItemView::setStartX(double x) {
  if (x == _startX) return;
  _startX = x;
  draw();
}

void AdditionItemView::setCurveHeight(double height) {
  _options.height = height;
  // The ends of the arc lie at y = height inside this view, so it moves up as the arc grows: with
  // 40 it stands at -34, and -34 + 40 is again 6.
  setY(LINE_Y - height);
  draw();
}

void AdditionItemView::draw() {
  constexpr double GAP = 4;
  const double height = _options.height;
  // Halfway, a cubic curve weighs its ends by 1/8 each and its control points by 3/8; with those
  // at 0 this gives 2 * height / 8.
  const double top = height / 4;  // which such a curve reaches
  const double middle = (_startX + _endX) / 2;
  _arc->graphics().clear().path(Path().moveTo(_startX, height).curveTo(_startX, 0, _endX, 0, _endX, height),
                                line(4, 0x205780));

  const Rect arrow = _arrow->ownBounds();
  const int way = _endX < _startX ? -1 : 1;
  _arrow->setScaleX(way);
  // Mirrored, the picture reaches to the left of its x. With a width of 10 and the middle at 100
  // it is put at 105 and covers 95 to 105.
  _arrow->setPosition(middle - way * arrow.width / 2, top - arrow.height / 2);
  _arrow->setVisible(std::abs(_endX - _startX) > LabelRoom::SHORT);
  _item->setPosition(LabelRoom::clearOfButtons(middle, height) + _options.aside - _item->width() / 2,
                     top + arrow.height / 2 + GAP);
}

void AdditionItemView::showParts() {
  // "none" hides both arc and label, while "0" hides only the arc.
  const bool open = _value == "none";
  _curveContainer->setVisible(!open && _value != "0");
  _item->setVisible(_options.labelShown && !open);
}

// --- The label. ---

void AdditionItemView::setValue(const std::string& value) {
  _value = value;
  if (_item) remove(*_item);
  _item = add(
      makeItem("numberLine", {_value}, ItemOptions{.isFill = _options.isFill, .animateFill = _options.animateFill}));
  _item->showTick(false);
  // The new label has neither the visibility nor the place of the old one, and its width may
  // differ.
  showParts();
  draw();
}

void AdditionItemView::showFill(bool show) {
  _options.labelShown = show;
  showParts();
}

// --- Speaking. ---

double AdditionItemView::highlightAsError() {
  constexpr int REPEAT = 2;
  constexpr double RISE = 60;
  constexpr double SECONDS = 2;
  _errorHighlight.start(*this, WRONG_GLOW, REPEAT);
  // The delay lets the glow pulse before the view rises and fades; the glow is stopped only at the
  // end of that.
  tween(*this, Pulse::SECONDS).y(y() - RISE).alpha(0).delay(Pulse::SECONDS * REPEAT).then([this] {
    _errorHighlight.stop();
  });
  return SECONDS;
}

}  // namespace om
