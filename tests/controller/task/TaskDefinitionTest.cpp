/*
 * Checks how a stored task, given as JSON fields, is read into a TaskDefinition and how its tokens
 * are then joined. Reading yields nothing when the sentences or rows are unusable. Joining runs in
 * two stages, first fractions and decimals, then a whole number with its fraction, and the
 * positions of blanks and audio have to move along with the tokens.
 */
#include "controller/task/TaskDefinition.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

// One bad sentence refuses the whole task: the fifth case has a sound first sentence and an empty
// second one. A list may stand in for a token, as ["5","6"] does, but not when it is empty.
TEST(TaskDefinitionTest, RefusesWhatNoTaskCanBeBuiltOf) {
  const struct {
    const char* sentences;
    const char* rows;
    bool good;
  } cases[] = {
      {R"([["2","+","3","=","5"]])", R"([{"bars":[4]}])", true},
      {R"([["2","+","3","=",["5","6"]]])", R"([{"grid":[]}])", true},
      {R"([["23","x","14","=","322"]])", R"([{"numbers":[4,12]}])", true},  // grids count further places
      {R"([["2","+","3","=","5"]])", "[]", false},
      {R"([["2","+","3","=","5"],[]])", R"([{"bars":[4]}])", false},
      {R"([["2","+","3","=",[]]])", R"([{"bars":[4]}])", false},
      {"[]", R"([{"bars":[4]}])", false},
      {R"([["2147483647","+","1","=","5"]])", R"([{"bars":[4]}])", false},
  };
  for (const auto& [sentences, rows, good] : cases) {
    EXPECT_EQ(TaskDefinition::read({{"taskArray", sentences}, {"displayArray", rows}}).has_value(), good)
        << sentences << " in " << rows;
  }
}

TEST(TaskDefinitionTest, JoinsWhatIsOneAmount) {
  const struct {
    std::vector<std::string> tokens;
    std::vector<std::string> joined;
  } cases[] = {
      {{"2", "1", "f", "4", "+", "1", "f", "4"}, {"2 1/4", "+", "1/4"}},
      {{"3", "d", "10", "=", "0.3"}, {"0.3", "=", "0.3"}},
      {{"0", "1", "f", "4", "2", "f", "4"}, {"0", "1/4", "2/4"}},  // labels of a line
      {{"3", "f", "4", "1", "1", "1", "f", "4"}, {"3/4", "1", "1 1/4"}},
  };
  for (const auto& [tokens, joined] : cases) {
    const auto asSentence = [](const std::vector<std::string>& texts) { return Sentence(texts.begin(), texts.end()); };
    // The order matters: 2, 1, f, 4 has to become 2, 1/4 before it can become 2 1/4. A 0 stays
    // apart from the fraction behind it, and of 1, 1, 1/4 only the nearer 1 is taken in.
    EXPECT_EQ(joinMixedNumbers(joinAmounts(asSentence(tokens)).tokens).tokens, asSentence(joined));
  }
}

TEST(TaskDefinitionTest, AMixedNumberIsOnePlaceForBlanksAndDirections) {
  const auto task = withJoinedAmounts(
      *TaskDefinition::read({{"taskArray", R"([["1","1","f","4","+","1","2","f","4","=","2","3","f","4"]])"},
                             {"displayArray", R"([{"numbers":[3,4]},{"numberLine":[-1]}])"},
                             {"audReqArray", "[0,1,3,4]"}}));
  // Positions count the sentence with its fractions already joined: 1, 1/4, +, 1, 2/4, =, 2, 3/4.
  // So 3 and 4 are both parts of 1 2/4, which becomes place 2, and the two blanks merge into one.
  EXPECT_EQ(task.rows.front().fills, std::vector{2});
  EXPECT_EQ(task.audioPositions, (std::vector{0, 2}));
}

TEST(TaskDefinitionTest, ABlankWordProblemIsNone) {
  Json task = {{"taskArray", R"([["2","+","3","=","5"]])"}, {"displayArray", R"([{"bars":[4]}])"}, {"wp", " "}};
  EXPECT_FALSE(TaskDefinition::read(task)->wordProblem);
  task["wp"] = "How many?";
  EXPECT_EQ(TaskDefinition::read(task)->wordProblem, "How many?");
}

}  // namespace
}  // namespace om
