#pragma once

#include <SDL.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/desktop/CurlHttp.hpp"
#include "platform/desktop/Mp3Voice.hpp"
#include "platform/sound/Audio.hpp"

namespace om {

// Mixes what is playing for the sound card. Without a card everything goes on in silence.
class SdlSound : public SoundOutput {
 public:
  explicit SdlSound(CurlHttp& http) : _http(&http) {}
  ~SdlSound() override;
  SdlSound(const SdlSound&) = delete;
  SdlSound& operator=(const SdlSound&) = delete;

  int play(const Ref<Sound>& sound, double volume, int times) override;
  int stream(const std::string& url, double volume, int times) override;
  void setVolume(int number, double volume) override;
  void stop(int number) override;

 private:
  bool open();
  int add(const Ref<Mp3Voice>& voice);
  void mix(float* output, std::size_t samples);

  CurlHttp* _http;
  bool _tried = false;
  SDL_AudioDeviceID _device = 0;
  int _samplesPerSecond = 0;
  int _last = 0;  // number given
  // The sound card's own thread reads these; lock the device.
  std::map<int, Ref<Mp3Voice>> _voices;
  std::vector<float> _mixed;
};

}  // namespace om
