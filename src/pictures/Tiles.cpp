/*
 * Draws the flat pieces that numbers stand on or are typed with: cards, trading circles, keys and
 * the tray. Widths and heights that differ by member come from small tables, while text is
 * measured and then centred. Later shapes cover earlier ones, and several edges are only what a
 * shape on top leaves uncovered. Keys other than the blank one get a child named "face" that
 * carries their sign.
 */
#include "pictures/Tiles.hpp"

#include <map>

#include "pictures/Tones.hpp"
#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"

namespace om {

using namespace tones;

void drawNumberTile(Sprite& picture, const std::string& member) {
  // Wide enough for the widest text of 2, 3, 5 and more letters at size 48.
  static const std::map<std::string, double> widths = {{"64", 64}, {"100", 96}, {"1000", 164}, {"MaxDecimal", 204}};
  constexpr double HEIGHT = 64;
  constexpr double SHADE = 6;
  // Throws for a member without a width in the table.
  const double width = widths.at(member);
  picture.graphics()
      .roundRect({1, 1, width - 2, HEIGHT - 2}, 18, fill(WHITE).withLine(2, PALE_EDGE))
      .roundRect({4, HEIGHT - 4 - SHADE, width - 8, SHADE}, SHADE, fill(PALE));
}

void drawTradedNumber(Sprite& picture, const std::string& member) {
  constexpr double ROOM = 32;
  constexpr double LARGEST = 20;
  constexpr double RING = 3;
  constexpr double RADIUS = 21;  // of the circle
  constexpr double SHIFT = 2;    // the program puts it that much left of the circle's middle
  const std::string number = member.starts_with("d") ? "." + member.substr(1) : member;
  // The white ring runs from radius 18 to 21 and covers the inner half of the ink line, so a thin
  // ink edge of 0.5 is left outside it.
  picture.graphics().circle({SHIFT, 0}, RADIUS, line(1, INK)).circle({SHIFT, 0}, RADIUS - RING / 2, line(RING, WHITE));
  const auto text = picture.add(make<Text>(number, TextFormat{.size = LARGEST, .colour = WHITE}));
  // Only shrinks: a text 40 wide at size 20 gets size 20 * 32 / 40 = 16. It must come before the
  // position is set, which uses the final width and height.
  if (text->textWidth() > ROOM) text->setFormat({.size = LARGEST * ROOM / text->textWidth(), .colour = WHITE});
  text->setFilter(glow(INK, 1, 3, 8));  // seen on the pale circle and on what is behind it
  text->setPosition(SHIFT - text->width() / 2, -text->height() / 2);
}

void drawKey(Sprite& picture, const std::string& member) {
  constexpr Rect WHOLE{0, 0, 64, 64};
  constexpr double FOOT = 4;
  constexpr double CORNER = 24;
  constexpr double DIGIT = 36;
  constexpr Rect FACE{1, 1, WHOLE.width - 2, WHOLE.height - FOOT - 2};
  if (member == "Blank") {
    // The card is inset by 2, and the clear rectangle keeps the extent at 64 x 64.
    picture.graphics().rect(WHOLE, fill(0, 0)).roundRect(WHOLE.grown(-2), CORNER, fill(SAND));
    return;
  }
  const bool erases = member == "Delete";
  const Colour edge = erases ? SAND_EDGE : ONES.edge;
  // Starts 4 lower than the key's top, so a strip of it shows beneath the face.
  picture.graphics().roundRect({0, FOOT, WHOLE.width, WHOLE.height - FOOT}, CORNER, fill(edge));
  const auto face = picture.add(make<Sprite>());
  face->setName("face");
  face->graphics()
      .roundRect(FACE, CORNER, fill(erases ? SAND_SHADE : ONES.face).withLine(2, edge))
      .roundRect({10, 5, FACE.width - 18, 5}, 5, fill(WHITE, 0.35));
  const Point middle = FACE.centre();
  // The cross has the colour of the face, so it looks cut out of the dark sign.
  if (erases) {
    face->graphics()
        .path(Path().moveTo(12, middle.y).lineTo(24, 19).lineTo(51, 19).lineTo(51, 43).lineTo(24, 43).close(),
              fill(LABEL).withLine(4, LABEL))
        .path(Path().moveTo(31, 25).lineTo(43, 37).moveTo(43, 25).lineTo(31, 37), line(4, SAND_SHADE));
    return;
  }
  if (member == "Point") {
    face->graphics().circle({middle.x, middle.y + 10}, 5, fill(LABEL));
    return;
  }
  // Whatever has not returned by now is written as it stands, so a new named key needs its own
  // branch above.
  const auto digit = face->add(make<Text>(member, TextFormat{.size = DIGIT, .colour = LABEL}));
  digit->setPosition(middle.x - digit->width() / 2, middle.y - digit->height() / 2 + 1);
}

void drawTray(Sprite& picture, const std::string& member) {
  static const std::map<std::string, double> heights = {
      {"NumbersSlider", 170}, {"CardsNumbersSlider", 214}, {"BarsSlider", 250}, {"BarsNumbersSlider", 300}};
  // The values are seen between these two; the arrows stand outside.
  constexpr double LEFT = 50;
  constexpr double RIGHT = 974;
  constexpr double RIM = 10;
  // Above y = 0, which is the top of the tray itself.
  constexpr Rect HANDLE{464, -28, 96, 28};
  const double height = heights.at(member);
  const double trough = height - 2 * RIM;

  Path grip;
  for (const double y : {HANDLE.y + 11, HANDLE.y + 18}) {
    grip.moveTo(HANDLE.centre().x - 16, y).lineTo(HANDLE.centre().x + 16, y);
  }
  // The handle is drawn first and twice as high as it shows, so the tray covers its lower half
  // with the round corners. The next two pairs work alike: the second shape starts 2 lower and
  // leaves a darker line along the top.
  picture.graphics()
      .roundRect({HANDLE.x + 1, HANDLE.y + 1, HANDLE.width - 2, 2 * HANDLE.height}, 20,
                 fill(SAND).withLine(2, SAND_EDGE))
      .path(grip, line(4, SAND_EDGE))
      .rect({Stage::WIDE.x, 0, Stage::WIDE.width, height}, fill(SAND_EDGE))
      .rect({Stage::WIDE.x, 2, Stage::WIDE.width, height - 2}, fill(SAND))
      .roundRect({LEFT, RIM, RIGHT - LEFT, trough}, 20, fill(SAND_EDGE, 0.5))
      .roundRect({LEFT, RIM + 2, RIGHT - LEFT, trough - 2}, 20, fill(SAND_SHADE));
}

}  // namespace om
