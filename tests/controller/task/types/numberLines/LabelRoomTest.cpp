#include "controller/task/types/numberLines/LabelRoom.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

TEST(LabelRoomTest, LabelsThatMakeWayForAButtonStandBesideEachOther) {
  LabelRoom room;
  const std::string label = "1/24";
  room.placeOfCurve(30, 50, label, 150, false);
  const auto next = room.placeOfCurve(50, 70, label, 150, false);
  const auto total = room.placeOfCurve(30, 70, label, LabelRoom::heightOver(250, label), false);
  ASSERT_TRUE(next && total);
  EXPECT_GT(next->height, 150);
  EXPECT_EQ(next->aside, 0);
  EXPECT_GE(total->aside, LabelRoom::widthOf(label));
}

// Where a line has 101 ticks: 4 - 3.
TEST(LabelRoomTest, TheLabelOfAShortJumpHangsAtItsCurve) {
  LabelRoom room;
  const auto first = room.placeOfCurve(27, 60, "4", 270, false);
  const auto back = room.placeOfCurve(60, 35, "3", 150, false);
  ASSERT_TRUE(first && back);
  EXPECT_EQ(LabelRoom::clearOfButtons(43, first->height) + first->aside, 43);
  EXPECT_EQ(back->height, 150);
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

TEST(LabelRoomTest, AHighCurveRisesUntilItsLabelIsClearOfALowerOne) {
  LabelRoom room;
  room.placeOfCurve(300, 700, "3", 200, false);
  EXPECT_GT(room.placeOfCurve(300, 700, "5", 210, false)->height, 240);
}

}  // namespace
}  // namespace om
