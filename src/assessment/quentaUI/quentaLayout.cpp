/*
 * Works out places for objects in a rectangle, and a common scale where allowed, and sets them
 * straight on the sprites. centerInArea chooses the columns, measures one Axis for each direction,
 * lets squeeze fit both into the room and then fills equal cells row by row. The Axis carries cell
 * size, gap and free room between these steps. stackInArea makes a single column and leaves the
 * scale alone, and reach measures what has been placed.
 */
#include "assessment/quentaUI/quentaLayout.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"

namespace om::assessment::quentaLayout {

namespace {

// A negative gap, from objects that overfill the room, becomes the least one.
double limited(double gap, const Gap& limits) {
  return gap > limits.largest ? limits.largest : std::max(gap, limits.least);
}

// Adds up the first row only. There must be at least one column and no more columns than objects.
bool fit(const std::vector<Ref<Sprite>>& objects, std::size_t columns, double width, double gap) {
  double wanted = gap * static_cast<double>(columns - 1);
  for (std::size_t i = 0; i < columns; ++i) wanted += cut(objects[i]->width());
  return wanted <= width;
}

std::size_t columnsThatFit(const std::vector<Ref<Sprite>>& objects, double width, double gap) {
  const std::size_t count = objects.size();
  if (count <= 2) return count;
  // The widest grid comes first: 12 objects try 12, 6, 4, 3 and 2 columns. Three stand in one row
  // or one column, four try 4 and 2, and six try only 3 and 2.
  std::vector<std::size_t> tries = {count, count / 2, count / 3, count / 4, count / 5};
  if (count <= 5) tries.resize(count == 3 ? 1 : 2);
  if (count == 6) tries = {3, 2};
  const auto found = std::find_if(tries.begin(), tries.end(), [&](std::size_t columns) {
    return columns > 0 && fit(objects, columns, width, gap);
  });
  return found == tries.end() ? 1 : *found;
}

// One direction of the grid.
struct Axis {
  double cells;
  double size;  // of a cell
  double room;
  double gap = 0;
  double begin = 0;

  void useGap(double to) {
    gap = to;
    // What is left at both ends together, negative if the cells do not fit. Room 500 with 3 cells
    // of 100 and gaps of 20 leaves 160, so the first cell starts 80 in.
    begin = room - cells * size - gap * (cells - 1);
  }
  [[nodiscard]] double factor() const { return room / (cells * size + gap * (cells - 1)); }
};

Axis measured(double cells, double size, double room, const Gap& gap, bool centred) {
  Axis axis{cells, size, room};
  if (centred) {
    // Dividing by the cells makes each end half a gap, unless the limits step in: room 500 with 4
    // cells of 100 gives gaps of 25 and 12.5 at either end.
    axis.useGap(limited(cut((room - cells * size) / cells), gap));
  } else {
    axis.gap = gap.least;
  }
  return axis;
}

// Returns the scale of what stands in the cells.
double squeeze(Axis& across, Axis& down, bool shrinks) {
  // With several rows both directions share the smaller gap, and the free room must be worked out
  // again for it.
  if (down.cells > 1) {
    const double gap = std::min(across.gap, down.gap);
    across.useGap(gap);
    down.useGap(gap);
  }
  if (std::min(across.begin, down.begin) >= 0) return 1;
  // The tighter direction decides for both, so objects keep their proportions: factors 0.8 and 0.9
  // give 0.8.
  const double scale = std::min(across.factor(), down.factor());
  for (Axis* const axis : {&across, &down}) {
    const double gap = cut(axis->gap * scale);
    if (shrinks) {
      axis->size *= scale;
      axis->useGap(gap);
    } else {
      axis->gap = gap;
    }
    axis->begin = std::max(axis->begin, 0.0);
  }
  return shrinks ? scale : 1;
}

double unscaledWidth(const Sprite& object) { return object.scaleX() == 0 ? 0 : object.width() / object.scaleX(); }
double unscaledHeight(const Sprite& object) { return object.scaleY() == 0 ? 0 : object.height() / object.scaleY(); }

}  // namespace

int centerInArea(const std::vector<Ref<Sprite>>& objects, const Rect& room, const GridRules& rules) {
  if (objects.empty()) return 0;
  if (rules.shrinks) {
    for (const auto& object : objects) {
      const double width = unscaledWidth(*object);
      const double height = unscaledHeight(*object);
      // Sizes are measured at scale 1. Otherwise laying out the same objects again would shrink
      // them further.
      if (width > 0 && height > 0) object->setScale(1);
    }
  }
  const std::size_t columns = rules.columns > 0 ? static_cast<std::size_t>(rules.columns)
                                                : columnsThatFit(objects, room.width, rules.across.least);
  // Rounded up, so a last row that is not full counts: 7 objects in 3 columns make 3 rows.
  const std::size_t rows = (objects.size() + columns - 1) / columns;
  Axis across = measured(static_cast<double>(columns), widest(objects), room.width, rules.across, rules.centredAcross);
  Axis down = measured(static_cast<double>(rows), tallest(objects), room.height, rules.down, rules.centredDown);
  const double scale = rules.centredAcross && rules.centredDown ? squeeze(across, down, rules.shrinks) : 1;

  const Point first{cut(room.x + cut(across.begin) / 2), cut(room.y + cut(down.begin) / 2)};
  for (std::size_t i = 0; i < objects.size(); ++i) {
    Sprite& object = *objects[i];
    if (rules.shrinks) object.setScale(scale);
    const std::size_t line = i / columns;
    const double x = first.x + static_cast<double>(i % columns) * (across.size + across.gap);
    const double y = first.y + static_cast<double>(line) * (down.size + down.gap);
    object.setPosition(x + (across.size - object.width()) / 2, y + (down.size - object.height()) / 2);
  }
  return static_cast<int>(columns);
}

void stackInArea(const std::vector<Ref<Sprite>>& objects, const Rect& room, const Gap& gap, bool atLeft) {
  double total = 0;
  for (const auto& object : objects) total += cut(object->height());
  // The free room is shared by one gap more than there are objects: room 300 and heights of 180 in
  // all give three objects gaps of 30. The first still starts at the very top.
  const double between = limited(cut((room.height - total) / (static_cast<double>(objects.size()) + 1)), gap);
  double y = room.y;
  for (const auto& object : objects) {
    object->setPosition(atLeft ? room.x : room.x + (room.width - object->width()) / 2, y);
    y = cut(y + object->height() + between);
  }
}

double widest(const std::vector<Ref<Sprite>>& objects) {
  double most = 0;
  for (const auto& object : objects) most = std::max(most, cut(object->width()));
  return most;
}

double tallest(const std::vector<Ref<Sprite>>& objects) {
  double most = 0;
  for (const auto& object : objects) most = std::max(most, cut(object->height()));
  return most;
}

double reach(const std::vector<Ref<Sprite>>& objects) {
  if (objects.empty()) return 0;
  double top = objects.front()->y();
  double foot = top;
  for (const auto& object : objects) {
    top = std::min(top, object->y());
    foot = std::max(foot, object->y() + object->height());
  }
  // Both edges are cut before they are subtracted, not the difference.
  return cut(foot) - cut(top);
}

}  // namespace om::assessment::quentaLayout
