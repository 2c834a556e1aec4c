#pragma once

#include "platform/raster/Coverage.hpp"

namespace om {

// Pixels are 0xAARRGGBB, the colours multiplied by the alpha.

// Lays one colour, or a row of pixels with a part of their opacity from 0 to 255, upon a row as far as it is covered.
void layRow(std::uint32_t* to, std::uint32_t colour, const Coverage::Span& span);
void layRow(std::uint32_t* to, const std::uint32_t* from, const Coverage::Span& span, std::uint8_t opacity = 255);
void clearRow(std::uint32_t* to, const Coverage::Span& span);

// So far from one pixel to the other, from 0 to 256.
inline std::uint32_t mixed(std::uint32_t from, std::uint32_t to, std::uint32_t part) {
  constexpr std::uint32_t EVERY_OTHER = 0xFF00FFU;
  const std::uint32_t odd = (from & EVERY_OTHER) * (256 - part) + (to & EVERY_OTHER) * part;
  const std::uint32_t even = (from >> 8U & EVERY_OTHER) * (256 - part) + (to >> 8U & EVERY_OTHER) * part;
  return (odd >> 8U & EVERY_OTHER) | (even & ~EVERY_OTHER);
}

}  // namespace om
