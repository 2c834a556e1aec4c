#include <gtest/gtest.h>

#include <sstream>

#include "platform/display/Stage.hpp"
#include "platform/scene/World.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

namespace om {
namespace {

class BoardTest : public ::testing::Test {
 protected:
  void TearDown() override { EXPECT_EQ(complaints.str(), ""); }
  void play(const std::string& lines) { EXPECT_TRUE(player.play(Script::read(lines))) << lines; }
  void signIn() {
    play(
        "await shown \"Account #\"\nwait 1\nclick \"Account #\"\ntype 100\nkey Tab\ntype mia\nkey Tab\ntype bricks\n"
        "key Enter");
  }

  std::ostringstream complaints;
  Player player{beginProgram, complaints};
};

TEST_F(BoardTest, AMachineThatCannotDrawItStillGivesTheNextBlock) {
  signIn();
  play("await text \"Stage 1\"");
  std::dynamic_pointer_cast<World>(player.platform().stage().scene())->refused();
  play(
      "await text \"Mastery Rounds will be disabled\"\nwait 1\nkey Enter\nawait shown goButton\nwait 2\n"
      "click goButton\nawait call getStudentTask");
}

TEST_F(BoardTest, SoundsThatNeverComeAreWaitedForHalfAMinute) {
  play("await shown \"Account #\"\nserver hang 99 audio");
  signIn();
  play("await shown goButton\nwait 2\nclick goButton\nawait call getStudentTask");
}

}  // namespace
}  // namespace om
