#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

class SliderView;

// The screen on which every task is shown: check, hint and help button, the tray, and whatever a task adds.
class TaskView : public Sprite {
 public:
  TaskView();

  [[nodiscard]] const Ref<Sprite>& checkBtn() const { return _checkBtn; }
  [[nodiscard]] const Ref<Sprite>& hintBtn() const { return _hintBtn; }  // another one after each switch
  [[nodiscard]] const Ref<Sprite>& helpBtn() const { return _helpBtn; }
  [[nodiscard]] const Ref<SliderView>& sliderView() const { return _sliderView; }

  void moveCheckButtonDown(double deltaY = 110);  // below a tall layout
  void resetCheckButtonY();
  void moveButtonsToTop();
  void switchHintBtn(int hintsLeft = 0);

 protected:
  void onAddedToStage() override;

 private:
  Ref<Sprite> _checkBtn;
  Ref<Sprite> _hintBtn;
  Ref<Sprite> _helpBtn;
  Ref<SliderView> _sliderView;
};

}  // namespace om
