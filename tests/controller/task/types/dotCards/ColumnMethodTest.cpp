#include "controller/task/types/dotCards/ColumnMethod.hpp"

#include <gtest/gtest.h>

#include <random>

#include "platform/Numbers.hpp"

namespace om {
namespace {

using columnMethod::Column;

// What happens in the columns, from the lowest one that has something on: "13 up 1, 8"; "hundreds tens 5".
std::string told(const std::vector<std::string>& numbers, bool takesAway) {
  static const std::array<std::string, 7> NAMES = {"thousandths", "hundredths", "tenths",   "ones",
                                                   "tens",        "hundreds",   "thousands"};
  std::string text;
  for (const Column& column : columnMethod::workOut(numbers, takesAway)) {
    const bool empty = column.total == 0 && column.loans.empty() && column.above == 0;
    if (empty && text.empty() && column.place < Place::Ones) continue;
    if (!text.empty()) text += ", ";
    for (const auto& loan : column.loans) {
      text += NAMES.at(static_cast<std::size_t>(static_cast<int>(loan.from) + 3)) + (loan.written ? " " : "* ");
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
  EXPECT_EQ(told({"402", "135"}, true), "hundreds tens* 7, 6, 2, 0");
  EXPECT_EQ(told({"1003", "5"}, true), "thousands hundreds* tens* 8, 9, 9, 0");
  EXPECT_EQ(told({"50", "19", "19"}, true), "tens tens 2, 1, 0, 0");
  EXPECT_EQ(told({"3", "5"}, true), "-2, 0, 0, 0");
}

double sumOf(const std::vector<Column>& columns) {
  double sum = 0;
  for (const Column& column : columns) {
    sum += (column.total - 10 * column.carried) * std::pow(10, static_cast<int>(column.place));
  }
  return sum;
}

// Every column holds what a single digit can say, and together they are what plain arithmetic says.
TEST(ColumnMethodTest, AgreesWithPlainArithmetic) {
  std::mt19937 random(1);
  const auto check = [](const std::vector<std::string>& numbers, bool takesAway) {
    double expected = toNumber(numbers.front());
    for (std::size_t i = 1; i < numbers.size(); ++i) expected += (takesAway ? -1 : 1) * toNumber(numbers[i]);
    const auto columns = columnMethod::workOut(numbers, takesAway);
    for (const Column& column : columns) {
      const int digit = column.total - 10 * column.carried;
      if (digit < 0 || digit > 9 || column.digits.front() < 0) return false;
    }
    return std::abs(sumOf(columns) - expected) < 1e-6;
  };
  const auto decimal = [](int thousandths) { return columnMethod::amountOf(thousandths, Place::Thousandths); };
  std::uniform_int_distribution any(0, 9999);
  for (int i = 0; i < 10000; ++i) {
    // Each number once as the first; half of the others have zeros inside.
    const int other = i % 2 == 0 ? any(random) : any(random) / 100 * 100 + any(random) % 10;
    const int most = std::max(i, other);
    const int least = std::min(i, other);
    const int third = any(random);
    ASSERT_TRUE(check({std::to_string(most), std::to_string(least)}, true)) << most << " - " << least;
    ASSERT_TRUE(check({decimal(most), decimal(least)}, true)) << decimal(most) << " - " << decimal(least);
    ASSERT_TRUE(check({decimal(i), decimal(other), decimal(third)}, false)) << i << " " << other << " " << third;
    if (i + other + third > 9999) continue;
    ASSERT_TRUE(check({std::to_string(i), std::to_string(other), std::to_string(third)}, false)) << i;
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
