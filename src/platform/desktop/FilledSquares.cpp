#include "platform/desktop/FilledSquares.hpp"

#include <algorithm>
#include <functional>
#include <numeric>
#include <utility>

#include "platform/desktop/Store.hpp"

namespace om {

void FilledSquares::update(const Image& picture, const Rect& changed) {
  const int columns = (picture.width() + SIDE - 1) / SIDE;
  const int rows = (picture.height() + SIDE - 1) / SIDE;
  const bool fresh = _columns != columns || _rows != rows;
  if (fresh) _fillings.assign(static_cast<std::size_t>(columns) * rows, Filling::Empty);
  _columns = columns;
  _rows = rows;
  const Rect part = fresh ? picture.bounds() : changed;
  if (part.empty()) return;
  cairo_surface_flush(picture.store().surface.get());
  const auto squareOf = [](double pixel, int squares) {
    return std::clamp(static_cast<int>(pixel) / SIDE, 0, squares);
  };
  for (int row = squareOf(part.y, rows); row < squareOf(part.bottom() + SIDE - 1, rows); ++row) {
    for (int column = squareOf(part.x, columns); column < squareOf(part.right() + SIDE - 1, columns); ++column) {
      _fillings[static_cast<std::size_t>(row) * columns + column] = fillingOf(picture, column, row);
    }
  }
}

FilledSquares::Filling FilledSquares::fillingOf(const Image& picture, int column, int row) {
  constexpr std::uint32_t OPAQUE = 0xFF000000U;
  cairo_surface_t* const surface = picture.store().surface.get();
  const auto* const pixels = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface));
  const int perRow = cairo_image_surface_get_stride(surface) / static_cast<int>(sizeof(std::uint32_t));
  const int left = column * SIDE;
  const int right = std::min(left + SIDE, picture.width());
  std::uint32_t any = 0;
  std::uint32_t common = OPAQUE;
  for (int y = row * SIDE; y < std::min((row + 1) * SIDE, picture.height()); ++y) {
    const auto* const line = pixels + static_cast<std::ptrdiff_t>(y) * perRow;
    any = std::accumulate(line + left, line + right, any, std::bit_or<>());
    common = std::accumulate(line + left, line + right, common, std::bit_and<>());
    if (any != 0 && common != OPAQUE) return Filling::Partly;
  }
  return any == 0 ? Filling::Empty : Filling::Solid;
}

bool FilledSquares::coverAll() const {
  return std::all_of(_fillings.begin(), _fillings.end(), [](Filling filling) { return filling == Filling::Solid; });
}

// Squares beside each other at once.
void FilledSquares::draw(Canvas& canvas, const Image& picture, const Rect& part) const {
  for (int row = 0; row < _rows; ++row) {
    for (int column = 0; column < _columns; ++column) {
      const int first = column;
      while (column < _columns && _fillings[static_cast<std::size_t>(row) * _columns + column] != Filling::Empty) {
        ++column;
      }
      if (column == first) continue;
      const Rect squares{first * SIDE + 0.0, row * SIDE + 0.0, (column - first) * SIDE + 0.0, SIDE + 0.0};
      const Rect wanted = squares.common(part).common(picture.bounds());
      if (!wanted.empty()) canvas.draw(picture, wanted, wanted, 1, false);
    }
  }
}

}  // namespace om
