/*
 * Plays grid tasks on the stage as a pupil would and compares the score, the completions and the
 * cells shown with the sentence a task was made from. start() builds a task from its data;
 * answer() then solves one step, either by pulling a grid to goal or by dropping number parts on
 * the open blanks, presses the check button and lets time run on. The helpers look up their items
 * on the stage, so they need a started task, and a grid that is pulled needs goal set before
 * answer(). AnyGridTaskTest drives the same helpers with random sentences, which may also be
 * refused.
 */
#include <numeric>
#include <random>

#include "controller/task/types/grids/ResizableGridController.hpp"
#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "tests/support/Narration.hpp"
#include "utils/TextField.hpp"
#include "view/task/types/NumberView.hpp"

namespace om {
namespace {

class GridTasksTest : public PlayedTaskTest<> {
 public:
  // Completed fills drop out, so the result shrinks while answers go in. Loops that drop values
  // therefore walk over one list taken beforehand.
  [[nodiscard]] std::vector<Ref<TypeItemController>> blanks() const {
    auto found = all<TypeItemController>(false);
    std::erase_if(found, [](const auto& item) { return !item->isFill() || item->completeFill(); });
    return found;
  }

  // Fills all that is open; the last blank wrong, if asked for.
  void fill(bool right) {
    const auto open = blanks();
    for (const auto& blank : open) {
      const std::string answer = blank->values().front();
      // Of several accepted values the first is given. A number goes in part by part and a sign as
      // a whole; where placeParts yields nothing, a "0" is dropped, as the blank would otherwise
      // stay open.
      auto parts = isNumber(answer) ? grids::placeParts(answer) : std::vector{answer};
      if (parts.empty()) parts = {"0"};
      // Just the last blank is spoilt, so the ones before it stay right. A sign turns into "=",
      // and "=" itself into "x".
      if (!right && blank == open.back() && !isNumber(answer)) {
        parts = {answer == "=" ? "x" : "="};
      } else if (!right && blank == open.back()) {
        // Changes the first digit that is neither 0 nor a point, which keeps the length: 40
        // becomes 50, 0.3 becomes 0.4, and 9 goes down to 8. For a part of zeros the search gives
        // npos, which min turns into the last character, so 0 becomes 1.
        char& digit = parts.front()[std::min(parts.front().find_first_not_of("0."), parts.front().size() - 1)];
        digit = digit == '9' ? '8' : static_cast<char>(digit + 1);
      }
      // The place is asked for anew before each part, so a card that moves or grows after a drop
      // is still hit.
      for (const auto& part : parts) drop("numbers", part, blank->card()->boundsOnStage().centre());
      EXPECT_TRUE(blank->completeFill()) << answer;
    }
  }

  // Drags a handle by a number of cells, negative to shrink the grid. Pixels come from the size of
  // the cell at 0, 0. Any handle but ExpandWidthButton is taken to move downwards, and the 3 is a
  // small sideways slip.
  void pull(const char* handle, double cells) {
    const auto grid = all<ResizableGridController>(false).at(0);
    const Rect cell = grid->view()->part(0, 0, 1, 1);
    const Point from = grid->find(handle)->boundsOnStage().centre();
    const bool width = std::string(handle) == "ExpandWidthButton";
    drag(from, from + (width ? Point{cells * cell.width, 3} : Point{3, cells * cell.height}));
    run(0.1);
  }
  void pullTo(int rows, int columns) {
    const auto grid = all<ResizableGridController>(false).at(0);
    // One pull may miss the size, so what is left is measured again, for at most four rounds. A
    // grid that already has the size is not touched at all.
    for (int i = 0; i < 4 && grid->size() != grids::Size{rows, columns}; ++i) {
      const auto [hasRows, hasColumns] = grid->size();
      // The extra 0.2 is added in both directions: from 2 to 5 columns the handle moves 3.2 cells,
      // from 5 to 3 it moves back 1.8.
      if (hasColumns != columns) pull("ExpandWidthButton", columns - hasColumns + 0.2);
      if (hasRows != rows) pull("ExpandHeightButton", rows - hasRows + 0.2);
    }
    EXPECT_EQ(grid->size(), (grids::Size{rows, columns}));
  }

  void answer(bool right) {
    // A resizable grid on the stage decides how the task is answered. The wrong answer is then one
    // row too many with the columns right.
    if (const auto grids = all<ResizableGridController>(false); !grids.empty()) {
      pullTo(goal.rows + (right ? 0 : 1), goal.columns);
    } else {
      fill(right);
    }
    EXPECT_TRUE(task->allFills());
    task->checkButtonAction();
    run(40);
  }

  // What all grids show together; a remainder is one of them.
  [[nodiscard]] double cellsShown() const {
    // Adds up rows times columns over the grids, in units and not in cells, so that decimals can
    // be compared with plain arithmetic.
    double sum = 0;
    for (const auto& grid : all<GridItemController>(false)) {
      const auto cellsOf = [](const std::vector<grids::Band>& bands) {
        return std::accumulate(bands.begin(), bands.end(), 0.0,
                               [](double all, const auto& band) { return all + band.cells; });
      };
      std::vector<std::string> sides;
      // Pointers, because a braced list of the vectors themselves would copy them.
      for (const auto* const tiles : {&grid->heights(), &grid->widths()}) {
        for (const auto& tile : *tiles) sides.push_back(tile->values().front());
      }
      // The scale depends on both sides together and applies to both directions, hence two
      // divisions. With ten cells to a unit, 0.3 x 4 would be 3 by 40 cells, and 120 / 10 / 10
      // gives 1.2.
      const double perUnit = grids::cellsPerUnit(sides);
      sum += cellsOf(grid->view()->rows()) * cellsOf(grid->view()->columns()) / perUnit / perUnit;
    }
    return sum;
  }

  // No number covers another one, or a grid to which it does not belong, and all stand between the bars.
  void expectClear() const {
    const auto tiles = all<TypeItemController>(false);
    std::vector<Rect> places;
    for (const auto& tile : tiles) {
      // Each card is shrunk by one, so that neighbours which merely touch do not count as
      // covering. Invisible ones take no place.
      if (tile->alpha() > 0) places.push_back(tile->card()->boundsOnStage().grown(-1));
    }
    for (const auto& grid : all<GridItemController>(false)) {
      const Rect cells = grid->view()->boundsOnStage();
      constexpr Rect ROOM{90, 90, 844, 530};
      // Joining leaves ROOM unchanged exactly when the cells lie inside it, from 90, 90 to 934,
      // 620.
      EXPECT_EQ(ROOM.joined(cells), ROOM) << cells.x << ' ' << cells.y << ' ' << cells.right() << ' ' << cells.bottom();
    }
    for (std::size_t i = 0; i < places.size(); ++i) {
      EXPECT_GT(places[i].y, 52);
      EXPECT_LT(places[i].right(), 935);
      // With a tray the numbers have to end higher, above 555 instead of 620.
      EXPECT_LT(places[i].bottom(), TaskModel::sliderType == "none" ? 620 : 555);
      for (std::size_t k = 0; k < i; ++k) {
        EXPECT_FALSE(places[i].overlaps(places[k]))
            << tiles[i]->values().front() << " covers " << tiles[k]->values().front();
      }
    }
  }

  // Rows and columns to which answer() pulls a resizable grid. Tasks with blanks do not read it.
  grids::Size goal;
};

TEST_F(GridTasksTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const Course course(PRACTICE_CONTENT);
  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/grids.json");
  for (const auto& [id, unread] : tasks.items()) {
    SCOPED_TRACE(id);
    const Json data = course.definition(toInt(id));
    start(data);
    const auto numbers = grids::read(TaskDefinition::read(data)->subtasks.front());
    // Taken from the first subtask alone; answer() pulls to this one size in each step of a task
    // whose grid is pulled.
    goal = grids::sizesOf(numbers.front()).back();
    const int steps = static_cast<int>(TaskDefinition::read(data)->subtasks.size());
    for (int step = 0; step < steps; ++step) answer(true);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);

    start(data);
    // One mistake in the first step costs one of the two points, and solving the rest afterwards
    // must not win it back.
    answer(false);
    EXPECT_EQ(TaskModel::score, 1);
    // The hint may already have put a wrong number of the grid right, which solves the task.
    for (int step = 0; step < steps && done == 0; ++step) answer(true);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 1);

    start(data);
    int hints = 0;
    // A hint costs a point until none is left: 1 after one hint, 0 from two on. The limit of 16
    // ends the loop for a task that hints cannot finish, and the check of done then fails.
    for (; hints < 16 && done == 0; ++hints) {
      task->hintButtonAction();
      run(40);
    }
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, std::max(0, 2 - hints));
  }
}

// Sentences over the whole range of the types. What the grids show is compared with plain arithmetic.
TEST_F(GridTasksTest, AnyRightAnswerIsShownRightAndAnyWrongOneWrong) {
  struct Case {
    const char* type;
    const char* sentence;
    const char* display;
    double cells;  // of all grids, in units
  };
  // Each product has a grid of its own: 6 x 10 = 5 x 12 expects 60 + 60 = 120, and 6 x 4 + 6 x 10
  // expects 24 + 60 = 84. A division expects its dividend, remainder included: 317 ÷ 24 is 24 x 13
  // + 5 = 317.
  std::vector<Case> cases = {
      {"2", R"(["1","x","1","=","1"])", R"([{"grid":[]},{"numbers":[4]}])", 1},
      {"2", R"(["12","x","12","=","144"])", R"([{"grid":[]},{"numbers":[4]}])", 144},
      {"2", R"(["20","x","1","=","20"])", R"([{"numbers":[0]},{"grid":[]}])", 20},
      {"2", R"(["144","=","9","x","16"])", R"([{"grid":[-1]},{"numbers":[2]}])", 144},
      {"2", R"(["304","x","304","=","92416"])", R"([{"grid":[]},{"numbers":[0]}])", 92416},
      {"2", R"(["56","÷","7","=","8"])", R"([{"grid":[]},{"numbers":[4]}])", 56},
      {"2", R"(["8","=","56","÷","7"])", R"([{"grid":[]},{"numbers":[4]}])", 56},
      {"2", R"(["0.3","x","4","=","1.2"])", R"([{"grid":[]},{"numbers":[2]}])", 1.2},
      {"2", R"(["6","x","4","+","6","x","10","=","84"])", R"([{"grid":[]},{"numbers":[8]}])", 84},
      {"3", R"(["1","x","12","=","12","x","1"])", R"([{"grid":[]},{"numbers":[6]}])", 24},
      {"3", R"(["6","x","10","=","5","x","12"])", R"([{"grid":[-1]},{"numbers":[0]}])", 120},
      {"3", R"(["2","x","12","=","4","x","6","=","3","x","8"])", R"([{"grid":[]},{"numbers":[4,10]}])", 72},
      {"4", R"(["12","x","9","=","108"])", R"([{"grid":[0,2,4]},{"numbers":[0,2,4]}])", 108},
      {"4", R"(["1","x","2","=","2"])", R"([{"grid":[0]},{"numbers":[2]}])", 2},
      {"4", R"(["6","x","4","+","6","x","10","=","84"])", R"([{"grid":[9]},{"numbers":[8]}])", 84},
      {"4", R"(["72","÷","8","=","9"])", R"([{"grid":[0,2,4]},{"numbers":[4]}])", 72},
      {"5", R"(["3","x","4","=","12"])", R"([{"grid":[0,2]},{"numbers":[4]}])", 12},
      {"5", R"(["91","x","11","=","1001"])", R"([{"grid":[0,2,4,6,8,16]},{"numbers":[4,6,8,10,12]}])", 1001},
      {"5", R"(["345","x","678","=","233910"])", R"([{"grid":[]},{"numbers":[4,12,20,22]}])", 233910},
      {"5", R"(["0.25","x","1.5","=","0.375"])", R"([{"grid":[]},{"numbers":[12]}])", 0.375},
      {"5", R"(["322","=","23","x","14"])", R"([{"grid":[0]}])", 322},
      {"6", R"(["96","÷","4","=","24"])", R"([{"grid":[]},{"numbers":[4,5,6]}])", 96},
      {"6", R"(["96","÷","4","=","24","r","0"])", R"([{"grid":[0]},{"numbers":[4,5,6,7]}])", 96},
      {"6", R"(["985","÷","4","=","246","r","1"])", R"([{"grid":[0,2]},{"numbers":[2,4,5,6,7,8]}])", 985},
      {"6", R"(["317","÷","24","=","13","r","5"])", R"([{"grid":[2,16]},{"numbers":[0,4,5,6,7,8,9]}])", 317},
      {"6", R"(["7.5","÷","3","=","2.5"])", R"([{"grid":[2]},{"numbers":[4]}])", 7.5},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.type) + test.sentence);
    const Json data = {{"representation", "grid"},     {"taskType", test.type},
                       {"sliderType", "numbers"},      {"displayGrid", "all"},
                       {"displayArray", test.display}, {"taskArray", "[" + std::string(test.sentence) + "]"}};
    // The same number of cells is expected both times: after a wrong answer, too, the grids must
    // end up showing the true sentence. Whether the task is over by then is left open for the
    // wrong one.
    for (const bool right : {true, false}) {
      start(data);
      expectClear();
      answer(right);
      EXPECT_EQ(TaskModel::score, right ? 2 : 1);
      EXPECT_TRUE(done == 1 || !right);
      EXPECT_NEAR(cellsShown(), test.cells, 1e-6);
      expectClear();
    }
  }
}

TEST_F(GridTasksTest, AGridIsPulledToAnySizeThatIsAskedFor) {
  for (const auto& [rows, columns] : {std::pair{1, 1}, {1, 12}, {12, 1}, {12, 12}, {7, 20}, {20, 3}}) {
    for (const bool division : {false, true}) {
      const std::string a = std::to_string(rows);
      const std::string b = std::to_string(columns);
      const std::string all = std::to_string(rows * columns);
      // Divisor and quotient take the places of the factors, so 140 ÷ 7 = 20 asks for the same 7
      // rows and 20 columns as 7 x 20 = 140.
      const Json sentence = division ? Json{all, "÷", a, "=", b} : Json{a, "x", b, "=", all};
      // The exact size, then a row, a column, and both too many; just the first may complete the
      // task.
      for (const auto& [more, moreColumns] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
        SCOPED_TRACE(sentence.dump() + std::to_string(more) + std::to_string(moreColumns));
        start({{"representation", "grid"},
               {"taskType", "1"},
               {"sliderType", "none"},
               {"displayArray", R"([{"grid":[]},{"numbers":[]}])"},
               {"taskArray", Json::array({sentence}).dump()}});
        // The sum is 2 only for 1 x 1 with nothing added. There pullTo() would find the size right
        // and pull nothing, so the grid is widened first and then pulled back.
        if (rows + columns + more + moreColumns == 2) pull("ExpandWidthButton", 2);  // it begins so
        pullTo(rows + more, columns + moreColumns);
        expectClear();
        task->checkButtonAction();
        run(40);
        EXPECT_EQ(done, more + moreColumns == 0 ? 1 : 0);
      }
    }
  }
}

// Whatever a school writes is played to its end, or refused.
class AnyGridTaskTest : public GridTasksTest, public testing::WithParamInterface<int> {
 public:
  // Zeros, equal and high numbers, decimals, and blanks anywhere or nowhere.
  [[nodiscard]] Json anyTask() {
    const int type = GetParam();
    const auto number = [this](bool decimals) {
      // Picks an upper limit first and then a number up to it, which makes small numbers and zeros
      // frequent. Where decimals are allowed, one in five is divided by ten: 37 becomes 3.7.
      constexpr int MOST[] = {1, 9, 12, 20, 120};
      const int value = upTo(0, MOST[upTo(0, 4)]);
      return numberText(decimals && upTo(0, 4) == 0 ? value / 10.0 : value);
    };
    // In type 5 both numbers may be decimals, in type 6 just b, so the divisor stays whole. The
    // third number is their product, which keeps the sentence true.
    const std::string a = number(type == 5);
    const std::string b = number(type > 4);
    const std::string all = grids::product(a, b);
    // Type 6 always divides, types 3 and 5 never, the others one time in three. With a = 0 this
    // gives 0 ÷ 0 = b, which isPlayed() may sort out.
    const bool divides = type == 6 || (type != 3 && type != 5 && upTo(0, 2) == 0);
    Json sentence = divides ? Json{all, "÷", a, "=", b} : Json{a, "x", b, "=", all};
    if (type == 3) sentence = {a, "x", b, "=", b, "x", a};
    // One sentence in four has its result in front. A remainder is added just to divisions of type
    // 6 that are not turned round, and it is 0 because the dividend is an exact product.
    if (type != 3 && upTo(0, 3) == 0) {
      sentence = divides ? Json{b, "=", all, "÷", a} : Json{all, "=", a, "x", b};
    } else if (type == 6 && upTo(0, 2) == 0) {
      sentence.push_back("r");
      sentence.push_back("0");
    }
    const auto blanks = [&](std::size_t positions) {
      Json some = Json::array();
      // Runs one past the given count on purpose: a sentence of five tokens also gets position 5,
      // where no token stands. One list in six is replaced by a lone -1.
      for (std::size_t i = 0; i <= positions; ++i) {
        if (upTo(0, 3) == 0) some.push_back(i);
      }
      return upTo(0, 5) == 0 ? Json{-1} : some;
    };
    Json rows = {{{"grid", blanks(sentence.size())}}};
    if (upTo(0, 5) > 0) rows.push_back({{"numbers", blanks(sentence.size() + 4)}});
    return {{"representation", "grid"}, {"taskType", std::to_string(type)},
            {"taskArray", {sentence}},  {"displayArray", rows},
            {"displayGrid", "all"},     {"sliderType", type == 1 ? "none" : upTo(0, 9) == 0 ? "cards" : "numbers"}};
  }

 private:
  // Both ends are included: upTo(0, 4) takes a remainder of 5 and gives 0 to 4. most must not be
  // below from.
  [[nodiscard]] int upTo(int from, int most) { return from + static_cast<int>(_random() % (most - from + 1)); }

  // Seeded with the type, so each run plays the same tasks and a failure can be repeated.
  std::mt19937 _random{static_cast<unsigned>(GetParam())};
};

TEST_P(AnyGridTaskTest, IsPlayedToItsEndOrRefused) {
  int played = 0;
  for (int i = 0; i < 40; ++i) {
    const Json data = anyTask();
    if (!isPlayed(data)) continue;
    ++played;
    SCOPED_TRACE(data.dump());
    for (const bool right : {true, false}) {
      start(data);
      goal = grids::sizesOf(grids::read(TaskDefinition::read(data)->subtasks.front()).front()).back();
      if (GetParam() > 1) {
        fill(right);
      } else {
        // As in the test of sizes, a goal of 1 x 1 would otherwise be met without a single pull.
        if (goal == grids::Size{1, 1}) pull("ExpandWidthButton", 2);  // it begins so
        pullTo(goal.rows + (right ? 0 : 1), goal.columns);
      }
      EXPECT_TRUE(checkOffered);
      task->checkButtonAction();
      waitUntilFree();
      EXPECT_TRUE(done == 1 || !right);
      EXPECT_EQ(TaskModel::score, right ? 2 : 1);
      // After a wrong answer the hints have to lead to the end; after a right one done must still
      // be 1.
      useHints();
      EXPECT_EQ(done, 1);
    }
  }
  // Refused tasks are skipped silently, so this makes sure that at least 13 of the 40 were really
  // played.
  EXPECT_GT(played, 12);
}

// Range leaves out its end: types 1 to 6.
INSTANTIATE_TEST_SUITE_P(Types, AnyGridTaskTest, testing::Range(1, 7),
                         [](const auto& type) { return "Type" + std::to_string(type.param); });

// The server's texts may be damaged, or ask for more than there is room for.
TEST_F(GridTasksTest, AnySentenceCanBeShown) {
  for (const char* const type : {"1", "2", "3", "4", "5", "6"}) {
    // Valid JSON with odd contents: a lone number, signs without numbers, a false product,
    // letters, lists in place of texts. Refusing is fine; what is played must survive a hint and
    // stay within the height of the stage.
    for (const char* const sentence :
         {R"(["3"])", R"(["x","=","x"])", R"(["0","x","5","=","0"])", R"(["0.001","x","900","=","0.9"])",
          R"(["1000000","x","1000000","=","1"])", R"(["a","÷",["2"],"=",["b"]])", R"(["=","3","x","4"])"}) {
      SCOPED_TRACE(std::string(type) + sentence);
      const Json data = {{"representation", "grid"},
                         {"taskType", type},
                         {"sliderType", "numbers"},
                         {"displayArray", R"([{"grid":[0]},{"numbers":[4]}])"},
                         {"taskArray", "[" + std::string(sentence) + "]"}};
      if (!isPlayed(data)) continue;
      start(data);
      task->hintButtonAction();
      run(20);
      EXPECT_LE(task->boundsOnStage().bottom(), Stage::HEIGHT);
    }
  }
}

TEST_F(GridTasksTest, AnAreaModelWithoutAnyBlankIsRefused) {
  const auto isShown = [this](const Json& onGrid) {
    return isPlayed({{"representation", "grid"},
                     {"taskType", "5"},
                     {"sliderType", "numbers"},
                     {"displayArray", Json::array({{{"grid", onGrid}}})},
                     {"taskArray", R"([["23","x","14","=","322"]])"}});
  };
  // Of 20 x 10 + 20 x 4 + 3 x 10 + 3 x 4 the second 20 has no number of its own on the grid.
  EXPECT_TRUE(isShown({0}));
  // Positions count through the written-out sum, signs included: 20, x, 10, + are 0 to 3, so 4 is
  // the second 20. With no other blank nothing is left to solve.
  EXPECT_FALSE(isShown({4}));
}

TEST_F(GridTasksTest, BesideAGridThatIsPulledNoValueIsLeftLying) {
  start({{"representation", "grid"},
         {"taskType", "1"},
         {"sliderType", "numbers"},
         {"displayArray", R"([{"grid":[]},{"numbers":[]}])"},
         {"taskArray", R"([["3","x","4","=","12"]])"}});
  // This type is answered by pulling, so the 5 finds no blank and must vanish from the drag layer.
  drop("numbers", "5", {300, 300});
  EXPECT_TRUE(drags->children().empty());
}

TEST_F(GridTasksTest, OneSideMayAcceptMoreAnswersThanTheOther) {
  start({{"representation", "grid"},
         {"taskType", "2"},
         {"sliderType", "numbers"},
         {"displayArray", R"([{"grid":[]},{"numbers":[0]}])"},
         {"taskArray", R"([[["2","3","6"],"x",["6","4"],"=","12"]])"}});
  // 6 is the third answer of the first factor, but the second factor has just two. The position
  // cannot be used in the shorter list, and the grid must still be there after the check.
  drop("numbers", "6", blanks().front()->card()->boundsOnStage().centre());
  task->checkButtonAction();
  run(40);
  EXPECT_EQ(all<GridItemController>(false).size(), 1U);
}

// Of 4 x 4 the first 4 stays: 4 x 3.
TEST_F(GridTasksTest, TheGridShowsWhatIsLeftInTheSentence) {
  for (const bool checks : {true, false}) {
    start({{"representation", "grid"},
           {"taskType", "2"},
           {"sliderType", "numbers"},
           {"displayArray", R"([{"grid":[]},{"numbers":[0,2]}])"},
           {"taskArray", R"([[["3","4"],"x",["4","3"],"=","12"]])"}});
    // Each 4 is accepted by its own list, but in different positions, so together they make 16 and
    // not 12.
    for (const auto& blank : blanks()) drop("numbers", "4", blank->card()->boundsOnStage().centre());
    checks ? task->checkButtonAction() : task->hintButtonAction();
    run(40);
    // The left 4 is the second answer there, which pairs it with the second answer on the right,
    // 3. One blank is open again, whichever button was pressed.
    EXPECT_EQ(all<GridItemController>(false).front()->size(), (grids::Size{4, 3}));
    EXPECT_EQ(blanks().size(), 1U);
  }
}

TEST_F(GridTasksTest, TheGridsShowTheAnswerThatIsGiven) {
  // Answers belong together by position, and here the second of each list is given: 3 x 8 = 24,
  // not 3 x 4 = 12. In the sum each grid has its own total, 15 and 10, although the sentence names
  // only 25.
  const struct {
    const char* sentence;
    const char* blanks;
    std::vector<std::string> answers;
    std::vector<std::string> numbers;  // of each grid: rows, columns, total
  } cases[] = {
      {R"(["3","x",["4","8"],"=",["12","24"]])", "[2,4]", {"8", "24"}, {"3 8 24"}},
      {R"([["12","24"],"÷","4","=",["3","6"]])", "[0,4]", {"24", "6"}, {"4 6 24"}},
      {R"([["2","3"],"x","5","+",["3","2"],"x","5","=","25"])", "[0,4]", {"3", "2"}, {"3 5 15", "2 5 10"}},
      {R"(["0.3","x",["0.4","0.8"],"=",["0.12","0.24"]])", "[2,4]", {"0.8", "0.24"}, {"0.3 0.8 0.24"}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.sentence);
    start({{"representation", "grid"},
           {"taskType", "2"},
           {"sliderType", "numbers"},
           {"displayArray", {{{"grid", {-1}}}, {{"numbers", Json::parse(test.blanks)}}}},
           {"taskArray", {Json::parse(test.sentence)}}});
    const auto open = blanks();
    // The answers are matched to the blanks in the order blanks() gives them; a blank too many
    // makes at() throw.
    for (std::size_t i = 0; i < open.size(); ++i) {
      drop("numbers", test.answers.at(i), open[i]->card()->boundsOnStage().centre());
    }
    task->checkButtonAction();
    run(40);
    EXPECT_EQ(done, 1);
    std::vector<std::string> numbers;
    for (const auto& grid : all<GridItemController>(false)) {
      numbers.push_back(grid->heights().front()->written() + " " + grid->widths().front()->written() + " " +
                        grid->totals().front()->written());
    }
    EXPECT_EQ(numbers, test.numbers);
  }
}

TEST_F(GridTasksTest, TheWidthThatGridsShareGlowsForEachOfThem) {
  http.answer = [](const HttpRequest& request) { return narration(request); };
  start(Course(PRACTICE_CONTENT).definition(50202));
  fill(true);
  task->checkButtonAction();
  const auto width = all<GridItemController>(false).front()->widths().front();
  int times = 0;
  for (bool before = false; busy;) {
    run(0.1);
    const bool glows = width->filter("spoken").has_value();
    // Counts the moments at which the glow begins, not the samples: off, on, on, off, on makes 2.
    // A gap shorter than one step of 0.1 would go unnoticed.
    if (glows && !before) ++times;
    before = glows;
  }
  EXPECT_EQ(times, 2);
}

// A 10 where 2 is right.
TEST_F(GridTasksTest, AWrongRemainderLeavesItsLetterFree) {
  start(Course(PRACTICE_CONTENT).definition(50601));
  const auto texts = all<TextField>();
  const auto letter = std::find_if(texts.begin(), texts.end(), [](const auto& text) { return text->text() == "R"; });
  // Has to stop the test here, since the iterator is dereferenced next.
  ASSERT_NE(letter, texts.end());
  const Rect place = (*letter)->boundsOnStage();
  drop("numbers", "10", {place.right() + 40, place.centre().y});
  std::string behind;
  for (const auto& tile : all<NumberView>()) {
    const Rect digit = tile->boundsOnStage();
    EXPECT_FALSE(digit.overlaps(place)) << tile->text();
    // Gathers the digits to the right of the letter; together they must still read 10, so neither
    // was pushed to its other side.
    if (digit.x > place.right()) behind += tile->text();
  }
  EXPECT_EQ(behind, "10");
}

TEST_F(GridTasksTest, ARowWhoseListBeginsWithMinusOneIsHidden) {
  start({{"representation", "grid"},
         {"taskType", "4"},
         {"sliderType", "numbers"},
         {"displayArray", R"([{"grid":[-1,0]},{"numbers":[4]}])"},
         {"taskArray", R"([["3","x","4","=","12"]])"}});
  // The -1 wins over the 0 after it: no grid appears, and the product 12 is the one blank left for
  // answer().
  EXPECT_TRUE(all<GridItemController>().empty());
  answer(true);
  EXPECT_EQ(done, 1);
}

TEST_F(GridTasksTest, NothingOfACheckOutlivesItsTask) {
  const Course course(PRACTICE_CONTENT);
  for (const int id : {50101, 50201, 50301, 50401, 50501, 50601}) {
    start(course.definition(id));
    goal = {3, 4};
    if (id == 50101) {
      pullTo(3, 4);
    } else {
      fill(true);
    }
    task->checkButtonAction();
    run(0.3);
    task->leave();
    // Listens only from here on, so whatever is heard comes from a check that went on after
    // leave().
    Heard ends(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
    run(30);
    EXPECT_EQ(ends.times, 0) << id;
    EXPECT_EQ(done, 0) << id;
  }
}

}  // namespace
}  // namespace om
