#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace om {

// How long an mp3 plays, counted from its frames, without the silence that the encoder has put around the sound and
// noted in its tag. Nothing when there are no frames.
[[nodiscard]] std::optional<double> mp3Seconds(const std::vector<std::uint8_t>& bytes);

// The frames that are played after so many seconds, to a few hundredths of a second.
[[nodiscard]] std::vector<std::uint8_t> mp3From(const std::vector<std::uint8_t>& bytes, double seconds);

}  // namespace om
