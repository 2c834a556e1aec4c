/*
 * Lets the pupil put points on a number line, carry them and take them away, and draws the jumps
 * between them. The state is _landings, the numbers of the ticks landed on; draw() makes points
 * and curves anew from it and keeps them in _jumps in the same order. Clicks and drops go to the
 * rules as ticks, and their answer passes through pupilMade() to show(), which breaks off carrying
 * before it redraws. open() works out from _takes, _resting and the rules whether clicks are
 * caught, so it has to follow a change to these.
 */
#include "controller/task/types/numberLines/DrawnJumps.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberLines/LabelRoom.hpp"
#include "controller/task/types/numberLines/NumberLine.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr double TOTAL_HEIGHT = 250;

// So far it can be carried and is still on the line.
constexpr double REACH_BESIDE = 60;
constexpr double REACH_ABOVE = 50;
// Beyond that it is shown far from the line, so that the pupil sees what will happen.
constexpr double SHOWN_ABOVE = 220;
constexpr double SHOWN_BELOW = 70;

void takeNoPointer(Sprite& sprite) {
  sprite.setTakesPointer(false);
  sprite.setChildrenTakePointer(false);
}

}  // namespace

DrawnJumps::DrawnJumps(Line line, std::unique_ptr<JumpRules> rules, const Ref<Sprite>& dragsLayer)
    : _line(std::move(line)),
      _rules(std::move(rules)),
      _dragsLayer(dragsLayer),
      _catcher(add(make<Sprite>())),
      _marker(add(make<Sprite>())),
      _drawn(add(make<Sprite>())) {
  // Filled with alpha 0: unseen, but with an area in which the pointer can be found.
  _catcher->graphics().rect(_line.reach, fill(0, 0));
  // The marker stands under the pointer; if it took the pointer, the catcher would be rolled out
  // of and remove it again.
  takeNoPointer(*_marker);
  const auto placeOf = [this](const PointerEvent& event) { return fromStage(event.stage).x; };
  on(*_catcher, Pointer::RollOver, [this, placeOf](const PointerEvent& event) { showMarker(placeOf(event)); });
  on(*_catcher, Pointer::Move, [this, placeOf](const PointerEvent& event) { showMarker(placeOf(event)); });
  on(*_catcher, Pointer::RollOut, [this] { _marker->removeAll(); });
  on(*_catcher, Pointer::Click, [this, placeOf](const PointerEvent& event) { put(placeOf(event)); });
  // The dispatcher is shared, so onPointDown() first looks whether the point is one of its own.
  GlobalDispatcher::getInstance().addEventListener(TaskEvent::ORANGE_POINT_DOWN, *this, &DrawnJumps::onPointDown);
  open();
}

void DrawnJumps::take(bool clicks) {
  _takes = clicks;
  open();
}

// --- What stands there. ---

// Of two that are equally near the left one.
int DrawnJumps::nearestTick(double x) const {
  int nearest = 0;
  double least = std::numeric_limits<double>::infinity();
  for (int tick = 0; tick < std::ssize(_line.ticks); ++tick) {
    const double distance = std::abs(_line.ticks[tick] - x);
    // An equal distance is passed over, so of ticks given from left to right the left one wins.
    // With ticks at 0, 10 and 20 and the middle one taken, x = 11 gives the last: 9 against 11.
    if (tick == _line.taken || distance >= least) continue;
    nearest = tick;
    least = distance;
  }
  return nearest;
}

double DrawnJumps::nextStart() const { return _line.ticks.at(_landings.empty() ? 0 : _landings.back()); }

Ref<AdditionItemView> DrawnJumps::addCurve(Sprite& to, double startX, const std::string& label,
                                           const JumpOptions& options, const Ref<Sprite>& end) {
  auto curve = to.add(make<AdditionItemView>(startX, label, options));
  takeNoPointer(*curve);
  curve->animateCurve(end);
  return curve;
}

void DrawnJumps::draw() {
  _drawn->removeAll();
  _jumps.clear();
  _total = nullptr;
  const auto curves = _drawn->add(make<Sprite>());  // beneath all points
  std::vector<LabelRoom::Curve> shapes;
  double from = _line.ticks.front();
  for (std::size_t i = 0; i < _landings.size(); ++i) {
    const auto look = _rules->look(i);
    const auto point = _drawn->add(make<OrangePointController>(!look.green));
    point->setPosition(_line.ticks.at(_landings[i]), NumberLine::POINT_Y);
    _jumps.push_back({point, nullptr});
    const std::string label = look.height > 0 ? _line.lengthOf(_rules->length(_landings, i)) : "";
    shapes.push_back({from, point->x(), label, look.height, look.equal});
    from = point->x();
  }
  const bool hasTotal = _rules->hasTotal() && !_landings.empty();
  // The total is appended behind the jumps, so its index is the number of jumps.
  if (hasTotal) shapes.push_back({_line.ticks.front(), from, _line.lengthOf(_landings.back()), TOTAL_HEIGHT});

  const auto places = LabelRoom().placesOf(shapes);
  for (std::size_t i = 0; i < shapes.size(); ++i) {
    const auto& [start, end, label, height, equal] = shapes[i];
    // A jump of height 0 has no label and gets no curve.
    if (label.empty()) continue;
    // Without a place the curve keeps its own height and its label is hidden.
    const auto& place = places[i];
    const bool isTotal = i == _jumps.size();
    (isTotal ? _total : _jumps[i].curve) = addCurve(
        *curves, start, label,
        {.height = place ? place->height : height, .aside = place ? place->aside : 0, .labelShown = place.has_value()},
        isTotal ? _jumps.back().point : _jumps[i].point);
  }
  if (hasTotal) curves->addAt(_total, 0);  // beneath the labels of the jumps
}

void DrawnJumps::show(JumpRules::Landings landings) {
  // This comes first, since draw() throws away the point that is carried, and letGo in
  // onPointDown() holds it by a bare pointer.
  _carry.abandon();
  _landings = std::move(landings);
  draw();
  open();
}

double DrawnJumps::rejectAll() {
  if (_landings.empty()) return 0;
  constexpr double POINT_RISES_TO = -50;
  // Two pulses of waiting and one of rising. Where there are curves, the time of the last one
  // counts instead.
  double seconds = 3 * Pulse::SECONDS;
  _carry.abandon();
  for (const auto& jump : _jumps) {
    if (jump.curve) seconds = jump.curve->highlightAsError();
    if (!jump.curve && _line.taken) tween(*jump.point, Pulse::SECONDS).x(_line.ticks.at(*_line.taken));
    tween(*jump.point, Pulse::SECONDS).y(POINT_RISES_TO).alpha(0).delay(2 * Pulse::SECONDS);
  }
  if (_total) _total->highlightAsError();
  takeNoPointer(*_drawn);
  // The rejected points go on moving in their old sprite. As _drawn is a new one by the time
  // show({}) clears it, they are left alone, and the lambda holds the old sprite until it leaves.
  after(seconds, [rejected = _drawn] { rejected->leave(); });
  _drawn = add(make<Sprite>());
  show({});
  return seconds;
}

// --- New points. ---

void DrawnJumps::open() {
  const bool open = _takes && !_resting && !_rules->full(_landings);
  _catcher->setVisible(open);
  _marker->removeAll();  // shown again when the pointer is found over the line
}

void DrawnJumps::rest() {
  constexpr double SECONDS = 0.5;
  // For half a second neither a click on the line nor a press on a point counts, so a double click
  // doesn't put two points.
  _resting = true;
  open();
  after(SECONDS, [this] {
    _resting = false;
    open();
  });
}

void DrawnJumps::showMarker(double x) {
  if (_marker->children().empty()) {
    const auto point = make<Picture>("assets.types.numberLines.GrayPoint");
    point->setPosition(x, NumberLine::POINT_Y);
    if (_rules->look(_landings.size()).height > 0) {
      addCurve(*_marker, nextStart(), "", {.labelShown = false}, point);
    }
    // Added last, after the curve, because the end of this method finds it with back().
    _marker->add(point);
  }
  _marker->children().back()->setX(x);
}

void DrawnJumps::put(double x) {
  const auto landings = _rules->put(_landings, nearestTick(x));
  if (landings) {
    pupilMade(*landings);
  } else {
    AudioController::playSoundFx("dropMiss");
    rest();
  }
}

void DrawnJumps::pupilMade(JumpRules::Landings landings) {
  show(std::move(landings));
  rest();
  // Told last, when the new points are drawn. show() and rejectAll() by themselves don't tell it.
  if (changed) changed();
}

// --- Carrying. ---

void DrawnJumps::onPointDown(const Ref<OrangePointController>& point) {
  const auto layer = _dragsLayer.lock();
  const auto found = std::find_if(_jumps.begin(), _jumps.end(), [&](const Jump& jump) { return jump.point == point; });
  if (!layer || found == _jumps.end() || _resting || _carry.active()) return;
  AudioController::playSoundFx("pickUp");
  const auto which = static_cast<std::size_t>(found - _jumps.begin());
  const Point pressed = Platform::current().stage().pointer();
  const double pressedY = fromStage(pressed).y;
  // A click picks it up until the next one; but however quickly it is dragged, it is put down where it is let go.
  const auto letGo = [carried = point.get(), pressed] {
    constexpr double DRAGGED = 10;
    const Point way = Platform::current().stage().pointer() - pressed;
    // A way of (6, 9) is still a click, one of (0, 10) is a drag.
    return carried->isXactive() || std::max(std::abs(way.x), std::abs(way.y)) >= DRAGGED;
  };
  _carry.hold(
      *point, layer, [this, which, pressedY](Point pointer) { carryTo(which, pointer, pressedY); },
      [this, which] { drop(which); },
      {.distance = 0, .seconds = AppModel::clickDuration, .timeOut = 0, .atOnce = letGo});
}

void DrawnJumps::carryTo(std::size_t which, Point pointer, double pressedY) {
  auto& point = *_jumps.at(which).point;
  point.setX(pointer.x);
  const bool beside =
      pointer.x - point.width() < _line.ticks.front() - REACH_BESIDE || pointer.x > _line.ticks.back() + REACH_BESIDE;
  const double below = pointer.y - pressedY;
  const bool away = std::abs(below) > REACH_ABOVE;
  // y grows downwards: up to 50 off it stays on the line, 51 lower it shows 70 below, 51 higher it
  // shows 220 above.
  if (!beside) point.setY(!away ? NumberLine::POINT_Y : NumberLine::POINT_Y + (below > 0 ? SHOWN_BELOW : -SHOWN_ABOVE));
  point.showX(beside || away);
  // The next jump starts where this one lands, so its start is carried along.
  if (which + 1 < _jumps.size() && _jumps[which + 1].curve) _jumps[which + 1].curve->setStartX(pointer.x);
  // The label of a short high jump hangs low, where a longer one may now have its arrowhead.
  const auto raise = [](const Ref<AdditionItemView>& curve, double height) {
    if (curve && curve->curveHeight() < height) curve->setCurveHeight(height);
  };
  raise(_jumps[which].curve, _rules->look(which).height);
  raise(_total, TOTAL_HEIGHT);
}

void DrawnJumps::drop(std::size_t which) {
  const auto& point = *_jumps.at(which).point;
  // What the last carryTo() showed on the point decides, so the pupil gets what was seen while
  // carrying.
  if (point.isXactive()) {
    pupilMade(_rules->removed(_landings, which));
  } else {
    AudioController::playSoundFx("pickUp");
    pupilMade(_rules->moved(_landings, which, nearestTick(point.x())));
  }
}

}  // namespace om
