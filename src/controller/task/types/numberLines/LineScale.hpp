#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/network/JsonForward.hpp"

namespace om {

// Where values lie on a number line. Its ticks are counted from 0 at the left; x are those of the line's row.
class LineScale {
 public:
  static constexpr double WIDTH = 1000;  // of the line, in the middle of the stage

  LineScale(double start, double end, int steps) : _start(start), _end(end), _steps(steps) {}
  // Nothing when the task describes none that could be drawn.
  static std::optional<LineScale> read(const Json& task);

  [[nodiscard]] int steps() const { return _steps; }  // so many ticks
  [[nodiscard]] int lastTick() const { return _steps - 1; }
  [[nodiscard]] double step() const { return (_end - _start) / lastTick(); }
  [[nodiscard]] double spacing() const { return WIDTH / (_steps + 1); }

  [[nodiscard]] double valueAt(int tick) const;
  [[nodiscard]] std::string labelAt(int tick) const;
  [[nodiscard]] std::optional<int> tickOf(double value) const;  // nothing between the ticks or off the line
  [[nodiscard]] bool holds(double value) const;                 // between its ends, on a tick or not

  [[nodiscard]] double xAt(int tick) const;
  [[nodiscard]] double xOf(double value) const;  // what lies off the line stands at its tips
  [[nodiscard]] std::vector<double> xs() const;  // of all ticks

 private:
  double _start;
  double _end;
  int _steps;
};

}  // namespace om
