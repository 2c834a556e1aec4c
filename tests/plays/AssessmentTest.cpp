/*
 * Plays whole assessments through scripts, as a pupil would, and then asks which calls have
 * reached the practice server. goOnUntil() gets through a test blindly by pressing whatever is
 * shown, while AnswersTest answers items on purpose and compares answer and score. The last tests
 * do the same with the program that holds assessments alone, by exchanging the player in the
 * fixture.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "assessment/quenta.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"
#include "server/assessment/ItemBank.hpp"
#include "start/BeginProgram.hpp"
#include "tests/support/ItemSolver.hpp"

namespace om {
namespace {

// Pupils who go through whole tests of the practice server, whatever its items ask.
class AssessmentTest : public ::testing::Test {
 protected:
  // A failed assertion leaves this helper only; a test that must not go on has to ask HasFailure()
  // itself.
  void play(const std::string& script) { ASSERT_TRUE(player->play(Script::read(script))) << output.str(); }
  [[nodiscard]] bool shows(const std::string& name) const {
    std::size_t at = 0;
    return Finder{player->platform().stage()}.find({name}, at).found;
  }

  // Presses what there is to press, an answer before the button that takes it, until `end` shows.
  void goOnUntil(const std::string& end) {
    // Tried in this order in each pass: first "OK" and "Skip", which close questions, then
    // answers, and last the button that takes them.
    static const char* const WAYS[] = {
        "OK", "Skip", "a", "c", "key5", "3", "type6gobutton", "odAudBtn_first", "odAudBtn", "goButtonMC"};
    for (int step = 0; !shows(end); ++step) {
      // Stops a test that goes round in circles, and prints what is on the stage at that point.
      ASSERT_LT(step, 600) << Finder{player->platform().stage()}.tree();
      // Asked anew for each name, since the click before may have changed what is shown.
      for (const char* const way : WAYS) {
        if (shows(way)) play(std::string("click ") + way + "\nwait 0.1");
      }
      play("wait 1");
    }
  }
  [[nodiscard]] bool wasRecorded(const std::string& times) {
    return player->play(Script::read("expect call mRecordQuestion times " + times));
  }

  // Declared before the player, which writes into it, so that it is destroyed after the player.
  std::ostringstream output;
  std::unique_ptr<Player> player = std::make_unique<Player>(beginProgram, output);
};

TEST_F(AssessmentTest, EveryKindOfItemCanBePassed) {
  // The server lacks pictures and some sounds here, and the pupil must still reach the end with
  // all 21 records made.
  play("signin kim kinds\nserver missing -1 .png\nserver missing 9 Aud.mp3\nawait shown okBtn\nclick okBtn");
  goOnUntil("doneButton");
  EXPECT_TRUE(wasRecorded("21")) << output.str();
}

TEST_F(AssessmentTest, ErrorsStandAboveAnItemWhichThenGoesOn) {
  play("signin sam sprint\nawait shown okBtn\nclick okBtn");
  goOnUntil("nextButton");
  play("wait 2");
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_ERROR, {.error = "2032", .text = "The line is down."});
  // The error covers the item, so the press on nextButton must not get through. With nothing
  // answered it would otherwise bring up the text "Skip".
  play("wait 1\nexpect text \"The line is down.\"\nclick nextButton\nwait 1\nexpect no text Skip");
  play("click okBtn\nwait 1\nexpect no text \"The line is down.\"\nclick b\nclick nextButton\nwait 2");
  EXPECT_TRUE(wasRecorded("1")) << output.str();
}

// One item of each sort, answered one way.
class AnswersTest : public AssessmentTest, public ::testing::WithParamInterface<std::pair<ItemSolver::Way, bool>> {};

TEST_P(AnswersTest, ReachTheServerWithTheirScores) {
  play("signin kim kinds\nawait shown okBtn\nclick okBtn\nawait shown goButtonMC\nclick goButtonMC");
  play("await text \"by pressing the play button\"\nwait 2\nclick odAudBtn_first\nawait text \"Press the green\"");
  play("click goButtonMC\nwait 1");
  // Lets time pass through the script, so hand and solver wait by the same clock as the rest of
  // the test.
  const auto run = [this](double seconds) { play("wait " + std::to_string(seconds)); };
  TestHand hand(player->platform().stage(), run);
  hand.touch = GetParam().second;
  ItemSolver solver(hand, run);
  // Read separately from the program, to know which items come in which order and what they ask.
  const ItemBank bank(PRACTICE_CONTENT);
  for (const auto& id : bank.test("kinds")->items) {
    const assessment::Item item(*bank.item(id));
    // Timed items are announced by a message with an OK button, and are not handed in with
    // nextButton.
    const bool timed = item.text("qType") == "6";
    SCOPED_TRACE(id + ", kind " + item.text("qType"));
    play(timed ? "await text \"Answer each question\"\nwait 1\nclick OK" : "await shown nextButton");
    run(2);
    const auto [answer, score] = solver.solve(item, GetParam().first);
    if (!timed) hand.press("nextButton");
    run(0.6);
    // An item left open can bring up a question first, and is recorded only once that is answered.
    if (shows("Skip")) hand.press("Skip");
    run(1);
    // These are tried out: whatever is worth something counts as right.
    std::ostringstream call;
    // The answer is quoted together with its key, as it may contain spaces. A score of 0.5 or 2 is
    // expected as 1, and 0 stays 0.
    call << "expect call mRecordQuestion questionID=" << id << " \"answer=" << answer
         << "\" score=" << (toNumber(score) > 0 ? 1 : 0) << " times 1";
    play(call.str());
    // Without this, one item gone wrong would put all the later ones out of step and bury the
    // first failure.
    if (HasFailure()) return;
  }
}

INSTANTIATE_TEST_SUITE_P(Ways, AnswersTest,
                         ::testing::Values(std::pair{ItemSolver::Way::Right, true},
                                           std::pair{ItemSolver::Way::Wrong, false},
                                           std::pair{ItemSolver::Way::Wrong, true},
                                           std::pair{ItemSolver::Way::Nothing, true}),
                         [](const auto& way) {
                           // Names must differ within a suite. Way::Wrong occurs with finger and
                           // mouse, so the name needs both parts.
                           const std::string hand = way.param.second ? "Finger" : "Mouse";
                           return hand + std::to_string(static_cast<int>(way.param.first));
                         });

TEST_F(AssessmentTest, ABenchmarkEndsWhenEnoughIsKnown) {
  for (const auto* const pupil : {"amy ladder", "luz luna"}) {
    play(std::string("start\nsignin ") + pupil + "\nawait shown okBtn\nclick okBtn");
    goOnUntil("doneButton");
    // The number of questions depends on the answers, so only the one record that closes the test
    // is counted.
    EXPECT_TRUE(player->play(Script::read("expect call mRecordQuestion testDone=1 times 1"))) << output.str();
    play("click doneButton\nawait shown goButton");
  }
}

// The program for assessments alone.
class StandAloneAssessmentTest : public AssessmentTest {
 protected:
  // Replaces the player of the base class. The new one is complete before the old one is
  // destroyed.
  StandAloneAssessmentTest() { player = std::make_unique<Player>(assessment::beginAssessment, output); }
  // Tab leads from account to name to password, and the button of the subject signs in.
  void signIn(const std::string& name, const std::string& password, const std::string& subject) {
    play("click \"Account #\"\ntype 100\nkey Tab\ntype " + name + "\nkey Tab\ntype " + password + "\nclick " + subject);
  }
};

TEST_F(StandAloneAssessmentTest, ATestFollowsItsScreener) {
  signIn("noa", "sift", "Math");
  // The first password is wrong on purpose. After OK no field is clicked: the right one is typed
  // where the cursor is expected to be.
  play("await text \"password does not match\"\nclick OK\ntype sieve\nclick Math\nawait text \"Orvanta Screener\"");
  goOnUntil("doneButton");
  // One click on a subject starts two tests, the screener with its 8 questions and then the
  // benchmark, and goOnUntil() has gone through both.
  play("expect call mStartTesting times 2\nexpect call mRecordQuestion testTypeFromClient=Screener times 8");
  play("expect call mRecordQuestion testTypeFromClient=Benchmarker testDone=1 times 1");
  play("click doneButton\nawait shown Math");
}

// Whether a test of the subject waits for them or not.
TEST_F(StandAloneAssessmentTest, EverybodyGetsTheTestThatWasAskedFor) {
  // The first pair is spelled out so that the type of the list can be deduced; the others then
  // need only braces.
  for (const auto& [name, password] : {std::pair("mia", "bricks"), {"joe", "story"}, {"sam", "sprint"}}) {
    // A std::string, because the text for the script is put together with + from literals and
    // this.
    for (const std::string subject : {"Math", "Reading"}) {
      play("start");
      signIn(name, password, subject);
      play("await text \"" + subject + " Assessment\"\nwait 1");
      goOnUntil("doneButton");
      play("click doneButton\nawait shown Math");
    }
  }
}

TEST_F(StandAloneAssessmentTest, ShowsAnAuthorWhatAnAnswerIsWorth) {
  play("click Preview\nawait text \"What is 6 × 7?\"");  // where none is named
  // Starts again to leave the first preview, then asks for an item by its number and answers it
  // rightly.
  play("start\nclick Item\ntype 5101\nclick Preview\nawait shown b\nwait 1\nclick b\nclick nextButton");
  play("await text \"Student Response: b\"\nexpect text \"Score: 1\"\nclick OK\nawait shown Preview");
}

}  // namespace
}  // namespace om
