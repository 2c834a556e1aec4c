#pragma once

#include <map>
#include <utility>

#include "controller/task/types/dotCards/SentenceColumn.hpp"

namespace om {

// Places of a column's first number that have lent a unit: the card or the digit is struck out, and what is left of it
// stands in front.
class StruckDigits {
 public:
  static constexpr double SECONDS = 2;  // until what is left is seen

  explicit StruckDigits(SentenceColumn column) : _column(std::move(column)) {}

  void strikeOut(Place place, int left);
  void restore(Place place);
  void restoreAll();
  void setVisible(bool visible);
  [[nodiscard]] Ref<Sprite> leftAt(Place place) const;  // nullptr: it is not struck out

 private:
  struct Struck {
    Ref<Sprite> cross;
    Ref<Sprite> left;
  };

  SentenceColumn _column;
  std::map<Place, Struck> _struck;
};

}  // namespace om
