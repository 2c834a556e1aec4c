/*
 * Paints seven test pictures through the Canvas interface, in a grid of four to a row.
 * drawContent() moves the origin to a cell and calls one static drawing method for it, between
 * save() and restore(), so that transforms and clips of one cell don't reach the next. The methods
 * draw in coordinates of their own cell and keep no state.
 */
#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"
#include "samples/Samples.hpp"

namespace om {

// Everything that a canvas can do, side by side, so that two platforms can be compared.
class DrawingSample : public Sprite {
 private:
  static constexpr double CELL = 200;

  [[nodiscard]] Rect contentBounds() const override { return {0, 0, Stage::WIDTH, Stage::HEIGHT}; }

  void drawContent(Canvas& canvas) override {
    using Draw = void (*)(Canvas&);
    int place = 0;
    for (const Draw draw : {drawGradients, drawLines, drawCurves, drawGroup, drawClips, drawPictures, drawHole}) {
      canvas.save();
      // Place 5, for example, is column 1 of row 1, so its origin is (230, 230).
      canvas.transform(Matrix::translation(30 + CELL * (place % 4), 30 + CELL * static_cast<int>(place / 4)));
      draw(canvas);
      canvas.restore();
      ++place;
    }
  }

  // The middle stop is half transparent, so blending of alpha between stops is tested along with
  // colour.
  static Paint rainbow(Point from, Point to, bool repeats) {
    return {0, 1, Gradient{from, to, {{0, 0x205780}, {0.5, 0xFFCC33, 0.5}, {1, 0xF2705E}}, repeats}};
  }

  static void drawGradients(Canvas& canvas) {
    canvas.fill(Path().rect({0, 0, 160, 50}), rainbow({20, 0}, {140, 0}, false));
    // The radius of 30 is more than half the height of 50, and the gradient is much shorter than
    // the shape, so it has to repeat.
    canvas.fill(Path().roundRect({0, 60, 160, 50}, 30), rainbow({20, 60}, {40, 70}, true));
    canvas.stroke(Path().rect({10, 130, 140, 30}), {12, rainbow({0, 130}, {160, 160}, false), {}, false});
  }

  static void drawLines(Canvas& canvas) {
    const Path corner = Path().moveTo(0, 40).lineTo(70, 0).lineTo(140, 40);
    const std::vector<double> dashes = {15, 8, 3};
    canvas.transform(Matrix::translation(10, 10));
    // The moves add up: the four lines start at y 10, 50, 80 and 120, the round pair first.
    for (const bool round : {true, false}) {
      canvas.stroke(corner, {10, {0x61A6E2}, {}, round});
      canvas.transform(Matrix::translation(0, 40));
      canvas.stroke(corner, {4, {0x205780, 0.5}, dashes, round});
      canvas.transform(Matrix::translation(0, 30));
    }
  }

  static void drawCurves(Canvas& canvas) {
    canvas.fill(Path().ellipse({0, 0, 80, 60}), {0x7BC043});
    // Both circles are in one path and share a centre, so the fill rule decides whether the inner
    // one is a hole.
    canvas.fill(Path().ellipse({90, 0, 70, 70}).ellipse({105, 15, 40, 40}), {0xF59E42, 0.7});
    canvas.stroke(Path().moveTo(0, 150).quadTo(40, 40, 80, 150).curveTo(90, 60, 150, 60, 160, 150), {3, {0x8E6BBF}});
    // Starting at the centre and closing there gives a slice, not a piece cut off by a chord.
    canvas.fill(Path().moveTo(120, 110).arc({120, 110}, 30, -90, 150).close(), {0xF2705E});
  }

  static void drawOverlap(Canvas& canvas) {
    canvas.fill(Path().rect({0, 0, 50, 50}), {0x205780});
    canvas.fill(Path().rect({25, 25, 50, 50}), {0xFFCC33});
  }

  static void drawGroup(Canvas& canvas) {
    canvas.fill(Path().rect({0, 30, 160, 20}), {0x7BC043});
    // The group fades as a whole, so the blue square doesn't show through the yellow one where
    // they overlap. The inner group is faded twice, to 0.25.
    canvas.beginGroup(0.5);
    drawOverlap(canvas);
    canvas.transform(Matrix::translation(80, 40) * Matrix::rotation(15));
    canvas.beginGroup(0.5);
    drawOverlap(canvas);
    canvas.endGroup();
    canvas.endGroup();
    canvas.transform(Matrix::translation(0, 85));
    drawOverlap(canvas);
  }

  static void drawClips(Canvas& canvas) {
    canvas.clip({10, 10, 140, 140});
    canvas.fill(Path().rect({0, 0, 160, 160}), {0xF6E7C9});
    canvas.transform(Matrix::translation(80, 20) * Matrix::rotation(45));
    canvas.clip({0, 0, 90, 90});
    canvas.fill(Path().ellipse({-10, -10, 110, 110}), {0x8E6BBF});
  }

  static void drawPictures(Canvas& canvas) {
    Image picture(8, 8);
    std::vector<std::uint32_t> pixels(64);
    for (std::uint32_t at = 0; at < 64; ++at) {
      // Adding the row number shifts alternate rows by one, which makes a chequerboard; without it
      // there would be stripes. The other pixels have alpha 0x80 and a red that grows with the
      // index: pixel 8 is 0x80100000.
      pixels[at] = (at + at / 8) % 2 == 0 ? 0xFF61A6E2 : 0x80000000 | (at * 2) << 16;
    }
    picture.setPixels(pixels);
    canvas.draw(picture, {0, 0, 64, 64}, {}, 1, false);
    canvas.draw(picture, {80, 0, 64, 64});
    canvas.draw(picture, {0, 80, 64, 64}, {2, 2, 3, 3}, 0.5, false);
    canvas.transform(Matrix::translation(112, 80) * Matrix::rotation(30));
    canvas.draw(picture, {0, 0, 48, 48}, {}, 1, false);
  }

  static void drawHole(Canvas& canvas) {
    canvas.fill(Path().roundRect({0, 0, 160, 160}, 40), {0x205780});
    canvas.clear({40, 40, 80, 80});
  }
};

Ref<Sprite> makeDrawingSample() { return make<DrawingSample>(); }

}  // namespace om
