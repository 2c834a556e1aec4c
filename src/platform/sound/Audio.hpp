#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/Connection.hpp"
#include "platform/display/Ref.hpp"

namespace om {

// A sound ready to be played. Its length is read from the mp3 itself, so it is the same on every platform.
class Sound {
 public:
  Sound(std::vector<std::uint8_t> mp3, double seconds) : _mp3(std::move(mp3)), _seconds(seconds) {}
  // Nothing when the bytes are no mp3.
  static Ref<Sound> fromMp3(std::vector<std::uint8_t> bytes);

  // What is left of it after so many seconds.
  [[nodiscard]] Ref<Sound> from(double seconds) const;

  [[nodiscard]] double seconds() const { return _seconds; }
  [[nodiscard]] const std::vector<std::uint8_t>& mp3() const { return _mp3; }

 private:
  std::vector<std::uint8_t> _mp3;
  double _seconds;
};

// What makes the sounds heard: the sound card, the page, or nobody in a test.
class SoundOutput {
 public:
  virtual ~SoundOutput() = default;
  virtual int play(const Ref<Sound>& sound, double volume, int times) = 0;  // its number, for the calls below
  virtual int stream(const std::string& url, double volume, int times) = 0;
  virtual void setVolume(int number, double volume) = 0;
  virtual void stop(int number) = 0;
};

class Audio;

// One sound being played. Letting go of the Ref does not stop it.
class Channel {
 public:
  Channel(Audio& audio, int number, double volume, double endsAt)
      : _audio(&audio), _number(number), _volume(volume), _endsAt(endsAt) {}

  [[nodiscard]] double volume() const { return _volume; }
  void setVolume(double volume);
  void stop();
  [[nodiscard]] bool playing() const;

 private:
  friend class Owner;
  Audio* _audio;
  int _number;
  double _volume;
  double _endsAt;  // on the clock; of a stream never
  bool _stopped = false;
  std::vector<Connection> _notices;  // that tell its end
};

class Audio {
 public:
  explicit Audio(std::unique_ptr<SoundOutput> output);

  Ref<Channel> play(const Ref<Sound>& sound, double volume = 1, int times = 1);
  // Begins before the whole file is there. A stream that fails stays silent.
  Ref<Channel> stream(const std::string& url, double volume = 1, int times = 1);
  void stopAll();
  // What sounds now. What begins later is not among it.
  [[nodiscard]] std::vector<Ref<Channel>> playing();

 private:
  friend class Channel;
  Ref<Channel> keep(int number, double volume, double endsAt);
  void forgetEnded();

  std::unique_ptr<SoundOutput> _output;
  std::vector<Ref<Channel>> _channels;
};

}  // namespace om
