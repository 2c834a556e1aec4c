/*
 * Checks how a list of tray tokens turns into the values on offer, and how the tray's kind and
 * values settle its labels, picture and lift. Tables drive both tests without a stage.
 */
#include "controller/task/TrayContents.hpp"

#include <gtest/gtest.h>

#include "controller/task/TrayLayout.hpp"

namespace om {

TEST(TrayContentsTest, ExpandsFamiliesOnceAndTakesValuesOut) {
  using Texts = std::vector<std::string>;
  const std::pair<Texts, Texts> cases[] = {
      {{"1s", "x10"}, {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"}},
      {{"0", "10s", "x100"}, {"0", "10", "20", "30", "40", "50", "60", "70", "80", "90"}},
      {{"7", "7", "+"}, {"7", "+"}},
      {{"'7'", "'+'"}, {"7", "+"}},  // as in a sentence
      {{".1s", "x.1"}, {"0", "0.1", "0.2", "0.3", "0.4", "0.5", "0.6", "0.7", "0.8", "0.9"}},
  };
  for (const auto& [tokens, values] : cases) EXPECT_EQ(expandTrayTokens(tokens), values);
  // Ones and tens together are 0 to 10 and 20 to 100, 11 + 9 = 20 values, so a value of both
  // families may count only once.
  EXPECT_EQ(expandTrayTokens({"10s", "1s"}).size(), 20U);
}

TEST(TrayLayoutTest, SortsValuesByPlaceAndSetsBarsOnTheirFeet) {
  // The label names the place of the leading digit that is not zero; 0 and signs have none.
  const std::pair<const char*, const char*> labels[] = {{"345", "100s"},    {"9", "1s"}, {"0.4", ".1s"},
                                                        {"0.003", ".001s"}, {"0", ""},   {"+", ""}};
  for (const auto& [value, label] : labels) EXPECT_EQ(placeLabel(value), label) << value;
  EXPECT_EQ(TrayLayout("bars", {"<", ">", "="}).picture, "NumbersSlider");
  EXPECT_EQ(TrayLayout("bars", {"<", ">", "="}).lift, 16);
  EXPECT_EQ(TrayLayout("bars", {"0", "100"}).lift, 2);
  EXPECT_EQ(TrayLayout("barsnumbers", {"5", "10"}).lift, 0);
}

}  // namespace om
