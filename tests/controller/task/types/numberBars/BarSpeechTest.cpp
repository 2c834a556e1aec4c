/*
 * Compares the sound cues of a bar sentence with expected lists, written as text. spoken runs a
 * sentence through BarSpeech and joins file and position of each cue, so one string checks the
 * choice, order and timing marks together. The last test looks at the sounds requested in advance
 * instead.
 */
#include "controller/task/types/numberBars/BarSpeech.hpp"

#include <gtest/gtest.h>

#include <utility>

#include "model/AppModel.hpp"

namespace om {
namespace {

std::string spoken(int taskType, const std::vector<std::string>& values) {
  Sentence task;
  for (const auto& value : values) task.emplace_back(value);
  std::string text;
  // A cue without a position is written as -1, so that it differs from one at the first token, 0.
  for (const auto& cue : BarSpeech::sentence(values, taskType, task)) {
    text += cue.file + "@" + std::to_string(cue.pos.value_or(-1)) + " ";
  }
  return text;
}

// In type 1 each bar has a tone: 120 is two bars, so it sounds twice at position 0. Rising rows
// start at bar1, falling ones at bar7, and an eighth bar repeats bar7. In type 6 just the last
// part of the last number takes the closing form, as in pre_300 post_57.
TEST(BarSpeechTest, TellsASentenceInTheWordsOfItsTask) {
  const struct {
    int taskType;
    std::vector<std::string> values;
    const char* text;
  } cases[] = {
      {1, {"3", "5", "7"}, "bar1@0 bar2@1 bar3@2 "},
      {1, {"9", "7", "5"}, "bar7@0 bar6@1 bar5@2 "},
      {1, {"120", "5"}, "bar7@0 bar6@0 bar5@1 "},
      {1, {"1", "2", "3", "4", "5", "6", "7", "8"}, "bar1@0 bar2@1 bar3@2 bar4@3 bar5@4 bar6@5 bar7@6 bar7@7 "},
      {3, {"7", ">", "4"}, "pre_thisBar@0 isTallerThan@1 post_thisBar@2 "},
      {4, {"45", "<", "67"}, "pre_45@0 isLessThan@1 post_67@2 "},
      {6, {"345", "+", "12", "=", "357"}, "pre_300@0 pre_45@0 plus@1 pre_12@2 equals@3 pre_300@4 post_57@4 "},
  };
  for (const auto& test : cases) EXPECT_EQ(spoken(test.taskType, test.values), test.text);
}

TEST(BarSpeechTest, ANumberHasAsManyTonesInEveryLanguage) {
  // langDir is static and outlives the test, so it is put back at the end. EXPECT rather than
  // ASSERT lets a failure still reach that line.
  const std::string before = std::exchange(AppModel::langDir, "/audio/british/");
  EXPECT_EQ(spoken(1, {"100", "110", "120"}), "bar1@0 bar2@1 bar3@1 bar4@2 bar5@2 ");
  AppModel::langDir = before;
}

// A comparison may accept many numbers, and the task waits for all that is asked for here.
TEST(BarSpeechTest, AsksForNoSoundThatIsNeverSpoken) {
  const Sentence task = {Token("45"), Token("<"), Token(std::vector<std::string>{"67", "158"})};
  std::string numbers;
  for (const auto& cue : BarSpeech::soundsOf(task, 4, {})) {
    if (cue.file.starts_with("pre_") || cue.file.starts_with("post_")) numbers += cue.file + " ";
  }
  // 158 is spoken in two parts, so its closing form is wanted for 58 alone; a post_100 or pre_67
  // would be waited for in vain.
  EXPECT_EQ(numbers, "post_45 pre_45 post_67 pre_100 post_58 ");
}

}  // namespace
}  // namespace om
