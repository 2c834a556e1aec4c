/*
 * Draws a fraction bar and, over its parts, the circles and numbers with which they are counted.
 * updateBar takes the fraction and rebuilds everything in _value: the paint, the dividers above it
 * and a set of checking items for each part, unseen at first. The counting methods then change
 * only the alpha and filters of these items, found by part index, and several return their
 * duration so that a caller can wait for them. A rebuild drops the items, so whatever was shown
 * has to be shown again.
 */
#include "view/task/types/fractions/BarView.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/pictures/Picture.hpp"

namespace om::fractions {

namespace {

constexpr double BORDER = 5;       // of the pictures, which keeps its width when they are stretched
constexpr double NEXT_WHOLE = 10;  // from one painted whole to the next that lies on it
constexpr Colour RED = 0xFF0000;
constexpr Filter COUNTED_GLOW{.colour = 0x00FFFF, .blurX = 16, .blurY = 16, .quality = 2};
const char* const COUNTED = "counted";

// The size is that of the picture's holder, so that its filters are not stretched.
Ref<Sprite> makeStretched(const char* name, double width, double height) {
  auto holder = make<Sprite>();
  const auto picture = holder->add(make<Picture>(name));
  picture->setScaleGrid(picture->ownBounds().grown(-BORDER));
  picture->setWidth(width);
  picture->setHeight(height);
  return holder;
}

void cover(Sprite& area, double width, double height) {
  area.graphics().clear().rect({0, 0, width, height}, fill(0xFFFFFF, 0));
}

}  // namespace

BarView::BarView(double width, double height, Numbering numbering)
    : _numbering(std::move(numbering)),
      _width(width),
      _height(height),
      _value(make<Sprite>()),
      _denominatorHitSprite(make<Sprite>()),
      _numeratorHitSprite(make<Sprite>()),
      _deleteX(make<Sprite>()) {
  add(makeStretched("FractionBar1", width, height));
  add(_value);
  add(_denominatorHitSprite);
  add(_numeratorHitSprite);
  cover(*_denominatorHitSprite, width, height);
  _deleteX->setTakesPointer(false);
  _deleteX->graphics()
      .path(Path().moveTo(BORDER, BORDER).lineTo(width - BORDER, height - BORDER), line(5, RED))
      .path(Path().moveTo(width - BORDER, BORDER).lineTo(BORDER, height - BORDER), line(5, RED));
}

// The left edge of a part, counted from 0: with 4 parts on a width of 200, part 3 starts at 150.
// The denominator must not be 0.
double BarView::edgeOf(int part) const { return _width * part / _denominator; }

void BarView::updateBar(int numerator, int denominator) {
  _denominator = std::max(denominator, 0);
  // Only a bar of one part may be filled more than once: 3 / 1 stays 3, while 5 / 4 becomes 4 / 4.
  _numerator = _denominator == 1 ? std::max(numerator, 0) : std::clamp(numerator, 0, _denominator);
  _value->removeAll();
  _checkingDots.clear();
  _numeratorFill = nullptr;
  // Wholes beyond the first do not widen this area, hence the min. With a denominator of 0 it gets
  // no width, since edgeOf would divide by it.
  cover(*_numeratorHitSprite, _denominator > 0 ? edgeOf(std::min(_numerator, _denominator)) : 0, _height);
  if (_denominator == 0) return;
  if (_numerator > 0) _numeratorFill = _value->add(drawPaint());
  drawDividers(*_value->add(make<Sprite>()));
  addCheckingDots();
}

// Three wholes reach 2 * 10 = 20 beyond the bar, as each lies 10 further right and down than the
// one before.
double BarView::getLeftLabelShift() const { return _denominator == 1 ? NEXT_WHOLE * (_numerator - 1) : 0; }

Ref<Sprite> BarView::drawPaint() const {
  constexpr const char* PAINT = "FractionBar1Filled";
  if (_denominator > 1) return makeStretched(PAINT, edgeOf(_numerator), _height);
  auto pile = make<Sprite>();
  for (int whole = 0; whole < _numerator; ++whole) {
    const auto painted = pile->add(makeStretched(PAINT, _width, _height));
    painted->setPosition(NEXT_WHOLE * whole, NEXT_WHOLE * whole);
    if (_numerator > 1) painted->setFilter(shadow(0, -45, 0x333333, 0.4, 10));
  }
  return pile;
}

void BarView::drawDividers(Sprite& into) const {
  for (int part = 1; part < _denominator; ++part) {
    const auto divider = into.add(make<Picture>("FractionBarDivider"));
    divider->setScaleGrid(Rect{0, BORDER, divider->width(), divider->height() - 2 * BORDER});
    divider->setHeight(_height);
    divider->setX(edgeOf(part) - divider->width() / 2);
  }
}

// --- Counting. ---

// Where parts are narrower than a number can be read, their circles stand in several rows, the first part's lowest.
void BarView::addCheckingDots() {
  constexpr double SMALLEST = 20;
  constexpr double LARGEST = 30;
  const double room = edgeOf(1);
  // With parts 8 wide and a height of 60, 20 / 8 is rounded up to 3 rows, which just fit. The
  // inner max keeps the upper bound at 1 for a very low bar, as clamp needs a bound no smaller
  // than the lower one.
  const int rows =
      std::clamp(static_cast<int>(std::ceil(SMALLEST / room)), 1, std::max(1, static_cast<int>(_height / SMALLEST)));
  const double diameter = std::clamp(room, SMALLEST, LARGEST);
  const auto circles = _value->add(make<Sprite>());
  const auto numbers = _value->add(make<Sprite>());  // above all circles, which may overlap
  for (int part = 0; part < _denominator; ++part) {
    // With 3 rows, parts 0, 1 and 2 get 1, 0 and -1, from the lowest row up, and part 3 is at the
    // bottom again.
    const double row = (rows - 1) / 2.0 - part % rows;
    const Point centre{edgeOf(part) + room / 2, _height / 2 + row * SMALLEST};
    const auto& dot = _checkingDots.emplace_back(makeCheckingDot(part, diameter, centre));
    circles->add(dot.emptyCircle);
    circles->add(dot.filledCircle);
    numbers->add(dot.number);
    numbers->add(dot.incorrectNumber);
  }
}

CheckingDot BarView::makeCheckingDot(int part, double diameter, Point centre) const {
  constexpr double OVERHANG = 2;  // of "100" in a small circle
  // A text in everywhere goes on each part alike; otherwise the numbers run on from first, so with
  // first = 1 the part of index 2 reads 3.
  const std::string text = _numbering.everywhere.value_or(std::to_string(_numbering.first + part));
  CheckingDot dot{make<Picture>("checkingCircleEmpty"), make<Picture>("checkingCircleFilled"),
                  make<TextField>(text, TextFieldStyle{.size = 14}),
                  make<TextField>(text, TextFieldStyle{.colour = RED, .size = 14})};
  for (const auto& circle : {dot.emptyCircle, dot.filledCircle}) circle->setScale(diameter / circle->width());
  for (const auto& number : {dot.number, dot.incorrectNumber}) {
    // Only ever shrinks: a text 44 wide in a circle of 20 gets 22 / 44 = 0.5.
    number->setScale(std::min(1.0, (diameter + OVERHANG) / number->textWidth()));
  }
  dot.incorrectNumber->setFilter(glow(0xFFFFFF, 1, 3, 4));  // to stand out from a filled circle
  for (const Ref<Sprite>& item :
       std::initializer_list<Ref<Sprite>>{dot.emptyCircle, dot.filledCircle, dot.number, dot.incorrectNumber}) {
    // Width and height are those after scaling, so the items must have their scale before they are
    // centred.
    item->setPosition(centre.x - item->width() / 2, centre.y - item->height() / 2);
    item->setAlpha(0);
  }
  return dot;
}

void BarView::fade(Sprite& item, double alpha, double seconds) { tween(item, seconds).alpha(alpha); }

// Runs show for the parts from the first bound up to, but not including, the second, clipped to
// the bar and without those that countsPart refuses. The duration is returned even when no part
// was left.
template <class Show>
double BarView::forCounted(int from, int to, const Show& show) {
  const int end = to == ALL ? _denominator : std::min(to, _denominator);
  for (int part = std::max(from, 0); part < end; ++part) {
    if (countsPart(part)) show(_checkingDots[static_cast<std::size_t>(part)]);
  }
  return FADE;
}

void BarView::highlightDenominatorCheckingCircle(int part, double seconds) {
  if (part < 0 || part >= _denominator || !countsPart(part)) return;
  const auto& dot = _checkingDots[static_cast<std::size_t>(part)];
  dot.number->setAlpha(1);
  dot.emptyCircle->setAlpha(1);
  dot.emptyCircle->setFilter(COUNTED, COUNTED_GLOW);
  // The callback holds its own Ref to the circle, because updateBar may have emptied _checkingDots
  // by then.
  after(seconds, [circle = dot.emptyCircle] { circle->removeFilter(COUNTED); });
}

void BarView::highlightNumeratorCheckingCircle(int part, double seconds) {
  // All wholes of a bar with one part share its single circle.
  if (_denominator == 1) part = 0;
  if (part < 0 || part >= _denominator) return;
  const auto& dot = _checkingDots[static_cast<std::size_t>(part)];
  if (numbersGlowingParts()) dot.number->setAlpha(1);
  dot.filledCircle->setFilter(COUNTED, COUNTED_GLOW);
  // A negative time starts no timer, so the glow stays until it is taken off, as
  // hideNumeratorHighlights does.
  if (seconds >= 0) after(seconds, [circle = dot.filledCircle] { circle->removeFilter(COUNTED); });
}

void BarView::hideNumeratorHighlights() {
  for (const auto& dot : _checkingDots) dot.filledCircle->removeFilter(COUNTED);
}

double BarView::showNumeratorCheckingCircles(int to) {
  return forCounted(0, to, [this](const CheckingDot& dot) { fade(*dot.filledCircle, 1); });
}

double BarView::hideNumeratorCheckingCircle(int part, double seconds) {
  if (part >= 0 && part < _denominator) fade(*_checkingDots[static_cast<std::size_t>(part)].filledCircle, 0, seconds);
  return seconds;
}

double BarView::showDenominatorCheckingCircles() {
  return forCounted(0, ALL, [this](const CheckingDot& dot) { fade(*dot.emptyCircle, 1); });
}

double BarView::hideDenominatorCheckingCircles() {
  for (const auto& dot : _checkingDots) fade(*dot.emptyCircle, 0);
  return FADE;
}

double BarView::showCheckingNumbers(int to) {
  return forCounted(0, to, [this](const CheckingDot& dot) { fade(*dot.number, 1); });
}

double BarView::showIncorrectCheckingNumbers(int from, int to) {
  return forCounted(from, to, [this](const CheckingDot& dot) {
    fade(*dot.number, 0);
    fade(*dot.incorrectNumber, 1);
  });
}

double BarView::hideCheckingItems() {
  for (const auto& dot : _checkingDots) {
    for (const Ref<Sprite>& item :
         std::initializer_list<Ref<Sprite>>{dot.emptyCircle, dot.filledCircle, dot.number, dot.incorrectNumber}) {
      item->removeFilter(COUNTED);
      fade(*item, 0);
    }
  }
  return FADE;
}

double BarView::highlightNumeratorError() {
  auto wrong = _numeratorFill;
  // With nothing painted there is nothing that could glow, so an empty piece is laid in: one part
  // wide, or the whole bar when it has no parts. It stays in _value until the next updateBar.
  if (!wrong) wrong = _value->add(makeStretched("FractionBar1", _denominator > 0 ? edgeOf(1) : _width, _height));
  _error.start(*wrong, WRONG_GLOW);
  after(errorTimes().glowing, [this] { _error.stop(); });
  return errorTimes().all;
}

void BarView::showDeleteX(bool show) {
  if (show) {
    // Added only when it is to be seen, and so above the children that the constructor added.
    add(_deleteX);
  } else {
    _deleteX->leave();
  }
}

}  // namespace om::fractions
