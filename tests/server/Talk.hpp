#pragma once

#include <string>

#include "server/PracticeServer.hpp"

namespace om {

// Calls the practice server's functions as the program does.
class Talk {
 public:
  explicit Talk(const std::string& records = "", const std::string& content = PRACTICE_CONTENT)
      : _server({.content = content, .records = records}) {}

  Json call(const std::string& function, const Json& body = Json::object()) {
    const auto reply = _server.answer({.method = "POST", .path = "/api/" + function, .body = body.dump()});
    return parseJson(reply.body).value_or(Json());
  }

  Json signIn(const std::string& username, const std::string& password) {
    Json reply = call("getStudentSignIn", {{"accountID", "100"}, {"username", username}, {"password", password}});
    _pupil = {{"userID", member(reply, "userID")}, {"user_token", member(reply, "user_token")}};
    return reply;
  }
  // With what every call of a pupil's carries.
  Json callAsPupil(const std::string& function, Json body = Json::object()) {
    body.update(_pupil);
    return call(function, body);
  }

  // Does the pupil's present block with the same score for each open task, and says so.
  void finishBlock(int score) {
    const Json block = callAsPupil("getCurrentTaskBlock");
    int place = 0;
    for (const auto& task : member(block, "tasks")) {
      ++place;
      if (asInt(member(task, "taskScore")) >= 0) continue;
      callAsPupil("setTaskScore", {{"taskBlockID", member(block, "taskBlockID")}, {"tbPos", place}, {"score", score}});
    }
    callAsPupil("setTaskBlockComplete", {{"taskBlockID", member(block, "taskBlockID")}});
  }

  // The number of the block that comes next, as "1.2".
  std::string currentBlock() {
    const Json reply = callAsPupil("getCurrentGameBoard");
    for (const auto& item : member(reply, "gameBoard")) {
      const std::string label = asText(member(item, "tbLabel"));
      if (asInt(member(item, "userStatus")) == Course::Current) return label.substr(6, label.find(':') - 6);
    }
    return "none";
  }

  PracticeServer& server() { return _server; }

 private:
  PracticeServer _server;
  Json _pupil = Json::object();
};

}  // namespace om
