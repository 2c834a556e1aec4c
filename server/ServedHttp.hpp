#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/network/Http.hpp"
#include "server/PracticeServer.hpp"

namespace om {

// The practice server inside the same program, for tests and scripts: no sockets, and no time but the clock's. Its
// sounds are 0.4 seconds of silence.
class ServedHttp : public Http {
 public:
  struct Call {
    std::string function;  // "setTaskScore", "mRecordQuestion"
    Json body;
  };
  enum class Fault : char {
    Drop,        // the connection fails
    BrokenJson,  // the answer is cut short
    Missing,     // 404
    Hang,        // no answer comes
    Refused,     // the server says no, in words
  };
  static constexpr int ALWAYS = -1;

  explicit ServedHttp(const std::string& contentFolder = PRACTICE_CONTENT);

  double delay = 0.02;  // seconds between a request and its reply

  // Spoils the next requests whose address contains `part`; the first fault that fits counts.
  // fail(Fault::Drop, 2, "getStudentSignIn"), fail(Fault::Missing, ServedHttp::ALWAYS, "/plus.mp3")
  void fail(Fault fault, int times = 1, const std::string& part = "") { _faults.push_back({fault, times, part}); }
  void recover() { _faults.clear(); }

  // What has reached the server, in order; what was dropped or hangs has not.
  [[nodiscard]] const std::vector<Call>& calls() const { return _calls; }
  [[nodiscard]] std::vector<Call> calls(std::string_view function) const;

  Connection send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) override;
  void turn() override {}

 private:
  struct Spoiler {
    Fault fault;
    int times;
    std::string part;
  };
  [[nodiscard]] std::optional<Fault> faultFor(const std::string& url);
  [[nodiscard]] HttpReply reply(const HttpRequest& request);

  PracticeServer _server;
  std::vector<Call> _calls;
  std::vector<Spoiler> _faults;
  const std::string _sound;
};

}  // namespace om
