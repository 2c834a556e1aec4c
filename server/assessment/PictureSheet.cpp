/*
 * Draws shapes and centred texts in units and gives the result out as the bytes of a PNG file. The
 * constructor scales the canvas once, so everything drawn later is given in units, whatever the
 * density.
 */
#include "server/assessment/PictureSheet.hpp"

#include "platform/text/TextLayout.hpp"

namespace om {

PictureSheet::PictureSheet(double width, double height, double density)
    : _image(static_cast<int>(width * density), static_cast<int>(height * density)), _canvas(_image) {
  // 180 units at density 2 become 360 pixels, and drawing still goes from 0 to 180.
  _canvas.transform(Matrix::scale(density, density));
}

void PictureSheet::draw(const Path& path, const Style& style) {
  // The line comes second so that the inside doesn't cover half of it.
  if (style.inside) _canvas.fill(path, *style.inside);
  if (style.outline) _canvas.stroke(path, *style.outline);
}

void PictureSheet::write(int number, Point centre, double size, Colour colour) {
  std::string text = std::to_string(number);
  // Goes from the right: 1234567 becomes 1234,567 and then 1,234,567.
  for (std::size_t at = text.size(); at > 3; at -= 3) text.insert(at - 3, 1, ',');
  write(text, centre, size, colour);
}

void PictureSheet::write(const std::string& text, Point centre, double size, Colour colour) {
  // Made at the first text and shared by all sheets.
  static const Resources resources(RESOURCES_FOLDER);
  static Fonts fonts(resources);
  const StyledText letters = plainText(text, {.size = size, .colour = colour});
  const TextLayout layout(letters, fonts, std::nullopt, false);
  // Without save() and restore() the shift would also move what is drawn afterwards.
  _canvas.save();
  _canvas.transform(Matrix::translation(centre.x - layout.width() / 2, centre.y - layout.height() / 2));
  for (const auto& ink : layout.inks(letters)) _canvas.fill(ink.path, {ink.colour});
  _canvas.restore();
}

std::string PictureSheet::png() const {
  const auto bytes = _image.png();
  return {bytes.begin(), bytes.end()};
}

}  // namespace om
