/*
 * Checks that what pupils do is kept in the file of Records and found again: after the server was
 * killed, after the file was damaged or could not be written, after content or assigned tests
 * changed, and from files in older forms. Typically a Talk is opened on the file, acts as a pupil
 * and is closed, and the next one must know what was done. Only one Talk at a time can keep its
 * records in a file, so blocks and temporaries end each one before the next begins. Where requests
 * would not lead to the wanted state, tests write it with Records directly.
 */
#include "server/Records.hpp"

#include <gmock/gmock.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>

#include "platform/network/Form.hpp"
#include "server/Content.hpp"
#include "tests/server/Talk.hpp"

namespace om {
namespace {

using Fields = Assessments::Fields;

// Whose records these are. The fields have to match the account in the practice content, or a Talk
// that signs in as mia would not find what tests write under this.
const Json MIA = {{"accountID", "100"}, {"username", "mia"}, {"userID", 4711}};

class RecordsTest : public testing::Test {
 protected:
  void SetUp() override { std::filesystem::create_directory(folder); }
  void TearDown() override { std::filesystem::remove_all(folder); }

  // Has to stand before file, which is made from it.
  const std::filesystem::path folder = testing::TempDir() + "records" + std::to_string(getpid());
  const std::string file = folder / "school.db";
};

// Needs a pupil who has signed in. The block is asked for first, because a score names the block
// it belongs to. Places count from 1: place 3 is tasks[2].
Json score(Talk& talk, int place, int points) {
  const Json block = talk.callAsPupil("getCurrentTaskBlock");
  return talk.callAsPupil("setTaskScore", {{"taskBlockID", member(block, "taskBlockID")},
                                           {"tbPos", place},
                                           {"score", points},
                                           {"notices", {{"general", place}}}});
}

Json playRound(Talk& talk, int status) {
  return talk.callAsPupil("setMasteryRoundScores", {{"masteryRoundBlockID", "1"},
                                                    {"masteryRoundStatus", status},
                                                    {"masteryRoundData", Json::parse(R"([["7004",1],["7005",2]])")}});
}

Fields assess(Talk& talk, Fields request) {
  // The tests of an assessment don't use the sign-in of the talk: name and password of noa go with
  // each request. merge adds only what the request doesn't have yet.
  request.merge(Fields{{"userID", "4725"}, {"username", "noa"}, {"pword", "sieve"}});
  return readForm(talk.server().answer({.method = "POST", .path = "/quenta_cl.php", .body = formText(request)}).body);
}

// Asks for the item that is open and answers it; "1" for isLast ends the test with it. Without an
// open item at() throws. What was sent is returned, so that the caller can see which item it was
// or send the same again.
Fields answerItem(Talk& talk, const std::string& isLast) {
  const Fields item = assess(talk, {{"sendRequest", "mStartTesting"}});
  Fields answer = {{"sendRequest", "mRecordQuestion"},
                   {"testEventID", item.at("testEventID")},
                   {"questionID", item.at("questionID")},
                   {"score", "1"},
                   {"currLoc", "0.1"},
                   {"testDone", isLast}};
  assess(talk, answer);
  return answer;
}

// All that pupils are told: of the board, the block, the round and the test.
std::string known(Talk& talk) {
  Json all = talk.signIn("mia", "bricks");
  // These two belong to one sign-in; with them, no two servers would seem to know the same.
  all.erase("user_token");
  all.erase("usageID");
  for (const std::string function : {"getCurrentGameBoard", "getCurrentTaskBlock", "getMasteryRound"})
    all[function] = talk.callAsPupil(function);
  all["assessment"] = assess(talk, {{"sendRequest", "mStartTesting"}});
  return all.dump(1);
}

using RecordsDeathTest = RecordsTest;  // runs before others have begun threads

TEST_F(RecordsDeathTest, WhatWasConfirmedIsKnownAfterTheServerWasKilled) {
  // The order matters: each step builds on what the steps before have left, and a new block or
  // round is reached only by finishing the last.
  const std::vector<std::function<void(Talk&)>> session = {
      [](Talk& talk) { score(talk, 3, 2); },     [](Talk& talk) { score(talk, 4, 1); },
      [](Talk& talk) { score(talk, 8, 0); },     [](Talk& talk) { talk.finishBlock(2); },
      [](Talk& talk) { playRound(talk, 2); },    [](Talk& talk) { score(talk, 1, 2); },
      [](Talk& talk) { answerItem(talk, "0"); }, [](Talk& talk) { answerItem(talk, "0"); },
      [](Talk& talk) { talk.finishBlock(2); },   [](Talk& talk) { playRound(talk, 1); },
      [](Talk& talk) { answerItem(talk, "1"); }, [](Talk& talk) { answerItem(talk, "0"); },
  };
  Talk steady;  // is told the same, and lives on
  for (const auto& act : session) {
    // Taken before the step, so it is what all earlier steps should have left in the file.
    const std::string expected = known(steady);
    // Runs in a child process. If the file doesn't give what the steady server knows, it returns
    // instead of being killed, and EXPECT_EXIT fails. SIGKILL leaves no time for destructors, so
    // only what was written by the time of the answer can be found later.
    const auto actAndDie = [&] {
      Talk talk(file);
      if (known(talk) != expected) return;
      act(talk);
      std::raise(SIGKILL);
    };
    EXPECT_EXIT(actAndDie(), testing::KilledBySignal(SIGKILL), "");
    // Only now, so that both have done the same steps when the next round compares them.
    act(steady);
  }
  {
    // The loop compares before each step; this looks at what the last one left.
    Talk next(file);
    EXPECT_EQ(known(next), known(steady));
  }
  // The name shows that the file does hold the records, while neither password may be found in it.
  EXPECT_THAT(readFile(file), testing::AllOf(testing::HasSubstr("mia"), testing::Not(testing::HasSubstr("bricks")),
                                             testing::Not(testing::HasSubstr("sieve"))));
}

TEST_F(RecordsTest, AFileThatCannotBeReadIsPutAside) {
  {
    Talk talk(file);
    talk.signIn("leo", "cards");
    talk.finishBlock(2);
  }
  std::string newer = readFile(file);
  // In the header of an SQLite file the user version takes bytes 60 to 63, with the lowest last.
  newer[63] = 2;  // its version
  std::string torn = readFile(file);
  // The length and the header stay as they were, so the file still looks like a database and the
  // damage is found only further in.
  torn.replace(4096, 2048, 2048, 'x');
  int number = 0;
  for (const std::string& unreadable : {std::string(5000, 'x'), newer, torn}) {
    std::ofstream(file) << unreadable;
    testing::internal::CaptureStderr();
    // The first talk finds 0 points and its finished block brings 16; the second finds these 16,
    // so the new file is really in use.
    for (const int points : {0, 16}) {  // of who begins anew, and is kept from then on
      Talk talk(file);
      EXPECT_EQ(member(talk.signIn("leo", "cards"), "totalPoints"), points);
      talk.finishBlock(2);
    }
    // The number goes up with each file, so that one put aside earlier is not overwritten.
    const std::string aside = file + ".aside-" + std::to_string(++number);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("It is now " + aside));
    EXPECT_EQ(readFile(aside), unreadable);
  }
}

// As when the disk is full.
TEST_F(RecordsTest, WhatCannotBeWrittenDoesNotCount) {
  Talk talk(file);
  talk.signIn("mia", "bricks");
  // Writing beyond the limit would otherwise end the process by this signal; ignored, it just
  // makes the write fail.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  // Only the soft limit is lowered: without special rights, a hard limit could not be raised
  // again.
  const rlimit full{.rlim_cur = 1024, .rlim_max = usual.rlim_max};  // enough for what is told
  testing::internal::CaptureStderr();
  setrlimit(RLIMIT_FSIZE, &full);
  const Json refused = score(talk, 3, 2);
  const Fields noTest = assess(talk, {{"sendRequest", "mStartTesting"}});
  const Json block = talk.callAsPupil("getCurrentTaskBlock");
  // The limit holds for the whole process, so it is lifted before anything is checked or reported.
  setrlimit(RLIMIT_FSIZE, &usual);

  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("can't be kept in " + file));
  // The pupil gets no confirmation, and the task still has -1, no score: what the server tells
  // agrees with what the file holds.
  EXPECT_EQ(refused, Json());
  EXPECT_FALSE(noTest.contains("questionID"));
  EXPECT_EQ(member(member(block, "tasks")[2], "taskScore"), -1);
  for (int i = 0; i < 2; ++i) score(talk, 3, 2);
  EXPECT_EQ(member(talk.signIn("mia", "bricks"), "totalPoints"), 122);
}

TEST_F(RecordsTest, NobodyPracticesInVainWhereNothingCanBeKept) {
  // Stays open during the whole test, and so holds the file that the second talk wants.
  Talk first(file);
  // An ordinary file, so that nothing can be created below it as if it were a folder.
  std::ofstream(folder / "no-folder") << "";
  for (const std::string& taken : {file, std::string(folder / "no-folder/school.db")}) {
    testing::internal::CaptureStderr();
    Talk second(taken);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("can't be kept in " + taken));
    // mia, whose points would be lost, gets a message instead of her board, while ben may come in
    // without a record.
    EXPECT_THAT(asText(member(second.signIn("mia", "bricks"), "err_msg")), testing::HasSubstr("can't be saved"));
    EXPECT_EQ(member(second.signIn("ben", "stars"), "fname"), "Ben");  // begins anew each time
  }
  // The vain attempt of the second talk has not disturbed the one that holds the file.
  EXPECT_EQ(member(first.signIn("mia", "bricks"), "fname"), "Mia");
}

TEST_F(RecordsTest, WeeksAndDaysGoByTheCalendar) {
  struct Case {
    int daysAgo;
    int daysInARow;
  };
  // With a streak of 4: whoever was here today keeps 4, yesterday makes it 5, and after two days
  // or a week it begins again with 1.
  for (const auto& [daysAgo, daysInARow] : std::vector<Case>{{0, 4}, {1, 5}, {2, 1}, {7, 1}}) {
    const Json before = {{"lastDay", today() - daysAgo}, {"daysStreak", 4}, {"mins", 30}};
    // This Records is gone at the end of the statement, which leaves the file free for the Talk in
    // the next.
    ASSERT_TRUE(Records(file).write(MIA, "", before));
    EXPECT_EQ(member(Talk(file).signIn("mia", "bricks"), "daysStreak"), daysInARow) << daysAgo;
  }

  // The record is that of the last case, when she was last here 7 days ago with 30 minutes.
  EXPECT_EQ(member(Talk(file).signIn("mia", "bricks"), "mins"), "0");  // after a week

  // Days are counted from 1 January 1970, a Thursday, so 20451 is a Monday. Sunday, 20457, is in
  // the same week and makes 10; the two Mondays after it each begin with 5 again.
  Attendance attendance;
  // From Monday to Sunday, and two weeks more.
  for (const auto& [day, minutes] : std::vector<std::pair<int, int>>{{20451, 5}, {20457, 10}, {20458, 5}, {20465, 5}}) {
    // Comes before the minutes are added, as it sets them back when a new week has begun.
    attendance.comeOn(day);
    attendance.minutes += 5;
    EXPECT_EQ(attendance.minutes, minutes) << day;
  }
}

// Content changes between two starts.
TEST_F(RecordsTest, ABlockWithOtherTasksBeginsAnewButPointsStay) {
  // The kept tasks 1, 2 and 3 are not those of the block that is now current, so their scores must
  // not pass to other tasks. The points stand by themselves and remain.
  ASSERT_TRUE(Records(file).write(
      MIA, "", {{"totalPoints", 77}, {"board", {{"1", 1}, {"99", 3}}}, {"tasks", {1, 2, 3}}, {"scores", {2, 2, -1}}}));
  Talk talk(file);
  EXPECT_EQ(member(talk.signIn("mia", "bricks"), "totalPoints"), 77);
  EXPECT_EQ(talk.currentBlock(), "2");
  const Json block = talk.callAsPupil("getCurrentTaskBlock");
  for (const auto& task : member(block, "tasks")) EXPECT_EQ(member(task, "taskScore"), -1);
}

TEST_F(RecordsTest, WhereTheBoardOrTasksCannotBeReadOnlyAssessmentsGoOnAndNothingIsLost) {
  const auto content = folder / "content";
  const Json before = {{"board", {{"1", 1}, {"2", 3}}}};
  ASSERT_TRUE(Records(file).write(MIA, "", before));
  // Opens a new talk, as the content has to be in place before the server starts. Signing in has
  // to succeed in any case; the message is empty if the block could be given.
  const auto answer = [&] {
    Talk talk(file, content);
    EXPECT_EQ(member(talk.signIn("mia", "bricks"), "userID"), 4711);
    return asText(member(talk.callAsPupil("getCurrentTaskBlock"), "err_msg"));
  };
  // Each file comes twice, once as broken JSON and once as JSON of the wrong shape, hence a
  // multimap.
  const std::multimap<std::string, std::string> slips = {
      {"board.json", "["}, {"board.json", R"(["Stage1:Bars"])"}, {"tasks/grids.json", "{"}, {"tasks/grids.json", "[]"}};
  for (const auto& [name, text] : slips) {
    std::filesystem::copy(PRACTICE_CONTENT, content, std::filesystem::copy_options::recursive);
    std::ofstream(content / name) << text;
    EXPECT_THAT(answer(), testing::HasSubstr("can't be read")) << name << " " << text;
    // Copying onto files that exist would throw, so each slip gets a fresh copy.
    std::filesystem::remove_all(content);
  }
  // Without the option recursive, copy takes only the files directly in the folder.
  std::filesystem::copy(PRACTICE_CONTENT, content);  // without the folder of tasks
  EXPECT_THAT(answer(), testing::HasSubstr("can't be read"));
  // All the talks above signed mia in, and none of them has written over her places.
  EXPECT_EQ(Records(file).read(MIA, ""), before);

  std::filesystem::copy(PRACTICE_CONTENT "/tasks", content / "tasks");
  // macOS puts such companions beside files on foreign disks. It ends with .json but holds none,
  // and must not spoil the folder.
  std::ofstream(content / "tasks/._grids.json") << "of a Mac";
  EXPECT_EQ(answer(), "");
}

TEST_F(RecordsTest, PupilsKeepTheirPlacesWhileTheBoardIsEmpty) {
  const auto content = folder / "content";
  const Json before = {{"board", {{"1", 1}, {"2", 3}}}};
  ASSERT_TRUE(Records(file).write(MIA, "", before));
  std::filesystem::copy(PRACTICE_CONTENT, content, std::filesystem::copy_options::recursive);
  // Unlike broken JSON this can be read; it just has no stages. The places of mia must not be
  // dropped as unknown because of that.
  std::ofstream(content / "board.json") << "[]";
  EXPECT_EQ(member(Talk(file, content).signIn("mia", "bricks"), "userID"), 4711);
  EXPECT_EQ(Records(file).read(MIA, ""), before);
}

// "bars copy.json" beside "bars.json": a teacher keeps what there was before.
TEST_F(RecordsTest, CopiesBesideTheirOriginalsChangeNothing) {
  const auto content = folder / "content";
  std::filesystem::copy(PRACTICE_CONTENT, content, std::filesystem::copy_options::recursive);
  const auto told = [&] {
    Talk talk("", content);
    return known(talk);
  };
  const std::string before = told();
  for (const char* const part : {"tasks", "assessment/items"}) {
    // Listed before anything is copied: a folder that grows while it is read may show the new
    // files too, and copies would be copied.
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(content / part)) files.push_back(entry.path());
    for (const auto& each : files)
      std::filesystem::copy_file(each, content / part / (each.stem().string() + " copy.json"));
  }
  EXPECT_EQ(told(), before);
}

TEST_F(RecordsTest, FilesThatNameAccountsWithoutTheirIDAreUnderstood) {
  // Each record holds the name of its test, so that below it can be told which one was found.
  for (const std::string test : {"", "short"}) ASSERT_TRUE(Records(file).write(MIA, test, {{"of", test}}));
  sqlite3* older = nullptr;
  sqlite3_open(file.c_str(), &older);
  // Both complete the UPDATE below and give a record a name without the userID. The first picks
  // the record whose "of" is empty, which went by the name "practice", the second the one of
  // "short".
  for (const char* const name : {R"('["100","mia","practice"]' WHERE record LIKE '%""%')",
                                 R"('["100","mia","short"]' WHERE record LIKE '%"short"%')"})
    EXPECT_EQ(sqlite3_exec(older, (std::string("UPDATE records SET name = ") + name).c_str(), {}, {}, {}), SQLITE_OK);
  sqlite3_close(older);

  const Records records(file);
  for (const std::string test : {"", "short"}) EXPECT_EQ(records.read(MIA, test), Json({{"of", test}}));
  // The same account and name, but another child: what was just found for mia is not given to it.
  EXPECT_EQ(records.read({{"accountID", "100"}, {"username", "mia"}, {"userID", 2}}, ""), Json::object());
}

// In a class two children may have the same name, and a test any.
TEST_F(RecordsTest, NobodyGetsWhatIsAnothers) {
  const auto content = folder / "content";
  std::filesystem::copy(PRACTICE_CONTENT, content, std::filesystem::copy_options::recursive);
  // Two children who differ only in password and userID.
  std::ofstream(content / "accounts.json") << R"([
    {"accountID": "100", "username": "emma", "password": "tiger", "userID": 5001, "assessments": ["practice"]},
    {"accountID": "100", "username": "emma", "password": "zebra", "userID": 5002}])";
  // A test called "practice" has the very name that older files gave to the records of practice,
  // so the two could be mistaken for each other.
  std::ofstream(content / "assessment/tests.json") << R"({"practice": {"items": ["short"]}})";
  for (const int before : {0, 16}) {
    Talk talk(file, content);
    // zebra comes first and tiger last, so that the block is finished for tiger. In the second
    // round tiger has the 16 points of the first, and zebra still none.
    EXPECT_EQ(member(talk.signIn("emma", "zebra"), "totalPoints"), 0);
    EXPECT_EQ(member(talk.signIn("emma", "tiger"), "totalPoints"), before);
    talk.finishBlock(2);
    const Fields test = {
        {"sendRequest", "mStartTesting"}, {"userID", "5001"}, {"username", "emma"}, {"pword", "tiger"}};
    talk.server().answer({.method = "POST", .path = "/quenta_cl.php", .body = formText(test)});
  }
}

// Adds a copy of the content in which accounts and tests can be rewritten between two starts of
// the server. noa, the pupil of assess, is the only account once assign was called.
class ChangedTestsTest : public RecordsTest {
 protected:
  void SetUp() override {
    // First, as it creates the folder into which the content is copied.
    RecordsTest::SetUp();
    std::filesystem::copy(PRACTICE_CONTENT, content, std::filesystem::copy_options::recursive);
  }
  // Takes a JSON list as text, such as ["short", "kinds"], and replaces the whole file of
  // accounts.
  void assign(const std::string& tests) const {
    std::ofstream(content / "accounts.json")
        << R"([{"accountID": "100", "username": "noa", "password": "sieve", "userID": 4725, "assessments": )" << tests
        << "}]";
  }
  // Answers the item that comes next when these tests wait.
  [[nodiscard]] std::string next(const std::string& tests, const std::string& isLast = "0") const {
    // Before the talk begins, so that its server starts with the new list.
    assign(tests);
    Talk talk(file, content);
    return answerItem(talk, isLast).at("questionID");
  }
  void write(const std::string& tests) const { std::ofstream(content / "assessment/tests.json") << tests; }
  // Asks what is due in a new start, but answers nothing, so the same item stays open.
  [[nodiscard]] Fields begin() const {
    Talk talk(file, content);
    return assess(talk, {{"sendRequest", "mStartTesting"}});
  }

  const std::filesystem::path content = folder / "content";
};

TEST_F(ChangedTestsTest, AnswersOutlastWhateverBecomesOfTheListOfTests) {
  // The "1" ends short with its first item. From then on short is passed over, and of the list
  // only kinds is left to begin, with 1301.
  EXPECT_EQ(next(R"(["short", "kinds"])", "1"), "5101");
  assign(R"(["short"])");  // which is done
  EXPECT_EQ(begin().at("eventStatus"), "completed");
  EXPECT_EQ(next(R"(["short", "kinds"])"), "1301");
  EXPECT_EQ(next(R"(["kinds"])"), "1034");
  // kinds is interrupted by another test and leaves the list, yet goes on below with 1214, the
  // item after 1034.
  EXPECT_EQ(next(R"(["screener"])"), "1014");
  EXPECT_EQ(next(R"(["kinds", "short"])"), "1214");
}

TEST_F(ChangedTestsTest, AMisspeltNameEndsNoTest) {
  write(R"({"own": {"items": ["5101", "1034"]}})");
  EXPECT_EQ(next(R"(["own"])"), "5101");
  // "10-34" names no item. The test can't be given for as long, but the answer to 5101 has to
  // outlast this, so that 1034 comes next once the name is right again.
  write(R"({"own": {"items": ["5101", "10-34"]}})");
  EXPECT_THAT(begin().at("message"), testing::HasSubstr("can't be read"));
  write(R"({"own": {"items": ["5101", "1034"]}})");
  EXPECT_EQ(next(R"(["own"])"), "1034");
}

TEST_F(ChangedTestsTest, NoItemIsAskedTwiceInWhateverOrderTestsCome) {
  write(R"({"one": {"items": ["5101", "5102", "5103"]}, "other": {"items": ["5102", "1034"]}})");
  EXPECT_EQ(next(R"(["one", "other"])"), "5101");
  // 5102 is in both tests. Answered here as part of "other", it is passed over when "one" goes on,
  // which leaves 5103.
  EXPECT_EQ(next(R"(["other", "one"])"), "5102");
  EXPECT_EQ(next(R"(["one", "other"])"), "5103");
}

// As older servers wrote them.
Json olderEvent(int number, const std::string& test, const std::string& answered, const std::string& item,
                bool done = false) {
  // One item has been answered, with 100 percent, and "item" is the one that stood open; it is
  // empty for a test that is done.
  return {{"number", number},
          {"test", test},
          {"answered", Json::array({{{"id", answered}, {"percent", 100}, {"counts", true}}})},
          {"item", item},
          {"done", done}};
}
// Has to agree with the account that assign writes, or the older records would not be found.
const Json NOA = {{"accountID", "100"}, {"username", "noa"}, {"userID", 4725}};

// They have a record for each test that once stood first.
TEST_F(ChangedTestsTest, OlderFilesAreUnderstoodWhicheverTestStandsFirstNow) {
  // Two records tell of kinds: 9002 had 1034 open, and 9003 got as far as 1214. The later one has
  // to count, while the open item of short is still found in the first record.
  ASSERT_TRUE(Records(file).write(NOA, "short",
                                  {{"events", Json::array({olderEvent(9001, "short", "5101", "5102"),
                                                           olderEvent(9002, "kinds", "1301", "1034")})}}));
  ASSERT_TRUE(
      Records(file).write(NOA, "kinds", {{"events", Json::array({olderEvent(9003, "kinds", "1034", "1214")})}}));
  EXPECT_EQ(next(R"(["kinds"])"), "1214");
  EXPECT_EQ(next(R"(["short", "kinds"])"), "5102");
}

// They don't tell who was asked to take the test, so it is given once more, but never again.
TEST_F(ChangedTestsTest, WhatIsDoneInOlderFilesComesOnceMore) {
  // kinds stands open at 1034, and short is done.
  const Json events =
      Json::array({olderEvent(9001, "kinds", "1301", "1034"), olderEvent(9002, "short", "5101", "", true)});
  ASSERT_TRUE(Records(file).write(NOA, "tests of mathematics", {{"tests", {"short"}}, {"events", events}}));
  // short begins again with 5101 in spite of its older event, and is done at once by the "1".
  // After that it stays completed at every new start.
  EXPECT_EQ(next(R"(["short"])", "1"), "5101");
  for (int day = 0; day < 2; ++day) EXPECT_EQ(begin().at("eventStatus"), "completed");
  EXPECT_EQ(next(R"(["kinds"])"), "1034");
}

TEST_F(ChangedTestsTest, WhatIsDoneComesAgainWhenItIsAssignedOnceMore) {
  assign(R"(["short"])");
  Fields last;
  {
    Talk talk(file, content);
    last = answerItem(talk, "1");
  }
  for (int day = 0; day < 2; ++day) EXPECT_EQ(begin().at("eventStatus"), "completed");
  // A misspelt name gives no test, but it must not count as taking short off the list: when the
  // name is right again, short is still completed.
  assign(R"(["shrot"])");
  EXPECT_FALSE(begin().contains("questionID"));
  assign(R"(["short"])");
  EXPECT_EQ(begin().at("eventStatus"), "completed");
  // Now short is really off the list, and the talk below lets a server see that. Only this makes
  // the next assignment a new one.
  assign("[]");
  {
    Talk talk(file, content);
    EXPECT_EQ(assess(talk, last).at("eventStatus"), "done");  // sent again, as the first answer was lost
  }
  assign(R"(["short"])");
  // No past items: the test begins from the front and not after the earlier answer.
  EXPECT_FALSE(begin().contains("pastItems"));
}

TEST_F(ChangedTestsTest, WhatWasDoneByChoiceIsAskedForWhenItIsAssigned) {
  // With nothing assigned, a test can still be taken and finished. That must not count as done
  // when benchmark is assigned afterwards, so an item has to come.
  assign("[]");
  {
    Talk talk(file, content);
    answerItem(talk, "1");
  }
  assign(R"(["benchmark"])");
  EXPECT_TRUE(begin().contains("questionID"));
}

}  // namespace
}  // namespace om
