/*
 * Works out where the jumps end after a click, a carry or a removal. The landings come in by value
 * and a new list goes back, so the rules hold just their limits and the caller keeps the state.
 * Marks, addition and subtraction share one class that keeps the other landings as they are, with
 * a hook to sort them. Multiplication and division derive one length from the landings and, on a
 * carry, lay them all anew with equalSteps, so that moving one point can shift or drop others.
 */
#include "controller/task/types/numberLines/JumpRules.hpp"

#include <algorithm>
#include <cstdlib>

namespace om {

namespace {

using Landings = JumpRules::Landings;

constexpr std::size_t EQUAL_JUMPS = 10;

Landings without(Landings landings, std::size_t which) {
  landings.erase(landings.begin() + static_cast<std::ptrdiff_t>(which));
  return landings;
}

// Jumps of any length, each put where the pupil wants it.
class FreeRules : public JumpRules {
 public:
  explicit FreeRules(std::size_t jumps) : _jumps(jumps) {}

  [[nodiscard]] std::optional<Landings> put(Landings landings, int tick) const override {
    if (full(landings)) return std::nullopt;
    landings.push_back(tick);
    return ordered(std::move(landings));
  }
  [[nodiscard]] Landings moved(Landings landings, std::size_t which, int tick) const override {
    landings.at(which) = tick;
    return ordered(std::move(landings));
  }
  [[nodiscard]] Landings removed(Landings landings, std::size_t which) const override {
    return without(std::move(landings), which);
  }
  [[nodiscard]] bool full(const Landings& landings) const override { return landings.size() >= _jumps; }

 protected:
  [[nodiscard]] virtual Landings ordered(Landings landings) const { return landings; }

 private:
  std::size_t _jumps;
};

// Sorting lets a click split a jump: 3, 9 and a click at 5 give 3, 5, 9, with lengths 3, 2, 4. A
// carried landing can change its index this way, so `which` fits only the list it was given with.
class AdditionRules : public FreeRules {
 public:
  using FreeRules::FreeRules;
  [[nodiscard]] bool hasTotal() const override { return true; }

 protected:
  [[nodiscard]] Landings ordered(Landings landings) const override {
    std::sort(landings.begin(), landings.end());
    return landings;
  }
};

class MarkRules : public AdditionRules {
 public:
  using AdditionRules::AdditionRules;
  [[nodiscard]] Look look(std::size_t /*which*/) const override { return {.height = 0}; }
  [[nodiscard]] bool hasTotal() const override { return false; }
};

// Keeps the order of the clicks, because sorting would lose the way back: 9 and then 5 is a jump
// up of 9 and one back of 4.
class SubtractionRules : public FreeRules {
 public:
  using FreeRules::FreeRules;
  [[nodiscard]] Look look(std::size_t which) const override { return {.height = which == 0 ? 270.0 : 150.0}; }
};

// So many landings from `first` on, `step` apart, as far as the line goes.
Landings equalSteps(int first, int step, std::size_t count, int lastTick) {
  Landings landings;
  // The count ends the loop even when the step is 0. A negative step goes left: from 8 with step
  // -3 and count 5 come 8, 5, 2, and -1 stops it.
  for (int tick = first; landings.size() < count && tick >= 0 && tick <= lastTick; tick += step) {
    landings.push_back(tick);
  }
  return landings;
}

class MultiplicationRules : public JumpRules {
 public:
  MultiplicationRules(int lastTick, std::size_t wanted) : _lastTick(lastTick), _most(std::max(wanted, EQUAL_JUMPS)) {}

  [[nodiscard]] std::optional<Landings> put(Landings landings, int tick) const override {
    // After the first click the tick no longer matters: the first length is added to the last
    // landing, so 4, 8 goes on to 12.
    const int next = landings.empty() ? tick : landings.back() + landings.front();
    // A first jump of 0 would keep all others at 0.
    if (full(landings) || next == 0 || next > _lastTick) return std::nullopt;
    landings.push_back(next);
    return landings;
  }
  [[nodiscard]] Landings moved(Landings landings, std::size_t which, int tick) const override {
    // Read before the carry overwrites it, as `which` may be 0.
    const int before = landings.front();
    landings.at(which) = tick;
    std::sort(landings.begin(), landings.end());
    // The number of jumps is kept only as far as the line goes: three of length 8 up to tick 20
    // become 8, 16.
    return equal(newLength(landings, before), landings.size());
  }
  [[nodiscard]] Landings removed(Landings landings, std::size_t /*which*/) const override {
    return equal(landings.front(), landings.size() - 1);
  }
  [[nodiscard]] bool full(const Landings& landings) const override { return landings.size() >= _most; }
  [[nodiscard]] Look look(std::size_t which) const override { return {.equal = which > 0}; }
  [[nodiscard]] bool hasTotal() const override { return true; }

 private:
  [[nodiscard]] Landings equal(int length, std::size_t count) const {
    return equalSteps(length, length, count, _lastTick);
  }

  // The length that stands out is the one that the pupil has just made.
  [[nodiscard]] static int newLength(const Landings& landings, int before) {
    std::vector<int> lengths;
    int from = 0;
    for (const int landing : landings) {
      if (landing > from) lengths.push_back(landing - from);
      from = landing;
    }
    const auto times = [&](int length) { return std::count(lengths.begin(), lengths.end(), length); };
    if (!lengths.empty() && times(lengths.front()) == std::ssize(lengths)) return lengths.front();
    // Carrying the third of 3, 6, 9, 12 to 10 gives the lengths 3, 3, 4, 2. The first that occurs
    // once is 4, so all become 4. Where there is none, as when the only jump is carried to 0, the
    // old length stays.
    const auto single = std::find_if(lengths.begin(), lengths.end(), [&](int length) { return times(length) == 1; });
    return single == lengths.end() ? before : *single;
  }

  int _lastTick;
  std::size_t _most;
};

class DivisionRules : public JumpRules {
 public:
  DivisionRules(int lastTick, std::size_t wanted) : _lastTick(lastTick), _most(std::max(wanted, EQUAL_JUMPS)) {}

  [[nodiscard]] std::optional<Landings> put(Landings landings, int tick) const override {
    // The first two clicks set the whole and the size. From then on the tick is ignored and the
    // size comes off the last landing: 12, 9 goes on to 6, 3, 0, and -3 is refused.
    const int next = landings.size() < 2 ? tick : landings.back() - size(landings);
    const bool stays = !landings.empty() && next == landings.back();
    if (full(landings) || stays || next < 0 || next > _lastTick) return std::nullopt;
    landings.push_back(next);
    return landings;
  }
  [[nodiscard]] Landings moved(Landings landings, std::size_t which, int tick) const override {
    if (which == 0) return back(tick, size(landings), landings.size());
    // The distance from the landing before becomes the size of all jumps back: 12, 9, 6 with the
    // last carried to 5 gives 4, so 12, 8, 4.
    const int newSize = landings.at(which - 1) - tick;
    return newSize == 0 ? landings : back(landings.front(), newSize, landings.size());
  }
  // Without the whole, the next point is where the rest goes back from.
  [[nodiscard]] Landings removed(Landings landings, std::size_t which) const override {
    if (which == 0) return without(std::move(landings), 0);
    return back(landings.front(), size(landings), landings.size() - 1);
  }
  // One landing more than `_most`, since the whole is a landing but not one of the equal jumps.
  [[nodiscard]] bool full(const Landings& landings) const override { return landings.size() > _most; }
  [[nodiscard]] int length(const Landings& landings, std::size_t which) const override {
    return which == 0 ? landings.front() : landings.at(which - 1) - landings.at(which);
  }
  // The jump at 1 is not marked as equal, because the one before it leads up to the whole.
  [[nodiscard]] Look look(std::size_t which) const override {
    return which == 0 ? Look{.height = 250, .green = true} : Look{.equal = which > 1};
  }

 private:
  [[nodiscard]] static int size(const Landings& landings) {
    return landings.size() < 2 ? 0 : landings[0] - landings[1];
  }
  [[nodiscard]] Landings back(int whole, int size, std::size_t count) const {
    return equalSteps(whole, -size, count, _lastTick);
  }

  int _lastTick;
  std::size_t _most;
};

}  // namespace

// The first is measured from tick 0, and a jump back counts as positive: 9, 5 gives 9 and 4.
int JumpRules::length(const Landings& landings, std::size_t which) const {
  return std::abs(landings.at(which) - (which == 0 ? 0 : landings.at(which - 1)));
}

std::unique_ptr<JumpRules> markRules(std::size_t numbers) { return std::make_unique<MarkRules>(numbers); }
std::unique_ptr<JumpRules> additionRules(std::size_t addends) { return std::make_unique<AdditionRules>(addends); }
std::unique_ptr<JumpRules> subtractionRules(std::size_t jumps) { return std::make_unique<SubtractionRules>(jumps); }
std::unique_ptr<JumpRules> multiplicationRules(int lastTick, std::size_t wanted) {
  return std::make_unique<MultiplicationRules>(lastTick, wanted);
}
std::unique_ptr<JumpRules> divisionRules(int lastTick, std::size_t wanted) {
  return std::make_unique<DivisionRules>(lastTick, wanted);
}

}  // namespace om
