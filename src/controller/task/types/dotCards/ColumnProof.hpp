#pragma once

#include <string>
#include <vector>

#include "controller/task/types/dotCards/DotProof.hpp"

// How the dots of a sum or a difference in columns show that it is right: the written method, done with cards.
namespace om::columnProof {

inline constexpr std::size_t ABOVE =
    static_cast<std::size_t>(-1);  // as an item: the cards that stand above the columns

// Dots that leave their column: ten go up as one, or one comes down and opens into ten.
struct Passed {
  std::vector<DotProof::Unit> dots;
  Place card = Place::Tens;    // of what they are then: units {ABOVE, card, 0}, and so on
  Place column = Place::Tens;  // above which it stands
  int count = 1;

  [[nodiscard]] bool comesDown() const { return card != column; }
};

struct Step {
  std::vector<Passed> passed = {};  // before the dots of the place are paired off
  DotProof::Step dots = {};
};

// The values of a sentence with one number after its equals sign: "45", "+", "38", "=", "83".
[[nodiscard]] std::vector<Step> add(const std::vector<std::string>& sentence);
// byColumns: each is compared with the answer as soon as it is worked out; else all are when nothing is left to be
// taken away.
[[nodiscard]] std::vector<Step> takeAway(const std::vector<std::string>& sentence, bool byColumns);

}  // namespace om::columnProof
