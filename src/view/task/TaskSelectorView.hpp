#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

class ComboBox;

// The developer's three lists for finding a task. Only the first row shows until its owner shows the others.
class TaskSelectorView : public Sprite {
 public:
  struct Row {
    Ref<Sprite> group;
    Ref<ComboBox> list;
  };

  TaskSelectorView();

  [[nodiscard]] const Row& level() const { return _level; }
  [[nodiscard]] const Row& difficulty() const { return _difficulty; }
  [[nodiscard]] const Row& id() const { return _id; }

 private:
  [[nodiscard]] Row addRow(const std::string& label, double x, double width, int rowsShown);

  Row _level;
  Row _difficulty;
  Row _id;
};

}  // namespace om
