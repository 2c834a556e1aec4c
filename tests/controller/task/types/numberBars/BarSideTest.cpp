/*
 * Pins down two pure rules of the checking animation in tables: which seat each part of a sum
 * gets, and how a result splits into bars. Neither needs a platform or a stage.
 */
#include "controller/task/types/numberBars/checking/BarSide.hpp"

#include <gtest/gtest.h>

namespace om {

TEST(BarSideTest, SeatsWhatIsTakenAwayOnWhatItIsTakenFrom) {
  // The second member marks the seats of the first number, on which the other number is laid.
  constexpr BarSeat BASE_ONES{Place::Ones, true};
  constexpr BarSeat BASE_TENS{Place::Tens, true};
  constexpr BarSeat BASE_HUNDREDS{Place::Hundreds, true};
  constexpr BarSeat ONES{Place::Ones, false};
  constexpr BarSeat TENS{Place::Tens, false};
  // Each part is a value with the index of its number. When subtracting, 10 - 3 seats the 10 among
  // the ones, so that the 3 fits onto it, whereas 40 - 3 leaves the 40 among the tens and 100 - 35
  // leaves the 100 among the hundreds.
  const struct {
    const char* sum;
    std::vector<BarPart> parts;
    bool subtracts;
    std::vector<BarSeat> seats;
  } cases[] = {
      {"23 + 45", {{20, 0}, {3, 0}, {40, 1}, {5, 1}}, false, {BASE_TENS, BASE_ONES, TENS, ONES}},
      {"0 + 5", {{0, 0}, {5, 1}}, false, {BASE_ONES, ONES}},
      {"10 - 3", {{10, 0}, {3, 1}}, true, {BASE_ONES, ONES}},
      {"100 - 30", {{100, 0}, {30, 1}}, true, {BASE_TENS, TENS}},
      {"40 - 3", {{40, 0}, {3, 1}}, true, {BASE_TENS, ONES}},
      {"100 - 35", {{100, 0}, {30, 1}, {5, 1}}, true, {BASE_HUNDREDS, TENS, ONES}},
      {"10 - 10", {{10, 0}, {10, 1}}, true, {BASE_TENS, TENS}},
      {"a single 10", {{10, 0}}, true, {BASE_TENS}},
  };
  for (const auto& [sum, parts, subtracts, seats] : cases) EXPECT_EQ(seatParts(parts, subtracts), seats) << sum;
}

TEST(BarSideTest, TradesTenOfAPlaceForOneOfTheNext) {
  // 13 ones become a ten and 3 ones, while a remainder of zero gives no part, as with 10. Hundreds
  // are not traded further: 1200 stays one part.
  EXPECT_EQ(resultParts(13, Place::Ones), (std::vector{10, 3}));
  EXPECT_EQ(resultParts(24, Place::Ones), (std::vector{20, 4}));
  EXPECT_EQ(resultParts(10, Place::Ones), (std::vector{10}));
  EXPECT_EQ(resultParts(230, Place::Tens), (std::vector{200, 30}));
  EXPECT_EQ(resultParts(1200, Place::Hundreds), (std::vector{1200}));
}

}  // namespace om
