/*
 * Checks where the layout functions put sprites in a given room. They move, and where needed
 * shrink, the sprites they are handed, and centerInArea also returns its number of columns. Plain
 * boxes of a known size make the expected places easy to work out.
 */
#include "assessment/quentaUI/quentaLayout.hpp"

#include <gtest/gtest.h>

namespace om::assessment {
namespace {

std::vector<Ref<Sprite>> boxes(int count, double width, double height) {
  std::vector<Ref<Sprite>> made;
  for (int i = 0; i < count; ++i) {
    made.push_back(make<Sprite>());
    // Drawn from the sprite's own origin, so its position is the box's top left corner.
    made.back()->graphics().rect({0, 0, width, height}, fill(0));
  }
  return made;
}

TEST(QuentaLayoutTest, GridsStandWhereTheyFit) {
  struct Case {
    int count;
    double width;
    double height;
    Rect room;
    int columns;
    Point first;
    Point last;
  };
  // One box of 300 by 200 stands at 40 + (942 - 300) / 2 = 361 and 100 + (400 - 200) / 2 = 200. Of
  // seven boxes in three columns the last is alone in its row and stands under the first, at x =
  // 220, not in the middle.
  const Rect usual{40, 100, 942, 400};
  for (const Case& each : std::vector<Case>{{1, 300, 200, usual, 1, {361, 200}, {361, 200}},
                                            {3, 200, 100, usual, 3, {131, 250}, {691, 250}},
                                            {4, 450, 80, usual, 2, {50, 209}, {521, 310}},
                                            {7, 150, 100, {40, 100, 942, 500}, 3, {220, 134}, {220, 466}}}) {
    const auto placed = boxes(each.count, each.width, each.height);
    EXPECT_EQ(quentaLayout::centerInArea(placed, each.room), each.columns) << each.count;
    EXPECT_EQ(placed.front()->position(), each.first) << each.count;
    EXPECT_EQ(placed.back()->position(), each.last) << each.count;
  }
}

TEST(QuentaLayoutTest, WhatIsTooLargeShrinksAndStaysApartInTheRoom) {
  for (const auto& [count, width, height] :
       std::vector<std::tuple<int, double, double>>{{5, 180, 180}, {2, 600, 100}, {4, 450, 300}, {6, 400, 400}}) {
    const Rect room{40, 100, 942, 500};
    const auto placed = boxes(count, width, height);
    const int columns = quentaLayout::centerInArea(placed, room);
    // The checks below look at the boxes after both passes.
    quentaLayout::centerInArea(placed, room, {.columns = columns});  // once more changes nothing
    for (std::size_t i = 0; i < placed.size(); ++i) {
      const Rect each = placed[i]->bounds();
      // One unit of slack on every side leaves room for rounding.
      EXPECT_GE(each.x, room.x - 1);
      EXPECT_GE(each.y, room.y - 1);
      EXPECT_LE(each.x + each.width, room.x + room.width + 1);
      EXPECT_LE(each.y + each.height, room.y + room.height + 1);
      // Compares each pair once. Boxes may touch, as they then have no area in common.
      for (std::size_t other = 0; other < i; ++other) {
        const Rect common = each.common(placed[other]->bounds());
        EXPECT_LE(common.width * common.height, 0) << i << " lies on " << other;
      }
    }
  }
}

TEST(QuentaLayoutTest, StacksFromTheTop) {
  auto placed = boxes(3, 80, 50);
  placed.front() = boxes(1, 80, 100).front();
  // The first box is 100 high and the others 50, with gaps of 50: the second begins at 10 + 100 +
  // 50 = 160, the third at 160 + 50 + 50 = 260. Across, (200 - 80) / 2 puts them 60 into the room.
  quentaLayout::stackInArea(placed, {40, 10, 200, 400}, {0, 100});
  EXPECT_EQ(placed[0]->position(), (Point{100, 10}));
  EXPECT_EQ(placed[1]->position(), (Point{100, 160}));
  EXPECT_EQ(placed[2]->position(), (Point{100, 260}));
}

}  // namespace
}  // namespace om::assessment
