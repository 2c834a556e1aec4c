#pragma once

#include <map>
#include <string>

#include "platform/network/Json.hpp"

namespace om {

// The rounds of quick facts, numbered from 1. A fact is written "3 + ?4 = 7", the answer behind the question mark, and
// begins with "hear:" when it is to be spoken.
class MasteryRounds {
 public:
  explicit MasteryRounds(const std::string& folder);

  [[nodiscard]] int count() const { return static_cast<int>(_rounds.size()); }
  [[nodiscard]] int afterStage(int number) const;  // what it asks has been learnt then; 0: from the start
  // A null when there is none. answers: those that a pupil has given, by question.
  [[nodiscard]] Json round(int number, const std::map<int, int>& answers = {}) const;

 private:
  Json _rounds;
};

}  // namespace om
