/*
 * Checks the geometry of the winding path: how milestones are shared among its rows, which tile
 * pictures lie before and behind the piece, and which corner points the piece passes. Rows count
 * from 0 at the bottom and change direction from one to the next.
 */
#include "controller/board/PathLayout.hpp"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>

namespace om {
namespace {

using ::testing::ElementsAre;

const PathLayout LAYOUT(50, 40);

std::vector<int> milestonesPerRow(std::size_t count) {
  std::vector<int> rows(10);
  // at throws for a row outside 0 to 9, so a misplaced milestone fails the test.
  for (const auto& place : LAYOUT.milestones(count)) ++rows.at(static_cast<std::size_t>(place.row));
  return rows;
}

TEST(PathLayout, SpreadsMilestonesOverTheRows) {
  EXPECT_THAT(milestonesPerRow(9), ElementsAre(1, 0, 1, 0, 1, 0, 1, 0, 1, 4));
  EXPECT_THAT(milestonesPerRow(23), ElementsAre(2, 2, 3, 2, 2, 2, 3, 2, 2, 3));
  EXPECT_THAT(milestonesPerRow(30), ElementsAre(3, 3, 3, 3, 3, 3, 3, 3, 3, 3));
  EXPECT_TRUE(LAYOUT.milestones(0).empty());
}

TEST(PathLayout, TheWayBehindThePieceIsVisited) {
  std::map<std::string, int> tiles;
  for (const auto& tile : LAYOUT.tiles({{500, 0}, 1})) ++tiles[tile.picture];
  // The second row leads to the left: from 840 to beyond 500.
  EXPECT_EQ(tiles["visitedStraight"], 13 + 6);
  EXPECT_EQ(tiles["visitedRightDown"], 1);
  EXPECT_EQ(tiles["visitedRightUp"], 1);
  // The map gives 0 for a picture that never came up.
  EXPECT_EQ(tiles["visitedLeftDown"], 0);
  EXPECT_EQ(tiles["unvisitedStraightUp"], 1);
  EXPECT_EQ(tiles["endFlag"], 1);
}

TEST(PathLayout, ThePieceGoesOnFromWhereItStood) {
  const PathPlace now{{300.9, 2119.6}, 3};
  // The height comes from the row, not from the given y: 2300 - 3 * 67 = 2099. The x of 300.9 is
  // cut to 300.
  EXPECT_THAT(LAYOUT.way(now, {}), ElementsAre(Point{140, 2300}, Point{840, 2300}, Point{840, 2233}, Point{190, 2233},
                                               Point{190, 2166}, Point{840, 2166}, Point{840, 2099}, Point{300, 2099}));
  // From a known earlier place the way starts there, at x 500 on row 2, and leaves out the rows
  // below.
  EXPECT_THAT(LAYOUT.way(now, PathPlace{{500, 2186.4}, 2}),
              ElementsAre(Point{500, 2166}, Point{840, 2166}, Point{840, 2099}, Point{300, 2099}));
}

}  // namespace
}  // namespace om
