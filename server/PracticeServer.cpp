#include "server/PracticeServer.hpp"

#include <algorithm>

namespace om {

Json withoutSecrets(Json record) {
  if (!record.is_structured()) return record;
  for (const auto& [name, value] : record.items()) {
    const bool secret = name == "password" || name == "pword" || name == "code" || name == "user_token";
    value = secret ? Json("...") : withoutSecrets(value);
  }
  return record;
}

PracticeServer::PracticeServer(const std::string& contentFolder) : _school(contentFolder) {}

PracticeServer::Reply PracticeServer::answer(const Request& request) {
  if (request.method == "POST") return callFunction(request);
  return {404, "text/plain", "Not found."};
}

// Wherever the settings put the functions, their name comes last.
PracticeServer::Reply PracticeServer::callFunction(const Request& request) {
  const std::string function = request.path.substr(request.path.rfind('/') + 1);
  const auto body = parseJson(request.body);
  if (log) log(function + " " + (body ? withoutSecrets(*body).dump() : "(no JSON)"));
  if (!body) return {400, "text/plain", "The body is no JSON."};
  if (function == "errors") return {.body = "{}"};  // a report; the line above has told it
  const auto reply = _school.call(function, *body);
  if (!reply) return {404, "text/plain", "There is no function of this name."};
  return {.body = reply->dump()};
}

}  // namespace om
