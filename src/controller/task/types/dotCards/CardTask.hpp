#pragma once

#include <array>

namespace om {

// What a type of task with dot cards is about: what is done with its numbers, how a check shows that an answer is right
// or wrong, and what helps the pupil.
struct CardTask {
  [[nodiscard]] static const CardTask& of(int taskType);

  enum class Operation : char { None, Addition, Subtraction, PowerOfTen, Decimal };
  enum class Check : char {
    Judge,          // nothing is shown
    Read,           // the sentence is read
    Match,          // a right one is read; of a wrong one is said that cards and numbers must match
    Compare,        // the words under a comparison are shown, and read when it is right
    CompareRead,    // the same, but the sentence is read
    Dots,           // the dots are counted
    DotsOfTheRest,  // cards that the pupil did not lay himself show a right answer only
    Method,         // the written method is shown and spoken
    Places,         // the dots move to other places
    Decimal,        // its places are read, then the number
  };
  // From the first to the last.
  struct Help {
    bool row = false;    // one that is hidden
    bool words = false;  // under a comparison
    bool rule = false;   // of powers of ten
    bool order = false;  // of the tray
  };

  Operation operation = Operation::None;
  Check check = Check::Judge;
  Help help = {};
  bool digitByDigit = false;              // in columns: each digit is a blank of its own
  bool byColumns = false;                 // each column is compared with the answer before the next one is worked out
  bool division = false;                  // by the power of ten
  bool spacious = false;                  // numbers stand apart
  bool revealsRow = false;                // the check shows a hidden row
  bool numbersAsked = false;              // the cards follow them
  std::array<const char*, 3> words = {};  // for equal, more and less

  [[nodiscard]] bool takesAway() const { return operation == Operation::Subtraction; }
  [[nodiscard]] bool isSum() const { return takesAway() || operation == Operation::Addition; }
  [[nodiscard]] bool movesPlaces() const { return operation == Operation::PowerOfTen; }
};

}  // namespace om
