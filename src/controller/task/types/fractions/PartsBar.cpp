/*
 * Keeps an amount, shows it as a row of bar views with end labels, and turns the pupil's presses
 * into new amounts. A press changes _parts, then changedByPupil() redraws and sends the event;
 * rebuild() asks the virtual shownBars() what to show and fits the views to it. Views and both
 * label lists run in step, so they are added and removed together. The counting methods below take
 * part numbers that run on over the bars and translate them for the single view.
 */
#include "controller/task/types/fractions/PartsBar.hpp"

#include <algorithm>
#include <utility>

#include "controller/Speaking.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/task/HoverGlow.hpp"

namespace om {

using fractions::BarView;
using fractions::CheckingDot;

namespace {

constexpr double MARGIN = 2;  // beside labels and buttons
const char* const HOVER = "hover";

void enable(Sprite& button, bool on) {
  button.setButton(on);
  button.setAlpha(on ? 1 : 0.5);
}

}  // namespace

// Draws nothing yet: virtual calls from here would not reach the derived class, so its constructor
// has to call start().
PartsBar::PartsBar(const PartsBarOptions& options, EndLabels labels)
    : _options(options),
      _parts{options.numerator, options.denominator},
      _endLabels(std::move(labels)),
      _paintIcon(make<Picture>("PaintIcon")),
      _eraseIcon(make<Picture>("ErasePaintIcon")) {}

void PartsBar::start() {
  if (_options.showPlusMinus && _options.denominatorActive) addButtons();
  // Must come before the pulses, because _bars is empty until then; shownBars() has to give at
  // least one bar.
  rebuild();
  if (_plusButton) _plusPulse.start(*_plusButton);
  if (_options.isFill && _options.numeratorActive && !_options.denominatorActive) _barPulse.start(*_bars.front());
}

void PartsBar::setParts(const fractions::Parts& parts) {
  // A denominator of 0 is let through, and negative values become 0.
  _parts = {std::max(parts.numerator, 0), std::max(parts.denominator, 0)};
  rebuild();
}

void PartsBar::stopPulses() {
  _plusPulse.stop();
  _barPulse.stop();
}

double PartsBar::middle() const {
  const BarView& last = *_bars.back();
  return (_bars.front()->y() + last.y() + last.barHeight()) / 2;
}

// --- Drawing. ---

void PartsBar::rebuild() {
  // Bars are added and removed at the end, so the earlier views stay the same objects and keep
  // their handlers. Position comes before placeLabels(), which reads it from the view; the buttons
  // wait until the last bar stands in its place.
  const auto shown = shownBars();
  while (_bars.size() < shown.size()) addBar();
  while (_bars.size() > shown.size()) removeBar();
  for (std::size_t i = 0; i < shown.size(); ++i) {
    _bars[i]->updateBar(shown[i].parts.numerator, shown[i].parts.denominator);
    _bars[i]->setPosition(shown[i].place);
    placeLabels(i);
  }
  updateButtons();
  showHover();
}

void PartsBar::addBar() {
  const auto bar = _bars.emplace_back(addAt(makeBar(), _bars.size()));  // beneath labels and buttons
  const TextFieldStyle style{.colour = 0xFFFFFF, .size = _endLabels.size};
  _leftLabels.push_back(add(make<TextField>("0", style)));
  _rightLabels.push_back(add(make<TextField>(_endLabels.right, style)));
  for (const auto& label : {_leftLabels.back(), _rightLabels.back()}) {
    label->setFilter(shadow(1, 90, 0, 1, 2));
    label->setTakesPointer(false);
  }
  // Bars that are not to be painted get no pointer handlers, so _hovered stays empty for them.
  if (!_options.numeratorActive) return;
  for (const bool painted : {false, true}) {
    Sprite& area = painted ? *bar->numeratorHitSprite() : *bar->denominatorHitSprite();
    on(area, Pointer::RollOver, [this, at = bar.get(), painted] {
      _hovered = {at, painted};
      showHover();
    });
    on(area, Pointer::RollOut, [this] {
      _hovered = {};
      showHover();
    });
    on(area, Pointer::Click, [this, at = bar.get(), painted] { pressBar(*at, painted); });
  }
}

void PartsBar::removeBar() {
  // _hovered holds a plain pointer, which would dangle once the view is gone.
  if (_hovered.bar == _bars.back().get()) _hovered = {};
  _bars.back()->leave();
  _bars.pop_back();
  for (auto* const labels : {&_leftLabels, &_rightLabels}) {
    labels->back()->leave();
    labels->pop_back();
  }
}

void PartsBar::placeLabels(std::size_t bar) {
  const BarView& view = *_bars[bar];
  const double shift = view.getLeftLabelShift();
  // Beneath the foremost of several wholes that lie on each other.
  const double y = view.y() + view.barHeight() + _endLabels.below + std::max(shift, 0.0);
  // The left label follows the shift both ways, the right one just to the right. For a bar 200
  // wide at x = 0, without shift, a right label 10 wide starts at 190 and the left one at -2.
  _leftLabels[bar]->setPosition(view.x() - MARGIN + shift, y);
  _rightLabels[bar]->setPosition(view.x() + view.barWidth() - _rightLabels[bar]->width() + std::max(shift, 0.0), y);
}

std::vector<Ref<Sprite>> PartsBar::labelsOfLastBar() const { return {_leftLabels.back(), _rightLabels.back()}; }

// --- The buttons. ---

void PartsBar::addButtons() {
  _plusButton = add(make<Picture>("PlusButton"));
  _minusButton = add(make<Picture>("MinusButton"));
  _scissors = add(make<Picture>("ScissorsIcon"));
  for (const auto& button : {_plusButton, _minusButton}) glowUnderPointer(*button);
  on(*_plusButton, Pointer::Click, [this] {
    _plusPulse.stop();
    pressButton(1);
  });
  on(*_minusButton, Pointer::Click, [this] { pressButton(-1); });
}

void PartsBar::updateButtons() {
  constexpr double DISTANCE = 4;  // from the bar's middle line
  // The three pictures are made together in addButtons(), so one test stands for them all.
  if (!_plusButton) return;
  const BarView& bar = *_bars.back();
  const double x = bar.x() + bar.barWidth() + MARGIN;
  const double middle = bar.y() + bar.barHeight() / 2;
  _plusButton->setPosition(x, middle - DISTANCE - _plusButton->height());
  _minusButton->setPosition(x, middle + DISTANCE);
  _scissors->setPosition(x + _plusButton->width() + MARGIN, middle - _scissors->height() / 2);
  // A maxSegments of 0 means no limit.
  enable(*_plusButton, _options.maxSegments == 0 || denominator() < _options.maxSegments);
  enable(*_minusButton, denominator() > 1);
}

Point PartsBar::besideBars() const {
  const BarView& bar = *_bars.back();
  const double end = std::max(bar.x() + bar.barWidth() + fractions::BarRows::GAP,
                              _scissors ? _scissors->bounds().right() + 2 * MARGIN : 0);
  return {end, bar.y() + bar.barHeight() / 2};
}

// --- The pupil's hand. ---

void PartsBar::pressButton(int more) {
  // Starts from what is shown, not from what is stored: where an overriding parts() limits 7/4 to
  // one bar, the change begins at 4/4. pressBar() does the same.
  _parts = parts();
  cut(_parts.denominator + more);
  changedByPupil();
}

void PartsBar::pressBar(const BarView& bar, bool painted) {
  if (!paintable()) return;
  // Which of the earlier bars was pressed makes no difference: 7/4 becomes 3/4. On the last bar
  // the exact spot does not count either, just whether it is painted: 7/4 becomes 6/4 or 8/4.
  if (&bar != _bars.back().get()) {
    _parts = parts().oneBarLess();
  } else if (painted) {
    _parts = parts().oneErased();
  } else {
    _barPulse.stop();
    _parts = parts().onePainted();
  }
  changedByPupil();
}

void PartsBar::changedByPupil() {
  // Redrawn first, so that whoever hears the event finds the bars in their new state. setParts()
  // sends no event.
  rebuild();
  GlobalDispatcher::getInstance().dispatchEvent(
      TaskEvent::HIT_TEST, {.fillPos = _options.fillPos, .numerator = numerator(), .denominator = denominator()});
}

// What a press would do here. Also after a change, when the pointer rests and the bar beneath it is another's turn.
void PartsBar::showHover() {
  for (const auto& bar : _bars) {
    bar->removeFilter(HOVER);
    bar->showDeleteX(false);
  }
  // Left empty, this takes away a picture that was at the pointer before.
  Ref<Sprite> picture;
  if (_hovered.bar && paintable()) {
    if (_hovered.bar == _bars.back().get()) {
      _bars.back()->setFilter(HOVER, HOVER_GLOW);
      picture = _hovered.painted ? _eraseIcon : _paintIcon;
    } else {
      _hovered.bar->showDeleteX(true);
    }
  }
  showPointerPicture(picture);
}

// It hears no more of the pointer.
void PartsBar::onRemovedFromStage() {
  _hovered = {};
  showHover();
}

void PartsBar::showPointerPicture(const Ref<Sprite>& picture) {
  // A bar that has put nothing at the pointer stays silent, so its empty picture does not reach
  // the stage.
  if (!picture && !_pointing) return;
  _pointing = picture != nullptr;
  Platform::current().stage().setPointerPicture(*this, picture);
}

// --- Wrong answers. ---

double PartsBar::resetNumerator() {
  hideCheckingItems();
  const double seconds = _bars.back()->highlightNumeratorError();
  // The amount is kept until the error has been shown. The returned time is 0.1 longer than this
  // delay, so the parts are already cleared for a caller who waits it out.
  after(seconds, [this] { setNumerator(0); });
  return seconds + 0.1;
}

void PartsBar::resetDenominator() {
  // A cut that was given stays; one that the pupil made goes back to a single part.
  _parts = {0, _options.denominatorActive ? 1 : _parts.denominator};
  rebuild();
}

// --- Counting. ---

double PartsBar::animateNumerator(int times) {
  return count(*this, times, COUNT_PARTS,
               [this](int part, double seconds) { highlightNumeratorCheckingCircle(part, seconds); });
}

void PartsBar::withPart(int part, const std::function<void(BarView&, int)>& run) const {
  // Parts count from 0 over the bars: with 4 to a bar, part 5 is part 1 of the second. Negative
  // numbers, numbers past the last bar and a denominator of 0 do nothing.
  const int inBar = denominator();
  if (part < 0 || inBar <= 0) return;
  const auto bar = static_cast<std::size_t>(part / inBar);
  if (bar < _bars.size()) run(*_bars[bar], part % inBar);
}

std::vector<CheckingDot> PartsBar::checkingDots() const {
  std::vector<CheckingDot> dots;
  for (const auto& bar : _bars) dots.insert(dots.end(), bar->checkingDots().begin(), bar->checkingDots().end());
  return dots;
}

void PartsBar::highlightDenominatorCheckingCircle(int part, double seconds) {
  _bars.front()->highlightDenominatorCheckingCircle(part, seconds);
}

void PartsBar::highlightNumeratorCheckingCircle(int part, double seconds) {
  withPart(part, [seconds](BarView& bar, int inBar) { bar.highlightNumeratorCheckingCircle(inBar, seconds); });
}

double PartsBar::showDenominatorCheckingCircles(bool show) {
  // The bars start together, and the time returned is that of the last one.
  double seconds = 0;
  for (const auto& bar : _bars) {
    seconds = show ? bar->showDenominatorCheckingCircles() : bar->hideDenominatorCheckingCircles();
  }
  return seconds;
}

double PartsBar::showNumeratorCheckingCircles(int count) {
  double seconds = 0;
  int left = count;
  for (const auto& bar : _bars) {
    // With 4 to a bar, a count of 6 gives the first bar 6 and the second 2; later ones get 0. The
    // first is not cut down to its 4 parts. ALL is passed on unchanged, as subtracting from it
    // would spoil it.
    seconds = bar->showNumeratorCheckingCircles(count == BarView::ALL ? count : std::max(left, 0));
    left -= denominator();
  }
  return seconds;
}

double PartsBar::showCheckingNumbers(int count) { return _bars.front()->showCheckingNumbers(count); }

double PartsBar::turnNumbersRed(int from, int to) {
  double seconds = 0;
  int before = 0;  // parts of earlier bars
  for (const auto& bar : _bars) {
    const int end = to == BarView::ALL ? to : std::max(to - before, 0);
    // Both limits are moved into the bar's own counting. From 2 to 6 with 4 to a bar, the first
    // bar gets 2 and 6, the second -2 and 2, so a view must cope with a negative start.
    seconds = bar->showIncorrectCheckingNumbers(from - before, end);
    before += denominator();
  }
  return seconds;
}

double PartsBar::hideCheckingItems() {
  double seconds = 0;
  for (const auto& bar : _bars) seconds = bar->hideCheckingItems();
  return seconds;
}

void PartsBar::hideNumeratorHighlights() {
  for (const auto& bar : _bars) bar->hideNumeratorHighlights();
}

void PartsBar::showNumeratorDot(int part) { highlightNumeratorCheckingCircle(part, -1); }

void PartsBar::removeNumeratorDot(int fromEnd, double seconds) {
  // Counted back from the last painted part: of 7/4, 0 means part 6, the third of the second bar.
  // It is fixed now, so a change of the amount during the delay does not hide another dot.
  const int part = numerator() - 1 - fromEnd;
  highlightNumeratorCheckingCircle(part, seconds);
  after(seconds,
        [this, part] { withPart(part, [](BarView& bar, int inBar) { bar.hideNumeratorCheckingCircle(inBar); }); });
}

Ref<Sprite> PartsBar::getNumeratorSpriteForhighlighting() const {
  return _bars.front()->getNumeratorSpriteForhighlighting();
}

}  // namespace om
