/*
 * Builds a number line with 21 labelled ticks and four sign buttons that choose the rules for the
 * jumps on it. addLine() must come first, because begin() hands the tick positions to the jumps. A
 * click makes new rules and calls begin(), which sends the present jumps away and puts new ones on
 * the same row.
 */
#include <functional>
#include <memory>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberLines/DrawnJumps.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "samples/Samples.hpp"

namespace om {

// A number line from 0 to 20 on which jumps are put, carried and taken off. A sign says how they hang together.
class LineSample : public Sprite {
 public:
  LineSample() {
    graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0x4E8FC7));
    _row->setY(420);
    addLine();
    addSign("plus", [] { return additionRules(3); });
    addSign("minus", [] { return subtractionRules(2); });
    addSign("multiply", [] { return multiplicationRules(LAST); });
    addSign("divide", [] { return divisionRules(LAST); });
    begin(additionRules(3));
  }

 private:
  static constexpr int LAST = 20;

  void addLine() {
    const auto line = make<Picture>("assets.types.numberLines.Line");
    const double left = (Stage::WIDTH - line->width()) / 2;
    for (int tick = 0; tick <= LAST; ++tick) {
      // The line is split into 22 parts with a tick at the end of each but the last, which leaves
      // one part free on either side. With parts of 40, tick 0 is 40 from the left end and tick 20
      // is 840.
      _ticks.push_back(roundHalfUp(left + (tick + 1) * line->width() / (LAST + 2)));
      const auto label = _row->add(make<TypeItemController>("numberLine", std::vector{numberText(tick)}));
      label->setPosition(_ticks.back() - label->width() / 2, 30);
    }
    _row->add(line)->setX(left);
  }

  // Takes a maker of rules, not the rules: begin() gives its rules away, so another click needs a
  // fresh set.
  void addSign(const std::string& sign, std::function<std::unique_ptr<JumpRules>()> rules) {
    const auto button = add(make<Picture>("assets.types.dotCards.numbers.G" + sign));
    button->setName(sign);
    // The signs stand at x 340, 430, 520 and 610, in the order of the calls.
    button->setPosition(340 + 90.0 * _signs++, 640);
    button->setButton(true);
    on(*button, Pointer::Click, [this, rules = std::move(rules)] { begin(rules()); });
  }

  void begin(std::unique_ptr<JumpRules> rules) {
    if (_jumps) _jumps->leave();
    const auto lengthOf = [](int ticks) { return numberText(ticks); };
    _jumps = _row->add(make<DrawnJumps>(DrawnJumps::Line{_ticks, lengthOf, {0, -280, Stage::WIDTH, 400}},
                                        std::move(rules), _dragsLayer));
    _jumps->take(true);
  }

  AudioController _audio;
  Ref<Sprite> _row = add(make<Sprite>());
  // Added after the row, so what is dragged lies above the line.
  Ref<Sprite> _dragsLayer = add(make<Sprite>());
  std::vector<double> _ticks;
  Ref<DrawnJumps> _jumps;
  int _signs = 0;
};

Ref<Sprite> makeLineSample() { return make<LineSample>(); }

}  // namespace om
