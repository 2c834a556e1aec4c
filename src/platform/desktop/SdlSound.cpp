/*
 * Plays sounds through one SDL audio device, which is opened with the first of them. play() and
 * stream() each build a voice and give it a number through add(); SDL's audio thread then calls
 * mix(), which adds the voices up and drops those that are over. Both threads use the map of
 * voices, so the calls from outside hold the device's lock. The number 0 means that there is no
 * device.
 */
#include "platform/desktop/SdlSound.hpp"

#include <algorithm>

#include "platform/Platform.hpp"

namespace om {

namespace {

constexpr int SAMPLES_PER_SECOND = 44100;
constexpr Uint16 SAMPLES_AT_ONCE = 1024;

class Lock {
 public:
  explicit Lock(SDL_AudioDeviceID device) : _device(device) { SDL_LockAudioDevice(_device); }
  ~Lock() { SDL_UnlockAudioDevice(_device); }
  Lock(const Lock&) = delete;
  Lock& operator=(const Lock&) = delete;

 private:
  SDL_AudioDeviceID _device;
};

}  // namespace

// Closing waits for the callback to end, so mix() no longer runs when the members go.
SdlSound::~SdlSound() {
  if (_device != 0) SDL_CloseAudioDevice(_device);
}

// With the first sound, as the card may take its time.
bool SdlSound::open() {
  // Tried only once: after a failure each later call returns false from here.
  if (std::exchange(_tried, true)) return _device != 0;
  SDL_AudioSpec wanted = {};
  wanted.freq = SAMPLES_PER_SECOND;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = Mp3Voice::CHANNELS;
  wanted.samples = SAMPLES_AT_ONCE;
  wanted.userdata = this;
  wanted.callback = [](void* self, Uint8* output, int size) {
    // The size is in bytes, of all channels together: 8192 bytes are 2048 samples.
    static_cast<SdlSound*>(self)->mix(reinterpret_cast<float*>(output), size / sizeof(float));
  };
  SDL_AudioSpec given = {};
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    // Only the rate may differ from what was wanted, so mix() can rely on floats and the number of
    // channels; the voices are made for the rate given.
    _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &given, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
  }
  if (_device == 0) {
    diagnostic(std::string("no sound: ") + SDL_GetError());
    return false;
  }
  _samplesPerSecond = given.freq;
  SDL_PauseAudioDevice(_device, 0);
  return true;
}

int SdlSound::play(const Ref<Sound>& sound, double volume, int times) {
  if (!open()) return 0;
  const auto voice = make<Mp3Voice>(_samplesPerSecond, volume, times);
  const auto& mp3 = sound->mp3();
  voice->append({reinterpret_cast<const char*>(mp3.data()), mp3.size()});
  voice->close();
  return add(voice);
}

int SdlSound::stream(const std::string& url, double volume, int times) {
  if (!open()) return 0;
  const auto voice = make<Mp3Voice>(_samplesPerSecond, volume, times);
  // The voice is let go when it is over or stopped, and what has not come by then is not asked for.
  _http->receive(url, voice, [this, held = std::weak_ptr(voice)](std::string_view piece) {
    const auto playing = held.lock();
    if (!playing) return;
    const Lock lock(_device);
    // An empty piece marks the end of the stream.
    if (piece.empty()) {
      playing->close();
    } else {
      playing->append(piece);
    }
  });
  return add(voice);
}

int SdlSound::add(const Ref<Mp3Voice>& voice) {
  const Lock lock(_device);
  // Counted up first, so the first number is 1 and 0 stays free for failure.
  _voices.emplace(++_last, voice);
  return _last;
}

void SdlSound::setVolume(int number, double volume) {
  const Lock lock(_device);
  const auto voice = _voices.find(number);
  if (voice != _voices.end()) voice->second->setVolume(volume);
}

void SdlSound::stop(int number) {
  const Lock lock(_device);
  const auto voice = _voices.find(number);
  if (voice != _voices.end()) voice->second->stop();
}

void SdlSound::mix(float* output, std::size_t samples) {
  _mixed.assign(samples, 0);
  for (const auto& [number, voice] : _voices) voice->mixInto(_mixed);
  // SDL holds the device's lock during the callback, so nobody else is using the map here.
  std::erase_if(_voices, [](const auto& entry) { return entry.second->over(); });
  std::copy(_mixed.begin(), _mixed.end(), output);
}

}  // namespace om
