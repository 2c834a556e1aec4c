/*
 * Draws the assessment's cards, grounds and keypad. The first two look up size and style by the
 * member's name and draw shapes, then set a scale grid so that stretching spares the border; a
 * name that is not in the table makes at() throw. The keypad ignores its member and is put
 * together from ready pictures, placed in a grid.
 */
#include "pictures/AssessmentPictures.hpp"

#include <array>
#include <map>

#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

using namespace tones;

namespace {

constexpr double LINE = 2;

struct Size {
  double width;
  double height;
};

struct Ground {
  Size size;
  double corner;
  Style style;
};

// The grid is the inner part that stretches: a card of 160 by 120 with a border of 16 gives {16,
// 16, 128, 88}.
void setBorder(Sprite& picture, const Size& size, double border) {
  picture.setScaleGrid(Rect{border, border, size.width - 2 * border, size.height - 2 * border});
}

// The box inside a line that is drawn on its edge.
Rect within(const Size& size) { return {LINE / 2, LINE / 2, size.width - LINE, size.height - LINE}; }

}  // namespace

void drawAnswerCard(Sprite& picture, const std::string& member) {
  static const std::map<std::string, Size> sizes = {{"buttonbck", {160, 120}},
                                                    {"buttonbck_extended", {450, 80}},
                                                    {"multibuttonbck", {130, 130}},
                                                    {"buttonbck_passage", {300, 80}},
                                                    {"buttonbck_passageSmall", {300, 56}}};
  constexpr double FOOT = 4;
  constexpr double CORNER = 12;
  const Size size = sizes.at(member);
  Rect face = within(size);
  picture.graphics().roundRect(face, 2 * CORNER, fill(ONES.edge).withLine(LINE, ONES.edge));
  // The first shape is wholly in the edge colour; the white one over it is 4 shorter, so a strip
  // of the edge colour stays visible below as the foot.
  face.height -= FOOT;
  picture.graphics().roundRect(face, 2 * CORNER, fill(WHITE).withLine(LINE, ONES.edge));
  // The border has to hold the rounding and the foot together, 12 + 4 = 16, or the foot would
  // stretch with the card.
  setBorder(picture, size, CORNER + FOOT);
}

void drawGround(Sprite& picture, const std::string& member) {
  // "fillinbckwhite" is filled with the colour of the text around it, so it has an edge and no inside.
  static const std::map<std::string, Ground> grounds = {
      {"fillinbck", {{40, 48}, 8, fill(PALE).withLine(LINE, ONES.edge)}},
      {"fillinbckwhite", {{48, 48}, 6, line(LINE, INK)}},
      {"background", {{20, 20}, 0, fill(INK)}},
      {"fluencybck", {{400, 200}, 24, fill(PALE).withLine(LINE, PALE_EDGE)}},
      {"dialogscrn", {{1022, 708}, 0, fill(INK_SHADE)}},
      {"quenta_progfill", {{301, 12}, 6, fill(HUNDREDS.face)}}};
  const auto& [size, corner, style] = grounds.at(member);
  const Rect whole{0, 0, size.width, size.height};
  // Without corners there is nothing to spare, so no grid is set and the picture stretches as a
  // whole.
  if (corner == 0) {
    picture.graphics().rect(whole, style);
    return;
  }
  // An outlined ground is drawn smaller by half the line on each side, so that the line ends at
  // the given size.
  picture.graphics().roundRect(style.outline ? within(size) : whole, 2 * corner, style);
  setBorder(picture, size, corner);
}

void drawNumberPad(Sprite& picture, const std::string& /*member*/) {
  // The name of the child, then the end of its picture's name. The order decides the place: three
  // to a row, from the top left.
  static const std::array<std::pair<const char*, const char*>, 12> keys = {{{"key1", "1"},
                                                                            {"key2", "2"},
                                                                            {"key3", "3"},
                                                                            {"key4", "4"},
                                                                            {"key5", "5"},
                                                                            {"key6", "6"},
                                                                            {"key7", "7"},
                                                                            {"key8", "8"},
                                                                            {"key9", "9"},
                                                                            {"deletekey", "Delete"},
                                                                            {"key0", "0"},
                                                                            {"decimalkey", "Point"}}};
  constexpr double SCALE = 0.86;  // of the keypad of the mastery rounds
  constexpr Point FIRST{12, 8};
  constexpr Point STEP{69, 66};
  constexpr int COLUMNS = 3;
  picture.add(make<Picture>("KeypadBack"))->setScale(SCALE);
  int index = 0;
  for (const auto& [name, key] : keys) {
    const auto button = picture.add(make<Picture>(std::string("assets.ui.mastery.Key") + key));
    button->setName(name);
    button->setScale(SCALE);
    const int row = index / COLUMNS;
    // Positions are in the pad's own units and not affected by the key's scale. "key8" has index
    // 7, so row 2 and column 1: x = 12 + 69 = 81, y = 8 + 132 = 140.
    button->setPosition(FIRST.x + index % COLUMNS * STEP.x, FIRST.y + row * STEP.y);
    ++index;
  }
}

}  // namespace om
