#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "platform/display/Ref.hpp"
#include "platform/drawing/Geometry.hpp"
#include "platform/drawing/Paint.hpp"
#include "platform/drawing/Path.hpp"

namespace om {

class Canvas;

// A picture made of pixels. Each platform holds it in its own way; the pixels pass in and out as 0xAARRGGBB with the
// colours multiplied by the alpha.
class Image {
 public:
  static constexpr int LONGEST_SIDE = 8192;

  Image(int width, int height);  // transparent; sides out of limits are cut to them
  ~Image();
  Image(const Image&) = delete;
  Image& operator=(const Image&) = delete;

  [[nodiscard]] int width() const { return _width; }
  [[nodiscard]] int height() const { return _height; }
  [[nodiscard]] Rect bounds() const { return {0, 0, static_cast<double>(_width), static_cast<double>(_height)}; }
  [[nodiscard]] std::vector<std::uint32_t> pixels() const { return pixels(0, _height); }
  [[nodiscard]] std::vector<std::uint32_t> pixels(int firstRow, int rows) const;
  void setPixels(const std::vector<std::uint32_t>& pixels);
  [[nodiscard]] std::vector<std::uint8_t> png() const;

  // What the platform's own code holds behind the picture.
  struct Store;
  [[nodiscard]] Store& store() const { return *_store; }

 private:
  int _width;
  int _height;
  std::unique_ptr<Store> _store;
};

// Draws onto an image. Two back ends fill this class in: src/platform/desktop and src/platform/web.
class Canvas {
 public:
  explicit Canvas(Image& target);
  // For a picture that will be drawn on that other canvas: they may both be painted when the other one ends.
  Canvas(Image& target, Canvas& other);
  ~Canvas();
  Canvas(const Canvas&) = delete;
  Canvas& operator=(const Canvas&) = delete;

  void save();
  void restore();
  void transform(const Matrix& matrix);     // on top of the present one
  void setTransform(const Matrix& matrix);  // in its place
  void clip(const Rect& rect);              // within the present clip, until restore
  void clear(const Rect& rect);             // back to transparent

  void fill(const Path& path, const Paint& paint);
  void stroke(const Path& path, const Pen& pen);
  // The part of the image (all of it when empty) is drawn into the target rectangle.
  void draw(const Image& image, const Rect& target, const Rect& part = {}, double alpha = 1, bool smooth = true);

  // All that is drawn between the two calls is laid down as one layer of this opacity.
  void beginGroup(double alpha);
  void endGroup();

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace om
