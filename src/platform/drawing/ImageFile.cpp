/*
 * Turns the bytes of a PNG or JPEG into an Image, checking the size from the header before
 * unpacking and multiplying colours by alpha after.
 */
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#pragma GCC diagnostic pop

#include "platform/drawing/ImageFile.hpp"

namespace om {

namespace {

// Packs a pixel as 0xAARRGGBB with its colours multiplied by alpha. Adding 127 rounds to the
// nearest: 200 at alpha 128 gives 25727 / 255 = 100.
std::uint32_t multiplied(const stbi_uc* rgba) {
  const std::uint32_t alpha = rgba[3];
  const auto part = [&](int index) { return (rgba[index] * alpha + 127) / 255; };
  return alpha << 24U | part(0) << 16U | part(1) << 8U | part(2);
}

}  // namespace

Ref<Image> readImage(const std::vector<std::uint8_t>& bytes) {
  const int length = static_cast<int>(bytes.size());
  int width = 0;
  int height = 0;
  int channels = 0;
  // Asked first, so that no huge picture is unpacked.
  if (stbi_info_from_memory(bytes.data(), length, &width, &height, &channels) == 0) return nullptr;
  if (width > Image::LONGEST_SIDE || height > Image::LONGEST_SIDE) return nullptr;
  const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> rgba(
      stbi_load_from_memory(bytes.data(), length, &width, &height, &channels, STBI_rgb_alpha), stbi_image_free);
  // A header that reads well can still be followed by broken data.
  if (!rgba) return nullptr;

  // Widened before multiplying, so that the product is not an int.
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * height);
  for (std::size_t index = 0; index < pixels.size(); ++index) pixels[index] = multiplied(rgba.get() + 4 * index);
  auto image = make<Image>(width, height);
  image->setPixels(pixels);
  return image;
}

}  // namespace om
