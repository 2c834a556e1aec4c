/*
 * Slides a sign in from its side of the stage while it fades in, and out again the same way. _isIn
 * guards both directions, so a repeated call does not start the movement afresh; goOut() also
 * takes the sign off its parent at the end.
 */
#include "view/board/SidePanel.hpp"

#include <utility>

#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"

namespace om {
namespace {

constexpr double TOP = 45;
constexpr double LEFT_X = 80;
constexpr double MOVE = 0.6;  // seconds

}  // namespace

SidePanel::SidePanel(std::string_view picture, Side side) : Picture(picture), _side(side) {
  setTakesPointer(false);
  setChildrenTakePointer(false);
}

// On the right a sign 200 wide waits at WIDTH + 100 and rests at WIDTH - 100; on the left it goes
// from -80 to 80 whatever its width.
double SidePanel::outside() const { return _side == Side::Left ? -LEFT_X : Stage::WIDTH + width() / 2; }

void SidePanel::comeIn() {
  if (std::exchange(_isIn, true)) return;
  setPosition(outside(), TOP + height() / 2);
  setAlpha(0);
  tween(*this, MOVE).x(_side == Side::Left ? LEFT_X : Stage::WIDTH - width() / 2).alpha(1);
}

void SidePanel::goOut() {
  if (!std::exchange(_isIn, false)) return;
  tween(*this, MOVE).x(outside()).alpha(0).thenRemove();
}

void SidePanel::write(std::string_view field, const std::string& text) {
  const auto found = find<Text>(field);
  if (!found) return;
  // A blank beside a line break would push a centred line out of the middle.
  std::string lines;
  // "Well \n done" becomes "Well\ndone": the break removes the blanks before it, and blanks after
  // it are skipped.
  for (const char letter : text) {
    if (letter == ' ' && lines.ends_with('\n')) continue;
    while (letter == '\n' && lines.ends_with(' ')) lines.pop_back();
    lines += letter;
  }
  found->setText(lines);
}

}  // namespace om
