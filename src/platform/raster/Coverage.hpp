#pragma once

#include <functional>

#include "platform/raster/Outline.hpp"
#include "platform/raster/Plane.hpp"

namespace om {

// How much of each pixel lies inside an outline: the area, exactly. Where parts of the outline lie upon each other, the
// rule is the non-zero one.
class Coverage {
 public:
  // Pixels beside each other, from 0 for none to 255 for all of a pixel: all the same, or one by one; and so in each
  // row from top to bottom.
  struct Span {
    int x = 0;
    int top = 0;
    int bottom = 0;
    int count = 0;
    std::uint8_t all = 0;
    const std::uint8_t* each = nullptr;
  };
  using Take = std::function<void(const Span&)>;

  // Tells of the pixels within the box that are covered at all.
  static void find(const Outline& outline, const Box& box, const Take& take);

 private:
  Coverage(const Outline& outline, const Box& box);
  void add(Point from, Point to);
  void addWithin(Point from, Point to, float turn);
  void addRow(int group, double from, double to, float height);
  void tell(const Take& take);
  [[nodiscard]] std::uint64_t bitOf(int pixel) const { return std::uint64_t{1} << (pixel >> _perBit); }

  Box _box;
  // Rows under each other that are all the same are reckoned with as one.
  std::vector<int> _tops;    // the first of each such group, and where the last one ends
  std::vector<int> _groups;  // for each row of the box
  // What a line changes, from one pixel to the next. Most rows change in few places: for each group there is a bit for
  // so many pixels, set where it does.
  int _perBit;  // as a power of two
  Plane<float> _changes;
  std::vector<std::uint64_t> _changed;
};

}  // namespace om
