/*
 * Writes diagnostic lines about calls to the server and their answers. Outside debug mode only the
 * response time of selected functions is written. In debug mode the arguments and, for a few
 * functions, the reply are added, both passed through withoutSecrets first.
 */
#include "controller/ServerLog.hpp"

#include <algorithm>
#include <array>
#include <map>
#include <string_view>

#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"
#include "utils/GeneralUtil.hpp"

namespace om::serverLog {
namespace {

constexpr std::string_view SIGN_IN = "GSS";

// Functions whose replies are timed; the sign-in only when more lines are wanted.
const std::map<std::string_view, std::string_view> TIMED = {
    {"getCurrentTaskBlock", "GCTB"}, {"getDemoTaskBlock", "GCTB"},  {"getStudentTask", "GCT"},
    {"getCurrentGameBoard", "GB"},   {"getStudentSignIn", SIGN_IN}, {"getExternalSignIn", SIGN_IN}};

constexpr std::array<std::string_view, 6> WRITTEN_OUT = {
    "getStudentSignIn", "getExternalSignIn",  "getTask",
    "getMasteryRound",  "getMasteryRoundDef", "setMasteryRoundScores"};

}  // namespace

void called(const std::string& function, const Json& body) {
  if (!AppModel::debugMode) return;
  diagnostic("API call:" + function + "  vars:" + GeneralUtil::objectToString(withoutSecrets(body)));
}

// The response time comes first, since it is the one line that can appear without debug mode;
// functions labelled SIGN_IN still need that mode. Seconds are turned into rounded milliseconds,
// so 0.25 is written as 250.
void answered(const std::string& function, const std::string& reply, double seconds) {
  const auto timed = TIMED.find(function);
  if (timed != TIMED.end() && (AppModel::debugMode || timed->second != SIGN_IN)) {
    diagnostic("total Milliseconds until data returned from server (" + std::string(timed->second) +
               "): " + numberText(roundHalfUp(seconds * 1000)));
  }
  if (!AppModel::debugMode) return;
  diagnostic("data returned from server");
  if (std::find(WRITTEN_OUT.begin(), WRITTEN_OUT.end(), function) == WRITTEN_OUT.end()) return;
  // A reply that cannot be parsed is replaced by a default Json, so the line is still written.
  diagnostic(jsonText(withoutSecrets(parseJson(reply).value_or(Json()))));
}

}  // namespace om::serverLog
