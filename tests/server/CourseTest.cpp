#include "server/Course.hpp"

#include <gtest/gtest.h>

#include <algorithm>

#include "platform/Numbers.hpp"
#include "server/Content.hpp"

namespace om {
namespace {

using Positions = std::vector<int>;

bool isBlank(const Positions& blanks, int position) {
  return std::find(blanks.begin(), blanks.end(), position) != blanks.end();
}

// The places of the numbers in a sentence such as 3, +, 1, f, 4.
Positions numbersOf(const Json& sentence) {
  Positions numbers;
  for (int i = 0; i < static_cast<int>(sentence.size()); ++i) {
    const auto values = asTexts(sentence[static_cast<std::size_t>(i)]);
    if (!values.empty() && isNumber(values.front())) numbers.push_back(i);
  }
  return numbers;
}

bool isHeard(const Json& task) {
  const auto directions = asTexts(member(task, "directionsArray"));
  return !member(task, "wp").is_null() || std::any_of(directions.begin(), directions.end(), [](const auto& words) {
    return !words.starts_with("dir") && words.find_first_of("0123456789") != std::string::npos;
  });
}

// Whether a row begins with something that tells the pupil what is wanted, and not with what the pupil is to make.
bool isSeen(const Json& task) {
  const bool made = asText(member(task, "sliderType")) == "none";
  const Positions numbers = numbersOf(member(task, "taskArray")[0]);
  // Above a bar that is only cut stands "Fourths".
  if (asText(member(task, "representation")).ends_with("Bars") && asText(member(task, "taskType")) == "1") return true;
  for (const auto& row : member(task, "displayArray")) {
    const std::string kind = row.begin().key();
    const Positions blanks = asInts(row.begin().value());
    const bool hidden = isBlank(blanks, -1);
    if (hidden || kind == "grid" || (kind == "numberLine" && made)) continue;
    const auto given = std::count_if(numbers.begin(), numbers.end(), [&](int at) { return !isBlank(blanks, at); });
    const bool oneBar = (kind == "fractionBar" || kind == "decimalBar") && numbers.size() == 2;
    if (oneBar ? given == 2 : given > 0) return true;
  }
  return false;
}

TEST(Course, EveryTaskTellsWhatIsWanted) {
  for (const char* const file : {"bars", "bars-groups", "decimal-bars", "dot-cards", "fraction-bars", "grids",
                                 "number-lines", "number-lines-decimals", "number-lines-fractions"}) {
    const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + file + ".json");
    EXPECT_GT(tasks.size(), 10U) << file;
    for (const auto& [id, task] : tasks.items()) EXPECT_TRUE(isHeard(task) || isSeen(task)) << id;
  }
}

}  // namespace
}  // namespace om
