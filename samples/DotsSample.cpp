/*
 * Lets a press on the cards start a timed count: first the tens, then the small dots of the last
 * ten together with the ones. show() is a coroutine that waits out the seconds countAloud()
 * returns, while the callbacks light the dots and update the caption.
 */
#include "controller/AudioController.hpp"
#include "controller/Speaking.hpp"
#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"
#include "platform/time/Sequence.hpp"
#include "samples/Samples.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {

// Cards that are pressed count their tens aloud, open the last one, and count the ones that there are now.
class DotsSample : public Sprite {
 public:
  DotsSample() {
    _cards->setScale(SCALE);
    _cards->setPosition((Stage::WIDTH - SCALE * _cards->width()) / 2, 150);
    _cards->setButton(true);
    on(*_cards, Pointer::Click, [this] { show(); });
    tell("Press the cards");
  }

 private:
  static constexpr double SCALE = 3;

  Sequence show() {
    // The cards take no press until the sequence ends, so two counts can't run over each other.
    _cards->setButton(false);
    _cards->resetDots();
    const auto tens = _cards->dots(Place::Tens);
    co_await countAloud(tens);
    co_await 0.5;

    for (const auto& ten : tens) ten->reset();
    tens.back()->open(true);
    co_await Dot::SECONDS;
    // The opened ten's dots come first and the loose ones are appended, so the count runs on
    // through both without starting again at 1.
    auto ones = tens.back()->small();
    for (const auto& one : _cards->dots(Place::Ones)) ones.push_back(one);
    co_await countAloud(ones);
    _cards->setButton(true);
  }

  // The seconds until all are counted.
  double countAloud(const std::vector<Ref<Dot>>& dots) {
    // The callbacks run after this method has returned, hence the copy of dots. Their numbers
    // start at 0, the caption at 1.
    return count(*this, static_cast<int>(dots.size()), COUNT_DOTS, [this, dots](int number, double /*seconds*/) {
      dots[static_cast<std::size_t>(number)]->light();
      tell(std::to_string(number + 1));
    });
  }

  void tell(const std::string& text) {
    _caption->setText(text);
    _caption->setPosition((Stage::WIDTH - _caption->width()) / 2, 600);
  }

  AudioController _audio;
  Ref<DotView> _cards = add(make<DotView>("34"));
  Ref<Text> _caption = add(make<Text>("", TextFormat{.size = 48, .colour = 0x205780}));
};

Ref<Sprite> makeDotsSample() { return make<DotsSample>(); }

}  // namespace om
