#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "model/Snapshot.hpp"
#include "platform/display/Ref.hpp"

namespace om {

class Sprite;

struct BlockTask {
  int taskID = 0;
  int taskScore = -1;                       // as the server knows it: 0 to 2; -1: not yet played
  std::optional<int> score = std::nullopt;  // as earned; written by the top bar
};

// The current block of tasks and the current task.
struct TaskModel {
  static inline int taskBlockID = 0;
  static inline int taskBlockType = 0;  // 1: placement, 2: skill, 3: focus
  static inline std::vector<BlockTask> tasks;
  static inline int tbPos = 0;             // the current task's place in the block, from 1
  static inline int taskGroupIconIdx = 0;  // the next task whose score the top bar records
  static inline int taskBlockDeduction = 0;
  static inline int studentMDA = 3;  // the deductions that a skill block may reach

  static inline int taskID = 0;
  static inline int previewTaskID = -1;  // -1: no preview
  static inline int levelNum = 0;        // the stage
  static inline int subLevel = 0;
  static inline int diffLevel = 0;
  static inline std::uint32_t taskStartTime = 0;
  static inline std::string representation;
  static inline int score = 0;  // 2 at the start of a task
  static inline int totalScore = 0;
  static inline bool goButtonActive = false;  // the finished task shows its Go button

  static inline std::string sliderType;  // "numbers", "bars", "cards", "barsnumbers", "cardsnumbers" or "none"
  static inline std::vector<std::string> sliderContents;
  static inline int randomSlider = 0;  // 1: the tray is in a random order
  static inline bool sliderObjBeingDragged = false;
  static inline Ref<Sprite> clickCatcher;  // covers everything while a value is carried

  // What items and tray values are enabled with, and how the tray is shown.
  static constexpr bool taskState = true;
  static constexpr bool sliderState = true;
  static constexpr bool sliderPosition = true;

  static void reset() { atStart.restore(); }

 private:
  // Below all fields, so that it is made after them.
  static inline const Snapshot atStart =
      Snapshot(taskBlockID, taskBlockType, tasks, tbPos, taskGroupIconIdx, taskBlockDeduction, studentMDA, taskID,
               previewTaskID, levelNum, subLevel, diffLevel, taskStartTime, representation, score, totalScore,
               goButtonActive, sliderType, sliderContents, randomSlider, sliderObjBeingDragged, clickCatcher);
};

}  // namespace om
