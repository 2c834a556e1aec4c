/*
 * Makes a cosine wave of 440 Hz and encodes it with LAME, so that tests can compare decoded sound
 * with a known rate, channel count and length. The fields are set first; mp3 then builds
 * everything anew on each call and keeps no state.
 */
#pragma once

#include <lame/lame.h>

#include <cmath>
#include <cstdint>
#include <memory>
#include <vector>

namespace om {

// An mp3 of a sounding tone, made by a real encoder.
struct Tone {
  int rate = 44100;
  int channels = 1;
  int samples = 44100;
  bool tag = true;  // in which the encoder notes the silence that it adds

  [[nodiscard]] double seconds() const { return static_cast<double>(samples) / rate; }

  [[nodiscard]] std::vector<std::uint8_t> mp3() const {
    // `samples` counts for each channel; with two channels the values alternate, and both carry
    // the same wave.
    std::vector<short> wave(static_cast<std::size_t>(samples) * channels);
    for (std::size_t i = 0; i < wave.size(); ++i) {
      const auto sample = static_cast<int>(i) / channels;
      wave[i] = static_cast<short>(10000 * std::cos(2 * 3.14159265 * 440 * sample / rate));
    }
    const std::unique_ptr<lame_global_flags, decltype(&lame_close)> encoder(lame_init(), &lame_close);
    lame_set_in_samplerate(encoder.get(), rate);
    lame_set_out_samplerate(encoder.get(), rate);
    lame_set_num_channels(encoder.get(), channels);
    lame_set_brate(encoder.get(), 64);  // smaller frames have no room for the tag
    lame_set_bWriteVbrTag(encoder.get(), tag ? 1 : 0);
    lame_init_params(encoder.get());
    // Roomy enough for the encoded sound, what the flush adds and the tag.
    std::vector<std::uint8_t> bytes(wave.size() * 2 + 20000);
    const int room = static_cast<int>(bytes.size());
    int length = channels == 1
                     ? lame_encode_buffer(encoder.get(), wave.data(), nullptr, samples, bytes.data(), room)
                     : lame_encode_buffer_interleaved(encoder.get(), wave.data(), samples, bytes.data(), room);
    // The encoder holds back its last samples until it is flushed, so this part goes right behind
    // the first.
    length += lame_encode_flush(encoder.get(), bytes.data() + length, room - length);
    bytes.resize(static_cast<std::size_t>(length));
    // The tag is only complete after the flush. It overwrites the frame that the encoder reserved
    // at the start.
    if (tag) lame_get_lametag_frame(encoder.get(), bytes.data(), bytes.size());
    return bytes;
  }
};

}  // namespace om
