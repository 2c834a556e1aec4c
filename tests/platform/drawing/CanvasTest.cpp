/*
 * Checks drawing pixel by pixel: images are read from PNG and JPEG bytes, a Canvas paints fills,
 * dashes, gradients, groups and pictures into an Image, and Graphics answers whether a point is
 * hit. Expected pixels are 32-bit values with alpha in the top byte, then red, green and blue. The
 * three defines must stand before the stb header, as they make it put its encoder in here, with
 * internal linkage and without file output.
 */
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#include "platform/drawing/Canvas.hpp"

#include <stb/stb_image_write.h>

#include <gtest/gtest.h>

#include "platform/drawing/Graphics.hpp"
#include "platform/drawing/ImageFile.hpp"
#include "tests/support/DrawingTest.hpp"

namespace om {

namespace {

std::uint32_t pixel(const Image& image, int x, int y) {
  return image.pixels().at(static_cast<std::size_t>(y) * image.width() + x);
}

}  // namespace

TEST(ImageTest, GoesThroughPngAndBack) {
  Image image(3, 2);
  const std::vector<std::uint32_t> pixels{0xFFFF0000, 0x80800000, 0, 0xFF00FF00, 0xFF0000FF, 0x80008080};
  image.setPixels(pixels);
  auto png = image.png();
  const auto back = readImage(png);
  ASSERT_TRUE(back);
  EXPECT_EQ(back->width(), 3);
  EXPECT_EQ(back->pixels(), pixels);

  EXPECT_FALSE(readImage({}));
  EXPECT_FALSE(readImage({png.begin(), png.end() - 30})) << "cut off";
  // The width fills bytes 16 to 19, big-endian, so 0x40 in byte 18 turns 3 into 0x4003.
  png[18] = 0x40;  // 16387 pixels wide
  EXPECT_FALSE(readImage(png));
}

TEST(ImageTest, ReadsJpegFiles) {
  std::vector<std::uint8_t> jpeg;
  // The encoder hands over its output piece by piece, so each call appends. A C callback cannot
  // capture, hence the vector comes in through the void pointer.
  const auto write = [](void* to, void* bytes, int length) {
    const auto* begin = static_cast<const std::uint8_t*>(bytes);
    static_cast<std::vector<std::uint8_t>*>(to)->insert(static_cast<std::vector<std::uint8_t>*>(to)->end(), begin,
                                                        begin + length);
  };
  std::vector<std::uint8_t> red;
  // 9 is one more than the 8 pixels of a JPEG block, so the pixel checked at (8, 4) comes from a
  // second, mostly padded block.
  for (int index = 0; index < 9 * 5; ++index) red.insert(red.end(), {250, 40, 10});
  ASSERT_TRUE(stbi_write_jpg_to_func(write, &jpeg, 9, 5, 3, red.data(), 95));

  const auto image = readImage(jpeg);
  ASSERT_TRUE(image);
  EXPECT_EQ(image->bounds(), (Rect{0, 0, 9, 5}));
  const std::uint32_t found = pixel(*image, 8, 4);
  EXPECT_EQ(found >> 24U, 255U);
  EXPECT_NEAR(found >> 16U & 255U, 250, 4);
  EXPECT_NEAR(found >> 8U & 255U, 40, 4);
  EXPECT_NEAR(found & 255U, 10, 4);
  jpeg.resize(40);
  EXPECT_FALSE(readImage(jpeg));
}

TEST(CanvasTest, GoesOnAfterAMapWithoutExtent) {
  const Path ground = Path().rect({-300, -300, 600, 600});
  const Gradient gradient{{337, 571}, {337, 714}, {{0, 1}, {1, 2}}};
  // What grows from nothing is nearly without extent at first.
  for (const Matrix& map : {Matrix::scale(0, 1), Matrix::scale(1.23457e-05, 1.23457e-05)}) {
    // The first map has no inverse, the second shrinks 600 units to about 0.007 pixels. Neither
    // may leave a mark or keep the plain fill at the end from working, whether restore() or
    // setTransform() undoes it.
    Image image(100, 100);
    Canvas canvas(image);
    canvas.save();
    canvas.transform(Matrix::translation(50, 50));
    canvas.transform(map);
    canvas.fill(ground, {0, 1, gradient});
    canvas.restore();
    EXPECT_EQ(pixel(image, 50, 50), 0U);
    canvas.transform(Matrix::translation(50, 50));
    canvas.transform(map);
    canvas.fill(ground, {0, 1, gradient});
    canvas.setTransform({});
    canvas.fill(ground, {0xFF0000});
    EXPECT_EQ(pixel(image, 5, 5), 0xFFFF0000);
  }
}

TEST(CanvasTest, DashesLinesAndRepeatsGradients) {
  Image image(40, 10);
  Canvas canvas(image);
  // Dashes of 10 with gaps of 5 lie at 0 to 10 and 15 to 25, so x = 12 is in a gap. The gradient
  // repeats every 10: x = 32 falls at 0.2, before the hard change at 0.5, and 37 at 0.7.
  canvas.stroke(Path().moveTo(0, 2).lineTo(40, 2), {4, {0xFF0000}, {10, 5}, false});
  canvas.fill(
      Path().rect({0, 5, 40, 5}),
      {0, 1, Gradient{{0, 0}, {10, 0}, {{0, 0xFF0000}, {0.5, 0xFF0000}, {0.5, 0xFFFFFF}, {1, 0xFFFFFF}}, true}});
  EXPECT_EQ(pixel(image, 5, 2), 0xFFFF0000);
  EXPECT_EQ(pixel(image, 12, 2), 0U);
  EXPECT_EQ(pixel(image, 20, 2), 0xFFFF0000);
  EXPECT_EQ(pixel(image, 32, 7), 0xFFFF0000);
  EXPECT_EQ(pixel(image, 37, 7), 0xFFFFFFFF);
}

// A large picture is painted in bands, in parallel: nothing shows where they meet.
TEST(CanvasTest, PaintsLargePicturesAsIfAtOnce) {
  const auto paint = [](Canvas& canvas) {
    canvas.fill(Path().rect({0, 0, 1000, 1000}), {0, 1, Gradient{{0, 0}, {300, 1000}, {{0, 0x205780}, {1, 0xFFCC33}}}});
    canvas.save();
    canvas.transform(Matrix::translation(500, 0) * Matrix::rotation(30));
    canvas.clip({0, 0, 600, 700});
    canvas.beginGroup(0.5);
    canvas.fill(Path().ellipse({-100, 50, 500, 800}), {0xFF0000});
    canvas.stroke(Path().moveTo(0, 0).curveTo(900, 0, -500, 900, 400, 900).lineTo(380, 0),
                  {9.5, {0x00FF00}, {}, false});
    canvas.clear({200, 300, 50, 300});
    canvas.endGroup();
    canvas.restore();
    Image small(3, 3);
    small.setPixels({0xFFFF0000, 0, 0, 0, 0xFF00FF00, 0, 0, 0, 0xFF0000FF});
    canvas.draw(small, {20.5, 100, 600, 800}, {}, 0.7);
  };
  Image large(1000, 1000);
  {
    Canvas canvas(large);
    paint(canvas);
  }
  const auto pixels = large.pixels();
  constexpr int ROWS = 50;  // too few for several bands
  for (int top = 0; top < 1000; top += ROWS) {
    Image strip(1000, ROWS);
    Canvas canvas(strip);
    // A shift by whole rows leaves everything where it was within its pixel, so the strips can
    // match exactly. paint() may only add to the transform: setTransform() in it would lose this
    // shift.
    canvas.transform(Matrix::translation(0, -top));
    paint(canvas);
    const auto from = pixels.begin() + static_cast<std::ptrdiff_t>(top) * 1000;
    EXPECT_EQ(differences({from, from + ROWS * 1000}, strip.pixels()), 0) << "from row " << top;
  }
}

TEST(CanvasTest, DrawsPicturesAsTheyAreAtThatTime) {
  const std::vector<std::uint32_t> red(16, 0xFFFF0000);
  const std::vector<std::uint32_t> blue(16, 0xFF0000FF);
  Image target(16, 4);
  Canvas canvas(target);
  {
    // The source is repainted after each draw() and gone before the target is looked at, so what
    // was drawn must not depend on it any longer.
    Image source(4, 4);
    source.setPixels(red);
    canvas.draw(source, {0, 0, 4, 4});
    source.setPixels(blue);
    canvas.draw(source, {4, 0, 4, 4});
    Canvas(source).fill(Path().rect({0, 0, 4, 4}), {0x00FF00});
    canvas.draw(source, {8, 0, 4, 4});
    Canvas(source, canvas).clear({0, 0, 4, 4});
  }
  canvas.draw(target, {12, 0, 4, 4}, {0, 0, 4, 4});
  for (const auto& [x, wanted] : {std::pair{1, 0xFFFF0000}, {5, 0xFF0000FF}, {9, 0xFF00FF00}, {13, 0xFFFF0000}}) {
    EXPECT_EQ(pixel(target, x, 1), wanted) << "at " << x;
  }
}

TEST(GraphicsTest, IsHitWhereItIsDrawn) {
  Graphics disc;
  disc.circle({50, 50}, 50, fill(0));
  EXPECT_TRUE(disc.contains({50, 2}));
  EXPECT_FALSE(disc.contains({5, 5}));

  Graphics arch;
  // Halfway the curve is at y = 25 - 50 + 25 = 0, and half of the line's width of 10 brings the
  // top to -5.
  arch.path(Path().moveTo(0, 100).quadTo(50, -100, 100, 100), line(10, 0));
  EXPECT_NEAR(arch.bounds().top(), -5, 1e-6) << "not as high as its control point";
  EXPECT_TRUE(arch.contains({50, 4}));
  EXPECT_FALSE(arch.contains({50, 60})) << "below the arch";

  Graphics ring;
  // The inner circle runs backwards, so its turn cancels that of the outer one and leaves a hole.
  ring.path(Path().arc({0, 0}, 20, 0, 360).close().arc({0, 0}, 10, 360, 0).close(), fill(0));
  EXPECT_TRUE(ring.contains({15, 0}));
  EXPECT_FALSE(ring.contains({0, 0}));
  EXPECT_LT(Path().arc({0, 0}, 20, 0, 1e15).steps().size(), 20);
}

}  // namespace om
