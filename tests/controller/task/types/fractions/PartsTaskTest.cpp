/*
 * Plays whole fraction and decimal tasks as a pupil would, and checks the verdict, the narration
 * and what the bars show. A test takes a task by its id or writes one itself, often swaps its
 * sentence or its rows, and calls start(). Then drop() or check() carries out written steps, and
 * run() lets time pass until done, the spoken text or the lit circles can be read. Positions in
 * displayArray count the tokens of the sentence from 0, whereas bars and blanks in the steps count
 * from 1.
 */
#include <gmock/gmock.h>

#include "platform/text/Text.hpp"
#include "tests/controller/task/types/fractions/PlayedPartsTest.hpp"

namespace om {
namespace {

using ::testing::EndsWith;
using ::testing::HasSubstr;

class PartsTaskTest : public PlayedPartsTest {};

// Each row holds a wrong and a right answer in the notation that take() reads. A task that is
// added to the content needs a row here as well.
TEST_F(PartsTaskTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const struct {
    const char* id;
    const char* wrong;
    const char* right;
  } cases[] = {
      {"45011", "bar 1 3/3", "bar 1 4/4"},
      {"58101", "bar 1 4/4", "bar 1 6/6"},
      {"1816", "blank 1 >", "blank 1 <"},
      {"1817", "blank 1 <", "blank 1 >"},
      {"1818", "blank 1 3, blank 2 3", "blank 1 1, blank 2 3"},
      {"1916", "bar 3 4/5", "bar 3 3/5"},
      {"1917", "blank 1 5, blank 2 7", "blank 1 5, blank 2 6"},
      {"1918", "blank 1 6, blank 2 8", "blank 1 5, blank 2 8"},
      {"2418", "blank 1 =", "blank 1 >"},
      {"2517", "bar 3 9/10", "bar 3 8/10"},
      {"2518", "blank 1 0.1", "blank 1 0.9"},
      {"2618", "bar 3 8/10", "bar 3 7/10"},
      {"45021", "bar 1 2/4", "bar 1 3/4"},
      {"45022", "bar 1 4/4", "bar 1 7/4"},
      {"58102", "bar 1 5/5", "bar 1 4/3"},
      {"45023", "bar 1 5/4", "bar 1 9/4"},
      {"45031", "blank 1 3, blank 2 2", "blank 1 2, blank 2 3"},
      {"45032", "blank 1 5, blank 2 2", "blank 1 2, blank 2 5"},
      {"45041", "blank 1 <", "blank 1 >"},
      {"45042", "blank 1 =", "blank 1 <"},
      {"45051", "bar 3 3/5", "bar 3 3/4"},
      {"45052", "bar 3 3/6", "bar 3 4/6"},
      {"45061", "blank 1 4, blank 2 7", "blank 1 6, blank 2 7"},
      {"45062", "blank 1 3, blank 2 9", "blank 1 5, blank 2 9"},
      {"45063", "bar 3 2/5", "bar 3 4/5"},
      {"45071", "blank 1 3, blank 2 5", "blank 1 2, blank 2 5"},
      {"45072", "blank 1 3, blank 2 4", "blank 1 3, blank 2 8"},
      {"45073", "bar 2 2/3", "bar 2 1/6"},
      {"45081", "bar 3 3/4", "bar 3 2/4"},
      {"45091", "blank 1 3, blank 2 7", "blank 1 4, blank 2 7"},
      {"45093", "bar 3 2/3", "bar 3 3/8"},
      {"45101", "bar 4 8/8", "bar 4 9/8"},
      {"58110", "bar 4 2/7", "bar 4 6/7"},
      {"2217", "bar 3 9/7", "bar 3 10/7"},
      {"45111", "blank 1 7, blank 2 8", "blank 1 8, blank 2 7"},
      {"2218", "blank 1 7, blank 2 3", "blank 1 8, blank 2 3"},
      {"45112", "blank 1 4", "blank 1 3"},
      {"45121", "blank 1 8, blank 2 9", "blank 1 9, blank 2 9"},
      {"58112", "blank 1 9, blank 2 8", "blank 1 8, blank 2 8"},
      {"46011", "bar 1 9/9", "bar 1 10/10"},
      {"46021", "bar 1 4/10", "bar 1 3/10"},
      {"58202", "bar 1 1/10", "bar 1 8/10"},
      {"46031", "blank 1 0.4", "blank 1 0.6"},
      {"46041", "blank 1 >", "blank 1 <"},
      {"46042", "blank 1 <", "blank 1 >"},
      {"46051", "bar 3 6/10", "bar 3 7/10"},
      {"46052", "bar 3 7/9", "bar 3 7/10"},
      {"58205", "bar 3 2/10", "bar 3 9/10"},
      {"46061", "blank 1 0.8", "blank 1 0.6"},
      {"46062", "blank 1 0.7", "blank 1 0.8"},
      {"46063", "bar 3 8/10", "bar 3 4/10"},
      {"46071", "blank 1 0.2", "blank 1 0.9"},
      {"46073", "bar 2 1/10", "bar 2 6/10"},
      {"46081", "bar 3 4/10", "bar 3 3/10"},
      {"46091", "blank 1 0.4", "blank 1 0.6"},
      {"46101", "blank 1 <", "blank 1 >"},
      {"58210", "blank 1 =", "blank 1 <"},
      {"46111", "blank 1 4, blank 2 10", "blank 1 7, blank 2 10"},
  };
  // Compared before the loop, because indexing tasks with an unknown id would add an entry and
  // change its size.
  EXPECT_EQ(std::size(cases), tasks.size());
  for (const auto& test : cases) {
    SCOPED_TRACE(test.id);
    expectToBeSolved(tasks[test.id], test.wrong, {test.right});
  }
}

// Tokens 0 and 2 of the decimal are left to the pupil. Both answers are without paint, so only the
// number of parts tells wrong from right. Going by way of 9 makes makeBar() press a button even if
// the bar should come in tenths already.
TEST_F(PartsTaskTest, ADecimalBarThatComesCutIsCutAnew) {
  Json data = tasks["46011"];
  data["representation"] = "decimalBars";
  data["taskArray"] = Json::parse(R"([["1","d","10"]])");
  data["displayArray"] = Json::parse(R"([{"decimalBar":[0,2]}])");
  expectToBeSolved(data, "bar 1 0/9", {"bar 1 0/9, bar 1 0/10"});
}

// 2/2 x 1/2: each is an answer, but of another solution.
TEST_F(PartsTaskTest, HintsLeadOutOfAnswersThatDoNotBelongTogether) {
  Json data = tasks["45112"];
  data["taskArray"] = Json::parse(R"([[["2","4"],"x","1","f","2","=",["1","2"]]])");
  data["displayArray"] = Json::parse(R"([{"fractionBar":[-1]},{"numbers":[0,6]}])");
  start(data);
  check("blank 1 2, blank 2 2");
  EXPECT_EQ(done, 0);
  // The number of hints is left open, but six have to be enough. Each one is played to its end
  // before the next is asked for.
  for (int hint = 0; hint < 6 && done == 0; ++hint) {
    task->hintButtonAction();
    finish();
  }
  EXPECT_EQ(done, 1);
}

// Of a fraction all of it, and no number but the one that is heard.
TEST_F(PartsTaskTest, WhatIsSpokenGlows) {
  const struct {
    const char* id;
    const char* wrongOrEqual;
    const char* heard;
    const char* glows;
  } cases[] = {
      {"1817", "blank 1 <", "pre_thisFraction", "3/4"},
      {"45031", "blank 1 4, blank 2 6", "theBarIsDivided pre_3", ""},
      {"45031", "blank 1 2, blank 2 3", "theBarIsDivided pre_3", "3"},
      {"45063", "bar 3 7/10", "pre_8", ""},
      {"45063", "bar 3 3/5", "pre_4", "4"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.id) + " " + test.wrongOrEqual);
    start(tasks[test.id]);
    drop(test.wrongOrEqual);
    // What was said since the start must go, or the awaited words could be found before the check
    // has begun.
    sound.played.clear();
    task->checkButtonAction();
    // Small steps matter here, since a glow is read at the moment of its word. After 600 of them,
    // 30 seconds, the expectation below fails instead of the loop going on.
    for (int step = 0; step < 600 && !said(sound).ends_with(test.heard); ++step) run(0.05);
    EXPECT_THAT(said(sound), EndsWith(test.heard));
    std::string glowing;
    for (const auto& item : all<TypeItemController>()) {
      if (item->filter("spoken")) glowing += item->written();
    }
    EXPECT_EQ(glowing, test.glows);
  }
}

// Losing the paint would leave 0/2. A full bar has to stay full when it is cut, so 1/1 turns into
// 2/2 on its way to fourths.
TEST_F(PartsTaskTest, AHintCutsWithoutTakingThePaint) {
  start(tasks["45011"]);
  for (int hint = 0; hint < 2; ++hint) {
    task->hintButtonAction();
    waitUntilFree();
  }
  const auto bar = all<PartsBar>().front();
  EXPECT_EQ((fractions::Parts{bar->numerator(), bar->denominator()}), (fractions::Parts{2, 2}));
}

TEST_F(PartsTaskTest, PartsAreWrittenAsTheyAreCalled) {
  // Set before start(), so that the folder is in place when the task makes its texts.
  AppModel::langDir = "/audio/british/";
  start(tasks["45011"]);
  const auto texts = all<Text>();
  EXPECT_TRUE(std::any_of(texts.begin(), texts.end(), [](const auto& text) { return text->text() == "Quarters"; }));
}

// 4/6 beside a bar of 2/3 is right, and the pupil hears that both are the same.
TEST_F(PartsTaskTest, AnotherNameForTheSameFractionIsConfirmed) {
  start(tasks["45031"]);
  check("blank 1 4, blank 2 6");
  EXPECT_EQ(done, 1);
  EXPECT_EQ(TaskModel::score, 2);
  EXPECT_THAT(said(sound), HasSubstr("4_6 equals 2_3"));
}

// Whatever a pupil builds in other parts is as right, and the check shows it as it was built.
TEST_F(PartsTaskTest, AnEqualFractionIsRightAndProvedAsItIs) {
  // An empty sentence or an empty string of rows keeps what the task brings along. The task is
  // copied, so the rows of the table do not affect each other.
  const auto changed = [this](const char* id, const char* sentence, const char* rows) {
    Json data = tasks[id];
    data["sliderType"] = "numbers";
    if (*sentence) data["taskArray"] = Json::array({Json::parse(sentence)});
    if (*rows) data["displayArray"] = Json::parse(rows);
    return data;
  };
  const struct {
    const char* id;
    const char* sentence;
    const char* rows;
    const char* answer;
    // Bars in different parts are counted in common ones: 3/4 + 3/4 against 1/2 and 2/2 gives six
    // fourths on either side, although the pupil painted only three halves.
    int counted;  // parts of each side
    // The last words can hold derived numbers. For 6/8 of 12 there are 8 groups of 12 / 8 = 1.5,
    // and 6 of them make 9.
    const char* end;
  } cases[] = {
      {"45081", "", "", "bar 3 1/2", 2, "3_4 minus 1_4 equals 1_2"},
      {"45081", "", "", "bar 3 5/10", 10, "3_4 minus 1_4 equals 5_10"},
      {"45051", "", "", "bar 3 6/8", 6, "1_4 plus 2_4 equals 6_8"},
      {"45063", "", "", "bar 3 8/10", 8, "2_5 plus 2_5 equals 4_5 8_10 equals 4_5"},
      {"45051", R"(["3","f","4","+","3","f","4","=","6","f","4"])", "", "bar 3 1/2, bar 4 2/2", 6,
       "3_4 plus 3_4 equals pre_3 halves"},
      {"45051", R"(["4","f","5","+","4","f","5","=","8","f","5"])", "", "bar 3 10/10, bar 4 6/10", 16,
       "4_5 plus 4_5 equals pre_16 tenths"},
      {"58110", R"(["3","x","1","f","4","=","3","f","4"])", "", "bar 4 6/8", 1, "pre_3 groupsOf 1_4 equal 6_8"},
      {"58110", R"(["3","x","1","f","3","=","3","f","3"])", "", "bar 4 1/1", 1, "pre_3 groupsOf 1_3 equal post_1"},
      {"58110", R"(["3","x","1","f","3","=","3","f","3"])", R"([{"fractionBar":[6,8]},{"numbers":[]}])", "bar 4 1/1", 1,
       "pre_1 equals pre_3 thirds"},
      {"58110", R"(["2","x","2","f","3","=","4","f","3"])", R"([{"fractionBar":[2,4]}])", "bar 1 4/6, bar 2 4/6", 1,
       "theSizeOfGroupIs 4_6 pre_2 groupsOf 4_6 equal pre_4 thirds"},
      {"45061", R"(["1","f","4","+","2","f","4","=","3","f","4"])", "", "blank 1 6, blank 2 8", 0,
       "1_4 plus 2_4 equals 6_8"},
      {"45111", R"(["3","x","1","f","4","=","3","f","4"])", "", "blank 1 6, blank 2 8", 1,
       "pre_3 times 1_4 equals 6_8"},
      {"45111", R"(["3","x","2","f","3","=","2"])", R"([{"fractionBar":[]},{"numbers":[2,4]}])", "blank 1 4, blank 2 6",
       1, "theSizeOfGroupIs 4_6 pre_3 times 4_6 equals post_2"},
      {"45111", R"(["1","x","1","1","f","6","=","7","f","6"])", R"([{"fractionBar":[]},{"numbers":[3,5]}])",
       "blank 1 2, blank 2 12", 1, "theSizeOfGroupIs 14_12 pre_1 times pre_1 and 2_12 equals pre_7 sixths"},
      {"45121", "", R"([{"fractionBar":[]},{"numbers":[0,2]}])", "blank 1 6, blank 2 8", 0,
       "theNumberOfGroupsIs pre_8 theSizeOfGroupIs pre_1 point post_5 6_8 of pre_12 equals post_9 "
       "6_8 times pre_12 equals post_9"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.id) + " " + test.sentence + " " + test.answer);
    start(changed(test.id, test.sentence, test.rows));
    drop(test.answer);
    sound.played.clear();
    // A step that missed its target would leave a gap, and the check would then judge something
    // other than the answer of this row.
    ASSERT_TRUE(task->allFills());
    task->checkButtonAction();
    int most = 0;
    for (int step = 0; step < 200 && done == 0; ++step) {
      run(0.3);
      // Circles go out again, so the highest number seen on the way counts, not the one at the
      // end.
      most = std::max(most, litCircles());
    }
    // Each counted part lights one circle on the left and its partner on the right, so 6 eighths
    // show up as 12 circles.
    EXPECT_EQ(most, 2 * test.counted);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);
    EXPECT_THAT(said(sound), EndsWith(test.end));
  }
}

// Of a given product only what has no part beside it in the groups, each of which is counted as it is.
TEST_F(PartsTaskTest, AWrongProductIsMarkedWhereItGoesWrong) {
  const struct {
    const char* id;
    const char* rows;
    const char* answer;
    int marked;
  } cases[] = {
      {"45111", "", "blank 1 7, blank 2 7", 0},
      {"45112", "", "blank 1 2", 2},
      {"58110", R"([{"fractionBar":[2]}])", "bar 1 1/7, bar 2 3/7, bar 3 1/7", 1},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.answer);
    Json data = tasks[test.id];
    if (*test.rows) data["displayArray"] = Json::parse(test.rows);
    start(data);
    drop(test.answer);
    task->checkButtonAction();
    int most = 0;
    // A wrong answer never sets done, so the loop runs for a fixed 18 seconds and keeps the peak.
    for (int step = 0; step < 60; ++step) {
      run(0.3);
      int marked = 0;
      for (const auto& bar : all<fractions::BarView>()) {
        const auto& dots = bar->checkingDots();
        marked += static_cast<int>(
            std::count_if(dots.begin(), dots.end(), [](const auto& dot) { return dot.incorrectNumber->alpha() > 0; }));
      }
      most = std::max(most, marked);
    }
    EXPECT_EQ(most, test.marked);
  }
}

// Both sentences accept two names of one amount. Whoever builds 2/4 hears of 4 parts with 2
// filled, not of halves. Whoever has cut into fourths for 3/2 or 6/4 is told to fill 6, because 3
// would be wrong in these parts.
TEST_F(PartsTaskTest, ABuiltFractionIsNamedInThePartsThatThePupilHasChosen) {
  Json data = tasks["45021"];
  data["taskArray"] = Json::parse(R"([[["1","2"],"f",["2","4"]]])");
  start(data);
  check("bar 1 2/4");
  EXPECT_EQ(done, 1);
  EXPECT_THAT(said(sound), EndsWith("theBarIsDivided pre_4 partsEnd pre_2 partsBarFilled"));

  data["taskArray"] = Json::parse(R"([[["3","6"],"f",["2","4"]]])");
  start(data);
  drop("bar 1 5/4");
  task->hintButtonAction();
  waitUntilFree();
  EXPECT_THAT(said(sound), EndsWith("pre_6 partsBarsMustBeFilled"));
}

// 7 thirds lie on three bars.
TEST_F(PartsTaskTest, AllBarsWithTheCountedPartsGlow) {
  Json data = tasks["45031"];
  data["taskArray"] = Json::parse(R"([["7","f","3"]])");
  start(data);
  drop("blank 1 6, blank 2 3");
  task->hintButtonAction();
  std::size_t glowing = 0;
  for (int step = 0; step < 200 && glowing == 0; ++step) {
    run(0.05);
    for (const auto& bar : all<PartsBar>()) glowing += bar->filter("spoken") ? 1 : 0;
  }
  EXPECT_EQ(glowing, 3U);
}

// "How many fourths?" is not answered by eighths.
TEST_F(PartsTaskTest, WhoeverAsksForCertainPartsGetsThese) {
  const struct {
    Json change;
    int done;
  } cases[] = {
      {{{"wp", "Mia eats 1 fourth of a cake, Leo eats 2 fourths. How much is that?"}}, 1},
      {{{"wp", "If Mia eats 1 fourth of a cake and Leo two fourths, how much is that?"}}, 1},
      {{{"wp", "Mia eats a part of a cake, Leo eats more.<br>How many fourths is that?</p>"}}, 0},
      {{{"wp", "How many fourths of 2.5 m are 1 fourth and 2 fourths?"}}, 0},
      {{{"directionsArray", {"dirFractionBars5", "fourths"}}}, 0},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.change.dump());
    Json data = tasks["45051"];
    data.update(test.change);
    start(data);
    check("bar 3 6/8");
    EXPECT_EQ(done, test.done);
  }
}

// Fifths that are not there yet have no length.
TEST_F(PartsTaskTest, ANumeratorAloneShowsAnEmptyBar) {
  start(tasks["45072"]);
  task->hintButtonAction();
  run(3);
  const auto bar = all<PartsBar>().back();
  drop("blank 1 2");
  EXPECT_EQ(paintedIn(*bar), 0);
  drop("blank 2 5");
  EXPECT_EQ(paintedIn(*bar), 2 * WHOLE / 5);
}

// "Make sixths": the pupil does it.
TEST_F(PartsTaskTest, AHintThatAsksForACutLeavesItToThePupil) {
  start(tasks["45073"]);
  check("bar 2 2/3");
  EXPECT_THAT(said(sound), HasSubstr("make sixths"));
  // Neither the pupil's thirds nor the wanted sixths are left: the bar is whole again and waits to
  // be cut.
  EXPECT_EQ(all<PartsBar>().back()->denominator(), 1);
}

// Nothing is said or shown, so nothing is waited for.
TEST_F(PartsTaskTest, AWrongSumOfNumbersIsJudgedAtOnce) {
  start(tasks["45061"]);
  // Created before the check is started, so that the event finds it listening.
  const Heard checked(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
  drop("blank 1 5, blank 2 7");
  task->checkButtonAction();
  run(0.1);
  EXPECT_EQ(checked.times, 1);
}

// Both sentences leave the second decimal to the pupil, whose 2/10 is wrong in either: it is not
// more than 4/10 and not equal to it. The whole narration is compared, so anything said beside
// this one line would fail too.
TEST_F(PartsTaskTest, AWrongBarIsComparedWithTheOtherWhateverTheSign) {
  for (const Json& sentence : {Json{"4", "d", "10", "<", "7", "d", "10"}, Json{"4", "d", "10", "=", "4", "d", "10"}}) {
    Json data = tasks["46073"];
    data["taskArray"] = {sentence};
    data["displayArray"] = Json::parse(R"([{"decimalBar":[4,6]}])");
    start(data);
    drop("bar 2 2/10");
    sound.played.clear();
    task->checkButtonAction();
    run(3);
    EXPECT_EQ(said(sound), "compare pre_thisFraction and post_thisFraction") << sentence;
  }
}

// The bars show it already, whole or not.
TEST_F(PartsTaskTest, TheResultOfAFractionIsProvedAtOnce) {
  for (const char* const result : {"9", "7.5"}) {
    Json data = tasks["45121"];
    data["sliderType"] = "numbers";
    data["taskArray"] = {{"3", "f", "4", "x", *result == '9' ? "12" : "10", "=", result}};
    data["displayArray"] = Json::parse(R"([{"fractionBar":[]},{"numbers":[6]}])");
    start(data);
    drop(std::string("blank 1 ") + result);
    sound.played.clear();
    task->checkButtonAction();
    run(0.5);
    EXPECT_THAT(said(sound), HasSubstr("theWholeIs")) << result;
  }
}

// Hints put one right after the other, and leave what is right.
TEST_F(PartsTaskTest, ABarAndItsNumbersCanBeAskedForTogether) {
  Json data = tasks["45021"];
  data["sliderType"] = "numbers";
  data["displayArray"] = Json::parse(R"([{"fractionBar":[0,2]},{"numbers":[0,2]}])");
  expectToBeSolved(data, "bar 1 3/4, blank 1 2, blank 2 4", {"bar 1 3/4, blank 1 3, blank 2 4"});
}

// There is no row of bars at all, only blanks at tokens 8 and 10, the two numbers of the sum. A
// wrong check costs one point, and neither it nor the hint may keep the pupil from solving the
// task afterwards.
TEST_F(PartsTaskTest, ASentenceNeedsNoBars) {
  start({{"representation", "fractionBars"},
         {"taskType", "6"},
         {"sliderType", "numbers"},
         {"taskArray", Json::array({{"1", "f", "4", "+", "2", "f", "4", "=", "3", "f", "4"}})},
         {"displayArray", {{{"numbers", {8, 10}}}}}});
  check("blank 1 2, blank 2 4");
  EXPECT_EQ(TaskModel::score, 1);
  task->hintButtonAction();
  run(10);
  check("blank 1 3, blank 2 4");
  EXPECT_EQ(done, 1);
}

// The pupil builds both groups and the product.
TEST_F(PartsTaskTest, GroupsAboveOneWholeMakeRoomForEachOther) {
  start({{"representation", "fractionBars"},
         {"taskType", "10"},
         {"sliderType", "none"},
         {"barType", "1"},
         {"taskArray", Json::array({{"3", "x", "5", "f", "4", "=", "15", "f", "4"}})},
         {"displayArray", {{{"fractionBar", {2, 4, 6, 8}}}}}});
  drop("bar 1 5/4, bar 2 5/4, bar 3 5/4, bar 4 15/4");
  const auto bars = all<PartsBar>();
  for (const auto& one : bars) {
    for (const auto& other : bars) {
      // One of the two is made smaller by 1 on each side, so bars that merely touch do not count
      // as overlapping.
      EXPECT_TRUE(one == other || !one->boundsOnStage().grown(-1).overlaps(other->boundsOnStage()));
    }
  }
  task->checkButtonAction();
  finish();
  EXPECT_EQ(done, 1);
}

// "2 fifths", although there is no group.
TEST_F(PartsTaskTest, ASizeIsToldWhereThereIsNoGroup) {
  start(tasks["45112"]);
  check("blank 1 0");
  EXPECT_THAT(said(sound), HasSubstr("theSizeOfGroupIs 2_5"));
}

// The form of the sentence decides how the product is spoken, not the way it is built: a bar of
// 9/8 is read as 1 and 1_8 for a mixed number and as 9 eighths for a plain fraction. The fourth
// bar is the product, since three groups stand before it.
TEST_F(PartsTaskTest, ProductsAreReadAsTheyStand) {
  const auto product = [](const char* type, const char* sentence, const char* rows) {
    return Json{{"representation", "fractionBars"},
                {"taskType", type},
                {"sliderType", "numbers"},
                {"barType", "1"},
                {"taskArray", Json::array({Json::parse(sentence)})},
                {"displayArray", Json::parse(rows)}};
  };
  const struct {
    const char* type;
    const char* sentence;
    const char* rows;
    const char* answer;
    const char* end;
  } cases[] = {
      {"10", R"(["3","x","3","f","8","=","1","1","f","8"])", R"([{"fractionBar":[7,9]}])", "bar 4 9/8",
       "pre_3 groupsOf 3_8 equal pre_1 and 1_8"},
      {"10", R"(["2","x","1","1","f","8","=","2","2","f","8"])", R"([{"fractionBar":[8,10]}])", "bar 3 18/8",
       "pre_2 groupsOf pre_1 and 1_8 equal pre_2 and 2_8"},
      {"10", R"(["3","x","3","f","8","=","9","f","8"])", R"([{"fractionBar":[6,8]}])", "bar 4 9/8",
       "pre_3 groupsOf 3_8 equal pre_9 eighths"},
      {"11", R"(["3","x","3","f","8","=","1","1","f","8"])", R"([{"fractionBar":[-1]},{"numbers":[6,7,9]}])",
       "blank 1 1, blank 2 1, blank 3 8", "pre_3 times 3_8 equals pre_1 and 1_8"},
      {"12", R"(["3","f","4","x","10","=","7.5"])", R"([{"fractionBar":[]},{"numbers":[6]}])", "blank 1 7.5",
       "3_4 times pre_10 equals pre_7 point post_5"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.sentence);
    sound.played.clear();
    start(product(test.type, test.sentence, test.rows));
    check(test.answer);
    EXPECT_EQ(done, 1);
    EXPECT_THAT(said(sound), EndsWith(test.end));
  }
}

// The whole range of each kind of sentence, with an answer that is true and one that is not.
TEST_F(PartsTaskTest, BarsShowARightAnswerAsTrueAndAWrongOneAsFalse) {
  struct Case {
    std::string type;
    Json sentence;
    Json bars;
    Json numbers;  // null: there is no such row
    std::string right;
    std::string wrong;
    // Parts of each side that are lit together at last; also when the answer is wrong.
    int counted = 0;
    int countedWrong = 0;
  };
  const auto text = [](int number) { return std::to_string(number); };
  std::vector<Case> cases;
  for (int parts = 2; parts <= 10; ++parts) {
    const std::string d = text(parts);
    // Splits a whole into a and b, both at least 1. For 8 parts a is 1 + 8 / 3 = 3 and b is 5,
    // which gives 3/8 + 4/8 = 7/8 and 8/8 - 3/8 = 5/8.
    const int a = 1 + parts / 3;
    const int b = parts - a;
    const auto made = [&](int bar, int painted) { return "bar " + text(bar) + " " + text(painted) + "/" + d; };
    const auto filled = [&](int painted) { return "blank 1 " + text(painted) + ", blank 2 " + d; };
    const Json sum = {text(a), "f", d, "+", text(b - 1), "f", d, "=", text(parts - 1), "f", d};
    const Json rest = {text(parts), "f", d, "-", text(a), "f", d, "=", text(b), "f", d};
    // With b = 1 the second addend would be 0, so the sum is left out for 2 and 3 parts.
    if (b > 1) cases.push_back({"5", sum, {8, 10}, nullptr, made(3, parts - 1), made(3, parts), parts - 1});
    if (b > 1) cases.push_back({"6", sum, {-1}, {8, 10}, filled(parts - 1), filled(parts)});
    // The wrong answer is one part less, and a > 1 keeps it from being an empty bar. The empty
    // array still makes a row of numbers, unlike null.
    if (a > 1) cases.push_back({"6", sum, {0, 2}, Json::array(), made(1, a), made(1, a - 1), parts - 1});
    // One part too many in the result finds no partner, so b pairs are lit either way.
    cases.push_back({"8", rest, {8, 10}, nullptr, made(3, b), made(3, b + 1), b, b});
    cases.push_back({"9", rest, {-1}, {8, 10}, filled(b), filled(b + 1)});
    const Json less = {text(a), "f", d, "<", text(parts), "f", d};
    cases.push_back({"4", less, {3}, nullptr, "blank 1 <", "blank 1 >"});
    // The wrong bar repeats the left one, which makes both equal where the sentence wants less.
    cases.push_back({"7", less, {4, 6}, nullptr, made(2, parts), made(2, a)});
    const Json above = {text(parts - 1), "f", d, "+", text(parts - 1), "f", d, "=", text(2 * parts - 2), "f", d};
    // Only from 3 parts on is the sum more than one whole: 2/3 + 2/3 = 4/3 fills the third bar and
    // puts 1 part on the fourth. With 2 parts it would be exactly 2/2.
    if (parts > 2) {
      cases.push_back({"5",
                       above,
                       {8, 10},
                       nullptr,
                       made(3, parts) + ", " + made(4, parts - 2),
                       made(3, parts) + ", " + made(4, parts - 1),
                       2 * parts - 2});
      // Below 7 parts the numerator to be dropped is at most 2 * 6 - 2 = 10.
      if (parts < 7) cases.push_back({"9", above, {-1}, {8, 10}, filled(2 * parts - 2), filled(parts)});
    }
    const Json product = {"4", "x", text(a), "f", d, "=", text(4 * a), "f", d};
    // Four groups come first, so the product is bar 5. It often needs several wholes: 8 parts give
    // 4 * 3 = 12 eighths.
    cases.push_back({"10", product, {6, 8}, nullptr, made(5, 4 * a), made(5, 4 * a - 1), 1, 1});
    cases.push_back({"11", product, {-1}, {0}, "blank 1 4", "blank 1 5", 1, 1});
  }
  for (const auto& test : cases) {
    for (const bool right : {true, false}) {
      const std::string& steps = right ? test.right : test.wrong;
      SCOPED_TRACE("type " + test.type + " " + test.sentence.dump() + " " + steps);
      Json rows = Json::array({{{"fractionBar", test.bars}}});
      if (!test.numbers.is_null()) rows.push_back({{"numbers", test.numbers}});
      start(Json{{"representation", "fractionBars"},
                 {"taskType", test.type},
                 {"sliderType", "numbers"},
                 {"barType", "1"},
                 {"taskArray", Json::array({test.sentence})},
                 {"displayArray", rows}});
      drop(steps);
      ASSERT_TRUE(task->allFills());
      task->checkButtonAction();
      run(1);
      // Read after one second and before the circles are followed, so it tells what the bars
      // themselves say about the answer.
      EXPECT_EQ(barsAreTrue(), right);
      int most = 0;
      // A wrong answer leaves done at 0 and goes through all 200 steps, which is 60 seconds of
      // played time.
      for (int step = 0; step < 200 && done == 0; ++step) {
        run(0.3);
        most = std::max(most, litCircles());
      }
      EXPECT_EQ(most, 2 * (right ? test.counted : test.countedWrong));
      EXPECT_EQ(done, right ? 1 : 0);
    }
  }
}

// Leaves a check at four moments by starting another task, then waits a minute. An end of the old
// check that still arrived would be heard, and a late verdict could take a point from the new
// task.
TEST_F(PartsTaskTest, NothingOfATaskGoesOnWhenItIsLeft) {
  const std::pair<const char*, const char*> cases[] = {
      {"45081", "bar 3 2/4"}, {"45022", "bar 1 7/4"}, {"45101", "bar 4 6/5"}, {"46051", "bar 3 6/10"}};
  for (const auto& [id, steps] : cases) {
    for (const double moment : {0.2, 3.0, 6.0, 9.0}) {
      start(tasks[id]);
      drop(steps);
      task->checkButtonAction();
      run(moment);
      // The check was over before the pupil left, so this moment has nothing to interrupt.
      if (done > 0) continue;
      // Listens only from here on, so that a check which ended in time is not taken for a late
      // one.
      const Heard checked(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
      start(tasks["45031"]);
      run(60);
      EXPECT_EQ(checked.times, 0) << id << " left after " << moment;
      EXPECT_EQ(TaskModel::score, 2);
    }
  }
}

}  // namespace
}  // namespace om
