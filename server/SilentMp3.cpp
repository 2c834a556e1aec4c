#include "server/SilentMp3.hpp"

#include <cmath>

namespace om {

namespace {

constexpr int RATE = 24000;
constexpr int FRAME_SAMPLES = 576;
constexpr std::size_t FRAME_BYTES = 48;  // 16 kbit/s
constexpr std::size_t TAG = 13;          // behind the header and the side information

// MPEG 2, layer 3, mono. All that follows the header may be 0: nothing is coded, so nothing is heard.
std::string frame() {
  std::string bytes = "\xFF\xF3\x24\xC4";
  bytes.resize(FRAME_BYTES);
  return bytes;
}

}  // namespace

std::string silentMp3(double seconds) {
  const long samples = std::lround(seconds * RATE);
  const long frames = (samples + FRAME_SAMPLES - 1) / FRAME_SAMPLES;
  const long surplus = frames * FRAME_SAMPLES - samples;

  // The first frame notes how much of the last one does not belong to the sound.
  std::string mp3 = frame();
  mp3.replace(TAG, 4, "Info");
  mp3.replace(TAG + 8, 4, "LAME");
  mp3[TAG + 30] = static_cast<char>(surplus >> 8);
  mp3[TAG + 31] = static_cast<char>(surplus & 0xFF);
  for (long i = 0; i < frames; ++i) mp3 += frame();
  return mp3;
}

}  // namespace om
