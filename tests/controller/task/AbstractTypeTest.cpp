/*
 * Plays single sums on a SumTask and reads off what checks, hints, directions and leaving do to
 * the score and to the events on the bus. A test calls start, which shows a task read from JSON
 * and lets a second go by, then drops values by item index, presses a button through the task's
 * own methods and moves time on with run before it looks. Scores and deductions are static in
 * TaskModel and so outlast a task; start sets the score back to 2.
 */
#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {

// Items count from 0 with the signs among them, so in 3 + 5 = 8 the default blank is item 2. A
// nested list in a sentence holds alternatives for one item.
class AbstractTypeTest : public PlayedTaskTest<SumTask> {
 protected:
  Ref<SumTask> makeTask(const TaskDefinition& definition) override {
    return make<SumTask>(definition, *view, drags, *this);
  }
  // 3 + [] = 8, or with two answers that belong together.
  void start(const std::string& sentence = R"([["3","+","5","=","8"]])", const std::string& fills = "2",
             const std::string& audio = "[]") {
    PlayedTaskTest::start({{"taskArray", sentence},
                           {"displayArray", R"([{"numbers":[)" + fills + "]}]"},
                           {"directionsArray", R"(["dropHit"])"},
                           {"audReqArray", audio},
                           {"sliderType", "numbers"},
                           {"sliderContents", {"5", "7", "8"}},
                           {"taskType", "1"}},
                          1);
  }

  // As members these count through the whole test, also over several starts; a Heard made inside a
  // test counts from there on.
  Heard scores{DataEvent::SET_TASK_SCORE};
  Heard goes{TaskEvent::END_TASK_AUDIO_COMPLETE};
};

TEST_F(AbstractTypeTest, ARightAnswerCheckedAtOnceKeepsItsPoints) {
  start();
  task->drop("5", 2);
  EXPECT_TRUE(task->allFills());
  task->checkButtonAction();
  run(2);
  EXPECT_EQ(task->checks, 1);
  EXPECT_EQ(TaskModel::score, 2);
  EXPECT_EQ(TaskModel::taskBlockDeduction, 0);
  EXPECT_EQ(scores.times, 1);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(done, 1);
}

TEST_F(AbstractTypeTest, EachWrongCheckCostsAPointUntilNoneIsLeft) {
  start();
  task->hints = true;
  UserModel::hintsRemaining = 2;
  // From 2 the score falls to 1 and 0 and then stays there, while the deduction goes on to 3. The
  // two hints left are used up likewise, without going below 0.
  const int points[] = {1, 0, 0};
  for (int i = 0; i < 3; ++i) {
    task->drop("7", 2);
    task->checkButtonAction();
    run(5);
    EXPECT_EQ(TaskModel::score, points[i]);
    EXPECT_EQ(TaskModel::taskBlockDeduction, i + 1);
  }
  EXPECT_EQ(UserModel::hintsRemaining, 0);
  task->drop("5", 2);
  task->checkButtonAction();
  run(4);
  EXPECT_EQ(scores.times, 0);  // it waits for the Go button
  EXPECT_TRUE(TaskModel::goButtonActive);
  EXPECT_EQ(TaskModel::totalScore, 0);
  click({Stage::WIDTH / 2, Stage::HEIGHT - 80});
  run(0.1);
  EXPECT_EQ(scores.times, 1);
  EXPECT_EQ(goes.times, 1);
  EXPECT_FALSE(TaskModel::goButtonActive);
}

TEST_F(AbstractTypeTest, AHintOfItsOwnFollowsTheEffectAndThenTheButtonsComeBack) {
  start();
  run(1);  // until no sound is under way any more
  task->hints = true;
  // The wait adds up from one second until the wrong blanks are emptied and the full length of the
  // effect; the buttons follow half a second after the hint.
  const double emptied = platform.clock().now() + 1;  // the wrong blanks, before the hint
  double back = 0;
  const Owner listener;
  bus.addEventListener(AppEvent::ENABLE_BUTTONS, listener, [&](bool enable) {
    if (enable) back = platform.clock().now();
  });
  task->hintButtonAction();
  run(6);
  // play returns how long the sound lasts, so playing the effect once more gives the expected
  // wait.
  EXPECT_NEAR(task->hintedAt, emptied + AudioController::play({{.file = "hint"}}), 0.05);
  EXPECT_NEAR(back, task->hintedAt + 0.5, 0.05);
}

TEST_F(AbstractTypeTest, StrategiesThatDoNotComeHoldNobodyUp) {
  http.silent = true;
  start();
  Heard waits{AppEvent::SHOW_PRELOADER};
  run(3);
  EXPECT_FALSE(http.sent.empty());
  EXPECT_EQ(waits.times, 0);
}

TEST_F(AbstractTypeTest, WithoutHintsOfItsOwnARightValueFliesInFromTheSecondHintOn) {
  start();
  for (int i = 0; i < 2; ++i) {
    task->drop("7", 2);
    task->checkButtonAction();
    run(4);
    // False after the first wrong check. After the second the right value has flown in and is
    // checked without a press, so two presses make three checks.
    EXPECT_EQ(task->isCorrect(), i == 1);
  }
  run(2);
  EXPECT_EQ(task->checks, 3);
  EXPECT_EQ(done, 1);
}

TEST_F(AbstractTypeTest, TheHintButtonCountsARightAnswerWithoutACheckOnlyBeforeTheFirstHint) {
  start();
  task->hints = true;
  task->drop("5", 2);
  task->hintButtonAction();
  EXPECT_EQ(done, 1);
  EXPECT_EQ(task->checks, 0);
  EXPECT_EQ(TaskModel::taskBlockDeduction, 1);

  task->leave();
  TaskModel::score = 2;
  start();
  task->hints = true;
  task->hintButtonAction();
  run(4);
  EXPECT_EQ(task->ownHints, 1);
  EXPECT_EQ(TaskModel::score, 1);
  task->drop("5", 2);
  // Once a hint has been given, the button runs a real check on the filled blank, so checks goes
  // to 1 where it stayed 0 above.
  task->hintButtonAction();
  run(2);
  EXPECT_EQ(task->checks, 1);
  EXPECT_EQ(done, 1);
}

// 3 + 7 and 4 + 6 make 10; 3 + 6 makes 9 and fails, though each value is listed for its blank.
TEST_F(AbstractTypeTest, AnswersInSeveralBlanksMustBelongToOneSolution) {
  start(R"([[["3","4"],"+",["7","6"],"=","10"]])", "0,2");
  const struct {
    const char* first;
    const char* second;
    bool right;
  } cases[] = {{"3", "7", true}, {"4", "6", true}, {"3", "6", false}};
  for (const auto& [first, second, right] : cases) {
    task->item(0)->emptyFill();
    task->item(2)->emptyFill();
    task->drop(first, 0);
    task->drop(second, 2);
    EXPECT_EQ(task->isCorrect(), right) << first << " and " << second;
  }
}

// 3 + 4 or 4 + 3: each 3 is right alone.
TEST_F(AbstractTypeTest, HintsLeadOutOfAnswersThatDoNotBelongTogether) {
  start(R"([[["3","4"],"+",["4","3"],"=","7"]])", "0,2");
  task->drop("3", 0);
  task->drop("3", 2);
  EXPECT_FALSE(task->isCorrect());
  // 3 + 3 makes 6. The first 3 can stay and the second has to become 4, for which two hints must
  // be enough.
  for (int hints = 0; hints < 2 && done == 0; ++hints) {
    task->hintButtonAction();
    run(8);
  }
  EXPECT_EQ(done, 1);
  EXPECT_EQ(task->item(2)->fill()->value(), "4");
}

TEST_F(AbstractTypeTest, NumbersThatTheDirectionsNameMustBeRightBeforeAnythingIsChecked) {
  // The last argument says that the directions name item 0. Its wrong 7 is taken out without a
  // check being counted, and the right 5 in item 2 stays.
  start(R"([["3","+","5","=","8"]])", "0,2", "[0]");
  task->drop("7", 0);
  task->drop("5", 2);
  task->checkButtonAction();
  run(2);
  EXPECT_EQ(task->checks, 0);
  EXPECT_FALSE(task->item(0)->fill());
  EXPECT_TRUE(task->item(2)->fill());
}

TEST_F(AbstractTypeTest, WaitsForTheTaskBeforeButNotForEver) {
  ready = false;
  start();
  EXPECT_EQ(started, 0);
  // ready stays false here. The second in start and 2.2 more make 3.2 without a beginning; by 3.4
  // the task has gone ahead by itself.
  run(2.2);
  EXPECT_EQ(started, 0);
  run(0.2);
  EXPECT_EQ(started, 1);
}

TEST_F(AbstractTypeTest, NothingOfATaskThatHasLeftReachesTheNext) {
  start();
  Heard checked{TaskEvent::CHECKING_SEQUENCE_COMPLETE};
  Heard narrated{TaskEvent::NARRATION_DONE};
  task->drop("7", 2);
  task->checkButtonAction();
  task->helpButtonAction();
  // Shows whether a timer or a listener still holds the task. The fixture's own reference has to
  // go first, or the pointer could not expire.
  const std::weak_ptr<SumTask> gone = task;
  task->leave();
  task.reset();
  run(5);
  EXPECT_TRUE(gone.expired());
  EXPECT_EQ(checked.times, 0);
  EXPECT_EQ(narrated.times, 0);
  EXPECT_EQ(TaskModel::score, 2);
}

TEST_F(AbstractTypeTest, HelpPressedAgainEndsTheDirectionsOnce) {
  start();
  Heard narrated{TaskEvent::NARRATION_DONE};
  Heard trays{TaskEvent::SHOW_SLIDER};
  task->helpButtonAction();
  task->helpButtonAction();
  // The end of a later sound must not be taken for the end of the directions, which would count a
  // second narration.
  AudioController::play({{.pause = 1}});
  run(3);
  EXPECT_EQ(narrated.times, 1);
  EXPECT_EQ(trays.times, 0);
}

TEST_F(AbstractTypeTest, HelpAndHintWaitForTheDirections) {
  ready = false;
  start();
  Heard narrated{TaskEvent::NARRATION_DONE};
  task->helpButtonAction();
  task->hintButtonAction();
  EXPECT_EQ(TaskModel::taskBlockDeduction, 0);
  ready = true;
  run(0.5);
  EXPECT_EQ(narrated.times, 0);
  run(1.5);
  EXPECT_EQ(narrated.times, 1);
}

TEST_F(AbstractTypeTest, AFilmThatSilencesTheDirectionsLeavesTheHintButtonWorking) {
  start();
  run(5);
  task->hints = true;
  task->helpButtonAction();
  // With its sound stopped the narration cannot run out by itself, so the hint button must not
  // depend on that.
  AudioController::stopAllSounds();
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  run(5);
  task->hintButtonAction();
  run(5);
  EXPECT_EQ(task->ownHints, 1);
}

TEST_F(AbstractTypeTest, WhoAsksForAHintNoLongerHearsWhatWasSpoken) {
  start();
  run(5);
  AudioController::play({{.file = "celebrateTask"}});
  task->hintButtonAction();
  EXPECT_TRUE(sound.played.back().stopped);
}

// It would talk over them.
TEST_F(AbstractTypeTest, NoMessageFollowsAHintWhenTheDirectionsOrAFilmAreAskedForBeforeIt) {
  const std::function<void()> asks[] = {[] {}, [this] { task->helpButtonAction(); },
                                        [this] { bus.dispatchEvent(AppEvent::SHOW_NOTICE); }};
  const Heard messages{TaskEvent::SHOW_TASK_MESSAGE};
  for (const auto& ask : asks) {
    start();
    run(5);
    task->hints = true;
    bool back = false;
    const Owner listener;
    bus.addEventListener(AppEvent::ENABLE_BUTTONS, listener, [&](bool enable) { back = enable; });
    task->hintButtonAction();
    while (!back) run(0.05);
    // The buttons are back but the message is still to come: a request at this moment has to
    // cancel it.
    ask();
    run(2);
    // The counter lives outside the loop: the round without a request brings the one message, and
    // the other two must add none.
    EXPECT_EQ(messages.times, 1);  // the first time
    task->leave();
  }
}

// Also while jumps are still being drawn.
TEST_F(AbstractTypeTest, DirectionsThatComeAfterTheFirstCheckStaySilent) {
  for (const double shown : {0, 5}) {
    ready = false;
    // start does not set this counter back, so each round has to.
    started = 0;
    start();
    task->showWithDirections(shown);
    Heard narrated{TaskEvent::NARRATION_DONE};
    task->drop("7", 2);
    task->checkButtonAction();
    EXPECT_EQ(narrated.times, 1);
    const auto before = sound.played.size();
    ready = true;
    run(0.9);
    EXPECT_EQ(started, 1);
    EXPECT_EQ(sound.played.size(), before);
    EXPECT_EQ(narrated.times, 1);
  }
}

TEST_F(AbstractTypeTest, ThePupilsTurnComesAfterTheDirectionsAndWhatIsShownWithThem) {
  ready = false;
  start();
  task->showWithDirections(5);
  ready = true;
  Heard trays{TaskEvent::SHOW_SLIDER};
  // At 4.8 seconds the drawing is still going on, so the tray stays away and a hint costs nothing;
  // at 5.1 the tray has come.
  run(4.8);
  task->hintButtonAction();
  EXPECT_EQ(TaskModel::taskBlockDeduction, 0);
  EXPECT_EQ(trays.times, 0);
  run(0.3);
  EXPECT_EQ(trays.times, 1);
}

TEST_F(AbstractTypeTest, AnAnswerGivenDuringTheDirectionsCanStillBeCheckedAfterThem) {
  ready = false;
  start();
  ready = true;
  run(0.5);
  Heard narrated{TaskEvent::NARRATION_DONE};
  task->drop("5", 2);
  run(2);
  EXPECT_EQ(narrated.times, 1);
  EXPECT_TRUE(checkOffered);
}

TEST_F(AbstractTypeTest, ACheckDuringTheDirectionsEndsThemFirst) {
  start();
  task->drop("5", 2);
  task->helpButtonAction();
  Heard narrated{TaskEvent::NARRATION_DONE};
  AudioController::stop();
  task->checkButtonAction();
  EXPECT_EQ(narrated.times, 1);
  // The same file as the directions, but played on its own: its end must not raise the count to 2.
  AudioController::play({{.file = "dropHit"}});
  run(0.9);
  EXPECT_EQ(narrated.times, 1);
}

TEST_F(AbstractTypeTest, AnAnswerIsJudgedOnceThoughItsCheckEndsTwice) {
  start();
  task->drop("5", 2);
  task->checkButtonAction();
  // Ends the sequence by hand while the real one is under way; when that ends too, the score must
  // not go out again.
  bus.dispatchEvent(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
  run(2);
  EXPECT_EQ(scores.times, 1);
}

TEST(TaskDefinitionTest, ReadsTheTextsInsideTheDefinition) {
  // The lists are JSON written as text inside JSON. Quotes around a plain number are stripped,
  // those of '1 HIGHER' are kept, and u00f7 becomes ÷ with or without its backslash.
  const auto task =
      TaskDefinition::read(Json{{"taskArray", R"([["'12'","u00f7","3","=",["4","04"]],["\u00f7","'1 HIGHER'"]])"},
                                {"displayArray", R"([{"numbers":[4]},{"cards":[-1]}])"},
                                {"directionsArray", R"(["dir1"])"},
                                {"taskType", "[3,4]"},
                                {"requiredSolutions", 0}});
  ASSERT_TRUE(task);
  EXPECT_EQ(task->subtasks[0][0].first(), "12");
  EXPECT_EQ(task->subtasks[0][1].first(), "÷");
  EXPECT_TRUE(task->subtasks[0][1].isSign());
  EXPECT_EQ(task->subtasks[1][0].first(), "÷");
  EXPECT_EQ(task->subtasks[1][1].first(), "'1 HIGHER'");
  EXPECT_EQ(task->subtasks[0][4].length(), 2);
  EXPECT_EQ(task->fillsFor("numbers"), std::vector{4});
  EXPECT_TRUE(task->rows[1].isHelp());
  EXPECT_EQ(task->taskTypes, (std::vector<std::string>{"3", "4"}));
  // A required count of 0 is raised to 1.
  EXPECT_EQ(task->requiredSolutions, 1);
  EXPECT_TRUE(task->fillsFor("none").empty());
  const auto incomplete = TaskDefinition::read(
      Json{{"taskArray", R"([["1"],["2"],["3"]])"}, {"displayArray", R"([{"bars":[]}])"}, {"taskType", "[3,4]"}});
  // Two types for three subtasks: the last one is repeated.
  EXPECT_EQ(incomplete->taskTypes, (std::vector<std::string>{"3", "4", "4"}));
  EXPECT_FALSE(TaskDefinition::read(Json{{"taskArray", "[[\"3\","}}));
}

}  // namespace om
