/*
 * Reads a number line from a task's JSON sentence and checks how its ticks are written. The last
 * tick takes the spelling of the sentence's result where the two are equal, and a jump from the
 * start is written like the tick it ends at.
 */
#include "controller/task/types/numberLines/LineScale.hpp"

#include <gtest/gtest.h>

#include "controller/task/TaskDefinition.hpp"

namespace om {
namespace {

// What a jump up to a tick says is also what stands under it.
TEST(LineScaleTest, AJumpFromTheStartIsLabelledAsItsTick) {
  // 1/4 + 3/4 = 4/4 makes the last tick "4/4". A result of 3/4, or one written as 1, leaves it at
  // "1".
  const struct {
    const char* sentence;
    const char* end;
  } cases[] = {{R"(["1","f","4","+","3","f","4","=","4","f","4"])", "4/4"},
               {R"(["1","f","4","+","2","f","4","=","3","f","4"])", "1"},
               {R"(["1","f","4","+","3","f","4","=","1"])", "1"}};
  for (const auto& [sentence, end] : cases) {
    // Five steps from 0 to 1 put the ticks a quarter apart, so tick 4 is the end.
    const auto task = TaskDefinition::read({{"representation", "numberLineFractions"},
                                            {"taskType", "5"},
                                            {"taskArray", "[" + std::string(sentence) + "]"},
                                            {"displayArray", R"([{"numberLine":[0]}])"},
                                            {"endPoints", {0, 1}},
                                            {"steps", 5}});
    const auto scale = LineScale::read(withJoinedAmounts(*task));
    ASSERT_TRUE(scale);
    EXPECT_EQ(scale->labelAt(4), end) << sentence;
    for (int tick = 0; tick < 5; ++tick) EXPECT_EQ(scale->lengthOf(tick), scale->labelAt(tick)) << sentence;
  }
}

}  // namespace
}  // namespace om
