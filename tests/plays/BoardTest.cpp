/*
 * Plays the stage board from sign-in to the celebration at the end, mostly in cases where
 * something is lacking: a scene that can't be drawn, rounds without questions, an empty path,
 * sounds that never arrive. Tests that need other content write it into a ServedTask, point the
 * player at its folder and begin again with "start". Others stand in for the server on the global
 * dispatcher. After every test the player must have had nothing to complain about.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/UserModel.hpp"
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
  // Acts as if the machine could not draw the scene. There must be a World on the stage already,
  // as the result of the cast is not checked, so callers first wait for something that the board
  // shows.
  void refuseScene() { std::dynamic_pointer_cast<World>(player.platform().stage().scene())->refused(); }

  // Declared before the player, which writes into it until it is destroyed.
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
  // The pupil has no block left to play, so after the message the board must go straight to its
  // closing words and not wait for a round.
  refuseScene();
  play("await text \"Mastery Rounds will be disabled\"\nkey Enter\nawait text \"completed all available Stages\"");
}

TEST_F(BoardTest, ARoundWithoutAQuestionThatCanBeAskedIsNotPlayed) {
  for (const char* const fact : {"", "1 + 2 = 3"}) {  // no question, and one without a blank
    const ServedTask content;
    // An empty text gives an empty list, the other one a list with one row: [["1 + 2 = 3"]].
    const Json facts = *fact == 0 ? Json::array() : Json::array({Json::array({fact})});
    // A count and a value make an array of 11 equal rounds, so whichever is due has the same
    // facts.
    content.replace("mastery-rounds.json", Json(11, {{"timeLimitSecs", 60}, {"taskTimeLimit", 5}, {"facts", facts}}));
    player.contentFolder = content.folder();
    play("start\nsignin max finish\nawait text \"completed all available Stages\"");
  }
}

TEST_F(BoardTest, WithoutAnyBlockThePathIsEmpty) {
  const ServedTask content;
  // An empty path: the pupil is told that every stage is finished and then comes back to the
  // sign-in.
  content.replace("board.json", Json::array());
  player.contentFolder = content.folder();
  play(
      "start\nsignin mia bricks\nawait shown goButton\nwait 2\nclick goButton\nawait text \"finished every "
      "stage\"\nkey Enter\nawait shown Username");
}

// It ends before the view has reached its boxes. Those of the next round are waited for anew.
TEST_F(BoardTest, ARoundWithNothingLeftToAskGivesWayToTheNext) {
  auto& bus = GlobalDispatcher::getInstance();
  // The last field of the task says whether it has been answered. With 1 the round has nothing
  // left to ask, with 0 it has one question.
  const auto round = [](int answered) {
    return Json{{"masteryRoundBlockID", "3"},
                {"masteryRoundTasks", {{1, 0, 1, 1, R"([[1,"+",1,"=",2]])", "[4]", "[]", answered}}}};
  };
  play("signin max finish\nawait call getMasteryRound\nwait 0.5");
  bus.dispatchEvent(DataEvent::MASTERY_IS_AVAILABLE, round(1));
  // Ends the listener below when the test is over, as the dispatcher is shared by the whole
  // program.
  Owner server;
  // Answers in the server's place, at once and within the request, with a round that can be
  // played.
  bus.addEventListener(DataEvent::IS_MASTERY_ROUND_AVAILABLE_STAGES_COMPLETE, server,
                       [&] { bus.dispatchEvent(DataEvent::MASTERY_IS_AVAILABLE_STAGES_COMPLETE, round(0)); });
  // The round that is already answered gives way when goButton is clicked after 1.8 seconds. In
  // the next one a click after 2 seconds does nothing, since the view has not arrived yet, and one
  // after 5 seconds is taken. A wait carried over from the first round would let the early click
  // through.
  play(
      "await text \"Mastery Round Activated!\"\nwait 1.8\nclick goButton\nexpect no shown goButton\n"
      "await shown goButton\nwait 2\nclick goButton\nexpect shown goButton\nwait 3\nclick goButton\nexpect no shown "
      "goButton");
}

// Two stages: the first can't be shown, and nobody stays there.
TEST_F(BoardTest, ABlockThatCannotBeShownLeadsToTheNext) {
  // No view exists for "clouds", so showing this task must end in a message with okBtn.
  const ServedTask content(
      Json{{"representation", "clouds"}, {"levelNum", 1}, {"subLevel", 1}, {"taskArray", {{"2"}}}});
  content.replace("board.json", {"Stage 1:Clouds", "Stage 2:Nothing", "Stage 3:Bars"});
  content.replace("accounts.json", Json::parse(R"([{"accountID": "100", "username": "kim", "password": "way",
      "userID": 7, "totalPoints": 9, "notice_history": {"general": 3}, "board": {"1": 3}}])"));
  player.contentFolder = content.folder();
  play("start\nsignin kim way");
  // Closing the message moves on to the next stage: from 1 to "Stage 2", and from there to "Stage
  // 3".
  for (const char* const next : {"Stage 2", "Stage 3"}) {
    play("await shown goButton\nwait 2\nclick goButton\nawait shown okBtn");
    play("key Enter\nawait text \"" + std::string(next) + "\"");
  }
}

// The last task of the last stage, and then the last two rounds.
TEST_F(BoardTest, TheLastStageAndTheRoundsAfterItAreCelebrated) {
  // 2 + 3 = 5, where word 4, the 5, is the blank that the script fills from the tray.
  const ServedTask content(Json{{"representation", "bars"},
                                {"taskType", "5"},
                                {"levelNum", 26},
                                {"subLevel", 1},
                                {"sliderType", "bars"},
                                {"sliderContents", {"1s"}},
                                {"taskArray", {{"2", "+", "3", "=", "5"}}},
                                {"displayArray", Json::array({{{"bars", {4}}}})}});
  // Eleven equal rounds; the question mark stands before the part to be typed, so the answer is 2.
  content.replace("mastery-rounds.json",
                  Json(11, {{"timeLimitSecs", 60}, {"taskTimeLimit", 5}, {"facts", {{"1 + 1 = ?2"}}}}));
  Json pupil = {{"accountID", "100"}, {"username", "kim"}, {"password", "end"}, {"userID", 7}, {"totalPoints", 49}};
  pupil["notice_history"]["general"] = 26;
  // Stages 1 to 25 get 1 and stage 26 gets 3, so one stage is left to be played.
  for (int stage = 1; stage <= 26; ++stage) pupil["board"][std::to_string(stage)] = stage < 26 ? 1 : 3;
  // Rounds 1 to 9 are done, which leaves 10 and 11 for the loop below.
  for (int level = 1; level <= 9; ++level) pupil["mrLevels"][std::to_string(level)] = "1";
  content.replace("accounts.json", Json::array({pupil}));
  player.contentFolder = content.folder();
  std::vector<int> stages;
  // Declared after stages, so the listener is gone before the vector that it fills.
  Owner ears;
  GlobalDispatcher::getInstance().addEventListener(AppEvent::SET_BADGES_STAGE_COMPLETE, ears,
                                                   [&](const int& stage) { stages.push_back(stage); });

  play(
      "start\nsignin kim end\nawait shown goButton\nwait 2\nclick goButton\nawait shown tray 5\nwait 1\n"
      "drag tray 5 to blank 1\nawait shown CheckBtn\nclick CheckBtn\nawait call setTaskScore\nwait 3\nkey Enter\n"
      "await text \"Stage 26\"");
  // The count of setMasteryRoundScores calls goes by level - 9: one after round 10, two after
  // round 11.
  for (const int level : {10, 11}) {
    play(
        "await text \"Mastery Round Activated!\"\nwait 5\nclick goButton\nwait 3\nkey 2\nawait call "
        "setMasteryRoundScores times " +
        std::to_string(level - 9) + "\nawait shown goButton\nwait 2\n");
    // Read before goButton is clicked, while the round just played is still the current one.
    EXPECT_EQ(asInt(member(UserModel::masteryRoundsStatus, "masteryRoundBlockID")), level) << "whose cube spins";
    play("click goButton");
  }
  // Told once, for the stage, and not again for the two rounds after it.
  EXPECT_EQ(stages, std::vector<int>{26});
  play("await shown AllStagesDone");
  const auto world = std::dynamic_pointer_cast<World>(player.platform().stage().scene());
  EXPECT_LT(world->eye().position().y, 0) << "the view is back at the board";
  play("await text \"completed all available Stages\"\nkey Enter\nwait 1\nclick BadgesBtn\nawait shown StudentPoints");
}

TEST_F(BoardTest, SoundsThatNeverComeAreWaitedForHalfAMinute) {
  // Waits for the sign-in page before audio is left hanging, so this concerns what is asked for
  // from then on. The board must show goButton all the same.
  play("await shown \"Account #\"\nserver hang 99 audio\nsignin mia bricks");
  play("await shown goButton\nwait 2\nclick goButton\nawait call getStudentTask");
}

}  // namespace
}  // namespace om
