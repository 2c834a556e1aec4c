/*
 * Holds the table that says how each type of card task behaves. allTypes fills it with single
 * entries and with loops for types that come in families, and CardTask::of looks a type up.
 * Entries name only what departs from the defaults of the struct, and their designated
 * initialisers must keep the order in which the fields are declared.
 */
#include "controller/task/types/dotCards/CardTask.hpp"

#include <map>

namespace om {

namespace {

using Operation = CardTask::Operation;
using Check = CardTask::Check;

// Each kind offers the rule as help. Kinds 1 and 2 are spacious, and only kind 2 asks for numbers
// and offers the row.
CardTask powerOfTen(int kind, bool division) {
  return {.operation = Operation::PowerOfTen,
          .check = Check::Places,
          .help = {.row = kind == 2, .rule = true},
          .division = division,
          .spacious = kind > 0,
          .revealsRow = true,
          .numbersAsked = kind == 2};
}

std::map<int, CardTask> allTypes() {
  std::map<int, CardTask> types = {
      // Lists of numbers.
      {1, {.check = Check::Read, .help = {.order = true}}},
      {2, {.check = Check::Match, .help = {.order = true}, .revealsRow = true}},
      {3, {.check = Check::Read, .help = {.row = true, .order = true}, .revealsRow = true}},
      {11, {}},
      // Comparisons.
      {4, {.check = Check::Compare, .help = {.words = true, .order = true}, .words = {"same", "more", "less"}}},
      {5,
       {.check = Check::CompareRead,
        .help = {.row = true, .words = true, .order = true},
        .spacious = true,
        .revealsRow = true,
        .words = {"equal", "greater", "less"}}},
      {30, {.operation = Operation::Decimal, .check = Check::Decimal, .help = {.row = true}, .revealsRow = true}},
  };
  // Sums and differences: the first of each pair is laid with cards, the second also or only with numbers.
  for (const auto& [first, operation] : {std::pair(6, Operation::Addition), std::pair(8, Operation::Subtraction)}) {
    types[first] = {.operation = operation, .check = Check::Dots};
    types[first + 1] = {.operation = operation, .check = Check::DotsOfTheRest, .help = {.row = true}};
  }
  // Has to follow the loop, which fills the entry of 8.
  types[10] = types[8];
  // The same digit by digit: with cards, with both, with numbers.
  for (const auto& [first, operation] : {std::pair(18, Operation::Addition), std::pair(21, Operation::Subtraction)}) {
    types[first] = {.operation = operation, .check = Check::Dots, .digitByDigit = true, .byColumns = true};
    types[first + 1] = {.operation = operation, .check = Check::Method, .digitByDigit = true};
    // A copy, so the changes below leave first + 1 as it is: 20 differs from 19, and 23 from 22.
    types[first + 2] = types[first + 1];
    types[first + 2].help.row = true;
    types[first + 2].revealsRow = true;
    types[first + 2].numbersAsked = true;
  }
  for (int kind = 0; kind < 3; ++kind) {
    // Multiplying takes 24 to 26 and dividing 27 to 29.
    types[24 + kind] = powerOfTen(kind, false);
    types[27 + kind] = powerOfTen(kind, true);
  }
  return types;
}

}  // namespace

const CardTask& CardTask::of(int taskType) {
  // Built at the first call and kept until the program ends, so the references handed out stay
  // valid.
  static const std::map<int, CardTask> TYPES = allTypes();
  const auto found = TYPES.find(taskType);
  // An unknown type gets the entry of 11, which is all defaults. Without that entry, at would
  // throw.
  return found == TYPES.end() ? TYPES.at(11) : found->second;
}

}  // namespace om
