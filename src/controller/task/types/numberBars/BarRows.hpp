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
  // What a row shows.
  struct Plan {
    DisplayRow display;
    Sentence sentence;                        // its own: 4 4 4 = 12 above 3 x 4 = 12
    int sign = -1;                            // the position that stands above or under that of the other row
    bool groups = false;                      // equal groups stand close together, and far from the sign
    std::optional<int> asked = std::nullopt;  // the position in the task's sentence that its slots ask for
    std::string copied = {};                  // its slot takes copies of this value, and is right with so many
  };
  struct Row {
    std::string kind;  // "bars" or "numbers"
    bool hidden = false;
    Ref<Sprite> sprite;
    Sentence sentence;
    std::vector<Ref<BarController>> items;
    int sign = -1;
    bool groups = false;
    double top = 0;
    double scale = 1;  // when there is room for it
  };
  struct Slot {
    Ref<BarController> item;
    std::size_t row = 0;
    int position = 0;                   // of its token
    BarAnswers::Answers accepted = {};  // the item keeps those that are still open
    std::string copied = {};
    std::vector<Ref<BarController>> placed = {};  // one value, or copies

    [[nodiscard]] std::string held() const;  // of copies their number
    [[nodiscard]] bool lacksBars() const;    // further ones go beside what lies in it
    [[nodiscard]] BarAnswers::Slot answer() const { return {item->symbols(), held()}; }
    // A solution that was found already can be built again.
    [[nodiscard]] bool isComplete() const { return BarAnswers::complete({accepted, held()}, item->type() == "bars"); }
    [[nodiscard]] std::string longestAnswer() const { return BarAnswers::longest(accepted); }
  };

  BarRows() = default;
  BarRows(const Ref<Sprite>& holder, const Sentence& sentence, const std::vector<DisplayRow>& rows, int taskType);
  BarRows(const Ref<Sprite>& holder, const std::vector<Plan>& plans, int taskType);

  [[nodiscard]] const std::vector<Row>& rows() const { return _rows; }
  [[nodiscard]] const std::vector<Slot>& slots() const { return _slots; }
  [[nodiscard]] std::vector<BarAnswers::Slot> answers() const;
  [[nodiscard]] std::vector<Ref<BarController>> items() const;  // of all rows
  [[nodiscard]] const Row* hiddenRow() const;                   // nullptr when there is none
  // What a row shows, each slot's item replaced by what lies in it.
  [[nodiscard]] std::vector<Ref<BarController>> contents(const Row& row) const;
  // How a value dropped or flown into a slot is drawn.
  [[nodiscard]] static BarOptions lookOf(const std::string& kind, const std::string& value);

  // --- The pupil's values. ---

  [[nodiscard]] std::optional<std::size_t> slotFor(const BarController& dropped) const;
  void put(const Ref<BarController>& value, std::size_t index);  // together with what lies there, or in its place
  void takeOut(std::size_t slot);
  void remove(const Ref<BarController>& value);  // wherever it is
  void pickedUp(const BarController& value);     // until `arrange` its slot looks filled; a copy keeps its place
  void setOpenAnswers(const std::vector<BarAnswers::Answers>& answers);

  void arrange();  // after every change: each slot shows what it holds, and the rows close up around it
  // An empty value: nothing is drawn at this position.
  void showInHiddenRow(int position, const std::string& value, bool revealed);
  // Another sentence in a row without slots. Until it is revealed, the other row is placed as if it were alone.
  void rewrite(std::size_t row, const Sentence& sentence, int sign, bool revealed);

 private:
  [[nodiscard]] Row makeRow(const Plan& plan);
  void addSlot(const Ref<BarController>& item, const Plan& plan);
  void putCopy(const Ref<BarController>& value, Slot& slot) const;
  static void showHeld(const Slot& slot);
  void settle(const Slot& slot) const;
  [[nodiscard]] const Row* rowOf(const std::string& kind) const;
  void alignRows() const;
  static void keepOnStage(const Row& row);

  std::vector<Row> _rows;
  std::vector<Slot> _slots;
  int _taskType = 0;
  bool _hundreds = false;  // some slot takes a number above 99
};

}  // namespace om
