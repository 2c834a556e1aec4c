#pragma once

#include <functional>

#include "platform/display/Sprite.hpp"

namespace om {

// The strip under a film: a button that plays and pauses, and a track that shows how far it is and can be clicked.
class FilmControls : public Sprite {
 public:
  static constexpr double HEIGHT = 30;

  std::function<void()> buttonPressed;
  std::function<void(double fraction)> trackClicked;

  FilmControls();

  void showPlaying(bool playing);
  void showProgress(double fraction);

 private:
  Ref<Sprite> _play;
  Ref<Sprite> _pause;
  Ref<Sprite> _filled;
  Ref<Sprite> _thumb;
};

}  // namespace om
