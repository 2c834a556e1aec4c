#pragma once

#include <string>
#include <vector>

#include "platform/Listeners.hpp"
#include "platform/text/Text.hpp"
#include "platform/widgets/ScrollPane.hpp"

namespace om {

// A drop-down list. Open, it lies above everything else on the stage; a press elsewhere closes it.
class ComboBox : public Sprite {
 public:
  struct Entry {
    std::string label;
    std::string data;  // the label when none was given
  };

  explicit ComboBox(double width = 100, int rowsShown = 5);

  // The first entry is selected by itself.
  void addEntry(const std::string& label, const std::string& data = "");
  void clear();

  [[nodiscard]] int selected() const { return _selected; }  // -1 when there are no entries
  [[nodiscard]] std::string value() const;                  // the data of the selected entry
  void select(int index);
  // Hears what the user chooses, not what the program selects.
  Connection whenChosen(const Owner& owner, std::function<void()> run);

  [[nodiscard]] bool isOpen() const { return _list != nullptr; }
  void open();
  void close();

  void setWidth(double width) override;

 protected:
  void onRemovedFromStage() override { close(); }

 private:
  static constexpr double HEIGHT = 24;
  static constexpr double ROW = 20;
  static constexpr double ARROW = 20;  // the room it takes at the right

  void draw();
  [[nodiscard]] Ref<Sprite> makeRow(int index, double width);
  void choose(int index);

  double _width;
  int _rowsShown;
  std::vector<Entry> _entries;
  int _selected = -1;
  Listeners<int> _listeners;
  Ref<Text> _label;
  Ref<ScrollPane> _list;  // while it is open
  Connection _elsewhere;
};

}  // namespace om
