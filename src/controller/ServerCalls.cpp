#include "controller/ServerCalls.hpp"

#include <algorithm>

#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "platform/Platform.hpp"
#include "platform/machine/Host.hpp"
#include "utils/DebugLine.hpp"

namespace om {
namespace {

constexpr double PUT_OFF = 60;  // seconds
constexpr const char* UNREADABLE = "The server's answer could not be read. Please try again.";

HttpRequest requestFor(const ServerCall& call) {
  return HttpRequest::post(AppModel::apiPath + "/" + call.function, call.body);
}

}  // namespace

ServerCalls::ServerCalls() {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::ERROR_READ, *this, &ServerCalls::tryAnew);
  dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &ServerCalls::leaveScreen);
  Platform::current().host().whenClosing(*this, [this] { sendRest(); });
}

void ServerCalls::call(ServerCall call) {
  dropRead();
  _calls.push_back(std::move(call));
  if (_calls.size() == 1) {
    begin();
  } else if (_state == State::Stopped && _refused) {
    putOff();
  } else if (_state != State::Stopped) {
    showPreloader(true);
  }
}

void ServerCalls::begin() {
  _retries = 0;
  _hasFailed = false;
  send();
}

void ServerCalls::send() {
  showPreloader(true);
  _state = State::Sent;
  _underWay.end();
  _underWay = Owner::send(requestFor(_calls.front()), [this](const HttpReply& reply) { onReply(reply); });
}

void ServerCalls::onReply(const HttpReply& reply) {
  _refused = _calls.front().writes && reply.status != 0;
  if (const auto answer = reply.ok() ? _calls.front().read(reply.body) : std::nullopt) {
    const ServerCall call = next();
    call.done(*answer, !_calls.empty());
  } else if (reply.failure != HttpReply::SECURITY && _retries < AppModel::serverMaxTries) {
    retry();
  } else {
    fail(reply.ok() ? ErrorMessage{.text = UNREADABLE}
                    : ErrorMessage{.error = std::to_string(reply.failure), .text = reply.message});
  }
}

void ServerCalls::retry() {
  ++_retries;
  debugLine("retry " + std::to_string(_retries) + " of " + _calls.front().function);
  _state = State::Pausing;
  _underWay = after(AppModel::serverRetryDelay, [this] { send(); });
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::DELAY_NETCOMM);
}

void ServerCalls::fail(const ErrorMessage& error) {
  if (_refused && _calls.size() > 1) {
    putOff();
  } else if (_calls.front().writes || _calls.front().needed) {
    _state = State::Stopped;
    _hasFailed = true;
    showPreloader(false);
  } else {
    next();
  }
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_ERROR, error);
}

void ServerCalls::tryAnew() {
  if (_calls.empty() || _state != State::Stopped) return;
  _retries = 0;
  send();
}

void ServerCalls::putOff() {
  _putOff.push_back(next());
  if (_putOff.size() == 1) after(PUT_OFF, [this] { tryPutOff(); });
}

void ServerCalls::tryPutOff() {
  Owner::send(requestFor(_putOff.front()), [this](const HttpReply& reply) {
    ServerCall call = std::move(_putOff.front());
    _putOff.pop_front();
    if (!reply.ok() || !call.read(reply.body)) _putOff.push_back(std::move(call));
    if (!_putOff.empty()) after(PUT_OFF, [this] { tryPutOff(); });
  });
}

// Ends the first call. The one behind it starts before anything is told, as an error panel must find the mouse free.
ServerCall ServerCalls::next() {
  ServerCall call = std::move(_calls.front());
  _calls.pop_front();
  showPreloader(false);
  if (!_calls.empty()) begin();
  return call;
}

// Only the last call can be one that reads.
bool ServerCalls::dropRead() {
  if (_calls.empty() || _calls.back().writes) return false;
  _calls.pop_back();
  if (_calls.empty()) _underWay.end();
  return true;
}

// What a screen has asked for in vain ends with it, and with its pupil what is still to be answered.
void ServerCalls::leaveScreen(const std::string& next) {
  if ((_hasFailed || next == "login") && dropRead() && _calls.empty()) showPreloader(false);
}

// The program ends, and nothing can wait for its turn any more.
void ServerCalls::sendRest() {
  const auto sendAlone = [this](const ServerCall& call) { Owner::send(requestFor(call), [](const HttpReply&) {}); };
  std::for_each(_putOff.begin(), _putOff.end(), sendAlone);
  if (_calls.empty()) return;
  if (_state != State::Sent) send();
  for (std::size_t i = 1; i < _calls.size(); ++i) {
    if (_calls[i].writes) sendAlone(_calls[i]);
  }
  _calls.resize(1);
}

// A call that has failed before leaves the pointer free, so that nobody is held where the server stays away.
void ServerCalls::showPreloader(bool show) const {
  const bool locks = !_hasFailed && (_calls.empty() || _calls.front().awaited);
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_PRELOADER,
                                                {.show = show, .locks = locks, .reason = "request"});
}

}  // namespace om
