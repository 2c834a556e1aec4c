#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <vector>

#include "event/DataEvent.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

// The blocks of a stage by their labels, in the order in which they are numbered.
struct DemoStage {
  int number = 0;
  std::vector<std::string> placement = {};
  std::vector<std::string> skill = {};
  std::vector<std::string> focus = {};

  [[nodiscard]] std::vector<std::string> focusOf(const std::string& skillLabel) const;
};

// All that the demonstration offers, and what would come next for a pupil. The stages lie in six sections, counted from
// 1, which are the boards of the pupils.
class DemoStages {
 public:
  static constexpr int LAST = 28;

  DemoStages() = default;
  explicit DemoStages(const Json& gameBoard);

  [[nodiscard]] std::vector<DemoStage> section(std::size_t number) const;  // those that there are
  // Where a pupil would go after that block.
  [[nodiscard]] std::string advice(const DemoBlock& block, int points) const;

 private:
  [[nodiscard]] DemoStage stage(int number) const;
  [[nodiscard]] std::string nextStage(int stage) const;

  std::map<int, DemoStage> _stages;
};

}  // namespace om
