#pragma once

#include <cstddef>
#include <vector>

#include "platform/drawing/Geometry.hpp"

namespace om {

// One place-value part of a sum: the 40 of 45.
struct SumPart {
  int value = 0;
  bool right = false;
  bool taken = false;  // away
};

// A check as a film: what stands where, and when. It needs no screen.
struct CheckFilm {
  struct Bar {
    int value = 0;
    Point at = {};  // the corner of its picture
    double alpha = 1;
    bool red = false;
    int layer = 0;
  };
  // From `start` on, everything goes where it stands here. New bars are there at once and fade in; those with no alpha
  // don't come back.
  struct Scene {
    double start = 0;
    double seconds = 0;
    std::vector<Bar> bars;  // first those of the sum's parts, in their order
    double equalsX = 0;
    double equalsAlpha = 1;
  };
  enum class End : char {
    Meeting,   // both sides lie on one another; `apart` parts them again
    Height,    // they stand beside each other, to be compared by their height
    BelowZero  // more is taken away than there is; the film ends where it shows
  };

  std::vector<Scene> scenes = {};
  double seconds = 0;
  End end = End::Meeting;
  std::vector<std::size_t> surplus = {};  // at the end, the bars that only one side has
  Scene apart = {};
  Rect room = {};  // that all of it needs; the middle is x = 0

  [[nodiscard]] double top() const;  // of the tallest bar at the end

  // Both sides are gathered by place and worked out, the left one first, from the ones up: bars are piled up, and ten
  // of a place traded for one of the next; what is taken away covers what it is taken from, for which a ten is opened
  // where needed. Then they are compared: small sums by their height, equal groups always by a meeting.
  static CheckFilm of(const std::vector<SumPart>& parts, double equalsWidth, bool groups = false);
};

struct CheckTimes {
  static constexpr double MOVE = 0.8;
  static constexpr double PAUSE = 0.25;
};

}  // namespace om
