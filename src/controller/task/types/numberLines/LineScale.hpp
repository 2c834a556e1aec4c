#pragma once

#include <optional>
#include <string>
#include <vector>

#include "utils/Amount.hpp"

namespace om {

struct TaskDefinition;

// Where values lie on a number line, and how it writes them. Its ticks are counted from 0 at the left; x are those of
// the line's row.
class LineScale {
 public:
  static constexpr double WIDTH = 1000;  // of the line, in the middle of the stage

  enum class Style : char {
    Numbers,    // 5, 2.5
    Decimals,   // 0.0, 0.50, 1: with as many places as the task's numbers have
    Fractions,  // 0, 1/4, 2/4, 1; or up to 4/4, as the sentence has it
    Mixed       // 3/4, 1, 1 1/4
  };
  LineScale(const Amount& start, const Amount& end, int steps, Style style = Style::Numbers, int places = 0);
  // Nothing when the task describes none that could be drawn.
  static std::optional<LineScale> read(const TaskDefinition& task);

  [[nodiscard]] Style style() const { return _style; }
  [[nodiscard]] int steps() const { return _steps; }  // so many ticks
  [[nodiscard]] int lastTick() const { return _steps - 1; }
  [[nodiscard]] double spacing() const { return WIDTH / (_steps + 1); }

  [[nodiscard]] Amount valueAt(int tick) const { return _start + _step * Amount{tick}; }
  [[nodiscard]] std::string labelAt(int tick) const;
  [[nodiscard]] std::string lengthOf(int ticks) const;                 // as a jump is labelled
  [[nodiscard]] std::optional<int> tickOf(const Amount& value) const;  // nothing between the ticks or off the line
  [[nodiscard]] bool holds(const Amount& value) const;                 // between its ends, on a tick or not

  [[nodiscard]] double xAt(int tick) const;
  [[nodiscard]] double xOf(const Amount& value) const;  // what lies off the line stands at its tips
  [[nodiscard]] std::vector<double> xs() const;         // of all ticks

 private:
  [[nodiscard]] std::string fraction(const Amount& value) const;  // over the line's denominator
  [[nodiscard]] bool isWholeEnd(int tick) const;                  // of fractions

  Amount _start;
  Amount _end;
  Amount _step;
  int _steps;
  Style _style;
  int _places;  // of decimals
  bool _endsWhole = true;
};

}  // namespace om
