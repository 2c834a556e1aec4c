/*
 * Checks how a JSON list of labelled blocks becomes the state of stages and boards, and which
 * celebration follows from two such states. recordOf builds the list, the record finds the present
 * block and its board, and stagesStatus feeds boardStates and allStagesDone. dueCelebration
 * compares a new record with the label and board kept from an earlier visit.
 */
#include "controller/board/GameBoardRecord.hpp"

#include <gmock/gmock.h>

#include <map>

#include "controller/board/BoardCelebrations.hpp"
#include "platform/network/Json.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;

// Every block gets tbType "1", even one such as 13.1, so what these tests find out about levels
// comes from the label.
GameBoardRecord recordOf(const std::vector<std::pair<std::string, int>>& blocks) {
  Json list = Json::array();
  for (const auto& [number, status] : blocks) {
    list.push_back({{"tbLabel", "Stage " + number + ":Title"}, {"tbType", "1"}, {"userStatus", status}});
  }
  return GameBoardRecord(list);
}

TEST(BoardBlock, ReadsItsLabel) {
  struct Case {
    std::string label;
    int stage;
    std::string skill;
    std::string focus;
    std::string title;
  };
  // The title ends at a second colon, so "Tens: bars" gives "Tens". Missing parts are empty
  // strings, and a label without a number has stage 0.
  for (const auto& [label, stage, skill, focus, title] : std::vector<Case>{
           {"Stage 9:Equal jumps", 9, "", "", "Equal jumps"},
           {"Stage 3.1:Tens: bars", 3, "1", "", "Tens"},
           {"Stage 12.4.2:Carrying", 12, "4", "2", "Carrying"},
           {"Stage 7", 7, "", "", ""},
           {"", 0, "", "", ""},
       }) {
    const BoardBlock block{.label = label};
    EXPECT_EQ(block.stage(), stage) << label;
    EXPECT_EQ(block.part(1), skill) << label;
    EXPECT_EQ(block.part(2), focus) << label;
    EXPECT_EQ(block.title(), title) << label;
  }
}

TEST(GameBoardRecord, KnowsWhereThePupilIs) {
  // Status 3 marks the present block. Boards count from 0, and board 3 takes in 13, 13.1 and 14
  // but not 12.
  const auto record = recordOf({{"12", 1}, {"13", 1}, {"13.1", 3}, {"14", 0}});
  EXPECT_EQ(record.current()->label, "Stage 13.1:Title");
  EXPECT_EQ(record.board(), 3U);
  EXPECT_EQ(record.blocksOf(3).size(), 3U);
  EXPECT_EQ(recordOf({{"1", 0}}).board(), 0U);
  // With no block of status 3 and the last stages done, the pupil is on the last board, 5.
  EXPECT_EQ(recordOf({{"25", 1}, {"26", 1}}).board(), 5U);
  for (const Json& nothing : {Json(), Json::array(), Json("no list")}) {
    const GameBoardRecord empty(nothing);
    EXPECT_TRUE(empty.empty());
    EXPECT_EQ(empty.current(), nullptr);
    EXPECT_EQ(empty.board(), 0U);
  }
}

TEST(GameBoardRecord, GivesStagesAndBoardsTheirStates) {
  std::vector<int> availability(26, -1);
  std::fill(availability.begin(), availability.begin() + 10, 0);
  // The fifth stage stays the present one whatever its other blocks say; the last is not available.
  const auto record = recordOf({{"1", 1}, {"2", 0}, {"2.1", 2}, {"3", 1}, {"4", 1}, {"5", 3}, {"5.1", 1}, {"26", 1}});
  const auto stages = record.stagesStatus(availability);
  // Stage 2 has status 0 itself but gets 2 from its block 2.1. Stage 6 is not in the record and
  // keeps the 0 of its availability.
  EXPECT_THAT(std::vector(stages.begin(), stages.begin() + 6), ElementsAre(1, 2, 1, 1, 3, 0));
  EXPECT_EQ(stages.back(), -1);
  EXPECT_THAT(boardStates(stages), ElementsAre(1, 3, 0, -1, -1, -1));
  EXPECT_FALSE(allStagesDone(stages));
  // Both 1 and 2 count as done and -1 is passed over, whereas the list above still holds a 3 and
  // zeros.
  EXPECT_TRUE(allStagesDone({1, 2, -1}));
  // One open stage among finished ones keeps the whole board at 0.
  EXPECT_EQ(boardStates({1, 0, 2}).front(), 0);
}

TEST(BoardCelebrations, CelebratesTheGreatestStepAlone) {
  const auto after = [](const std::string& before, const std::string& now, bool earlyExit = false) {
    const auto old = recordOf({{before, 3}});
    return dueCelebration(recordOf({{now, 3}}), BoardPath::Visit{old.current()->label, old.board()}, earlyExit);
  };
  // This step changes the stage as well as the board, and the board wins.
  EXPECT_EQ(after("4.2", "5"), Celebration::NEW_BOARD);
  EXPECT_EQ(after("2.2", "3"), Celebration::NEW_STAGE);
  EXPECT_EQ(after("2.1", "2.2"), Celebration::NEW_SKILL);
  EXPECT_EQ(after("2", "2.1"), Celebration::NONE);  // left at the last task, with points lost
  EXPECT_EQ(after("2.1", "2.1.1"), Celebration::NONE);
  EXPECT_EQ(after("2.1", "2.1"), Celebration::NONE);
  EXPECT_EQ(after("2.2", "3", true), Celebration::EARLY_EXIT);
  EXPECT_EQ(dueCelebration(recordOf({{"3", 3}}), {}, false), Celebration::NONE);
  // A record without a present block celebrates nothing, even after an earlier visit.
  EXPECT_EQ(dueCelebration(recordOf({{"3", 1}}), BoardPath::Visit{"Stage 2:Title", 0}, false), Celebration::NONE);
}

}  // namespace
}  // namespace om
