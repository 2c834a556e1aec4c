#pragma once

#include <string>

#include "platform/drawing/Canvas.hpp"
#include "platform/drawing/Paint.hpp"

namespace om {

// A transparent ground of some size on which a picture is drawn, to be sent as a PNG file.
class PictureSheet {
 public:
  // density: pixels a unit.
  PictureSheet(double width, double height, double density);

  void draw(const Path& path, const Style& style);
  void write(int number, Point centre, double size, Colour colour);  // 2,500
  void write(const std::string& text, Point centre, double size, Colour colour);
  [[nodiscard]] std::string png() const;

 private:
  Image _image;
  Canvas _canvas;
};

}  // namespace om
