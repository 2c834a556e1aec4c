/*
 * Keeps the badges earned of each kind and finds those to announce. The two begin methods fill in
 * what the pupil already has; later events go through earn, which moves only newest. takeNew
 * compares newest with known and then levels the two, so a badge is handed out once.
 */
#include "model/BadgeRecord.hpp"

#include "model/AppModel.hpp"

namespace om {
namespace {

constexpr int DONE = 1;
constexpr int REPEATED = 2;

int sizeOf(const auto& list) { return static_cast<int>(list.size()); }

}  // namespace

void BadgeRecord::Set::bringAlong(int index) {
  earned.insert(index);
  known = newest = index;
}

void BadgeRecord::Set::earn(int index) {
  earned.insert(index);
  newest = index;
}

// With 120 points the badges for 50 and 100 are brought along, and known becomes 1.
void BadgeRecord::begin(int points, const std::vector<int>& stagesStatus) {
  _begun = true;
  of(BadgeKind::Points).earned.clear();
  for (int i = 0; i < sizeOf(POINTS); ++i) {
    if (points >= POINTS.at(i)) of(BadgeKind::Points).bringAlong(i);
  }
  of(BadgeKind::Stage).earned.clear();
  for (int i = 0; i < sizeOf(stagesStatus); ++i) {
    if (stagesStatus[i] == DONE || stagesStatus[i] == REPEATED) of(BadgeKind::Stage).bringAlong(i);
  }
}

void BadgeRecord::beginRounds(const std::vector<int>& availability, const std::map<std::string, std::string>& history) {
  of(BadgeKind::Mastery).earned.clear();
  for (int i = 0; i < sizeOf(availability); ++i) {
    // The history counts levels from "1", the list from 0.
    const auto level = history.find(std::to_string(i + 1));
    const bool mastered = level != history.end() && level->second == "1";
    if (mastered && availability[i] >= 0) of(BadgeKind::Mastery).bringAlong(i);
  }
}

// The demonstration has points too, but no badges.
void BadgeRecord::countPoints(int total) {
  if (!_begun) return;
  for (int i = 0; i < sizeOf(POINTS); ++i) {
    if (total >= POINTS.at(i) && !has({BadgeKind::Points, i})) of(BadgeKind::Points).earn(i);
  }
}

void BadgeRecord::finishStage(int stage) {
  if (stage >= 1 && stage <= AppModel::stages) of(BadgeKind::Stage).earn(stage - 1);
}

// Mastering a known level again changes nothing to announce, as newest does not pass known.
void BadgeRecord::masterLevel(int level) {
  if (level >= 1 && level <= AppModel::masteryLevels) of(BadgeKind::Mastery).earn(level - 1);
}

bool BadgeRecord::has(const Badge& badge) const {
  return _sets.at(static_cast<std::size_t>(badge.kind)).earned.contains(badge.index);
}

std::optional<Badge> BadgeRecord::takeNew() {
  for (const auto kind : {BadgeKind::Points, BadgeKind::Stage, BadgeKind::Mastery}) {
    Set& set = of(kind);
    // From known 1, a jump to 1050 points earns indexes 2 and 3; only 3 is announced, though has()
    // is true for both.
    if (set.newest <= set.known) continue;
    set.known = set.newest;
    return Badge{kind, set.newest};
  }
  return std::nullopt;
}

}  // namespace om
