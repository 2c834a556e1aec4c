#pragma once

#include <array>

#include "platform/drawing/Paint.hpp"
#include "platform/raster/Plane.hpp"

namespace om {

// What fills a shape: a colour for each pixel.
class Shade {
 public:
  Shade() = default;
  virtual ~Shade() = default;
  Shade(const Shade&) = delete;
  Shade& operator=(const Shade&) = delete;

  // So many pixels of a row; they stay until the next call.
  [[nodiscard]] virtual const std::uint32_t* row(int x, int y, int count) = 0;
};

class GradientShade : public Shade {
 public:
  GradientShade(const Gradient& gradient, double alpha, const Matrix& place);
  [[nodiscard]] const std::uint32_t* row(int x, int y, int count) override;
  // Where it goes straight down, each row has one colour.
  [[nodiscard]] bool goesDown() const;
  [[nodiscard]] std::uint32_t colourOfRow(int y) const { return colourAt(within(_first + y * _down)); }

 private:
  // Between two stops.
  struct Blend {
    Blend(const GradientStop& from, const GradientStop& to, double alpha);
    [[nodiscard]] std::uint32_t at(double place) const;

    std::array<float, 4> first;  // blue, green, red and alpha
    std::array<float, 4> last;
    double begin;
    double end;
  };
  [[nodiscard]] std::uint32_t colourAt(double place) const;
  [[nodiscard]] double within(double place) const;

  std::vector<Blend> _blends;
  bool _repeats;
  double _across = 0;  // parts of the gradient from one pixel to the next
  double _down = 0;
  double _first = 0;
  std::vector<std::uint32_t> _colours;  // along the gradient, once they are needed
  std::vector<std::uint32_t> _row;
};

// The part of a picture; beyond its edge it goes on as it ends there.
class PictureShade : public Shade {
 public:
  PictureShade(const Raster& picture, const Box& part, const Matrix& place, bool smooth);
  [[nodiscard]] const std::uint32_t* row(int x, int y, int count) override;

 private:
  [[nodiscard]] const std::uint32_t* whole(int x, int y, int count);
  void upright(Point from, int count);
  void slanted(Point from, int count);

  const Raster& _picture;
  Box _part;
  Matrix _way;  // from the pixels drawn to those of the picture
  bool _smooth;
  std::vector<std::uint32_t> _row;
  std::vector<std::uint32_t> _next;   // what each pixel of the row is mixed with
  std::vector<std::uint32_t> _mixed;  // the part's two rows around the present one
};

// 0xAARRGGBB, the colours multiplied by the alpha.
[[nodiscard]] std::uint32_t toPixel(Colour colour, double alpha);

}  // namespace om
