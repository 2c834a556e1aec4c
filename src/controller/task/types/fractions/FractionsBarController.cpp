/*
 * Draws a fraction as one or more bars and lets the pupil go past a whole. The base class owns the
 * amount and the pointer handling; this class decides through shownBars() which bars that amount
 * needs and where they stand, and its rebuild() wraps the base's to add or drop a faint further
 * bar. Pressing the plus on that faint bar sets _growing, which the next rebuild() uses up and
 * turns into _grown, the flag that lets shownBars() include an empty bar.
 */
#include "controller/task/types/fractions/FractionsBarController.hpp"

#include <algorithm>
#include <utility>

#include "platform/pictures/Picture.hpp"
#include "view/task/HoverGlow.hpp"

namespace om {

using fractions::BarView;
using fractions::Parts;

FractionsBarController::FractionsBarController(const FractionsBarOptions& options)
    : PartsBar(options.bar, {.size = 14, .below = -2, .right = options.rightLabelNumber}),
      _look(options),
      _rows{.width = options.bar.width, .height = options.bar.height},
      _piled(!options.bar.isFill && options.bar.denominator == 1) {
  // These values and the members above must be set before start(), which draws at once through the
  // virtual shownBars() and makeBar().
  if (isFill() && _options.numeratorActive) _parts.numerator = 0;
  if (isFill() && _options.denominatorActive) _parts.denominator = 1;
  start();
}

// Counted in parts of the present size: of a bar that the pupil still has to cut, in wholes.
void FractionsBarController::setMax(int numerator) {
  const int parts = std::max(denominator(), 1);
  // Rounds up to full bars and adds two: 7 with 4 to a bar gives 4 * (2 + 2) = 16, so a further
  // bar is still offered at 12/4 but not at 16/4.
  _maxNumerator = parts * ((numerator + parts - 1) / parts + 2);
}

void FractionsBarController::setBarViewRowCutoff(int bars) { _rows.inRow = bars; }

double FractionsBarController::getBarsHeight() const { return _rows.heightOf(bars().size()); }

// --- What is shown. ---

Parts FractionsBarController::parts() const { return _look.allowMultipleBars ? _parts : _parts.withinOneBar(); }

Ref<BarView> FractionsBarController::makeBar() const {
  return make<BarView>(_options.width, _options.height,
                       fractions::Numbering{.first = _look.startCircleNumber, .everywhere = _look.amountNumber});
}

std::vector<PartsBar::ShownBar> FractionsBarController::shownBars() const {
  // A pile is a single view that gets the whole amount, such as 3/1, instead of three bars side by
  // side.
  if (_piled && denominator() == 1) return {{parts()}};
  // Of a mixed 7/4 this makes {1, 1} and {3, 4}; otherwise {4, 4} and {3, 4}.
  const auto bars = fractions::barsOf(parts(), {.uncutWholes = _look.isMixed, .emptyBar = _grown});
  // What the pupil makes grows upwards and downwards alike, from where its first bar stood.
  const double top = isFill() ? (_options.height - _rows.heightOf(bars.size())) / 2 : 0;
  std::vector<ShownBar> shown;
  shown.reserve(bars.size());
  for (const Parts& bar : bars) shown.push_back({bar, _rows.place(shown.size()) + Point{0, top}});
  return shown;
}

void FractionsBarController::rebuild() {
  // _grown must be settled before the base rebuild, which reads it through shownBars(). The
  // exchange comes first so that the wish to grow is used up even if growing is not possible. If
  // the pupil paints one part in the new bar and erases it again, the bar goes and the faint one
  // returns.
  _grown = std::exchange(_growing, false) && mayGrow();
  if (const auto offered = std::exchange(_offered, nullptr)) offered->leave();
  PartsBar::rebuild();
  setVisible(denominator() > 0);
  if (mayGrow() && !_grown) offerBar();
}

void FractionsBarController::convertToImproperOrMixed(const std::string& kind) {
  if (!_look.isMixed) return;
  if (kind != "improper") {
    rebuild();
    return;
  }
  // Changes the views alone, not the amount, so the next rebuild() draws the wholes uncut again.
  for (const auto& bar : bars()) {
    if (bar->denominator() == 1) bar->updateBar(denominator(), denominator());
  }
}

// --- Growing past a whole. ---

void FractionsBarController::cut(int parts) {
  _piled = false;
  _parts = _parts.cutInto(parts);
  _growing = true;
}

// Only what is painted needs a further bar, and only where it has room beside the others.
bool FractionsBarController::mayGrow() const {
  // 4/4 may grow; 3/4 fails on its rest, and 0/4 on wholes() > 0.
  const Parts now = parts();
  return isFill() && _options.numeratorActive && _look.allowMultipleBars && _rows.fitting() > 1 && now.wholes() > 0 &&
         now.rest() == 0 && now.numerator < _maxNumerator;
}

void FractionsBarController::offerBar() {
  _offered = add(make<Sprite>());
  _offered->setName("furtherBar");
  const auto faint = _offered->add(makeBar());
  faint->updateBar(0, denominator());
  faint->setScale(0.5);
  faint->setAlpha(0.2);
  faint->setChildrenTakePointer(false);
  faint->setTakesPointer(false);
  const Point place = besideBars();
  // The place is on the middle line of the last bar, and the faint bar has half its height, so a
  // quarter of the full height upwards centres it there.
  _offered->setPosition(place.x, place.y - _options.height / 4);
  const auto button = _offered->add(make<Picture>("PlusButton"));
  button->setPosition(_options.width / 4 - button->width() / 2, _options.height / 4 - button->height() / 2);
  button->setButton(true);
  glowUnderPointer(*button);
  on(*button, Pointer::Click, [this] { grow(); });
}

void FractionsBarController::grow() {
  // The amount stays as it is, so no HIT_TEST event goes out here, unlike after a press on a bar.
  _growing = true;
  rebuild();
}

// --- Speaking of its parts. ---

double FractionsBarController::showIncorrectCheckingNumbers(int from) {
  return turnNumbersRed(from, numerator() > 0 ? numerator() : BarView::ALL);
}

std::vector<Ref<Sprite>> FractionsBarController::getWholesPartOfMixed() const {
  // A pile of three wholes is one view, hence the limit; without it the range would run past the
  // end.
  return {bars().begin(), bars().begin() + std::min(parts().wholes(), static_cast<int>(bars().size()))};
}

std::vector<Ref<Sprite>> FractionsBarController::getFractionPartOfMixed() const {
  return {bars().begin() + std::ssize(getWholesPartOfMixed()), bars().end()};
}

}  // namespace om
