/*
 * Checks the practice tasks as content, and how a Course is put together from a folder. Helpers
 * turn a sentence into words and then into a fact, so that tasks are compared by what they give
 * away and not by how they are written. The tests of CourseTest load the practice content and go
 * through its blocks or stages; the other two work on the raw files and on a folder written for
 * the purpose.
 */
#include "server/Course.hpp"

#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/TrayContents.hpp"
#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "utils/Amount.hpp"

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

// A task is heard when it has a wp, or a direction that holds a digit and doesn't begin with
// "dir".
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
    // A row is an object whose key is its kind. The value lists the places left blank, and -1
    // among them hides the whole row.
    const std::string kind = row.begin().key();
    const Positions blanks = asInts(row.begin().value());
    const bool hidden = isBlank(blanks, -1);
    if (hidden || kind == "grid" || (kind == "numberLine" && made)) continue;
    const auto given = std::count_if(numbers.begin(), numbers.end(), [&](int at) { return !isBlank(blanks, at); });
    // On a bar for a sentence with two numbers, one of them isn't enough. With numbers at 0 and 2
    // and a blank at 2 a bar tells nothing, while another row would do.
    const bool oneBar = (kind == "fractionBar" || kind == "decimalBar") && numbers.size() == 2;
    if (oneBar ? given == 2 : given > 0) return true;
  }
  return false;
}

TEST(Course, EveryTaskTellsWhatIsWanted) {
  for (const char* const file : {"bars", "bars-groups", "decimal-bars", "dot-cards", "fraction-bars", "grids",
                                 "number-lines", "number-lines-decimals", "number-lines-fractions"}) {
    const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + file + ".json");
    // For a file that can't be read readContent gives null, and the loop below would then pass
    // without looking at a task.
    EXPECT_GT(tasks.size(), 10U) << file;
    for (const auto& [id, task] : tasks.items()) EXPECT_TRUE(isHeard(task) || isSeen(task)) << id;
  }
}

// A sentence as numbers and signs; 3, f, 4 is one number.
std::vector<std::string> wordsOf(const Sentence& sentence) {
  std::vector<std::string> words;
  for (const Token& token : joinMixedNumbers(joinAmounts(sentence).tokens).tokens) words.push_back(token.first());
  return words;
}

// The same for all sentences that tell each other's answer: 3 + 5 = 8, 8 = 5 + 3 and 8 - 3 = 5.
std::string factOf(const Sentence& sentence) {
  auto words = wordsOf(sentence);
  const auto has = [&](const char* sign) { return std::find(words.begin(), words.end(), sign) != words.end(); };
  const std::string kind = has("+") || has("-")   ? "sum: "
                           : has("x") || has("÷") ? "product: "
                           : has("<") || has(">") ? "comparison: "
                                                  : "";
  // 3 + 5 = 8 and 8 - 3 = 5 both become "sum: 3 5 8". The numbers are sorted as text, which will
  // do, as facts are only compared for being equal. A sentence without one of the signs keeps its
  // words and their order.
  if (!kind.empty()) {
    std::erase_if(words, [](const std::string& word) { return !Amount::read(word); });
    std::sort(words.begin(), words.end());
  }
  std::string fact = kind;
  for (const auto& word : words) fact += word + " ";
  return fact;
}

// A teacher keeps how things were in "bars copy.json", and then changes tasks in "bars.json".
TEST(Course, TheOriginalHoldsAndASchoolReadsOneLineAboutEachSlip) {
  const std::filesystem::path folder = testing::TempDir() + "copies" + std::to_string(getpid());
  std::filesystem::create_directories(folder / "tasks");
  const auto task = [](const std::string& title) { return Json{{"levelNum", 1}, {"subLevel", 1}, {"title", title}}; };
  std::ofstream(folder / "board.json") << R"(["Stage 1:Bars", "Stage 2:Cards", "Stage 2.1:Lines"])";
  std::ofstream(folder / "films.json") << "{}";
  std::ofstream(folder / "tasks/bars.json") << Json{{"1", task("new")}, {"2", task("new")}};
  std::ofstream(folder / "tasks/bars copy.json") << Json{{"1", task("old")}, {"2", task("old")}};
  std::ofstream(folder / "tasks/of-our-own.json") << Json{{"2", task("taken")}, {"6", task("own")}};
  testing::internal::CaptureStderr();
  const Course course(folder);
  const std::string told = testing::internal::GetCapturedStderr();
  // The course has read what it needs by now, so the folder can go before the checks.
  std::filesystem::remove_all(folder);

  EXPECT_EQ(course.tasks(1, 0, 0), std::vector({1, 2, 6}));
  EXPECT_EQ(member(course.definition(2), "title"), "new");
  // One line is for the copy, whose 1 and 2 are taken. One is for of-our-own.json, whose 2 is
  // taken while its 6 stays. One is for stages 2 and 2.1, which have no tasks, as each levelNum
  // here is 1.
  EXPECT_EQ(std::count(told.begin(), told.end(), '\n'), 3) << told;
  for (const char* const line : {"left out: 1, 2\n", "left out: 2\n", "board.json: 2, 2.1\n"})
    EXPECT_THAT(told, testing::HasSubstr(line));
}

class CourseTest : public testing::Test {
 protected:
  [[nodiscard]] TaskDefinition task(int id) const {
    return TaskDefinition::read(course.definition(id)).value_or(TaskDefinition());
  }

  const Course course{PRACTICE_CONTENT};
};

// The facts are gathered anew for each block, so another block may ask the same again, but two
// sentences of one task may not share a fact.
TEST_F(CourseTest, NoTaskOfABlockTellsTheAnswerOfAnother) {
  for (const auto& block : course.board()) {
    std::set<std::string> facts;
    for (const int id : course.tasks(block)) {
      for (const Sentence& sentence : task(id).subtasks)
        EXPECT_TRUE(facts.insert(factOf(sentence)).second) << block.label << ": " << id << ": " << factOf(sentence);
    }
  }
}

TEST_F(CourseTest, EachSkillBeginsWithItsEasiestTasks) {
  for (const auto& block : course.board()) {
    std::pair<int, int> before;
    for (const int id : course.tasks(block)) {
      const Json data = task(id).data;
      // Pairs compare by the first number and then by the second, so subLevel 1 with diffLevel 5
      // may stand before subLevel 2 with diffLevel 1.
      const std::pair now(asInt(member(data, "subLevel")), asInt(member(data, "diffLevel")));
      EXPECT_LE(before, now) << block.label << ": " << id;
      before = now;
    }
  }
}

// Two numbers with tens whose ones go over ten, or do not suffice.
bool carriesBetweenColumns(const std::vector<std::string>& words) {
  for (std::size_t i = 1; i + 1 < words.size(); ++i) {
    if (words[i] != "+" && words[i] != "-") continue;
    const int one = toInt(words[i - 1]);
    const int other = toInt(words[i + 1]);
    // 17 + 25 carries, as 7 + 5 is 12, and 42 - 17 borrows, as 2 is less than 7. 17 + 5 doesn't
    // count, because the smaller number is below ten.
    const bool carries = words[i] == "+" ? one % 10 + other % 10 >= 10 : one % 10 < other % 10;
    if (std::min(one, other) >= 10 && carries) return true;
  }
  return false;
}

TEST_F(CourseTest, NothingIsAskedBeforeItsStage) {
  const auto has = [](const std::vector<std::string>& words, auto is) {
    return std::any_of(words.begin(), words.end(), is);
  };
  const auto isAbove = [](double limit) {
    return [limit](const std::string& word) {
      const auto amount = Amount::read(word);
      return amount && amount->value() > limit;
    };
  };
  const auto isSign = [](const std::string& sign) { return [sign](const std::string& word) { return word == sign; }; };
  const auto isDecimal = [](const std::string& word) { return word.find('.') != std::string::npos; };
  for (int stage = 1; stage <= 26; ++stage) {
    for (const int id : course.tasks(stage, 0, 0)) {
      SCOPED_TRACE(std::to_string(stage) + ": " + std::to_string(id));
      const TaskDefinition definition = task(id);
      for (const Sentence& sentence : definition.subtasks) {
        const auto words = wordsOf(sentence);
        // The limit is 10 in stages 1 and 2, 100 in 3 to 5, 1000 in 6 to 13, and 10000 from 14 on;
        // the limit itself is allowed.
        const double largest = stage < 3 ? 10 : stage < 6 ? 100 : stage < 14 ? 1000 : 10000;
        EXPECT_FALSE(has(words, isAbove(largest)));
        EXPECT_FALSE(stage < 7 && has(words, isSign("x")));
        EXPECT_FALSE(stage < 10 && has(words, isSign("÷")));
        EXPECT_FALSE(stage < 14 && carriesBetweenColumns(words));
        EXPECT_FALSE(stage < 17 && has(words, Amount::isFraction));
        EXPECT_FALSE(stage < 23 && has(words, isDecimal));
      }
      // The sliderContents are JSON kept in a text. Their tokens are expanded first, so that the
      // limit is checked on what they stand for.
      const auto tray = expandTrayTokens(asTexts(parseJson(asText(member(definition.data, "sliderContents"))).value()));
      EXPECT_FALSE(stage < 3 && has(tray, isAbove(10)));
    }
  }
}

}  // namespace
}  // namespace om
