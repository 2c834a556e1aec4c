#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "platform/network/Json.hpp"

namespace om {

// What there is to practise: the tasks, and the board on which they lie as blocks. A task says itself to which stage,
// skill and difficulty it belongs; the blocks are made from that.
class Course {
 public:
  enum Status : int { NotVisited = 0, Done = 1, DoneAfterRepeat = 2, Current = 3 };

  // The first block of a stage is its placement; a block with a skill trains that, one with a focus repeats it.
  struct Block {
    std::string label;  // "Stage 12.4.2:Title"
    int stage = 0;
    int skill = 0;
    int focus = 0;

    [[nodiscard]] int type() const { return focus > 0 ? 3 : skill > 0 ? 2 : 1; }
    [[nodiscard]] std::string number() const;  // "12.4.2"
    [[nodiscard]] std::string title() const { return label.substr(label.find(':') + 1); }
  };

  explicit Course(const std::string& folder);

  // Whether the board and all tasks could be read.
  [[nodiscard]] bool isWhole() const { return _isWhole; }

  [[nodiscard]] const std::vector<Block>& board() const { return _board; }
  [[nodiscard]] std::size_t find(int stage, int skill, int focus) const;  // the board's size when there is none
  [[nodiscard]] std::vector<int> tasks(const Block& block) const;

  // As the program reads it; a null when there is none.
  [[nodiscard]] Json definition(int task) const;
  [[nodiscard]] Json levels() const;  // [stage, skill, title] for each that has tasks
  [[nodiscard]] std::vector<int> difficulties(int stage, int skill) const;
  [[nodiscard]] std::vector<int> tasks(int stage, int skill, int difficulty) const;

  // The statuses of the board after a block in which so many points were lost.
  [[nodiscard]] std::vector<int> moveOn(std::vector<int> statuses, std::size_t block, int lost) const;

 private:
  struct Task {
    int id = 0;
    int stage = 0;
    int skill = 0;
    int difficulty = 0;
    std::string file;
    Json definition;
  };
  void addTasks(const std::string& file, const Json& tasks, const Json& films);

  bool _isWhole = true;
  std::vector<Block> _board;
  std::vector<Task> _tasks;
};

}  // namespace om
