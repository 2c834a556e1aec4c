/*
 * Plays number bar tasks on a simulated stage and checks both what counts as solved and where
 * things stand on the screen. A test starts a task, either by its id from the practice content or
 * from Json written on the spot, and then fills the slots with drop, or fills them and has them
 * judged with check. Where the course of a check or hint matters, the test presses the button
 * itself and lets time pass with run, as the effects come little by little. Score and deductions
 * are read from TaskModel, outside the task object.
 */
#include "controller/task/types/numberBars/NumberBarController.hpp"

#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/numberBars/checking/CheckingRow.hpp"
#include "playing/Finder.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/types/numberBars/BarTaskTest.hpp"
#include "view/task/SliderTabView.hpp"

namespace om {
namespace {

class NumberBarTest : public BarTaskTest {
 public:
  // The id has to be a key of the practice content, as the whole task is taken from there.
  void startTask(const std::string& id) { start(member(tasks, id)); }
  void startSequence() {
    // The inner list at index 2 makes 30 and 50 both right for the one slot, and both are wanted
    // before the task is done.
    start(Json{{"taskType", "2"},
               {"sliderType", "bars"},
               {"taskArray", R"([["10","20",["30","50"],"40"]])"},
               {"displayArray", R"([{"bars":[2]}])"},
               {"requiredSolutions", 2}});
  }

  // Read anew for each test, as gtest builds a new fixture every time; const, so a test that wants
  // a changed task has to copy it first.
  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/bars.json");
};

TEST_F(NumberBarTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const struct {
    // An answer names the kind, the slot counted from 1 and the value, with commas between the
    // drops. Several values for one slot add up: "bars 1 20, bars 1 3" makes 23.
    const char* id;
    const char* wrong;
    // One entry for each solution that is wanted. 5111 has two, since it is done only after both 3
    // and 7 and 4 and 6.
    std::vector<std::string> answers;
  } cases[] = {
      {"5101", "bars 1 8", {"bars 1 7"}},
      {"5102", "bars 1 50", {"bars 1 30"}},
      {"5103", "bars 1 9", {"bars 1 2"}},
      {"5104", "numbers 1 30, numbers 1 7", {"numbers 1 8, numbers 1 50"}},
      {"5105", "bars 1 10, bars 1 4", {"bars 1 10, bars 1 3"}},
      {"5106", "numbers 1 50, numbers 1 8", {"numbers 1 60, numbers 1 8"}},
      {"5107", "bars 1 9", {"bars 1 8"}},
      {"5108", "numbers 1 30, numbers 1 2", {"numbers 1 20, numbers 1 2"}},
      {"5109", "bars 1 30, bars 1 2, numbers 1 20, numbers 1 2", {"bars 1 20, bars 1 3, numbers 1 20, numbers 1 3"}},
      {"5110", "bars 1 40, bars 1 3, numbers 1 30, numbers 1 4", {"bars 1 30, bars 1 4, numbers 1 30, numbers 1 4"}},
      {"5111", "bars 1 3, bars 2 6", {"bars 1 3, bars 2 7", "bars 1 4, bars 2 6"}},
      {"5112", "bars 1 6", {"bars 1 5", "bars 1 3"}},
      {"5113", "bars 1 4", {"bars 1 6"}},
      {"5114", "numbers 1 300, numbers 1 60, numbers 1 7", {"numbers 1 300, numbers 1 50, numbers 1 7"}},
      {"5115", "bars 1 40, bars 1 3", {"bars 1 30, bars 1 7"}},
  };
  for (const auto& test : cases) {
    // Names the task in a failure, which would otherwise point to the same line for every row of
    // the table.
    SCOPED_TRACE(test.id);
    expectToBeSolved(member(tasks, test.id), test.wrong, test.answers);
  }
}

TEST_F(NumberBarTest, TheValuesOfWrongAnswersCanStillMakeARightOne) {
  // Wanted are 3 and 7, and 4 and 6. Both wrong answers mix them: 3 and 6, then 4 and 7. With 4
  // and 6 given by the hint, 3 and 7 must still count, though each was part of a mistake.
  startTask("5111");
  check("bars 1 3, bars 2 6");
  check("bars 1 4, bars 2 7");  // the second hint makes it 4 and 6
  EXPECT_EQ(TaskModel::taskBlockDeduction, 2);
  // The way up from a slot leads to its row and from there to the display that holds the rows.
  EXPECT_EQ(slot("bars", 1)->parent()->parent()->alpha(), 1);  // the display is back for the next answer
  check("bars 1 3, bars 2 7");
  EXPECT_EQ(done, 1);
}

TEST_F(NumberBarTest, ASolutionCountsOnceInWhateverOrder) {
  startTask("5111");
  check("bars 1 3, bars 2 7");
  // First the same answer again, then the same numbers with the slots exchanged. Both are refused
  // without a deduction, and the slots are open again afterwards.
  for (const char* const again : {"bars 1 3, bars 2 7", "bars 1 7, bars 2 3"}) {
    check(again);
    EXPECT_FALSE(task->allFills());
  }
  EXPECT_EQ(TaskModel::taskBlockDeduction, 0);
  check("bars 1 4, bars 2 6");
  EXPECT_EQ(done, 1);

  startSequence();
  // The same rule for a single slot: the second 50 neither costs anything nor finishes the task,
  // and 30 is still needed.
  check("bars 1 50");
  check("bars 1 50");
  EXPECT_EQ(TaskModel::taskBlockDeduction, 0);
  check("bars 1 30");
  EXPECT_EQ(done, 1);
}

TEST_F(NumberBarTest, WhoHasFoundEverySolutionIsDoneThoughMoreAreAskedFor) {
  start(Json{{"taskType", "5"},
             {"sliderType", "bars"},
             {"taskArray", R"([[["1","2","3","4"],"+",["4","3","2","1"],"=","5"],[["1","3"],"+",["3","1"],"=","4"]])"},
             {"displayArray", R"([{"bars":[0,2]}])"},
             {"requiredSolutions", 3}});
  // The task array holds two sentences. 1 + 4 and 3 + 2 fit the one that makes 5, and 3 + 1 fits
  // the one that makes 4, so the third answer has to be looked up in the other sentence.
  check("bars 1 1, bars 2 4");
  check("bars 1 3, bars 2 2");
  EXPECT_EQ(done, 0);
  check("bars 1 3, bars 2 1");
  EXPECT_EQ(done, 1);
  EXPECT_EQ(TaskModel::score, 2);
}

TEST_F(NumberBarTest, AWrongValueThatTheDirectionsNameIsTakenOut) {
  // A copy, because the list of required directions is put into this task alone.
  Json heard = member(tasks, "5113");
  heard["audReqArray"] = {4};
  start(heard);
  drop("bars 1 4");
  task->checkButtonAction();
  // Two moments are looked at: after two seconds the wrong 4 is out of its slot with the score
  // untouched, and two seconds later the hint has lowered it from 2 to 1.
  run(2);
  EXPECT_FALSE(task->allFills());
  EXPECT_EQ(TaskModel::score, 2);  // the hint that follows costs the point
  run(2);
  EXPECT_EQ(TaskModel::score, 1);
}

TEST_F(NumberBarTest, TheHiddenBarsFollowTheNumbers) {
  startTask("5106");
  // The hidden bars are the first row of the display, so they are reached from a slot in the row
  // of numbers.
  const auto bars = slot("numbers", 1)->parent()->parent()->children().front();
  // Writes the row as text: "?" for an item that is not visible, otherwise its value, then a blank
  // if it is opaque to some degree or "~" if its alpha is 0. "50~" is thus a bar that has taken
  // the value but can't be seen yet.
  const auto shown = [&] {
    std::string text;
    for (const auto& child : bars->children()) {
      const auto item = std::dynamic_pointer_cast<BarController>(child);
      text += (item->visible() ? item->value() : "?") + (item->alpha() > 0 ? " " : "~");
    }
    return text;
  };
  EXPECT_EQ(shown(), "23~+~45~=~?~");
  drop("numbers 1 50");
  EXPECT_EQ(shown(), "23~+~45~=~50~");
  // Taken before the hint, which shows the bars and moves them 200 units down. The wrong 50 is
  // gone by then, and the next number dropped must show up in the bars at once.
  const double high = bars->boundsOnStage().y;
  task->hintButtonAction();
  run(5);
  EXPECT_EQ(shown(), "23 + 45 = ? ");
  EXPECT_EQ(bars->boundsOnStage().y, high + 200);
  drop("numbers 1 7");
  EXPECT_EQ(shown(), "23 + 45 = 7 ");
}

TEST_F(NumberBarTest, RightBarsProveNoWrongNumber) {
  startTask("5110");
  // The bars make 34 and are right, the numbers make 43 and are wrong.
  drop("bars 1 30, bars 1 4, numbers 1 40, numbers 1 3");
  const auto display = slot("bars", 1)->parent()->parent()->ref();
  task->checkButtonAction();
  // Looks every 0.2 seconds for two seconds, since a display that faded and came back would pass a
  // single look at the end.
  for (int step = 0; step < 10; ++step) {
    run(0.2);
    EXPECT_EQ(display->alpha(), 1);
  }
}

TEST_F(NumberBarTest, EachNumberOfASequenceStandsUnderItsBar) {
  startTask("5102");
  const auto& rows = slot("bars", 1)->parent()->parent()->children();
  // Row 0 holds the bars and row 1 the numbers, with equal indexes belonging together; their
  // centres may lie up to 8 units apart.
  for (std::size_t i = 0; i < 4; ++i) {
    EXPECT_NEAR(rows[0]->children()[i]->boundsOnStage().centre().x, rows[1]->children()[i]->boundsOnStage().centre().x,
                8);
  }
}

TEST_F(NumberBarTest, ASentenceInNumbersIsSeenThroughTheCheckAndWhenItIsSpoken) {
  start(Json{{"taskType", "6"},
             {"sliderType", "numbers"},
             {"wp", "Four pupils have 9 shells each.<br>How many have they together?"},
             {"taskArray", R"([["9","+","9","+","9","+","9","=","36"]])"},
             {"displayArray", R"([{"bars":[-1]},{"numbers":[8]}])"}});
  // 30 and 6 make the right 36 at index 8, so this is the course of a successful check. The bars
  // have no slot, as -1 is no position in the sentence.
  drop("numbers 1 30, numbers 1 6");
  task->checkButtonAction();
  for (int step = 0; step < 100; ++step) {
    run(0.1);
    // Looked at in every tenth of ten seconds, because the sentence may sink too low only for a
    // moment. The assert ends the test at the first such step and names it.
    ASSERT_LE(task->boundsOnStage().bottom(), Stage::HEIGHT) << step;
  }

  start(Json{{"taskType", "6"},
             {"sliderType", "numbers"},
             {"taskArray", R"([["4","+","3","=","7"]])"},
             {"displayArray", R"([{"bars":[-1]},{"numbers":[4]}])"}});
  check("numbers 1 7");
  EXPECT_EQ(slot("numbers", 1)->parent()->parent()->alpha(), 1);
}

TEST_F(NumberBarTest, ASlotTakesAnswersOfDifferentLengths) {
  // 45 is greater than both 7 and 23, so one slot must accept a single drop as well as two, and
  // the numbers of 23 in either order.
  const std::tuple<const char*, const char*, std::vector<const char*>> cases[] = {
      {"3", "bars", {"bars 1 7", "bars 1 20, bars 1 3"}},
      {"4", "numbers", {"numbers 1 7", "numbers 1 3, numbers 1 20", "numbers 1 20, numbers 1 3"}}};
  for (const auto& [type, kind, answers] : cases) {
    for (const char* const answer : answers) {
      start(Json{{"taskType", type},
                 {"sliderType", kind},
                 {"taskArray", R"([["45",">",["7","23"]]])"},
                 {"displayArray", Json::array({{{kind, {2}}}})}});
      check(answer);
      // Expected afresh for each answer, so start has to set the count of finished tasks and the
      // score back.
      EXPECT_EQ(done, 1) << answer;
      EXPECT_EQ(TaskModel::score, 2) << answer;
    }
  }
}

TEST_F(NumberBarTest, TheSignsOfSeveralSolutionsAreAList) {
  start(Json{{"taskType", "3"},
             {"sliderType", "bars"},
             {"taskArray", R"([[["3","7"],["<",">"],"5"]])"},
             {"displayArray", R"([{"bars":[0,1]}])"}});
  // The two lists run side by side: 3 goes with "<" and 7 with ">". The second pair gives 7 > 5.
  check("bars 1 7, bars 2 >");
  EXPECT_EQ(done, 1);
  EXPECT_EQ(TaskModel::score, 2);
}

// The check button would send the tray away.
TEST_F(NumberBarTest, ANumberThatIsBuiltFromItsOnesIsNotOfferedForTheCheckTooEarly) {
  start(Json{{"taskType", "4"},
             {"sliderType", "numbers"},
             {"taskArray", R"([["45","<",["50","60","67"]]])"},
             {"displayArray", R"([{"bars":[-1]},{"numbers":[2]}])"}});
  // 7 alone is no answer, but it can be the ones of 67, so the pupil must still be able to add the
  // 60.
  drop("numbers 1 7");
  EXPECT_FALSE(checkOffered);
  check("numbers 1 60");
  EXPECT_EQ(done, 1);
  EXPECT_EQ(TaskModel::score, 2);
}

TEST_F(NumberBarTest, TheRaisedTrayCoversNoSlotUnderAWordProblem) {
  start(Json{{"taskType", "9"},
             {"sliderType", "barsnumbers"},
             {"sliderContents", {"1s"}},
             {"wp", "Mia has 20 apples.<br>Leo gives her 3 more."},
             {"taskArray", R"([["20","+","3","=","23"]])"},
             {"displayArray", R"([{"bars":[4]},{"numbers":[4]}])"}});
  // Raises the tray, and the second that follows lets it arrive before the bounds are compared.
  bus.dispatchEvent(TaskEvent::ACTIVE_SLIDER, true);
  run(1);
  EXPECT_LE(slot("numbers", 1)->boundsOnStage().bottom(), view->sliderView()->holder()->boundsOnStage().y);
}

TEST_F(NumberBarTest, AHighPileOfOnesStandsBelowTheWordProblem) {
  start(Json{{"taskType", "5"},
             {"sliderType", "bars"},
             {"sliderContents", {"1s", "10s"}},
             {"wp", "Tom has 8 red apples in his bag.<br>His sister gives him 5 green ones.<br>How many has he?"},
             {"taskArray", R"([["8","+","5","=","13"]])"},
             {"displayArray", R"([{"bars":[4]},{"numbers":[]}])"}});
  drop("bars 1 10, bars 1 3");
  task->checkButtonAction();
  // Keeps the highest place reached in six seconds, as y grows downwards. Only sprites without
  // children are measured, and the two limits at the end demand a place below the word problem,
  // but by less than 60 units.
  double top = Stage::HEIGHT;
  for (int step = 0; step < 30; ++step) {  // then what is right flies away
    run(0.2);
    for (const auto& row : all<CheckingRow>()) {
      eachShown(*row, [&](const Ref<Sprite>& part) {
        if (part->children().empty()) top = std::min(top, part->boundsOnStage().y);
        return false;
      });
    }
  }
  EXPECT_GE(top, WordProblemController::BOTTOM);
  EXPECT_LT(top, WordProblemController::BOTTOM + 60);
}

TEST_F(NumberBarTest, TheTabsOfTheTrayCoverNoNumberUnderAWordProblem) {
  start(Json{{"taskType", "11"},
             {"sliderType", "bars"},
             {"sliderContents", {"1s", "10s", "100s"}},
             {"wp", "Tom has 3 bags with 4 apples in each.<br>How many apples has he?"},
             {"taskArray", R"([["3","x","4","=","12"]])"},
             {"displayArray", R"([{"bars":[4]},{"numbers":[]}])"}});
  bus.dispatchEvent(TaskEvent::ACTIVE_SLIDER, true);
  run(1);
  std::vector<Ref<SliderTabView>> tabs;
  collect(*view->sliderView(), tabs);
  // With at, a tray without tabs fails the test by an exception instead of reading beyond the
  // vector.
  EXPECT_LE(all<BarController>().back()->boundsOnStage().bottom(), tabs.at(0)->boundsOnStage().y);
}

TEST_F(NumberBarTest, TheCheckButtonCoversNoNumberUnderAWordProblem) {
  start(Json{{"taskType", "6"},
             {"sliderType", "numbers"},
             {"wp", "Mia has 2 apples and gets 3 more.<br>How many has she?"},
             {"taskArray", R"([["2","+","3","=","5"]])"},
             {"displayArray", R"([{"bars":[-1]},{"numbers":[4]}])"}});
  task->hintButtonAction();
  run(8);
  // First makes sure that the hint has really shown the bars, as only then do the numbers stand in
  // the place this test is about.
  EXPECT_EQ(slot("numbers", 1)->parent()->parent()->children().front()->children().front()->alpha(), 1);
  EXPECT_LE(slot("numbers", 1)->boundsOnStage().bottom(), view->checkBtn()->boundsOnStage().y);
}

TEST_F(NumberBarTest, AWideBarLandsInTheSlotOnWhoseMiddleItIsPut) {
  for (const int chosen : {1, 2}) {
    start(Json{{"taskType", "1"},
               {"sliderType", "bars"},
               {"taskArray", R"([["480","321","162","3"]])"},
               {"displayArray", R"([{"bars":[1,2]}])"}});
    // Measured before the drop, so that it also proves that the neighbour's slot keeps its width;
    // 3 - chosen turns 1 into 2 and 2 into 1.
    const double other = slot("bars", 3 - chosen)->width();
    drop("bars " + std::to_string(chosen) + " 800");
    EXPECT_GT(slot("bars", chosen)->width(), 2 * other);
    EXPECT_EQ(slot("bars", 3 - chosen)->width(), other);
  }
}

TEST_F(NumberBarTest, AWideSumStaysOnTheStageWhileItIsFilledAndChecked) {
  start(Json{{"taskType", "5"},
             {"sliderType", "bars"},
             {"taskArray", R"([["987","+","876","=","1863"]])"},
             {"displayArray", R"([{"bars":[4]}])"}});
  // Looks the slot up at each call and joins its row with the task, so neither may reach over an
  // edge. It is called with the slot empty, with 1863 in it and half a second into the check.
  const auto expectInside = [&] {
    const Rect shown = slot("bars", 1)->parent()->boundsOnStage().joined(task->boundsOnStage());
    EXPECT_GE(shown.left(), 0);
    EXPECT_LE(shown.right(), Stage::WIDTH);
  };
  expectInside();
  drop("bars 1 1000, bars 1 800, bars 1 60, bars 1 3");
  expectInside();
  task->checkButtonAction();
  run(0.5);
  expectInside();

  // The sign stands far to the right, and under that of the hidden bars.
  start(Json{{"taskType", "8"},
             {"sliderType", "numbers"},
             {"taskArray", R"([["845","-","837","=","8"]])"},
             {"displayArray", R"([{"bars":[-1]},{"numbers":[4]}])"}});
  EXPECT_LE(slot("numbers", 1)->boundsOnStage().right(), Stage::WIDTH);
}

TEST_F(NumberBarTest, EveryNumberAndItsBarsHaveRoomOnTheStage) {
  const struct {
    const char* type;
    const char* tray;
    const char* sentence;
    const char* rows;
    const char* values;
  } cases[] = {
      {"2", "bars", R"([["500","510","520","530","540"]])", R"([{"bars":[0,4]},{"numbers":[-1]}])",
       "bars 1 500, bars 2 500, bars 2 40"},
      {"2", "bars", R"([["5100","5200","5300","5400","5500"]])", R"([{"bars":[0,4]},{"numbers":[-1]}])",
       "bars 1 5000, bars 1 100, bars 2 5000, bars 2 500"},
      {"9", "barsnumbers", R"([["1200","+","1300","=","2500"]])", R"([{"bars":[4]},{"numbers":[4]}])",
       "bars 1 2000, bars 1 500, numbers 1 2000, numbers 1 500"},
      {"9", "barsnumbers", R"([["1","+","1000","+","1000","=","2001"]])", R"([{"bars":[0]},{"numbers":[0]}])",
       "bars 1 1, numbers 1 1"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.sentence);
    start(Json{
        {"taskType", test.type}, {"sliderType", test.tray}, {"taskArray", test.sentence}, {"displayArray", test.rows}});
    // The number of items to follow in each row: "1 + 1000 + 1000 = 2001" has seven.
    const std::size_t tokens = Json::parse(test.sentence)[0].size();
    // The empty text drops nothing, so the layout is measured with open slots first and then with
    // the values in them.
    for (const char* const values : {"", test.values}) {
      drop(values);
      for (const auto& row : slot("bars", 1)->parent()->parent()->children()) {
        double end = 0;
        for (std::size_t i = 0; i < tokens; ++i) {
          const Sprite& item = *row->children()[i];
          // An item may begin only where the one before it ended. Both edges are converted by the
          // row, which takes its place and scale into account.
          EXPECT_GE(row->toStage(item.position()).x, end) << values;
          end = row->toStage(item.position() + Point{item.width(), 0}).x;
        }
        EXPECT_LE(end, Stage::WIDTH) << values;
      }
    }
  }
}

TEST_F(NumberBarTest, AValueBesideTheSlotsOrOfAnotherKindIsAMiss) {
  startTask("5109");
  drop("bars 1 20");
  // Lets go of a 3 at the given slot, but some way above its centre. Either way it must leave the
  // layer of dragged things, so only the slots can tell whether it was taken.
  const auto miss = [&](const std::string& kind, const Sprite& at) {
    const auto item = drags->add(make<SliderItemController>("3", true, drags, kind));
    item->setPosition(at.boundsOnStage().centre() - Point{0, kind == "bars" ? 200.0 : 60.0});
    GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::HIT_TEST, {.item = item});
    EXPECT_TRUE(drags->children().empty());
  };
  miss("numbers", *slot("bars", 1));
  miss("bars", *slot("bars", 1));
  // The bars still hold just 20. Had one of the misses put its 3 there, all slots would be filled
  // now, and the false would turn true one step too early.
  drop("numbers 1 20, numbers 1 3");
  EXPECT_FALSE(task->allFills());
  drop("bars 1 3");
  EXPECT_TRUE(task->allFills());
}

}  // namespace
}  // namespace om
