#include "platform/web/Store.hpp"

namespace om {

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
  if (pixels.size() == _store->pixels.values.size()) _store->pixels.values = pixels;
}

}  // namespace om
