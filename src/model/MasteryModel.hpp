#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "model/MasteryAnswer.hpp"
#include "model/Snapshot.hpp"

namespace om {

struct MasteryQuestion {
  std::string masteryRoundTaskID = {};
  int wayOfKnowing = 0;  // 4: heard, else seen
  std::vector<std::string> taskArray = {};
  std::vector<int> displayArray = {};  // positions of the answers in it
  int status = 0;                      // 0: open, 1: right, 2: wrong
};

struct MasteryLevel {
  int diffLevel = 0;
  std::vector<MasteryQuestion> tasks = {};
  int status = 0;  // 1: mastered
};

// The current mastery round.
struct MasteryModel {
  static inline std::string masteryRoundBlockID;  // the mastery level of the round
  static inline std::uint32_t timeLimitSecs = 0;  // of the round
  static inline std::uint32_t taskTimeLimit = 0;  // of a question
  static inline std::uint32_t allMasteryRoundsCompleted = 0;
  static inline std::vector<int> diffLevels;
  static inline std::vector<MasteryLevel> tasks;               // one for each of the diffLevels
  static inline std::vector<MasteryAnswer> masteryRoundTasks;  // in the order of answering
  static inline int currRoundScore = 0;
  static inline bool currLevelMastered = false;

  static void reset() { atStart.restore(); }

 private:
  // Below all fields, so that it is made after them.
  static inline const Snapshot atStart =
      Snapshot(masteryRoundBlockID, timeLimitSecs, taskTimeLimit, allMasteryRoundsCompleted, diffLevels, tasks,
               masteryRoundTasks, currRoundScore, currLevelMastered);
};

}  // namespace om
