/*
 * Puts a fraction bar on a sky with a caption and a button for counting. Changes to the bar arrive
 * as HIT_TEST events from the global dispatcher, and onChange() writes them into the caption. The
 * button starts countAloud(), a coroutine that goes through the checking animations one after
 * another and asks the bar itself for the numerator.
 */
#include "controller/AudioController.hpp"
#include "controller/task/types/fractions/FractionsBarController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"
#include "platform/time/Sequence.hpp"
#include "samples/Samples.hpp"

namespace om {

// A fraction that is cut with the buttons, painted and erased with clicks, and grows past one whole. It is told in
// numbers, and the green button counts its parts aloud.
class FractionsSample : public Sprite {
 public:
  FractionsSample() {
    add(make<Picture>("backgroundSky"));
    _bar = add(make<FractionsBarController>(FractionsBarOptions{.bar = {.width = 200,
                                                                        .height = 200,
                                                                        .isFill = true,
                                                                        .numeratorActive = true,
                                                                        .denominatorActive = true,
                                                                        .showPlusMinus = true,
                                                                        .maxSegments = 10}}));
    _bar->setPosition(200, 250);
    // The caption starts with its own text, since onChange() writes it only when an event comes.
    _fraction = add(make<Text>("0 / 1", TextFormat{.size = 64, .colour = 0xFFFFFF}));
    _fraction->setPosition(420, 640);
    _countButton = add(make<Picture>("CheckBtn"));
    _countButton->setPosition(300, 680);
    _countButton->setButton(true);
    on(*_countButton, Pointer::Click, [this] { countAloud(); });
    // Listening starts last, when _fraction is already set, because onChange() writes to it.
    GlobalDispatcher::getInstance().addEventListener(TaskEvent::HIT_TEST, *this, &FractionsSample::onChange);
  }

 private:
  void onChange(const HitTest& change) {
    // Both values are dereferenced, so an event of this kind has to carry both.
    _fraction->setText(std::to_string(*change.numerator) + " / " + std::to_string(*change.denominator));
  }

  Sequence countAloud() {
    // Off until the end of the sequence, so a second click can't start another count over this
    // one.
    _countButton->setButton(false);
    _bar->stopPulses();
    co_await _bar->showNumeratorCheckingCircles(_bar->numerator());
    co_await _bar->animateNumerator(_bar->numerator());
    co_await 1.0;
    co_await _bar->hideCheckingItems();
    _countButton->setButton(true);
  }

  AudioController _audio;
  // These stay empty until the constructor fills them, after the sky has been added; made here
  // with add(), they would lie beneath it.
  Ref<FractionsBarController> _bar;
  Ref<Text> _fraction;
  Ref<Sprite> _countButton;
};

Ref<Sprite> makeFractionsSample() { return make<FractionsSample>(); }

}  // namespace om
