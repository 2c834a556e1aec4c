/*
 * Follows a pupil's badges of three kinds from the state loaded at the start to the announcements
 * of new ones. begin and beginRounds load what is already earned without announcing it; later
 * calls add badges, and takeNew hands out each announcement once.
 */
#include "model/BadgeRecord.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

// Those of a kind, from the first: + earned, . not.
std::string earned(const BadgeRecord& record, BadgeKind kind, int count) {
  std::string marks;
  for (int i = 0; i < count; ++i) marks += record.has({kind, i}) ? '+' : '.';
  return marks;
}

// What is announced next: "Points 2", or nothing.
std::string next(BadgeRecord& record) {
  // Taking removes the announcement, so a second call shows whether anything else waits.
  const auto badge = record.takeNew();
  if (!badge) return "";
  const char* const kind = badge->kind == BadgeKind::Points  ? "Points "
                           : badge->kind == BadgeKind::Stage ? "Stage "
                                                             : "Mastery ";
  return kind + std::to_string(badge->index);
}

TEST(BadgeRecordTest, KnowsWhatThePupilBringsAlong) {
  BadgeRecord record;
  // Of the stage values, 1 and 2 count as earned, while 0, 3 and -1 do not. The seventh stage has
  // no value and stays open.
  record.begin(100, {1, 2, 0, 3, -1, 1});
  // Level 1 has round 0 and "1", so it is mastered. Level 2 fails by its "0", level 3 by its round
  // -1 despite a "1", and level 5 has no entry.
  record.beginRounds({0, 0, -1, 1, 0}, {{"1", "1"}, {"2", "0"}, {"3", "1"}, {"4", "1"}});
  EXPECT_EQ(earned(record, BadgeKind::Points, 5), "++...");
  EXPECT_EQ(earned(record, BadgeKind::Stage, 7), "++...+.");
  EXPECT_EQ(earned(record, BadgeKind::Mastery, 5), "+..+.");
  EXPECT_EQ(next(record), "");
}

TEST(BadgeRecordTest, EveryBadgeCanBeEarnedAndIsAnnouncedOnce) {
  BadgeRecord record;
  record.begin(0, {});
  record.beginRounds({}, {});
  const auto expect = [&](const std::string& announced) {
    EXPECT_EQ(next(record), announced);
    EXPECT_EQ(next(record), "");
  };
  for (int i = 0; i < 5; ++i) {
    const int threshold = BadgeRecord::POINTS.at(i);
    // One point short earns nothing, the exact threshold does, and a point more doesn't announce
    // it again.
    record.countPoints(threshold - 1);
    expect("");
    record.countPoints(threshold);
    expect("Points " + std::to_string(i));
    record.countPoints(threshold + 1);
    expect("");
  }
  for (int stage = 1; stage <= 26; ++stage) {
    // Stages and levels count from 1, badges from 0: stage 26 gives badge 25.
    record.finishStage(stage);
    expect("Stage " + std::to_string(stage - 1));
  }
  for (int level = 1; level <= 11; ++level) {
    record.masterLevel(level);
    expect("Mastery " + std::to_string(level - 1));
  }
  EXPECT_EQ(earned(record, BadgeKind::Points, 6), "+++++.");
  EXPECT_EQ(earned(record, BadgeKind::Stage, 27), std::string(26, '+') + ".");
  EXPECT_EQ(earned(record, BadgeKind::Mastery, 12), std::string(11, '+') + ".");
}

TEST(BadgeRecordTest, AnnouncesTheHighestOfAKindAndOneKindAtATime) {
  BadgeRecord record;
  record.countPoints(60);  // nobody has begun yet
  EXPECT_FALSE(record.has({BadgeKind::Points, 0}));

  record.begin(60, {1, 1, 1});
  record.finishStage(4);
  // Points are announced before the stage although the stage came first, and a lower badge passed
  // on the way gets no announcement of its own.
  record.countPoints(500);
  EXPECT_EQ(earned(record, BadgeKind::Points, 5), "+++..");
  EXPECT_EQ(next(record), "Points 2");
  EXPECT_EQ(next(record), "Stage 3");
  record.finishStage(2);  // below what is known
  // Stage 27 and level 0 lie just outside the ranges 1 to 26 and 1 to 11, and are ignored.
  record.finishStage(27);
  record.masterLevel(0);
  EXPECT_EQ(next(record), "");
}

}  // namespace
}  // namespace om
