/*
 * Shows an image at its pixel size divided by the pixels per unit: 200 pixels at 2 per unit are
 * 100 units wide. Without an image the bounds are empty and nothing is drawn.
 */
#include "platform/drawing/Canvas.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

Bitmap::Bitmap(Ref<Image> image, double pixelsPerUnit) : _image(std::move(image)), _pixelsPerUnit(pixelsPerUnit) {}

Rect Bitmap::contentBounds() const {
  if (!_image) return {};
  return {0, 0, _image->width() / _pixelsPerUnit, _image->height() / _pixelsPerUnit};
}

void Bitmap::drawContent(Canvas& canvas) {
  if (_image) canvas.draw(*_image, contentBounds());
}

}  // namespace om
