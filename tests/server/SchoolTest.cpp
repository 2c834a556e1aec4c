/*
 * Drives the practice server in-process through Talk and checks the JSON it answers, from sign-in
 * through task blocks to mastery rounds, the task browser, the teacher pages and the log. Each
 * test makes its own Talk, and with it a server whose pupils start from the practice content. A
 * pupil's call needs a sign-in first, because signIn keeps the userID and user_token that
 * callAsPupil adds to each body. Many checks then read the server's state back with a second call
 * or a new sign-in, so they test what was kept and not just what was answered.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "tests/server/Talk.hpp"

namespace om {
namespace {

using testing::ElementsAre;

TEST(School, LetsInOnlyWhoKnowsThePassword) {
  Talk talk;
  // Whole dumps are compared here, so the reply to a wrong password can hold nothing beyond these
  // two keys, and the empty name below gets the very same answer.
  EXPECT_EQ(talk.signIn("mia", "cards").dump(), R"({"error":"","err_msg":"That password does not match."})");
  EXPECT_EQ(talk.signIn("", "").dump(), R"({"error":"","err_msg":"That password does not match."})");
  // The refused replies held no userID and no user_token, so Talk has nothing valid to send along
  // and the server asks for a sign-in.
  EXPECT_EQ(asText(member(talk.callAsPupil("getCurrentTaskBlock"), "err_msg")), "Please sign in again.");

  const Json reply = talk.signIn("Mia", "bricks");  // as a tablet writes it
  EXPECT_EQ(member(reply, "fname"), "Mia");
  // A null from member shows that the reply doesn't give the password back.
  EXPECT_EQ(member(reply, "password"), Json());
  EXPECT_EQ(member(member(reply, "userPrefs"), "s26"), "1");
  EXPECT_EQ(member(talk.callAsPupil("getCurrentTaskBlock"), "taskBlockType"), 2);

  // The right password of a teacher still gives no pupil session: the answer is an error, but with
  // a code of its own instead of the text for a wrong password.
  EXPECT_EQ(talk.signIn("teacher", "chalk").dump(), R"({"error":"1","err_msg":"-999"})");
}

// A name matches exactly if it can, and otherwise with the case of its first letter ignored, since
// a tablet may write a capital there. The password takes part in the choice, so two pupils can
// share a name.
TEST(School, NamesAreKnownAsATabletWritesThem) {
  // The process id keeps test runs at the same time out of each other's folder.
  const std::filesystem::path folder = testing::TempDir() + "names" + std::to_string(getpid());
  std::filesystem::create_directory(folder);
  std::ofstream(folder / "accounts.json") << R"([
    {"accountID": "100", "username": "Anna", "password": "3b", "userID": 1, "fname": "Anna"},
    {"accountID": "100", "username": "anna", "password": "3b", "userID": 2, "fname": "Anna"},
    {"accountID": "100", "username": "óscar", "password": "3b", "userID": 3, "fname": "Óscar"},
    {"accountID": "100", "username": "Łucja", "password": "3b", "userID": 4, "fname": "Łucja"},
    {"accountID": "100", "username": "anna", "password": "4a", "userID": 5, "fname": "Anna"},
    {"accountID": "100", "username": "Tom", "password": "3b", "userID": 6},
    {"accountID": "100", "username": "tom", "password": "3b", "userID": 7},
    {"accountID": "100", "username": "ışıl", "password": "3b", "userID": 8}])";
  // The accounts have to be read while the server is built, because the folder is gone before the
  // first sign-in.
  Talk talk("", folder);
  std::filesystem::remove_all(folder);
  // "Anna" and "anna" each find their exact entry, 1 and 2. "tom " loses its trailing space and
  // then finds 7, not the "Tom" of 6. "Óscar" finds "óscar", but "Oscar" gets 0, the value asInt
  // gives for a missing userID, because an accent is a different letter. "Işıl" must find the name
  // stored with a dotless small i.
  const std::map<std::string, int> pupils = {{"Anna", 1},   {"anna", 2}, {"Óscar", 3}, {"Oscar", 0},
                                             {"łucja ", 4}, {"tom ", 7}, {"Işıl", 8}};
  for (const auto& [name, userID] : pupils) EXPECT_EQ(asInt(member(talk.signIn(name, "3b"), "userID")), userID) << name;
  // With 3b this name gave 1. With 4a the only entry is "anna", so the exact match under another
  // password must not get in the way.
  EXPECT_EQ(member(talk.signIn("Anna", "4a"), "userID"), 5);
}

// A pupil needs a userID that is above zero and fits. ben has none, cem's 9876543210 is beyond a
// 32-bit int, and eva's is 0. dan's number written as text is accepted, and head is staff and
// needs none.
TEST(School, TellsAtTheStartWhoHasNoNumberToPlayWith) {
  const std::filesystem::path folder = testing::TempDir() + "numbers" + std::to_string(getpid());
  std::filesystem::create_directory(folder);
  std::ofstream(folder / "accounts.json") << R"([
    {"username": "ann", "userID": 123456789}, {"username": "ben"}, {"username": "cem", "userID": 9876543210},
    {"username": "dan", "userID": "5001"}, {"username": "eva", "userID": 0}, {"username": "head", "staff": true}])";
  // Capturing has to begin before Talk is made, since the warning is written while the server
  // starts.
  testing::internal::CaptureStderr();
  const Talk talk("", folder);
  // The line break in the expected text proves that the list ends with eva, and the words before
  // ben prove that ann is not in it.
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("can't play: ben, cem, eva\n"));
  std::filesystem::remove_all(folder);
}

TEST(School, RemembersScoresAndGoesOnWithTheNextTask) {
  Talk talk;
  talk.signIn("mia", "bricks");
  const Json block = talk.callAsPupil("getCurrentTaskBlock");
  // Places count from 1, while the array of tasks counts from 0. The block's id is taken once, so
  // each call names the same block however far the pupil has come.
  const auto send = [&](int place, int score) {
    return talk.callAsPupil("setTaskScore",
                            {{"taskBlockID", member(block, "taskBlockID")}, {"tbPos", place}, {"score", score}});
  };
  // Fetches the block anew each time, so it shows what the server remembers. A score of -1 marks a
  // task that is still open.
  const auto scores = [&] {
    std::vector<int> all;
    const Json now = talk.callAsPupil("getCurrentTaskBlock");
    for (const auto& task : member(now, "tasks")) all.push_back(asInt(member(task, "taskScore")));
    return all;
  };
  EXPECT_THAT(scores(), ElementsAre(2, 1, -1, -1, -1, -1, -1, -1));
  // Place 3 is tasks[2], so the task that follows it is tasks[3].
  EXPECT_EQ(member(send(3, 1), "nextTaskID"), member(member(block, "tasks")[3], "taskID"));
  send(3, 1);  // sent again when the first answer was lost
  EXPECT_THAT(scores(), ElementsAre(2, 1, 1, -1, -1, -1, -1, -1));
  // Place 3 was sent twice before this sign-in, so a repeated score that was added again would
  // show in the total.
  EXPECT_EQ(member(talk.signIn("mia", "bricks"), "totalPoints"), 121);
  // After the eighth and last place there is no next task, and the whole reply is the bare number
  // -1 instead of an object.
  EXPECT_EQ(send(8, 2), -1);
  EXPECT_EQ(member(send(9, 2), "err_msg"), "Block not found.");
}

// Walks leo through the branches of the course: block 1 done with score 1 leads to 1.1, while
// block 2 done with score 2 leads straight to 3. The repetition 1.2.1 comes back after a 0 and is
// left only after a 2.
TEST(School, MovesThePupilOnAfterEachBlock) {
  Talk talk;
  talk.signIn("leo", "cards");
  struct Step {
    std::string block;
    int score;
  };
  // A missed placement leads through the skills, a missed skill through its repetition.
  for (const auto& [block, score] :
       std::vector<Step>{{"1", 1}, {"1.1", 2}, {"1.2", 1}, {"1.2.1", 0}, {"1.2.1", 2}, {"2", 2}, {"3", 2}}) {
    // The block is checked before it is finished, so each row also proves where the score of the
    // row above has led.
    EXPECT_EQ(talk.currentBlock(), block);
    talk.finishBlock(score);
  }
  const Json board = member(talk.callAsPupil("getCurrentGameBoard"), "gameBoard");
  std::vector<int> statuses;
  for (std::size_t i = 0; i < 6; ++i) statuses.push_back(asInt(member(board[i], "userStatus")));
  EXPECT_THAT(statuses, ElementsAre(2, 1, 0, 2, 1, 1));

  while (talk.currentBlock() != "none") talk.finishBlock(2);
  // The loop above ends when no item of the board is current any more, and asking for a block then
  // gives this message instead of tasks.
  EXPECT_EQ(asText(member(talk.callAsPupil("getCurrentTaskBlock"), "err_msg")),
            "You have finished every stage. Well done!");
}

// A round becomes due when a block is finished. Status 2 hands it in as not passed, so it returns
// after the next block, and status 1 passes it, so the next number follows.
TEST(School, OffersAMasteryRoundAfterABlockUntilAllAreMastered) {
  Talk talk;
  talk.signIn("leo", "cards");
  // No round due is the number -1, while a round that is due has its number as text, such as "1".
  EXPECT_EQ(member(talk.callAsPupil("getMasteryRound"), "masteryRoundBlockID"), -1);
  talk.finishBlock(2);
  Json round = talk.callAsPupil("getMasteryRound");
  EXPECT_EQ(member(round, "masteryRoundBlockID"), "1");
  EXPECT_EQ(member(round, "masteryRoundTasks")[3].dump(),
            R"([7004,0,1,1,"[[\"1\",\"+\",\"1\",\"=\",\"2\"]]","[2]","[]",0])");

  // Not passed: the same round comes back with its answers. They count once each time, also when they come twice.
  for (int time = 0; time < 2; ++time) {
    // The points are read anew in each pass, because the finishBlock at the end of the pass before
    // may have added some.
    const int points = asInt(member(talk.signIn("leo", "cards"), "totalPoints"));
    for (int i = 0; i < 2; ++i) {
      talk.callAsPupil("setMasteryRoundScores", {{"masteryRoundBlockID", "1"},
                                                 {"masteryRoundStatus", 2},
                                                 {"masteryRoundData", Json::parse(R"([["7004",1],["7005",2]])")}});
    }
    // Of the two answers only 7004 with its 1 earns a point, as 7005 was sent with a 2. The second
    // sending adds nothing, so the sum grows by one and not by two or four.
    EXPECT_EQ(member(talk.signIn("leo", "cards"), "totalPoints"), points + 1);
    // Handing in a round takes it off the list until another block is finished, even when it was
    // not passed.
    EXPECT_EQ(member(talk.callAsPupil("getMasteryRound"), "masteryRoundBlockID"), -1);
    talk.finishBlock(2);
    EXPECT_EQ(member(talk.callAsPupil("getMasteryRound"), "masteryRoundBlockID"), "1");
  }
  for (int number = 1; number <= 11; ++number) {
    talk.finishBlock(2);
    round = talk.callAsPupil("getMasteryRound");
    EXPECT_EQ(member(round, "masteryRoundBlockID"), std::to_string(number));
    if (number == 1) {
      // The last field of a task was 0 before any answer and now holds a 2, so the earlier answers
      // travel with the round.
      EXPECT_EQ(member(round, "masteryRoundTasks")[4][7], 2);
    }
    talk.callAsPupil("setMasteryRoundScores",
                     {{"masteryRoundBlockID", std::to_string(number)}, {"masteryRoundStatus", 1}});
  }
  EXPECT_EQ(member(talk.callAsPupil("getMasteryRound"), "allMasteryRoundsCompleted"), 1);
}

// Rounds 1 to 6 are passed in advance, so only round 7 can come next. It is held back after stages
// 1 to 6 and offered once stage 7 is finished, so a round waits for its own stage.
TEST(School, AsksForProductsOnceTheyAreLearnt) {
  Talk talk;
  talk.signIn("leo", "cards");
  for (int number = 1; number <= 6; ++number)
    talk.callAsPupil("setMasteryRoundScores",
                     {{"masteryRoundBlockID", std::to_string(number)}, {"masteryRoundStatus", 1}});
  for (int stage = 1; stage <= 7; ++stage) {
    talk.finishBlock(2);
    // asText makes the number -1 and the text "7" comparable as strings.
    EXPECT_EQ(asText(member(talk.callAsPupil("getMasteryRound"), "masteryRoundBlockID")), stage < 7 ? "-1" : "7");
  }
}

// The window was closed while the points were shown, or the pupil left by the top bar.
TEST(School, ASolvedBlockIsOverWhetherThePupilSaysSoOrNot) {
  for (const bool closed : {true, false}) {
    Talk talk;
    talk.signIn("ben", "stars");
    const Json id = member(talk.callAsPupil("getCurrentTaskBlock"), "taskBlockID");
    // Scoring the last place is enough to end the block. No setTaskBlockComplete has been sent yet
    // when the next checks run.
    talk.callAsPupil("setTaskScore", {{"taskBlockID", id}, {"tbPos", 8}, {"score", 2}});
    if (closed) {
      const Json reply = talk.signIn("ben", "stars");
      EXPECT_EQ(member(reply, "totalPoints"), 48);
      // The board inside the sign-in reply must already show stage 3 as current, which is status
      // 3.
      EXPECT_NE(member(reply, "gameBoard").dump().find(R"("Stage 3:Tens and ones","tbType":1,"userStatus":3)"),
                std::string::npos);
    }
    EXPECT_EQ(talk.currentBlock(), "3");
    // The late message names the block that is already over. It is answered with ok, but must not
    // finish block 3 as well, which the next line checks.
    EXPECT_EQ(member(talk.callAsPupil("setTaskBlockComplete", {{"taskBlockID", id}}), "ok"), 1);
    EXPECT_EQ(talk.currentBlock(), "3");
    EXPECT_EQ(member(talk.callAsPupil("getMasteryRound"), "masteryRoundBlockID"), "1");
  }
}

// There is no block any more after which a round could become due.
TEST(School, WhoHasDoneAllStagesGetsOneRoundAfterTheOther) {
  Talk talk;
  const int points = asInt(member(talk.signIn("max", "finish"), "totalPoints"));
  // Two rounds are not passed and the third is. The score sent is 3 minus the status, so the
  // answers are 1, 1 and 2, and only a 1 earns a point.
  for (const int status : {2, 2, 1}) {
    const Json round = talk.callAsPupil("getMasteryRound");
    EXPECT_EQ(member(round, "masteryRoundBlockID"), "11");
    for (int i = 0; i < 2; ++i) {
      // The inner pair is built with Json::array, because a braced list of a text and a value
      // would be read as an object with one key.
      talk.callAsPupil("setMasteryRoundScores",
                       {{"masteryRoundBlockID", "11"},
                        {"masteryRoundStatus", status},
                        {"masteryRoundData", Json::array({Json::array({"8001", 3 - status})})}});
    }
  }
  EXPECT_EQ(member(talk.callAsPupil("getMasteryRound"), "allMasteryRoundsCompleted"), 1);
  EXPECT_EQ(member(talk.signIn("max", "finish"), "totalPoints"), points + 2);  // right in two rounds, told twice each
}

// Only place 2 has a score when the block is closed. The open tasks are not held against the
// pupil: leo goes on to 2, not to 1.1 as after a missed placement.
TEST(School, ATaskThatCouldNotBeShownCostsThePupilNothing) {
  Talk talk;
  talk.signIn("leo", "cards");
  const Json block = talk.callAsPupil("getCurrentTaskBlock");
  const Json id = member(block, "taskBlockID");
  talk.callAsPupil("setTaskScore", {{"taskBlockID", id}, {"tbPos", 2}, {"score", 2}});
  talk.callAsPupil("setTaskBlockComplete", {{"taskBlockID", id}});
  EXPECT_EQ(talk.currentBlock(), "2");
}

// Every block can be played: the demonstration finds it, it has eight tasks, and each has a definition of its stage.
TEST(School, ServesEveryBlockOfTheBoard) {
  Talk talk;
  const Course course(PRACTICE_CONTENT);
  ASSERT_GT(course.board().size(), 26U);
  for (const auto& block : course.board()) {
    // A block without a skill or focus has a 0 there, and the call counts both from 1, so std::max
    // lifts the 0 to 1.
    const Json reply = talk.call("getDemoTaskBlock", {{"taskBlockType", block.type()},
                                                      {"level", block.stage},
                                                      {"subLevel", std::max(block.skill, 1)},
                                                      {"diffRating", std::max(block.focus, 1)}});
    EXPECT_EQ(member(reply, "tasks").size(), 8U) << block.label;
    for (const auto& task : member(reply, "tasks")) {
      const Json definition = member(talk.call("getTask", {{"taskID", member(task, "taskID")}}), "taskDefinition");
      EXPECT_EQ(member(definition, "levelNum"), block.stage) << task;
      // The taskArray is JSON kept as text inside the definition, so it needs a second parse, and
      // a broken one would not show in the reply itself.
      EXPECT_TRUE(parseJson(asText(member(definition, "taskArray")))) << task;
    }
  }
}

// Groups and shares are met in cards, in bars and on the line, within one block.
TEST(School, MixesTheKindsOfTasksOfGroupsAndShares) {
  Talk talk;
  for (int stage = 7; stage <= 12; ++stage) {
    const Json block = talk.call("getDemoTaskBlock", {{"taskBlockType", 1}, {"level", stage}});
    // The set drops repeats, so its size is the number of different kinds among the tasks of one
    // block.
    std::set<std::string> kinds;
    for (const auto& task : member(block, "tasks")) {
      const Json definition = member(talk.call("getTask", {{"taskID", member(task, "taskID")}}), "taskDefinition");
      kinds.insert(asText(member(definition, "representation")));
    }
    EXPECT_GE(kinds.size(), 2U) << stage;
  }
}

TEST(School, ListsTheTasksForTheBrowserOfTasks) {
  Talk talk;
  // The body is a JSON null here, so this function has to answer without any parameters.
  EXPECT_EQ(member(talk.call("getTaskDefLevels", Json()), "arrLevels")[1].dump(),
            R"([1,2,"Adding and taking away bars"])");
  EXPECT_EQ(member(talk.call("getTaskDefDiffLevels", {{"level", 1}, {"sublevel", 1}}), "diffLevels").dump(), "[1,2]");
  const Json list = talk.call("getTaskIDList", {{"level", 1}, {"sublevel", 1}, {"difflevel", 1}});
  // More tasks may be added to this level without breaking the test; only these four must be
  // there.
  EXPECT_THAT(asInts(member(list, "taskIds")), testing::IsSupersetOf({5101, 5103, 5122, 5123}));
  EXPECT_EQ(member(talk.call("getTask", {{"taskID", 5101}}), "taskDefinition")["sliderContents"], R"(["1s","x0"])");
  EXPECT_EQ(member(talk.call("getTask", {{"taskID", 1}}), "err_msg"), "Task not found.");
}

TEST(PracticeServer, HasAnOverviewOfEachStageForTeachers) {
  Talk talk;
  const auto page = [&](int stage) {
    return talk.server().answer({.path = "/extras/v7/OMTeacherOverviewStage" + std::to_string(stage) + ".pdf"});
  };
  for (int stage = 1; stage <= 26; ++stage) {
    const auto reply = page(stage);
    EXPECT_EQ(reply.type, "application/pdf");
    EXPECT_THAT(reply.body, testing::HasSubstr("(" + std::to_string(stage) + ".1: ")) << stage;
    // Readers begin at the end, which tells where the list of places stands.
    const std::size_t list = std::stoul(reply.body.substr(reply.body.rfind("startxref") + 10));
    EXPECT_EQ(reply.body.substr(list, 4), "xref");
  }
  // The division sign is the single byte F7, as in Latin-1, not the two bytes of UTF-8. The space
  // after it also ends the hex escape.
  EXPECT_THAT(page(12).body, testing::HasSubstr("(12 \xF7 3 = 4)"));
  EXPECT_THAT(page(25).body, testing::HasSubstr("(0.3 + 0.4 = 0.7)"));
  EXPECT_EQ(page(27).status, 404);
}

TEST(PracticeServer, LogsCallsWithoutSecrets) {
  Talk talk;
  std::string log;
  // The log is hooked up before the sign-in, as that is the call that carries the password.
  talk.server().log = [&](const std::string& line) { log += line + "\n"; };
  talk.signIn("mia", "bricks");
  talk.callAsPupil("getStudentTask", {{"taskID", 5101}});
  EXPECT_THAT(log,
              testing::AllOf(testing::HasSubstr(R"("username":"mia")"), testing::HasSubstr(R"("taskID":5101)"),
                             testing::HasSubstr(R"("user_token":"...")"), testing::Not(testing::HasSubstr("bricks"))));
}

}  // namespace
}  // namespace om
