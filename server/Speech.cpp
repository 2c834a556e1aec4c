#include "server/Speech.hpp"

#include <espeak-ng/speak_lib.h>
#include <lame/lame.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <memory>

namespace om {

namespace {

constexpr int WORDS_PER_MINUTE = 135;
constexpr int PITCH = 58;
constexpr int LIVELINESS = 65;
constexpr int SILENT = 250;
constexpr double LOUDNESS = 4000;
constexpr double LOUDEST = 30000;

int collect(short* values, int count, espeak_EVENT* event) {
  auto* const all = static_cast<std::vector<std::int16_t>*>(event->user_data);
  if (values && all) all->insert(all->end(), values, values + count);
  return 0;
}

// A hundredth of a second of quiet stays at both ends.
void trim(Samples& sound) {
  auto& values = sound.values;
  const auto heard = [](std::int16_t value) { return std::abs(value) > SILENT; };
  const auto quiet = sound.rate / 100;
  const auto last = std::find_if(values.rbegin(), values.rend(), heard);
  values.erase(last.base() + std::min<std::ptrdiff_t>(quiet, last - values.rbegin()), values.end());
  const auto first = std::find_if(values.begin(), values.end(), heard);
  values.erase(values.begin(), first - std::min<std::ptrdiff_t>(quiet, first - values.begin()));
}

// What the ear goes by is the mean, without the pauses; no peak is cut.
void makeEquallyLoud(std::vector<std::int16_t>& values) {
  int peak = 1;
  int heard = 1;
  double sum = 1;
  for (const int value : values) {
    peak = std::max(peak, std::abs(value));
    if (std::abs(value) <= SILENT) continue;
    ++heard;
    sum += static_cast<double>(value) * value;
  }
  const double factor = std::min(LOUDNESS / std::sqrt(sum / heard), LOUDEST / peak);
  for (auto& value : values) value = static_cast<std::int16_t>(value * factor);
}

}  // namespace

Samples speak(const std::string& words, const std::string& voice) {
  static const int rate = espeak_Initialize(AUDIO_OUTPUT_SYNCHRONOUS, 0, nullptr, espeakINITIALIZE_DONT_EXIT);
  Samples sound{.rate = rate, .values = {}};
  if (rate <= 0 || espeak_SetVoiceByName(voice.c_str()) != EE_OK) return {};
  espeak_SetSynthCallback(collect);
  espeak_SetParameter(espeakRATE, WORDS_PER_MINUTE, 0);
  espeak_SetParameter(espeakPITCH, PITCH, 0);
  espeak_SetParameter(espeakRANGE, LIVELINESS, 0);
  espeak_Synth(words.c_str(), words.size() + 1, 0, POS_CHARACTER, 0, espeakCHARS_UTF8, nullptr, &sound.values);
  espeak_Synchronize();
  trim(sound);
  makeEquallyLoud(sound.values);
  return sound;
}

std::string encodeMp3(const Samples& samples) {
  const std::unique_ptr<lame_global_flags, int (*)(lame_global_flags*)> lame(lame_init(), lame_close);
  lame_set_in_samplerate(lame.get(), samples.rate);
  lame_set_num_channels(lame.get(), 1);
  lame_set_mode(lame.get(), MONO);
  lame_set_brate(lame.get(), 40);
  lame_set_bWriteVbrTag(lame.get(), 1);
  if (lame_init_params(lame.get()) < 0) return "";

  std::vector<unsigned char> bytes(samples.values.size() * 5 / 4 + 16384);
  const int count = static_cast<int>(samples.values.size());
  int length = lame_encode_buffer(lame.get(), samples.values.data(), nullptr, count, bytes.data(),
                                  static_cast<int>(bytes.size()));
  if (length < 0) return "";
  length += std::max(0, lame_encode_flush(lame.get(), bytes.data() + length, static_cast<int>(bytes.size()) - length));
  // The first frame was left free for what is known only now: the exact length.
  lame_get_lametag_frame(lame.get(), bytes.data(), bytes.size());
  return {bytes.begin(), bytes.begin() + length};
}

}  // namespace om
