#include "platform/web/Store.hpp"

namespace om {

Image::Image(int width, int height)
    : _width(std::clamp(width, 1, LONGEST_SIDE)),
      _height(std::clamp(height, 1, LONGEST_SIDE)),
      _store(std::make_unique<Store>(Store{{_width, _height}})) {}

Image::~Image() = default;

std::vector<std::uint32_t> Image::pixels() const { return _store->pixels.values; }

void Image::setPixels(const std::vector<std::uint32_t>& pixels) {
  if (pixels.size() == _store->pixels.values.size()) _store->pixels.values = pixels;
}

}  // namespace om
