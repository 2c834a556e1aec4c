#pragma once

#include <SDL.h>
#include <mpg123.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace om {

// One mp3 being played: decoded bit by bit as the sound card asks for it, also while its end has not come yet.
class Mp3Voice {
 public:
  static constexpr int CHANNELS = 2;

  Mp3Voice(int samplesPerSecond, double volume, int times);

  void append(std::string_view mp3) { _mp3 += mp3; }
  void close() { _whole = true; }  // nothing more will be appended

  void setVolume(double volume) { _volume = static_cast<float>(volume); }
  void stop() { _stopped = true; }
  [[nodiscard]] bool over() const { return _over; }

  // Adds its sound to what is there. A new volume is reached, and a stop done, at the end of a call, so that none
  // clicks.
  void mixInto(std::vector<float>& samples);

 private:
  bool decode();
  [[nodiscard]] int ready() const { return SDL_AudioStreamAvailable(_converter.get()); }

  int _samplesPerSecond;
  float _volume;
  float _heardVolume;
  int _times;
  std::string _mp3;
  std::size_t _fed = 0;
  bool _whole = false;
  bool _heard = false;  // something, the present time
  bool _decoded = false;
  bool _stopped = false;
  bool _over = false;
  std::vector<float> _buffer;
  std::unique_ptr<mpg123_handle, decltype(&mpg123_delete)> _decoder;
  std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> _converter;
};

}  // namespace om
