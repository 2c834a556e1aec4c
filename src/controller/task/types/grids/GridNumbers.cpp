/*
 * Reads a sentence as grids and does the arithmetic for their sizes, without any state of its own.
 * placesIn() gives each token its role, and read() collects the accepted answers of rows and
 * columns from these roles. cellsPerUnit() and cellsOf() turn such numbers into cells, and
 * cellSide() finds how large a cell may be; lengthOf() has to be used with that side, since it
 * applies the same least lengths. Positions hold only for the very sentence that was passed in.
 */
#include "controller/task/types/grids/GridNumbers.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::grids {

namespace {

constexpr int LONGEST = 10000;         // side of a grid that is counted
constexpr int MOST_CELLS = 100000000;  // of a part that is only drawn
constexpr int EXACT = 6;               // decimal places of a product

bool is(const Token& token, const char* word) { return StringUtil::sign(token.first()) == word; }

// The first place where the sign stands, or -1.
int positionOf(const Sentence& sentence, const char* word) {
  const auto found =
      std::find_if(sentence.begin(), sentence.end(), [&](const Token& token) { return is(token, word); });
  return found == sentence.end() ? -1 : static_cast<int>(found - sentence.begin());
}

}  // namespace

// Whatever has no multiplication sign counts as a division, even without a division sign.
bool isDivision(const Sentence& sentence) { return positionOf(sentence, "multiply") < 0; }

std::vector<Place> placesIn(const Sentence& sentence) {
  const int size = static_cast<int>(sentence.size());
  std::vector<Place> places(sentence.size());
  const auto at = [&](int position) -> Place& { return places[static_cast<std::size_t>(position)]; };
  const auto word = [&](int position, const char* expected) {
    return position >= 0 && position < size && is(sentence[static_cast<std::size_t>(position)], expected);
  };
  // What stands alone on its side of the equals sign is the result.
  const auto alone = [&](int position) {
    return (position == 0 || word(position - 1, "equals")) && (position + 1 == size || word(position + 1, "equals"));
  };
  // In 2 x 5 + 3 x 5 = 25 the tokens 0 and 2 become rows and columns of grid 0, tokens 4 and 6
  // those of grid 1, and token 8 the total. In 12 / 3 = 4 the 12 is the total, the 3 the rows, and
  // the 4, alone on its side, the columns.
  const bool division = isDivision(sentence);
  int grid = 0;
  for (int i = 0; i < size; ++i) {
    if (division && word(i, "divide") && i > 0 && i + 1 < size) {
      at(i - 1) = {Role::Total, -1};
      at(i + 1) = {Role::Rows, 0};
    } else if (word(i, "multiply") && i > 0 && i + 1 < size) {
      at(i - 1) = {Role::Rows, grid};
      at(i + 1) = {Role::Columns, grid++};
    } else if (alone(i) && at(i).role == Role::None) {
      at(i) = division ? Place{Role::Columns, 0} : Place{Role::Total, -1};
    }
  }
  return places;
}

std::vector<Numbers> read(const Sentence& sentence) {
  // Starts with one entry, so callers may use the first even if no role was found; its sides then
  // have no answers and position -1.
  std::vector<Numbers> all(1);
  const auto places = placesIn(sentence);
  for (std::size_t i = 0; i < places.size(); ++i) {
    const auto [role, grid] = places[i];
    if (role != Role::Rows && role != Role::Columns) continue;
    all.resize(std::max(all.size(), static_cast<std::size_t>(grid) + 1));
    (role == Role::Rows ? all[grid].rows : all[grid].columns) = {sentence[i].values(), static_cast<int>(i)};
  }
  return all;
}

// In 3 x 4 = 12 the equals sign is at 3, so grid 0 has its total at 4. In 12 = 3 x 4 it is at 0,
// and a second grid gets -1. A product without an equals sign gets -1 too.
int positionOfTotal(const Sentence& sentence, int grid) {
  if (isDivision(sentence)) return positionOf(sentence, "divide") - 1;
  const int equals = positionOf(sentence, "equals");
  if (equals < positionOf(sentence, "multiply")) return grid < equals ? grid : -1;
  return equals + 1 + grid;
}

Sentence resultLast(const Sentence& sentence) {
  // Turns only a single result in front of at least three tokens: 4 = 14 / 3 r 2 becomes 14 / 3 =
  // 4 r 2. Anything else comes back as it is.
  const int equals = positionOf(sentence, "equals");
  if (equals != 1 || sentence.size() < 5) return sentence;
  Sentence turned(sentence.begin() + 2, sentence.begin() + 5);
  turned.push_back(sentence[1]);
  turned.push_back(sentence[0]);
  turned.insert(turned.end(), sentence.begin() + 5, sentence.end());  // a remainder
  return turned;
}

std::vector<Size> sizesOf(const Numbers& numbers) {
  std::vector<Size> sizes;
  const auto& rows = numbers.rows.answers;
  const auto& columns = numbers.columns.answers;
  // Answers beyond the shorter list have no partner and are left out. Without any pair, the size
  // is 1 by 1.
  for (std::size_t i = 0; i < std::min(rows.size(), columns.size()); ++i) {
    sizes.push_back({std::clamp(toInt(rows[i]), 1, LONGEST), std::clamp(toInt(columns[i]), 1, LONGEST)});
  }
  if (sizes.empty()) sizes.emplace_back();
  return sizes;
}

std::size_t meant(const std::vector<Size>& accepted, Size built, std::size_t present) {
  // A full match wins before any shared side. With 3 x 8 and 4 x 6 accepted, 4 x 8 shares a side
  // with both, and the later one, 4 x 6, is meant.
  if (const auto whole = std::find(accepted.begin(), accepted.end(), built); whole != accepted.end()) {
    return static_cast<std::size_t>(whole - accepted.begin());
  }
  for (std::size_t i = accepted.size(); i-- > 0;) {
    if (accepted[i].rows == built.rows || accepted[i].columns == built.columns) return i;
  }
  return present;
}

std::vector<std::string> placeParts(const std::string& number) {
  std::vector<std::string> parts;
  for (const auto& part : StringUtil::separateWithFullDecimalValues(number)) {
    // Empty places are dropped, like the tens in 205.
    if (toNumber(part) > 0) parts.push_back(numberText(toNumber(part)));
  }
  return parts;
}

// Rounded because decimals multiply inexactly: 0.1 times 3 would come out a trace above 0.3.
std::string product(const std::string& a, const std::string& b) {
  return numberText(GeneralUtil::setPrecision(toNumber(a) * toNumber(b), EXACT));
}

// 2.5 and 0.25 have at most two decimal places, which makes 100 cells for 1. Places after the
// third do not count.
int cellsPerUnit(const std::vector<std::string>& numbers) {
  constexpr int MOST_PLACES = 3;
  int places = 0;
  for (const auto& number : numbers)
    places = std::max(places, std::min(StringUtil::decimalPlaces(number), MOST_PLACES));
  return static_cast<int>(std::lround(std::pow(10, places)));
}

int cellsOf(const std::string& number, int perUnit) {
  // Rounding is needed: 2.05 times 100 comes out just under 205, and cutting it off would lose a
  // cell. What is no number gives 0, and the limits keep the cast within int.
  const double cells = roundHalfUp(toNumber(number) * perUnit);
  return std::isnan(cells) ? 0 : static_cast<int>(std::clamp(cells, 0.0, double{MOST_CELLS}));
}

// What is too small for its number takes its least room, the others share what is left.
double cellSide(const std::vector<Part>& parts, double room) {
  // With room 100, a part of 1 cell that needs 30 and one of 9 cells that needs nothing, the first
  // side is 10. The small part is too short, takes its 30 and leaves, and the other gets 70 / 9.
  // One part leaves at a time, as each changes the side for the rest. If none is left, the side is
  // 0 and lengthOf() falls back on the least lengths.
  std::vector<Part> sharing = parts;
  while (!sharing.empty()) {
    double cells = 0;
    for (const Part& part : sharing) cells += part.cells;
    if (cells == 0) break;
    const double side = std::max(room, 0.0) / cells;
    const auto small = std::find_if(sharing.begin(), sharing.end(),
                                    [side](const Part& part) { return part.cells * side < part.least; });
    if (small == sharing.end()) return side;
    room -= small->least;
    sharing.erase(small);
  }
  return 0;
}

double lengthOf(const Part& part, double cell) { return std::max(part.cells * cell, part.least); }

bool agree(const std::vector<double>& written, const std::vector<double>& shown) {
  constexpr double SAME = 0.0005;
  // Lists of different length never agree.
  return std::equal(written.begin(), written.end(), shown.begin(), shown.end(),
                    [](double a, double b) { return std::abs(a - b) < SAME; });
}

}  // namespace om::grids
