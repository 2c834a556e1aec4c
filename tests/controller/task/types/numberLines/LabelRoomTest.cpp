#include "controller/task/types/numberLines/LabelRoom.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

TEST(LabelRoomTest, LabelsThatMakeWayForAButtonStandBesideEachOther) {
  const std::string label = "1/24";
  const auto places = LabelRoom().placesOf({{30, 50, label, 150}, {50, 70, label, 150}, {30, 70, label, 250}});
  const auto& next = places[1];
  const auto& total = places[2];
  ASSERT_TRUE(next && total);
  EXPECT_GT(next->height, 150);
  EXPECT_EQ(next->aside, 0);
  EXPECT_GE(total->aside, LabelRoom::widthOf(label));
}

// Where a line has 101 ticks: 4 - 3.
TEST(LabelRoomTest, TheLabelOfAShortJumpHangsAtItsCurve) {
  const auto places = LabelRoom().placesOf({{27, 60, "4", 270}, {60, 35, "3", 150}});
  ASSERT_TRUE(places[0] && places[1]);
  EXPECT_EQ(LabelRoom::clearOfButtons(43, places[0]->height) + places[0]->aside, 43);
  EXPECT_EQ(places[1]->height, 150);
}

// 60 - 20 - 20 on a long line: its first label lies beside the button, and no curve runs over it.
TEST(LabelRoomTest, TheLabelOfAHighJumpMakesWayForThoseBelow) {
  const auto places = LabelRoom().placesOf({{27, 81, "60", 270}, {81, 63, "20", 150}, {63, 45, "20", 150}});
  for (const std::size_t back : {1, 2}) EXPECT_LT(places[back]->height, places[0]->height);
  EXPECT_NE(LabelRoom::clearOfButtons(54, places[0]->height), 54);
}

// A total over a single jump beside the help button.
TEST(LabelRoomTest, AHighLabelStaysAboveTheArrowheadOfAJump) {
  LabelRoom room;
  room.placeOfCurve(57, 148, "2", 150, true);
  const auto total = room.placeOfCurve(57, 148, "2", 250, false);
  ASSERT_TRUE(total);
  EXPECT_GE(total->height, 250);
  EXPECT_GE(LabelRoom::clearOfButtons(102, total->height), 105);
}

// 1/10 + 1/10 + 3/10 on a line with 31 ticks.
TEST(LabelRoomTest, NoLabelRisesUnderTheBarAtTheTop) {
  const auto places = LabelRoom().placesOf(
      {{60, 90, "1/10", 150}, {90, 120, "1/10", 150}, {120, 210, "3/10", 150}, {60, 210, "5/10", 250}});
  EXPECT_LE(places.back()->height, 300);
}

TEST(LabelRoomTest, AHighCurveRisesUntilItsLabelIsClearOfALowerOne) {
  LabelRoom room;
  room.placeOfCurve(300, 700, "3", 200, false);
  EXPECT_GT(room.placeOfCurve(300, 700, "5", 210, false)->height, 240);
}

}  // namespace
}  // namespace om
