#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <vector>

namespace om {

// How the jumps that a pupil draws on a number line hang together. Everything is told in ticks, counted from 0 at the
// left. The landings are where the jumps end, one after the other; the first begins at tick 0.
class JumpRules {
 public:
  using Landings = std::vector<int>;

  virtual ~JumpRules() = default;

  // What stands after a click at this tick; nothing when it is refused.
  [[nodiscard]] virtual std::optional<Landings> put(Landings landings, int tick) const = 0;
  [[nodiscard]] virtual Landings moved(Landings landings, std::size_t which, int tick) const = 0;
  [[nodiscard]] virtual Landings removed(Landings landings, std::size_t which) const = 0;
  [[nodiscard]] virtual bool full(const Landings& landings) const = 0;  // it takes no more

  // What its label tells.
  [[nodiscard]] virtual int length(const Landings& landings, std::size_t which) const;

  struct Look {
    double height = 150;  // of the curve; 0: only the point shows
    bool green = false;   // the point from which the others go back
    bool equal = false;   // to the one before
  };
  [[nodiscard]] virtual Look look(std::size_t /*which*/) const { return {}; }
  [[nodiscard]] virtual bool hasTotal() const { return false; }  // a high curve over all of them
};

// Marked numbers, without jumps.
[[nodiscard]] std::unique_ptr<JumpRules> markRules(std::size_t numbers = 1);
// Always in the order in which they lie on the line.
[[nodiscard]] std::unique_ptr<JumpRules> additionRules(std::size_t addends);
// Up to the first number, then back; the jump up is one of them.
[[nodiscard]] std::unique_ptr<JumpRules> subtractionRules(std::size_t jumps);
// The first jump says how long all are. Carrying one makes all of them longer or shorter. There can be ten, and more
// where more are wanted.
[[nodiscard]] std::unique_ptr<JumpRules> multiplicationRules(int lastTick, std::size_t wanted = 0);
// Up to the whole, then back in equal jumps, as long as the first of them. One that goes on to the right instead has a
// negative length.
[[nodiscard]] std::unique_ptr<JumpRules> divisionRules(int lastTick, std::size_t wanted = 0);

}  // namespace om
