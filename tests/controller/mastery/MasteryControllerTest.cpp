/*
 * Plays whole rounds against the controller, with RoundScreen as the pupil and the surroundings. A
 * test builds a round with record(), starts it with begin() and then alternates between waiting
 * for a question and typing. What the controller dispatches is collected in asked, judged, sent
 * and ends, and the expectations read those lists. Time passes only through run(), so each limit
 * can be tried from both sides. Most tests finish with expectOver(), which needs a round that has
 * ended and sent its results once.
 */
#include "controller/mastery/MasteryController.hpp"

#include <gmock/gmock.h>

#include "event/AudioEvent.hpp"
#include "tests/controller/mastery/RoundScreen.hpp"

namespace om {
namespace {

using testing::ElementsAre;

// Puts a whole result into one line to compare: block 3, mastered, with tasks 0 and 2 answered
// right gives "3 1: 0/1 2/1". Status 1 stands for mastered or right, 2 for not mastered or missed.
std::string textOf(const MasteryResults& results) {
  std::string text = results.masteryRoundBlockID + " " + std::to_string(results.masteryRoundStatus) + ":";
  for (const auto& answer : results.masteryRoundData) text += " " + answer.taskID + "/" + std::to_string(answer.status);
  return text;
}

class MasteryControllerTest : public RoundScreen {
 protected:
  // The questions that were asked, all answered right; their ids are the numbers of their boxes.
  [[nodiscard]] std::string boxes() const {
    // record() numbers its rows from 0 across the levels, so a task's id equals its box number and
    // the sent data can be foretold from the questions asked.
    std::string text;
    for (const auto& question : asked) text += " " + std::to_string(question.boxNum) + "/1";
    return text;
  }

  // Whatever comes after the end changes nothing.
  void expectOver() {
    // The counts are taken first because they differ from test to test, while ends and sent must
    // stand at exactly one. Twenty seconds of typing would show a late question, sound or second
    // result.
    const auto sounds = sound.played.size();
    const auto questions = asked.size();
    for (int i = 0; i < 20; ++i) {
      type("1");
      run(1);
    }
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(sent.size(), 1U);
    EXPECT_EQ(asked.size(), questions);
    EXPECT_EQ(sound.played.size(), sounds);
  }
};

TEST_F(MasteryControllerTest, IsMasteredByKeysAndPresses) {
  TaskModel::totalScore = 40;
  // A champion needs one right answer in each level, so three of the six questions make up the
  // round and the score rises by 3, from 40 to 43.
  begin(record({{0, 0}, {0}, {0, 0, 0}}));
  for (const bool keyboard : {true, false, true}) {
    ASSERT_TRUE(awaitQuestion());
    run(3);  // the keypad has come
    keyboard ? type(solution()) : pressOnScreen(solution());
  }
  awaitEnd();
  ASSERT_EQ(sent.size(), 1U);
  EXPECT_EQ(textOf(sent[0]), "3 1:" + boxes());
  EXPECT_THAT(judged, ElementsAre(true, true, true));
  EXPECT_EQ(TaskModel::totalScore, 43);
  EXPECT_EQ(MasteryModel::currRoundScore, 3);
  EXPECT_TRUE(MasteryModel::currLevelMastered);
  EXPECT_EQ(UserModel::masteryRoundsHistory["3"], "1");
  expectOver();
}

// Two misses turn the champion's run into practice, which still masters the round.
TEST_F(MasteryControllerTest, IsMasteredWithMistakes) {
  begin(record({{0}, {0, 0}}));
  // The second miss ends the champion's run in level 2. From then on more than three quarters of
  // its two questions must be right, which takes both, so two right answers follow. Each of the
  // five answers is sent, repeated questions included.
  for (const bool correct : {true, false, false, true, true}) ASSERT_TRUE(answer(correct));
  awaitEnd();
  EXPECT_THAT(judged, ElementsAre(true, false, false, true, true));
  ASSERT_EQ(sent.size(), 1U);
  EXPECT_EQ(sent[0].masteryRoundStatus, 1);
  EXPECT_EQ(sent[0].masteryRoundData.size(), 5U);
  expectOver();
}

TEST_F(MasteryControllerTest, EndsWhenTheTimeIsOver) {
  // Two questions of one level that were missed before rule out a champion, so the round is
  // practice from the start and ends with its 25 seconds. Questions that time out are judged as
  // misses, which is why the data sent is as long as judged.
  begin(record({{0, 0, 2, 2}, {0}}, 25));
  ASSERT_TRUE(answer(true));
  awaitEnd();  // the next questions sink unanswered
  ASSERT_EQ(sent.size(), 1U);
  EXPECT_EQ(sent[0].masteryRoundStatus, 2);
  EXPECT_EQ(sent[0].masteryRoundData.front().status, 1);
  EXPECT_EQ(sent[0].masteryRoundData.back().status, 2);
  EXPECT_EQ(sent[0].masteryRoundData.size(), judged.size());
  EXPECT_FALSE(MasteryModel::currLevelMastered);
  EXPECT_TRUE(UserModel::masteryRoundsHistory.empty());
  expectOver();
}

TEST_F(MasteryControllerTest, AChampionGoesOnAfterTheTimeUntilTheNextMiss) {
  // The limit of one second is over during the first answer already, yet two more questions come.
  // The miss in level 3 ends the round, and level 4 is not reached.
  begin(record({{0}, {0}, {0}, {0, 0}}, 1));
  for (const bool correct : {true, true, false}) ASSERT_TRUE(answer(correct));
  awaitEnd();
  ASSERT_EQ(sent.size(), 1U);
  EXPECT_EQ(textOf(sent[0]), "3 2: 0/1 1/1 2/2");
  expectOver();
}

TEST_F(MasteryControllerTest, AWrongEntryCanBeTakenBackForTwoSeconds) {
  begin(record({{0}, {0}}));
  ASSERT_TRUE(awaitQuestion());
  type(mistake());
  run(1.9);
  type("7");  // only Delete does anything now
  press(Key::Backspace);
  // By now 2.9 seconds have passed since the wrong entry. Nothing is judged, because Backspace at
  // 1.9 seconds took the entry back and stopped the wait.
  run(1);
  EXPECT_TRUE(judged.empty());
  // The first question is "0 + 9 = 9", so its single digit is the whole answer. A right entry is
  // judged within 0.4 seconds, without the two seconds that a wrong one gets.
  type(solution().substr(solution().size() - 1));
  run(0.4);
  EXPECT_THAT(judged, ElementsAre(true));

  ASSERT_TRUE(awaitQuestion());
  type(mistake());
  run(2.1);
  EXPECT_THAT(judged, ElementsAre(true, false));
}

TEST_F(MasteryControllerTest, ARightAnswerInTheLastMomentWasInTime) {
  begin(record({{0}, {0}}));
  ASSERT_TRUE(awaitQuestion());
  type(solution());
  // The entry is complete but still unjudged here. The timeout must neither turn it into a miss
  // nor add a second verdict.
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::QUESTION_TIMED_OUT);  // before it is judged
  run(3);
  EXPECT_THAT(judged, ElementsAre(true));
}

TEST_F(MasteryControllerTest, AHeardQuestionIsReadWhileASoundOfItIsMissing) {
  bool lacksSign = true;
  // The former handler is copied into the lambda. Calling http.answer from inside would call this
  // lambda itself without end.
  http.answer = [&, others = http.answer](const HttpRequest& request) {
    return lacksSign && request.url.find("plus") != std::string::npos ? HttpReply{.status = 404} : others(request);
  };
  begin(heard(record({{0}, {0}})));
  ASSERT_TRUE(awaitQuestion());
  EXPECT_NE(asked.back().wayOfKnowing, HEARD);
  lacksSign = false;
  // The sound can be had from here on, and the next question is heard again, so one failed request
  // does not silence the rest of the round.
  ASSERT_TRUE(answer(true));
  ASSERT_TRUE(awaitQuestion());
  EXPECT_EQ(asked.back().wayOfKnowing, HEARD);
}

TEST_F(MasteryControllerTest, TheTimeStandsStillWhileAHeardQuestionWaitsForItsSounds) {
  http.silent = true;
  // Two earlier misses make this practice, so the one right answer below does not master the round
  // and only the clock can end it. Its 5 seconds would be long over after the 20 seconds of
  // silence if they had counted.
  begin(heard(record({{0, 2, 2}}, 5)));
  run(20);
  EXPECT_EQ(ends, 0);
  http.silent = false;
  ASSERT_TRUE(answer(true));
  EXPECT_EQ(asked.back().wayOfKnowing, HEARD);
  awaitEnd();  // it goes on again
  EXPECT_EQ(sent.size(), 1U);
}

TEST_F(MasteryControllerTest, ARoundWithNothingLeftToAskEndsAsMastered) {
  // Four right out of five are more than three quarters, so both levels are mastered before
  // anything is asked, and the data sent is empty.
  begin(record({{1}, {1, 1, 1, 1, 2}}));
  awaitEnd();
  ASSERT_EQ(sent.size(), 1U);
  EXPECT_EQ(textOf(sent[0]), "3 1:");
  EXPECT_TRUE(asked.empty());
  expectOver();
}

TEST_F(MasteryControllerTest, WithoutAnyQuestionThereIsNoRound) {
  begin(record({}));
  run(20);
  EXPECT_TRUE(screen->children().empty());
  EXPECT_EQ(ends, 0);
  EXPECT_TRUE(sent.empty());
}

TEST_F(MasteryControllerTest, LeftInMidRoundNothingOfItGoesOn) {
  begin(record({{0}, {0}}));
  ASSERT_TRUE(awaitQuestion());
  // A wrong entry is pending when the round is left. Its verdict would come two seconds later and
  // must not.
  type(mistake());
  round.selfDestruct();
  EXPECT_TRUE(screen->children().empty());
  EXPECT_LT(timer->y(), -100);
  run(30);
  type("1");
  EXPECT_TRUE(judged.empty());
  EXPECT_TRUE(sent.empty());
  EXPECT_EQ(ends, 0);
}

// With the practice server: a pupil whose round is due masters it, hearing some of its questions, and it counts once.
TEST_F(MasteryControllerTest, TheServerGetsTheResultsOnce) {
  DataController data;
  auto& bus = GlobalDispatcher::getInstance();
  Json due;
  bus.addEventListener(DataEvent::MASTERY_IS_AVAILABLE, *this, [&](const Json& reply) { due = reply; });
  bus.addEventListener(DataEvent::ON_GET_STUDENT_SIGN_IN, *this, [&](const Json& reply) {
    UserModel::userID = asInt(member(reply, "userID"));
    UserModel::userToken = asText(member(reply, "user_token"));
    UserModel::usageID = asInt(member(reply, "usageID"));
  });
  // Returns the block that is due, read from the reply that the listener above put into due. The
  // second of running lets the request and its answer pass.
  const auto ask = [&] {
    bus.dispatchEvent(DataEvent::IS_MASTERY_ROUND_AVAILABLE);
    run(1);
    return asText(member(due, "masteryRoundBlockID"));
  };
  bus.dispatchEvent(DataEvent::GET_STUDENT_SIGN_IN, {"100", "zoe", "grids", ""});
  run(1);
  ASSERT_EQ(ask(), "5");
  int spoken = 0;
  bus.addEventListener(AudioEvent::SOUND_STARTS, *this,
                       [&](const std::string& file) { spoken += file.ends_with("whatNumber") ? 1 : 0; });

  begin(heard(due));
  while (awaitQuestion()) {
    // Leaves time for the sentence to be spoken up to its whatNumber, so that each question adds
    // one to spoken.
    run(5);
    type(solution());
    run(1);
  }
  run(5);
  EXPECT_EQ(spoken, 5);
  std::vector<Json> bodies;
  for (const auto& request : http.sent) {
    if (request.url.ends_with("/setMasteryRoundScores")) bodies.push_back(Json::parse(request.body));
  }
  ASSERT_EQ(bodies.size(), 1U);
  EXPECT_EQ(member(bodies[0], "masteryRoundBlockID"), "5");
  EXPECT_EQ(member(bodies[0], "masteryRoundStatus"), 1);
  EXPECT_EQ(member(bodies[0], "masteryRoundData").size(), 5U);
  // The first column of a row is the task's id, which must go out as text although record() and
  // the server may write it as a number.
  EXPECT_EQ(member(bodies[0], "masteryRoundData")[0][0].type(), Json::value_t::string);
  // The same request that gave block 5 before now gives -1: the server has taken the round as
  // done.
  EXPECT_EQ(ask(), "-1");
}

}  // namespace
}  // namespace om
