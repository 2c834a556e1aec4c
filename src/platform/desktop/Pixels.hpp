#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>

#include "platform/desktop/Store.hpp"

namespace om {

// The pixels of a picture themselves, as 0xAARRGGBB.
struct Pixels {
  explicit Pixels(const Image& image) {
    image.store().finish();
    cairo_surface_t* const surface = image.store().surface.get();
    cairo_surface_flush(surface);
    first = reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface));
    perRow = cairo_image_surface_get_stride(surface) / static_cast<int>(sizeof(std::uint32_t));
  }
  [[nodiscard]] std::uint32_t* row(int y) const { return first + y * perRow; }

  std::uint32_t* first;
  std::ptrdiff_t perRow;
};

// What is reckoned with at once: one number of each of four pixels.
using FourNumbers = float __attribute__((vector_size(16)));
using FourPixels = std::uint32_t __attribute__((vector_size(16)));

template <class To, class From>
To readAs(const From& from) {
  static_assert(sizeof(To) == sizeof(From));
  To to = {};
  std::memcpy(&to, &from, sizeof to);
  return to;
}

// One layer over the other. Bright light makes colours stronger than what they cover: white is as far as they go.
inline FourPixels over(FourPixels colours, FourPixels ground) {
  using Parts = std::uint16_t __attribute__((vector_size(16)));
  using Sums = std::int16_t __attribute__((vector_size(16)));
  constexpr std::uint32_t EVERY_OTHER = 0x00FF00FFU;
  const FourPixels through = 255 - (colours >> 24);
  const auto half = [parts = readAs<Parts>(through | through << 16)](FourPixels above, FourPixels below) {
    const Parts product = readAs<Parts>(below & EVERY_OTHER) * parts + 128;
    const auto sum = readAs<Sums>(readAs<Parts>(above & EVERY_OTHER) + ((product + (product >> 8)) >> 8));
    return readAs<FourPixels>(sum < 255 ? sum : Sums{} + 255);
  };
  return half(colours, ground) | half(colours >> 8, ground >> 8) << 8;
}

// Of fewer than four, only so many are touched.
inline void readPixels(FourPixels& pixels, const std::uint32_t* from, int count) {
  if (count >= 4) {
    std::memcpy(&pixels, from, sizeof pixels);
  } else {
    for (int i = 0; i < count; ++i) pixels[i] = from[i];
  }
}
inline void writePixels(std::uint32_t* to, FourPixels pixels, int count) {
  if (count >= 4) {
    std::memcpy(to, &pixels, sizeof pixels);
  } else {
    for (int i = 0; i < count; ++i) to[i] = pixels[i];
  }
}

inline void layOver(const std::uint32_t* colours, std::uint32_t* ground, int count) {
  for (int i = 0; i < count; i += 4) {
    FourPixels above = {};
    FourPixels below = {};
    readPixels(above, colours + i, count - i);
    readPixels(below, ground + i, count - i);
    writePixels(ground + i, over(above, below), count - i);
  }
}

}  // namespace om
