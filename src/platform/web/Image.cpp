/*
 * Keeps an image's pixels in a Store, row after row, and lets callers copy whole rows out or
 * replace all of them. Store::isOpaque remembers its answer, which setPixels throws away.
 */
#include "platform/web/Store.hpp"

#include <functional>
#include <numeric>

namespace om {

// Both sides become at least 1, so even an image asked for as 0 by 0 has the first pixel that
// isOpaque reads.
Image::Image(int width, int height)
    : _width(std::clamp(width, 1, LONGEST_SIDE)),
      _height(std::clamp(height, 1, LONGEST_SIDE)),
      _store(std::make_unique<Store>(Store{{_width, _height}})) {}

Image::~Image() = default;

std::vector<std::uint32_t> Image::pixels(int firstRow, int rows) const {
  const auto from = _store->pixels.values.begin() + static_cast<std::ptrdiff_t>(firstRow) * _width;
  return {from, from + static_cast<std::ptrdiff_t>(rows) * _width};
}

void Image::setPixels(const std::vector<std::uint32_t>& pixels) {
  _store->opaque.reset();
  // A vector of any other size is ignored and the old pixels stay.
  if (pixels.size() == _store->pixels.values.size()) _store->pixels.values = pixels;
}

bool Image::Store::isOpaque() {
  if (!opaque) {
    const auto& all = pixels.values;
    const auto isFull = [](std::uint32_t argb) { return argb >> 24U == 255; };
    // Most pictures begin with a transparent pixel, and are soon known.
    opaque = isFull(all.front()) && isFull(std::accumulate(all.begin(), all.end(), ~0U, std::bit_and<>()));
  }
  return *opaque;
}

}  // namespace om
