#include <algorithm>

#include "platform/web/CanvasCalls.hpp"
#include "platform/web/PageMemory.hpp"
#include "platform/web/Store.hpp"

namespace om {

namespace {

using Bytes = PageMemory<std::uint8_t>;

// The browser keeps red, green, blue and alpha in this order of bytes, the colours not multiplied by the alpha.
std::uint32_t multiplied(std::uint32_t abgr) {
  const std::uint32_t alpha = abgr >> 24U;
  const auto part = [&](unsigned shift) { return ((abgr >> shift & 255U) * alpha + 127) / 255; };
  return alpha << 24U | part(0) << 16U | part(8) << 8U | part(16);
}

std::uint32_t divided(std::uint32_t argb) {
  const std::uint32_t alpha = argb >> 24U;
  if (alpha == 0) return 0;
  const auto part = [&](unsigned shift) {
    return std::min(((argb >> shift & 255U) * 255 + alpha / 2) / alpha, std::uint32_t{255});
  };
  return alpha << 24U | part(0) << 16U | part(8) << 8U | part(16);
}

}  // namespace

Image::Image(int width, int height)
    : _width(std::clamp(width, 1, LONGEST_SIDE)),
      _height(std::clamp(height, 1, LONGEST_SIDE)),
      _store(std::make_unique<Store>(Store{pictureMake(_width, _height)})) {}

Image::~Image() { pictureDrop(_store->number); }

std::vector<std::uint32_t> Image::pixels() const {
  std::vector<std::uint32_t> result(static_cast<std::size_t>(_width) * _height);
  pictureRead(_store->number, result.data());
  std::transform(result.begin(), result.end(), result.begin(), multiplied);
  return result;
}

void Image::setPixels(const std::vector<std::uint32_t>& pixels) {
  std::vector<std::uint32_t> bytes(static_cast<std::size_t>(_width) * _height);
  std::transform(pixels.begin(), pixels.begin() + std::min(pixels.size(), bytes.size()), bytes.begin(), divided);
  pictureWrite(_store->number, bytes.data());
}

std::vector<std::uint8_t> Image::png() const {
  int size = 0;
  const Bytes file(static_cast<std::uint8_t*>(picturePng(_store->number, &size)));
  return {file.get(), file.get() + size};
}

}  // namespace om
