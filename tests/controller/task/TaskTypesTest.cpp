/*
 * Checks which descriptions can be turned into a playable task and what reason is given for those
 * that can't. A description is read by readTask, which may already find a flaw, and then handed to
 * makeTaskType together with the view and the drag layer; some tests read a bare definition and
 * call makeTask instead. The tray is not part of that definition but shared state in TaskModel, so
 * it has to be set before a task is made. An empty flaw means that the task was accepted.
 */
#include "controller/task/TaskTypes.hpp"

#include <filesystem>
#include <typeinfo>

#include "controller/task/TaskFlaws.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "controller/task/types/fractions/FractionsController.hpp"
#include "controller/task/types/numberBars/NumberBarController.hpp"
#include "controller/task/types/numberLines/NumberLinesAdditionController.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {
namespace {

// Starts each test with a tray of expanded tokens, since a missing tile would be a reason for
// refusal of its own and could hide the one under test. Tests that are about the tray overwrite it
// through flawOf.
class TaskTypesTest : public PlayedTaskTest<> {
 public:
  // For tests that are not about it.
  TaskTypesTest() { TaskModel::sliderContents = expandTrayTokens({"1s", "10s", ".1s"}); }

  // As the task screen finds it.
  std::string flawOf(const Json& description) {
    const ReadTask read = readTask(description);
    // The first flaw found is the one reported: a description that can't be read never reaches the
    // making of a task, whose definition would be incomplete.
    if (!read.flaw.empty()) return read.flaw;
    const std::string offered = asText(member(description, "sliderType"));
    // The served name differs in one capital from the one the model uses, so it is translated
    // here. Any other name passes unchanged.
    TaskModel::sliderType = offered == "cardsNumbers" ? "cardsnumbers" : offered;
    // This is the tray as read from the description, replacing the one the constructor set.
    TaskModel::sliderContents = read.tray;
    return makeTaskType(read.definition, *view, drags, *this).flaw;
  }
};

TEST_F(TaskTypesTest, AllServedTasksCanBeShown) {
  int tasks = 0;
  for (const auto& file : std::filesystem::directory_iterator(std::string(PRACTICE_CONTENT) + "/tasks")) {
    const Json content = readContent(file.path().string());
    for (const auto& [id, description] : content.items()) {
      // The id is printed on failure, because a file holds many tasks and the loop goes on after a
      // bad one.
      EXPECT_EQ(flawOf(description), "") << id;
      ++tasks;
    }
  }
  // Without this the test would also pass on a directory with no tasks in it, as the loop would
  // then check nothing.
  EXPECT_GT(tasks, 100);
}

// These definitions can be read, but no task can be made of them. A row's numbers are positions in
// the sentence, counted from 0: with 3 + 4 = 7, [4] asks for the 7, while [9] points behind the
// end.
TEST_F(TaskTypesTest, ATaskThatLacksSomethingIsRefused) {
  const struct {
    const char* representation;
    const char* type;
    const char* sentence;
    const char* rows;
  } cases[] = {
      {"fractionBars", "2", R"(["3","f","4"])", R"([{"numbers":[]}])"},
      {"fractionBars", "3", R"(["3","f","4"])", R"([{"fractionBar":[]}])"},
      {"fractionBars", "5", R"(["1","+","2","=","3"])", R"([{"fractionBar":[4]}])"},
      {"fractionBars", "10", R"(["2","f","5","=","6","f","5"])", R"([{"fractionBar":[4,6]}])"},
      {"fractionBars", "12", R"(["3","f","4","=","9"])", R"([{"fractionBar":[4]}])"},
      {"cards", "12", R"(["3","+","4","=","7"])", R"([{"cards":[4]}])"},
      {"numberLine", "1", R"(["3"])", R"([{"numbers":[0]}])"},
      {"numberLine", "2", R"(["3","1 HIGHER","40"])", R"([{"numberLine":[2]}])"},
      {"numberLine", "4", R"(["3","+","x","=","7"])", R"([{"numberLine":[4]}])"},
      // Nothing is asked for.
      {"bars", "5", R"(["3","+","4","=","7"])", R"([{"bars":[]}])"},
      {"bars", "6", R"(["3","+","4","=","7"])", R"([{"bars":[-1]},{"numbers":[9]}])"},
      {"numberLine", "1", R"(["3","4"])", R"([{"numberLine":[]}])"},
      {"numberLine", "6", R"(["3","+","4","=","7"])", R"([{"numbers":[]},{"numberLine":[-1]}])"},
      {"fractionBars", "6", R"(["1","f","4","=","1","f","4"])", R"([{"fractionBar":[]},{"numbers":[]}])"},
      {"grid", "2", R"(["3","x","4","=","12"])", R"([{"grid":[]},{"numbers":[]}])"},
      {"bars", "1", R"(["3","4","5"],["6","7"])", R"([{"bars":[2]}])"},
      {"bars", "12", R"(["4","x","5","=","20"])", R"([{"bars":[2]}])"},
      {"fractionBars", "2", R"(["3","f","4"])", R"([{"fractionBar":[-1]},{"numbers":[0]}])"},
      {"numberLine", "2", R"(["3","1 HIGHER","4"])", R"([{"numberLine":[]},{"numbers":[0]}])"},
      {"numberLine", "16", R"(["3","+","4","=","7"])", R"([{"numberLine":[4]}])"},
      {"numberLine", "2", R"(["3","0 HIGHER","3"])", R"([{"numberLine":[2]}])"},
      // Only one row of a number line can be filled.
      {"numberLine", "4", R"(["3","+","4","=","7"])", R"([{"numberLine":[4]},{"numbers":[4]}])"},
      // On the line there is no place for it, or no jump.
      {"numberLine", "1", R"(["3","40"])", R"([{"numberLine":[0,1]}])"},
      {"numberLine", "7", R"(["9","-","4.5","=","4.5"])", R"([{"numberLine":[4]}])"},
      {"numberLine", "5", R"(["15","+","9","=","24"])", R"([{"numberLine":[0,2]}])"},
      {"numberLine", "11", R"(["3","x","0","=","0"])", R"([{"numberLine":[0,2]}])"},
      {"numberLine", "14", R"(["0","÷","5","=","0"])", R"([{"numberLine":[0,2]}])"},
  };
  for (const auto& test : cases) {
    // The sentence gets its outer brackets here, which lets one case hold two sentences: 3, 4, 5
    // and 6, 7 share the blank 2, which the second does not have. The line runs from 0 to 20 with
    // 21 steps, one tick for each whole number, so neither 40 nor 4.5 has a place on it.
    const auto definition = TaskDefinition::read({{"representation", test.representation},
                                                  {"taskType", test.type},
                                                  {"taskArray", "[" + std::string(test.sentence) + "]"},
                                                  {"displayArray", test.rows},
                                                  {"endPoints", {0, 20}},
                                                  {"steps", 21}});
    // Stops the test if reading fails already, because the refusal has to come from makeTask and
    // an empty definition must not be dereferenced.
    ASSERT_TRUE(definition);
    EXPECT_FALSE(makeTask(*definition)) << test.representation << test.type;
  }
}

// An editor reads what to mend.
TEST_F(TaskTypesTest, TheReasonNamesWhatIsMissing) {
  const Json whole = {{"representation", "numberLine"}, {"taskType", "1"},
                      {"sliderType", "numbers"},        {"sliderContents", {"3"}},
                      {"taskArray", R"([["3","4"]])"},  {"displayArray", R"([{"numberLine":[0]}])"},
                      {"endPoints", {0, 20}},           {"steps", 21}};
  // The whole description has to be accepted first. Only then does a flaw found below come from
  // the one field that was taken out or changed.
  EXPECT_EQ(flawOf(whole), "");
  // Each of the eight fields is removed in turn from a fresh copy, so none is optional for this
  // task, and the reason has to carry the field's own name.
  for (const auto& [name, value] : whole.items()) {
    Json other = whole;
    other.erase(name);
    EXPECT_EQ(flawOf(other), "has no " + name);
  }
  // Each case replaces one field of the sound description, or adds it, as with notices. With
  // endPoints 0 and 40 the 21 steps lie 2 apart, so the 3 that blank 0 asks for falls between two
  // ticks.
  const struct {
    const char* name;
    Json value;
    const char* flaw;
  } cases[] = {
      {"representation", "numberLin", "has an unknown representation"},
      {"displayArray", "[{", "has a damaged displayArray"},
      {"notices", "{", "has a damaged notices"},
      {"sliderType", "none", "has blanks, but sliderType none"},
      {"steps", 1, "has endPoints or steps of which no line can be drawn"},
      {"displayArray", R"([{"bars":[0]}])", "has no numberLine in its displayArray"},
      {"endPoints", {0, 40}, "asks for something that has no tick of its own on the line"},
  };
  for (const auto& test : cases) {
    Json other = whole;
    other[test.name] = test.value;
    EXPECT_EQ(flawOf(other), test.flaw) << test.name;
  }
}

// The exact wording is compared, and an empty flaw marks a case that must be accepted. Several of
// those sit next to a refused twin, which shows where the border runs: 3/10 can be painted on one
// decimal bar but 12/10 can't, and a grid takes brackets around products, as in (2 x 5) + (3 x 5),
// but not around the sum in (2 + 3) x 5.
TEST_F(TaskTypesTest, TheReasonNamesWhatIsWrongInASentenceOrItsBlanks) {
  const struct {
    const char* representation;
    const char* type;
    std::vector<std::string> sentence;
    const char* rows;
    const char* tray;
    const char* flaw;
  } cases[] = {
      {"bars", "5", {"2", "+", "3", "=", "5"}, R"([{"bars":[4]}])", "bars", ""},
      {"bars",
       "5",
       {"2", "+", "3", "=", "6"},
       R"([{"bars":[4]}])",
       "bars",
       "has a sentence that is not true, 2 + 3 = 6"},
      {"bars",
       "7",
       {"5", "–", "3", "=", "2"},
       R"([{"bars":[4]}])",
       "bars",
       "has – in its taskArray, which is neither number nor sign"},
      {"bars", "5", {"1/2", "+", "1/2", "=", "1"}, R"([{"bars":[4]}])", "bars", "has 1/2, which no bar can show"},
      {"bars",
       "5",
       {"2", "+", "3", "=", "5"},
       R"([{"bars":[4]}])",
       "numbers",
       "has blanks for bars, but sliderType numbers"},
      {"bars",
       "10",
       {"2", "+", "3", "=", "5"},
       R"([{"bars":[4]}])",
       "bars",
       "has a sentence that does not multiply or divide"},
      {"numberLine",
       "5",
       {"2", "x", "3", "=", "5"},
       R"([{"numberLine":[]},{"numbers":[4]}])",
       "numbers",
       "has a sentence that is not true, 2 x 3 = 5"},
      {"numberLine",
       "5",
       {"12", "+", "8", "=", "20"},
       R"([{"numberLine":[]},{"numbers":[4]}])",
       "numbers",
       "has no 20 in its sliderContents, which 20 needs"},
      {"numberLine", "5", {"12", "+", "8", "=", "20"}, R"([{"numberLine":[4]}])", "numbers", ""},  // jumps are drawn
      // What is to be marked is known without its blank.
      {"numberLine", "2", {"12", "'1 HIGHER'", "13"}, R"([{"numberLine":[3]}])", "none", ""},
      {"numberLine", "2", {"12", "1 HIGHER", "13"}, R"([{"numberLine":[2]},{"numbers":[3]}])", "none", ""},
      {"numberLine",
       "3",
       {"12", "<", "13"},
       R"([{"numberLine":[2,7]}])",
       "none",
       "asks for something that has no tick of its own on the line"},
      {"grid",
       "2",
       {"2", "x", "3", "=", "6"},
       R"([{"grid":[]},{"numbers":[]}])",
       "numbers",
       "has no blank in its displayArray, or too few"},
      {"grid",
       "2",
       {"(", "2", "x", "5", ")", "+", "(", "3", "x", "5", ")", "=", "25"},
       R"([{"grid":[]},{"numbers":[12]}])",
       "numbers",
       ""},
      {"grid",
       "2",
       {"(", "2", "+", "3", ")", "x", "5", "=", "25"},
       R"([{"grid":[]},{"numbers":[8]}])",
       "numbers",
       "has brackets where its grids need numbers"},
      {"grid",
       "5",
       {"(", "23", "x", "5", ")", "=", "115"},
       R"([{"grid":[]},{"numbers":[6]}])",
       "numbers",
       "has brackets, which can't be written in columns"},
      {"bars",
       "5",
       {"(", "2", "+", "3", ")", "=", "5"},
       R"([{"bars":[6]}])",
       "bars",
       "has ( in its taskArray, which is neither number nor sign"},
      {"fractionBars",
       "3",
       {"3", "f", "4"},
       R"([{"fractionBar":[]},{"numbers":[]}])",
       "numbers",
       "has no blank in its displayArray"},
      {"fractionBars",
       "5",
       {"1", "f", "4", "+", "1", "f", "4", "=", "3", "f", "4"},
       R"([{"fractionBar":[8,10]}])",
       "none",
       "has a sentence that is not true, 1/4 + 1/4 = 3/4"},
      {"fractionBars",
       "6",
       {"1", "f", "4", "+", "1", "f", "4", "=", "2", "f", "4"},
       R"([{"fractionBar":[-1]},{"numbers":[8,10]}])",
       "none",
       "has blanks for numbers, but sliderType none"},
      {"fractionBars",  // its second row names no number
       "6",
       {"1", "f", "4", "+", "1", "f", "4", "=", "2", "f", "4"},
       R"([{"fractionBar":[8,10]},{"numbers":[9]}])",
       "none",
       ""},
      {"decimalBars", "2", {"3", "f", "10"}, R"([{"decimalBar":[0,2]}])", "none", ""},
      {"decimalBars",
       "2",
       {"12", "f", "10"},
       R"([{"decimalBar":[0,2]}])",
       "none",
       "wants more painted than one bar has"},
      // Its tray has the digits of one place after the other.
      {"cards", "18", {"27", "+", "15", "=", "42"}, R"([{"cards":[4]}])", "cards", "must have orient v"},
  };
  // The tray is the same for all cases, the expanded 1s. That is why 12 + 8 = 20 with a blank for
  // the number 20 is refused for lack of a 20, while the same sentence passes when the blank is on
  // the number line itself, where no tile is needed.
  for (const auto& test : cases) {
    const Json description = {{"representation", test.representation},
                              {"taskType", test.type},
                              {"sliderType", test.tray},
                              {"sliderContents", {"1s"}},
                              {"taskArray", {test.sentence}},
                              {"displayArray", test.rows},
                              {"endPoints", {0, 20}},
                              {"steps", 21}};
    EXPECT_EQ(flawOf(description), test.flaw);
  }
}

template <class Task>
bool isA(const AbstractType& task) {
  // Compares the exact type of the object behind the reference. A class derived from Task does not
  // count, which a dynamic_cast would let through.
  return typeid(task) == typeid(Task);
}

// It knows less, but plays more sentences: the one for groups has no halves, and jumps have to stay on their line.
TEST_F(TaskTypesTest, AListOfTypesGetsTheTaskForAnyOtherWhereThatCanPlayIt) {
  // The list names one type per sentence, but a single task has to play them all. In the third
  // case 15 + 9 = 24 runs past the line's end at 20, so the jumps of type 5 can't be used and the
  // plainer task is expected; in the fourth both sentences stay on the line and the addition task
  // remains.
  const struct {
    const char* representation;
    const char* types;
    const char* sentences;
    const char* rows;
    const char* tray;
    bool (*isExpected)(const AbstractType&);
  } cases[] = {
      {"bars", "[13,5]", R"(["20","÷","4","=","5"],["2","+","1","=","3"])", R"([{"bars":[4]}])", "bars",
       isA<NumberBarController>},
      {"cards", "[12,12]", R"(["2","x","0.5","=","1"],["4","x","0.5","=","2"])", R"([{"cards":[4]}])", "cards",
       isA<DotCardsController>},
      {"numberLine", "[5,5]", R"(["15","+","9","=","24"],["4","+","2","=","6"])",
       R"([{"numberLine":[]},{"numbers":[4]}])", "numbers", isA<NumberLinesController>},
      {"numberLine", "[4,5]", R"(["3","+","4","=","7"],["4","+","2","=","6"])", R"([{"numberLine":[4]}])", "numbers",
       isA<NumberLinesAdditionController>},
      {"fractionBars", "[2,1]", R"(["3","f","4"],["1","f","4"])", R"([{"fractionBar":[0,2]}])", "none",
       isA<FractionsController>},
  };
  for (const auto& test : cases) {
    // The definition below has no sliderType, so the model has to carry it, or the value left by
    // the previous case would still be there.
    TaskModel::sliderType = test.tray;
    const auto definition = TaskDefinition::read({{"representation", test.representation},
                                                  {"taskType", test.types},
                                                  {"taskArray", "[" + std::string(test.sentences) + "]"},
                                                  {"displayArray", test.rows},
                                                  {"endPoints", {0, 20}},
                                                  {"steps", 21}});
    const auto made = makeTask(definition.value());
    // The pointer is tested first, so a refused task fails the expectation instead of being
    // dereferenced.
    EXPECT_TRUE(made && test.isExpected(*made)) << test.representation << test.types;
  }
}

// Each of the groups that the pupil builds takes a 20, so the tray needs no 3.
TEST_F(TaskTypesTest, TheTrayHasWhatGroupsOfCardsAreBuiltOf) {
  // Both sentences ask for the 3, once at position 0 and once at position 2, yet the tiles needed
  // are 20s: three groups of 20 make 60.
  const struct {
    const char* type;
    std::vector<std::string> sentence;
    int asked;
  } cases[] = {{"12", {"3", "x", "20", "=", "60"}, 0}, {"15", {"60", "÷", "3", "=", "20"}, 2}};
  for (const auto& test : cases) {
    Json description = {{"representation", "cards"},    {"taskType", test.type},
                        {"sliderType", "cards"},        {"sliderContents", {"20"}},
                        {"taskArray", {test.sentence}}, {"displayArray", {{{"cards", {test.asked}}}}}};
    EXPECT_EQ(flawOf(description), "") << test.type;
    // The same description with only the tray exchanged. A 3, the very number asked for, does not
    // help, and the reason names the 20 that is lacking.
    description["sliderContents"] = {"3"};
    EXPECT_EQ(flawOf(description), "has no 20 in its sliderContents, which 20 needs") << test.type;
  }
}

}  // namespace
}  // namespace om
