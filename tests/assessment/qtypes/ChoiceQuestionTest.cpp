#include <sstream>

#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

using ChoiceQuestionTest = QuestionTest;

TEST_F(ChoiceQuestionTest, GivesTheLettersOfThePressedCards) {
  struct Case {
    std::string kind;
    std::string presses;
    bool complete;
    std::string answer;
  };
  // In kind 1 a second press on the same card keeps it, and another card replaces it. In kind 8 a
  // second press takes the mark away, one mark is not complete, and the letters come in
  // alphabetical order: "d c a" gives "a,c,d".
  const std::vector<Case> cases = {{"1", "", false, "notassigned"}, {"1", "a", true, "a"},
                                   {"1", "a d d", true, "d"},       {"2", "", false, ""},
                                   {"2", "c a", true, "a"},         {"8", "", false, ""},
                                   {"8", "d", false, "d"},          {"8", "d a", true, "a,d"},
                                   {"8", "a d a", false, "d"},      {"8", "d c a", true, "a,c,d"}};
  for (const Case& each : cases) {
    // No b: the others keep their letters.
    show({{"qType", each.kind}, {"qTxt", "Which?"}, {"aContent", "1"}, {"cContent", "9/2"}, {"dContent", "60x60.png"}});
    std::istringstream presses(each.presses);
    for (std::string letter; presses >> letter;) press(letter);
    EXPECT_EQ(question->isComplete(), each.complete) << each.kind << ": " << each.presses;
    EXPECT_EQ(question->answer(), each.answer) << each.kind << ": " << each.presses;
  }
}

TEST_F(ChoiceQuestionTest, CardsCanBePressedOnceTheIntroductionWasRead) {
  host.speaks = true;
  for (const auto* const kind : {"1", "2"}) {
    show({{"qType", kind}, {"preAud", "intro.mp3"}, {"narAud", "text.mp3"}, {"aContent", "1"}, {"bContent", "2"}});
    const Point card = question->find("a")->boundsOnStage().centre();
    pressAt(card);
    // While the introduction is read, a press on the card's place must do nothing.
    EXPECT_FALSE(question->isComplete());

    host.endNarration();
    EXPECT_EQ(host.narrating, "narAud");
    // The cards need time to appear, but not the end of the second narration, which is still going
    // on here.
    run(1);
    pressAt(card);
    EXPECT_EQ(question->answer(), "a");

    // The offer to skip ends the narration: the cards must show without it.
    show({{"qType", kind}, {"preAud", "intro.mp3"}, {"aContent", "1"}, {"bContent", "2"}});
    question->refuseNext();
    run(1);
    press("a");
    EXPECT_EQ(question->answer(), "a");
  }
}

TEST_F(ChoiceQuestionTest, TheChosenAnswerStandsInTheBlankAndCanBeTakenOut) {
  for (const auto* const place : {"question", "text", "picture", "nowhere"}) {
    std::map<std::string, std::string> fields = {{"qType", "2"}, {"aContent", "5"}, {"bContent", "12"}};
    // Only "question" and "text" contain an <emptybox>. In the other two cases the copy must show
    // up all the same, and pressing it must take the answer back.
    fields["qTxt"] = std::string(place) == "question" ? "7+<emptybox>=12" : "Which one?";
    if (std::string(place) == "text") fields["qImg"] = "7 + <emptybox> = 12";
    if (std::string(place) == "picture") fields["qImg"] = "300x200.png";
    show(fields);
    press("a");
    ASSERT_EQ(question->answer(), "a") << place;
    const auto copy = question->find("answer");
    ASSERT_TRUE(copy) << place;
    pressAt(copy->boundsOnStage().centre());
    EXPECT_EQ(question->answer(), "") << place;
    EXPECT_FALSE(question->find("answer")) << place;
  }
}

TEST_F(ChoiceQuestionTest, AHandTakesTheToolUnlessItIsAFinger) {
  for (const bool finger : {false, true}) {
    touch = finger;
    show({{"qType", "1"}, {"qTxt", "How long?"}, {"aContent", "1"}, {"bContent", "2"}, {"configParams", "200x60.png"}});
    const Point start = place("floatingtool").centre();
    const Point end{start.x - 200, start.y + 50};
    stage.pointerMoved(start, touch);
    // With the mouse, the pointer gives way to the tool while it is over it, before and after
    // carrying. A finger has no pointer to hide.
    EXPECT_EQ(stage.pointerHidden(), !touch);
    carryFrom(start, end);
    EXPECT_NEAR(place("floatingtool").centre().x, end.x, 3);
    stage.pointerMoved(end, touch);
    EXPECT_EQ(stage.pointerHidden(), !touch);
    stage.pointerMoved({5, 5}, touch);
    EXPECT_FALSE(stage.pointerHidden());
  }
}

TEST_F(ChoiceQuestionTest, ARulerIsShrunkLikeWhatItMeasures) {
  show({{"qType", "1"},
        {"qTxt", "How long?"},
        {"qImg", "700x900.png"},
        {"configParams", "700x60.png"},
        {"aContent", "1"},
        {"bContent", "2"}});
  const auto ruler = question->find("floatingtool");
  // Picture and ruler are both 700 wide in their files, but the picture has to shrink to fit. Only
  // with the same scale do they end up equally wide, so that measuring gives the right length.
  EXPECT_LT(ruler->scaleX(), 0.6);
  EXPECT_NEAR(ruler->boundsOnStage().width, place("qimg_mc").width, 1);
}

TEST_F(ChoiceQuestionTest, OneMarkOfSeveralIsWarnedOf) {
  show({{"qType", "8"}, {"aContent", "1"}, {"bContent", "2"}, {"cContent", "3"}});
  question->refuseNext();
  EXPECT_EQ(host.skipsOffered, 1);
  press("b");
  // With one mark a notice comes instead of the offer to skip, so the count stays at 1.
  question->refuseNext();
  EXPECT_EQ(host.skipsOffered, 1);
  EXPECT_EQ(host.notices, std::vector<std::string>{"There are at least two answers."});
}

}  // namespace om::assessment
