/*
 * Holds the rules of equal groups, apart from the display. Roles::of() finds out which number of a
 * sentence plays which part, and dropsOf() derives from the blanks how the pupil answers. The two
 * spot functions arrange the groups in one or two rows. count() shares out the dots of the whole
 * among the groups in turn, using Dots to remember which group took which dot.
 */
#include "controller/task/types/dotCards/EqualGroups.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::equalGroups {

namespace {

constexpr std::size_t TOKENS = 5;
constexpr int ONE_LINE = 6;
constexpr int FIRST_TYPE = 12;
constexpr int LAST_TYPE = 17;

// Digits alone, in each accepted value: a decimal point, a sign or an empty text rules the number
// out.
bool isWhole(const Token& token) {
  const auto& values = token.values();
  return !values.empty() && std::all_of(values.begin(), values.end(), [](const std::string& value) {
    return !value.empty() && value.find_first_not_of("0123456789") == std::string::npos;
  });
}

// The dots of the whole while groups take theirs.
class Dots {
 public:
  explicit Dots(int whole) {
    for (int value = 1000; value > 0; value /= 10) {
      // The thousands are not cut to one digit, so 12000 has twelve such dots, while 1234 gives 1,
      // 2, 3 and 4 dots from the largest place down.
      const int digit = value == 1000 ? whole / value : whole / value % 10;
      for (int i = 0; i < digit; ++i) _dots.push_back({value, {Count::LEFT_OVER}});
    }
  }

  void openAll(int value) {
    for (Dot& dot : _dots) {
      if (dot.value == value) dot.open();
    }
  }

  // Takes dots of at most this value and answers with what is still owed: the ten ones of a ten that came out of a
  // hundred itself are too small to be seen.
  int take(int value, int group) {
    // Largest dots first: 14 takes a ten and four ones. If no ten can be had, it goes on with
    // ones.
    for (int each = 1000; each > 0; each /= 10) {
      while (value >= each && takeOne(each, group)) value -= each;
    }
    return value;
  }

  [[nodiscard]] Count result(int steps) const {
    Count count{.steps = steps, .opened = {}, .taken = {}};
    for (const Dot& dot : _dots) {
      count.opened.push_back(dot.isOpen());
      // A closed dot adds one entry and an open one ten, so readers need the list of opened dots
      // to find their way.
      count.taken.insert(count.taken.end(), dot.taken.begin(), dot.taken.end());
    }
    return count;
  }

 private:
  struct Dot {
    int value;
    std::vector<int> taken;  // of the ten small ones when it is open

    [[nodiscard]] bool isOpen() const { return taken.size() > 1; }
    void open() { taken.assign(10, Count::LEFT_OVER); }
  };

  bool takeOne(int value, int group) {
    for (Dot& dot : _dots) {
      // The small ones in an open dot are worth a tenth of it: a one may be a closed one or a part
      // of an open ten.
      if (dot.value != (dot.isOpen() ? value * 10 : value)) continue;
      const auto free = std::find(dot.taken.begin(), dot.taken.end(), Count::LEFT_OVER);
      if (free == dot.taken.end()) continue;
      *free = group;
      return true;
    }
    // Nothing of this value is free, so the last untouched dot of the next higher value is opened.
    // It goes up one place and no further.
    const auto larger = std::find_if(_dots.rbegin(), _dots.rend(), [value](const Dot& dot) {
      return dot.value == value * 10 && !dot.isOpen() && dot.taken.front() == Count::LEFT_OVER;
    });
    if (larger == _dots.rend()) return false;
    larger->open();
    larger->taken.front() = group;
    return true;
  }

  std::vector<Dot> _dots;
};

}  // namespace

std::optional<Roles> Roles::of(const Sentence& sentence) {
  if (sentence.size() != TOKENS) return std::nullopt;
  // The operation may stand on either side of the equals sign, as in a x b = c or c = a x b.
  for (const std::size_t sign : {std::size_t{1}, std::size_t{3}}) {
    const std::size_t equals = 4 - sign;
    const std::string word = StringUtil::sign(sentence[sign].first());
    if (word != "multiply" && word != "divide") continue;
    if (StringUtil::sign(sentence[equals].first()) != "equals") continue;
    for (const std::size_t number : {0, 2, 4}) {
      if (!isWhole(sentence[number])) return std::nullopt;
    }
    const std::size_t result = sign == 1 ? 4 : 0;
    const std::size_t before = sign - 1;
    const std::size_t after = sign + 1;
    if (word == "multiply") return Roles{false, sign, equals, before, after, result};
    // A division starts from its whole, so that is the number before the sign; in a multiplication
    // it is the result.
    return Roles{true, sign, equals, after, result, before};
  }
  return std::nullopt;
}

int Roles::blankGroup(std::size_t position, int count) const {
  constexpr int THIRD = 2;
  const int last = count - 1;
  if (!division) return position == groups ? 0 : last;
  if (groupsFirst()) return 0;
  // In a division of five groups a blank size is on card 2 and a blank number of groups on card 4.
  // With three groups or fewer both fall on the last card.
  return position == size ? std::min(THIRD, last) : last;
}

bool isType(int taskType) { return taskType >= FIRST_TYPE && taskType <= LAST_TYPE; }

// Needs a type that isType() accepts. 12 and 15 both give 0, as the divisions repeat the order of
// the multiplications.
Asked askedBy(int taskType) { return static_cast<Asked>((taskType - FIRST_TYPE) % 3); }

Drops dropsOf(const Roles& roles, Asked asked, const std::vector<int>& cardBlanks) {
  const auto isBlank = [&](std::size_t position) { return GeneralUtil::contains(cardBlanks, position); };
  if (asked != Asked::Cards || (roles.division && isBlank(roles.whole))) return Drops::Fill;
  // Tested before the size, so building wins when both are blank.
  if (isBlank(roles.groups)) return Drops::Build;
  return isBlank(roles.size) ? Drops::Copy : Drops::Fill;
}

std::vector<Spot> spots(int groups) {
  // Seven groups make four columns, with four in the first row and three in the second. Without
  // groups the loop does not run, so nothing is divided by zero.
  const int columns = groups > ONE_LINE ? (groups + 1) / 2 : groups;
  std::vector<Spot> places;
  places.reserve(static_cast<std::size_t>(groups));
  for (int i = 0; i < groups; ++i) places.push_back({i % columns, i / columns});
  return places;
}

std::vector<Spot> builtSpots(int groups, bool groupsFirst) {
  // Here the second row fills first: of seven groups, 0 to 2 go there and 3 to 6 into the first
  // row. With groupsFirst the columns run from right to left.
  const int lower = groups > ONE_LINE ? groups / 2 : 0;
  const int columns = groups - lower;
  std::vector<Spot> places;
  places.reserve(static_cast<std::size_t>(groups));
  for (int i = 0; i < groups; ++i) {
    const int column = i < lower ? i : i - lower;
    places.push_back({groupsFirst ? columns - 1 - column : column, i < lower ? 1 : 0});
  }
  return places;
}

Count count(const std::vector<int>& groups, int whole) {
  Dots dots(whole);
  const int largest = groups.empty() ? 0 : *std::max_element(groups.begin(), groups.end());
  // Dots larger than the largest group could not go to one group as they are, so they are opened
  // beforehand. For 12 in groups of 4 the ten is opened; the third group then takes its last two
  // small dots and both ones.
  for (int value = 1000; value > largest && value > 1; value /= 10) dots.openAll(value);
  int steps = 0;
  int owed = 0;
  for (const int size : groups) {
    // Ends at the first group that is empty or larger than what is left, so steps counts the
    // groups that found their dots.
    if (size == 0 || size > whole) break;
    whole -= size;
    // What could not be taken is added to the next group's share. With 100 in groups of 4 just
    // tens can be seen: two groups take nothing, the third asks for 12, takes a ten and leaves 2
    // owed.
    owed = dots.take(owed + size, steps);
    ++steps;
  }
  return dots.result(steps);
}

}  // namespace om::equalGroups
