/*
 * Shows a sum as two stacks of blocks, 3 and 5 units high, that are brought together and then
 * measured. Control runs as a chain: a timer starts meet(), and the end of its last tween starts
 * compare(). The positions that one step leaves behind are what the next one measures from.
 */
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"
#include "samples/Samples.hpp"

namespace om {

// Two bars slide together and stack; a line is measured against them. A chain of timed steps as the checks use it.
class BarsSample : public Sprite {
 public:
  BarsSample() {
    addBar(*_first, 3, 200);
    addBar(*_second, 5, 420);
    after(0.5, [this] { meet(); });
  }

 private:
  static constexpr double UNIT = 16;
  static constexpr double FLOOR = 520;

  static void addBar(Sprite& bar, int units, double x) {
    for (int unit = 0; unit < units; ++unit) {
      // Blocks are drawn upwards from y 0, so a bar's origin is its foot: three units reach from 0
      // to -48.
      bar.graphics().roundRect({0, -UNIT * (unit + 1), 30, UNIT}, 4, fill(0x61A6E2).withLine(2, 0x205780));
    }
    bar.setPosition(x, FLOOR);
  }

  void meet() {
    tween(*_second, 0.5).x(_first->x());
    // The delay equals the length of the slide, so the first bar rises once the second is beneath
    // it.
    tween(*_first, 0.5).y(FLOOR - _second->height()).delay(0.5).then([this] { compare(); });
  }

  void compare() {
    _line->graphics().path(Path().moveTo(0, 0).lineTo(392, 0), {std::nullopt, Pen{3, {0xF2705E}, {12, 8}}});
    // The first bar now rests on the second, so its top is the top of the stack.
    _line->setPosition(150, _first->y() - _first->height());
    _line->setAlpha(0);
    tween(*_line, 0.4).alpha(1);
    const auto sum = add(make<Text>("3 + 5 = 8", TextFormat{.size = 48, .colour = 0x205780}));
    sum->setPosition((Stage::WIDTH - sum->width()) / 2, FLOOR + 40);
  }

  Ref<Sprite> _first = add(make<Sprite>());
  Ref<Sprite> _second = add(make<Sprite>());
  Ref<Sprite> _line = add(make<Sprite>());
};

Ref<Sprite> makeBarsSample() { return make<BarsSample>(); }

}  // namespace om
