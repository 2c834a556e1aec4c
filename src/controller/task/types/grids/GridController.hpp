#pragma once

#include <functional>
#include <string>
#include <vector>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/grids/GridItemController.hpp"

namespace om {

// What all tasks with grids share: the room they have on the screen, where a value falls, and how a sentence is spoken
// while its numbers and those of the grids glow. GridSizeController lets a grid be pulled to size,
// GridSentenceController asks for the numbers of a sentence beside its grids, AreaController for a written calculation
// beside an area model.
//
// The blanks on the grids are fill items like those of the sentence, so that the base fills and judges them alike.
class GridController : public AbstractType {
 public:
  GridController(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer, TaskMaster& taskMaster);

  [[nodiscard]] std::string flaw() const override;

  // A number, a sign or a word's file, with what glows or happens while it is heard.
  struct Said {
    std::string text;
    std::vector<Ref<Sprite>> glowing = {};
    std::function<void(double)> heard = {};
    bool closes = false;  // the voice falls and rests, as at the end of a sentence
  };

 protected:
  void init() override;

  [[nodiscard]] virtual bool asksForNumbers() const = 0;
  virtual void build() = 0;  // the rows, once the sounds are there
  [[nodiscard]] virtual std::vector<std::string> spokenNumbers() const;

  double say(const std::vector<Said>& sentence);

  [[nodiscard]] grids::CellStyle cellStyle() const;
  [[nodiscard]] double naturalCell() const;
  [[nodiscard]] const DisplayRow* displayOf(const std::string& kind, std::size_t number = 0) const;
  // Between the top bar or the word problem and the tray, or the check button where there is no tray.
  [[nodiscard]] Rect room() const;
  void centreRow(Sprite& row) const;  // from side to side, made smaller when it is too wide

  static constexpr double AFTER_CHECK = 1;  // seconds
  static constexpr double MOVE = 0.3;
};

}  // namespace om
