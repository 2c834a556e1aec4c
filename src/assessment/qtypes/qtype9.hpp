#pragma once

#include <optional>
#include <string>
#include <vector>

#include "assessment/qtypes/NarratedQuestion.hpp"

namespace om::assessment {

// The answer is drawn on a grid: a point on its lowest line, a segment, or a point anywhere.
class qtype9 : public NarratedQuestion {
 public:
  qtype9(const Item& item, EngineHost& host);

  [[nodiscard]] std::vector<std::string> pictures() const override { return picturesIn({"qImg"}); }
  void build() override;

  [[nodiscard]] bool isComplete() const override { return !_answer.empty() && _answer != NOTHING_YET; }
  [[nodiscard]] std::string answer() const override { return _answer; }  // "3:2", of a segment "2:1-5:1"

  // For those who look for a place on it: where two lines of the grid meet, counted from its upper left corner.
  [[nodiscard]] Point pointOnStage(int column, int row) const;

 private:
  static constexpr const char* NOTHING_YET = "notassigned";
  enum class Task : char { Point, Line, Coordinate };
  // Lines of the grid, counted from the upper left corner.
  struct Place {
    int column = 0;
    int row = 0;
    friend auto operator<=>(const Place&, const Place&) = default;
  };

  void addGrid();
  void addPictureToGrid();
  void listen();
  void press(Point at);
  void release(Point at);
  void finishLine(Point at);
  void erase();
  void drawDot(const Place& place);
  void drawLine(const Place& from, const Place& to);
  void showCursor(bool over);
  [[nodiscard]] Point own(const PointerEvent& event) const { return _grid->fromStage(event.stage); }
  [[nodiscard]] Place snapped(Point at) const;
  [[nodiscard]] Point pointOf(const Place& place) const;
  [[nodiscard]] static std::string text(const Place& place);

  Task _task;
  int _rows;
  int _columns;
  double _cell;
  Ref<Sprite> _grid;
  Ref<Sprite> _mark;
  std::optional<Place> _start;  // of the segment that is being drawn
  bool _marked = false;
  std::string _answer = NOTHING_YET;
};

}  // namespace om::assessment
