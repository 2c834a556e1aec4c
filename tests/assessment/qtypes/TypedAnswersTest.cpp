/*
 * Types answers into questions of kinds 5 and 6 and checks what the keypad lets through and how
 * answers and their times are reported. For kind 6 an answer reads value:seconds, one pair for
 * each fact, joined by commas. The times rest on show(), which already runs two seconds before a
 * test types its first key.
 */
#include "assessment/CAT/itemScoring.hpp"
#include "assessment/quentaUI/quentaNumPad.hpp"
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

class TypedAnswersTest : public QuestionTest {
 protected:
  void type(const std::string& keys) {
    const auto pad = question->find<quentaNumPad>("numPad");
    for (const char key : keys) pad->pressed(key == '<' ? "delete" : std::string(1, key));
  }
};

TEST_F(TypedAnswersTest, TakesAsManyDigitsAsTheLongestAnswerAndOneMore) {
  show({{"qType", "5"}, {"sCorrect", "3.5, 12"}, {"ccsgrade", "4"}});
  EXPECT_FALSE(question->isComplete());
  // The longest answers have two digits, so three are taken: the first delete finds nothing, and
  // the second point and the last 5 are dropped.
  type("<1.2.55");
  EXPECT_EQ(question->answer(), "1.25");
  type("<<<<<");
  EXPECT_FALSE(question->isComplete());
  type(".");
  EXPECT_EQ(question->answer(), ".");
}

TEST_F(TypedAnswersTest, TheNumberStandsOnTheLineOfItsUnit) {
  for (const char* const unit : {"cm", "cm<power>2", "<f>{1}{2} cm", "1/2 cm"}) {
    show({{"qType", "5"}, {"sCorrect", "15"}, {"userentry", unit}});
    type("15");
    EXPECT_NEAR(place("15").y, place("cm").y, 1) << unit;
  }
}

TEST_F(TypedAnswersTest, TimesEachFact) {
  show({{"qType", "6"}, {"qImg", "5 + 3 = ?"}, {"qImg3", "?-4=5"}, {"sCorrect", "8"}, {"userentry", "numpad"}});
  EXPECT_FALSE(host.nextShown);
  type("88<");
  // One second on the stopwatch after show() and 3.5 here make 4.5, reported as 4.
  run(3.5);
  press("type6gobutton");
  run(1.2);
  press("type6gobutton");  // nothing was typed
  type("9");
  press("type6gobutton");
  EXPECT_EQ(host.finished, 1);
  press("type6gobutton");
  EXPECT_EQ(host.finished, 1);
  EXPECT_EQ(question->answer(), "8:4,9:0");
}

TEST_F(TypedAnswersTest, AFactIsInTimeUntilItsLastSecondIsOver) {
  const std::map<std::string, std::string> fact = {
      {"qType", "6"}, {"qImg", "5 + 3 = ?"}, {"sCorrect", "8"}, {"timeLimit", "3"}};
  for (const bool inTime : {true, false}) {
    show(fact);  // the stopwatch runs for a second then
    // 1 + 2.9 seconds count as 3, which the limit of 3 allows; 1 + 3.1 count as 4.
    run(inTime ? 2.9 : 3.1);
    type("8");
    press("type6gobutton");
    EXPECT_EQ(itemScoring::scoreItem(Item(fact), question->answer()), inTime ? "1" : "0") << question->answer();
  }
}

TEST_F(TypedAnswersTest, OffersValuesInPlaceOfTheKeypad) {
  show({{"qType", "6"}, {"qImg", "1 + <emptybox> = 5"}, {"userentry", "2, 3, 4"}});
  press("3");
  // The later press replaces the value before it, so 4 is the answer.
  press("4");
  press("type6gobutton");
  EXPECT_EQ(question->answer(), "4:1");
}

TEST_F(TypedAnswersTest, AnItemWithoutFactsEnds) {
  show({{"qType", "6"}, {"userentry", ","}});
  EXPECT_EQ(host.finished, 1);
  EXPECT_EQ(question->answer(), "");
}

}  // namespace om::assessment
