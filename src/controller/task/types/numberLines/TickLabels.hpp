#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "controller/task/types/numberLines/LineScale.hpp"

namespace om {

// Which ticks of a number line have a label, and which a mark.
struct TickLabels {
  enum class Label : char { Shown, Hidden, None };  // hidden: until a hint shows it
  struct Tick {
    Label label = Label::None;
    bool mark = true;
    std::vector<std::string> asked = {};  // of a blank
  };

  std::string displayPoints;                            // of the task: "none" and "endPoints" hide labels
  std::map<int, std::vector<std::string>> blanks = {};  // with the answers that they take
  std::set<int> always = {};                            // shown, whatever the task hides
  std::optional<std::set<int>> only = std::nullopt;     // with the two ends; nothing: as many as there is room for

  bool allMarks = false;  // also on a long line

  // So that no two labels run into each other.
  [[nodiscard]] std::vector<Tick> on(const LineScale& scale) const;
};

}  // namespace om
