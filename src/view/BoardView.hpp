#pragma once

#include "platform/pictures/Picture.hpp"

namespace om {

// The screen on which a pupil is between the blocks of tasks. It only holds what a visit puts there, and a spinner that
// says that something is on its way.
class BoardView : public Sprite {
 public:
  BoardView();

  [[nodiscard]] const Ref<Picture>& spinner() const { return _spinner; }
  void clear();  // all but the spinner

 protected:
  void onAddedToStage() override;

 private:
  Ref<Picture> _spinner = add(make<Picture>("Spinner"));
};

}  // namespace om
