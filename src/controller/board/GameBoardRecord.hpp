#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "platform/network/JsonForward.hpp"

namespace om {

// A block of tasks on the game board. Its label is its number and its title: "Stage 12.4.2:Carrying twice".
struct BoardBlock {
  enum Type : int { STAGE = 1, SKILL = 2, FOCUS = 3 };
  enum Status : int { NOT_VISITED = 0, DONE = 1, DONE_AFTER_REPEAT = 2, CURRENT = 3 };

  std::string label = {};
  int type = FOCUS;
  int status = NOT_VISITED;

  [[nodiscard]] int stage() const;
  [[nodiscard]] std::string part(std::size_t number) const;  // of "12.4.2": 0 the stage, 1 the skill, 2 the focus
  [[nodiscard]] std::string heading() const;                 // "Stage 12.4.2"
  [[nodiscard]] std::string title() const;
};

// The server's list of all blocks, in the order of the path, with how far a pupil has come in it. The stages lie on six
// boards, counted from 0.
class GameBoardRecord {
 public:
  GameBoardRecord() = default;
  explicit GameBoardRecord(const Json& list);

  [[nodiscard]] bool empty() const { return _blocks.empty(); }
  [[nodiscard]] const std::vector<BoardBlock>& blocks() const { return _blocks; }
  [[nodiscard]] const BoardBlock* current() const;  // that the next Go starts; nullptr when there is none
  [[nodiscard]] int latestStage() const;            // worked on; 0 when there is none
  [[nodiscard]] std::size_t board() const;          // on which the pupil is
  [[nodiscard]] std::vector<BoardBlock> blocksOf(std::size_t board) const;

  // One for each stage: -1 not available, else the status of its blocks. availability: -1 or what the stage begins
  // with.
  [[nodiscard]] std::vector<int> stagesStatus(std::vector<int> availability) const;

 private:
  std::vector<BoardBlock> _blocks;
};

// One for each board: -1 no stage of it is available, 0 something is not visited, 1 or 2 all is done, 3 the pupil is
// there.
[[nodiscard]] std::vector<int> boardStates(const std::vector<int>& stagesStatus);
[[nodiscard]] bool allStagesDone(const std::vector<int>& stagesStatus);

}  // namespace om
