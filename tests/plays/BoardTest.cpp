#include <gtest/gtest.h>

#include <sstream>

#include "event/DataEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Stage.hpp"
#include "platform/network/Json.hpp"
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
  play("signin mia bricks\nawait text \"Stage 1\"");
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
    const Json facts = *fact == 0 ? Json::array() : Json::array({Json::array({fact})});
    content.replace("mastery-rounds.json", Json(11, {{"timeLimitSecs", 60}, {"taskTimeLimit", 5}, {"facts", facts}}));
    player.contentFolder = content.folder();
    play("start\nsignin max finish\nawait text \"completed all available Stages\"");
  }
}

TEST_F(BoardTest, WithoutAnyBlockThePathIsEmpty) {
  const ServedTask content;
  content.replace("board.json", Json::array());
  player.contentFolder = content.folder();
  play(
      "start\nsignin mia bricks\nawait shown goButton\nwait 2\nclick goButton\nawait text \"finished every "
      "stage\"\nkey Enter\nawait shown "
      "goButton");
}

// It ends before the view has reached its boxes. Those of the next round are waited for anew.
TEST_F(BoardTest, ARoundWithNothingLeftToAskGivesWayToTheNext) {
  auto& bus = GlobalDispatcher::getInstance();
  const auto round = [](int answered) {
    return Json{{"masteryRoundBlockID", "3"},
                {"masteryRoundTasks", {{1, 0, 1, 1, R"([[1,"+",1,"=",2]])", "[4]", "[]", answered}}}};
  };
  play("signin max finish\nawait call getMasteryRound\nwait 0.5");
  bus.dispatchEvent(DataEvent::MASTERY_IS_AVAILABLE, round(1));
  Owner server;
  bus.addEventListener(DataEvent::IS_MASTERY_ROUND_AVAILABLE_STAGES_COMPLETE, server,
                       [&] { bus.dispatchEvent(DataEvent::MASTERY_IS_AVAILABLE_STAGES_COMPLETE, round(0)); });
  play(
      "await text \"Mastery Round Activated!\"\nwait 1.8\nclick goButton\nexpect no shown goButton\n"
      "await shown goButton\nwait 2\nclick goButton\nexpect shown goButton\nwait 3\nclick goButton\nexpect no shown "
      "goButton");
}

TEST_F(BoardTest, SoundsThatNeverComeAreWaitedForHalfAMinute) {
  play("await shown \"Account #\"\nserver hang 99 audio\nsignin mia bricks");
  play("await shown goButton\nwait 2\nclick goButton\nawait call getStudentTask");
}

}  // namespace
}  // namespace om
