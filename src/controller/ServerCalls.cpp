#include "controller/ServerCalls.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "utils/DebugLine.hpp"

namespace om {
namespace {

void showPreloader(bool show) {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = show, .reason = "request"});
}

}  // namespace

void ServerCalls::call(ServerCall call) {
  // Only the last can be one that reads.
  if (!_calls.empty() && !_calls.back().writes) {
    _calls.pop_back();
    if (_calls.empty()) _underWay.end();
  }
  _calls.push_back(std::move(call));
  if (_calls.size() == 1) {
    _retries = 0;
    send();
  } else {
    showPreloader(true);
  }
}

void ServerCalls::send() {
  showPreloader(true);
  const auto& [function, body, writes, done] = _calls.front();
  _underWay = Owner::send(HttpRequest::post(AppModel::apiPath + "/" + function, body),
                          [this](const HttpReply& reply) { onReply(reply); });
}

void ServerCalls::onReply(const HttpReply& reply) {
  if (reply.ok()) {
    const ServerCall call = next();
    call.done(reply.body, !_calls.empty());
  } else if (reply.failure != HttpReply::SECURITY && _retries < AppModel::serverMaxTries) {
    retry();
  } else {
    fail(reply);
  }
}

void ServerCalls::retry() {
  ++_retries;
  debugLine("retry " + std::to_string(_retries) + " of " + _calls.front().function);
  _underWay = after(AppModel::serverRetryDelay, [this] { send(); });
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::DELAY_NETCOMM);
}

void ServerCalls::fail(const HttpReply& reply) {
  next();
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_ERROR,
                                                {.error = std::to_string(reply.failure), .text = reply.message});
}

// Ends the first call. The one behind it starts before anything is told, as an error panel must find the mouse free.
ServerCall ServerCalls::next() {
  ServerCall call = std::move(_calls.front());
  _calls.pop_front();
  _retries = 0;
  showPreloader(false);
  if (!_calls.empty()) send();
  return call;
}

}  // namespace om
