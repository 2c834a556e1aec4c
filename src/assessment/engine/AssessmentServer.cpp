/*
 * Posts one form at a time to the server and repeats it until the reply is of use or the tries run
 * out. A request goes from ask() to send(), its reply to arrive(), and whatever went wrong to
 * countFailure(), which plans another send() or ends in giveUp(). One timer serves both the wait
 * for an answer and the pause before a retry, so starting the one has to end the other. The
 * presets fix the times and the texts for each kind of request.
 */
#include "assessment/engine/AssessmentServer.hpp"

#include <utility>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/network/Http.hpp"

namespace om::assessment {

namespace {

constexpr int STATUS_OK = 200;
constexpr const char* REFUSED = "A security error has occurred. The assessment cannot continue.";
constexpr const char* REFUSED_ALONE =
    "A security error has occurred while trying to communicate with the Orvanta servers. The screener cannot continue.";

}  // namespace

// Silence counts as a failure after 30 seconds. With eight sends and seven pauses it takes at most
// about 8 * 30 + 7 * 6 = 282 seconds until `failed` is told, or 261 when standing alone. The null
// statusFailed lets an HTTP error end in lineFailed, with no word through `trouble`.
AssessmentServer::Patience AssessmentServer::forStart(bool standAlone) {
  return {.retryAfter = standAlone ? 3.0 : 6.0,
          .answersWithin = 30,
          .insists = false,
          .waiting =
              [](int failures) {
                return failures == 0 ? "" : "Starting Testing Event: retry # " + std::to_string(failures) + "...";
              },
          .lineFailed =
              "An IO error has occurred while trying to communicate with the Orvanta servers. Please restart "
              "this web browser and try again.",
          .statusFailed = nullptr,
          .refused = standAlone ? REFUSED_ALONE : REFUSED,
          .uncached = standAlone};
}

// Silence is not counted here: after 6 or 24 seconds the same answer is posted again, and the line
// stays at "Sending response: (1)" until a real failure is counted.
AssessmentServer::Patience AssessmentServer::forRecord(bool standAlone) {
  const double seconds = standAlone ? 24 : 6;
  return {.retryAfter = seconds,
          .answersWithin = seconds,
          .insists = true,
          .waiting = [](int failures) { return "Sending response: (" + std::to_string(failures + 1) + ")"; },
          .lineFailed =
              "An IO error has occurred while trying to communicate with the Orvanta servers. Your progress "
              "has been saved. Please restart this web browser and try again.",
          .statusFailed =
              "An HTTP error has occurred while trying to communicate with the Orvanta servers. Your "
              "progress has been saved. Please restart this web browser and try again.",
          .refused = standAlone ? REFUSED_ALONE : REFUSED,
          .uncached = standAlone};
}

AssessmentServer::Patience AssessmentServer::forPreview() {
  return {
      .retryAfter = 5,
      .answersWithin = 30,
      .insists = false,
      .waiting =
          [](int failures) { return failures == 0 ? "" : "Retrying server - attempt #" + std::to_string(failures); },
      .lineFailed =
          "An error has occurred while trying to communicate with the Orvanta servers. Your progress "
          "will be saved. Please restart this web browser and try again.",
      .statusFailed = nullptr,
      .refused = REFUSED_ALONE};
}

AssessmentServer::AssessmentServer(const std::string& base) : _address(base + "quenta_cl.php") {}

void AssessmentServer::ask(Fields request, Patience patience, std::function<bool(const Fields& reply)> then) {
  _request = std::move(request);
  _patience = patience;
  _then = std::move(then);
  _failures = 0;
  send();
}

void AssessmentServer::send() {
  if (waiting) waiting(_patience.waiting(_failures));
  const double now = Platform::current().clock().now();
  // The time in milliseconds gives a repeated post another address, so that no cache answers in
  // place of the server.
  const std::string fresh = _patience.insists ? "?nocache=" + numberText(cut(now * 1000)) : "";
  _underWay.end();
  auto request = HttpRequest::form(_address + fresh, _request);
  if (_patience.uncached) request.headers["pragma"] = "no-cache";
  _underWay = Owner::send(std::move(request), [this](const HttpReply& reply) { arrive(reply); });
  _timer.end();
  _timer = after(_patience.answersWithin, [this] {
    if (_patience.insists) return send();
    _underWay.end();
    countFailure(_patience.lineFailed);
  });
}

void AssessmentServer::arrive(const HttpReply& reply) {
  _timer.end();
  if (reply.failure == HttpReply::SECURITY) return giveUp(_patience.refused);
  // A status such as 500 is told as trouble and then counted, provided this kind of request has a
  // text for it.
  if (reply.status > STATUS_OK && _patience.statusFailed != nullptr) {
    if (trouble) trouble("The server answers with the HTTP status " + std::to_string(reply.status) + ".");
    return countFailure(_patience.statusFailed);
  }
  if (!reply.ok()) return countFailure(_patience.lineFailed);
  // Run from a copy because an ask() inside it replaces _then. Having asked anew it must return
  // true, as false would count against the new request.
  const auto then = _then;  // which may ask anew
  if (!then(readForm(trimmed(reply.body)))) countFailure(_patience.lineFailed);
}

void AssessmentServer::countFailure(const char* reason) {
  // With RETRIES at 7, failures 1 to 7 plan another send and the eighth gives up.
  if (++_failures > RETRIES) return giveUp(reason);
  _timer.end();
  _timer = after(_patience.retryAfter, [this] { send(); });
}

void AssessmentServer::giveUp(const char* reason) {
  _request.clear();
  if (failed) failed(reason);
}

}  // namespace om::assessment
