/*
 * Draws the same shapes once through the raster code and once through Canvas, and compares the two
 * pictures channel by channel. A path becomes an Outline, stroked first if there is a pen, and
 * Coverage::find hands its spans to a callback that gathers them into pixels. Shades are read row
 * by row instead. Two tests do without Canvas and check counts of rows that can be reckoned by
 * hand.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "platform/drawing/Canvas.hpp"
#include "platform/raster/Coverage.hpp"
#include "platform/raster/Shade.hpp"
#include "platform/raster/Stroke.hpp"

namespace om {

namespace {

constexpr int SIDE = 120;
constexpr Box ALL{0, 0, SIDE, SIDE};

// The most that a pixel is off what the desktop's own canvas has drawn, and how many are off a little.
void expectSame(const std::vector<std::uint32_t>& found, const std::vector<std::uint32_t>& wanted, int most) {
  // The length of the wanted picture rules the loop, so the found one must hold at least as many
  // pixels.
  int worst = 0;
  int off = 0;
  for (std::size_t index = 0; index < wanted.size(); ++index) {
    for (const unsigned shift : {0U, 8U, 16U, 24U}) {
      const int one = found[index] >> shift & 0xFFU;
      const int other = wanted[index] >> shift & 0xFFU;
      worst = std::max(worst, std::abs(one - other));
      // A channel may be off by 24 without being counted; up to 12 channel values may be off by
      // more, but none by more than the given most. With a most of 24 the count adds nothing,
      // since whatever it counts has already failed the first check.
      off += std::abs(one - other) > 24 ? 1 : 0;
    }
  }
  EXPECT_LE(worst, most);
  EXPECT_LE(off, 12);
}

}  // namespace

TEST(RasterTest, CoversWhatTheDesktopFillsAndStrokes) {
  const Path star = Path().moveTo(60, 5).lineTo(90, 110).lineTo(10.3, 45).lineTo(112, 44.6).lineTo(25, 110).close();
  // Begins and ends outside the picture, at x -20 and 140, so the curve is cut by both side edges.
  const Path wave = Path().moveTo(-20, 60).curveTo(40, -60, 70, 190, 140, 50);
  // The inner circle runs the other way round than the outer one, which leaves a hole whether
  // windings are added up or crossings are counted.
  const Path ring = Path().arc({60, 60}, 50, 0, 360).close().arc({60, 60}, 20.5, 360, 0).close();
  // The point at 75, 100 comes twice: a piece without length has no direction from which a join
  // could be reckoned.
  const Path corner = Path().moveTo(20, 100).lineTo(60, 20).lineTo(75, 100).lineTo(75, 100).lineTo(110, 100);
  struct Case {
    const char* name;
    Path path;
    // A case without a pen is filled.
    std::optional<Pen> pen = std::nullopt;
    Matrix matrix = {};
  };
  const std::vector<Case> cases = {
      {"between the pixels", Path().rect({10.25, 20.5, 70, 60.25})},
      {"beyond all edges", Path().rect({-1e6, -50, 2e6, 100.5})},
      {"crossing itself", star},
      {"with a hole", ring},
      {"turned", Path().roundRect({-30, -20, 60, 40}, 15), {}, Matrix::translation(60, 60) * Matrix::rotation(33)},
      {"a curve", wave, Pen{7}},
      {"a flat pen", corner, Pen{9, {}, {}, false}},
      {"a round pen", corner, Pen{9}},
      {"a dot", Path().moveTo(60, 60).close(), Pen{24}},
      {"closed", Path().rect({20, 20, 70, 50}), Pen{5, {}, {}, false}},
      {"a wide arc", Path().arc({60, 60}, 40, 10, 200), Pen{30, {}, {}, false}},
      {"dashes", wave, Pen{4, {}, {12, 8}}},
      {"squeezed", Path().ellipse({10, 5, 40, 20}), Pen{3}, Matrix::scale(2, 4)},
  };
  for (const auto& [name, path, pen, matrix] : cases) {
    SCOPED_TRACE(name);
    Image wanted(SIDE, SIDE);
    {
      Canvas canvas(wanted);
      canvas.setTransform(matrix);
      pen ? canvas.stroke(path, *pen) : canvas.fill(path, {});
    }
    Outline outline(path, matrix);
    if (pen) {
      // The stroke is made in the path's own coordinates and mapped afterwards, so the matrix
      // bends the pen too: in the squeezed case a pen of 3 becomes 6 wide across and 12 high.
      outline = stroked(Outline(path, {}, 4, Outline::Use::Stroke), *pen, 4);
      for (auto& part : outline.parts) {
        for (Point& point : part.points) point = matrix.map(point);
      }
    }
    // Starts at zero, so a pixel that no span reaches counts as not covered.
    std::vector<std::uint32_t> found(wanted.pixels().size());
    Coverage::find(outline, ALL, [&](const Coverage::Span& span) {
      for (int y = span.top; y < span.bottom; ++y) {
        for (int pixel = 0; pixel < span.count; ++pixel) {
          // A span has either a value for each of its pixels or one for them all. The product
          // moves it into the alpha byte and leaves the colour black: 128 becomes 0x80000000. The
          // factor is unsigned because 255 times it would overflow an int.
          found[y * SIDE + span.x + pixel] = (span.each ? span.each[pixel] : span.all) * 0x1000000U;
        }
      }
    });
    expectSame(found, wanted.pixels(), 64);
  }
}

TEST(RasterTest, WhatIsNowhereCoversNothing) {
  for (const double nowhere : {HUGE_VAL, std::nan("")}) {
    int rows = 0;
    Coverage::find({Path().rect({10, 10, nowhere, 20}), {}}, ALL, [&](const Coverage::Span&) { ++rows; });
    EXPECT_EQ(rows, 0);
  }
  // The first box ends at 10 and the second begins at 20; taking one edge from the other would
  // give -10, but the width must be 0.
  EXPECT_EQ((Box{0, 0, 10, 10}.common({20, 5, 30, 15})).width(), 0);
}

TEST(RasterTest, ALineThatTurnsStraightBackEndsRound) {
  const Outline line(Path().moveTo(60, 20).lineTo(60, 80).lineTo(60, 40), {});
  int rows = 0;
  // Only one column is asked for, so the heights of its spans add up to the length of the line.
  // The pen reaches 12 beyond 20 and beyond 80, from 8 to 92, which makes 84 rows; without a round
  // end at the turn the lower 12 would be lost.
  Coverage::find(stroked(line, Pen{24}, 1), {60, 0, 61, SIDE},
                 [&](const Coverage::Span& span) { rows += span.bottom - span.top; });
  EXPECT_EQ(rows, 12 + 60 + 12);
}

TEST(RasterTest, ShadesLikeTheDesktop) {
  Image small(3, 2);
  // No colour here is above its alpha, as premultiplied values demand: 0x80008000 is half
  // transparent full green.
  small.setPixels({0xFFFF0000, 0x80008000, 0, 0xFF0000FF, 0xFFFFFFFF, 0x40400000});
  Raster raster(3, 2);
  raster.values = small.pixels();
  // The two stops at 0.5 make a hard edge at x = 25, from blue to white. The picture is 120 wide,
  // so it also shows how the gradient goes on before 10 and after 40.
  const Gradient stripes{{10, 0}, {40, 0}, {{0, 0xFF0000}, {0.5, 0x0000FF}, {0.5, 0xFFFFFF}, {1, 0x00FF00, 0.5}}};
  Gradient repeated = stripes;
  repeated.repeats = true;
  // Each of the 3 by 2 pixels grows to 40 by 60, so that blending between them, or its absence,
  // shows clearly.
  const Matrix larger = Matrix::scale(SIDE / 3.0, SIDE / 2.0);
  const auto expect = [](Shade&& shade, const auto& draw) {
    std::vector<std::uint32_t> found;
    for (int y = 0; y < SIDE; ++y) {
      const auto* const row = shade.row(0, y, SIDE);
      found.insert(found.end(), row, row + SIDE);
    }
    Image wanted(SIDE, SIDE);
    {
      Canvas canvas(wanted);
      draw(canvas);
    }
    expectSame(found, wanted.pixels(), 24);
  };
  const Rect all{0, 0, SIDE, SIDE};
  for (const bool smooth : {true, false}) {
    SCOPED_TRACE(smooth);
    expect(PictureShade(raster, {0, 0, 3, 2}, larger, smooth),
           [&](Canvas& canvas) { canvas.draw(small, all, {}, 1, smooth); });
  }
  // What grows from nothing begins like this.
  EXPECT_EQ(PictureShade(raster, {0, 0, 3, 2}, Matrix::scale(1e-9, 60), true).row(-1, 0, 2)[1], 0U);
  for (const auto& gradient : {stripes, repeated}) {
    SCOPED_TRACE(gradient.repeats);
    expect(GradientShade(gradient, 1, {}), [&](Canvas& canvas) { canvas.fill(Path().rect(all), {0, 1, gradient}); });
  }
}

}  // namespace om
