/*
 * Builds number line tasks, nearly all from a seeded random source, and holds the verdict and the
 * drawn curves against sums done here. A round draws a Line, makes a sentence that fits it and
 * hands both to ask, which writes the task as JSON and starts it. The test then drops a value or
 * clicks above ticks, compares the picture, presses the check button and compares isDone with its
 * own result. The rounds of a test share one random source, so an added draw alters all that
 * follow. The trace has to come after ask, which fills in the description.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <random>
#include <tuple>

#include "controller/task/types/FillRules.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "event/AudioEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"
#include "tests/plays/NumberLinePlay.hpp"
#include "tests/plays/ServedTask.hpp"
#include "view/task/types/numberLines/AdditionItemView.hpp"

// Any sentence: the verdict and the picture agree with arithmetic.
namespace om {
namespace {

// The tick at 0 counts as well: {5, 21} has 21 ticks from 0 to 100, hence steps - 1 in end().
struct Line {
  int step;
  int steps;
  [[nodiscard]] int end() const { return step * (steps - 1); }
};

// Does not derive from testing::Test, so that a plain and a parameterised fixture can both inherit
// it beside their own test base.
class AnyNumberLine : public NumberLinePlay {
 public:
  AnyNumberLine() { player().contentFolder = _served.folder(); }

  // Both ends can come up, and most must not be less than from. With the fixed seed, a plain
  // remainder gives the same rounds on each run and with any standard library, which
  // std::uniform_int_distribution does not promise.
  [[nodiscard]] int upTo(int from, int most) { return from + static_cast<int>(_random() % (most - from + 1)); }

  // tray: what will be dropped; the answers are there, too.
  void ask(int type, const Json& sentence, const Json& rows, const Line& line, const std::string& tray) {
    // The dropped value comes first, then the answer of each blank. A blank of -1 points at no
    // token of the sentence and is left out, as it cannot be used as an index.
    Json values = Json::array({tray});
    for (const Json& row : rows)
      for (const Json& blanks : row)
        for (const int blank : blanks)
          if (blank >= 0) values.push_back(sentence[blank]);
    const Json task{{"representation", "numberLine"},
                    {"taskType", type},
                    {"taskArray", Json::array({sentence})},
                    {"displayArray", rows},
                    {"sliderType", tray.empty() ? "none" : "numbers"},
                    {"sliderContents", values},
                    {"endPoints", {0, line.end()}},
                    {"steps", line.steps},
                    {"displayPoints", std::vector{"all", "endPoints", "none"}.at(upTo(0, 2))}};
    description = task.dump();
    _served.write(task);
    start(ServedTask::ID);
  }

  [[nodiscard]] Point tick(int value) {
    std::size_t at = 0;
    return Finder{player().platform().stage()}.find({"tick", std::to_string(value)}, at).place;
  }
  // Above the points that stand there already.
  void clickAbove(int value) {
    constexpr double ABOVE = 60;
    const Point place = tick(value);
    play("click " + numberText(place.x) + " " + numberText(place.y - ABOVE) + "\nwait 0.6");
  }

  // Every label can be read.
  void expectTidy() {
    // A tile is compared with those gathered before it and only then added, so each pair is looked
    // at once and no tile meets itself. Hidden or fully transparent cards are passed over.
    std::vector<Rect> tiles;
    eachShown<TypeItemController>([&](const TypeItemController& item) {
      if (item.itemType() != "numberLine" || !item.card()->visible() || item.card()->alpha() == 0) return;
      const Rect tile = item.card()->boundsOnStage();
      EXPECT_GE(tile.left(), 0);
      EXPECT_LE(tile.right(), Stage::WIDTH);
      for (const Rect& other : tiles) EXPECT_FALSE(tile.overlaps(other)) << item.values().front();
      tiles.push_back(tile);
    });
  }

  void expectVerdict(bool right) {
    play("click CheckBtn\nwait 15");
    EXPECT_EQ(isDone(), right);
  }

  std::string description;

 protected:
  ServedTask _served;
  std::mt19937 _random{11};
};

// --- Labelled, marked and compared numbers. ---

class PlainNumberLineTest : public testing::Test, public AnyNumberLine {
 public:
  // No line has fewer than 11 ticks, which the labels test relies on when it reaches back to steps
  // - 10. The bound given to upTo is the last index and has to grow with the array.
  [[nodiscard]] Line anyLine() {
    const Line lines[] = {{1, 11}, {1, 21}, {5, 21}, {10, 11}, {1, 41}, {1, 101}};
    return lines[upTo(0, 5)];
  }
};

// The blank is one of the last ten ticks, and either its own label or that of the last tick is
// dropped. On {5, 21} tick 13 asks for 65, and 65 or 100 is dropped. If the last tick itself is
// asked, both are the same.
TEST_F(PlainNumberLineTest, LabelsAreJudged) {
  for (int i = 0; i < 12; ++i) {
    const Line line = anyLine();
    Json sentence = Json::array();
    for (int tick = 0; tick < line.steps; ++tick) sentence.push_back(std::to_string(tick * line.step));
    const int asked = upTo(line.steps - 10, line.steps - 1);
    const int dropped = upTo(0, 1) == 0 ? asked : line.steps - 1;
    ask(1, sentence, {{{"numberLine", {asked}}}}, line, sentence[dropped]);
    SCOPED_TRACE(description);
    expectTidy();
    play(drop(sentence[dropped]));
    if (FillRules::complete(sentence[dropped], sentence[asked])) expectVerdict(asked == dropped);
  }
}

// The directions have named the second of two labels.
TEST_F(PlainNumberLineTest, WhoHasMisheardALabelIsToldToListen) {
  // Each case is played twice. In the first one 3 and 8 are asked and audReqArray names the 8, so
  // 4 and 8 must not bring the sound, while 3 and 9 must.
  bool told = false;
  Owner listener;
  GlobalDispatcher::getInstance().addEventListener(AudioEvent::SOUND_STARTS, listener, [&](const std::string& file) {
    told = told || file == "numbersDoNotMatchAudio";
  });
  Json numbers = Json::array();
  for (int number = 0; number <= 40; ++number) numbers.push_back(std::to_string(number));
  const struct {
    const char* representation;
    Json sentence;
    std::array<int, 2> asked;
    int end;
    std::string heard, misheard;  // the other label is wrong, or this one
  } cases[] = {
      {"numberLine", numbers, {3, 8}, 40, drop("4") + drop("8", 2), drop("3") + drop("9", 2)},
      {"numberLineFractions",
       {"1/5", "2/5", "3/5", "4/5"},
       {1, 3},
       1,
       drop("3") + drop("5", 2) + drop("4", 3) + drop("5", 4),
       drop("2") + drop("5", 2) + drop("3", 3) + drop("5", 4)},
  };
  for (const auto& [representation, sentence, asked, end, heard, misheard] : cases) {
    SCOPED_TRACE(representation);
    // The steps count ticks: 0 to 40 needs 41, and 0 to 1 in fifths needs 6.
    _served.write({{"representation", representation},
                   {"taskType", 1},
                   {"taskArray", Json::array({sentence})},
                   {"displayArray", {{{"numberLine", asked}}}},
                   {"audReqArray", {asked.back()}},
                   {"sliderType", "numbers"},
                   {"sliderContents", {"1s"}},
                   {"endPoints", {0, end}},
                   {"steps", std::max(end, 5) + 1}});
    for (const auto& drops : {heard, misheard}) {
      told = false;
      start(ServedTask::ID);
      play(drops + "click CheckBtn\nwait 1");
      EXPECT_EQ(told, drops == misheard);
    }
  }
}

// Ticks 3 and 7 on a line with step 5 give the tokens 15, 20 LOWER and 35, so the mark belongs at
// 15, counted down from 35. With HIGHER it belongs at 35. The tick from which one counts is never
// marked.
TEST_F(PlainNumberLineTest, MarksAreJudged) {
  for (int i = 0; i < 16; ++i) {
    const Line line = anyLine();
    const bool lower = upTo(0, 1) == 0;
    const int smaller = upTo(0, line.steps - 2);
    const int greater = upTo(smaller + 1, line.steps - 1);
    const auto number = [&](int tick) { return std::to_string(tick * line.step); };
    const std::string distance = number(greater - smaller) + (lower ? " LOWER" : " HIGHER");
    ask(2, {number(smaller), distance, number(greater)}, {{{"numberLine", {2}}}}, line, "");
    SCOPED_TRACE(description);
    const int answer = lower ? smaller : greater;
    const int start = lower ? greater : smaller;
    int marked = upTo(0, 1) == 0 ? answer : upTo(0, line.steps - 1);
    if (marked == start) marked = answer;
    clickAbove(marked * line.step);
    expectTidy();
    expectVerdict(marked == answer);
  }
}

// The gray points must stand at the two numbers, the left one first, whatever sign was dropped;
// equal numbers give two points in one place. They are read 0.9 after the check, and the verdict
// only after the further wait.
TEST_F(PlainNumberLineTest, ComparisonsAreJudgedAndShown) {
  const char* const signs[] = {"<", "=", ">"};
  for (int i = 0; i < 16; ++i) {
    const Line line = anyLine();
    const int left = line.step * upTo(0, line.steps - 1);
    const int right = line.step * upTo(0, line.steps - 1);
    const std::string sign = signs[left < right ? 0 : left == right ? 1 : 2];
    const std::string dropped = signs[upTo(0, 2)];
    ask(3, {std::to_string(left), sign, std::to_string(right)}, {{{"numbers", {1}}}, {{"numberLine", {-1}}}}, line,
        dropped);
    SCOPED_TRACE(description);
    play(drop(dropped) + "click CheckBtn\nwait 0.9");
    std::vector<double> points;
    eachShown<Sprite>([&](const Sprite& object) {
      if (object.name() == "assets.types.numberLines.GrayPoint") points.push_back(object.boundsOnStage().centre().x);
    });
    EXPECT_EQ(points, (std::vector{tick(left).x, tick(right).x}));
    expectTidy();
    play("wait 14");
    EXPECT_EQ(isDone(), dropped == sign);
  }
}

// --- Calculations. ---

struct Arc {
  std::string label;
  double from;
  double to;
  int number = 0;  // of the sentence, which the label shows
  // The number is left out because shownArcs cannot tell it and leaves it at 0. The order below
  // uses the same three members, so equal sets of arcs sort into equal lists.
  friend bool operator==(const Arc& a, const Arc& b) { return a.label == b.label && a.from == b.from && a.to == b.to; }
  friend bool operator<(const Arc& a, const Arc& b) {
    return std::tie(a.from, a.to, a.label) < std::tie(b.from, b.to, b.label);
  }
};
void PrintTo(const Arc& arc, std::ostream* to) { *to << arc.label << ": " << arc.from << " to " << arc.to; }

// firstType begins three task types in a row, to which ask adds the form: addition has 4, 5 and 6.
struct Operation {
  const char* name;
  std::string sign;
  int firstType;
};

void PrintTo(const Operation& operation, std::ostream* to) { *to << operation.name; }

using Numbers = std::array<int, 3>;  // the result last

class NumberLineSentencesTest : public testing::TestWithParam<Operation>, public AnyNumberLine {
 public:
  [[nodiscard]] Line anyLine() {
    const Line lines[] = {{1, 11}, {1, 21}, {5, 21}, {10, 11}, {1, 41}, {2, 51}, {1, 101}};
    const bool equalJumps = sign == "x" || sign == "÷";
    return lines[upTo(0, equalJumps ? 3 : 6)];
  }

  // On ticks of the line, with at most ten jumps.
  [[nodiscard]] Numbers sentence(const Line& line) {
    // All is reckoned in ticks and multiplied by the step at the end, except the count of jumps.
    // Both parts get at least one tick. On {5, 21} a whole of 12 and a part of 5 give 25 + 35 = 60
    // or 60 - 25 = 35.
    const int last = line.steps - 1;
    if (sign == "+" || sign == "-") {
      const int whole = upTo(2, last);
      const int part = upTo(1, whole - 1);
      if (sign == "+") return {part * line.step, (whole - part) * line.step, whole * line.step};
      return {whole * line.step, part * line.step, (whole - part) * line.step};
    }
    // Half the line at most, so that two jumps fit. On {5, 21} a size of 3 allows 2 to 6 jumps,
    // and 4 of them give 4 x 15 = 60 or 60 ÷ 4 = 15.
    const int size = upTo(1, last / 2);
    const int count = upTo(2, std::min(last / size, 10));
    if (sign == "x") return {count, size * line.step, count * size * line.step};
    return {count * size * line.step, count, size * line.step};
  }

  // Addition and multiplication go forward and have a curve over the whole result; subtraction and
  // division go back from the end of their first number. For 60 ÷ 4 = 15 there is 60 over 0 to 60,
  // and 15 over each of 45 to 60, 30 to 45, 15 to 30 and 0 to 15. The ends are put from left to
  // right, as the bounds of a curve do not tell its direction.
  [[nodiscard]] std::vector<Arc> arcsOf(const Numbers& numbers) const {
    const auto [a, b, c] = numbers;
    std::vector<Arc> arcs;
    const auto add = [&](int number, int from, int to) {
      arcs.push_back({std::to_string(numbers[number]), std::min(from, to) * 1.0, std::max(from, to) * 1.0, number});
    };
    if (sign == "+") {
      add(0, 0, a);
      add(1, a, a + b);
      add(2, 0, c);
    } else if (sign == "-") {
      add(0, 0, a);
      add(1, a, a - b);
    } else if (sign == "x") {
      for (int i = 0; i < a; ++i) add(1, i * b, (i + 1) * b);
      add(2, 0, c);
    } else {
      add(0, 0, a);
      for (int i = 0; i < b; ++i) add(2, a - i * c, a - (i + 1) * c);
    }
    std::sort(arcs.begin(), arcs.end());
    return arcs;
  }

  // Where the curves begin and end, told by the ticks above which that is. A label without a value is empty.
  [[nodiscard]] std::vector<Arc> shownArcs(const Line& line) {
    std::vector<Arc> arcs;
    const double zero = tick(0).x;
    const double unit = (tick(line.end()).x - zero) / line.end();
    eachShown<AdditionItemView>([&](const AdditionItemView& view) {
      const Rect curve = view.curve()->children().front()->boundsOnStage();
      // The bounds take in the stroke and so reach a little past the ends of the curve; rounding
      // takes up the rest.
      constexpr double PEN = 2;
      const auto valueAt = [&](double x) { return std::round((x - zero) / unit); };
      const auto label = view.isFill() ? view.item()->written() : view.value();
      arcs.push_back({label, valueAt(curve.left() + PEN), valueAt(curve.right() - PEN)});
    });
    std::sort(arcs.begin(), arcs.end());
    return arcs;
  }

  // The answer, or every other time one that is wrong but just as long.
  [[nodiscard]] int anyValue(int answer, int most) {
    // Gives up after fifty draws, since there may be no such value: on a line to 100 nothing else
    // is as long as 100. Callers therefore have to compare the value with the answer and cannot
    // count on its being wrong.
    if (upTo(0, 1) == 0) return answer;
    for (int i = 0; i < 50; ++i) {
      const int value = upTo(1, most);
      if (value != answer && FillRules::complete(std::to_string(value), std::to_string(answer))) return value;
    }
    return answer;
  }

  // Its result may stand first.
  struct Question {
    Line line;
    Numbers numbers;
    bool resultFirst;
    // In 3 + 4 = 7 the numbers stand at 0, 2 and 4. In 7 = 3 + 4 the result is at 0, and the 3 and
    // the 4 are at 2 and 4.
    [[nodiscard]] int positionOf(int number) const {
      if (resultFirst) return number == 2 ? 0 : 2 + 2 * number;
      return 2 * number;
    }
  };
  [[nodiscard]] Question anyQuestion() {
    const Line line = anyLine();
    return {line, sentence(line), upTo(0, 1) == 1};
  }
  void ask(const Question& question, int form, const Json& rows, const std::string& tray) {
    const auto [a, b, c] = question.numbers;
    Json tokens{std::to_string(a), sign, std::to_string(b)};
    tokens.insert(question.resultFirst ? tokens.begin() : tokens.end(), question.resultFirst ? std::to_string(c) : "=");
    tokens.insert(question.resultFirst ? tokens.begin() + 1 : tokens.end(),
                  question.resultFirst ? "=" : std::to_string(c));
    // Named in full because the ask of this class hides the inherited one.
    AnyNumberLine::ask(GetParam().firstType + form, tokens, rows, question.line, tray);
  }

  const std::string sign = GetParam().sign;
};

TEST_P(NumberLineSentencesTest, LabelsAreJudged) {
  for (int i = 0; i < 12; ++i) {
    const Question question = anyQuestion();
    int asked = upTo(0, 2);
    if (asked == (sign == "x" ? 0 : sign == "÷" ? 1 : -1)) ++asked;  // how many jumps there are has no label
    const int value = anyValue(question.numbers[asked], question.line.end());
    ask(question, 0, {{{"numberLine", {question.positionOf(asked)}}}}, std::to_string(value));
    SCOPED_TRACE(description);
    expectTidy();
    play(drop(std::to_string(value)));
    auto arcs = arcsOf(question.numbers);
    // The curves keep their true ends and only the label changes, in all equal jumps alike. No two
    // curves share both ends, so the list stays sorted.
    for (Arc& arc : arcs) {
      if (arc.number == asked) arc.label = std::to_string(value);
    }
    EXPECT_EQ(shownArcs(question.line), arcs);
    expectVerdict(value == question.numbers[asked]);
  }
}

// Odd rounds show the curves of the true sentence. Even rounds hide them until the check, and they
// are then expected to follow the value that was dropped.
TEST_P(NumberLineSentencesTest, SentencesAreJudged) {
  for (int i = 0; i < 16; ++i) {
    const Question question = anyQuestion();
    const bool hidden = i % 2 == 0;
    const int asked = upTo(0, 2);
    const int value = anyValue(question.numbers[asked], question.line.end());
    const Json line{{"numberLine", hidden ? Json{-1} : Json::array()}};
    ask(question, hidden ? 2 : 1, {{{"numbers", {question.positionOf(asked)}}}, line}, std::to_string(value));
    SCOPED_TRACE(description);
    play(drop(std::to_string(value)) + "click CheckBtn\nwait 0.8");
    Numbers shown = question.numbers;
    if (hidden) shown[asked] = value;
    const auto arcs = arcsOf(shown);
    // What leaves the line ends at its tips.
    const auto leaves = [&](const Arc& arc) { return arc.from < 0 || arc.to > question.line.end(); };
    // With 80 dropped for the 35 in 25 + 35 = 60 on a line to 100, a jump would end at 105, and
    // the curves are not compared.
    if (std::none_of(arcs.begin(), arcs.end(), leaves)) {
      EXPECT_EQ(shownArcs(question.line), arcs);
    }
    expectTidy();
    play("wait 14");
    EXPECT_EQ(isDone(), value == question.numbers[asked]);
  }
}

TEST_P(NumberLineSentencesTest, DrawnJumpsAreJudged) {
  for (int i = 0; i < 12; ++i) {
    const Question question = anyQuestion();
    ask(question, 1, {{{"numberLine", {0, 2, 4}}}, {{"numbers", Json::array()}}}, "");
    SCOPED_TRACE(description);
    const Numbers drawn = upTo(0, 1) == 0 ? question.numbers : sentence(question.line);
    const auto [a, b, c] = drawn;
    // Sums and differences take one click at the first number and one at the result. 4 x 15 is
    // four clicks above 15, and 60 ÷ 4 = 15 is one above 60 and four above 45, where each repeated
    // click is expected to add a jump of the same size. The round brackets make a vector from a
    // count and a value, not from two elements.
    std::vector<int> clicks = {a, c};
    if (sign == "x") clicks = std::vector<int>(a, b);
    if (sign == "÷") {
      clicks = std::vector<int>(b + 1, a - c);
      clicks.front() = a;
    }
    for (const int value : clicks) clickAbove(value);
    play("move 512 600");
    EXPECT_EQ(shownArcs(question.line), arcsOf(drawn));
    expectTidy();
    expectVerdict(drawn == question.numbers);
  }
}

INSTANTIATE_TEST_SUITE_P(All, NumberLineSentencesTest,
                         testing::Values(Operation{"Addition", "+", 4}, Operation{"Subtraction", "-", 7},
                                         Operation{"Multiplication", "x", 10}, Operation{"Division", "÷", 13}),
                         [](const auto& operation) { return std::string(operation.param.name); });

}  // namespace
}  // namespace om
