/*
 * Turns request events into calls of server functions and their replies into events, so that the
 * rest of the program never speaks to the server directly. hearRequests() binds each request to a
 * function and to the builder of its record; call() logs and sends it, read() decides whether the
 * text is a usable reply, and onReply() deals with errors before it passes the data on. A refusal
 * may change the view as well as show a message. Scores of the demonstration are answered here
 * without a call.
 */
#include "controller/DataController.hpp"

#include <algorithm>

#include "controller/ServerLog.hpp"
#include "controller/ServerRecords.hpp"
#include "event/AppEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Platform.hpp"

namespace om {
namespace {

constexpr int STAFF = -999;
constexpr bool NEEDED = true;
constexpr const char* USER = "userID";
constexpr const char* STAFF_NOTICE =
    "You are logged in as a Staff member. Use the 'demonstration mode' to try any section of the Orvanta Math program.";

}  // namespace

DataController::DataController() {
  hearRequests();
  _dispatcher.addEventListener(DataEvent::LAUNCH_WEB_PAGE, *this, &DataController::onLaunchWebPage);
  _dispatcher.addEventListener(AppEvent::GLOBAL_ERROR_ENCOUNTERED, *this,
                               [this](const std::string& message) { _errorReports.report(message); });
}

// Each request with the server's function, the event that brings the reply (or the one member of it that is named),
// and the record that is sent.
void DataController::hearRequests() {
  using D = DataEvent;
  using namespace serverRecords;
  // The sign-on from outside has two listeners: this one announces the delay, and the one bound
  // below sends the request.
  _dispatcher.addEventListener(D::GET_STUDENT_SIGN_IN_SSO, *this,
                               [this] { _dispatcher.dispatchEvent(AppEvent::DELAY_NETCOMM); });

  // The last value names a member that has to be in the reply: without a userID, read() doesn't
  // accept it as a sign-in.
  serve(D::GET_STUDENT_SIGN_IN, {"getStudentSignIn", D::ON_GET_STUDENT_SIGN_IN, "", false, USER}, signIn);
  // A pupil may leave the assessment without them.
  serve(D::GET_STUDENT_PREFS, {.name = "getUserPrefsHeadNode", .reply = D::ON_GET_STUDENT_PREFS, .awaited = false},
        account);
  serve(D::GET_STUDENT_SIGN_IN_SSO, {"getExternalSignIn", D::ON_GET_STUDENT_SIGN_IN, "", false, USER}, singleSignOn);
  serve(D::GET_STUDENT_MDA, {"getStudentMDA", D::ON_GET_STUDENT_MDA}, pupil);
  serve(D::GET_CURRENT_TASK_BLOCK, {"getCurrentTaskBlock", D::ON_GET_CURRENT_TASK_BLOCK}, pupil);
  // Brings the same event as a pupil's block, so those who listen needn't know the demonstration.
  serve(D::GET_DEMO_TASK_BLOCK, {"getDemoTaskBlock", D::ON_GET_CURRENT_TASK_BLOCK}, demoBlock);
  serve(D::GET_STUDENT_TASK, {"getStudentTask", D::ON_GET_STUDENT_TASK, "taskDefinition", NEEDED}, pupilsTask);
  serve(D::GET_CURRENT_GAME_BOARD, {"getCurrentGameBoard", D::ON_GET_CURRENT_GAME_BOARD, "gameBoard", NEEDED}, session);
  // The same server function as above, but with its own event, so that a question about badges
  // doesn't reach the listeners of the board.
  serve(D::GET_CURRENT_GAME_BOARD_FOR_BADGE_STATUS,
        {"getCurrentGameBoard", D::ON_GET_CURRENT_GAME_BOARD_FOR_BADGE_STATUS, "gameBoard"}, session);
  serve(D::GET_DEMO_GAME_BOARD, {"getDemoGameBoard", D::ON_GET_DEMO_GAME_BOARD, "gameBoard", NEEDED}, empty);
  serve(D::GET_TASK_DEF_LEVELS, {"getTaskDefLevels", D::ON_GET_TASK_DEF_LEVELS, "arrLevels"}, nothing);
  serve(D::GET_TASK_DEF_DIFF_LEVELS, {"getTaskDefDiffLevels", D::ON_GET_TASK_DEF_DIFF_LEVELS, "diffLevels"}, skill);
  serve(D::GET_TASK_ID_LIST, {"getTaskIDList", D::ON_GET_TASK_ID_LIST, "taskIds"}, difficulty);
  serve(D::GET_TASK, {"getTask", D::ON_GET_TASK, "taskDefinition", NEEDED}, task);
  _dispatcher.addEventListener(D::SET_TASK_SCORE, *this, &DataController::onSetTaskScore);
  serve(D::SET_TASK_BLOCK_COMPLETE, {"setTaskBlockComplete", D::ON_SET_TASK_BLOCK_COMPLETE}, block);
  // Four requests here use getMasteryRound. Their reply events differ, and that tells the
  // listeners which question was answered.
  serve(D::IS_MASTERY_ROUND_AVAILABLE, {"getMasteryRound", D::MASTERY_IS_AVAILABLE}, session);
  serve(D::IS_MASTERY_ROUND_AVAILABLE_STAGES_COMPLETE, {"getMasteryRound", D::MASTERY_IS_AVAILABLE_STAGES_COMPLETE},
        session);
  serve(D::GET_MASTERY_ROUND, {"getMasteryRound", D::ON_GET_MASTERY_ROUND}, session);
  // Names no reply event: errors are still shown, but nothing is dispatched on success.
  serve(D::SET_MASTERY_ROUND_SCORES, {"setMasteryRoundScores"}, roundResults);
  serve(D::GET_CURRENT_MASTERY_ROUND_ID, {"getMasteryRound", D::ON_GET_CURRENT_MASTERY_ROUND_ID}, session);
  serve(D::GET_MASTERY_ROUND_DEF, {"getMasteryRoundDef", D::ON_GET_MASTERY_ROUND}, round);
}

template <class Data, class Body>
void DataController::serve(EventName<Data> request, const Function& function, Body body) {
  // The record is built when the request is heard, not when it is bound, so it holds the state of
  // that moment. Data sent with the event is passed to the builder.
  _dispatcher.addEventListener(request, *this,
                               [this, function, body](const auto&... data) { call(function, body(data...)); });
}

void DataController::call(const Function& function, const Json& body) {
  serverLog::called(function.name, body);
  const double start = Platform::current().clock().now();
  _calls.call({.function = function.name,
               .body = jsonText(body),
               .writes = function.name.starts_with("set"),
               .needed = function.needed,
               .awaited = function.awaited,
               .read =
                   [function, start](const std::string& text) {
                     serverLog::answered(function.name, text, Platform::current().clock().now() - start);
                     return read(function, text);
                   },
               .done = [this, function](const Json& reply, bool overtaken) { onReply(function, reply, overtaken); }});
}

// Where no event brings the reply, it need not say anything.
std::optional<Json> DataController::read(const Function& function, const std::string& text) {
  auto reply = parseJson(text);
  if (function.reply.value.empty()) return reply.value_or(Json());
  // Text that is no JSON gives nullopt. A reply with an error is accepted as it stands, because
  // checkData() has to see it.
  if (!reply || !member(*reply, "error").is_null()) return reply;
  const bool proven = function.proof.empty() || !member(*reply, function.proof).is_null();
  // Nullopt marks a reply that parsed but lacks what was asked for: {} for getStudentTask has no
  // taskDefinition and isn't accepted.
  return proven && !dataOf(function, *reply).is_null() ? reply : std::nullopt;
}

// Gives a reference into the reply where the member is present, so the reply has to outlive its
// use.
const Json& DataController::dataOf(const Function& function, const Json& reply) {
  return function.member.empty() ? reply : member(reply, function.member);
}

void DataController::onReply(const Function& function, const Json& reply, bool overtaken) {
  // The check for errors stands first, so a refusal is handled even when the reply is overtaken or
  // has no event.
  if (!checkData(function, reply) || function.reply.value.empty() || overtaken) return;
  // The minutes lie beside the gameBoard member, and only that member is passed on, so they have
  // to be taken here.
  if (function.name == "getCurrentGameBoard") UserModel::minsThisWeek = asText(member(reply, "mins"));
  _dispatcher.dispatchEvent(function.reply, dataOf(function, reply));
}

bool DataController::checkData(const Function& function, const Json& reply) {
  const Json& error = member(reply, "error");
  if (error.is_null()) return true;
  // err_msg serves two ends: the number -999 marks a member of staff, who is led to the
  // demonstration, and otherwise it is the text to show.
  if (asInt(member(reply, "err_msg")) == STAFF) {
    enterDemonstration();
  } else {
    // The view changes first, so that the message appears over the screen the pupil is led to.
    leadBack(function);
    showError(asText(error), asText(member(reply, "err_msg")));
  }
  return false;
}

// From a screen that can't go on without what was refused. The server may have begun anew, or the pupil have signed in
// elsewhere: then the board is refused too, and the way ends at the sign-in.
void DataController::leadBack(const Function& function) {
  const auto isOneOf = [&](std::initializer_list<const char*> names) {
    return std::find(names.begin(), names.end(), function.name) != names.end();
  };
  // Both the view and the function have to match: a refused score in the task view leads to the
  // board, while the same refusal elsewhere only shows its message.
  if (AppModel::currentView == "task" && isOneOf({"getStudentTask", "setTaskScore"})) {
    UserModel::masteryRoundLock = true;  // the block is not over
    _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
  } else if (AppModel::currentView == "board" && isOneOf({"getCurrentGameBoard", "getCurrentTaskBlock"})) {
    _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  }
}

void DataController::enterDemonstration() {
  // Done before the change of view, so that those who hear it already find the demonstration's
  // user.
  UserModel::becomeDemoUser(AppModel::demoAccessWord);
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "demo");
  showError("", STAFF_NOTICE);
}

void DataController::showError(const std::string& error, const std::string& text) {
  _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR, {.error = error, .text = text});
}

// The demonstration's scores stay here; the answer is what the server's would be.
void DataController::onSetTaskScore() {
  if (!UserModel::isDemoUser) {
    call({"setTaskScore", DataEvent::ON_SET_TASK_SCORE}, serverRecords::score());
    return;
  }
  const auto next = static_cast<std::size_t>(TaskModel::tbPos);  // counted from 0
  // With 5 tasks, tbPos 2 names the third task as the next one, while tbPos 5 lies past the end
  // and gives a bare -1 instead of an object.
  const bool over = next >= TaskModel::tasks.size();
  _dispatcher.dispatchEvent(DataEvent::ON_SET_TASK_SCORE,
                            over ? Json(-1) : Json{{"nextTaskID", TaskModel::tasks[next].taskID}});
}

void DataController::onLaunchWebPage(const std::string& url) {
  if (!Platform::current().host().openWebPage(url)) diagnostic("could not open the web page " + url);
}

}  // namespace om
