/*
 * Builds a line with one label item for each tick, then hides or reveals the labels and puts
 * points on top. The constructor keeps two lists: _labels has an item for each tick and can be
 * indexed by it, while _named has only those that may show a label. hidesLabels() and showLabels()
 * go by the second list, showOnly() by the first.
 */
#include "controller/task/types/numberLines/NumberLine.hpp"

#include <algorithm>

#include "controller/task/types/SentenceRow.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr double LABEL_Y = 30;
constexpr double FADE_SECONDS = 0.3;
constexpr double FADE_DELAY = 1.2;
constexpr double REVEAL_SECONDS = 0.5;

// A wide label at the line's end is moved in from the edge, but not its tick.
void placeLabel(TypeItemController& label, double middle) {
  const double left = roundHalfUp(middle - label.width() / 2);
  const double inside = std::clamp(left, 0.0, Stage::WIDTH - label.width());
  label.setPosition(inside, LABEL_Y);
  // The tick moves against the label: one 80 wide around 20 would begin at -20, is put at 0, and
  // its tick goes back by 20.
  if (inside != left) label.moveTickX(left - inside);
}

bool isHidden(const Ref<TypeItemController>& label) { return !label->showsTile(); }

}  // namespace

NumberLine::NumberLine(const LineScale& scale, const TickLabels& labels)
    : _scale(scale), _line(make<Picture>("assets.types.numberLines.Line")) {
  graphics().rect({0, 0, Stage::WIDTH, 1}, fill(0, 0));
  const auto ticks = labels.on(scale);
  for (int tick = 0; tick < scale.steps(); ++tick) {
    const auto& look = ticks[static_cast<std::size_t>(tick)];
    const bool isBlank = !look.asked.empty();
    const auto label =
        add(makeItem("numberLine", isBlank ? look.asked : std::vector{scale.labelAt(tick)}, {.isFill = isBlank}));
    placeLabel(*label, scale.xAt(tick));
    label->setAlpha(0);
    tween(*label, FADE_SECONDS).alpha(1).delay(FADE_DELAY);
    _labels.push_back(label);
    if (look.label == TickLabels::Label::None) {
      // Such a tick stays out of _named, so showLabels() does not try to reveal it.
      label->hideFillPermanently(look.mark);
    } else {
      _named.push_back(label);
      if (look.label == TickLabels::Label::Hidden) label->showTile(false);
    }
  }
  add(_line)->setX((Stage::WIDTH - LineScale::WIDTH) / 2);
  // The line is added after the labels and lies over them; it must let the pointer through to
  // them.
  _line->setTakesPointer(false);
}

bool NumberLine::hidesLabels() const { return std::any_of(_named.begin(), _named.end(), isHidden); }

bool NumberLine::showLabels() {
  // The false tells giveTaskTypeHint() of the controller to go on to its next hint.
  if (!hidesLabels()) return false;
  for (const auto& label : _named) {
    if (isHidden(label)) label->showTile(true, REVEAL_SECONDS);
  }
  return true;
}

void NumberLine::showOnly(const std::set<int>& ticks) {
  for (int tick = 0; tick < _scale.steps(); ++tick) {
    _labels[static_cast<std::size_t>(tick)]->showTile(ticks.contains(tick));
  }
}

void NumberLine::askForPoints(bool ask) {
  if (!ask) {
    _asking.stop();
  } else if (!_asking.running()) {
    // Started only when it is not running, as allFills() asks again after each change.
    _asking.start(*_line);
  }
}

Ref<Sprite> NumberLine::addPoint(const std::string& picture, const Amount& value) {
  const auto point = add(make<Picture>("assets.types.numberLines." + picture));
  point->setTakesPointer(false);
  point->setPosition(_scale.xOf(value), POINT_Y);
  point->setAlpha(0);
  tween(*point, FADE_SECONDS).alpha(1).delay(FADE_DELAY);
  return point;
}

}  // namespace om
