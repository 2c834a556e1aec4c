#pragma once

#include <functional>
#include <string>

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// Says something. It measures as it is drawn, but a finger reaches it from a little farther.
class SpeakerButton : public Sprite {
 public:
  explicit SpeakerButton(const std::string& picture);

  std::function<void()> pressed;

  void setPlaying(bool playing);  // it glows
  void setLoading(bool loading);  // something turns in its place

  [[nodiscard]] double width() const override { return _art->width(); }
  [[nodiscard]] double height() const override { return _art->height(); }

 private:
  Ref<Sprite> _art;
  Ref<Sprite> _wheel;
};

}  // namespace om::assessment
