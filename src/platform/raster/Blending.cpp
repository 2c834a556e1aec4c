/*
 * Lays colours and pixels upon rows, or clears them, in whole numbers. A span brings either a
 * coverage for each pixel or one for all, and each function picks its loop by that. They rest on
 * thinned, which scales all four channels alike, and most on laid, which adds the upper pixel to
 * what its alpha leaves of the lower.
 */
#include "platform/raster/Blending.hpp"

namespace om {

namespace {

// With only a part of its opacity, from 0 to 255. Two channels are reckoned with at a time.
std::uint32_t thinned(std::uint32_t pixel, std::uint32_t part) {
  constexpr std::uint32_t EVERY_OTHER = 0xFF00FFU;
  constexpr std::uint32_t HALF = 0x800080U;
  // Each channel has 16 bits to itself, and 255 * 255 + 128 = 65153 still fits, so nothing spills
  // into its neighbour. Adding the upper byte before the last shift makes it a rounded division by
  // 255: 255 with part 255 stays 255.
  const std::uint32_t odd = (pixel & EVERY_OTHER) * part + HALF;
  const std::uint32_t even = (pixel >> 8U & EVERY_OTHER) * part + HALF;
  return ((odd + (odd >> 8U & EVERY_OTHER)) >> 8U & EVERY_OTHER) | ((even + (even >> 8U & EVERY_OTHER)) & ~EVERY_OTHER);
}

// The sum can't overflow as long as no colour channel of upper exceeds its alpha.
std::uint32_t laid(std::uint32_t upper, std::uint32_t lower) { return upper + thinned(lower, 255 - (upper >> 24U)); }

// By value, as what is written could else change the count.
template <class Change>
void change(std::uint32_t* to, int count, Change change) {
  for (int pixel = 0; pixel < count; ++pixel) to[pixel] = change(to[pixel], pixel);
}

}  // namespace

void layRow(std::uint32_t* to, std::uint32_t colour, const Coverage::Span& span) {
  if (const auto* const each = span.each) {
    change(to, span.count, [=](std::uint32_t pixel, int at) { return laid(thinned(colour, each[at]), pixel); });
    return;
  }
  const std::uint32_t thin = thinned(colour, span.all);
  // An opaque colour hides what lies below, so nothing has to be read.
  if (thin >> 24U == 255) {
    std::fill_n(to, span.count, thin);
  } else {
    change(to, span.count, [=](std::uint32_t pixel, int) { return laid(thin, pixel); });
  }
}

void layRow(std::uint32_t* to, const std::uint32_t* from, const Coverage::Span& span, std::uint8_t opacity) {
  // Joins both factors into one: 128 with 128 gives 64.
  const std::uint32_t part = thinned(span.all, opacity);
  if (const auto* const each = span.each) {
    change(to, span.count,
           [=](std::uint32_t pixel, int at) { return laid(thinned(thinned(from[at], opacity), each[at]), pixel); });
  } else if (part < 255) {
    change(to, span.count, [=](std::uint32_t pixel, int at) { return laid(thinned(from[at], part), pixel); });
  } else {
    change(to, span.count, [=](std::uint32_t pixel, int at) { return laid(from[at], pixel); });
  }
}

void clearRow(std::uint32_t* to, const Coverage::Span& span) {
  if (const auto* const each = span.each) {
    change(to, span.count, [=](std::uint32_t pixel, int at) { return thinned(pixel, 255U - each[at]); });
  } else if (span.all == 255) {
    std::fill_n(to, span.count, 0);
  } else {
    const std::uint32_t left = 255U - span.all;
    change(to, span.count, [=](std::uint32_t pixel, int) { return thinned(pixel, left); });
  }
}

}  // namespace om
