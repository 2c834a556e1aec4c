/*
 * Makes up sentences on a number line from a seeded generator, serves them as tasks and compares
 * the program with plain arithmetic. any() picks the numbers, counted in ticks, ask() writes them
 * as a task and starts it, and the tests then drop tiles, draw jumps or take hints. The picture is
 * read back by shownJumps() and held against jumpsOf(), while isDone() tells the verdict. All
 * tasks start under the same id, so the picture of one must be read before the next ask().
 */
#include <algorithm>
#include <random>
#include <tuple>

#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/numberLines/NumberLine.hpp"
#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"
#include "tests/plays/NumberLinePlay.hpp"
#include "tests/plays/ServedTask.hpp"
#include "utils/Amount.hpp"
#include "view/task/types/numberLines/AdditionItemView.hpp"

// Any sentence with fractions or decimals: the verdict and the picture agree with arithmetic.
namespace om {
namespace {

struct Kind {
  const char* name;
  char sign;
  // The task type of form 0; ask() adds the form, so sums from 4 go up to 6.
  int firstType;
  bool decimals;
  bool mixed = false;  // 5/4 is written 1 1/4
};
void PrintTo(const Kind& kind, std::ostream* to) { *to << kind.name; }

// A curve on the line. Jumps are sorted before they are compared, so the order in which the screen
// holds them does not matter.
struct Jump {
  int from;  // in ticks
  int to;
  friend bool operator==(const Jump&, const Jump&) = default;
  friend bool operator<(const Jump& a, const Jump& b) { return std::tie(a.from, a.to) < std::tie(b.from, b.to); }
};
void PrintTo(const Jump& jump, std::ostream* to) { *to << jump.from << " to " << jump.to; }

// Of the round buttons in the upper corners.
constexpr double BUTTONS_WIDTH = 86;
constexpr double BUTTONS_END = 140;

class FractionLineSentencesTest : public testing::TestWithParam<Kind>, public NumberLinePlay {
 public:
  // _served is built only after the base NumberLinePlay, so its folder cannot go to the base's
  // constructor and is set here, before the first start().
  FractionLineSentencesTest() { player().contentFolder = _served.folder(); }

 protected:
  // Both ends are included: upTo(2, 10) takes the remainder by 9 and gives 2 to 10. With most just
  // below from it would divide by zero, so callers must not pass an empty range.
  [[nodiscard]] int upTo(int from, int most) { return from + static_cast<int>(_random() % (most - from + 1)); }

  // A line of so many parts to a whole, and the numbers of a sentence counted in them; the result last. Of a product
  // the first is how many jumps there are.
  struct Question {
    int parts;
    int wholes;
    std::vector<int> numbers;
    [[nodiscard]] int lastTick() const { return parts * wholes; }
  };
  // Picks a sentence that fits on the line. With 4 parts and 2 wholes there are 8 parts in all: a
  // product may have jumps of 1 to 4, and with size 3 at most 2 of them, as {2, 3, 6}; a sum may
  // be {3, 5, 8}, and a difference has its ends swapped, {8, 5, 3}. No number is ever 0.
  [[nodiscard]] Question any() {
    const bool decimals = GetParam().decimals;
    Question asked{decimals ? 10 : upTo(2, 10), upTo(1, decimals ? 2 : 3), {}};
    const int last = asked.lastTick();
    if (GetParam().sign == 'x') {
      const int size = upTo(1, std::max(last / 2, 1));
      const int count = upTo(1, std::min(last / size, 8));
      asked.numbers = {count, size, count * size};
    } else {
      const int whole = upTo(2, last);
      const int part = upTo(1, whole - 1);
      asked.numbers = {part, whole - part, whole};
      if (GetParam().sign == '-') std::swap(asked.numbers.front(), asked.numbers.back());
    }
    return asked;
  }

  // The curves that belong to a sentence: {3, 5, 8} as a sum gives 0 to 3, 3 to 8 and the whole 0
  // to 8; {8, 5, 3} as a difference gives 0 to 8 and 3 to 8; {2, 3, 6} as a product gives 0 to 3,
  // 3 to 6 and 0 to 6.
  [[nodiscard]] std::vector<Jump> jumpsOf(const std::vector<int>& numbers) const {
    const int a = numbers[0];
    const int b = numbers[1];
    std::vector<Jump> jumps;
    if (GetParam().sign == '+') jumps = {{0, a}, {a, a + b}, {0, numbers[2]}};
    if (GetParam().sign == '-') jumps = {{0, a}, {std::min(a, a - b), a}};
    if (GetParam().sign == 'x') {
      for (int i = 0; i < a; ++i) jumps.push_back({i * b, (i + 1) * b});
      jumps.push_back({0, numbers[2]});
    }
    std::sort(jumps.begin(), jumps.end());
    return jumps;
  }

  // Writes the sentence as tokens and starts it. With 4 parts the sum {3, 5, 8} becomes 3 f 4 + 5
  // f 4 = 8 f 4, or, if mixed, 3 f 4 + 1 1 f 4 = 2, where wholes without a rest stand alone. The
  // first number of a product is a bare count, without parts.
  void ask(const Question& question, int form, const Json& rows, const std::vector<std::string>& tray) {
    const bool decimals = GetParam().decimals;
    Json tokens = Json::array();
    for (std::size_t i = 0; i < question.numbers.size(); ++i) {
      if (i > 0) tokens.push_back(i == 1 ? std::string(1, GetParam().sign) : "=");
      const bool counts = GetParam().sign == 'x' && i == 0;
      const int wholes = !GetParam().mixed || counts ? 0 : question.numbers[i] / question.parts;
      const int rest = question.numbers[i] - wholes * question.parts;
      if (wholes > 0) tokens.push_back(std::to_string(wholes));
      if (wholes > 0 && rest == 0) continue;
      tokens.push_back(std::to_string(rest));
      if (counts) continue;
      tokens.push_back(decimals ? "d" : "f");
      tokens.push_back(std::to_string(question.parts));
    }
    Json task{{"representation", decimals ? "numberLineDecimals" : "numberLineFractions"},
              {"taskType", GetParam().firstType + form},
              {"taskArray", Json::array({tokens})},
              {"displayArray", rows},
              {"sliderType", tray.empty() ? "none" : "numbers"},
              {"sliderContents", tray},
              {"endPoints", {0, question.wholes}},
              {"steps", question.lastTick() + 1},
              {"displayPoints", std::vector{"all", "endPoints", "none"}.at(upTo(0, 2))}};
    if (upTo(0, 2) == 0)
      task["wp"] = "Mia walks a part of the way.<br>Then she walks another part.<br>How far is that?";
    description = task.dump();
    _served.write(task);
    start(ServedTask::ID);
  }

  // Of a number in the sentence, where the wholes of a mixed one have a place of their own.
  [[nodiscard]] int placeOf(std::size_t asked, const Question& question) const {
    int place = 0;
    for (std::size_t i = 0; i < asked; ++i) {
      const bool isMixed = question.numbers[i] > question.parts && question.numbers[i] % question.parts > 0;
      // A mixed number with a rest takes three places with the sign after it, others two. For
      // mixed {5, 3, 8} in quarters, 1 1/4 + 3/4 = 2, the second number is at place 3 and the
      // result at 5.
      place += GetParam().mixed && isMixed && !(GetParam().sign == 'x' && i == 0) ? 3 : 2;
    }
    return place;
  }

  // Fills the first blank that shows with an equal amount or a wrong one; whether it is right.
  [[nodiscard]] bool isRight(const Amount& value, int answer, int parts) const { return value.equals({answer, parts}); }
  // Half of the time draws a number of ticks, which may happen to be the answer, else takes the
  // answer itself. With the mixed answer 5 in quarters, a drawn 3 has no whole and gives way to 5,
  // while 6 stays as a wrong 1 2/4.
  [[nodiscard]] Amount anyValue(int answer, const Question& question) {
    int number = upTo(0, 1) == 1 ? upTo(1, question.lastTick()) : answer;
    // To be complete a decimal must have the same places, with another digit at each, and a mixed number its parts.
    const auto places = [&](int units) { return std::pair(units / question.parts > 0, units % question.parts > 0); };
    if ((GetParam().decimals || GetParam().mixed) && places(number) != places(answer)) number = answer;
    // Fractions may be scaled up, 3/4 to 6/8 or 9/12, and must still be judged as equal.
    const int times = GetParam().decimals ? 1 : upTo(1, 3);
    return {number * times, question.parts * times, Amount::Form::Fraction};
  }
  // In the order of dropping: 15 tenths are 1 and 0.5, 10 tenths just 1; 10/8 is 10 and 8, or 1, 2
  // and 8 when mixed.
  [[nodiscard]] std::vector<std::string> tilesOf(const Amount& value) const {
    if (GetParam().decimals) {
      const std::string whole = std::to_string(value.wholes());
      const std::string tenths = "0." + std::to_string(value.rest());
      if (value.rest() == 0) return {whole};
      return value.wholes() == 0 ? std::vector{tenths} : std::vector{whole, tenths};
    }
    std::vector<std::string> tiles = {std::to_string(value.numerator), std::to_string(value.denominator)};
    if (!GetParam().mixed || value.wholes() == 0) return tiles;
    if (value.rest() == 0) return {std::to_string(value.wholes())};
    return {std::to_string(value.wholes()), std::to_string(value.rest()), tiles.back()};
  }
  void dropAll(const std::vector<std::string>& tiles) {
    for (std::size_t i = 0; i < tiles.size(); ++i) {
      play(drop(tiles[i], GetParam().decimals ? 1 : static_cast<int>(i) + 1));
    }
  }

  [[nodiscard]] std::vector<double> ticks() {  // on the stage
    std::vector<double> places;
    eachShown<NumberLine>([&](const NumberLine& line) {
      for (const double x : line.scale().xs()) places.push_back(line.toStage({x, 0}).x);
    });
    return places;
  }
  // Reads the picture back. The bounds of a curve reach past its ends by the pen, so they are
  // drawn in by 2 and each end goes to the nearest tick.
  [[nodiscard]] std::vector<Jump> shownJumps() {
    std::vector<Jump> jumps;
    const auto places = ticks();
    const auto tickAt = [&](double x) {
      const auto near = std::min_element(places.begin(), places.end(),
                                         [&](double a, double b) { return std::abs(a - x) < std::abs(b - x); });
      return static_cast<int>(near - places.begin());
    };
    eachShown<AdditionItemView>([&](const AdditionItemView& view) {
      const Rect curve = view.curve()->children().front()->boundsOnStage();
      constexpr double PEN = 2;
      jumps.push_back({tickAt(curve.left() + PEN), tickAt(curve.right() - PEN)});
    });
    std::sort(jumps.begin(), jumps.end());
    return jumps;
  }

  // The jumps are seen under the buttons and the word problem, and the sentence between their line and the tray.
  void expectRoom() {
    double problem = 0;
    eachShown<WordProblemController>(
        [&](const WordProblemController& shown) { problem = shown.boundsOnStage().bottom(); });
    eachShown<AdditionItemView>([&](const AdditionItemView& jump) {
      const Rect label = jump.item()->boundsOnStage();
      if (!jump.item()->visible()) return;
      EXPECT_GE(label.top(), problem);
      // A label between the two groups of buttons may be at any height below the problem; one that
      // reaches under them must start at 140 or lower down.
      const bool beside = label.left() >= BUTTONS_WIDTH && label.right() <= Stage::WIDTH - BUTTONS_WIDTH;
      EXPECT_TRUE(beside || label.top() >= BUTTONS_END) << label.left() << " " << label.top();
    });
    double labels = 0;
    double top = Stage::HEIGHT;
    double end = 0;
    eachShown<TypeItemController>([&](const TypeItemController& item) {
      if (!item.card()->visible() || item.card()->alpha() == 0) return;
      const Rect tile = item.card()->boundsOnStage();
      if (item.itemType() == "numberLine") labels = std::max(labels, tile.bottom());
      if (item.itemType() != "numbers") return;
      top = std::min(top, tile.y);
      end = std::max(end, tile.bottom());
    });
    EXPECT_LE(labels, top);
    EXPECT_LE(end, 590);
  }

  std::string description;

 private:
  ServedTask _served;
  // With a fixed seed every test begins the same series, as GoogleTest builds a fixture for each;
  // a draw added anywhere changes the tasks after it.
  std::mt19937 _random{7};
};

TEST_P(FractionLineSentencesTest, ValuesAreJudged) {
  for (int i = 0; i < 18; ++i) {
    const Question question = any();
    const int form = i % 3;
    // A product is never asked for its count, which is no amount in parts.
    const int asked = upTo(GetParam().sign == 'x' ? 1 : 0, 2);
    const int answer = question.numbers[static_cast<std::size_t>(asked)];
    const Amount value = anyValue(answer, question);
    const Json blank{placeOf(static_cast<std::size_t>(asked), question)};
    const Json rows[] = {Json::array({{{"numberLine", Json{2 * asked}}}}),
                         Json::array({{{"numberLine", Json::array()}}, {{"numbers", blank}}}),
                         Json::array({{{"numbers", blank}}, {{"numberLine", Json{-1}}}})};
    ask(question, form, rows[form], tilesOf(value));
    SCOPED_TRACE(description + " " + value.text());
    if (form < 2) {
      EXPECT_EQ(shownJumps(), jumpsOf(question.numbers));
      expectRoom();
    }
    dropAll(tilesOf(value));
    play("click CheckBtn\nwait 16");
    EXPECT_EQ(isDone(), isRight(value, answer, question.parts));
  }
}

// Without the number that is asked for.
TEST_P(FractionLineSentencesTest, AHintBringsTheLineWithItsJumps) {
  if (GetParam().sign == 'x') return;  // how many there are, or how long they are, may be what is asked
  for (std::size_t asked = 0; asked < 3; ++asked) {
    const Question question = any();
    ask(question, 2, Json::array({{{"numbers", Json{placeOf(asked, question)}}}, {{"numberLine", Json{-1}}}}), {"1"});
    SCOPED_TRACE(description);
    play("click 974 105\nwait 10");
    EXPECT_EQ(shownJumps(), jumpsOf(question.numbers));
  }
}

TEST_P(FractionLineSentencesTest, DrawnJumpsAreJudged) {
  for (int i = 0; i < 8; ++i) {
    const Question question = any();
    ask(question, 1, Json::array({{{"numberLine", Json{0}}}, {{"numbers", Json::array()}}}), {});
    SCOPED_TRACE(description);
    Question drawn = question;
    // Looks for other numbers on a line with as many ticks, so that their ticks exist here too.
    // The coin is tossed again on every pass, so the loop may stop with the right numbers still in
    // drawn.
    while (upTo(0, 1) == 1 && drawn.numbers == question.numbers) {
      const Question other = any();
      if (other.lastTick() == question.lastTick()) drawn.numbers = other.numbers;
    }
    const auto& n = drawn.numbers;
    // A product {3, 2, 6} clicks tick 2 three times, a sum {3, 5, 8} ticks 3 and 8, a difference
    // {8, 5, 3} ticks 8 and 3.
    std::vector<int> clicks =
        GetParam().sign == 'x' ? std::vector<int>(static_cast<std::size_t>(n[0]), n[1]) : std::vector{n[0], n[2]};
    constexpr double ABOVE_POINTS = 50;
    const auto places = ticks();
    double y = 0;
    eachShown<NumberLine>([&](const NumberLine& line) { y = line.toStage({0, 0}).y; });
    for (const int tick : clicks) {
      play("click " + numberText(places.at(static_cast<std::size_t>(tick))) + " " + numberText(y - ABOVE_POINTS) +
           "\nwait 0.6");
    }
    play("move 512 700");
    EXPECT_EQ(shownJumps(), jumpsOf(n));
    play("click CheckBtn\nwait 16");
    // The same result is not enough: {5, 3, 8} drawn for the sum {3, 5, 8} is wrong.
    EXPECT_EQ(isDone(), n == question.numbers);
  }
}

// A sentence that is kept back, and never shown, keeps no hint back.
TEST(FractionLineHintsTest, AHiddenSentenceDoesNotStandInTheWayOfHints) {
  // Place 4 is the result, 3/4, left out at the line, and the row of the sentence has -1. Two
  // hints must be enough to finish.
  const ServedTask served(Json::parse(R"({"representation": "numberLineFractions", "taskType": "10",
      "taskArray": [["3", "x", "1", "f", "4", "=", "3", "f", "4"]], "displayArray": [{"numberLine": [4]}, {"numbers": [-1]}],
      "sliderType": "numbers", "sliderContents": ["1s"], "endPoints": [0, 1], "steps": 5})"));
  NumberLinePlay pupil(served.folder());
  pupil.start(ServedTask::ID);
  for (int hint = 0; hint < 2; ++hint) pupil.play("click 974 105\nwait 15");
  EXPECT_TRUE(pupil.isDone());
}

INSTANTIATE_TEST_SUITE_P(All, FractionLineSentencesTest,
                         testing::Values(Kind{"Sums", '+', 4, false}, Kind{"Differences", '-', 7, false},
                                         Kind{"Products", 'x', 10, false}, Kind{"MixedSums", '+', 4, false, true},
                                         Kind{"MixedDifferences", '-', 7, false, true},
                                         Kind{"MixedProducts", 'x', 10, false, true}, Kind{"DecimalSums", '+', 4, true},
                                         Kind{"DecimalDifferences", '-', 7, true}),
                         [](const auto& kind) { return std::string(kind.param.name); });

}  // namespace
}  // namespace om
