#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <vector>

#include "platform/network/Json.hpp"
#include "server/Attendance.hpp"

namespace om {

// What the practice server knows of a pupil.
struct Pupil {
  struct Task {
    int id = 0;
    int score = -1;  // not yet done
  };
  struct Block {
    int id = 0;
    std::size_t place = 0;  // on the board
    std::vector<Task> tasks = {};
  };

  Json account = {};
  std::string token = {};  // empty: not signed in
  int usage = 0;
  Attendance attendance = {};
  int points = 0;
  Json notices = {};
  std::vector<int> statuses = {};  // of the board
  Block block = {};                // without an id when all are done
  int lastBlock = 0;
  Json masteredRounds = {};         // "1" under the number of each mastered round
  std::map<int, int> answers = {};  // to the questions of mastery rounds: 1 right, 2 wrong
  bool roundDue = false;
};

}  // namespace om
