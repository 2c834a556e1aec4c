#pragma once

#include <string>
#include <vector>

#include "platform/drawing/Geometry.hpp"
#include "view/task/types/dotCards/Dot.hpp"

namespace om {

// One place of a number as a card with a dot for each unit: four tens are a card with four dots of ten. A digit of 0 is
// an empty card.
class PlaceCard : public Sprite {
 public:
  static constexpr Rect CARD{0, 0, 174, 246};

  PlaceCard(Place place, int digit);

  [[nodiscard]] Place place() const { return _place; }
  [[nodiscard]] int digit() const { return static_cast<int>(_dots.size()); }
  [[nodiscard]] const std::vector<Ref<Dot>>& dots() const { return _dots; }  // in the order in which they are counted

  // Opens those that are marked, or one, or one inside it. They spread across the card; `reset` takes them back.
  void open(const std::vector<bool>& marked);
  void open(std::size_t dot, const std::vector<std::size_t>& inside = {});
  void reset();  // all dots

 private:
  void placeDots();
  void makeRoom();

  Place _place;
  std::vector<Ref<Dot>> _dots;
};

}  // namespace om
