#pragma once

// The types of tasks with number bars. The numbered ones are named in numbers, in the others bars alone tell them.
namespace om::barType {

enum : int {
  SEQUENCE = 1,
  NUMBERED_SEQUENCE,
  COMPARISON,
  NUMBERED_COMPARISON,
  SUM,
  NUMBERED_SUM,
  DIFFERENCE,
  NUMBERED_DIFFERENCE,
  MATCHING  // the numbers stand under their bars
};

}  // namespace om::barType
