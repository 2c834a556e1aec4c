#include "controller/task/types/numberLines/TickLabels.hpp"

#include <algorithm>
#include <cmath>

namespace om {

namespace {

// On a long line only every fifth or tenth tick is marked.
int marksEvery(const LineScale& scale) { return scale.steps() <= 30 ? 1 : scale.steps() <= 60 ? 5 : 10; }

int labelsEvery(const LineScale& scale) {
  double widest = 0;
  for (int tick = 0; tick < scale.steps(); ++tick)
    widest = std::max(widest, LineScale::labelWidth(scale.labelAt(tick)));
  const int marks = marksEvery(scale);
  for (const int every : {1, 2, 5, 10, 20, 50, 100}) {
    if (every % marks == 0 && every * scale.spacing() >= widest) return every;
  }
  return scale.lastTick();
}

// The labels that have a place, in the order in which they ask for one.
class Room {
 public:
  explicit Room(const LineScale& scale) : _scale(scale) {}

  bool take(int tick) {
    const double width = LineScale::labelWidth(_scale.labelAt(tick));
    const auto meets = [&](int other) {
      return std::abs(tick - other) * _scale.spacing() < (width + LineScale::labelWidth(_scale.labelAt(other))) / 2;
    };
    if (std::any_of(_taken.begin(), _taken.end(), meets)) return false;
    _taken.push_back(tick);
    return true;
  }

 private:
  const LineScale& _scale;
  std::vector<int> _taken;
};

}  // namespace

std::vector<TickLabels::Tick> TickLabels::on(const LineScale& scale) const {
  std::vector<Tick> ticks(static_cast<std::size_t>(scale.steps()));
  Room room(scale);
  const auto label = [&](int tick, bool shown) {
    if (tick < 0 || tick > scale.lastTick()) return;
    Tick& asked = ticks[static_cast<std::size_t>(tick)];
    if (asked.label == Label::None && room.take(tick)) asked.label = shown ? Label::Shown : Label::Hidden;
  };
  for (const int tick : blanks) {
    label(tick, true);
    if (tick >= 0 && tick <= scale.lastTick()) ticks[static_cast<std::size_t>(tick)].blank = true;
  }
  for (const int tick : always) label(tick, true);
  for (const int tick : {0, scale.lastTick()}) label(tick, displayPoints != "none");

  const int every = labelsEvery(scale);
  const bool shown = displayPoints != "none" && displayPoints != "endPoints";
  for (int tick = 1; tick < scale.lastTick(); ++tick) {
    if (only ? only->contains(tick) : tick % every == 0) label(tick, shown);
  }

  const int marks = marksEvery(scale);
  for (int tick = 0; tick < scale.steps(); ++tick) {
    Tick& each = ticks[static_cast<std::size_t>(tick)];
    each.mark = tick % marks == 0 || each.label != Label::None;
  }
  return ticks;
}

}  // namespace om
