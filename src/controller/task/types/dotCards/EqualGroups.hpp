#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

// A multiplication or division is so many groups of one size that are the whole together: 3 x 4 = 12 and 12 ÷ 3 = 4 are
// both three groups of 4. What the pupil sees of it is decided here.
namespace om::equalGroups {

// At which positions of a sentence the numbers of the groups stand.
struct Roles {
  // Nothing when it is no multiplication or division of whole numbers.
  static std::optional<Roles> of(const Sentence& sentence);

  // The groups stand on one side of the equals sign, the whole on the other.
  [[nodiscard]] bool groupsFirst() const { return whole > equals; }
  // Which of so many group cards is blank when this number is asked for.
  [[nodiscard]] int blankGroup(std::size_t position, int count) const;

  bool division = false;
  std::size_t sign = 0;
  std::size_t equals = 0;
  std::size_t groups = 0;
  std::size_t size = 0;
  std::size_t whole = 0;
};

// What the pupil completes, by the type of the task: 12 and 15, 13 and 16, 14 and 17.
enum class Asked : char { Cards, CardsAndNumbers, Numbers };
[[nodiscard]] bool isType(int taskType);
[[nodiscard]] Asked askedBy(int taskType);

// What a drop on the cards does.
enum class Drops : char {
  Fill,   // a blank takes it
  Copy,   // all groups take it
  Build,  // it is one more group
};
[[nodiscard]] Drops dropsOf(const Roles& roles, Asked asked, const std::vector<int>& cardBlanks);

inline constexpr int MOST_BUILT = 10;
inline constexpr int MOST_TYPED = 12;  // while the cards follow the numbers

// Where the group cards stand: more than six take two lines.
struct Spot {
  int column = 0;
  int line = 0;  // 0 is the upper one

  friend bool operator==(const Spot&, const Spot&) = default;
};
[[nodiscard]] std::vector<Spot> spots(int groups);
// The groups that a pupil builds begin beside the equals sign, in the lower line.
[[nodiscard]] std::vector<Spot> builtSpots(int groups, bool groupsFirst);

// The groups are counted one by one, and each takes dots of its own value from the whole. Larger dots are opened into
// ten smaller ones where the groups need them.
struct Count {
  static constexpr int LEFT_OVER = -1;

  int steps = 0;             // as many groups find their dots
  std::vector<bool> opened;  // of each dot of the whole, from the highest place
  std::vector<int> taken;    // by which group, of each dot as it is seen then; an opened one counts as its ten
};
[[nodiscard]] Count count(const std::vector<int>& groups, int whole);

}  // namespace om::equalGroups
