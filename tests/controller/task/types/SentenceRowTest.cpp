/*
 * Builds a row of items from a sentence and checks which become blanks, how they are spaced and
 * which words they carry. ComparisonWords::of reads the sign and picks a word for each side, and
 * buildSentenceRow gives these to the items beside it.
 */
#include "controller/task/types/SentenceRow.hpp"

#include <gtest/gtest.h>

#include "tests/controller/task/ItemsTest.hpp"

namespace om {
namespace {

Sentence sentence(const std::vector<std::string>& texts) {
  Sentence tokens;
  for (const auto& text : texts) tokens.emplace_back(text);
  return tokens;
}

class SentenceRowTest : public ItemsTest {};

TEST_F(SentenceRowTest, PutsATaskSideBySideWithItsBlanksAndWords) {
  const auto comparison = sentence({"34", ">", "8"});
  // The 2 is the index of the token to be asked for, here the 8.
  const auto items = buildSentenceRow(*row, {"numbers", {2}}, comparison,
                                      {.words = ComparisonWords::of(comparison, "equal", "greater", "less")});
  ASSERT_EQ(items.size(), 3U);
  EXPECT_FALSE(items[0]->isFill());
  EXPECT_TRUE(items[2]->isFill());
  EXPECT_EQ(items[0]->word(), "greater");
  EXPECT_EQ(items[1]->word(), "");
  EXPECT_EQ(items[2]->word(), "less");
  for (std::size_t i = 1; i < items.size(); ++i) {
    // Each item begins 15 behind the right edge of the one before, whether it is a blank or not.
    EXPECT_EQ(items[i]->x(), items[i - 1]->x() + items[i - 1]->width() + 15);
  }
}

TEST(ComparisonWordsTest, FollowTheSign) {
  struct Case {
    std::vector<std::string> texts;
    std::string before;
    std::string after;
  };
  // The sign may stand anywhere, as the = in the last case does, and lessmodel orders the sides
  // just as a less-than sign would.
  for (const auto& [texts, before, after] : std::vector<Case>{{{"3", "=", "3"}, "same", "same"},
                                                              {{"3", ">", "2"}, "more", "less"},
                                                              {{"3", "lessmodel", "4"}, "less", "more"},
                                                              {{"1", "+", "2", "=", "3"}, "same", "same"}}) {
    const auto words = ComparisonWords::of(sentence(texts), "same", "more", "less");
    ASSERT_TRUE(words);
    EXPECT_EQ(words->before, before);
    EXPECT_EQ(words->after, after);
  }
  // Without a sign to compare by there are no words, and the result is empty.
  EXPECT_FALSE(ComparisonWords::of(sentence({"3", "4", "5"}), "same", "more", "less"));
}

}  // namespace
}  // namespace om
