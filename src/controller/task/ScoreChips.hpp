#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

// The score of a block: two chips for each task, earned ones from the left, lost ones from the right, the emblem of the
// stage at the last one earned, and a mark where the pupil moves on.
class ScoreChips : public Owner {
 public:
  explicit ScoreChips(Ref<Sprite> bar) : _bar(std::move(bar)) {}

  void begin(int stage, bool placement);
  void add(int points);  // of one task

 private:
  void earn();
  void lose();
  void moveEmblem();
  [[nodiscard]] Ref<Sprite> chip(int number) const;

  Ref<Sprite> _bar;
  Ref<Sprite> _emblem;
  int _earned = 0;     // the last chip earned
  int _nextLost = 16;  // the next chip to be lost
};

}  // namespace om
