/*
 * Walks the frames of an mp3 by their headers, without decoding sound, to measure its length or
 * cut off its beginning. A reader gives bytes that are checked against the end, eachFrame() finds
 * the frames one after another, and both public functions pass it a visitor that adds up samples.
 * A first frame that holds an encoder's tag counts as no sound, but tells how much silence to take
 * off.
 */
#include "platform/sound/Mp3.hpp"

#include <algorithm>
#include <array>
#include <string_view>

namespace om {

namespace {

struct Frame {
  int rate = 0;          // samples a second
  int samples = 0;       // in the frame
  std::size_t size = 0;  // bytes
  std::size_t info = 0;  // where an encoder's tag would stand in it
};

class Reader {
 public:
  explicit Reader(const std::vector<std::uint8_t>& bytes)
      : _bytes(reinterpret_cast<const char*>(bytes.data()), bytes.size()) {}

  [[nodiscard]] std::size_t size() const { return _bytes.size(); }
  [[nodiscard]] unsigned byte(std::size_t at) const {
    // Past the end it reads 0, so a header cut short is refused by frame() and needs no check of
    // its own.
    return at < _bytes.size() ? static_cast<unsigned char>(_bytes[at]) : 0;
  }
  [[nodiscard]] bool has(std::string_view word, std::size_t at) const {
    // The check comes first because substr throws when it begins past the end.
    return at <= _bytes.size() && _bytes.substr(at, word.size()) == word;
  }

  // Past the tag with title and pictures that may come first.
  [[nodiscard]] std::size_t start() const {
    if (!has("ID3", 0)) return 0;
    const bool footer = (byte(5) & 0x10U) != 0;
    // Each byte carries seven bits: 0, 0, 2, 1 means 2 * 128 + 1 = 257. A length beyond the file
    // is harmless, as eachFrame() then finds nothing to visit.
    const std::size_t length = byte(6) << 21U | byte(7) << 14U | byte(8) << 7U | byte(9);
    return 10 + length + (footer ? 10 : 0);
  }

  [[nodiscard]] std::optional<Frame> frame(std::size_t at) const {
    static constexpr std::array<int, 16> KILOBITS = {0,   32,  40,  48,  56,  64,  80,  96,
                                                     112, 128, 160, 192, 224, 256, 320, 0};
    static constexpr std::array<int, 16> KILOBITS_LOW = {0,  8,  16, 24,  32,  40,  48,  56,
                                                         64, 80, 96, 112, 128, 144, 160, 0};
    static constexpr std::array<int, 4> RATES = {44100, 48000, 32000, 0};
    const unsigned version = byte(at + 1) >> 3U & 3U;  // 3: MPEG 1, 2: MPEG 2, 0: MPEG 2.5
    const bool layerThree = (byte(at + 1) >> 1U & 3U) == 1;
    // A frame begins with eleven set bits. Version 1 is reserved.
    if (byte(at) != 0xFF || byte(at + 1) < 0xE0 || version == 1 || !layerThree) return std::nullopt;
    const bool full = version == 3;
    const int kilobits = (full ? KILOBITS : KILOBITS_LOW)[byte(at + 2) >> 4U];
    const int rate = RATES[byte(at + 2) >> 2U & 3U] / (full ? 1 : version == 2 ? 2 : 4);
    // The zeros in the tables stand for values without a usable size. Leaving here also keeps the
    // division below from dividing by 0.
    if (kilobits == 0 || rate == 0) return std::nullopt;
    const int padding = static_cast<int>(byte(at + 2) >> 1U & 1U);
    const bool mono = byte(at + 3) >> 6U == 3;
    const int samples = full ? 1152 : 576;
    const std::size_t side = full ? (mono ? 17 : 32) : (mono ? 9 : 17);
    // At 128 kilobits and 44100 samples a second: 144 * 128000 / 44100 gives 417 whole bytes, or
    // 418 with padding.
    return Frame{rate, samples, static_cast<std::size_t>(samples / 8 * kilobits * 1000 / rate + padding), 4 + side};
  }

  // Bytes may look like a frame by chance; another one, a closing tag or the end comes after a real one.
  [[nodiscard]] bool follows(std::size_t at) const {
    return at == size() || has("TAG", at) || has("APETAGEX", at) || frame(at).has_value();
  }

 private:
  std::string_view _bytes;
};

// The first frame may hold a tag in place of sound.
bool isTag(const Reader& mp3, std::size_t at, const Frame& frame) {
  return mp3.has("Xing", at + frame.info) || mp3.has("Info", at + frame.info) || mp3.has("VBRI", at + 36);
}

// Samples before and after the sound, as the encoder has noted them in its tag.
long silenceAround(const Reader& mp3, std::size_t tag) {
  const unsigned parts = mp3.byte(tag + 7);
  // Each of the four low bits announces a field that stands before the encoder's name; with all of
  // them set it begins 120 bytes after the tag.
  const std::size_t encoder = tag + 8 + ((parts & 1U) != 0 ? 4 : 0) + ((parts & 2U) != 0 ? 4 : 0) +
                              ((parts & 4U) != 0 ? 100 : 0) + ((parts & 8U) != 0 ? 4 : 0);
  if (!mp3.has("LAME", encoder) && !mp3.has("Lavf", encoder) && !mp3.has("Lavc", encoder)) return 0;
  // Two numbers of 12 bits share three bytes: 0x24 0x04 0x50 holds 0x240 = 576 and 0x450 = 1104,
  // together 1680 samples.
  const unsigned both = mp3.byte(encoder + 21) << 16U | mp3.byte(encoder + 22) << 8U | mp3.byte(encoder + 23);
  return static_cast<long>(both >> 12U) + static_cast<long>(both & 0xFFFU);
}

// Shows `visit` every frame and where it begins, until that answers false.
template <class Visit>
void eachFrame(const Reader& mp3, const Visit& visit) {
  bool inStep = false;
  for (std::size_t at = mp3.start(); at + 4 <= mp3.size();) {
    const auto frame = mp3.frame(at);
    // The first frame, and the first after a gap, must be confirmed by what follows it; after that
    // a header is enough. A last frame that is cut short is not visited.
    inStep = frame && frame->size <= mp3.size() - at && (inStep || mp3.follows(at + frame->size));
    if (inStep && !visit(at, *frame)) return;
    // Out of step it goes on byte by byte until a frame fits again.
    at += inStep ? frame->size : 1;
  }
}

}  // namespace

std::optional<double> mp3Seconds(const std::vector<std::uint8_t>& bytes) {
  const Reader mp3(bytes);
  long samples = 0;
  long silence = 0;
  int rate = 0;
  eachFrame(mp3, [&](std::size_t at, const Frame& frame) {
    const bool first = rate == 0;
    // The first frame sets the rate for the whole file; 0 means that none has been seen.
    if (first) rate = frame.rate;
    if (first && isTag(mp3, at, frame)) {
      silence = silenceAround(mp3, at + frame.info);
    } else {
      samples += frame.samples;
    }
    return true;
  });
  if (samples == 0) return std::nullopt;
  // 100 frames of 1152 samples less 1680 leave 113520, or 2.57 seconds at 44100. Silence as long
  // as the sound itself can't be right and is ignored.
  return static_cast<double>(silence < samples ? samples - silence : samples) / rate;
}

std::vector<std::uint8_t> mp3From(const std::vector<std::uint8_t>& bytes, double seconds) {
  const Reader mp3(bytes);
  double before = 0;
  std::size_t begin = bytes.size();
  eachFrame(mp3, [&](std::size_t at, const Frame& frame) {
    // `begin` stays here only when the walk stops at this frame; otherwise it goes back to the
    // end, so a start past the last frame gives no bytes. With frames of 0.026 seconds, a start at
    // 0.05 keeps the third one onwards.
    begin = at;
    if (before >= seconds) return false;
    if (!isTag(mp3, at, frame)) before += static_cast<double>(frame.samples) / frame.rate;
    begin = bytes.size();
    return true;
  });
  return {bytes.begin() + static_cast<std::ptrdiff_t>(begin), bytes.end()};
}

}  // namespace om
