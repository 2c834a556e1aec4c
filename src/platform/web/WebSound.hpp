#pragma once

#include "platform/sound/Audio.hpp"

namespace om {

// Sound by way of the page.
class WebSound : public SoundOutput {
 public:
  int play(const Ref<Sound>& sound, double volume, int times) override;
  int stream(const std::string& url, double volume, int times) override;
  void setVolume(int number, double volume) override;
  void stop(int number) override;
};

}  // namespace om
