#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

class ArrowView;

// The tray at the foot of the task screen. Its origin lies on the bottom edge of the stage; lowered, only the pull
// button stands out above it.
class SliderView : public Sprite {
 public:
  SliderView();

  [[nodiscard]] const Ref<Sprite>& holder() const { return _holder; }  // moves up and down with everything in it
  [[nodiscard]] const Ref<Sprite>& btn() const { return _btn; }
  [[nodiscard]] const Ref<ArrowView>& leftArrow() const { return _leftArrow; }
  [[nodiscard]] const Ref<ArrowView>& rightArrow() const { return _rightArrow; }
  [[nodiscard]] const Ref<Sprite>& sliderScrollBack() const { return _sliderScrollBack; }

 protected:
  void onAddedToStage() override;

 private:
  Ref<Sprite> _holder;
  Ref<Sprite> _btn;
  Ref<ArrowView> _leftArrow;
  Ref<ArrowView> _rightArrow;
  Ref<Sprite> _sliderScrollBack;
};

}  // namespace om
