/*
 * Turns numbers into dots and pairs them off, place by place. prove() sorts the dots of each side
 * into those that are there and those to be taken away, lets takeAway() settle both sides, and
 * then has compare() set what remains against each other. Both work from the lowest place up,
 * because opening a higher dot changes the places above the current one. The list of steps ends
 * with the first one that leaves dots alone. proveMoved() pairs digits of two numbers directly,
 * without opening.
 */
#include "controller/task/types/dotCards/DotProof.hpp"

#include <algorithm>
#include <array>
#include <iterator>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om::DotProof {

namespace {

using Units = std::vector<Unit>;

constexpr int LOWEST = static_cast<int>(Place::Thousandths);
constexpr int HIGHEST = static_cast<int>(Place::Thousands);

// The units of several numbers, by places.
class Heap {
 public:
  void add(std::size_t item, const std::string& value) {
    for (int place = LOWEST; place <= HIGHEST; ++place) {
      const Units units = unitsOf(item, value, static_cast<Place>(place));
      at(place).insert(at(place).end(), units.begin(), units.end());
    }
  }

  // Places are counted from LOWEST; one outside the range throws.
  [[nodiscard]] Units& at(int place) { return _places.at(static_cast<std::size_t>(place - LOWEST)); }

  // Ten more of this place out of a higher unit; false when there is none.
  bool open(int place, Units& opened) {
    // The nearest higher place that has a dot, so that as few as possible are opened.
    int from = place + 1;
    while (from <= HIGHEST && at(from).empty()) ++from;
    if (from > HIGHEST) return false;
    // Works down one place at a time. To get ones from a lone hundred, it becomes ten tens and the
    // last of these ten ones: nine tens stay, and both the hundred and the ten are listed as
    // opened.
    for (; from > place; --from) {
      const Unit unit = takeLastOfFirstCard(at(from));
      opened.push_back(unit);
      Units small;
      for (std::size_t i = 0; i < 10; ++i) {
        small.push_back(unit);
        small.back().inside.push_back(i);
      }
      // In front of the dots already there, so takeAway(), which works from the back, uses up the
      // old ones first.
      at(from - 1).insert(at(from - 1).begin(), small.begin(), small.end());
    }
    return true;
  }

 private:
  // The units must not be empty. In 20 + 30 the second ten of the 20 goes first, not one of the
  // 30.
  static Unit takeLastOfFirstCard(Units& units) {
    const std::size_t item = units.front().item;
    const auto end = std::find_if(units.begin(), units.end(), [item](const Unit& unit) { return unit.item != item; });
    Unit taken = *std::prev(end);
    units.erase(std::prev(end));
    return taken;
  }

  std::array<Units, HIGHEST - LOWEST + 1> _places;
};

struct Side {
  Heap there;
  Heap taken;
};

// What is to be taken away goes together with as much of what there is, the last dots first.
Step takeAway(Side& side, int place) {
  Step step{.takesAway = true};
  // These refer to the lists inside the heaps, so they see the dots that open() adds.
  Units& there = side.there.at(place);
  Units& taken = side.taken.at(place);
  while (there.size() < taken.size() && side.there.open(place, step.opened)) continue;
  while (!there.empty() && !taken.empty()) {
    step.pairs.emplace_back(taken.back(), there.back());
    taken.pop_back();
    there.pop_back();
  }
  // Whatever is still to be taken away had no partner even after opening: the side would fall
  // below zero.
  step.alone = taken;
  return step;
}

// Only a higher dot can pair off with what one side has more: always where there are ten more, and where it has none.
bool lacksDots(std::size_t here, std::size_t other) {
  // So 2 against 12, 0 against 3 and 7 against 10 call for opening, but 3 against 5 does not:
  // there two dots are left alone.
  return other >= here + 10 || (other > here && (here == 0 || (here < 10 && other >= 10)));
}

Step compare(Heap& left, Heap& right, int place) {
  Units opened;
  Units& one = left.at(place);
  Units& other = right.at(place);
  while (lacksDots(one.size(), other.size()) && left.open(place, opened)) continue;
  while (lacksDots(other.size(), one.size()) && right.open(place, opened)) continue;
  Step step = pairOff(one, other);
  // Put in afterwards, since pairOff() makes a new step; it holds what both sides opened.
  step.opened = opened;
  return step;
}

bool saysNothing(const Step& step) { return step.pairs.empty() && step.alone.empty(); }

}  // namespace

std::vector<Unit> unitsOf(std::size_t item, const std::string& value, Place place) {
  const auto count = static_cast<std::size_t>(StringUtil::digitAt(value, place));
  Units units;
  for (std::size_t dot = 0; dot < count; ++dot) units.push_back({item, place, dot});
  return units;
}

Step pairOff(const std::vector<Unit>& one, const std::vector<Unit>& other) {
  Step step;
  const std::size_t common = std::min(one.size(), other.size());
  for (std::size_t i = 0; i < common; ++i) step.pairs.emplace_back(one[i], other[i]);
  // With 5 against 3 the last two of the five are left alone; with equal numbers nothing is.
  const Units& longer = one.size() > other.size() ? one : other;
  step.alone.assign(longer.begin() + static_cast<std::ptrdiff_t>(common), longer.end());
  return step;
}

// For 7 + 5 = 12 the left has twelve ones and the right two, so the right opens its ten. Twelve
// pairs come out, the tens are empty on both sides, and one step is the whole proof.
std::vector<Step> prove(const std::vector<std::string>& sentence) {
  std::array<Side, 2> sides;
  auto* side = &sides.front();
  bool minus = false;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    if (isNumber(sentence[i])) {
      (minus ? side->taken : side->there).add(i, sentence[i]);
    } else {
      // A minus holds until the next sign, so an equals sign ends it too.
      minus = sentence[i] == "-";
      if (sentence[i] == "=") side = &sides.back();
    }
  }
  std::vector<Step> steps;
  const auto goesOn = [&steps](Step step) {
    // Read before the step is moved into the list.
    const bool paired = step.alone.empty();
    if (!saysNothing(step)) steps.push_back(std::move(step));
    return paired;
  };
  for (Side& each : sides) {
    for (int place = LOWEST; place <= HIGHEST; ++place) {
      if (!goesOn(takeAway(each, place))) return steps;
    }
  }
  for (int place = LOWEST; place <= HIGHEST; ++place) {
    if (!goesOn(compare(sides.front().there, sides.back().there, place))) return steps;
  }
  return steps;
}

std::vector<Step> proveMoved(const std::vector<std::string>& sentence, std::size_t from, std::size_t to, int places) {
  std::vector<Step> steps;
  // Wider than the usual places by the shift, so that digits of either number at the edge are
  // still met. For 23 and 230 the two tens pair with the hundreds, then the three ones with the
  // tens.
  for (int place = HIGHEST + std::abs(places); place >= LOWEST - std::abs(places); --place) {
    const Step step = pairOff(unitsOf(from, sentence.at(from), static_cast<Place>(place)),
                              unitsOf(to, sentence.at(to), static_cast<Place>(place + places)));
    if (saysNothing(step)) continue;
    steps.push_back(step);
    if (!step.alone.empty()) break;
  }
  return steps;
}

}  // namespace om::DotProof
