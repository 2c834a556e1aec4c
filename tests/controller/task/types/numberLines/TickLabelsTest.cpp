/*
 * Lays labels, marks and answer boxes over a line of 101 ticks and counts or inspects what each
 * tick got. The settings go in as a TickLabels aggregate, and on() turns them and a scale into one
 * Tick per step.
 */
#include "controller/task/types/numberLines/TickLabels.hpp"

#include <gtest/gtest.h>

#include <algorithm>

namespace om {
namespace {

using Label = TickLabels::Label;
using Ticks = std::vector<TickLabels::Tick>;

TEST(TickLabelsTest, APupilWhoClicksOnALongLineSeesAllItsMarks) {
  const auto marks = [](const Ticks& ticks) {
    return std::count_if(ticks.begin(), ticks.end(), [](const auto& tick) { return tick.mark; });
  };
  // From 0 to 100 in 101 steps, each tick's index is also its number.
  const LineScale scale({0}, {100}, 101);
  EXPECT_EQ(marks(TickLabels{.displayPoints = "all"}.on(scale)), 11);
  EXPECT_EQ(marks(TickLabels{.displayPoints = "all", .allMarks = true}.on(scale)), 101);
}

TEST(TickLabelsTest, EveryBlankHasItsBoxAndNoLabelBesideItCoversOne) {
  const LineScale scale({0}, {100}, 101);
  const auto ticks = TickLabels{.displayPoints = "all", .blanks = {{48, {"48"}}, {49, {"49"}}, {50, {"50"}}}}.on(scale);
  for (int tick = 0; tick < scale.steps(); ++tick) {
    const auto& each = ticks[static_cast<std::size_t>(tick)];
    const bool blank = tick >= 48 && tick <= 50;
    // Ticks 46, 47, 51 and 52 must go without a label, since one there would reach into the boxes
    // at 48 to 50.
    const bool beside = !blank && tick > 45 && tick < 53;
    EXPECT_EQ(!each.asked.empty(), blank) << tick;
    EXPECT_TRUE(!blank || each.label == Label::Shown) << tick;
    EXPECT_TRUE(!beside || each.label == Label::None) << tick;
  }
}

}  // namespace
}  // namespace om
