#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace om {

// In the order in which new ones are announced.
enum class BadgeKind : char { Points, Stage, Mastery };

struct Badge {
  BadgeKind kind = BadgeKind::Points;
  int index = 0;  // among those of its kind, from 0
};

// The badges of the pupil who is signed in, and which of them are still to be announced.
class BadgeRecord {
 public:
  static constexpr std::array<int, 5> POINTS = {50, 100, 500, 1000, 2000};

  // What the pupil brings along is known already and not announced.
  void begin(int points, const std::vector<int>& stagesStatus);
  void beginRounds(const std::vector<int>& availability, const std::map<std::string, std::string>& history);

  void countPoints(int total);
  void finishStage(int stage);  // stages and levels count from 1
  void masterLevel(int level);

  [[nodiscard]] bool has(const Badge& badge) const;
  // The next one to be announced, at most one of each kind: the latest, when it is the highest so far.
  std::optional<Badge> takeNew();

 private:
  struct Set {
    std::set<int> earned;
    int known = -1;  // the highest one that the pupil knows of
    int newest = -1;

    void bringAlong(int index);
    void earn(int index);
  };
  Set& of(BadgeKind kind) { return _sets.at(static_cast<std::size_t>(kind)); }

  std::array<Set, 3> _sets;
  bool _begun = false;
};

}  // namespace om
