/*
 * Makes random bar tasks for the types 1 to 15, skips those that are refused and plays the others
 * through: rightly, then with one mistake, then by hints. anySentence() writes the numbers and
 * signs, anyTask() adds blanks and a tray, and play() starts the result and has fill() and
 * checkNow() work on it. play() has to store the task first, because filling slots of copies reads
 * its sentence again. The tasks of the practice course go the same way.
 */
#include <random>

#include "controller/task/types/numberBars/MultiplyingBarController.hpp"
#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "tests/controller/task/types/numberBars/BarTaskTest.hpp"
#include "utils/StringUtil.hpp"

namespace om {
namespace {

// Whatever a school writes is played to its end or refused: sentences with zeros, equal and high numbers, blanks
// anywhere or nowhere, and any tray.
class AnyBarTaskTest : public BarTaskTest, public testing::WithParamInterface<int> {
 public:
  [[nodiscard]] int upTo(int from, int most) { return from + static_cast<int>(_random() % (most - from + 1)); }
  // True one time in the given number, so once(3) holds for a third of the calls.
  [[nodiscard]] bool once(int in) { return upTo(1, in) == 1; }
  [[nodiscard]] int anyNumber() {
    // Limits that stand twice are drawn twice as often, and the 0 makes at least one number in
    // eight a zero.
    constexpr int MOST[] = {0, 9, 9, 20, 99, 99, 999, 4000};
    return upTo(0, MOST[upTo(0, 7)]);
  }

  // A true one, unless something is shared among nobody.
  [[nodiscard]] std::vector<std::string> anySentence() {
    const int type = GetParam();
    if (type <= 2) {
      const int first = anyNumber();
      // Three to six numbers at equal distances, falling before the possible reversal: 7 with a
      // step of 20 gives 47, 27, 7. A step of 0 makes them all equal.
      const int step = upTo(0, 3) * (once(3) ? 10 : 1);
      std::vector<std::string> numbers;
      for (int i = upTo(2, 5); i >= 0; --i) numbers.push_back(std::to_string(first + i * step));
      if (once(2)) std::reverse(numbers.begin(), numbers.end());
      return numbers;
    }
    const int a = anyNumber();
    const int b = once(5) ? a : anyNumber();
    if (type <= 4) return sentence(a, a < b ? "<" : a > b ? ">" : "=", b);
    // Type 9 mixes three forms: half are a = a, and the rest are divided evenly between sums and
    // differences.
    if (type == 9 && once(2)) return sentence(a, "=", a);
    const bool swapped = once(3);
    if (type <= 6 || (type == 9 && once(2))) return equation(sentence(a, "+", b), a + b, swapped);
    // The larger number comes first, so no result is negative.
    if (type <= 9) return equation(sentence(std::max(a, b), "-", std::min(a, b)), std::abs(a - b), swapped);
    const int groups = upTo(0, 12);
    const int amount = std::min(a, 700);
    // The dividend is built from the quotient, so it divides without remainder: 4 groups of 30
    // give 120 ÷ 4 = 30. For no groups it is a, as 0 would hide the case of sharing among nobody.
    if (type >= 13) return equation(sentence(groups == 0 ? a : groups * amount, "÷", groups), amount, swapped);
    if (type == 10 && once(5)) return sentence(groups, "x", amount);
    return equation(sentence(groups, "x", amount), groups * amount, swapped);
  }

  [[nodiscard]] Json anyRow(const char* kind, std::size_t size) {
    Json blanks = Json::array();
    if (once(4)) blanks.push_back(-1);
    // A row that begins with -1 stays alone, since the loop does not start then. Otherwise it runs
    // one position past the sentence, which is chosen one time in twenty.
    for (std::size_t i = 0; i <= size && blanks != Json{-1}; ++i) {
      if (once(i == size ? 20 : 3)) blanks.push_back(i);
    }
    return {{kind, blanks}};
  }

  [[nodiscard]] Json anyTask() {
    const auto tokens = anySentence();
    Json rows = {anyRow(once(3) ? "numbers" : "bars", tokens.size())};
    if (once(2)) rows.push_back(anyRow(rows[0].contains("bars") ? "numbers" : "bars", tokens.size()));
    const char* const trays[] = {"bars", "numbers", "barsnumbers"};
    return {{"taskType", std::to_string(GetParam())},
            {"taskArray", {tokens}},
            {"displayArray", rows},
            {"sliderType", trays[upTo(0, 2)]},
            {"sliderContents", {"1s", "10s", "100s", "1000s", "<", "=", ">", "+", "-", "x", "÷"}},
            {"randomSlider", upTo(0, 1)}};
  }

  // Into each slot its first answer that is still open, or another value in the last one.
  void fill(bool right) {
    auto slots = all<BarController>();
    std::erase_if(slots, [](const auto& item) { return !item->isFill(); });
    for (const auto& slot : slots) {
      const std::string value = slot->symbols().front();
      const bool spoilt = !right && slot == slots.back();
      if (std::dynamic_pointer_cast<MultiplyingBarController>(slot)) {
        const int copies = toInt(value);
        // Here the answer is a number of copies. The wrong count is one less, 5 becoming 4, but 2
        // instead of 1, so that at least one copy remains.
        fillWithCopies(*slot, !spoilt ? copies : copies > 1 ? copies - 1 : 2);
        continue;
      }
      const std::string set = spoilt ? wrongInsteadOf(value, slot->symbols()) : value;
      const auto parts = isNumber(set) ? StringUtil::separate(set) : std::vector{set};
      for (const auto& part : parts) drop(slot->type(), part, slot->boundsOnStage().centre());
    }
  }
  void fillWithCopies(const BarController& slot, int count) {
    const auto tokens = asTexts(innerJson(_task, "taskArray").value_or(Json())[0]);
    const auto at = [&](const char* sign) { return std::find(tokens.begin(), tokens.end(), sign) - tokens.begin(); };
    const bool divides = at("x") == std::ssize(tokens);
    // Finds the size of one group: after "x" in 4 x 30 = 120, after "=" in 120 ÷ 4 = 30, before
    // "=" in 30 = 120 ÷ 4. A sign that is absent has the position one past the end.
    const auto amount = !divides ? at("x") + 1 : at("=") > at("÷") ? at("=") + 1 : at("=") - 1;
    for (const auto& part : StringUtil::separate(tokens.at(static_cast<std::size_t>(amount))))
      drop("bars", part, slot.boundsOnStage().centre());
    // The first copy was just built from its parts, so one "+" fewer than the count is needed.
    for (int copy = 1; copy < count; ++copy) drop("+");
  }
  // Of as many places; that none of the answers is, if there is such a one.
  [[nodiscard]] static std::string wrongInsteadOf(const std::string& answer, const std::vector<std::string>& answers) {
    if (!isNumber(answer)) return answer == "=" ? "<" : "=";
    // Tries the last digit first and skips zeros, so the number of parts stays the same: 40
    // becomes 90. With 45 and 49 as answers 49 is passed over and 48 returned.
    for (std::size_t place = answer.size(); place-- > 0;) {
      if (answer[place] == '0' && answer != "0") continue;
      std::string wrong = answer;
      for (wrong[place] = '9'; wrong[place] > '0'; --wrong[place]) {
        if (std::find(answers.begin(), answers.end(), wrong) == answers.end()) return wrong;
      }
    }
    return answer == "1" ? "2" : "1";  // right by itself, but not beside the others
  }

  void checkNow() {
    EXPECT_TRUE(task->allFills());
    EXPECT_TRUE(checkOffered);
    task->checkButtonAction();
    waitUntilFree();
  }

  void play(const Json& data) {
    _task = data;
    SCOPED_TRACE(data.dump());
    start(data);
    constexpr int MOST_SOLUTIONS = 4;
    // A task with several solutions may ask for the next one after a right check, so it is filled
    // again until done, four times at most.
    for (int solution = 0; solution < MOST_SOLUTIONS && done == 0; ++solution) {
      fill(true);
      checkNow();
      finish();  // or the next one is asked for
    }
    EXPECT_EQ(done, 1) << "right";
    EXPECT_EQ(TaskModel::score, 2);

    start(data);
    fill(false);
    if (task->allFills()) checkNow();  // else it was refused: 20 groups are too many
    EXPECT_EQ(done, 0) << "wrong";
    useHints();
    EXPECT_EQ(done, 1) << "by hints";
  }

 private:
  static std::vector<std::string> sentence(int a, const char* sign, int b) {
    return {std::to_string(a), sign, std::to_string(b)};
  }
  static std::vector<std::string> equation(std::vector<std::string> work, int result, bool swapped) {
    const std::vector<std::string> end = swapped ? std::vector{std::to_string(result), std::string("=")}
                                                 : std::vector{std::string("="), std::to_string(result)};
    // For 4 x 30 this gives 4 x 30 = 120, or 120 = 4 x 30 when swapped.
    work.insert(swapped ? work.begin() : work.end(), end.begin(), end.end());
    return work;
  }

  std::mt19937 _random{static_cast<unsigned>(GetParam())};
  Json _task;
};

TEST_P(AnyBarTaskTest, IsPlayedToItsEndOrRefused) {
  int played = 0;
  for (int i = 0; i < 20; ++i) {
    const Json data = anyTask();
    if (!isPlayed(data)) continue;
    ++played;
    play(data);
  }
  EXPECT_GT(played, 1);
}

TEST_P(AnyBarTaskTest, IsSolvedWhereItIsServed) {
  const Course course(PRACTICE_CONTENT);
  for (const char* const file : {"bars", "bars-groups"}) {
    const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + file + ".json");
    for (const auto& [id, unread] : tasks.items()) {
      const Json data = course.definition(toInt(id));
      // A copy, because the definition that was read is gone after this line. Types without a
      // served task play nothing here and pass.
      const auto types = TaskDefinition::read(data)->taskTypes;
      if (toInt(types.front()) == GetParam()) play(data);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Types, AnyBarTaskTest, testing::Range(1, 16),
                         [](const auto& type) { return "Type" + std::to_string(type.param); });

}  // namespace
}  // namespace om
