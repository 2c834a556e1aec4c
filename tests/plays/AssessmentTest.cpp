#include <gtest/gtest.h>

#include <sstream>

#include "assessment/quenta.hpp"
#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

namespace om {
namespace {

// Pupils who go through whole tests of the practice server, whatever its items ask.
class AssessmentTest : public ::testing::Test {
 protected:
  void play(const std::string& script) { ASSERT_TRUE(player->play(Script::read(script))) << output.str(); }
  [[nodiscard]] bool shows(const std::string& name) const {
    std::size_t at = 0;
    return Finder{player->platform().stage()}.find({name}, at).found;
  }

  // Presses what there is to press, an answer before the button that takes it, until `end` shows.
  void goOnUntil(const std::string& end) {
    static const char* const WAYS[] = {
        "OK", "Skip", "a", "c", "key5", "3", "type6gobutton", "odAudBtn_first", "odAudBtn", "goButtonMC"};
    for (int step = 0; !shows(end); ++step) {
      ASSERT_LT(step, 600) << Finder{player->platform().stage()}.tree();
      for (const char* const way : WAYS) {
        if (shows(way)) play(std::string("click ") + way + "\nwait 0.1");
      }
      play("wait 1");
    }
  }
  [[nodiscard]] bool wasRecorded(const std::string& times) {
    return player->play(Script::read("expect call mRecordQuestion times " + times));
  }

  std::ostringstream output;
  std::unique_ptr<Player> player = std::make_unique<Player>(beginProgram, output);
};

TEST_F(AssessmentTest, EveryKindOfItemCanBePassed) {
  play("signin kim kinds\nserver missing 9 .png\nserver missing 9 Aud.mp3\nawait shown okBtn\nclick okBtn");
  goOnUntil("doneButton");
  EXPECT_TRUE(wasRecorded("21")) << output.str();
}

TEST_F(AssessmentTest, ABenchmarkEndsWhenEnoughIsKnown) {
  for (const auto* const pupil : {"amy ladder", "luz luna"}) {
    play(std::string("start\nsignin ") + pupil + "\nawait shown okBtn\nclick okBtn");
    goOnUntil("doneButton");
    EXPECT_TRUE(player->play(Script::read("expect call mRecordQuestion testDone=1 times 1"))) << output.str();
    play("click doneButton\nawait shown goButton");
  }
}

// The program for assessments alone.
class StandAloneAssessmentTest : public AssessmentTest {
 protected:
  StandAloneAssessmentTest() { player = std::make_unique<Player>(assessment::beginAssessment, output); }
  void signIn(const std::string& name, const std::string& password, const std::string& subject) {
    play("click \"Account #\"\ntype 100\nkey Tab\ntype " + name + "\nkey Tab\ntype " + password + "\nclick " + subject);
  }
};

TEST_F(StandAloneAssessmentTest, ATestFollowsItsScreener) {
  signIn("noa", "sieve", "Math");
  play("await text \"Orvanta Screener\"");
  goOnUntil("doneButton");
  play("expect call mStartTesting times 2\nexpect call mRecordQuestion testTypeFromClient=Screener times 8");
  play("expect call mRecordQuestion testTypeFromClient=Benchmarker testDone=1 times 1");
  play("click doneButton\nawait shown Math");
}

TEST_F(StandAloneAssessmentTest, GivesAReadingTest) {
  signIn("joe", "story", "Reading");
  play("await text \"Reading Assessment\"\nwait 1");
  goOnUntil("doneButton");
}

TEST_F(StandAloneAssessmentTest, ShowsAnAuthorWhatAnAnswerIsWorth) {
  play(
      "click Item\ntype 5101\nclick Preview\nawait shown b\nwait 1\nclick b\nclick "
      "nextButton");
  play(
      "await text \"Student Response: b\"\nexpect text \"Score: 1\"\nclick OK\nawait shown "
      "Preview");
}

}  // namespace
}  // namespace om
