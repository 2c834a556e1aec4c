/*
 * Solves dot card tasks with right and wrong answers and watches how the check shows them. serve()
 * writes a task of a given type around a sentence, a Solver fills and checks it, and watchCheck()
 * keeps the last picture in which dots were lit, crossed out or red. Amounts are read back from
 * those dots and compared with the sentence. For the written method, writtenLines() reads number
 * tiles instead of dots. The remaining tests cover unusual definitions, hints and a task that
 * leaves in the middle of its check.
 */
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/dotCards/ColumnMethod.hpp"
#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "tests/plays/ServedTask.hpp"
#include "tests/plays/Solver.hpp"
#include "tests/support/Narration.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {
namespace {

// A practice server with this one task.
ServedTask serve(int type, const std::vector<std::string>& sentence) {
  // The types in which cards and number are both left open.
  const bool both = type == 7 || type == 9 || type == 19 || type == 22 || type == 25 || type == 28;
  const bool numbers = type == 5 || type == 20 || type == 23 || type == 26 || type == 29;
  // The index of the word left open: the sign in a comparison of type 4, the only word in type 30,
  // otherwise the last one.
  const int blank = type == 4 ? 1 : type == 30 ? 0 : static_cast<int>(sentence.size()) - 1;
  Json rows = Json::array({Json{{numbers ? "numbers" : "cards", {blank}}}});
  if (both) rows.push_back({{"numbers", {blank}}});
  // A row with -1 points at no word and has no blank. For type 5 and three words the rows are
  // [{"numbers":[2]},{"cards":[-1]}]; for type 7 and five words they are
  // [{"cards":[4]},{"numbers":[4]}].
  if (numbers || type == 3) rows.push_back({{numbers ? "cards" : "numbers", {-1}}});
  Json tray = {"1s", "10s", "100s", "1000s", "x10000"};
  if (type == 4) tray = {"<", "=", ">"};
  if (type == 30) tray = {"1s", "10s", "100s", ".1s", ".01s"};
  // These types are laid out in columns, which goes together with orient "v" and a tray of single
  // digits.
  const bool digits = type >= 18 && type <= 23;
  if (digits) tray = {"1s", "x10"};
  const Json task = {{"representation", "cards"},
                     {"taskType", std::to_string(type)},
                     {"sliderType", both      ? "cardsnumbers"
                                    : numbers ? "numbers"
                                              : "cards"},
                     {"sliderContents", tray},
                     {"orient", digits ? "v" : "h"},
                     {"taskArray", {sentence}},
                     {"displayArray", rows}};
  return ServedTask(task);
}

// Any sentence of each type: a right answer is seen to be right, and a wrong one wrong.
class DotCardsTest : public ::testing::TestWithParam<int> {
 protected:
  // Both ends are included.
  int between(int least, int most) { return std::uniform_int_distribution(least, most)(_random); }

  // The sentence, with its blank last where the type leaves it open.
  std::vector<std::string> sentence(int type) {
    // About a third of the numbers have one digit, the others two or three. The least is 2, so the
    // range for other below is never empty.
    const int one = between(1, 3) == 1 ? between(2, 9) : between(12, 499);
    // Smaller than one, which keeps ">" true and differences above zero.
    const int other = between(1, one - 1);
    const auto text = [](int number) { return std::to_string(number); };
    // Equal steps: 5 and 2 give 5, 7, 9.
    if (type <= 3 || type == 11) return {text(one), text(one + other), text(one + 2 * other)};
    if (type == 4 || type == 5) return {text(one), ">", text(other)};
    // Two decimals without zeros, such as 34.56.
    if (type == 30) return {text(one) + "." + text(between(1, 9)) + text(between(1, 9))};
    if (type == 24 || type == 25 || type == 26) return {"10", "x", text(one), "=", text(10 * one)};
    if (type >= 27) return {text(10 * one), "÷", "10", "=", text(one)};
    // Types from 24 on have returned above, so the second part means 21 to 23 here.
    const bool minus = (type >= 8 && type <= 10) || type >= 21;
    if (minus) return {text(one), "-", text(other), "=", text(one - other)};
    return {text(one), "+", text(other), "=", text(one + other)};
  }

 private:
  // Seeded with the type, so a failure comes back with the same sentences when the test is run
  // again.
  std::mt19937 _random{static_cast<unsigned>(GetParam())};
};

// What the dots of a sentence show together, as numbers.
struct Picture {
  struct Number {
    // Sums of what the dots are worth, not counts of dots: two lit tens make 20.
    double lit = 0;
    double crossed = 0;
    double red = 0;  // and not crossed out
    [[nodiscard]] bool isPlain() const { return lit + crossed + red == 0; }
  };
  std::vector<Number> numbers;

  static void add(const Dot& dot, Number& number) {
    // An opened dot counts through the small ones inside it. Counting it as well would double its
    // worth.
    if (dot.isOpen()) {
      for (const auto& small : dot.small()) add(*small, number);
      return;
    }
    // The place is the exponent: 2 for hundreds gives 100, -1 for tenths gives 0.1.
    const double worth = std::pow(10, static_cast<int>(dot.place()));
    // Asked first, so a dot that is crossed out counts as such whatever its look.
    if (dot.isCrossedOut()) {
      number.crossed += worth;
    } else if (dot.look() == Dot::Look::Red) {
      number.red += worth;
    } else if (dot.look() == Dot::Look::Lit) {
      number.lit += worth;
    }
  }
  void read(const Sprite& container) {
    for (const auto& child : container.children()) {
      const auto item = std::dynamic_pointer_cast<TypeItemController>(child);
      // Anything but a card item is searched further down; a card item is read as a whole and not
      // entered again.
      if (!item || item->itemType() != "cards") {
        read(*child);
        continue;
      }
      Number number;
      const auto cards = shownDots(*item);
      // An item that shows no dots adds no number, so positions in numbers count the items with
      // dots.
      if (!cards) continue;
      for (const auto& dot : cards->dots()) add(*dot, number);
      numbers.push_back(number);
    }
  }
  [[nodiscard]] bool isPlain() const {
    // Also true when there are no numbers at all, so a stage without cards counts as plain.
    return std::all_of(numbers.begin(), numbers.end(), [](const Number& number) { return number.isPlain(); });
  }
  [[nodiscard]] bool showsMistake() const {
    return std::any_of(numbers.begin(), numbers.end(), [](const Number& number) { return number.red > 0; });
  }
};

// The last picture of the check before all is plain again, or the task is over.
Picture watchCheck(Solver& solver) {
  Picture last;
  // Ends with the score after a right answer or with the second hint button after a wrong one, and
  // at the latest after 2000 * 0.1 = 200 seconds.
  for (int i = 0; i < 2000 && !solver.sees("text Score:") && !solver.sees("shown HintBtn_2"); ++i) {
    solver.does("wait 0.1");
    Picture now;
    now.read(solver.player().platform().stage());
    // Plain pictures are passed over. If nothing is ever marked, the result has no numbers.
    if (!now.isPlain()) last = now;
  }
  return last;
}

TEST_P(DotCardsTest, ShowsRightAnswersRightAndWrongOnesWrong) {
  const int type = GetParam();
  // For these types the dots themselves show why the answer is right, so their sums are compared
  // too.
  const bool provedByDots = type >= 6 && type <= 10;
  const bool columnsOfDots = type == 18 || type == 21;
  for (int i = 0; i < 4; ++i) {
    const auto words = sentence(type);
    std::string text;
    for (const auto& word : words) text += word + " ";
    SCOPED_TRACE(text);
    // Declared before the solver, which works from its folder.
    const ServedTask served = serve(type, words);
    Solver solver(served.folder());
    solver.start(ServedTask::ID);
    solver.fill(solver.answer());
    solver.check();
    const Picture right = watchCheck(solver);
    EXPECT_TRUE(solver.sees("text \"Score: 2 out of 2\"")) << solver.complaints();
    EXPECT_FALSE(right.showsMistake());
    if (provedByDots) {
      // One number for each word, signs included, so 0, 2 and 4 are the amounts. Also keeps the
      // indexes below in range.
      ASSERT_EQ(right.numbers.size(), 5U);
      const double one = toNumber(words[0]);
      const double other = toNumber(words[2]);
      const bool minus = words[1] == "-";
      // For 9 - 4 = 5 the first number shows 5 lit and 4 crossed out, the second 4 crossed out,
      // the last 5 lit. For 9 + 4 = 13 nothing is crossed out and 9, 4 and 13 are lit.
      EXPECT_EQ(right.numbers[0].lit, minus ? one - other : one);
      EXPECT_EQ(right.numbers[0].crossed, minus ? other : 0);
      EXPECT_EQ(minus ? right.numbers[2].crossed : right.numbers[2].lit, other);
      EXPECT_EQ(right.numbers[4].lit, toNumber(words[4]));
    }

    solver.start(ServedTask::ID);
    solver.fill(solver.mistake());
    solver.check();
    const Picture wrong = watchCheck(solver);
    // A first mistake leads to another try, not to a score.
    EXPECT_FALSE(solver.sees("text Score:")) << solver.complaints();
    // Asks for red dots only where the type has them in its check; for the others the first part
    // may be false.
    EXPECT_TRUE(wrong.showsMistake() || !(provedByDots || columnsOfDots));
  }
}

// The tiles of the written method that no pupil has put there, line by line: "11", "28", "39", "14".
std::vector<std::string> writtenLines(Solver& solver) {
  constexpr double LINE = 30;
  // Sorted by line and then by x, so reading it through gives the lines from top to bottom and the
  // digits from left to right.
  std::map<int, std::map<double, std::string>> lines;
  solver.eachShown<TypeItemController>([&](TypeItemController& item) {
    const Rect tile = item.card() ? item.card()->boundsOnStage() : Rect{};
    const bool sign = item.values().empty() || !isNumber(item.values().front());
    // Leaves out what the pupil has filled in, and signs or empty tiles, so a line consists of
    // digits alone.
    if (item.itemType() != "numbers" || item.isFill() || sign) return;
    // Tiles whose centres fall into the same band of 30 make one line: 95 and 110 both give 3.
    lines[static_cast<int>(tile.centre().y / LINE)][tile.x] = item.values().front();
  });
  std::vector<std::string> texts;
  for (const auto& [y, tiles] : lines) {
    std::string& text = texts.emplace_back();
    for (const auto& [x, value] : tiles) text += value;
  }
  return texts;
}

// Whatever the numbers are, the written method ends with the digits of the answer, and the tens that went up stand
// above.
TEST(DotCardsCheckTest, TheWrittenMethodArrivesAtTheAnswer) {
  // A fixed seed, so the same tasks come in each run.
  std::mt19937 random(11);
  const auto any = [&random](int least, int most) { return std::uniform_int_distribution(least, most)(random); };
  for (int i = 0; i < 24; ++i) {
    // Takes the four types in turn, six times each. The last two of each list half, 22 and 23,
    // subtract.
    const int type = std::vector{19, 20, 22, 23}.at(static_cast<std::size_t>(i % 4));
    const bool minus = type > 20;
    const int decimals = type == 20 || type == 23 ? any(0, 2) : 0;
    // The first is at least 1000 and the second at most 990, so a difference stays above zero.
    // Half of the first numbers are whole thousands or have random lower digits, which gives zeros
    // to borrow across.
    std::vector<int> numbers = {any(1, 4) * 1000 + any(0, 1) * any(0, 999), any(1, 99) * (any(0, 1) == 0 ? 1 : 10)};
    if (type == 20 && any(0, 1) == 0) numbers.push_back(any(1, 999));
    if (decimals > 0 && numbers.front() % 10 == 0) ++numbers.front();  // so that it has them all
    int answer = numbers.front();
    std::string carried;
    for (std::size_t n = 1; n < numbers.size(); ++n) answer += minus ? -numbers[n] : numbers[n];
    // Works out what is carried into each column, from the left. For 1289 + 45, the parts below
    // 1000 make 334 and carry nothing, those below 100 make 134 and carry 1, those below 10 make
    // 14 and carry 1: "11". Columns without a carry leave no mark.
    for (int unit = 1000; unit > 1; unit /= 10) {
      int below = 0;
      for (const int number : numbers) below += number % unit;
      if (below >= unit) carried += std::to_string(below / unit);
    }
    std::vector<std::string> sentence;
    for (const int number : numbers) {
      if (!sentence.empty()) sentence.emplace_back(minus ? "-" : "+");
      // The integers count units of the smallest place, so with two decimals 3001 stands for
      // 30.01.
      sentence.push_back(columnMethod::amountOf(number, static_cast<Place>(-decimals)));
    }
    sentence.insert(sentence.end(), {"=", columnMethod::amountOf(answer, static_cast<Place>(-decimals))});
    std::string text;
    for (const auto& word : sentence) text += word + " ";
    SCOPED_TRACE(std::to_string(type) + ": " + text);

    const ServedTask served = serve(type, sentence);
    Solver solver(served.folder());
    solver.start(ServedTask::ID);
    solver.fill(solver.answer());
    solver.check();
    std::vector<std::string> last;
    for (int turn = 0; turn < 2000 && !solver.sees("text Score:"); ++turn) {
      // Read before the wait, so last is a picture from before the score was seen.
      last = writtenLines(solver);
      solver.does("wait 0.1");
    }
    EXPECT_TRUE(solver.sees("text \"Score: 2 out of 2\"")) << solver.complaints();
    // There must be at least one line more than the numbers, the answer. This also makes back()
    // and front() valid.
    ASSERT_GT(last.size(), numbers.size());
    // Compared without a decimal point, as signs are not among the lines read.
    EXPECT_EQ(last.back(), std::to_string(answer));
    // The line of carried digits is expected at the top in additions only, and only if something
    // was carried.
    if (!minus && !carried.empty()) {
      EXPECT_EQ(last.front(), carried);
    }
  }
}

// What an editor may write besides what is served.
TEST(DotCardsCheckTest, OtherDefinitionsAreSolvedToo) {
  const EverythingIsSaid said;
  // In rows, blanks are given by the index of the word: [0,2] in the case of type 26 leaves both
  // "1" and "10" open.
  const struct {
    int type;
    const char* orient;
    const char* tray;
    std::vector<std::string> sentence;
    const char* rows;
  } cases[] = {
      // A one opens into tenths, and a hundred as far as its ones.
      {8, "h", "cards", {"2", "-", "0.25", "=", "1.75"}, R"([{"cards":[4]}])"},
      {6, "h", "cards", {"3.1", "+", "2.9", "=", "6"}, R"([{"cards":[2]}])"},
      {8, "h", "cards", {"907", "-", "8", "=", "899"}, R"([{"cards":[4]}])"},
      {25, "h", "cards", {"10", "x", "23", "=", "230"}, R"([{"cards":[4]},{"numbers":[]}])"},
      {26, "h", "numbers", {"1", "f", "10", "x", "230", "=", "23"}, R"([{"numbers":[0,2]},{"cards":[-1]}])"},
      // Columns with zeros, decimals, and a blank that is no answer.
      {8, "v", "cards", {"1003", "-", "5", "=", "998"}, R"([{"cards":[4]}])"},
      {6, "v", "cards", {"40", "+", "60", "=", "100"}, R"([{"cards":[4]}])"},
      {6, "v", "cards", {"0.85", "+", "0.4", "=", "1.25"}, R"([{"cards":[2]}])"},
      {18, "v", "cards", {"305", "+", "95", "=", "400"}, R"([{"cards":[2]}])"},
      {20, "v", "numbers", {"28", "+", "39", "+", "47", "=", "114"}, R"([{"numbers":[6]},{"cards":[-1]}])"},
      {23, "v", "numbers", {"4.2", "-", "1.75", "=", "2.45"}, R"([{"numbers":[4]},{"cards":[-1]}])"},
      {23, "v", "numbers", {"3000", "-", "1999", "=", "1001"}, R"([{"numbers":[4]},{"cards":[-1]}])"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::to_string(test.type) + test.orient + test.sentence[0] + test.sentence[1] + test.sentence[2]);
    const bool digits = test.type >= 18 && test.type < 24;
    const Json tray = digits ? Json{"1s", "x10"} : Json{"1s", "10s", "100s", "1000s", "x10000", ".1s", ".01s"};
    const ServedTask served({{"representation", "cards"},
                             {"taskType", std::to_string(test.type)},
                             {"sliderType", test.tray},
                             {"sliderContents", tray},
                             {"orient", test.orient},
                             {"taskArray", Json::array({test.sentence})},
                             {"displayArray", Json::parse(test.rows)}});
    Solver solver(served.folder());
    solver.start(ServedTask::ID);
    // Wrong first and right afterwards, so each definition goes through both kinds of check.
    solver.fill(solver.mistake());
    solver.check();
    const Picture wrong = watchCheck(solver);
    EXPECT_TRUE(solver.awaits("shown HintBtn_2")) << solver.complaints();
    EXPECT_TRUE(test.type != 25 || wrong.numbers.empty());  // nothing is lit as if it were right
    solver.does("wait 12");
    solver.fill(solver.answer());
    solver.check();
    // The mistake has cost one of the two points that a right first answer gets.
    EXPECT_TRUE(solver.awaits("text \"Score: 1 out of 2\"")) << solver.complaints();
  }
}

// The pupil can't take a digit out while the written method is shown; should one be gone, the check ends all the same.
TEST(DotCardsCheckTest, ADigitThatIsGoneIsMissedAtTheEndOfTheMethod) {
  for (const int id : {66119, 66122}) {
    Solver solver;
    solver.start(id);
    solver.fill(solver.answer());
    solver.check();
    // Long enough for the check to be under way when the digit is taken out below.
    solver.does("wait 3");
    Ref<TypeItemController> digit;
    solver.eachShown<TypeItemController>([&](TypeItemController& item) {
      // Keeps the first filled item and passes over the rest.
      if (!digit && item.isFill() && item.fill()) digit = item.ref<TypeItemController>();
    });
    digit->emptyFill();
    // The answer was right when it was checked, so any red comes from the digit that is gone.
    EXPECT_TRUE(watchCheck(solver).showsMistake()) << id;
    EXPECT_TRUE(solver.awaits("shown HintBtn_2")) << solver.complaints();
    solver.does("wait 12");
    solver.fill(solver.answer());
    solver.check();
    EXPECT_TRUE(solver.awaits("text \"Score: 1 out of 2\"")) << solver.complaints();
  }
}

TEST(DotCardsCheckTest, TheFirstHintWritesDownTheNumberToBeBuilt) {
  Solver solver;
  solver.start(36030);
  // Makes sure that the number is not on view already, or finding it after the hint would prove
  // nothing.
  EXPECT_FALSE(solver.sees("text 3.25"));
  solver.hint();
  EXPECT_TRUE(solver.awaits("text 3.25")) << solver.complaints();
}

TEST(DotCardsCheckTest, EndsWithItsTask) {
  struct Listener : Owner {
    void hear() { ++heard; }
    int heard = 0;
  };
  constexpr int METHOD = 66120;  // is shown of right answers only
  for (const int id : {36006, 36008, 36021, 36024, 36030, METHOD}) {
    // Leaves at several points of the check, since each step that is still waiting has to be
    // called off. Every pairing of task and moment has a solver of its own.
    for (const double moment : {0.2, 1.0, 2.5, 4.0}) {
      Solver solver;
      solver.start(id);
      solver.fill(id == METHOD ? solver.answer() : solver.mistake());
      solver.check();
      solver.does("wait " + numberText(moment));
      // Begins to listen only now, so what counts is an end told when the task leaves or after
      // that.
      Listener listener;
      GlobalDispatcher::getInstance().addEventListener(TaskEvent::CHECKING_SEQUENCE_COMPLETE, listener,
                                                       &Listener::hear);
      // Holds the task beyond leave(), so it is leaving the stage that must stop the check, not
      // destruction.
      Ref<AbstractType> task;
      solver.eachShown<AbstractType>([&](AbstractType& shown) { task = shown.ref<AbstractType>(); });
      task->leave();
      // Gives any step left over enough time to show itself.
      solver.does("wait 20");
      EXPECT_EQ(listener.heard, 0) << id << " after " << moment;
    }
  }
}

// Types 12 to 17 are not among these; serve() and sentence() have no cases of their own for them.
// The generated names, such as "Type6", tell which type failed.
INSTANTIATE_TEST_SUITE_P(Types, DotCardsTest,
                         ::testing::Values(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27,
                                           28, 29, 30),
                         [](const auto& type) { return "Type" + std::to_string(type.param); });

}  // namespace
}  // namespace om
