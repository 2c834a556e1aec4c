#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/sound/Audio.hpp"

namespace om {

// Plays nothing, but remembers what was to be heard.
class SilentSound : public SoundOutput {
 public:
  struct Played {
    Ref<Sound> sound;  // of a stream none
    std::string url;
    double volume;
    int times;
    bool stopped = false;
  };
  std::vector<Played> played;  // its place here is its number

  int play(const Ref<Sound>& sound, double volume, int times) override { return begin({sound, "", volume, times}); }
  int stream(const std::string& url, double volume, int times) override { return begin({nullptr, url, volume, times}); }
  void setVolume(int number, double volume) override { played.at(static_cast<std::size_t>(number)).volume = volume; }
  void stop(int number) override { played.at(static_cast<std::size_t>(number)).stopped = true; }

 private:
  int begin(Played sound) {
    played.push_back(std::move(sound));
    return static_cast<int>(played.size()) - 1;
  }
};

}  // namespace om
