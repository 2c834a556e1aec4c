#pragma once

#include <functional>
#include <string>

#include "platform/Owner.hpp"
#include "platform/network/Form.hpp"

namespace om::assessment {

// Asks the server of assessments, and asks again while it does not answer. A later request drops the one before.
class AssessmentServer : public Owner {
 public:
  static constexpr int RETRIES = 7;

  // How one kind of request waits for its answer, and what the pupil reads meanwhile.
  struct Patience {
    double retryAfter = 0;     // seconds from a failure
    double answersWithin = 0;  // seconds
    bool insists = false;      // silence is no failure: it is asked again, without end
    std::string (*waiting)(int failures) = nullptr;
    const char* lineFailed = "";  // after all retries
    const char* statusFailed = "";
    const char* refused = "";  // the address may not be asked
    bool uncached = false;     // tells everybody on the way to keep nothing
  };
  [[nodiscard]] static Patience forStart(bool standAlone);
  [[nodiscard]] static Patience forRecord(bool standAlone);
  [[nodiscard]] static Patience forPreview();

  AssessmentServer(const std::string& base);

  std::function<void(const std::string& line)> waiting;   // what the pupil reads meanwhile
  std::function<void(const std::string& text)> trouble;   // which may still pass
  std::function<void(const std::string& reason)> failed;  // for good

  // `then` tells whether the reply was of any use; if not, it counts as a failure.
  void ask(Fields request, Patience patience, std::function<bool(const Fields& reply)> then);

 private:
  void send();
  void arrive(const HttpReply& reply);
  void countFailure(const char* reason);
  void giveUp(const char* reason);

  std::string _address;
  Fields _request;
  Patience _patience = {};
  std::function<bool(const Fields&)> _then;
  Connection _underWay;
  Connection _timer;
  int _failures = 0;
};

}  // namespace om::assessment
