/*
 * Turns an image or an object of the display tree into a picture for surfaces, with smaller copies
 * for the distance. There are two routes: bind sends it to the graphics card, and levels works the
 * copies out in memory. Both finish the drawing first and let go of the image once they have its
 * pixels, so a texture must keep to one route. Drawing and copying go in strips, which lets a
 * caller spread them over many calls.
 */
#include "platform/scene/Texture.hpp"

#include <GLES2/gl2.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

#include "platform/display/Stage.hpp"

namespace om {

namespace {

// 256 stays 256, 300 becomes 512, and 0 or less becomes 1.
int powerOfTwo(int side) { return static_cast<int>(std::bit_ceil(static_cast<unsigned>(std::max(1, side)))); }

Ref<Image> stretched(const Image& image, int width, int height) {
  auto result = make<Image>(width, height);
  Canvas(*result).draw(image, result->bounds());
  return result;
}

// As the graphics card reads them: red first.
std::vector<std::uint32_t> cardPixels(const Image& image) {
  auto pixels = image.pixels();
  std::transform(pixels.begin(), pixels.end(), pixels.begin(), redFirst);
  return pixels;
}

// Each pixel is the mean of four, or of two where one side is one pixel long already.
Texture::Level halved(const Texture::Level& from) {
  Texture::Level to(std::max(1, from.width / 2), std::max(1, from.height / 2));
  // Two of the four parts of each pixel at once.
  const auto mean = [](std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    constexpr std::uint32_t PARTS = 0x00FF00FFU;
    constexpr std::uint32_t HALF = 0x00020002U;
    // Each part has 8 free bits above it, so four times 255 and the 2 for rounding, 1022, do not
    // spill into the next. Parts of 10, 11, 11 and 11 make 45 with the 2, which gives 11.
    return ((a & PARTS) + (b & PARTS) + (c & PARTS) + (d & PARTS) + HALF) >> 2U & PARTS;
  };
  std::vector<std::uint32_t> row(to.width);
  for (int y = 0; y < to.height; ++y) {
    const auto* const above = from.at(0, 2 * y);
    // On a level one row high this is the repeated last row, so the read stays within the pixels;
    // the repeated last column does the same for x.
    const auto* const below = from.at(0, 2 * y + 1);
    for (std::ptrdiff_t x = 0; x < to.width; ++x) {
      const std::uint32_t a = above[2 * x];
      const std::uint32_t b = above[2 * x + 1];
      const std::uint32_t c = below[2 * x];
      const std::uint32_t d = below[2 * x + 1];
      row[x] = mean(a, b, c, d) | mean(a >> 8U, b >> 8U, c >> 8U, d >> 8U) << 8U;
    }
    to.addRow(row.data());
  }
  return to;
}

}  // namespace

Texture::Texture(Ref<Image> image) : _image(std::move(image)) {}

Texture::~Texture() {
  if (_texture != 0) glDeleteTextures(1, &_texture);
}

Ref<Texture> Texture::of(Sprite& object, const Rect& part, int width, int height) {
  // The larger scale, so that neither side is too coarse: 100 by 50 wanted as 256 by 256 is drawn
  // at 5.12, not 2.56, and then squeezed in width.
  const auto picture = Stage::capture(object, part, std::max(width / part.width, height / part.height));
  const bool fits = picture->width() == width && picture->height() == height;
  return make<Texture>(fits ? picture : stretched(*picture, width, height));
}

Ref<Texture> Texture::later(Ref<Sprite> object, const Rect& part, int width, int height) {
  auto texture = make<Texture>(nullptr);
  texture->_undrawn = {std::move(object), part, std::max(width / part.width, height / part.height), width, height};
  return texture;
}

bool Texture::drawMore() {
  constexpr int ROWS = 16;
  if (!_undrawn) return true;
  auto& [object, part, scale, width, height, rows] = *_undrawn;
  if (!_image) {
    const auto pixels = [&scale = scale](double side) { return static_cast<int>(std::ceil(side * scale)); };
    _image = make<Image>(pixels(part.width), pixels(part.height));
  }
  // An image of 40 rows is drawn as 16, 16 and 8.
  const int count = std::min(ROWS, _image->height() - rows);
  // Half a row less is rounded up to as many.
  const auto drawn = Stage::capture(*object, {part.x, part.y + rows / scale, part.width, (count - 0.5) / scale}, scale);
  Canvas(*_image).draw(*drawn, {0, rows + 0.0, drawn->width() + 0.0, drawn->height() + 0.0}, {}, 1, false);
  rows += count;
  if (rows < _image->height()) return false;
  if (_image->width() != width || _image->height() != height) _image = stretched(*_image, width, height);
  // Lets the object go. The names bound above refer into _undrawn, so they must not be used after
  // this.
  _undrawn.reset();
  return true;
}

// Draws what is left, and brings the sides to powers of two.
void Texture::finish() {
  while (!drawMore()) {
  }
  // OpenGL ES 2 makes smaller copies only of textures whose sides are powers of two.
  const int width = powerOfTwo(_image->width());
  const int height = powerOfTwo(_image->height());
  if (width != _image->width() || height != _image->height()) _image = stretched(*_image, width, height);
}

Texture::Level::Level(int across, int down) : width(across), height(down) {
  pixels.reserve((static_cast<std::size_t>(across) + 1) * (down + 1));
}

void Texture::Level::addRow(const std::uint32_t* row) {
  // Reached with the last row, which is then added again. A level of 4 by 2 has 10 pixels by then
  // and 15 in the end.
  const std::size_t end = static_cast<std::size_t>(width + 1) * height;
  const auto add = [&] {
    pixels.insert(pixels.end(), row, row + width);
    pixels.push_back(row[width - 1]);
  };
  add();
  if (pixels.size() == end) add();
}

const std::vector<Texture::Level>& Texture::levels() {
  while (!levelMore()) {
  }
  return _levels;
}

bool Texture::levelMore() {
  constexpr int ROWS = 64;
  if (_image || _undrawn) {
    if (!drawMore()) return false;
    if (_levels.empty()) {
      finish();
      _levels.emplace_back(_image->width(), _image->height());
    }
    Level& first = _levels.front();
    // The pixels already there tell how far the copying has come; each row has one more than the
    // width.
    const int begin = static_cast<int>(first.pixels.size()) / (first.width + 1);
    const int count = std::min(ROWS, first.height - begin);
    const auto pixels = _image->pixels(begin, count);
    for (int row = 0; row < count; ++row) first.addRow(&pixels[static_cast<std::size_t>(row) * first.width]);
    if (begin + count == first.height) _image = nullptr;
    return false;
  }
  const Level& last = _levels.back();
  // 256 by 64 goes down through 4 by 1 and 2 by 1 to 1 by 1, 9 levels in all.
  if (last.width == 1 && last.height == 1) return true;
  // The new level is complete before the list grows, which may move the one that last refers to.
  _levels.push_back(halved(last));
  return false;
}

void Texture::bind() {
  glActiveTexture(GL_TEXTURE0);
  if (_texture != 0) {
    glBindTexture(GL_TEXTURE_2D, _texture);
    return;
  }
  finish();
  glGenTextures(1, &_texture);
  glBindTexture(GL_TEXTURE_2D, _texture);
  const int width = _image->width();
  const int height = _image->height();
  const auto pixels = cardPixels(*_image);
  _image = nullptr;
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  glGenerateMipmap(GL_TEXTURE_2D);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  // Keeps the colours of the opposite edge from mixing in at the borders.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

}  // namespace om
