#include "controller/task/types/numberLines/LineScale.hpp"

#include <algorithm>
#include <cmath>

#include "controller/task/TaskDefinition.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/GeneralUtil.hpp"

namespace om {

namespace {
constexpr int MOST_STEPS = 1000;
constexpr int DECIMALS = 3;  // no task has more
constexpr double LEFT = (Stage::WIDTH - LineScale::WIDTH) / 2;
}  // namespace

std::optional<LineScale> LineScale::read(const Json& task) {
  const auto ends = innerJson(task, "endPoints");
  const int steps = asInt(member(task, "steps"));
  if (!ends || !ends->is_array() || ends->size() != 2 || steps < 2 || steps > MOST_STEPS) return std::nullopt;
  const double start = asNumber(ends->at(0));
  const double end = asNumber(ends->at(1));
  if (start == end) return LineScale(start, start + steps - 1, steps);
  return start < end ? std::optional(LineScale(start, end, steps)) : std::nullopt;
}

double LineScale::valueAt(int tick) const { return GeneralUtil::setPrecision(_start + tick * step(), DECIMALS); }
std::string LineScale::labelAt(int tick) const { return numberText(valueAt(tick)); }

std::optional<int> LineScale::tickOf(double value) const {
  constexpr double NEAR = 0.01;  // of a step
  const double place = (value - _start) / step();
  const double tick = std::round(place);
  if (!(std::abs(place - tick) < NEAR) || tick < 0 || tick > lastTick()) return std::nullopt;
  return static_cast<int>(tick);
}

bool LineScale::holds(double value) const { return value >= _start && value <= _end; }

double LineScale::xAt(int tick) const { return LEFT + roundHalfUp((tick + 1) * spacing()); }

double LineScale::xOf(double value) const {
  const double place = std::clamp((value - _start) / step(), -1.0, static_cast<double>(_steps));
  return LEFT + roundHalfUp((place + 1) * spacing());
}

std::vector<double> LineScale::xs() const {
  std::vector<double> places;
  places.reserve(static_cast<std::size_t>(_steps));
  for (int tick = 0; tick < _steps; ++tick) places.push_back(xAt(tick));
  return places;
}

}  // namespace om
