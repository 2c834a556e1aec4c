#include "server/assessment/PictureKinds.hpp"

namespace om::pictureKinds {

// In balance: the weights lie on the right pan, and on the left one a blank for the answer, its middle at (94, 56).
std::string pans(const Wish& wish) {
  PictureSheet sheet(400, 200, 1);
  sheet.draw(Path().moveTo(200, 100).lineTo(236, 184).lineTo(164, 184).close(), filled(tones::SAND, tones::SAND_EDGE));
  sheet.draw(Path().roundRect({24, 104, 352, 14}, 14), filled(tones::SAND_SHADE, tones::SAND_EDGE));
  for (const double x : {24.0, 236.0})
    sheet.draw(Path().moveTo(x, 92).lineTo(x + 140, 92).curveTo(x + 130, 112, x + 10, 112, x, 92).close(),
               filled(tones::PALE));
  sheet.draw(Path().roundRect({44, 22, 100, 68}, 12), filled(tones::PALE));
  const double width = 132.0 / static_cast<double>(wish.size());
  for (std::size_t i = 0; i < wish.size(); ++i) {
    const Rect box{240 + width * static_cast<double>(i), 40, width - 4, 50};
    sheet.draw(Path().roundRect(box, 12), filled(tones::ONES.light));
    sheet.write(wish[i], box.centre(), 28, LETTERS);
  }
  return sheet.png();
}

// Lies on a grid of 40: a quarter of a coordinate plane, whose origin is one column from the left and one row from
// below.
std::string plane(const Wish& wish) {
  constexpr double CELL = 40;
  constexpr double BEFORE = 2;  // pictures begin so far before the grid
  const auto at = [](double line) { return BEFORE + line * CELL; };
  const int columns = std::max(wish[0], 2);
  const int rows = std::max(wish[1], 2);
  PictureSheet sheet(at(columns), at(rows), 1);
  sheet.draw(Path().moveTo(at(1), at(0)).lineTo(at(1), at(rows - 1)).lineTo(at(columns), at(rows - 1)), line(5, EDGE));
  for (int i = 0; i + 1 < columns; ++i) sheet.write(i, {at(i + 1), at(rows - 0.5)}, 24, LETTERS);
  for (int i = 1; i + 1 < rows; ++i) sheet.write(i, {at(0.5), at(rows - i - 1)}, 24, LETTERS);
  return sheet.png();
}

// Lies on a grid of 60: a rectangle of so many columns and rows. One side is missing: 1 the upper, 2 the right, 3 the
// lower, 4 the left one; 0 none.
std::string figure(const Wish& wish) {
  constexpr double CELL = 60;
  const double right = std::max(wish[0], 1) * CELL;
  const double bottom = std::max(wish[1], 1) * CELL;
  PictureSheet sheet(right + 4, bottom + 4, 1);
  const std::vector<Point> corners = {{2, 2}, {right + 2, 2}, {right + 2, bottom + 2}, {2, bottom + 2}};
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Point to = corners[(i + 1) % corners.size()];
    if (wish[2] != static_cast<int>(i) + 1)
      sheet.draw(Path().moveTo(corners[i].x, corners[i].y).lineTo(to.x, to.y), line(4, tones::TENS.edge));
  }
  return sheet.png();
}

std::string arrowToNext(const Wish& /*wish*/) {
  PictureSheet sheet(112, 102, 1);
  Path arrow;
  arrow.moveTo(10, 12).curveTo(20, 50, 46, 66, 72, 70).lineTo(70, 50).lineTo(109, 84).lineTo(64, 99).lineTo(68, 86);
  arrow.curveTo(34, 82, 8, 52, 10, 12).close();
  sheet.draw(arrow, filled(tones::SUN, tones::SUN_EDGE));
  return sheet.png();
}

std::string arrowToSpeaker(const Wish& /*wish*/) {
  PictureSheet sheet(80, 112, 1);
  Path arrow;
  arrow.moveTo(72, 6).curveTo(36, 16, 20, 42, 20, 68).lineTo(4, 64).lineTo(10, 108).lineTo(50, 76).lineTo(36, 72);
  arrow.curveTo(36, 46, 50, 24, 72, 6).close();
  sheet.draw(arrow, filled(tones::SUN, tones::SUN_EDGE));
  return sheet.png();
}

std::string bed(const Wish& /*wish*/) {
  PictureSheet sheet(260, 170, 1);
  const Style wood = filled(tones::SAND_SHADE, tones::SAND_EDGE);
  sheet.draw(Path().roundRect({4, 20, 20, 146}, 10), wood);
  sheet.draw(Path().roundRect({236, 64, 20, 102}, 10), wood);
  sheet.draw(Path().rect({24, 118, 212, 24}), wood);
  sheet.draw(Path().roundRect({24, 92, 212, 30}, 14), filled(tones::WHITE));
  sheet.draw(Path().roundRect({30, 70, 62, 30}, 22), filled(tones::PALE));
  sheet.draw(Path().moveTo(86, 124).lineTo(86, 100).quadTo(90, 80, 116, 80).lineTo(236, 80).lineTo(236, 124).close(),
             filled(tones::ONES.face));
  return sheet.png();
}

}  // namespace om::pictureKinds
