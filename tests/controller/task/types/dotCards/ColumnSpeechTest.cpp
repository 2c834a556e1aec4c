/*
 * Checks the words spoken about each column of a written sum or difference. columnMethod::written
 * gives the columns, and columnSpeech makes a sentence and a total of each. Some cases compare the
 * names of the sound files word by word. The last test lets heard reckon the words out again, as a
 * listener would, and asks that both the sentence and the total come to the amount in the column.
 */
#include "controller/task/types/dotCards/ColumnSpeech.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "platform/Numbers.hpp"
#include "tests/controller/task/types/dotCards/EveryPair.hpp"

namespace om {
namespace {

// "pre_5 plus pre_8 equals post_13 | ..."
std::string spoken(const std::vector<std::string>& numbers, const std::string& answer, bool takesAway) {
  std::string text;
  for (const auto& column : columnMethod::written(numbers, answer, takesAway)) {
    if (!text.empty()) text += "| ";
    // The sentence ends with its equals and the total follows, so the two read as one. A space
    // comes after each word, also the last, which is why the expected texts end with one.
    for (const auto& words : {columnSpeech::sentence(column, numbers, takesAway), columnSpeech::total(column)}) {
      for (const auto& word : words) text += word.file + " ";
    }
  }
  return text;
}

TEST(ColumnSpeechTest, SaysEachColumnOfTheWrittenMethod) {
  EXPECT_EQ(spoken({"45", "38"}, "83", false),
            "pre_5 plus pre_8 equals post_13 | pre_10 plus pre_40 plus pre_30 equals post_80 ");
  EXPECT_EQ(spoken({"6", "7"}, "13", false), "pre_6 plus pre_7 equals post_13 | pre_10 equals post_10 ");
  EXPECT_EQ(spoken({"123", "45"}, "168", false),
            "pre_3 plus pre_5 equals post_8 | pre_20 plus pre_40 equals post_60 | pre_100 equals post_100 ");
  EXPECT_EQ(spoken({"52", "17"}, "35", true),
            "pre_10 plus pre_2 minus pre_7 equals post_5 | pre_40 minus pre_10 equals post_30 ");
  EXPECT_EQ(spoken({"521", "27"}, "494", true),
            "pre_10 plus pre_1 minus pre_7 equals post_4 | pre_100 plus pre_10 minus pre_20 equals post_90 | "
            "pre_400 equals post_400 ");
  // Of the hundred that is opened, one ten goes to the ones and 90 stays above the written 0,
  // which is said too: 90 + 0 - 30 = 60. The hundreds are then said as the 300 that are left.
  EXPECT_EQ(spoken({"402", "135"}, "267", true),
            "pre_10 plus pre_2 minus pre_5 equals post_7 | pre_90 plus pre_0 minus pre_30 equals post_60 | "
            "pre_300 minus pre_100 equals post_200 ");
  // A total of 13 hundredths is said as a decimal, point one three. In the ones there is nothing
  // but leading zeros, so no number comes before the equals.
  EXPECT_EQ(spoken({"0.45", "0.38"}, "0.83", false),
            "pre_5 hundredths plus pre_8 hundredths equals point pre_1 post_3 | "
            "pre_1 tenth plus pre_4 tenths plus pre_3 tenths equals point post_8 | equals post_0 ");
  EXPECT_EQ(spoken({"4.5", "7.8"}, "12.3", false),
            "pre_5 tenths plus pre_8 tenths equals pre_1 point post_3 | pre_1 plus pre_4 plus pre_7 equals post_12 | "
            "pre_10 equals post_10 ");
  EXPECT_EQ(spoken({"0.4", "0.6"}, "1", false), "pre_4 tenths plus pre_6 tenths equals post_1 | pre_1 equals post_1 ");
}

// "10 plus 2 minus 7": only the minus stands in the sentence; the plus belongs to the ten above it.
TEST(ColumnSpeechTest, NoSignGlowsAtThePlusOfAnOpenedTen) {
  const std::vector<std::string> numbers = {"52", "17"};
  const auto words = columnSpeech::sentence(columnMethod::written(numbers, "35", true).front(), numbers, true);
  using Of = columnSpeech::Word::Of;
  std::vector<Of> meanings(words.size());
  std::transform(words.begin(), words.end(), meanings.begin(), [](const auto& word) { return word.of; });
  // The words are 10, plus, 2, minus, 7, equals. The first plus belongs to Above with its ten, so
  // the minus is the one word that points to a sign of the sentence.
  EXPECT_EQ(meanings, (std::vector{Of::Above, Of::Above, Of::Number, Of::Sign, Of::Number, Of::Nothing}));
}

// What a listener reckons out of the words, in thousandths.
int heard(const std::vector<columnSpeech::Word>& words) {
  static const std::map<std::string, int> PARTS = {{"tenth", 100}, {"hundredth", 10}, {"thousandth", 1}};
  int all = 0;
  int number = 0;
  int sign = 1;
  int unit = 1000;
  for (const auto& word : words) {
    const std::string& file = word.file;
    // Without its s a plural finds the same part. Signs lose theirs here as well, but then match
    // no part and go on to the last branch.
    const auto parts = PARTS.find(file.back() == 's' ? file.substr(0, file.size() - 1) : file);
    if (parts != PARTS.end()) {
      // Digits were first counted as ones, so five hundredths goes from 5000 to 5000 / 1000 * 10 =
      // 50.
      number = number / 1000 * parts->second;
    } else if (file == "point") {
      unit = 100;
    } else if (const auto digits = file.find('_'); digits != std::string::npos) {
      number += toInt(file.substr(digits + 1)) * unit;
      // After the point each digit is worth a tenth of the one before: one point three is 1000 + 3
      // * 100 = 1300, and point one three is 100 + 30 = 130.
      if (unit < 1000) unit /= 10;
    } else {  // a sign
      all += sign * number;
      number = 0;
      sign = file == "minus" ? -1 : 1;
    }
  }
  return all + sign * number;
}

TEST(ColumnSpeechTest, WhatIsSaidOfAColumnIsTrue) {
  const auto check = [](const std::vector<std::string>& numbers, const std::string& answer, bool takesAway) {
    for (const auto& column : columnMethod::written(numbers, answer, takesAway)) {
      const int total = heard(columnSpeech::total(column));
      const double expected = 1000 * toNumber(columnMethod::amountOf(column.total, column.place));
      // The added half keeps a product that comes out just under a whole thousandth from being cut
      // down to the one below.
      if (total != toInt(expected + 0.5) || heard(columnSpeech::sentence(column, numbers, takesAway)) != total) {
        ADD_FAILURE() << numbers[0] << " " << numbers[1] << " " << answer << ": " << total;
      }
    }
  };
  for (int decimals = 0; decimals <= 3; ++decimals) {
    forEachPair(numbersOf({0, 1, 2, 9}, 3), [&](int greater, int smaller) {
      const std::vector numbers = {withDecimals(greater, decimals), withDecimals(smaller, decimals)};
      check(numbers, withDecimals(greater - smaller, decimals), true);
      check(numbers, withDecimals(greater + smaller, decimals), false);
    });
  }
}

}  // namespace
}  // namespace om
