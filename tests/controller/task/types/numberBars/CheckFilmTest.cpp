/*
 * Tests the film that proves or disproves an answer by moving bars, without drawing it. partsOf
 * turns a written sum into parts, CheckFilm::of makes scenes from them, and helpers judge these
 * scenes as a viewer would: looksRight reads the last one, jumps compares neighbours. Some tests
 * list exact new bars for chosen sums, others sweep many numbers and check only that right looks
 * right and wrong looks wrong. BarPile, which gives the size of stacked bars, is compared with the
 * real picture of a bar.
 */
#include "controller/task/types/numberBars/checking/CheckFilm.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <sstream>

#include "controller/task/types/numberBars/checking/BarPile.hpp"
#include "platform/Numbers.hpp"
#include "tests/support/TestPlatform.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/numberBars/BarView.hpp"

namespace om {
namespace {

using End = CheckFilm::End;
using Bars = std::vector<CheckFilm::Bar>;

// Each number is split by place, so "13 - 5 = 8" gives 10, 3, 5 and 8, where 5 is marked as taken
// and 8 as right of the equals sign.
std::vector<SumPart> partsOf(const std::string& sum) {
  std::istringstream tokens(sum);
  std::vector<SumPart> parts;
  bool right = false;
  bool taken = false;
  for (std::string token; tokens >> token;) {
    if (token == "=") right = true;
    if (!StringUtil::isSign(token)) {
      for (const auto& part : StringUtil::separate(token)) parts.push_back({toInt(part), right, taken});
    }
    // Set after the number has been stored, so a minus marks all parts of the next number and
    // nothing behind it. The side, in contrast, stays right once "=" has been read.
    taken = token == "-";
  }
  return parts;
}

CheckFilm filmOf(const std::string& sum) { return CheckFilm::of(partsOf(sum), 64); }

// Works on a copy: the scene keeps its hidden bars, because jumps relies on a bar having the same
// index in every scene.
Bars seenIn(const CheckFilm::Scene& scene) {
  Bars seen = scene.bars;
  std::erase_if(seen, [](const CheckFilm::Bar& bar) { return bar.alpha == 0; });
  return seen;
}

bool near(Point a, Point b) { return std::abs(a.x - b.x) < 0.01 && std::abs(a.y - b.y) < 0.01; }

// What a pupil sees at the end.
bool looksRight(const CheckFilm& film) {
  const Bars bars = seenIn(film.scenes.back());
  if (film.end == End::BelowZero) return false;
  // By height, either no bar but zeros is left, or exactly two visible bars reach the common top.
  if (film.end == End::Height) {
    return std::all_of(bars.begin(), bars.end(), [](const CheckFilm::Bar& bar) { return bar.value == 0; }) ||
           (bars.size() > 1 && std::count_if(bars.begin(), bars.end(), [&](const CheckFilm::Bar& bar) {
                                 return std::abs(bar.at.y - film.top()) < 0.01;
                               }) == 2);
  }
  return std::all_of(bars.begin(), bars.end(), [&](const CheckFilm::Bar& bar) {
    // By meeting, every visible bar is translucent and lies on exactly one other of the same
    // value. The count is 2 because a bar also finds itself.
    return bar.alpha < 1 && std::count_if(bars.begin(), bars.end(), [&](const CheckFilm::Bar& other) {
                              return other.value == bar.value && near(other.at, bar.at);
                            }) == 2;
  });
}

// Bars may take the place of others at once, but none moves without taking its time.
bool jumps(const CheckFilm& film) {
  for (std::size_t i = 1; i < film.scenes.size(); ++i) {
    const Bars& before = film.scenes[i - 1].bars;
    const Bars& now = film.scenes[i].bars;
    // Only scenes of zero seconds can jump. Bars are matched by index, and those added in the
    // later scene lie beyond before.size(), so a new bar may appear anywhere. A hidden bar may
    // also move at once.
    for (std::size_t bar = 0; bar < before.size() && film.scenes[i].seconds == 0; ++bar) {
      if (now[bar].alpha > 0 && !near(before[bar].at, now[bar].at)) return true;
    }
  }
  return false;
}

TEST(BarPileTest, IsAsLargeAsTheBarOfItsSum) {
  const TestPlatform platform;
  const struct {
    Place place;
    int first, second;
  } cases[] = {{Place::Ones, 3, 5},
               {Place::Ones, 0, 4},
               {Place::Tens, 20, 30},
               {Place::Hundreds, 100, 800},
               {Place::Thousands, 1000, 2000}};
  for (const auto& [place, first, second] : cases) {
    const int sum = first + second;
    const BarPile pile{place, sum};
    const Rect whole = pile.bar(sum);
    // The second bar is laid on top of the first, so 3 and 5 together must cover the same area as
    // a single 8.
    const Rect both = pile.bar(first).joined(pile.bar(second, first));
    const numberBars::BarView picture({numberText(sum)}, true);
    for (const Rect& rect : {whole, both}) {
      EXPECT_NEAR(rect.width, picture.width(), 0.01) << sum;
      EXPECT_NEAR(rect.height, picture.height(), 0.01) << sum;
    }
    EXPECT_NEAR(both.top(), whole.top(), 0.01) << sum;
  }
  // Ten ones stacked up are as high as one ten, which lets 10 - 3 be shown without opening the
  // ten.
  EXPECT_EQ(BarPile{Place::Ones}.bar(10).height, BarPile{Place::Tens}.bar(10).height);
}

// Bars beyond the parts of the sentence were made by the film. For 8 + 5 = 13 they are 10 and 3,
// the traded sum; for 40 - 3 = 37 the 40 first opens into 30 and 10. 6 + 4 = 10 needs none.
TEST(CheckFilmTest, TradesAndOpensWhatTheSumNeeds) {
  const struct {
    const char* sum;
    const char* newBars;  // in the order in which they appear
    End end;
  } cases[] = {
      {"3 + 4 = 7", "7", End::Height},
      {"6 + 4 = 10", "", End::Height},
      {"8 + 5 = 13", "10 3", End::Meeting},
      {"16 + 4 = 20", "10 20", End::Meeting},
      {"8 + 9 + 7 = 24", "10 10 4 20", End::Meeting},
      {"645 + 478 = 1123", "10 3 100 20 1000 100", End::Meeting},
      {"13 - 5 = 8", "5 8", End::Height},
      {"40 - 3 = 37", "30 10 3 7", End::Meeting},
      {"103 - 5 = 98", "90 10 5 8", End::Meeting},
      {"10 - 3 = 7", "3 7", End::Height},
      {"7 = 10 - 3", "3 7", End::Height},
      {"100 - 30 = 70", "70 30", End::Meeting},
      {"100 - 35 = 65", "90 10 5 5 60 30", End::Meeting},
      {"20 - 20 = 0", "0", End::Height},
      {"10 - 10 = 0", "0", End::Height},
      {"5 + 8 - 3 = 10", "3 10", End::Height},
      {"9 - 3 + 6 = 12", "3 10 2", End::Meeting},
      {"90 - 30 + 60 = 120", "100 20 30", End::Meeting},
      {"9 + 9 - 8 - 7 = 3", "10 5 3", End::Height},
      {"3 - 5 = 2", "", End::BelowZero},
  };
  for (const auto& [sum, newBars, end] : cases) {
    const CheckFilm film = filmOf(sum);
    std::string appeared;
    const Bars& bars = film.scenes.back().bars;
    // New bars are appended behind the given ones, so the number of parts is the index of the
    // first new bar.
    for (std::size_t i = partsOf(sum).size(); i < bars.size(); ++i) {
      appeared += (appeared.empty() ? "" : " ") + numberText(bars[i].value);
    }
    EXPECT_EQ(appeared, newBars) << sum;
    EXPECT_EQ(film.end, end) << sum;
  }
}

TEST(CheckFilmTest, ProvesRightAnswersRightAndWrongOnesWrong) {
  const int numbers[] = {0,  1,  2,  5,   8,   9,   10,  11,  19,  20,   30,  37,
                         45, 90, 99, 100, 101, 190, 205, 900, 999, 1000, 1200};
  for (const int a : numbers) {
    for (const int b : numbers) {
      for (const bool plus : {true, false}) {
        const int result = plus ? a + b : a - b;
        const std::string sum = numberText(a) + (plus ? " + " : " - ") + numberText(b);
        for (const int off : {0, 1, -1, 10, 100}) {
          // A negative answer cannot be written as a sentence here. A negative result with a
          // larger offset stays in: 1 - 2 with 10 gives "1 - 2 = 9", which must look wrong.
          if (result + off < 0) continue;
          const bool right = off == 0 && result >= 0;
          const std::string answer = numberText(result + off);
          for (const bool sumFirst : {true, false}) {
            std::string sentence = sumFirst ? sum : answer;
            sentence += " = ";
            sentence += sumFirst ? answer : sum;
            const CheckFilm film = filmOf(sentence);
            EXPECT_EQ(looksRight(film), right) << sentence;
            // A surplus is reported for each wrong answer, except where the sum already fell below
            // zero and nothing is left to compare.
            EXPECT_EQ(film.surplus.empty(), right || film.end == End::BelowZero) << sentence;
            EXPECT_FALSE(jumps(film)) << sentence;
          }
        }
      }
    }
  }
}

// Over the whole range: the groups meet their whole, and what is too much or lacks stands out.
TEST(CheckFilmTest, LaysEqualGroupsOnTheirWhole) {
  for (int groups = 0; groups <= 12; ++groups) {
    for (int amount = 0; amount <= 100; ++amount) {
      for (const int off : {0, 1, -1, 10, 100}) {
        // The offset is added to the whole alone: 3 groups of 4 with 1 become "13 = 4 4 4". Zero
        // groups leave the right side empty, as in "1 =".
        const int whole = groups * amount + off;
        if (whole < 0) continue;
        std::string sentence = numberText(whole) + " =";
        for (int i = 0; i < groups; ++i) sentence += " " + numberText(amount);
        const CheckFilm film = CheckFilm::of(partsOf(sentence), 64, true);
        const CheckFilm::Scene& met = film.scenes.back();
        int both = 0;
        int standsOut = 0;
        // Bars that found their counterpart are translucent, the rest stay opaque.
        for (const CheckFilm::Bar& bar : seenIn(met)) (bar.alpha < 1 ? both : standsOut) += bar.value;
        EXPECT_EQ(film.end, End::Meeting) << sentence;
        // Trading and opening may change the bars but not their total: for "13 = 4 4 4" the
        // visible values add up to 25.
        EXPECT_EQ(both + standsOut, whole + groups * amount) << sentence;
        EXPECT_EQ(standsOut > 0, off != 0) << sentence;
        EXPECT_LE(film.room.height, 28 * 17 + 40) << sentence;
        EXPECT_FALSE(jumps(film)) << sentence;
      }
    }
  }
}

TEST(CheckFilmTest, ProvesSumsOfThreeNumbers) {
  const int numbers[] = {4, 6, 7, 8, 15, 39, 46, 85, 140, 212};
  for (const int a : numbers) {
    for (const int b : numbers) {
      for (const int c : numbers) {
        // Sums that would fall below zero are left out, since they have no answer to prove.
        if (a + b < c) continue;
        const std::string sentence =
            numberText(a) + " + " + numberText(b) + " - " + numberText(c) + " = " + numberText(a + b - c);
        EXPECT_TRUE(looksRight(filmOf(sentence))) << sentence;
      }
    }
  }
}

}  // namespace
}  // namespace om
