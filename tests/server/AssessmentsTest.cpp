/*
 * Plays whole tests against the assessment code and checks the replies that a pupil's program
 * would get. The first tests send forms through the server of a Talk: Taker adds the pupil's
 * sign-in fields, keeps the last reply in item and answers what stands there. The tests of
 * OwnAssessmentsTest write their own content to a temporary folder and call Assessments directly.
 * There a new Assessments over the same Records stands for a restart of the server, so the files
 * may change in between while the answers stay.
 */
#include "server/assessment/Assessments.hpp"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <random>
#include <set>

#include "assessment/CAT/CATfactor.hpp"
#include "assessment/CAT/itemScoring.hpp"
#include "platform/Numbers.hpp"
#include "platform/network/Form.hpp"
#include "tests/server/Talk.hpp"

namespace om {
namespace {

using assessment::CATfactor;
using assessment::CATitem;
using testing::Contains;
using testing::Key;
using testing::Not;
using testing::Pair;
using Fields = Assessments::Fields;

// Takes a test as the program does, with answers by chance.
class Taker {
 public:
  Taker(Talk& talk, Fields pupil) : _talk(talk), _pupil(std::move(pupil)) {}

  Fields ask(Fields request) {
    request.insert(_pupil.begin(), _pupil.end());
    return readForm(
        _talk.server().answer({.method = "POST", .path = "/assessment/quenta_cl.php", .body = formText(request)}).body);
  }
  Fields start() {
    item = ask({{"sendRequest", "mStartTesting"}});
    return item;
  }
  // Answers the question in item and puts the reply in its place. The factor is only read here, so
  // a caller who wants currLoc to follow the answers calls addObservation first.
  Fields record(const std::string& score, bool isDone = false) {
    // A reply need not carry testEventID, and it replaces item as a whole, so the last id seen is
    // kept for later answers.
    const auto start = item.find("testEventID");
    if (start != item.end()) _event = start->second;
    item = ask({{"sendRequest", "mRecordQuestion"},
                {"testEventID", _event},
                {"questionID", item["questionID"]},
                {"isPilotItem", item["isPilotItem"]},
                {"score", score},
                {"currLoc", numberText(factor.currLocation())},
                {"testDone", isDone ? "1" : "0"}});
    return item;
  }

  CATfactor factor;
  Fields item;

 private:
  Talk& _talk;
  Fields _pupil;
  std::string _event;
};

const Fields AMY = {{"userID", "4721"}, {"username", "amy"}, {"pword", "ladder"}};
const Fields SAM = {{"userID", "4722"}, {"username", "sam"}, {"pword", "sprint"}};

// Signing in tells whether a test waits: A22 for Sam before and in the middle of a test, 0 for Amy
// after the end of one.
std::string tokenOf(Talk& talk, const std::string& username, const std::string& password) {
  return asText(member(member(talk.signIn(username, password), "assessmentToken"), "aToken"));
}

// A made-up pupil of known ability answers by the probabilities of each item, and the estimate has
// to come out near that ability. The allowed distance grows with the standard error: at 0.3 it is
// 0.75.
TEST(Assessments, ABenchmarkFindsThePupilWithoutAskingTwice) {
  for (const double ability : {-3.0, -1.5, 0.0, 1.5, 2.8}) {
    Talk talk;
    Taker amy(talk, AMY);
    std::mt19937 random(7);
    std::set<std::string> given;
    std::set<std::string> kinds;
    amy.start();
    while (!amy.item.contains("eventStatus")) {
      const CATitem item{assessment::Item(amy.item)};
      EXPECT_TRUE(given.insert(item.id).second) << item.id;
      kinds.insert(amy.item["qType"]);
      int category = 0;
      const int highest = item.addobs("1").highest;
      // The draw is used up category by category until what is left fits into one. With
      // probabilities 0.2, 0.3 and 0.5 a draw of 0.35 passes category 0, leaves 0.15 and stops at
      // category 1. The highest category ends the loop in any case, so rounding can't carry it
      // beyond.
      double chance = std::uniform_real_distribution<>()(random);
      while (category < highest && chance > item.prob(ability, category)) chance -= item.prob(ability, category++);
      const std::string score = numberText(static_cast<double>(category) / highest);
      // The factor has to know the answer before record sends its location, and before CATisdone
      // decides whether this was the last item.
      amy.factor.addObservation(item, score);
      amy.record(score, amy.factor.CATisdone());
    }
    EXPECT_EQ(amy.item["eventStatus"], "done");
    EXPECT_GE(given.size(), 12U);
    EXPECT_GE(kinds.size(), 6U);
    EXPECT_NEAR(amy.factor.currLocation(), ability, 2.5 * amy.factor.currentStandardError());
    EXPECT_EQ(tokenOf(talk, "amy", "ladder"), "0");
    EXPECT_EQ(amy.start()["eventStatus"], "completed");
  }
}

TEST(Assessments, ResumesWhereThePupilStopped) {
  Talk talk;
  Taker sam(talk, SAM);
  EXPECT_EQ(tokenOf(talk, "sam", "sprint"), "A22");
  // A test that was begun before has pastItems, even an empty one. That tells the second start
  // from the first, though nothing has been answered yet.
  EXPECT_THAT(sam.start(), Not(Contains(Key("pastItems"))));
  EXPECT_THAT(sam.start(), Contains(Pair("pastItems", "")));
  const Fields first = sam.item;
  const Fields second = sam.record("1.0");
  sam.item = first;
  EXPECT_EQ(sam.record("0.0"), second);  // sent again, as the reply was lost
  sam.record("0.0");
  const Fields resumed = sam.start();
  // The last number of an entry is its score in percent. 5101 still has the 100 of its first 1.0,
  // so the 0.0 sent again later changed nothing and added no second entry; 5102 has the 0 of its
  // own answer.
  EXPECT_EQ(resumed.at("pastItems"), "5101:0.0:0123:[0.0,0.0,0.0,0.0]:100;5102:0.0:0123:[0.0,0.0,0.0,0.0]:0");
  EXPECT_EQ(resumed.at("questionID"), "5103");
  EXPECT_EQ(tokenOf(talk, "sam", "sprint"), "A22");
}

// Right and wrong answers take turns until the factor is done. The last answer is counted too, so
// 6 means three right and three wrong; the number depends on Sam's items and on the rule in
// CATisdone.
TEST(Assessments, AShortTestEndsAsSoonAsTheAbilityIsKnown) {
  Talk talk;
  Taker sam(talk, SAM);
  sam.start();
  int items = 0;
  for (; !sam.item.contains("eventStatus"); ++items) {
    const std::string score = items % 2 == 0 ? "1.0" : "0.0";
    sam.factor.addObservation(CATitem{assessment::Item(sam.item)}, score);
    sam.record(score, sam.factor.CATisdone());
  }
  EXPECT_EQ(items, 6);
}

// The program tells the end of the screener: the eighth answer carries testDone, whatever the
// estimate. The next start then opens the benchmark as a new test, without pastItems, and its
// first item must not be one of the eight.
TEST(Assessments, AScreenerLeadsToABenchmarkWithOtherItems) {
  Talk talk;
  Taker noa(talk, {{"userID", "4725"}, {"username", "noa"}, {"pword", "sieve"}});
  EXPECT_EQ(noa.start()["testType"], "'Screener'");
  std::set<std::string> given;
  for (int i = 1; i <= 8; ++i) {
    given.insert(noa.item["questionID"]);
    noa.record("1.0", i == 8);
  }
  EXPECT_EQ(noa.item["eventStatus"], "done");
  EXPECT_EQ(noa.start()["testType"], "Benchmarker");
  EXPECT_THAT(noa.item, Not(Contains(Key("pastItems"))));
  EXPECT_FALSE(given.contains(noa.item["questionID"]));
}

// A pupil for whom no test waits may take one of each subject, and take it again.
TEST(Assessments, EverybodyHasATestOfEachSubject) {
  // Both takers are the same pupil and differ only in assessmentType. Their steps alternate to
  // show that each subject keeps its own place, and that ending one leaves the other alone.
  Talk talk;
  Fields pupil = {{"userID", "4711"}, {"username", "mia"}, {"pword", "bricks"}, {"assessmentType", "math"}};
  Taker math(talk, pupil);
  pupil["assessmentType"] = "ela";
  Taker reading(talk, pupil);
  EXPECT_EQ(math.start()["questionID"][0], '1');
  EXPECT_EQ(reading.start()["questionID"], "2001");
  const std::string second = math.record("1.0")["questionID"];
  EXPECT_EQ(reading.record("1.0")["questionID"], "2002");
  EXPECT_EQ(math.start()["questionID"], second);
  EXPECT_EQ(tokenOf(talk, "mia", "bricks"), "0");

  EXPECT_EQ(math.record("1.0", true)["eventStatus"], "done");
  EXPECT_THAT(math.start(), Not(Contains(Key("pastItems"))));
  EXPECT_EQ(reading.start()["questionID"], "2002");
}

// Content of one's own, which may be another one at the next start.
class OwnAssessmentsTest : public testing::Test {
 protected:
  void SetUp() override { std::filesystem::create_directories(folder / "assessment/items"); }
  void TearDown() override { std::filesystem::remove_all(folder); }

  // Replaces these two files; others in the folder, such as two.json, stay. Each stream is a
  // temporary that closes at the end of its statement, so the files are complete when an
  // Assessments reads them.
  void write(const std::string& items, const std::string& tests) const {
    std::ofstream(folder / "assessment/items/own.json") << items;
    std::ofstream(folder / "assessment/tests.json") << tests;
  }
  static std::string choice(const std::string& id, const std::string& right = "a") {
    return R"({"qType": "1", "aContent": "4", "questionID": ")" + id + R"(", "sCorrect": ")" + right + "\"}";
  }
  static Fields ask(Assessments& assessments, Fields request) {
    request.merge(Fields{{"userID", "7"}, {"username", "emma"}, {"pword", "tiger"}});
    return assessments.answer(request);
  }
  static std::string start(Assessments& assessments) {
    return ask(assessments, {{"sendRequest", "mStartTesting"}})["questionID"];
  }

  // The process id keeps test programs that run at the same time apart. Tests within one program
  // share the path, so TearDown has to clear it for the next.
  const std::filesystem::path folder = testing::TempDir() + "own-assessments" + std::to_string(getpid());
  const Json emma = {
      {"accountID", "100"}, {"username", "emma"}, {"password", "tiger"}, {"userID", 7}, {"fname", "Emma"}};
};

// Each test has a single item, so one answer ends it, without testDone and even without a score.
// After both have been taken the first comes round again.
TEST_F(OwnAssessmentsTest, WhatIsOpenIsGivenInTurn) {
  write("[" + choice("1") + "," + choice("2") + "]",
        R"({"one": {"open": true, "items": ["1"]}, "two": {"open": true, "items": ["2"]}})");
  const Records records("");
  Assessments assessments(folder, Json::array({emma}), records);
  for (const std::string id : {"1", "2", "1"}) {
    const Fields item = ask(assessments, {{"sendRequest", "mStartTesting"}});
    EXPECT_EQ(item.at("questionID"), id);
    ask(assessments, {{"sendRequest", "mRecordQuestion"}, {"testEventID", item.at("testEventID")}, {"questionID", id}});
  }
}

TEST_F(OwnAssessmentsTest, AnAnswerCountsWhateverTheNameOfItsItem) {
  write("[" + choice("Week 3: 11") + "," + choice("2") + "]", R"({"own": {"open": true, "items": ["own"]}})");
  const Records records("");
  Assessments assessments(folder, Json::array({emma}), records);
  const Fields item = ask(assessments, {{"sendRequest", "mStartTesting"}});
  ask(assessments, {{"sendRequest", "mRecordQuestion"},
                    {"testEventID", item.at("testEventID")},
                    {"questionID", item.at("questionID")},
                    {"score", "1.0"}});
  const Fields resumed = ask(assessments, {{"sendRequest", "mStartTesting"}});
  // Colons separate the parts of an entry, so the one in the id is left out. The answer still has
  // to be matched with its item, or the next start would ask it again.
  EXPECT_EQ(resumed.at("pastItems"), "Week 3 11::01:[0.0,0.0]:100");
  EXPECT_EQ(resumed.at("questionID"), "2");
}

TEST_F(OwnAssessmentsTest, WordsAreSpokenWhateverTheIdOfTheirItem) {
  // Spaces, an apostrophe, letters beyond ASCII and a number sign are awkward in file names, and
  // 300 letters are more than common file systems allow. Two of the ids differ in their last
  // character alone and still need names of their own.
  const std::vector<std::string> ids = {"K-12", "Ana's niños #1", "Ana's niños #2", std::string(300, 'x')};
  Json items;
  for (const auto& id : ids) items.push_back({{"questionID", id}, {"narAud", "Item " + id}});
  write(items.dump(), "{}");
  const ItemBank bank(folder);
  const AudioFiles audio({.content = PRACTICE_CONTENT, .kept = "", .effects = ""});
  for (const auto& id : ids) {
    // The bank has put a file name in the place of the words. Without its ending it must lead back
    // to exactly one text, so a name shared by two ids would show here.
    const std::string name = std::filesystem::path(bank.item(id)->at("narAud")).stem();
    EXPECT_EQ(bank.said(name), std::vector<std::string>{"Item " + id});
    EXPECT_TRUE(audio.spoken("english", name, "one")) << name;
  }
  EXPECT_EQ(bank.item("K-12")->at("narAud"), "K-12-narAud.mp3");
}

// Item 1 is open when the server stops, and then its sCorrect changes from a to c. The next start
// passes it over and asks item 2. The entry misspelt, which names neither a file nor an item here,
// doesn't hold the test up either.
TEST_F(OwnAssessmentsTest, AnItemThatIsNoLongerAskedHoldsNobodyUp) {
  const std::string tests = R"({"own": {"open": true, "items": ["own", "misspelt"]}})";
  const Records records(folder / "school.db");
  write("[" + choice("1") + "," + choice("2") + "]", tests);
  {
    // The block ends this server before the files change, while records lives on outside it.
    Assessments assessments(folder, Json::array({emma}), records);
    EXPECT_EQ(start(assessments), "1");
  }
  write("[" + choice("1", "c") + "," + choice("2") + "]", tests);
  Assessments assessments(folder, Json::array({emma}), records);
  EXPECT_EQ(start(assessments), "2");
}

// Day by day: which files can be read, and what is asked then. Each day is a start of the server.
TEST_F(OwnAssessmentsTest, ATestThatCannotBeReadWaitsWhileTheOthersGoOn) {
  struct Day {
    bool hasOne;
    bool hasTwo;
    std::vector<std::string> asked;  // and answered; "" when nothing can be
  };
  // In the second case 11 is answered on the first day. On the next own.json can't be read, and
  // the other test begins with 21; then nothing can be asked; at last both go on where they
  // stopped, with 12 and 22. An empty assigned is null and leaves the account without assessments.
  const struct {
    const char* pupil;
    Json assigned;
    std::vector<Day> days;
  } cases[] = {
      {"between two tests",
       {"one", "two"},
       {{true, true, {"11", "12"}},
        {true, false, {""}},
        {true, true, {"21"}},
        {true, false, {""}},
        {true, true, {"22"}}}},
      {"in the middle of a test",
       {"one", "two"},
       {{true, true, {"11"}}, {false, true, {"21"}}, {false, false, {""}}, {true, true, {"12", "22"}}}},
      {"whose test has two files",
       {"both"},
       {{true, true, {"11"}},
        {true, false, {"12", ""}},
        {true, true, {"21"}},
        {true, false, {""}},
        {true, true, {"22"}}}},
      {"who may take what is open",
       {},
       {{true, true, {"11"}}, {false, true, {"21", "22", "21"}}, {false, false, {""}}, {true, true, {"12", "22"}}}},
      {"whose test is misspelt for good", {}, {{false, true, {"21", "22", "21"}}, {false, true, {"22", "21"}}}},
  };
  for (const auto& [pupil, assigned, days] : cases) {
    // Each pupil begins without answers, so the database goes before Records opens it. It then
    // stays for all days of that pupil.
    std::filesystem::remove(folder / "school.db");
    const Records records(folder / "school.db");
    Json account = emma;
    if (!assigned.is_null()) account["assessments"] = assigned;
    for (const auto& [hasOne, hasTwo, asked] : days) {
      write(hasOne ? "[" + choice("11") + "," + choice("12") + "]" : "[",
            R"({"one": {"open": true, "items": ["own"]}, "two": {"open": true, "items": ["two"]},
                "both": {"items": ["own", "two"]}})");
      std::ofstream(folder / "assessment/items/two.json")
          << (hasTwo ? "[" + choice("21") + "," + choice("22") + "]" : "[");
      Assessments assessments(folder, Json::array({account}), records);
      for (const auto& id : asked) {
        Fields item = ask(assessments, {{"sendRequest", "mStartTesting"}});
        EXPECT_EQ(item["questionID"], id) << pupil;
        EXPECT_EQ(item["message"].empty(), !id.empty()) << pupil;
        ask(assessments,
            {{"sendRequest", "mRecordQuestion"}, {"testEventID", item["testEventID"]}, {"questionID", id}});
      }
    }
  }
}

TEST_F(OwnAssessmentsTest, ATestWaitsWhileItsItemsCannotBeRead) {
  const std::string tests = R"({"own": {"open": true, "items": ["own"]}})";
  const std::string items = "[" + choice("1") + "," + choice("2") + "]";
  const Records records(folder / "school.db");
  // Three days: the items, a file cut short, the same items again. The broken day must neither end
  // the test nor lose the first answer.
  for (const std::string& today : {items, std::string("["), items}) {
    write(today, tests);
    Assessments assessments(folder, Json::array({emma}), records);
    const Fields item = ask(assessments, {{"sendRequest", "mStartTesting"}});
    if (today != items) {
      EXPECT_THAT(item.at("message"), testing::HasSubstr("can't be read"));
    } else if (!item.contains("pastItems")) {
      ask(assessments,
          {{"sendRequest", "mRecordQuestion"}, {"testEventID", item.at("testEventID")}, {"questionID", "1"}});
    } else {
      EXPECT_EQ(item.at("questionID"), "2");  // the first was answered before
    }
  }
}

// The pupil has item 2 on the screen when the server starts again and can't read more.json. The
// answer must count all the same, so that the third day goes on with item 3.
TEST_F(OwnAssessmentsTest, AnAnswerCountsThoughItsItemCannotBeReadSince) {
  const std::string tests = R"({"both": {"items": ["own", "2", "3"]}})";
  const std::string more = "[" + choice("2") + "," + choice("3") + "]";
  Json account = emma;
  account["assessments"] = {"both"};
  const Records records(folder / "school.db");
  Fields answer = {{"sendRequest", "mRecordQuestion"}, {"questionID", "1"}};
  for (const std::string& today : {more, std::string("["), more}) {
    write("[" + choice("1") + "]", tests);
    std::ofstream(folder / "assessment/items/more.json") << today;
    Assessments assessments(folder, Json::array({account}), records);
    if (answer["questionID"] == "1") {
      answer["testEventID"] = ask(assessments, {{"sendRequest", "mStartTesting"}})["testEventID"];
      answer["questionID"] = ask(assessments, answer)["questionID"];
    } else if (today != more) {
      // Sent twice, as after a lost reply, the answer gets the same status. Here done closes the
      // sitting and not the test, as the third day shows.
      for (int sent = 0; sent < 2; ++sent) EXPECT_EQ(ask(assessments, answer)["eventStatus"], "done");
    } else {
      EXPECT_EQ(start(assessments), "3");
    }
  }
}

TEST(Assessments, SaysWhatIsWrong) {
  Talk talk;
  Taker amy(talk, AMY);
  // This Taker has no fields of its own, so just those in the request count. A refusal has both a
  // message and an eventStatus.
  const auto isRefused = [&](Fields request) {
    const Fields reply = Taker(talk, {}).ask(std::move(request));
    return reply.contains("message") && reply.contains("eventStatus");
  };
  EXPECT_TRUE(isRefused({{"sendRequest", "mStartTesting"}, {"userID", "4721"}, {"username", "amy"}, {"pword", "x"}}));
  EXPECT_TRUE(isRefused({{"sendRequest", "nothing"}}));
  EXPECT_TRUE(isRefused({{"sendRequest", "mGetPreviewQuestion"}, {"questionID", "4451"}, {"userID", "proof"}}));
  amy.start();
  amy.item["questionID"] = "1";
  EXPECT_THAT(amy.record("1"), Contains(Pair("eventStatus", "47")));
  EXPECT_EQ(talk.server().answer({.method = "POST", .path = "/assessment/quenta_cl.php", .body = "{}"}).status, 400);

  Taker author(talk, {{"userID", "proof"}, {"username", "proof"}, {"pword", "proof"}, {"toolgv", "galley-proof"}});
  EXPECT_EQ(author.ask({{"sendRequest", "mGetPreviewQuestion"}, {"questionID", "1301"}})["qType"], "1");
}

TEST(Assessments, ServesPicturesAndWordsInTwoLanguages) {
  Talk talk;
  const auto get = [&](const std::string& path) { return talk.server().answer({.path = "/assessment/" + path}); };
  EXPECT_EQ(get("img/pie-3-8.png").type, "image/png");
  EXPECT_EQ(get("img/ELA/bed.png").type, "image/png");
  EXPECT_EQ(get("aud/Tryitnow.mp3").type, "audio/mpeg");
  EXPECT_NE(get("aud/Tryitnow.mp3").body, get("audSpa/Tryitnow.mp3").body);
  EXPECT_EQ(get("aud/ELA/can.mp3").type, "audio/mpeg");
  EXPECT_EQ(get("aud/ELA/2001-narAud.mp3").type, "audio/mpeg");
  // Among these are a path that climbs out of the folder, a picture asked for as a sound, and the
  // bare folders.
  for (const char* const path : {"img/pie-3.png", "img/things-99999-apple.png", "img/../../accounts.json", "aud/no.mp3",
                                 "img/pie-3-8.mp3", "", "aud"})
    EXPECT_EQ(get(path).status, 404) << path;
}

}  // namespace
}  // namespace om
