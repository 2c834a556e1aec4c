#pragma once

#include <string>

namespace om {

// An mp3 of silence that is exactly as long as asked for, to 1/24000 s.
[[nodiscard]] std::string silentMp3(double seconds);

}  // namespace om
