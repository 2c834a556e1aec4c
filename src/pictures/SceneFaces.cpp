/*
 * Draws flat pictures for things in space: level faces, box faces, soft shadows and sparks. Each
 * function picks shape and colours by the member's text and draws from back to front into the
 * sprite. Level faces take their tone from the stars of the badge, so both change together.
 * Shadows and sparks add a clear rectangle that fixes their extent.
 */
#include "pictures/SceneFaces.hpp"

#include <map>

#include "pictures/BadgePictures.hpp"
#include "pictures/Star.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/text/Text.hpp"

namespace om {

using namespace tones;

namespace {

constexpr Colour CORAL = 0xF2705E;

// Round joints as thick as the line make the corners soft.
Style soft(Colour colour, double width) { return fill(colour).withLine(width, colour); }

}  // namespace

void drawLevelFace(Sprite& picture, const std::string& member) {
  constexpr Rect FACE{0, 0, 64, 64};
  constexpr double SIZE = 34;
  if (member == "NotDone") {
    picture.graphics()
        .rect(FACE, fill(SAND))
        .roundRect(FACE.grown(-9), 20, fill(SAND_SHADE))
        .circle(FACE.centre(), 5, fill(SAND));
    return;
  }
  // What follows "Done", so "Done11" gives 11.
  const int level = toInt(member.substr(4));
  // Bound by position, so the order of the fields in Place matters here.
  const auto& [face, light, edge] = masteryTone(masteryStars(level));
  picture.graphics()
      .rect(FACE, fill(face))
      .roundRect(FACE.grown(-7), 22, fill(WHITE))
      .roundRect(FACE.grown(-7), 22, line(2, light));
  const auto text = picture.add(make<Text>(std::to_string(level), TextFormat{.size = SIZE, .colour = edge}));
  // Centred by the measured size, as one digit is narrower than two.
  text->setPosition(FACE.centre().x - text->width() / 2, FACE.centre().y - text->height() / 2);
}

void drawBoxFace(Sprite& picture, const std::string& member) {
  constexpr Rect FACE{0, 0, 256, 256};
  constexpr Rect INNER{24, 24, 208, 208};
  struct Look {
    Colour rim;
    Colour face;
  };
  static const std::map<std::string, Look> looks = {{"Standard", {ONES.face, ONES.light}},
                                                    {"Inactive", {SAND, SAND_SHADE}},
                                                    {"Correct", {HUNDREDS.face, HUNDREDS.light}},
                                                    {"Incorrect", {CORAL, 0xF9A89C}}};
  // An unknown member throws here, before anything is drawn.
  const auto& [rim, face] = looks.at(member);
  picture.graphics().rect(FACE, fill(rim)).roundRect(INNER, 56, fill(face));
  const auto sign = [&](const Path& path) { picture.graphics().path(path, line(24, WHITE)); };
  if (member == "Correct") sign(Path().moveTo(80, 132).lineTo(114, 166).lineTo(178, 94));
  // The second moveTo starts a new stroke, so the cross is two separate lines in one path.
  if (member == "Incorrect") sign(Path().moveTo(92, 92).lineTo(164, 164).moveTo(164, 92).lineTo(92, 164));
}

// Many thin layers, each a little smaller.
void drawSoftShadow(Sprite& picture, const std::string& member) {
  constexpr Rect AROUND{0, 0, 200, 150};
  constexpr int LAYERS = 24;
  constexpr double DARK = 0.028;
  constexpr double EDGE = 2;
  // The layers shrink from 196 x 146 to 104 x 54, and their faint tones add up where they overlap:
  // 0.028 at the rim, about 1 - 0.972^24 = 0.49 in the middle.
  for (int i = 0; i < LAYERS; ++i) {
    const Rect layer = AROUND.grown(-EDGE * (i + 1));
    if (member == "PieceShadow") {
      picture.graphics().ellipse(layer, fill(INK_SHADE, DARK));
    } else {
      picture.graphics().roundRect(layer, 60, fill(INK_SHADE, DARK));
    }
  }
  // The largest layer stops 2 short of each side; this clear one brings the extent to the full 200
  // x 150.
  picture.graphics().rect(AROUND, fill(0, 0));
}

void drawSpark(Sprite& picture, const std::string& member) {
  constexpr Point MIDDLE{0, 0};
  Graphics& drawn = picture.graphics();
  // Clear, so that each spark has the same extent whatever its shape.
  drawn.rect({-32, -32, 64, 64}, fill(0, 0));
  switch (toInt(member)) {
    case 1:
      drawn.circle(MIDDLE, 26, fill(SUN));
      break;
    case 2:
      drawn.path(star(MIDDLE, 24, 4, 0.4), soft(WHITE, 8));
      break;
    case 3:
      drawn.roundRect({-22, -22, 44, 44}, 20, fill(ONES.face));
      break;
    case 4:
      // With three points and the inner corners at half the radius, those corners lie on the
      // middles of the sides, which makes a plain triangle.
      drawn.path(star(MIDDLE, 22, 3), soft(HUNDREDS.face, 12));
      break;
    case 5:
      // The line adds half its width outside: 26 + 4 = 30, still within the 32 from middle to
      // side.
      drawn.path(star(MIDDLE, 26), soft(SUN, 8));
      break;
    // A heart, for "6" and any number not named above.
    default:
      drawn.path(Path().moveTo(0, 22).curveTo(-44, -8, -18, -36, 0, -12).curveTo(18, -36, 44, -8, 0, 22).close(),
                 soft(CORAL, 6));
  }
}

}  // namespace om
