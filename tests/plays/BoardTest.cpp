#include <gtest/gtest.h>

#include <sstream>

#include "platform/display/Stage.hpp"
#include "platform/scene/World.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"
#include "tests/plays/ServedTask.hpp"

namespace om {
namespace {

class BoardTest : public ::testing::Test {
 protected:
  void TearDown() override { EXPECT_EQ(complaints.str(), ""); }
  void play(const std::string& lines) { EXPECT_TRUE(player.play(Script::read(lines))) << lines; }
  void refuseScene() { std::dynamic_pointer_cast<World>(player.platform().stage().scene())->refused(); }

  std::ostringstream complaints;
  Player player{beginProgram, complaints};
};

TEST_F(BoardTest, AMachineThatCannotDrawItStillGivesTheNextBlock) {
  play("signin mia bricks");
  play("await text \"Stage 1\"");
  refuseScene();
  play(
      "await text \"Mastery Rounds will be disabled\"\nwait 1\nkey Enter\nawait shown goButton\nwait 2\n"
      "click goButton\nawait call getStudentTask");
}

// Max has done all stages, so that the board itself leads on to the round that is due.
TEST_F(BoardTest, ARoundThatCannotBeSeenIsNotPlayed) {
  play("signin max finish\nawait shown minutesMsg");
  refuseScene();
  play("await text \"Mastery Rounds will be disabled\"\nkey Enter\nawait text \"completed all available Stages\"");
}

TEST_F(BoardTest, ARoundWithoutAQuestionThatCanBeAskedIsNotPlayed) {
  for (const char* const fact : {"", "1 + 2 = 3"}) {  // no question, and one without a blank
    const ServedTask content;
    const std::string rounds = content.folder() + "/mastery-rounds.json";
    std::filesystem::remove(rounds);  // only a link
    const Json facts = *fact == 0 ? Json::array() : Json::array({Json::array({fact})});
    std::ofstream(rounds) << Json(11, {{"timeLimitSecs", 60}, {"taskTimeLimit", 5}, {"facts", facts}});
    player.contentFolder = content.folder();
    play("start\nsignin max finish\nawait text \"completed all available Stages\"");
  }
}

TEST_F(BoardTest, SoundsThatNeverComeAreWaitedForHalfAMinute) {
  play("await shown \"Account #\"\nserver hang 99 audio");
  play("signin mia bricks");
  play("await shown goButton\nwait 2\nclick goButton\nawait call getStudentTask");
}

}  // namespace
}  // namespace om
