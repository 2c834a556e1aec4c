/*
 * Writes an image's PNG bytes in binary mode and judges success by the stream's state afterwards.
 */
#include "playing/SavePng.hpp"

#include <fstream>

namespace om {

bool savePng(const Image& image, const std::string& file) {
  const auto png = image.png();
  std::ofstream output(file, std::ios::binary);
  output.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
  return output.good();
}

}  // namespace om
