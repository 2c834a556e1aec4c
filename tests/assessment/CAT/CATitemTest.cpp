/*
 * Checks how an item turns a score into a category, what score and variance it expects at an
 * ability, and how it reads steps that are written loosely.
 */
#include "assessment/CAT/CATitem.hpp"

#include <gtest/gtest.h>

#include <cmath>

namespace om::assessment {
namespace {

TEST(CATitem, EachScoreFallsOnACategory) {
  // With "0123", 0.66 lies nearest to the third of four places, which holds 2. A score of 2, -1 or
  // "junk" falls on category 0 in these rows.
  const struct {
    const char* recode;
    const char* score;
    int category;
    int highest;
  } cases[] = {
      {"01", "0.49", 0, 1},   {"01", "0.5", 1, 1}, {"01", "1.0", 1, 1},   {"0123", "0.33", 1, 3},
      {"0123", "0.66", 2, 3}, {"0123", "1", 3, 3}, {"0112", "0.5", 1, 2}, {"0112", "1", 2, 2},
      {"0112", "2", 0, 2},    {"012", "-1", 0, 2}, {"012", "junk", 0, 2}, {"1", "1", 0, 1},
      {"0120120", "0", 1, 2}, {"", "1", 1, 1},  // without one, as right or wrong
  };
  for (const auto& each : cases) {
    const auto observed = CATitem("1", "0.0", each.recode, "").addobs(each.score);
    EXPECT_EQ(observed.category, each.category) << each.recode << " " << each.score;
    EXPECT_EQ(observed.highest, each.highest) << each.recode << " " << each.score;
  }
}

TEST(CATitem, ExpectsWhatTheModelSays) {
  // At ability 0.5, the item's own location, the odds are 1, e and 1. The middle chance is 2.718 /
  // 4.718 = 0.5761, and the variance is the share of the two outer ones, 0.4239.
  const CATitem item("1", "0.5", "012", "[0.0,-1.0,1.0]");
  EXPECT_NEAR(item.prob(0.5, 1), 0.5761, 5e-5);
  EXPECT_NEAR(item.item_score_var(0.5).score, 1.0, 5e-5);
  EXPECT_NEAR(item.item_score_var(0.5).variance, 0.4239, 5e-5);
  EXPECT_NEAR(item.item_score_var(1.5).score, 1.4049, 5e-5);
  EXPECT_NEAR(item.item_score_var(1.5).variance, 0.3677, 5e-5);
}

TEST(CATitem, TakesStepsAsAnEditorMayWriteThem) {
  const auto expected = [](const char* recode, const char* steps) {
    return CATitem("1", "0.0", recode, steps).item_score_var(0.8).score;
  };
  const double plain = expected("01", "[0.0,0.0]");
  EXPECT_DOUBLE_EQ(plain, 1 / (1 + std::exp(-0.8)));
  for (const char* const steps : {"", "[0.7,0.0]", "[0.0,5.0]", "[0.0]", "[0.0,0.0,3.0,-3.0]", "[0.0,x]", "0, 0"})
    EXPECT_DOUBLE_EQ(expected("01", steps), plain) << steps;
  EXPECT_DOUBLE_EQ(expected("012", ""), expected("012", "[0,0,0]"));
  // A last step left out is filled in so that the steps add up to 0: after -0.4 comes 0.4.
  EXPECT_DOUBLE_EQ(expected("012", "[0.0,-0.4]"), expected("012", "[0.0,-0.4,0.4]"));
}

}  // namespace
}  // namespace om::assessment
