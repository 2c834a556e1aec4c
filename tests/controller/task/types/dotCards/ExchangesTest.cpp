/*
 * Plays subtractions in which a digit lends to the next lower place, and checks what is left of
 * the digits. Each test presses the button of a place and then presses it again, which must take
 * the whole exchange back. The results are read from what the buttons show and from the cards and
 * digits on the stage.
 */
#include "controller/task/types/ExchangeToggleController.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {
namespace {

class ExchangesTest : public PlayedTaskTest<> {
 public:
  // Place 4 of the five tokens is the result. It is blank in both rows, so its digits are fills
  // and count() passes over them.
  void start(int type, const std::vector<std::string>& sentence) {
    PlayedTaskTest::start({{"representation", "cards"},
                           {"taskType", std::to_string(type)},
                           {"sliderType", "cardsnumbers"},
                           {"sliderContents", {"1s", "x10"}},
                           {"orient", "v"},
                           {"taskArray", Json::array({sentence})},
                           {"displayArray", {{{"cards", {4}}}, {{"numbers", {4}}}}}});
  }
  void press(const std::string& value) {
    // A toggle is found by value(), which stays the same while getCurrentValue() changes, so a
    // second press finds the same button.
    for (const auto& toggle : all<ExchangeToggleController>()) {
      if (toggle->value() != value) continue;
      clickOn(*toggle);
      return;
    }
    FAIL() << value;
  }
  // What the buttons of an exchange show; the one on the digit shows nothing.
  [[nodiscard]] std::string shown(const std::string& value) const {
    for (const auto& toggle : all<ExchangeToggleController>()) {
      if (toggle->value() == value) return toggle->getCurrentValue();
    }
    return "";
  }
  // Givens and what is left of digits that were struck out.
  [[nodiscard]] int count(const std::string& kind, const std::string& value) const {
    int found = 0;
    for (const auto& item : all<TypeItemController>(false)) {
      if (item->itemType() == kind && !item->isFill() && item->values() == std::vector{value}) ++found;
    }
    return found;
  }
};

TEST_F(ExchangesTest, TheDigitThatLendsIsStruckOut) {
  start(22, {"352", "-", "125", "=", "227"});
  press("10");
  // The 50 lends a ten and 40 is left. No given digit is a 4, so a count of 0 later means that the
  // exchange is undone.
  EXPECT_EQ(count("cards", "40"), 1);
  EXPECT_EQ(count("numbers", "4"), 1);
  press("10");
  EXPECT_EQ(count("cards", "40"), 0);
  EXPECT_EQ(count("numbers", "4"), 0);
}

TEST_F(ExchangesTest, AZeroPassesTheRequestOnAndKeepsNine) {
  start(22, {"3005", "-", "17", "=", "2988"});
  press("10");
  run(1);
  // Tens and hundreds are both 0, so the thousands lend: 2000 + 900 + 90 + 15 is still 3005.
  EXPECT_EQ(shown("100"), "90");
  EXPECT_EQ(shown("1000"), "900");
  EXPECT_EQ(count("cards", "2000"), 1);
  EXPECT_EQ(count("numbers", "2"), 1);
  press("10");
  run(1);
  EXPECT_EQ(shown("100"), "100");
  EXPECT_EQ(shown("1000"), "1000");
  EXPECT_EQ(count("cards", "2000"), 0);
}

}  // namespace
}  // namespace om
