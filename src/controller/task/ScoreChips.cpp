/*
 * Marks the chips of a bar, found by their names chip1 to chip16, as earned or lost. _earned
 * counts up and _nextLost down, so the two runs grow towards each other; begin() resets both and
 * hides the chips before a block's first add().
 */
#include "controller/task/ScoreChips.hpp"

#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

constexpr int CHIPS = 16;
constexpr int EARNED_FRAME = 1;
constexpr int LOST_FRAME = 2;

void mark(const Ref<Sprite>& chip, int frame) {
  if (const auto picture = std::dynamic_pointer_cast<Picture>(chip)) picture->show(frame);
  if (chip) chip->setAlpha(1);
}

}  // namespace

Ref<Sprite> ScoreChips::chip(int number) const { return _bar->find("chip" + std::to_string(number)); }

void ScoreChips::begin(int stage, bool placement) {
  if (_emblem) _emblem->leave();
  _emblem = nullptr;
  if (const std::string name = "assets.emoji.stage" + std::to_string(stage); Picture::exists(name)) {
    _emblem = _bar->add(make<Picture>(name));
    _emblem->setScale(0.75);
  }
  for (int i = 1; i <= CHIPS; ++i) {
    if (const auto each = chip(i)) each->setAlpha(0);
  }
  _earned = 0;
  _nextLost = CHIPS;
  const auto goal = _bar->find("goal");
  // The goal stands at the right edge of chip 14, or of chip 15 in a placement.
  const auto last = chip(placement ? 15 : 14);
  if (goal && last) goal->setX(last->x() + last->width());
}

void ScoreChips::add(int points) {
  // A task fills two chips: 1 point earns one and loses one. Eight such tasks leave both counters
  // at 8, with every chip marked.
  if (points < 0 || points > 2) return;
  for (int i = 0; i < points; ++i) earn();
  for (int i = points; i < 2; ++i) lose();
  moveEmblem();
}

// A block of more than eight tasks has more points than there are chips.
void ScoreChips::earn() {
  if (_earned < CHIPS) mark(chip(++_earned), EARNED_FRAME);
}

void ScoreChips::lose() {
  if (_nextLost >= 1) mark(chip(_nextLost--), LOST_FRAME);
}

void ScoreChips::moveEmblem() {
  // With nothing earned this looks for chip0; if there is none, the emblem stays where it is.
  const auto last = chip(_earned);
  const auto first = chip(1);
  if (!_emblem || !last || !first) return;
  tween(*_emblem, 2).x(last->x() - _emblem->width() / 2 + first->width());
}

}  // namespace om
