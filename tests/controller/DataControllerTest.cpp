/*
 * Feeds request events to a DataController, lets a prepared server answer, and compares the calls
 * sent and the log of what others would hear. Calls take their fields from the static models when
 * the event is dispatched, so a test sets those first. Replies wait in a queue and are handed out
 * when time moves on by turn() or run(). Reads may be dropped for newer calls, while writes are
 * kept and sent in order; lost calls and unusable answers are tried again, whereas a refusal by
 * the server is shown at once.
 */
#include "controller/DataController.hpp"

#include <gmock/gmock.h>

#include <deque>

#include "event/AppEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using D = DataEvent;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

constexpr const char* SERVER = "http://server/api/";
// Has no status and stands for a server that cannot be reached. The call is tried again, and the
// loss is shown with the number 2032 once the tries are used up.
const HttpReply LOST = {.failure = HttpReply::CONNECTION, .message = "No way."};

HttpReply json(const std::string& text) { return {.status = 200, .body = text}; }

// Notes what the client tells the others. The server answers with what the test has prepared, then with {"ok":1}.
class DataControllerTest : public PlatformTest, public Owner {
 public:
  DataControllerTest() {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    AppModel::apiPath = "http://server/api";
    AppModel::errorAPIPath = "http://server/errors";
    // Runs when a call is answered, not when it is sent, so replies set after a request still
    // reach it.
    http.answer = [this](const HttpRequest&) {
      if (replies.empty()) return json("{\"ok\":1}");
      HttpReply reply = replies.front();
      replies.pop_front();
      return reply;
    };
    // Notes just the end of the waiting: one "goes on" in the log is one event that hides the
    // preloader.
    bus.addEventListener(AppEvent::SHOW_PRELOADER, *this, [this](const Preloader& preloader) {
      waiting = preloader.show;
      if (!waiting) log.emplace_back("goes on");
    });
    bus.addEventListener(AppEvent::DELAY_NETCOMM, *this, [this] { log.emplace_back("delays"); });
    bus.addEventListener(AppEvent::SHOW_ERROR, *this,
                         [this](const ErrorMessage& error) { log.push_back("(" + error.error + ") " + error.text); });
    bus.addEventListener(AppEvent::CHANGE_VIEW, *this, [this](const std::string& view) { log.push_back(view); });
  }
  ~DataControllerTest() override {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
  }

  // Replies are noted only for the events a test names here. Name and data are joined without a
  // space, so data 1 gives "DataEvent.ON_GET_TASK1".
  void hear(EventName<Json> reply) {
    bus.addEventListener(reply, *this,
                         [this, reply](const Json& data) { log.push_back(std::string(reply.value) + jsonText(data)); });
  }
  // Long enough for a reply to arrive, too short for a retry.
  void turn() { platform.turn(0.001); }
  // The functions that were called, in order.
  [[nodiscard]] std::vector<std::string> called() const {
    std::vector<std::string> functions;
    for (const auto& request : http.sent) functions.push_back(request.url.substr(request.url.rfind('/') + 1));
    return functions;
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  DataController client;
  std::deque<HttpReply> replies;
  std::vector<std::string> log;
  bool waiting = false;
};

TEST_F(DataControllerTest, SendsWhatEachFunctionReads) {
  UserModel::siteID = "100";
  UserModel::userID = 7;
  UserModel::userToken = "t";
  UserModel::usageID = 8;
  UserModel::pword = "p";
  UserModel::noticeHistory = {{"general", 2}};
  TaskModel::taskID = 51;
  TaskModel::taskBlockID = 9;
  TaskModel::levelNum = 1;
  TaskModel::subLevel = 2;
  TaskModel::diffLevel = 3;
  TaskModel::tbPos = 4;
  TaskModel::score = 1;
  // Beyond the range of a signed 32-bit number, so a start time cut to that size would be noticed.
  TaskModel::taskStartTime = 3000000000;

  const std::string session = R"("userID":7,"user_token":"t","usageID":8)";
  // Pairs a request with the function's name and the exact body, order of members included. Not
  // all calls carry the whole session: getCurrentTaskBlock leaves out usageID, and getTask names
  // no user.
  const std::vector<std::pair<std::function<void()>, std::string>> cases = {
      {[&] {
         bus.dispatchEvent(D::GET_STUDENT_SIGN_IN, {"1", "u", "p", "7"});
       },
       R"(getStudentSignIn {"accountID":"1","username":"u","password":"p","ver":"7"})"},
      {[&] {
         bus.dispatchEvent(D::GET_STUDENT_SIGN_IN_SSO, {"s", "c", "7"});
       },
       R"(getExternalSignIn {"service":"s","code":"c","ver":"7"})"},
      {[&] { bus.dispatchEvent(D::GET_STUDENT_PREFS); },
       R"(getUserPrefsHeadNode {"userID":7,"accountID":"100","password":"p"})"},
      {[&] { bus.dispatchEvent(D::GET_CURRENT_TASK_BLOCK); }, R"(getCurrentTaskBlock {"userID":7,"user_token":"t"})"},
      {[&] {
         bus.dispatchEvent(D::GET_DEMO_TASK_BLOCK, {2, 5, 1, 3});
       },
       R"(getDemoTaskBlock {"taskBlockType":2,"level":5,"subLevel":1,"diffRating":3})"},
      {[&] { bus.dispatchEvent(D::GET_STUDENT_TASK); }, "getStudentTask {" + session + R"(,"taskID":51})"},
      {[&] { bus.dispatchEvent(D::GET_TASK); }, R"(getTask {"taskID":51})"},
      {[&] { bus.dispatchEvent(D::GET_CURRENT_GAME_BOARD); }, "getCurrentGameBoard {" + session + "}"},
      {[&] { bus.dispatchEvent(D::GET_DEMO_GAME_BOARD); }, "getDemoGameBoard {}"},
      {[&] { bus.dispatchEvent(D::GET_TASK_DEF_LEVELS); }, "getTaskDefLevels null"},
      {[&] { bus.dispatchEvent(D::GET_TASK_DEF_DIFF_LEVELS); }, R"(getTaskDefDiffLevels {"level":1,"sublevel":2})"},
      {[&] { bus.dispatchEvent(D::GET_TASK_ID_LIST); }, R"(getTaskIDList {"level":1,"sublevel":2,"difflevel":3})"},
      {[&] { bus.dispatchEvent(D::IS_MASTERY_ROUND_AVAILABLE); }, "getMasteryRound {" + session + "}"},
      {[&] { bus.dispatchEvent(D::GET_MASTERY_ROUND_DEF, "3"); }, R"(getMasteryRoundDef {"masteryRoundBlockID":"3"})"},
      {[&] { bus.dispatchEvent(D::SET_TASK_SCORE); },
       "setTaskScore {" + session +
           R"(,"taskID":51,"taskBlockID":9,"startTime":3000000000,"score":1,"tbPos":4,"notices":{"general":2}})"},
      {[&] { bus.dispatchEvent(D::SET_TASK_BLOCK_COMPLETE); },
       "setTaskBlockComplete {" + session + R"(,"taskBlockID":9})"},
      {[&] {
         bus.dispatchEvent(D::SET_MASTERY_ROUND_SCORES, {"3", 1, {{"70", 1}, {"71", 2}}});
       },
       "setMasteryRoundScores {" + session +
           R"(,"masteryRoundBlockID":"3","masteryRoundStatus":1,"masteryRoundData":[["70",1],["71",2]]})"}};
  for (const auto& [request, call] : cases) {
    request();
    // No time has passed: with nothing else under way the call leaves within the dispatch.
    const HttpRequest& sent = http.sent.back();
    EXPECT_EQ(sent.url + " " + sent.body, SERVER + call);
    EXPECT_EQ(sent.contentType, "application/json");
    // Lets the answer arrive, as a write still under way would hold back the next case.
    run(0.1);
  }
}

TEST_F(DataControllerTest, HandsOverTheReplyOrItsMember) {
  hear(D::ON_GET_STUDENT_TASK);
  hear(D::ON_GET_CURRENT_GAME_BOARD);
  hear(D::ON_SET_TASK_SCORE);
  // Two of the replies are unpacked to one member, taskDefinition and gameBoard, and the third is
  // handed over whole. An error of null is no refusal, and mins goes to UserModel as text.
  replies = {json(R"({"error":null,"taskDefinition":{"taskID":5}})"), json(R"({"mins":14,"gameBoard":[]})"),
             json("-1")};
  for (const auto request : {D::GET_STUDENT_TASK, D::GET_CURRENT_GAME_BOARD, D::SET_TASK_SCORE}) {
    bus.dispatchEvent(request);
    EXPECT_TRUE(waiting);
    turn();
    EXPECT_FALSE(waiting);
  }
  // The preloader goes before the reply is handed over. The other way round, it would be hidden
  // again for a call that a listener starts on hearing the reply.
  EXPECT_THAT(log, ElementsAre("goes on", R"(DataEvent.ON_GET_STUDENT_TASK{"taskID":5})", "goes on",
                               "DataEvent.ON_GET_CURRENT_GAME_BOARD[]", "goes on", "DataEvent.ON_SET_TASK_SCORE-1"));
  EXPECT_EQ(UserModel::minsThisWeek, "14");
}

TEST_F(DataControllerTest, TriesAgainBeforeItGivesUp) {
  hear(D::ON_GET_TASK);
  replies = {LOST, LOST, json(R"({"taskDefinition":1})")};
  bus.dispatchEvent(D::GET_TASK);
  run(4.2);
  EXPECT_THAT(log, ElementsAre("delays", "delays", "goes on", "DataEvent.ON_GET_TASK1"));

  log.clear();
  http.sent.clear();
  // Six of the losses use up the first request, one call and five retries. The seventh meets the
  // next request, which is delayed once and then gets the 2.
  replies = {LOST, LOST, LOST, LOST, LOST, LOST, LOST, json(R"({"taskDefinition":2})")};
  bus.dispatchEvent(D::GET_TASK);
  run(9.8);
  EXPECT_EQ(http.sent.size(), 5U);
  EXPECT_TRUE(waiting);
  run(20);
  EXPECT_EQ(http.sent.size(), 6U);
  EXPECT_THAT(log, ElementsAre("delays", "delays", "delays", "delays", "delays", "goes on", "(2032) No way."));

  log.clear();
  bus.dispatchEvent(D::GET_TASK);
  run(3);
  EXPECT_THAT(log, ElementsAre("delays", "goes on", "DataEvent.ON_GET_TASK2"));
}

TEST_F(DataControllerTest, ShowsARefusedAddressAtOnce) {
  // Unlike a lost connection this is not tried again: there is no delay, and the number shown is
  // 2048.
  replies = {{.failure = HttpReply::SECURITY, .message = "Refused."}};
  bus.dispatchEvent(D::GET_TASK);
  run(5);
  EXPECT_THAT(log, ElementsAre("goes on", "(2048) Refused."));
}

TEST_F(DataControllerTest, DropsAReadForANewerCall) {
  hear(D::ON_GET_TASK);
  hear(D::ON_GET_TASK_ID_LIST);
  bus.dispatchEvent(D::GET_TASK);  // under way
  // The call under way is given up for the second request and takes no reply, so LOST falls to the
  // second and the list to the third.
  replies = {LOST, json(R"({"taskIds":[1]})")};
  bus.dispatchEvent(D::GET_TASK);
  turn();
  bus.dispatchEvent(D::GET_TASK_ID_LIST);  // while the second waits for its retry
  run(5);
  EXPECT_THAT(called(), ElementsAre("getTask", "getTask", "getTaskIDList"));
  EXPECT_THAT(log, ElementsAre("delays", "goes on", "DataEvent.ON_GET_TASK_ID_LIST[1]"));
}

TEST_F(DataControllerTest, FinishesWhatItWritesBeforeAnythingElse) {
  hear(D::ON_SET_TASK_SCORE);
  hear(D::ON_SET_TASK_BLOCK_COMPLETE);
  hear(D::ON_GET_CURRENT_GAME_BOARD);
  replies = {LOST, LOST, json("{}"), json(R"({"error":"17","err_msg":"Block not found."})"),
             json(R"({"gameBoard":[]})")};
  TaskModel::taskID = 1;
  bus.dispatchEvent(D::SET_TASK_SCORE);
  // Changed after the dispatch: the body was made with 1, and the third try must still say so.
  TaskModel::taskID = 2;
  turn();
  bus.dispatchEvent(D::SET_TASK_BLOCK_COMPLETE);
  // This read is still waiting behind the writes when the next one replaces it, so getTask is
  // never called.
  bus.dispatchEvent(D::GET_TASK);
  bus.dispatchEvent(D::GET_CURRENT_GAME_BOARD);
  run(5);
  EXPECT_THAT(called(), ElementsAre("setTaskScore", "setTaskScore", "setTaskScore", "setTaskBlockComplete",
                                    "getCurrentGameBoard"));
  EXPECT_THAT(http.sent[2].body, HasSubstr("\"taskID\":1"));
  // ON_SET_TASK_SCORE is listened for but missing here, as newer requests came in before the score
  // was accepted.
  EXPECT_THAT(log, ElementsAre("delays", "delays", "goes on", "goes on", "(17) Block not found.", "goes on",
                               "DataEvent.ON_GET_CURRENT_GAME_BOARD[]"));
}

TEST_F(DataControllerTest, FreesTheMouseAndSaysSoWhenAReplyIsNoUse) {
  const std::string unreadable = "() The server's answer could not be read. Please try again.";
  // The first three are answers without a usable task. The last two are refusals, where an err_msg
  // is enough even if error is empty, and a number is shown just like a text.
  const std::vector<std::tuple<EventName<>, std::string, std::string>> cases = {
      {D::GET_TASK, "<html>", unreadable},
      {D::GET_TASK, "null", unreadable},
      {D::GET_TASK, "{}", unreadable},
      {D::GET_TASK, R"({"error":"","err_msg":"Not today."})", "() Not today."},
      {D::GET_TASK, R"({"error":18,"err_msg":"Task not found."})", "(18) Task not found."}};
  hear(D::ON_GET_TASK);
  for (const auto& [request, reply, shown] : cases) {
    log.clear();
    // Six copies serve the answers that are retried. A refusal uses just one, and assign throws
    // away what is left from the case before.
    replies.assign(6, json(reply));
    bus.dispatchEvent(request);
    run(11);
    std::erase(log, "delays");
    EXPECT_THAT(log, ElementsAre("goes on", shown)) << reply;
  }
}

TEST_F(DataControllerTest, NobodyIsSignedInByAnAnswerThatNamesNobody) {
  hear(D::ON_GET_STUDENT_SIGN_IN);
  // All three are valid JSON but hold no user, so they count as unreadable. With the error last in
  // the log, no sign-in event can have followed it.
  for (const auto* const reply : {R"({"ok":1})", "[]", "7"}) {
    log.clear();
    replies.assign(6, json(reply));
    bus.dispatchEvent(D::GET_STUDENT_SIGN_IN, {});
    run(11);
    EXPECT_THAT(log.back(), HasSubstr("could not be read")) << reply;
  }
}

TEST_F(DataControllerTest, KeepsWhatIsUnsentUntilTheServerIsBack) {
  hear(D::ON_SET_TASK_SCORE);
  hear(D::ON_GET_STUDENT_TASK);
  for (const auto& [fault, shown] :
       {std::pair{LOST, "(2032) No way."}, {json(""), "() The server's answer could not be read. Please try again."}}) {
    for (const auto request : {D::SET_TASK_SCORE, D::GET_STUDENT_TASK}) {
      http.sent.clear();
      log.clear();
      // Six faults end the first round. Reading the error sends the call again, the seventh fault
      // delays it, and the eighth call succeeds.
      replies.assign(7, fault);
      replies.push_back(json(R"({"taskDefinition":1})"));
      TaskModel::taskID = 1;
      bus.dispatchEvent(request);
      run(30);
      // The model has moved on to another task, yet the call sent again must repeat the first body
      // with taskID 1.
      TaskModel::taskID = 2;
      EXPECT_EQ(http.sent.size(), 6U);
      bus.dispatchEvent(AppEvent::ERROR_READ);
      run(3);
      // Nothing is unsent any more, so a second reading sends nothing.
      bus.dispatchEvent(AppEvent::ERROR_READ);  // of something else
      run(3);
      EXPECT_EQ(http.sent.size(), 8U);
      EXPECT_EQ(http.sent.back().body, http.sent.front().body);
      std::erase(log, "delays");
      EXPECT_THAT(log, ElementsAre("goes on", shown, "goes on", HasSubstr("DataEvent.ON_")));
    }
  }
}

// The server may have a fault of its own with it. Where it stays away, nothing else would get through either.
TEST_F(DataControllerTest, AWriteThatIsRefusedForEverLetsOthersBy) {
  // The status tells this from LOST: the server is there, so other calls may pass the write once
  // its first six tries have failed.
  const HttpReply broken = {.status = 500, .failure = HttpReply::CONNECTION, .message = "Fault."};
  for (const bool othersWait : {false, true}) {
    // Six refusals fall in the first round and two in later tries. With the board's call and the
    // score accepted at last, that makes 6 + 1 + 2 + 1 = 10 calls.
    int refusals = 8;
    http.sent.clear();
    http.answer = [&](const HttpRequest& request) {
      // The count goes down for setTaskScore alone, as && stops before it for other functions.
      return request.url.ends_with("setTaskScore") && refusals-- > 0 ? broken : json(R"({"gameBoard":[]})");
    };
    bus.dispatchEvent(D::SET_TASK_SCORE);
    if (othersWait) bus.dispatchEvent(D::GET_CURRENT_GAME_BOARD);
    run(11);
    if (!othersWait) bus.dispatchEvent(D::GET_CURRENT_GAME_BOARD);
    log.clear();
    hear(D::ON_SET_TASK_SCORE);
    run(1);
    EXPECT_EQ(called().size(), 7U);
    EXPECT_EQ(called().back(), "getCurrentGameBoard");
    run(300);  // two more refusals
    EXPECT_EQ(called().size(), 10U);
    EXPECT_THAT(log, ::testing::Each("goes on")) << "nobody waits for it any more";
  }
}

// After an error page has been read there is always a way on: from the task to the board, from there to the sign-in.
TEST_F(DataControllerTest, ARefusalLeadsBackFromAScreenThatCannotGoOn) {
  // The screen shown when the refusal arrives decides the way back. A refused score leaves the
  // task for the board but changes nothing on the board itself, while a refused board or task
  // block there leads to the login. The view changes before the error is shown.
  const struct {
    EventName<> request;
    const char* screen;
    std::vector<std::string> log;
  } cases[] = {{D::GET_STUDENT_TASK, "task", {"goes on", "board", "() Please sign in again."}},
               {D::SET_TASK_SCORE, "task", {"goes on", "board", "() Please sign in again."}},
               {D::SET_TASK_SCORE, "board", {"goes on", "() Please sign in again."}},
               {D::GET_CURRENT_GAME_BOARD, "board", {"goes on", "login", "() Please sign in again."}},
               {D::GET_CURRENT_TASK_BLOCK, "board", {"goes on", "login", "() Please sign in again."}},
               {D::IS_MASTERY_ROUND_AVAILABLE, "board", {"goes on", "() Please sign in again."}}};
  for (const auto& [request, screen, expected] : cases) {
    log.clear();
    AppModel::currentView = screen;
    replies = {json(R"({"error":"","err_msg":"Please sign in again."})")};
    bus.dispatchEvent(request);
    turn();
    EXPECT_EQ(log, expected) << request.value;
  }
}

TEST_F(DataControllerTest, LeavesToTheUserWhatAButtonAsksForAgain) {
  // Reading the error does not repeat this request, so the count stays at six even after eleven
  // more seconds.
  replies.assign(6, LOST);
  bus.dispatchEvent(D::GET_CURRENT_TASK_BLOCK);
  run(11);
  bus.dispatchEvent(AppEvent::ERROR_READ);
  run(11);
  EXPECT_EQ(http.sent.size(), 6U);
}

TEST_F(DataControllerTest, ForgetsWhatAScreenAskedForInVainWhenItIsLeft) {
  replies.assign(20, LOST);
  bus.dispatchEvent(D::GET_STUDENT_TASK);
  run(11);
  bus.dispatchEvent(AppEvent::ERROR_READ);
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  run(11);
  EXPECT_EQ(http.sent.size(), 7U);
  EXPECT_FALSE(waiting);
}

// Else a block would open over the sign-in.
TEST_F(DataControllerTest, WhoHasLeftGetsNoAnswers) {
  hear(D::ON_GET_CURRENT_TASK_BLOCK);
  bus.dispatchEvent(D::GET_CURRENT_TASK_BLOCK);
  // Comes before any turn, so the reply is still on its way when the pupil leaves.
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  run(1);
  EXPECT_THAT(log, Not(::testing::Contains(HasSubstr("ON_GET"))));
  EXPECT_FALSE(waiting);
}

TEST_F(DataControllerTest, SendsWhatIsUnsentWhenTheProgramIsClosed) {
  replies = {LOST};
  bus.dispatchEvent(D::SET_TASK_SCORE);
  bus.dispatchEvent(D::SET_MASTERY_ROUND_SCORES, {});
  bus.dispatchEvent(D::GET_CURRENT_GAME_BOARD);
  turn();
  // The lost score and the round waiting behind it go out at once and in their order, without a
  // pause for the retry or for an answer between them. The read is not sent.
  host.tellClosing();
  EXPECT_THAT(called(), ElementsAre("setTaskScore", "setTaskScore", "setMasteryRoundScores"));
  run(5);
  EXPECT_EQ(http.sent.size(), 3U);
}

TEST_F(DataControllerTest, ShowsThatTheResultsOfARoundWereRefused) {
  // For these results a body that is not even JSON is accepted in silence; just the refusal gets
  // shown.
  for (const auto* const reply : {"saved", R"({"ok":1})", R"({"error":"","err_msg":"Not saved."})"}) {
    replies.push_back(json(reply));
    bus.dispatchEvent(D::SET_MASTERY_ROUND_SCORES, {});
    turn();
  }
  EXPECT_THAT(log, ElementsAre("goes on", "goes on", "goes on", "() Not saved."));
}

TEST_F(DataControllerTest, TurnsStaffIntoTheDemonstrationUser) {
  hear(D::ON_GET_STUDENT_SIGN_IN);
  // The code may come as a number or as text. Either way the view changes to "demo" and the
  // sign-in reply is not handed on.
  for (const auto* const code : {"-999", "\"-999\""}) {
    UserModel::reset();
    log.clear();
    replies = {json(R"({"error":"1","err_msg":)" + std::string(code) + "}")};
    bus.dispatchEvent(D::GET_STUDENT_SIGN_IN, {});
    turn();
    EXPECT_THAT(log, ElementsAre("goes on", "demo", HasSubstr("() You are logged in as a Staff member.")));
    EXPECT_TRUE(UserModel::isDemoUser);
    EXPECT_EQ(UserModel::userID, -1);
    EXPECT_EQ(UserModel::fname, "Demonstration");
    EXPECT_EQ(UserModel::lname, "Mode");
  }
}

TEST_F(DataControllerTest, KeepsTheScoresOfTheDemonstrationToItself) {
  hear(D::ON_SET_TASK_SCORE);
  UserModel::isDemoUser = true;
  // tbPos counts from 1, so at place 1 the following task is the second entry, 12. Place 2 is the
  // last and yields -1. Both replies come within the dispatch, without a call or a turn.
  TaskModel::tasks = {{.taskID = 11}, {.taskID = 12}};
  for (const int place : {1, 2}) {
    TaskModel::tbPos = place;
    bus.dispatchEvent(D::SET_TASK_SCORE);
  }
  EXPECT_THAT(log, ElementsAre(R"(DataEvent.ON_SET_TASK_SCORE{"nextTaskID":12})", "DataEvent.ON_SET_TASK_SCORE-1"));
  EXPECT_THAT(http.sent, IsEmpty());
}

TEST_F(DataControllerTest, ReportsAnUncaughtErrorOnceForEachTask) {
  const auto fail = [&](int user, int task) {
    UserModel::userID = user;
    TaskModel::taskID = task;
    // The byte FF is not valid UTF-8, yet the report has to be JSON that can be parsed.
    bus.dispatchEvent(AppEvent::GLOBAL_ERROR_ENCOUNTERED, "broken: \xFF");
  };
  bus.dispatchEvent(D::GET_TASK);
  for (const auto& [user, task] : {std::pair{7, 1}, {7, 1}, {0, 1}, {-1, 1}, {7, 2}, {7, 1}}) fail(user, task);
  // Six errors make three reports, sent at once although getTask is still under way.
  EXPECT_THAT(called(), ElementsAre("getTask", "errors", "errors", "errors"));
  const Json report = parseJson(http.sent[1].body).value_or(Json());
  EXPECT_EQ(asInt(member(report, "taskID")), 1);
  EXPECT_EQ(asText(member(report, "version")), "7.3.35");
  EXPECT_THAT(asText(member(report, "message")), HasSubstr("broken: "));
  // The first reply goes to getTask and the losses to the reports. Those are neither retried nor
  // shown, so the log holds the end of the waiting and nothing else.
  replies = {json(R"({"taskDefinition":1})"), LOST, LOST, LOST};
  run(3);
  EXPECT_THAT(log, ElementsAre("goes on"));
}

TEST_F(DataControllerTest, WritesNoSecretsIntoItsDiagnosticLines) {
  AppModel::debugMode = true;
  // The values to be kept out all begin with "secret", so one search at the end covers the models,
  // the requests and the reply with its nested token.
  UserModel::userToken = "secret1";
  UserModel::pword = "secret2";
  testing::internal::CaptureStderr();
  replies = {json(
      R"({"userID":7,"fname":"Mia","user_token":"secret3","password":"secret4","assessmentToken":{"aToken":"secret5"}})")};
  bus.dispatchEvent(D::GET_STUDENT_SIGN_IN, {"100", "mia", "secret6", "7"});
  turn();
  bus.dispatchEvent(D::GET_STUDENT_SIGN_IN_SSO, {"school", "secret7", "7"});
  turn();
  bus.dispatchEvent(D::GET_STUDENT_PREFS);
  turn();
  bus.dispatchEvent(D::SET_TASK_SCORE);
  turn();
  AppModel::debugMode = false;
  const std::string lines = testing::internal::GetCapturedStderr();
  // These two show that lines were written at all, or the search for secrets would pass on empty
  // output.
  EXPECT_THAT(lines, HasSubstr("API call:getStudentSignIn  vars:accountID = 100"));
  EXPECT_THAT(lines, HasSubstr("Mia"));
  EXPECT_THAT(lines, Not(HasSubstr("secret")));
}

TEST_F(DataControllerTest, OpensWebPages) {
  bus.dispatchEvent(D::LAUNCH_WEB_PAGE, "https://help.example/");
  EXPECT_THAT(host.pagesOpened, ElementsAre("https://help.example/"));
}

}  // namespace
}  // namespace om
