#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "event/AppEvent.hpp"
#include "platform/Owner.hpp"
#include "platform/network/Json.hpp"

namespace om {

// One call of a function of the server.
struct ServerCall {
  std::string function;  // "getStudentTask"
  std::string body;      // JSON
  bool writes = false;   // keeps something of the pupil's
  bool needed = false;   // the screen cannot go on without it, and nobody will ask again
  bool awaited = true;   // the pointer is held until the answer is there
  // What the answer says; nothing when it cannot be read, which counts as no answer.
  std::function<std::optional<Json>(const std::string& answer)> read;
  // What was read, and whether a newer call has been made since; never told of a call that was dropped.
  std::function<void(const Json& reply, bool overtaken)> done;
};

// Calls the server, one function at a time. Of what is only read, the newest call alone counts: it drops the one
// before. What writes is never dropped: it goes out in order, and is done before the next. While something is under way
// the screens wait. A failure that all retries have not mended is shown; what writes or is needed is tried anew once
// the user has read of it. A write to which the server has no sensible answer lets others by: it is tried again later,
// beside them.
class ServerCalls : public Owner {
 public:
  ServerCalls();
  void call(ServerCall call);

 private:
  enum class State : char { Sent, Pausing, Stopped };  // Pausing: before a retry; Stopped: until the user has read

  void begin();
  void send();
  void onReply(const HttpReply& reply);
  void retry();
  void fail(const ErrorMessage& error);
  void tryAnew();
  void putOff();
  void tryPutOff();
  ServerCall next();
  bool dropRead();
  void leaveScreen(const std::string& next);
  void sendRest();
  void showPreloader(bool show) const;

  std::deque<ServerCall> _calls;
  // Of the first call:
  State _state = State::Sent;
  int _retries = 0;
  bool _hasFailed = false;  // with all its retries
  bool _refused = false;    // it writes, and the last answer made no sense; no answer at all is something else
  Connection _underWay;     // its exchange, or the wait for its retry

  std::deque<ServerCall> _putOff;  // of which nobody needs to be told any more
};

}  // namespace om
