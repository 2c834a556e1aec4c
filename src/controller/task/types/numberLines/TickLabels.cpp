#include "controller/task/types/numberLines/TickLabels.hpp"

#include <algorithm>

#include "controller/task/types/numberLines/LabelRoom.hpp"

namespace om {

namespace {

// On a long line only every fifth or tenth tick is marked.
int marksEvery(const LineScale& scale) { return scale.steps() <= 30 ? 1 : scale.steps() <= 60 ? 5 : 10; }

int labelsEvery(const LineScale& scale) {
  double widest = 0;
  for (int tick = 0; tick < scale.steps(); ++tick) widest = std::max(widest, LabelRoom::widthOf(scale.labelAt(tick)));
  const int marks = marksEvery(scale);
  for (const int every : {1, 2, 5, 10, 20, 50, 100}) {
    if (every % marks == 0 && every * scale.spacing() >= widest) return every;
  }
  return scale.lastTick();
}

}  // namespace

std::vector<TickLabels::Tick> TickLabels::on(const LineScale& scale) const {
  std::vector<Tick> ticks(static_cast<std::size_t>(scale.steps()));
  LabelRoom room;
  const auto label = [&](int tick, bool shown) {
    if (tick < 0 || tick > scale.lastTick()) return;
    Tick& asked = ticks[static_cast<std::size_t>(tick)];
    if (asked.label == Label::None && room.take(scale.xAt(tick), scale.labelAt(tick)))
      asked.label = shown ? Label::Shown : Label::Hidden;
  };
  for (const auto& [tick, answers] : blanks) {  // whatever room there is: the pupil has to fill them
    room.takeAnyway(scale.xAt(tick), answers.front());
    ticks.at(static_cast<std::size_t>(tick)) = {.label = Label::Shown, .asked = answers};
  }
  for (const int tick : always) label(tick, true);
  for (const int tick : {0, scale.lastTick()}) label(tick, displayPoints != "none");

  const int every = labelsEvery(scale);
  const bool shown = displayPoints != "none" && displayPoints != "endPoints";
  for (int tick = 1; tick < scale.lastTick(); ++tick) {
    if (only ? only->contains(tick) : tick % every == 0) label(tick, shown);
  }

  // On a long line the marks of fifths and tenths would stand between those of sevenths.
  const int marks = allMarks ? 1 : marksEvery(scale);
  const bool labelledOnly = only && marks > 1;
  for (int tick = 0; tick < scale.steps(); ++tick) {
    Tick& each = ticks[static_cast<std::size_t>(tick)];
    each.mark = each.label != Label::None || (!labelledOnly && tick % marks == 0);
  }
  return ticks;
}

}  // namespace om
