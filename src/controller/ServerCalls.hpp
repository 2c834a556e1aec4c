#pragma once

#include <deque>
#include <functional>
#include <string>

#include "platform/Owner.hpp"

namespace om {

// One call of a function of the server.
struct ServerCall {
  std::string function;  // "getStudentTask"
  std::string body;      // JSON
  bool writes = false;   // keeps something of the pupil's
  // The reply, and whether a newer call has been made since; never told of a call that was dropped or has failed.
  std::function<void(const std::string& reply, bool overtaken)> done;
};

// Calls the server, one function at a time. Of what is only read, the newest call alone counts: it drops the one
// before. What writes is never dropped: it goes out in order, and is done, with all its retries, before the next.
// While something is under way the screens wait; failures are shown.
class ServerCalls : public Owner {
 public:
  void call(ServerCall call);

 private:
  void send();
  void onReply(const HttpReply& reply);
  void retry();
  void fail(const HttpReply& reply);
  ServerCall next();

  std::deque<ServerCall> _calls;  // the first is under way
  int _retries = 0;               // of the first
  Connection _underWay;           // its exchange, or the wait for its retry
};

}  // namespace om
