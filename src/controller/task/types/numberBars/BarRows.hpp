#pragma once

#include <optional>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/numberBars/BarAnswers.hpp"
#include "controller/task/types/numberBars/BarController.hpp"

namespace om {

// The rows of a number-bar task: a sentence as bars, as numbers or as both, one item for each token. It knows where
// everything stands, also when the pupil's values make a slot wider.
class BarRows {
 public:
  struct Row {
    std::string kind;  // "bars" or "numbers"
    bool hidden = false;
    Ref<Sprite> sprite;
    std::vector<Ref<BarController>> items;
    double top = 0;
    double scale = 1;  // when there is room for it
  };
  struct Slot {
    Ref<BarController> item;
    std::size_t row = 0;
    int position = 0;  // of its token
    Ref<BarController> placed = nullptr;

    [[nodiscard]] std::string held() const { return placed ? placed->value() : ""; }
    [[nodiscard]] BarAnswers::Slot answer() const { return {item->symbols(), held()}; }
    [[nodiscard]] std::string longestAnswer() const { return BarAnswers::longest(item->symbols()); }
  };

  BarRows() = default;
  BarRows(const Ref<Sprite>& holder, const Sentence& sentence, const std::vector<DisplayRow>& rows, int taskType);

  [[nodiscard]] const std::vector<Row>& rows() const { return _rows; }
  [[nodiscard]] const std::vector<Slot>& slots() const { return _slots; }
  [[nodiscard]] std::vector<BarAnswers::Slot> answers() const;
  [[nodiscard]] std::vector<Ref<BarController>> items() const;  // of all rows
  [[nodiscard]] const Row* hiddenRow() const;                   // also after it has been revealed
  // What a row shows, each slot's item replaced by what lies in it.
  [[nodiscard]] std::vector<Ref<BarController>> contents(const Row& row) const;
  // How a value dropped or flown into a slot is drawn.
  [[nodiscard]] static BarOptions lookOf(const std::string& kind, const std::string& value);

  // --- The pupil's values. ---

  [[nodiscard]] std::optional<std::size_t> slotFor(const BarController& dropped) const;
  void put(const Ref<BarController>& value, std::size_t index);  // together with what lies there, or in its place
  void takeOut(std::size_t slot);
  void pickedUp(const BarController& value);  // until `arrange` its slot looks filled
  void setAnswers(const std::vector<BarAnswers::Answers>& answers);

  void arrange();  // after every change: each slot shows what it holds, and the rows close up around it
  // An empty value: nothing is drawn at this position.
  void showInHiddenRow(int position, const std::string& value, bool revealed);

 private:
  [[nodiscard]] Row makeRow(const Sentence& sentence, const DisplayRow& display);
  static void showHeld(const Slot& slot);
  static void settle(const Slot& slot);
  [[nodiscard]] const Row* rowOf(const std::string& kind) const;
  void alignRows() const;
  static void keepOnStage(const Row& row);

  std::vector<Row> _rows;
  std::vector<Slot> _slots;
  int _taskType = 0;
  int _signPosition = -1;  // of the equals or comparison sign
  bool _hundreds = false;  // some slot takes a number above 99
};

}  // namespace om
