/*
 * Notes for each square of a picture whether it is empty, partly covered or solid, so that laying
 * the picture over another can skip, mix or copy whole squares. The notes come from update, which
 * has to run after each change and before layOver or openIn. Those two look squares up without
 * checking, so their part has to lie within the picture.
 */
#include "platform/desktop/FilledSquares.hpp"

#include <algorithm>
#include <functional>
#include <numeric>

#include "platform/desktop/InParallel.hpp"
#include "platform/desktop/Pixels.hpp"

namespace om {

namespace {

constexpr int SIDE = 64;  // pixels

// The first and the last of the squares that the part reaches into.
std::pair<int, int> squaresOf(double from, double to) {
  // The second number is one past the last square: 70 to 130 gives 1 and 3, so squares 1 and 2.
  return {static_cast<int>(from) / SIDE, (static_cast<int>(to) + SIDE - 1) / SIDE};
}

Rect squareAt(int column, int row) { return {column * SIDE + 0.0, row * SIDE + 0.0, SIDE, SIDE}; }

}  // namespace

void FilledSquares::update(const Image& picture, const Rect& changed) {
  const int columns = (picture.width() + SIDE - 1) / SIDE;
  const int rows = (picture.height() + SIDE - 1) / SIDE;
  // With another number of squares the old notes fit nowhere, so the whole picture is looked at,
  // whatever `changed` says.
  const bool fresh = _columns != columns || _rows != rows;
  if (fresh) _fillings.assign(static_cast<std::size_t>(columns) * rows, Filling::Empty);
  _columns = columns;
  _rows = rows;
  const Rect part = fresh ? picture.bounds() : changed.common(picture.bounds());
  if (part.empty()) return;
  const Pixels pixels(picture);
  const auto [left, right] = squaresOf(part.left(), part.right());
  const auto [top, bottom] = squaresOf(part.top(), part.bottom());
  // Each index is one row of squares and writes only its own notes, so the rows can be worked on
  // at once.
  inParallel(bottom - top, [&, first = left, end = right, above = top](int index) {
    for (int column = first; column < end; ++column) {
      _fillings[static_cast<std::size_t>(above + index) * _columns + column] =
          fillingOf(pixels, squareAt(column, above + index).common(picture.bounds()));
    }
  });
}

FilledSquares::Filling FilledSquares::fillingOf(const Pixels& pixels, const Rect& square) {
  constexpr std::uint32_t OPAQUE = 0xFF000000U;
  const int left = static_cast<int>(square.left());
  const int right = static_cast<int>(square.right());
  std::uint32_t any = 0;
  std::uint32_t common = OPAQUE;
  for (int y = static_cast<int>(square.top()); y < static_cast<int>(square.bottom()); ++y) {
    const auto* const line = pixels.row(y);
    any = std::accumulate(line + left, line + right, any, std::bit_or<>());
    common = std::accumulate(line + left, line + right, common, std::bit_and<>());
    // `any` gathers bits set in some pixel, `common` the cover bits set in all. Once one is not 0
    // and the other is no longer full, further rows cannot change the answer.
    if (any != 0 && common != OPAQUE) return Filling::Partly;
  }
  return any == 0 ? Filling::Empty : Filling::Solid;
}

Rect FilledSquares::openIn(const Rect& part) const {
  Rect open;
  const auto [left, right] = squaresOf(part.left(), part.right());
  const auto [top, bottom] = squaresOf(part.top(), part.bottom());
  for (int row = top; row < bottom; ++row) {
    for (int column = left; column < right; ++column) {
      if (_fillings[static_cast<std::size_t>(row) * _columns + column] == Filling::Solid) continue;
      // The result is a single rectangle, so it can take in solid squares that lie between open
      // ones.
      open = open.joined(squareAt(column, row));
    }
  }
  return open.common(part);
}

void FilledSquares::layOver(const Pixels& ground, const Pixels& picture, const Rect& part) const {
  const auto [top, bottom] = squaresOf(part.top(), part.bottom());
  for (int row = top; row < bottom; ++row) layRow(ground, picture, part, row);
}

void FilledSquares::layRow(const Pixels& to, const Pixels& from, const Rect& part, int row) const {
  const auto [first, end] = squaresOf(part.left(), part.right());
  for (int column = first; column < end; ++column) {
    const Filling filling = _fillings[static_cast<std::size_t>(row) * _columns + column];
    if (filling == Filling::Empty) continue;
    const Rect square = squareAt(column, row).common(part);
    const int left = static_cast<int>(square.left());
    const int width = static_cast<int>(square.width);
    for (int y = static_cast<int>(square.top()); y < static_cast<int>(square.bottom()); ++y) {
      if (filling == Filling::Solid) {
        // Nothing beneath a solid square shows, so the ground need not be read.
        std::copy_n(from.row(y) + left, width, to.row(y) + left);
      } else {
        // The namespace is needed because the method of the same name hides the function.
        om::layOver(from.row(y) + left, to.row(y) + left, width);
      }
    }
  }
}

}  // namespace om
