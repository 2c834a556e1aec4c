#pragma once

#include <string>

namespace om {

// One judged answer of a mastery round.
struct MasteryAnswer {
  std::string taskID;
  int status = 1;  // 1: right, 2: wrong
};

}  // namespace om
