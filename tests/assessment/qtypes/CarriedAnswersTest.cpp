/*
 * Checks the two kinds of questions in which things are carried to a place: matching (3) and
 * counters (4). Things are moved by carry(), or by press() and a second press elsewhere, and
 * answer() is read after each move, so a step builds on the state the one before has left.
 */
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

using CarriedAnswersTest = QuestionTest;

class MatchingTest : public QuestionTest, public ::testing::WithParamInterface<bool> {};

TEST_P(MatchingTest, MatchesByDragAndByTwoClicks) {
  // Has to be set before the presses, which are made with a finger or the mouse accordingly.
  touch = GetParam();
  show({{"qType", "3"},
        {"qImg1", "6 + 1"},
        {"qImg3", "4 + 5"},
        {"aContent", "9"},
        {"bContent", "60x60.png"},
        {"cContent", "7"}});
  const Point first = place("qImg1").centre();
  const Point second = place("qImg3").centre();
  EXPECT_EQ(question->answer(), "0,0,0,");

  carry("a", second);
  press("c");  // stays in the hand
  EXPECT_TRUE(question->isCarrying());
  EXPECT_FALSE(question->isComplete());
  pressAt(first);
  EXPECT_FALSE(question->isCarrying());
  // One number for each of a, b and c: the place it lies in, counted from 1, or 0 at home. qImg2
  // is left out, so qImg3 is place 2. It is complete although b is at home, because both places
  // are filled.
  EXPECT_EQ(question->answer(), "2,0,1,");
  EXPECT_TRUE(question->isComplete());

  const Rect home = place("b");
  carry("b", second);  // sends the other home
  EXPECT_EQ(question->answer(), "0,2,1,");
  carry("b", {20, 700});  // near nothing
  EXPECT_EQ(question->answer(), "0,0,1,");
  EXPECT_EQ(place("b"), home);
}

INSTANTIATE_TEST_SUITE_P(Hands, MatchingTest, ::testing::Values(false, true),
                         [](const auto& hand) { return hand.param ? "Finger" : "Mouse"; });

TEST_F(CarriedAnswersTest, AMissingAnswerKeepsItsPlace) {
  show({{"qType", "3"}, {"qImg1", "1"}, {"qImg2", "2"}, {"aContent", "a"}, {"dContent", "d"}});
  carry("d", place("qImg2").centre());
  // b and c are left out but still take up a 0 each, so d stays fourth.
  EXPECT_EQ(question->answer(), "0,0,0,2");
}

TEST_F(CarriedAnswersTest, AddsUpTheCountersInEachPlace) {
  show({{"qType", "4"},
        {"qImg2", "200x150.png"},
        {"img2bNum", "1"},
        {"img2aNum", "9"},  // more than there are
        {"aContent", "40x40.png"},
        {"aNum", "2"},
        {"aVal", "10"},
        {"bContent", "30x30.png"},
        {"bNum", "3"},
        {"cNum", "5"},  // without a picture
        {"targetOffsetX", "10"},
        {"targetOffsetY", "100"}});
  // Of the nine a counters asked for only two exist: 2 times 10, and one b that counts 1 without a
  // bVal, make 21.
  EXPECT_EQ(question->answer(), "a:0,b:21,c:0,d:0");
  const Point target = place("qImg1").centre();
  carry("b1", target);
  EXPECT_EQ(question->answer(), "a:0,b:22,c:0,d:0");
  // A counter in the hand no longer counts: 22 less 10 is 12.
  press("a1");
  EXPECT_EQ(question->answer(), "a:0,b:12,c:0,d:0");
  question->interrupt();  // falls where it was
  EXPECT_EQ(question->answer(), "a:0,b:22,c:0,d:0");
  carry("a1", {20, 700});
  EXPECT_EQ(question->answer(), "a:0,b:12,c:0,d:0");
}

}  // namespace om::assessment
