#pragma once

#include <string>
#include <utility>
#include <vector>

#include "utils/Place.hpp"

// How the dots of a sentence show that it is right, or where it goes wrong: which are opened, which pair off, which are
// left over. Worked out on the numbers alone; the check then does with the cards what stands here.
namespace om::DotProof {

// A dot on one of the cards, or one of the ten inside it, or of the ten inside that one.
struct Unit {
  std::size_t item = 0;  // of the sentence
  Place card = Place::Ones;
  std::size_t dot = 0;
  std::vector<std::size_t> inside = {};  // the way inwards

  [[nodiscard]] Place place() const {
    return static_cast<Place>(static_cast<int>(card) - static_cast<int>(inside.size()));
  }
  friend bool operator==(const Unit&, const Unit&) = default;
};

// One place of the sentence. Lower places come first, and what is taken away is so before the sides are compared.
struct Step {
  bool takesAway = false;  // the first of each pair is to be taken away, and the second goes with it
  std::vector<Unit> opened = {};
  std::vector<std::pair<Unit, Unit>> pairs = {};
  std::vector<Unit> alone = {};  // they prove the sentence wrong; no step follows
};

// The dots that a number of the sentence has of a place, and two such groups set against each other.
[[nodiscard]] std::vector<Unit> unitsOf(std::size_t item, const std::string& value, Place place);
[[nodiscard]] Step pairOff(const std::vector<Unit>& one, const std::vector<Unit>& other);

// The values of a sentence of numbers and signs with an equals sign: "7", "+", "5", "=", "12". Where a side lacks dots
// of a place, it opens higher ones: the ten of the 12 becomes ten ones. An empty text is a blank without a value.
[[nodiscard]] std::vector<Step> prove(const std::vector<std::string>& sentence);

// The same digits, so many places higher (or lower): 23 and 230 are one place apart.
[[nodiscard]] std::vector<Step> proveMoved(const std::vector<std::string>& sentence, std::size_t from, std::size_t to,
                                           int places);

// Whether the sentence says nothing wrong.
[[nodiscard]] inline bool holds(const std::vector<Step>& steps) { return steps.empty() || steps.back().alone.empty(); }

}  // namespace om::DotProof
