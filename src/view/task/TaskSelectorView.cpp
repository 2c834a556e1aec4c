/*
 * Sets up three labelled lists in a line, each placed by the measured label before it.
 */
#include "view/task/TaskSelectorView.hpp"

#include "platform/widgets/ComboBox.hpp"
#include "utils/TextField.hpp"

namespace om {

TaskSelectorView::TaskSelectorView() {
  constexpr double LEFT = 90;
  constexpr double USUAL_WIDTH = 100;
  // Relies on addRow putting the label in before the list.
  const auto labelWidth = [](const Row& row) { return row.group->children().front()->width(); };
  _level = addRow("Level:", LEFT, 240, 35);
  // The first list begins 5 after its label and is 240 wide, so 255 leaves a gap of 10; the 75
  // below does the same for a list of 60.
  _difficulty = addRow("Difficulty:", LEFT + labelWidth(_level) + 255, 60, 8);
  _id = addRow("ID:", _difficulty.group->x() + labelWidth(_difficulty) + 75, USUAL_WIDTH, 35);
  _difficulty.group->setVisible(false);
  _id.group->setVisible(false);
}

TaskSelectorView::Row TaskSelectorView::addRow(const std::string& label, double x, double width, int rowsShown) {
  const auto group = add(make<Sprite>());
  group->setX(x);
  const auto text = group->add(make<TextField>(label, TextFieldStyle{.colour = 0xFFFFFF, .size = 14}));
  const auto list = group->add(make<ComboBox>(width, rowsShown));
  list->setName(label);
  list->setX(text->width() + 5);
  return {group, list};
}

}  // namespace om
