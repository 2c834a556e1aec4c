/*
 * Finds the controller for a task in a table of representations and task types, and builds it.
 * `makeTaskType` looks the table up by the task's own type and again by the types of its subtasks,
 * and turns to the second choice when the first gives no controller. The makers in the table share
 * one signature and go through `makeOne`, which asks a new controller for its flaw and hands on
 * either the controller or the reason. Lines of fractions and decimals get a definition with
 * joined amounts on the way.
 */
#include "controller/task/TaskTypes.hpp"

#include <algorithm>
#include <utility>
#include <vector>

#include "controller/task/types/dotCards/DotCardsColumnController.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "controller/task/types/dotCards/DotCardsMultiplicationController.hpp"
#include "controller/task/types/fractions/DecimalsController.hpp"
#include "controller/task/types/fractions/FractionOfWholeController.hpp"
#include "controller/task/types/fractions/FractionsController.hpp"
#include "controller/task/types/fractions/ProductController.hpp"
#include "controller/task/types/grids/AreaController.hpp"
#include "controller/task/types/grids/GridSentenceController.hpp"
#include "controller/task/types/grids/GridSizeController.hpp"
#include "controller/task/types/numberBars/NumberBarController.hpp"
#include "controller/task/types/numberBars/NumberBarDivisionController.hpp"
#include "controller/task/types/numberBars/NumberBarMultiplicationController.hpp"
#include "controller/task/types/numberLines/NumberLinesAdditionController.hpp"
#include "controller/task/types/numberLines/NumberLinesController.hpp"
#include "controller/task/types/numberLines/NumberLinesDivisionController.hpp"
#include "controller/task/types/numberLines/NumberLinesMultiplicationController.hpp"
#include "controller/task/types/numberLines/NumberLinesSubtractionController.hpp"

namespace om {

namespace {

using Maker = MadeTask (*)(const TaskDefinition&, TaskView&, const Ref<Sprite>&, TaskMaster&);

// One row of the table. It fits a task when the representation is the same and each of the task's
// types is listed, or when the row lists none.
struct Choice {
  std::string representation;
  std::vector<std::string> taskTypes;  // empty: any other
  Maker maker;
};

template <class T>
MadeTask makeOne(const TaskDefinition& definition, TaskView& taskView, const Ref<Sprite>& dragsLayer,
                 TaskMaster& taskMaster) {
  // The controller has to be built before it can be asked for its flaw, so its constructor also
  // runs for tasks that it then turns down. The null type returned for those is what lets
  // `makeTaskType` try another choice.
  const auto task = make<T>(definition, taskView, dragsLayer, taskMaster);
  if (std::string flaw = task->flaw(); !flaw.empty()) return {nullptr, std::move(flaw)};
  return {task};
}

// Lines count the amounts of a sentence, not its tokens.
template <class T>
MadeTask makeLine(const TaskDefinition& definition, TaskView& taskView, const Ref<Sprite>& dragsLayer,
                  TaskMaster& taskMaster) {
  // The joining works on a copy. The caller's definition keeps its separate tokens, so a second
  // maker starts from the same task as the first.
  return makeOne<T>(withJoinedAmounts(definition), taskView, dragsLayer, taskMaster);
}

MadeTask makeCards(const TaskDefinition& definition, TaskView& taskView, const Ref<Sprite>& dragsLayer,
                   TaskMaster& taskMaster) {
  // An orient other than "v", an empty one included, gets the usual cards.
  const auto maker = definition.orient == "v" ? makeOne<DotCardsColumnController> : makeOne<DotCardsController>;
  return maker(definition, taskView, dragsLayer, taskMaster);
}

// The first row that fits counts.
const std::vector<Choice>& choices() {
  // Rows that list types must stand before the open row of the same representation, which would
  // otherwise take their tasks: "bars" with "11" is a multiplication, with "4" it falls through to
  // `NumberBarController`. The table is static because `choiceFor` hands out pointers into it.
  static const std::vector<Choice> CHOICES = {
      {"bars", {"10", "11", "12"}, makeOne<NumberBarMultiplicationController>},
      {"bars", {"13", "14", "15"}, makeOne<NumberBarDivisionController>},
      {"bars", {}, makeOne<NumberBarController>},
      {"numberLine", {"4", "5", "6"}, makeOne<NumberLinesAdditionController>},
      {"numberLine", {"7", "8", "9"}, makeOne<NumberLinesSubtractionController>},
      {"numberLine", {"10", "11", "12"}, makeOne<NumberLinesMultiplicationController>},
      {"numberLine", {"13", "14", "15"}, makeOne<NumberLinesDivisionController>},
      {"numberLine", {}, makeOne<NumberLinesController>},
      {"numberLineFractions", {"1"}, makeLine<NumberLinesController>},
      {"numberLineFractions", {"4", "5", "6"}, makeLine<NumberLinesAdditionController>},
      {"numberLineFractions", {"7", "8", "9"}, makeLine<NumberLinesSubtractionController>},
      {"numberLineFractions", {"10", "11", "12"}, makeLine<NumberLinesMultiplicationController>},
      {"numberLineDecimals", {"1", "2", "3"}, makeLine<NumberLinesController>},
      {"numberLineDecimals", {"4", "5", "6"}, makeLine<NumberLinesAdditionController>},
      {"numberLineDecimals", {"7", "8", "9"}, makeLine<NumberLinesSubtractionController>},
      {"cards", {"12", "13", "14", "15", "16", "17"}, makeOne<DotCardsMultiplicationController>},
      {"cards", {}, makeCards},
      {"fractionBars", {"10", "11"}, makeOne<ProductController>},
      {"fractionBars", {"12"}, makeOne<FractionOfWholeController>},
      {"fractionBars", {"1", "2", "3", "4", "5", "6", "7", "8", "9"}, makeOne<FractionsController>},
      {"decimalBars", {"1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11"}, makeOne<DecimalsController>},
      {"grid", {"1"}, makeOne<GridSizeController>},
      {"grid", {"2", "3", "4"}, makeOne<GridSentenceController>},
      {"grid", {"5", "6"}, makeOne<AreaController>},
  };
  return CHOICES;
}

// For all of these types.
const Choice* choiceFor(const std::string& representation, const std::vector<std::string>& taskTypes) {
  const auto fits = [&](const Choice& choice) {
    const auto isKnown = [&](const std::string& type) {
      return std::find(choice.taskTypes.begin(), choice.taskTypes.end(), type) != choice.taskTypes.end();
    };
    // One row must know all the types. For "numberLineFractions", "4" and "6" lead to the
    // addition, but "4" and "7" to nothing; for "numberLine" the same pair ends at the open row.
    // An empty list of types fits the first row of the representation.
    return choice.representation == representation &&
           (choice.taskTypes.empty() || std::all_of(taskTypes.begin(), taskTypes.end(), isKnown));
  };
  const auto found = std::find_if(choices().begin(), choices().end(), fits);
  return found == choices().end() ? nullptr : &*found;
}

}  // namespace

MadeTask makeTaskType(const TaskDefinition& definition, TaskView& taskView, const Ref<Sprite>& dragsLayer,
                      TaskMaster& taskMaster) {
  const std::string representation = asText(member(definition.data, "representation"));
  // Asked without types, the table tells whether the representation occurs at all.
  const bool isKnown = choiceFor(representation, {}) != nullptr;
  // This flaw is returned if neither lookup finds a row. Otherwise the result of a maker replaces
  // it.
  MadeTask made{nullptr, isKnown ? "has an unknown taskType" : "has an unknown representation"};
  // A list, with a type for each sentence, is itself none of the types: it goes to the task for any other. Its entries
  // count where that can't play it.
  const Choice* const usual = choiceFor(representation, {asText(member(definition.data, "taskType"))});
  const Choice* const listed = choiceFor(representation, definition.taskTypes);
  if (usual != nullptr) made = usual->maker(definition, taskView, dragsLayer, taskMaster);
  // If both lookups end at the same row, building it again would bring the same flaw. If the
  // second choice fails too, its flaw is the one reported.
  if (!made.type && listed != nullptr && listed != usual)
    made = listed->maker(definition, taskView, dragsLayer, taskMaster);
  return made;
}

}  // namespace om
