/*
 * Plays two tasks whose numbers are asked for by voice, fills the blanks with a true sentence that
 * was not asked for, and expects the check to refuse it.
 */
#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {
namespace {

using SpokenNumbersTest = PlayedTaskTest<>;

// The directions say 412 - 385 and 1/10 x 23 = 2.3: another sentence is wrong at once, though it is true.
TEST_F(SpokenNumbersTest, AreAskedForAsAWhole) {
  // The cards laid make 412 - 375 = 37 and 1/10 x 24 = 2.4.
  const struct {
    const char* type;
    const char* orient;
    const char* sentence;
    const char* blanks;
    const char* spoken;
    std::vector<std::string> laid;
  } cases[] = {
      {"21", "v", R"([["412","-","385","=","27"]])", "[2,4]", "[2]", {"5", "7", "70", "30", "300"}},
      {"24", "h", R"([["1","f","10","x","23","=","2.3"]])", "[4,6]", "[6]", {"20", "4", "2", "0.4"}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.sentence);
    start({{"representation", "cards"},
           {"taskType", test.type},
           {"sliderType", "cards"},
           {"sliderContents", {"1s", "10s", ".1s"}},
           {"orient", test.orient},
           {"taskArray", test.sentence},
           {"displayArray", R"([{"cards":)" + std::string(test.blanks) + "}]"},
           {"audReqArray", test.spoken}});
    const auto openBlanks = [this] {
      auto open = all<TypeItemController>();
      std::erase_if(open, [](const auto& item) { return !item->isFill() || item->completeFill(); });
      return open;
    };
    // The open blanks are looked up anew for each card, since a completed one drops out of the
    // list and the next card goes to the new first one.
    for (const auto& value : test.laid) {
      ASSERT_FALSE(openBlanks().empty());
      drop("cards", value, openBlanks().front()->dropPlace().centre());
    }
    EXPECT_TRUE(openBlanks().empty());
    task->checkButtonAction();
    run(2);
    // No blank was open before the check, so this one was emptied by the verdict.
    EXPECT_EQ(openBlanks().size(), 1U);
  }
}

}  // namespace
}  // namespace om
