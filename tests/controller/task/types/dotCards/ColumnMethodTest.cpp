/*
 * Checks adding and taking away in columns in two ways. Some cases are written out by hand and
 * compared with a short text that told makes of the columns. Many more are reckoned a second time
 * by PlainArithmetic, which finds each column straight from the whole numbers, so that a slip in
 * passing tens along does not repeat itself there. expectPlainArithmetic hands workOut the numbers
 * as text and PlainArithmetic the same numbers as thousandths, then compares the two lists of
 * columns.
 */
#include "controller/task/types/dotCards/ColumnMethod.hpp"

#include <gtest/gtest.h>

#include <array>
#include <numeric>

#include "tests/controller/task/types/dotCards/EveryPair.hpp"

namespace om {
namespace {

using columnMethod::Column;

// What happens in the columns, from the lowest one that has something on: "13 up 1, 8"; "hundreds tens 5".
std::string told(const std::vector<std::string>& numbers, bool takesAway) {
  // Places count from -3 for thousandths over 0 for ones to 3 for thousands, so place + 3 is the
  // index here.
  static const std::array<std::string, 7> NAMES = {"thousandths", "hundredths", "tenths",   "ones",
                                                   "tens",        "hundreds",   "thousands"};
  std::string text;
  for (const Column& column : columnMethod::workOut(numbers, takesAway)) {
    const bool empty = column.total == 0 && column.loans.empty() && column.above == 0;
    // Empty places below the ones are left out until something has been told: 45 + 38 starts at
    // the ones, 0.45 + 0.38 at the hundredths. Later columns are told even when they are 0.
    if (empty && text.empty() && column.place < Place::Ones) continue;
    if (!text.empty()) text += ", ";
    for (const auto& loan : column.loans) {
      text += NAMES.at(static_cast<std::size_t>(loan.from) + 3) + (loan.written ? " " : "* ");
    }
    text += std::to_string(column.total);
    if (column.carried > 0) text += " up " + std::to_string(column.carried);
  }
  return text;
}

TEST(ColumnMethodTest, CarriesAndLends) {
  EXPECT_EQ(told({"45", "38"}, false), "13 up 1, 8, 0, 0");
  EXPECT_EQ(told({"28", "39", "47"}, false), "24 up 2, 11 up 1, 1, 0");
  EXPECT_EQ(told({"0.45", "0.38"}, false), "13 up 1, 8, 0, 0, 0, 0");
  EXPECT_EQ(told({"52", "17"}, true), "tens 5, 3, 0, 0");
  EXPECT_EQ(told({"521", "27"}, true), "tens 4, hundreds 9, 4, 0");
  // The ones need a ten, but there are no tens, so a hundred is opened and nine of its tens stay:
  // 12 - 5 = 7, 9 - 3 = 6, 3 - 1 = 2. The star marks the tens, which lend without a digit of their
  // own to lower.
  EXPECT_EQ(told({"402", "135"}, true), "hundreds tens* 7, 6, 2, 0");
  EXPECT_EQ(told({"1003", "5"}, true), "thousands hundreds* tens* 8, 9, 9, 0");
  EXPECT_EQ(told({"50", "19", "19"}, true), "tens tens 2, 1, 0, 0");
  EXPECT_EQ(told({"3", "5"}, true), "-2, 0, 0, 0");
}

// The same worked out with whole numbers, without going from column to column. The numbers are thousandths.
class PlainArithmetic {
 public:
  PlainArithmetic(std::vector<int> numbers, bool takesAway) : _numbers(std::move(numbers)), _takesAway(takesAway) {}

  [[nodiscard]] std::vector<Column> columns() const {
    std::vector<Column> all;
    int unit = 1;
    for (int place = static_cast<int>(Place::Thousandths); place <= static_cast<int>(Place::Thousands); ++place) {
      Column column{.place = static_cast<Place>(place)};
      for (const int number : _numbers) column.digits.push_back(number / unit % 10);
      (_takesAway ? takeAway : add)(column, _numbers, unit);
      all.push_back(column);
      unit *= 10;
    }
    return all;
  }

 private:
  static void add(Column& column, const std::vector<int>& numbers, int unit) {
    // The lower parts of all numbers together, divided by the unit, are what comes up from below:
    // for the tens of 45 + 38 that is (5000 + 8000) / 10000 = 1.
    for (const int number : numbers) column.above += number % unit;
    column.above /= unit;
    column.total = std::accumulate(column.digits.begin(), column.digits.end(), column.above);
    // Nothing stands left of the thousands, so 9999 + 9999 ends there with a total of 19 and no
    // carry.
    if (column.place != Place::Thousands) column.carried = column.total / 10;
  }

  // The first number must be at least the sum of the others, since the search for a lender ends
  // only at a digit other than zero.
  static void takeAway(Column& column, const std::vector<int>& numbers, int unit) {
    const int first = numbers.front();
    int below = -(first % unit);
    for (std::size_t i = 1; i < numbers.size(); ++i) below += numbers[i] % unit;
    // Rounded up, as a part of a unit that is lacking below costs a whole one. For the tens of 402
    // - 135 the ones lack 3000, so one ten is lent, left is 40 - 1 = 39 and here is 9.
    const int lent = below > 0 ? (below + unit - 1) / unit : 0;  // to lower columns
    int left = first / unit - lent;                              // in this column and the higher ones
    int here = left % 10;
    const int written = std::max(column.digits.front() - lent, 0);
    const int away = std::accumulate(column.digits.begin() + 1, column.digits.end(), 0);
    for (; here < away; here += 10, left -= 10) {
      int lender = 10;
      int steps = 1;
      for (; left / lender % 10 == 0; lender *= 10) ++steps;
      for (; steps > 0; --steps, lender /= 10) {
        // A lender may be asked more than once, as in 50 - 19 - 19. The loan counts as written
        // while fewer have gone from it than its own digit holds.
        const int gone = first / unit / lender - left / lender;
        column.loans.push_back(
            {static_cast<Place>(static_cast<int>(column.place) + steps), gone < first / unit / lender % 10});
      }
    }
    column.digits.front() = written;
    column.above = here - written;
    column.total = here - away;
  }

  std::vector<int> _numbers;
  bool _takesAway;
};

// Whole numbers, or as many tenths, hundredths or thousandths.
void expectPlainArithmetic(const std::vector<int>& numbers, int decimals, bool takesAway) {
  static const std::array<int, 4> UNITS = {1000, 100, 10, 1};
  std::vector<int> thousandths;
  std::vector<std::string> texts;
  for (const int number : numbers) {
    thousandths.push_back(number * UNITS.at(static_cast<std::size_t>(decimals)));
    texts.push_back(withDecimals(number, decimals));
  }
  if (columnMethod::workOut(texts, takesAway) == PlainArithmetic(thousandths, takesAway).columns()) return;
  std::string sentence;
  for (const auto& text : texts) sentence += text + (takesAway ? " - " : " + ");
  ADD_FAILURE() << sentence;
}

void expectPlainArithmeticOfEach(const std::vector<int>& numbers, int decimals) {
  forEachPair(numbers, [decimals](int greater, int smaller) {
    expectPlainArithmetic({greater, smaller}, decimals, true);
    expectPlainArithmetic({greater, smaller}, decimals, false);
  });
}

// Two places have all digits beside each other, with and without a ten from below; four have all rows of zeros.
TEST(ColumnMethodTest, AgreesWithPlainArithmetic) {
  expectPlainArithmeticOfEach(numbersOf({0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, 2), 0);
  expectPlainArithmeticOfEach(numbersOf({0, 1, 5, 9}, 4), 0);
  for (int decimals = 1; decimals <= 3; ++decimals) expectPlainArithmeticOfEach(numbersOf({0, 1, 9}, 4), decimals);
}

TEST(ColumnMethodTest, AgreesWithPlainArithmeticOfThreeNumbers) {
  const auto numbers = numbersOf({0, 1, 4, 5, 9}, 2);
  for (const int one : numbers) {
    forEachPair(numbers, [one](int greater, int smaller) {
      expectPlainArithmetic({one, greater, smaller}, 1, false);
      // Starting from 200 covers even 99 + 99 = 198, so the difference can't fall below zero.
      expectPlainArithmetic({200 + one, greater, smaller}, 0, true);
    });
  }
}

TEST(ColumnMethodTest, AmountsAreWrittenAsTheirPlaceSays) {
  EXPECT_EQ(columnMethod::amountOf(3, Place::Tens), "30");
  EXPECT_EQ(columnMethod::amountOf(0, Place::Hundreds), "0");
  EXPECT_EQ(columnMethod::amountOf(13, Place::Hundredths), "0.13");
  EXPECT_EQ(columnMethod::amountOf(8, Place::Thousandths), "0.008");
  EXPECT_EQ(columnMethod::amountOf(10, Place::Tenths), "1");
  EXPECT_EQ(columnMethod::amountOf(12, Place::Tenths), "1.2");
}

}  // namespace
}  // namespace om
