/*
 * Turns mp3 data into stereo samples at the sound card's rate and adds them to a mix. Each
 * mixInto() calls decode() until the converter holds enough; decode() feeds mpg123 from _mp3 in
 * portions and passes its output to the converter, which changes the rate. _fed tells how far the
 * file has been handed over, and goes back to 0 for each repetition.
 */
#include "platform/desktop/Mp3Voice.hpp"

#include <algorithm>
#include <array>
#include <utility>

namespace om {

namespace {

constexpr std::size_t PORTION = 16384;  // bytes of mp3

}  // namespace

Mp3Voice::Mp3Voice(int samplesPerSecond, double volume, int times)
    : _samplesPerSecond(samplesPerSecond),
      _volume(static_cast<float>(volume)),
      _heardVolume(_volume),
      _times(times),
      _decoder(mpg123_new(nullptr, nullptr), &mpg123_delete),
      _converter(nullptr, &SDL_FreeAudioStream) {
  mpg123_param(_decoder.get(), MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_GAPLESS, 0);
  mpg123_format_none(_decoder.get());
  // The rate 0 stands for all rates: mpg123 keeps that of the file but always gives two channels
  // of floats.
  mpg123_format2(_decoder.get(), 0, MPG123_STEREO, MPG123_ENC_FLOAT_32);
  mpg123_open_feed(_decoder.get());
}

void Mp3Voice::mixInto(std::vector<float>& samples) {
  const auto wanted = static_cast<int>(samples.size() * sizeof(float));
  while (!_decoded && ready() < wanted && decode()) {
  }
  _buffer.resize(samples.size());
  // Before the first format is known there is no converter, and SDL answers with an error below
  // zero: this counts as silence.
  const int got = std::max(SDL_AudioStreamGet(_converter.get(), _buffer.data(), wanted), 0);
  const float target = _stopped ? 0 : _volume;
  // From volume 1 to 0 over four samples, the factors are 1, 0.75, 0.5 and 0.25.
  const float step = (target - _heardVolume) / static_cast<float>(samples.size());
  for (std::size_t i = 0; i < got / sizeof(float); ++i) {
    samples[i] += _buffer[i] * (_heardVolume + step * static_cast<float>(i));
  }
  _heardVolume = target;
  _over = _stopped || (_decoded && ready() == 0);
}

// One step on; false when there is nothing to do before more of the file comes, or at all.
bool Mp3Voice::decode() {
  std::array<float, 4096> samples = {};
  std::size_t size = 0;
  const int result =
      mpg123_read(_decoder.get(), reinterpret_cast<unsigned char*>(samples.data()), sizeof(samples), &size);
  if (result == MPG123_NEW_FORMAT && !_converter) {
    long rate = 0;
    mpg123_getformat(_decoder.get(), &rate, nullptr, nullptr);
    _converter.reset(
        SDL_NewAudioStream(AUDIO_F32SYS, CHANNELS, static_cast<int>(rate), AUDIO_F32SYS, CHANNELS, _samplesPerSecond));
  }
  if (size > 0) {
    SDL_AudioStreamPut(_converter.get(), samples.data(), static_cast<int>(size));
    _heard = true;
  }
  if (size > 0 || result == MPG123_OK || result == MPG123_NEW_FORMAT) return true;

  if (result == MPG123_NEED_MORE && _fed < _mp3.size()) {
    // An mp3 of 40000 bytes goes in as 16384, 16384 and 7232.
    const std::size_t portion = std::min(PORTION, _mp3.size() - _fed);
    mpg123_feed(_decoder.get(), reinterpret_cast<const unsigned char*>(_mp3.data()) + _fed, portion);
    _fed += portion;
    return true;
  }
  // The file is still arriving: this call adds what there is, and the voice is not over.
  if (result == MPG123_NEED_MORE && !_whole) return false;

  // With _times at 3, the count falls to 2 and 1, which start again, and then to 0, which ends it.
  // A round without any sound ends it too, or a broken file would be tried over and over.
  if (std::exchange(_heard, false) && --_times > 0) {
    mpg123_open_feed(_decoder.get());
    _fed = 0;
    return true;
  }
  // The converter holds back some samples until it knows that no more will follow.
  SDL_AudioStreamFlush(_converter.get());
  _decoded = true;
  return false;
}

}  // namespace om
