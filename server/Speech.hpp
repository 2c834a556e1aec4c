#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace om {

// Sound of one channel, as numbers.
struct Samples {
  int rate = 22050;
  std::vector<std::int16_t> values;
};

// Another one when the same words come to sound otherwise, so that nobody goes on with what was spoken before.
inline constexpr const char* SPEECH_VERSION = "2";

// Spoken at a pace for children, without silence around it; empty when the voice is not installed.
[[nodiscard]] Samples speak(const std::string& words, const std::string& voice);

[[nodiscard]] std::string encodeMp3(const Samples& samples);

}  // namespace om
