#pragma once

#include <string>

#include "platform/Owner.hpp"

namespace om {

// Tells the makers of errors that nobody has caught; the pupil is told nothing.
class ErrorReports : public Owner {
 public:
  // One for each task of a pupil's, and none while nobody is signed in.
  void report(const std::string& message);

 private:
  std::string _lastKey;
};

}  // namespace om
