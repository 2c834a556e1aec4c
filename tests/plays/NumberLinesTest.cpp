/*
 * Plays number line tasks through the whole program by script and checks the verdict, the score
 * and the curves. NumberLines holds the player and is a base of both fixtures. One fixture takes
 * listed tasks, solves them rightly, after a mistake and by hints, and then leaves them half way
 * to see that no event follows. The other draws sentences at random, writes each as a task file,
 * and compares the arcs that arithmetic gives with those read off the stage. There ask has to come
 * first, since it writes the file and starts the task in which ticks and arcs are then looked up.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>
#include <tuple>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/FillRules.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"
#include "view/task/types/numberLines/AdditionItemView.hpp"

namespace om {
namespace {

class NumberLines {
 public:
  // A failure does not end the test. It prints the script and all that output has gathered so far,
  // earlier scripts of the same test included.
  void play(const std::string& script) { EXPECT_TRUE(player.play(Script::read(script))) << script << output.str(); }
  void start(const std::string& task) { play("start taskID=" + task + "\nwait 11"); }
  [[nodiscard]] Finder finder() { return {player.platform().stage()}; }
  [[nodiscard]] bool shows(const std::string& text) { return finder().showsText(text); }
  [[nodiscard]] bool isDone() { return shows("Task Solution Correct!"); }
  [[nodiscard]] bool hasScore(int points) { return shows("Score: " + std::to_string(points) + " out of 2"); }

  // Kind has to be named in the call, as it cannot be deduced from a lambda.
  template <class Kind>
  static void eachShown(const Sprite& inside, const std::function<void(Kind&)>& visit) {
    for (const auto& child : inside.children()) {
      // A hidden or fully transparent sprite takes its whole subtree with it, so what lies inside
      // is not visited even if it is visible itself.
      if (!child->visible() || child->alpha() <= 0) continue;
      if (auto* const found = dynamic_cast<Kind*>(child.get())) visit(*found);
      eachShown(*child, visit);
    }
  }

  // Stays above player, whose initializer takes it: members are built in the order of their
  // declaration.
  std::ostringstream output;
  Player player{beginProgram, output};
};

// --- The tasks that pupils get. ---

struct Way {
  const char* task;
  const char* right;
  const char* wrong;
  int hints;  // that solve it
};

// GoogleTest finds this by the type's namespace and prints the task number in its messages instead
// of the bytes of the struct.
void PrintTo(const Way& way, std::ostream* to) { *to << way.task; }

// Ends in a newline, as click does, so that the next command can be put straight behind it.
std::string drop(const std::string& value, int blank = 1) {
  return "drag tray " + value + " to blank " + std::to_string(blank) + "\nwait 0.5\n";
}
std::string click(const std::vector<int>& values) {
  std::string script;
  for (const int value : values) script += "click tick " + std::to_string(value) + "\nwait 0.6\n";
  return script;
}

class NumberLineTasksTest : public testing::TestWithParam<Way>, public NumberLines {};

// "7" is dropped on the first blank, "@12 7" clicks on the line, "1:20 2:40" names the blanks.
std::string steps(const std::string& way) {
  std::istringstream words(way);
  // The way must not be empty, because front() needs a first character.
  const bool clicks = way.front() == '@';
  // Takes the @ off the stream, so that the first word is a bare number.
  if (clicks) words.get();
  std::string script;
  for (std::string word; words >> word;) {
    const auto colon = word.find(':');
    if (clicks) {
      script += click({toInt(word)});
    } else {
      // For "2:40" the value is what follows the colon, 40, and toInt gets the whole word and has
      // to stop at the colon to give blank 2. Words without a colon all go to blank 1, so "10 2"
      // drops 10 there and then 2.
      script += colon == std::string::npos ? drop(word) : drop(word.substr(colon + 1), toInt(word));
    }
  }
  return script;
}

TEST_P(NumberLineTasksTest, IsSolvedAtOnceAfterAMistakeAndByHints) {
  const auto& [task, right, wrong, hints] = GetParam();
  start(task);
  play(steps(right) + "click CheckBtn\nwait 15");
  EXPECT_TRUE(hasScore(2));

  start(task);
  play(steps(wrong) + "click CheckBtn\nwait 10");
  EXPECT_FALSE(isDone());
  // Goes on in the same task without a new start, so the mistake still counts and one point is
  // left.
  play(steps(right) + "click CheckBtn\nwait 15");
  EXPECT_TRUE(hasScore(1));

  start(task);
  int pressed = 0;
  // The bound ends the loop for a task that hints never solve; the count of 8 then differs from
  // the expected one, which is 5 at most.
  for (; pressed < 8 && !isDone(); ++pressed) play("click 974 105\nwait 15");
  EXPECT_EQ(pressed, hints);
  // One hint leaves 1 point, and two or more leave 0, as with the 5 hints of task 37114.
  EXPECT_TRUE(hasScore(std::max(2 - hints, 0)));
}

TEST_P(NumberLineTasksTest, NothingOfItGoesOnAfterItHasLeft) {
  const std::string answer = steps(GetParam().right);
  // Every moment follows a fresh start, so the task is left once while idle, twice after a click
  // on the check button and twice after a request for a hint.
  for (const std::string& moment :
       {std::string("wait 1"), answer + "click CheckBtn\nwait 0.3", answer + "click CheckBtn\nwait 1.5",
        std::string("click 974 105\nwait 0.8"), std::string("click 974 105\nwait 1.6")}) {
    SCOPED_TRACE(moment);
    start(GetParam().task);
    play(moment);
    Ref<AbstractType> task;
    eachShown<AbstractType>(player.platform().stage(), [&](AbstractType& shown) { task = shown.ref<AbstractType>(); });
    // A task that is solved by this moment is passed over; events are counted just for those left
    // before the success text shows.
    if (isDone()) continue;
    ASSERT_TRUE(task);
    task->leave();
    // Listening begins after leave, so events sent during the leaving itself do not count.
    Owner listener;
    int events = 0;
    const auto hear = [&](const auto& name) {
      GlobalDispatcher::getInstance().addEventListener(name, listener, [&events] { ++events; });
    };
    hear(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
    hear(TaskEvent::SHOW_CHECK);
    hear(TaskEvent::SHOW_SLIDER);
    hear(TaskEvent::NARRATION_DONE);
    // Late events could only come while time passes. Without this wait the count would be 0
    // whatever leave does.
    play("wait 20");
    EXPECT_EQ(events, 0);
  }
}

// The task number becomes the test's name, so no number may stand here twice.
INSTANTIATE_TEST_SUITE_P(Records, NumberLineTasksTest,
                         testing::Values(Way{"37001", "1:20 2:40", "1:30 2:50", 2},     //
                                         Way{"37002", "@13", "@15", 2},                 //
                                         Way{"37102", "@35", "@40", 1},                 //
                                         Way{"37003", ">", "<", 2},                     //
                                         Way{"37103", "8", "3", 2},                     //
                                         Way{"37004", "7", "6", 2},                     //
                                         Way{"37104", "4", "5", 1},                     //
                                         Way{"37005", "7", "8", 1},                     //
                                         Way{"37105", "@3 7", "@3 8", 2},               //
                                         Way{"37006", "4", "5", 2},                     //
                                         Way{"44071", "5", "6", 1},                     //
                                         Way{"44073", "7", "8", 1},                     //
                                         Way{"44081", "7", "8", 1},                     //
                                         Way{"44082", "@12 7", "@7 12", 2},             //
                                         Way{"44083", "@14 8", "@12 6", 2},             //
                                         Way{"44091", "5", "6", 3},                     //
                                         Way{"44101", "10 2", "10 4", 1},               //
                                         Way{"44102", "2:4", "3:5", 1},                 //
                                         Way{"44111", "10 2", "10 3", 1},               //
                                         Way{"44112", "@4 1 20", "@3 6 9 12", 3},       //
                                         Way{"44113", "@4 8 12", "@4 8", 3},            //
                                         Way{"44121", "4", "3", 3},                     //
                                         Way{"37013", "2:12", "16", 1},                 //
                                         Way{"37113", "3:4", "3", 1},                   //
                                         Way{"37014", "4", "3", 1},                     //
                                         Way{"37114", "@12 8 15 0", "@12 9 6 3 0", 5},  //
                                         Way{"37015", "3", "4", 2}),
                         [](const auto& way) { return std::string(way.param.task); });

// --- Any sentence: the verdict and the picture agree with arithmetic. ---

struct Arc {
  std::string label;
  double from;
  double to;
  int number = 0;  // of the sentence, which the label shows
  // Leaves out number, which arcs read from the stage do not know and keep at 0.
  friend bool operator==(const Arc& a, const Arc& b) { return a.label == b.label && a.from == b.from && a.to == b.to; }
  // The ends count before the label, so labels may be changed after sorting without spoiling the
  // order, as long as no two arcs share both ends.
  friend bool operator<(const Arc& a, const Arc& b) {
    return std::tie(a.from, a.to, a.label) < std::tie(b.from, b.to, b.label);
  }
};
void PrintTo(const Arc& arc, std::ostream* to) { *to << arc.label << ": " << arc.from << " to " << arc.to; }

struct Line {
  int step;
  int steps;
  // The tick at 0 is one of the steps: step 5 with 21 steps ends at 5 * 20 = 100.
  [[nodiscard]] int end() const { return step * (steps - 1); }
};

struct Operation {
  const char* name;
  const char* sign;
  // ask adds a form from 0 to 2 to it, so each operation uses three types in a row, such as 4 to 6
  // for addition.
  int firstType;
};

void PrintTo(const Operation& operation, std::ostream* to) { *to << operation.name; }

using Numbers = std::array<int, 3>;

class NumberLineSentencesTest : public testing::TestWithParam<Operation>, public NumberLines {
 public:
  // Both ends are included: upTo(1, 3) gives 1, 2 or 3. most must not be below from, for with most
  // = from - 1 the divisor would be 0.
  [[nodiscard]] int upTo(int from, int most) { return from + static_cast<int>(random() % (most - from + 1)); }

  // On ticks of the line, with at most ten jumps.
  [[nodiscard]] Numbers sentence(const Line& line) {
    const int last = line.steps - 1;
    const std::string sign = GetParam().sign;
    if (sign == "+" || sign == "-") {
      // Counted in ticks. A whole of at least 2 leaves both parts at least one tick: whole 6 and
      // part 2 on a step of 5 give 10 + 20 = 30.
      const int whole = upTo(2, last);
      const int part = upTo(1, whole - 1);
      if (sign == "+") return {part * line.step, (whole - part) * line.step, whole * line.step};
      return {whole * line.step, part * line.step, (whole - part) * line.step};
    }
    // At most half of the line, so that two jumps always fit. With last = 20 and size 6, count is
    // 2 or 3, since 20 / 6 gives 3.
    const int size = upTo(1, last / 2);
    const int count = upTo(2, std::min(last / size, 10));
    // The count is no place on the line, so it alone is not multiplied by the step: 3 jumps of 2
    // ticks on a step of 5 are 3 x 10 = 30.
    if (sign == "x") return {count, size * line.step, count * size * line.step};
    return {count * size * line.step, count, size * line.step};
  }

  [[nodiscard]] std::vector<Arc> arcsOf(const Numbers& numbers) const {
    const auto [a, b, c] = numbers;
    const std::string sign = GetParam().sign;
    std::vector<Arc> arcs;
    const auto add = [&](int number, int from, int to) {
      // Drops the direction of a jump, because the bounds of a drawn curve do not tell it either.
      arcs.push_back({std::to_string(numbers[number]), std::min(from, to) * 1.0, std::max(from, to) * 1.0, number});
    };
    if (sign == "+") {
      add(0, 0, a);
      add(1, a, a + b);
      // Ends at c and not at a + b, so for a sentence that is wrong the two tips lie apart.
      add(2, 0, c);
    } else if (sign == "-") {
      add(0, 0, a);
      // The result gets no arc of its own: 9 - 4 = 5 gives 0 to 9 and 5 to 9.
      add(1, a, a - b);
    } else if (sign == "x") {
      for (int i = 0; i < a; ++i) add(1, i * b, (i + 1) * b);
      add(2, 0, c);
    } else {
      add(0, 0, a);
      // Jumps back from the whole: 12 ÷ 3 = 4 gives 12 to 8, 8 to 4 and 4 to 0, each labelled 4.
      for (int i = 0; i < b; ++i) add(2, a - i * c, a - (i + 1) * c);
    }
    std::sort(arcs.begin(), arcs.end());
    return arcs;
  }

  [[nodiscard]] Point tick(int value) {
    std::size_t at = 0;
    return finder().find({"tick", std::to_string(value)}, at).place;
  }
  // Above the points that stand there already.
  void clickAbove(int value) {
    constexpr double ABOVE = 60;
    const Point place = tick(value);
    play("click " + numberText(place.x) + " " + numberText(place.y - ABOVE) + "\nwait 0.6");
  }

  // Where the curves begin and end, told by the ticks above which that is. A label without a value is empty.
  [[nodiscard]] std::vector<Arc> shownArcs(const Line& line) {
    std::vector<Arc> arcs;
    const double zero = tick(0).x;
    // Stage distance for a value of 1, measured between the outermost ticks, so it fits any line.
    const double unit = (tick(line.end()).x - zero) / line.end();
    eachShown<AdditionItemView>(player.platform().stage(), [&](const AdditionItemView& view) {
      const Rect curve = view.curve()->children().front()->boundsOnStage();
      // The bounds include the width of the stroke, so the tips lie a little inside them. With
      // zero at 100 and a unit of 20, a left edge at 158 gives (160 - 100) / 20 = 3, and rounding
      // takes up small differences.
      constexpr double PEN = 2;
      const auto valueAt = [&](double x) { return std::round((x - zero) / unit); };
      const auto label = view.isFill() ? (view.fill() ? view.fill()->value() : "") : view.value();
      arcs.push_back({label, valueAt(curve.left() + PEN), valueAt(curve.right() - PEN)});
    });
    std::sort(arcs.begin(), arcs.end());
    return arcs;
  }

  // Every label can be read.
  void expectTidy() {
    std::vector<Rect> tiles;
    eachShown<TypeItemController>(player.platform().stage(), [&](const TypeItemController& item) {
      // eachShown has tested the item but not its card, which can be hidden on its own.
      if (item.itemType() != "numberLine" || !item.card()->visible() || item.card()->alpha() == 0) return;
      const Rect tile = item.card()->boundsOnStage();
      EXPECT_GE(tile.left(), 0);
      EXPECT_LE(tile.right(), Stage::WIDTH);
      // Compares with the earlier tiles before joining them, so each pair is tested once and no
      // tile meets itself.
      for (const Rect& other : tiles) EXPECT_FALSE(tile.overlaps(other)) << item.values().front();
      tiles.push_back(tile);
    });
  }

  struct Question {
    Line line;
    Numbers numbers;
    bool resultFirst;
    // JSON that goes into the file as it stands, while tray is put between quotes there.
    std::string rows;
    // When empty, the task is written without a slider.
    std::string tray = "";
  };
  // Where a number stands in the sentence.
  static int positionOf(const Question& question, int number) {
    // The signs take up places too. In a + b = c the numbers stand at 0, 2 and 4; in c = a + b the
    // result is at 0, a at 2 and b at 4.
    if (question.resultFirst) return number == 2 ? 0 : 2 + 2 * number;
    return 2 * number;
  }
  void ask(const Question& question, int form) {
    const auto text = [&](int number) { return std::to_string(question.numbers[number]); };
    // Carries the quotes between the tokens but not the outermost ones, which the text of the file
    // adds.
    const std::string calculation = text(0) + "\",\"" + GetParam().sign + "\",\"" + text(1);
    const std::string sentence =
        question.resultFirst ? text(2) + "\",\"=\",\"" + calculation : calculation + "\",\"=\",\"" + text(2);
    const std::string points = std::vector{"all", "endPoints", "none"}.at(upTo(0, 2));
    description = calculation + " " + question.rows + " tray " + question.tray + " labels " + points + " to " +
                  std::to_string(question.line.end());
    // The stream is a temporary, so the file is written out and closed at the end of this
    // statement, before start has it read. Each question overwrites the one before.
    std::ofstream(folder + "/tasks/mine.json")
        << R"({"7": {"representation": "numberLine", "taskType": ")" << GetParam().firstType + form
        << R"(", "sliderType": ")" << (question.tray.empty() ? "none" : "numbers") << R"(", "sliderContents": [")"
        << question.tray << R"("], "taskArray": [[")" << sentence << R"("]], "displayArray": )" << question.rows
        << R"(, "endPoints": [0, )" << question.line.end() << R"(], "steps": )" << question.line.steps
        << R"(, "displayPoints": ")" << points << R"("}})";
    // Has to be set before start, which looks for task 7 in this folder.
    player.contentFolder = folder;
    start("7");
  }
  const std::string folder = [] {
    auto made = testing::TempDir() + "sentences" + GetParam().name;
    std::filesystem::create_directories(made + "/tasks");
    for (const char* const file : {"accounts", "board", "mastery-rounds", "narration"}) {
      const std::string name = std::string("/") + file + ".json";
      // The folder outlives a test and the next one of the same operation uses it again; without
      // skip_existing the copy would fail on files that are there.
      std::filesystem::copy_file(PRACTICE_CONTENT + name, made + name, std::filesystem::copy_options::skip_existing);
    }
    return made;
  }();
  std::string description;
  // GoogleTest builds a new fixture for each test, so the fixed seed repeats the same questions in
  // every run. One more or one fewer draw changes all questions after it.
  std::mt19937 random{11};

  [[nodiscard]] bool hasEqualJumps() const { return std::string("x÷").find(GetParam().sign) != std::string::npos; }
  [[nodiscard]] Line anyLine() {
    const Line lines[] = {{1, 11}, {1, 21}, {5, 21}, {10, 11}, {1, 41}, {2, 51}, {1, 101}};
    // Equal jumps use just the first four lines, with at most 21 ticks, so the order of the list
    // matters.
    return lines[upTo(0, hasEqualJumps() ? 3 : 6)];
  }
  [[nodiscard]] Question anyQuestion() {
    const Line line = anyLine();
    // Braces are evaluated from left to right, which fixes the order of the random draws.
    return {line, sentence(line), upTo(0, 1) == 1, ""};
  }
  // The answer, or every other time one that is wrong but just as long.
  [[nodiscard]] int anyValue(int answer, int most) {
    if (upTo(0, 1) == 0) return answer;
    for (int i = 0; i < 50; ++i) {
      const int value = upTo(1, most);
      if (value != answer && FillRules::complete(std::to_string(value), std::to_string(answer))) return value;
    }
    // No other value may fit, as for the answer 10 on a line to 10. Callers therefore compare the
    // value with the answer instead of taking it for wrong.
    return answer;
  }
  void expectVerdict(bool right) {
    play("wait 14");
    EXPECT_EQ(isDone(), right);
  }
};

// How many equal jumps there are has no label.
int labelled(const Operation& operation, int number) {
  const std::string sign = operation.sign;
  // Asks for the size of the jumps instead: in 3 x 4 = 12 a draw of number 0 becomes number 1, the
  // 4.
  return (sign == "x" && number == 0) || (sign == "÷" && number == 1) ? number + 1 : number;
}

TEST_P(NumberLineSentencesTest, LabelsAreJudged) {
  for (int i = 0; i < 12; ++i) {
    Question question = anyQuestion();
    const int asked = labelled(GetParam(), upTo(0, 2));
    const int value = anyValue(question.numbers[asked], question.line.end());
    question.tray = std::to_string(value);
    question.rows = R"([{"numberLine": [)" + std::to_string(positionOf(question, asked)) + "]}]";
    ask(question, 0);
    SCOPED_TRACE(description);
    expectTidy();
    play(drop(question.tray));
    auto arcs = arcsOf(question.numbers);
    for (Arc& arc : arcs) {
      // The curves stay where the true numbers put them and only the label changes: in 3 + 5 = 8
      // with 7 dropped on the 5, the curve from 3 to 8 reads 7. For equal jumps every jump takes
      // the new label.
      if (arc.number == asked) arc.label = question.tray;
    }
    EXPECT_EQ(shownArcs(question.line), arcs);
    play("click CheckBtn");
    expectVerdict(value == question.numbers[asked]);
  }
}

TEST_P(NumberLineSentencesTest, SentencesAreJudged) {
  for (int i = 0; i < 16; ++i) {
    Question question = anyQuestion();
    const bool hidden = i % 2 == 0;
    const int asked = upTo(0, 2);
    const int value = anyValue(question.numbers[asked], question.line.end());
    question.tray = std::to_string(value);
    const std::string numbers = R"({"numbers": [)" + std::to_string(positionOf(question, asked)) + "]}";
    question.rows = hidden ? "[" + numbers + R"(, {"numberLine": [-1]}])" : R"([{"numberLine": []}, )" + numbers + "]";
    ask(question, hidden ? 2 : 1);
    SCOPED_TRACE(description);
    play(drop(question.tray) + "click CheckBtn\nwait 0.8");
    Numbers shown = question.numbers;
    // In the hidden form the line is drawn from the pupil's number, so a wrong value moves the
    // curves. In the other form it shows the true sentence throughout.
    if (hidden) shown[asked] = value;
    const auto arcs = arcsOf(shown);
    // What leaves the line ends at its tips.
    const auto leaves = [&](const Arc& arc) { return arc.from < 0 || arc.to > question.line.end(); };
    // A wrong value can reach past an end: 15 + 5 on a line to 20 becomes 15 + 7 and would end at
    // 22. The arcs are then not compared, but the labels and the verdict still are.
    if (std::none_of(arcs.begin(), arcs.end(), leaves)) {
      EXPECT_EQ(shownArcs(question.line), arcs);
    }
    expectTidy();
    expectVerdict(value == question.numbers[asked]);
  }
}

TEST_P(NumberLineSentencesTest, DrawnJumpsAreJudged) {
  for (int i = 0; i < 12; ++i) {
    Question question = anyQuestion();
    question.rows = R"([{"numberLine": [0, 2, 4]}, {"numbers": []}])";
    // The tray stays empty, so the answer can only come from clicks on the line.
    ask(question, 1);
    SCOPED_TRACE(description);
    // The second sentence can happen to equal the first, which is why the verdict is expected from
    // comparing the numbers.
    const Numbers drawn = upTo(0, 1) == 0 ? question.numbers : sentence(question.line);
    const auto [a, b, c] = drawn;
    std::vector<int> clicks = {a, c};
    // Parentheses make a copies of b, so 3 x 4 clicks three times above 4. Braces would make the
    // two elements a and b.
    if (GetParam().sign == std::string("x")) clicks = std::vector<int>(a, b);
    if (GetParam().sign == std::string("÷")) {
      // The whole comes first and then one click for each jump, all at the end of the first jump:
      // 12 ÷ 3 = 4 clicks above 12, 8, 8 and 8.
      clicks = std::vector<int>(b + 1, a - c);
      clicks.front() = a;
    }
    for (const int value : clicks) clickAbove(value);
    play("move 512 600");
    EXPECT_EQ(shownArcs(question.line), arcsOf(drawn));
    expectTidy();
    play("click CheckBtn");
    expectVerdict(drawn == question.numbers);
  }
}

// Tests are called by name and not by sign, since GoogleTest takes only letters, digits and
// underscores there.
INSTANTIATE_TEST_SUITE_P(All, NumberLineSentencesTest,
                         testing::Values(Operation{"Addition", "+", 4}, Operation{"Subtraction", "-", 7},
                                         Operation{"Multiplication", "x", 10}, Operation{"Division", "÷", 13}),
                         [](const auto& operation) { return std::string(operation.param.name); });

}  // namespace
}  // namespace om
