/*
 * Works out sums and differences of decimal strings one place at a time. The digits are sorted
 * into columns from the thousandths up, so the column at index i + 1 is the next higher place, and
 * both carries and loans rely on that order. workOut fills in the whole table, written cuts it
 * down to the places that show, and amountOf turns units of a place back into a number's text.
 */
#include "controller/task/types/dotCards/ColumnMethod.hpp"

#include <algorithm>
#include <numeric>

#include "utils/StringUtil.hpp"

namespace om::columnMethod {

namespace {

constexpr int TEN = 10;

// Each column gets one digit per number, in the order of the numbers, so digits.front() belongs to
// the first number: the one that is taken away from in a difference. At least one number is
// needed, as the front digit is read later.
std::vector<Column> columnsOf(const std::vector<std::string>& numbers) {
  std::vector<Column> columns;
  for (int place = static_cast<int>(Place::Thousandths); place <= static_cast<int>(Place::Thousands); ++place) {
    Column column{.place = static_cast<Place>(place)};
    for (const auto& number : numbers) column.digits.push_back(StringUtil::digitAt(number, column.place));
    columns.push_back(column);
  }
  return columns;
}

int available(const Column& column) { return column.above + column.digits.front(); }
int others(const Column& column) { return std::accumulate(column.digits.begin() + 1, column.digits.end(), 0); }

// From the nearest higher place that has something; false when there is none.
bool lendTo(std::vector<Column>& columns, std::size_t taker) {
  std::size_t lender = taker + 1;
  while (lender < columns.size() && available(columns[lender]) == 0) ++lender;
  if (lender == columns.size()) return false;
  // Goes down from the lender to the taker, so that a zero between them gets its ten before it
  // gives one of it away. 100 - 1: the hundreds go from 1 to 0, the tens get 10 above and keep 9,
  // the ones get 10. The ones then hold the loans {Hundreds, written} and {Tens, not written}.
  for (; lender > taker; --lender) {
    Column& from = columns[lender];
    const bool written = from.digits.front() > 0;
    --(written ? from.digits.front() : from.above);
    columns[lender - 1].above += TEN;
    columns[taker].loans.push_back({from.place, written});
  }
  return true;
}

}  // namespace

std::vector<Column> workOut(const std::vector<std::string>& numbers, bool takesAway) {
  auto columns = columnsOf(numbers);
  for (std::size_t i = 0; i < columns.size(); ++i) {
    Column& column = columns[i];
    if (takesAway) {
      while (available(column) < others(column) && lendTo(columns, i)) continue;
      column.total = available(column) - others(column);
    } else {
      column.total = available(column) + others(column);
      // The total keeps its tens: 45 + 38 has 13 ones with 1 carried, then 1 + 4 + 3 = 8 tens. The
      // highest column has none to carry to, so its total may stay at 10 or more.
      column.carried = i + 1 < columns.size() ? column.total / TEN : 0;
      if (column.carried > 0) columns[i + 1].above = column.carried;
    }
  }
  return columns;
}

std::vector<Column> written(const std::vector<std::string>& numbers, const std::string& answer, bool takesAway) {
  int decimals = StringUtil::decimalPlaces(answer);
  for (const auto& number : numbers) decimals = std::max(decimals, StringUtil::decimalPlaces(number));
  const int highest = static_cast<int>(answer.substr(0, answer.find('.')).size()) - 1;
  auto columns = workOut(numbers, takesAway);
  // Columns are dropped only after all are worked out, since carries and loans have to pass
  // through neighbouring places by index.
  std::erase_if(columns, [&](const Column& column) {
    const int place = static_cast<int>(column.place);
    return place < -decimals || place > highest;
  });
  return columns;
}

std::string amountOf(int units, Place place) {
  std::string text = std::to_string(units);
  const int zeros = static_cast<int>(place);
  if (zeros >= 0) return units == 0 ? text : text + std::string(static_cast<std::size_t>(zeros), '0');
  const auto decimals = static_cast<std::size_t>(-zeros);
  // Zeros in front make room for the point: 5 hundredths go from "5" to "005" to "0.05". Zeros at
  // the end go afterwards, and a bare point with them: 10 tenths are "1.0", then "1".
  if (text.size() <= decimals) text.insert(0, decimals + 1 - text.size(), '0');
  text.insert(text.size() - decimals, ".");
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text;
}

}  // namespace om::columnMethod
