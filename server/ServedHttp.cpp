/*
 * Stands in for the network: a request is answered by a practice server in the same program, and
 * the reply comes later by the platform's clock. Faults set beforehand are looked up by address
 * first, and most of them replace the answer without asking the server. Posts that do reach it are
 * noted by function name and content, so that tests can check them.
 */
#include "server/ServedHttp.hpp"

#include <algorithm>

#include "platform/Platform.hpp"
#include "platform/network/Form.hpp"
#include "server/SilentMp3.hpp"

namespace om {

namespace {

HttpReply failure(int kind, const std::string& message, int status = 0) {
  return {.status = status, .failure = kind, .message = message};
}

}  // namespace

ServedHttp::ServedHttp(const std::string& contentFolder)
    : _server({.content = contentFolder}), _sound(silentMp3(0.4)) {}

std::vector<ServedHttp::Call> ServedHttp::calls(std::string_view function) const {
  std::vector<Call> found;
  std::copy_if(_calls.begin(), _calls.end(), std::back_inserter(found),
               [&](const Call& call) { return call.function == function; });
  return found;
}

Connection ServedHttp::send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) {
  // Fault and answer are settled at once and only the reply waits, so calls() lists a request
  // before its reply has come.
  const auto fault = faultFor(request.url);
  double after = delay;
  HttpReply answer;
  if (fault == Fault::Hang) {
    // Silence ends when the request's own patience does, not after the usual delay.
    after = request.patience;
    answer = failure(HttpReply::CONNECTION, "The server is silent.");
  } else if (fault == Fault::Drop) {
    answer = failure(HttpReply::CONNECTION, "The connection was closed.");
  } else if (fault == Fault::Refused) {
    answer = {.status = 200, .body = R"({"error":"","err_msg":"This can't be done now."})"};
  } else if (fault == Fault::Missing) {
    answer = failure(HttpReply::CONNECTION, "Not found.", 404);
  } else {
    // A broken answer is spoilt only after the server has dealt with the request, so what it
    // changed there stands.
    answer = reply(request);
    if (fault == Fault::BrokenJson) answer.body = "{\"broken\": ";
  }
  return Platform::current().clock().call(after, life,
                                          [answer = std::move(answer), run = std::move(run)] { run(answer); });
}

std::optional<ServedHttp::Fault> ServedHttp::faultFor(const std::string& url) {
  for (auto& spoiler : _faults) {
    if (spoiler.times == 0 || url.find(spoiler.part) == std::string::npos) continue;
    // ALWAYS is negative and never counts down. A fault that has reached 0 stays in the list but
    // is passed over, so a later one can fit.
    if (spoiler.times > 0) --spoiler.times;
    return spoiler.fault;
  }
  return std::nullopt;
}

HttpReply ServedHttp::reply(const HttpRequest& request) {
  if (!isWebAddress(request.url)) return failure(HttpReply::SECURITY, "Not a web address.");
  const std::size_t path = std::min(request.url.find('/', request.url.find("//") + 2), request.url.size());
  const std::size_t query = std::min(request.url.find('?', path), request.url.size());
  const PracticeServer::Request asked{
      .method = request.method, .path = request.url.substr(path, query - path), .body = request.body};
  const std::string name = asked.path.substr(asked.path.rfind('/') + 1);
  // Sounds are answered before the server is asked, and are not noted as calls.
  if (name.ends_with(".mp3")) return {.status = 200, .body = _sound};

  if (asked.method == "POST") {
    const auto form = asked.path.ends_with(".php") ? readForm(asked.body) : std::map<std::string, std::string>();
    const auto function = form.find("sendRequest");
    // A form names its function in sendRequest; otherwise the last part of the path is the name,
    // and a body that is not JSON is noted as null.
    _calls.push_back(function == form.end() ? Call{name, parseJson(asked.body).value_or(Json())}
                                            : Call{function->second, Json(form)});
  }
  auto answer = _server.answer(asked);
  if (answer.status >= 400) return failure(HttpReply::CONNECTION, answer.body, answer.status);
  if (answer.body.size() > request.limit) return failure(HttpReply::TOO_LONG, "The reply is too long.");
  return {.status = answer.status, .body = std::move(answer.body)};
}

}  // namespace om
