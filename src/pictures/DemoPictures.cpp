/*
 * Draws the buttons that lead to the sections of the stages. The member's number picks a row of
 * the table, and its stages, title and tone fill the button. A dark foot lies beneath a face, and
 * icon, title and emblems are children of that face, so they go where it goes.
 */
#include "pictures/DemoPictures.hpp"

#include <algorithm>
#include <array>

#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"

namespace om {

using namespace tones;

namespace {

constexpr double WIDTH = 302;
constexpr double HEIGHT = 186;
constexpr double FOOT = 4;
constexpr double CORNER = 36;
constexpr double ICON_X = 16;
constexpr double ICON_Y = 18;
constexpr double TITLE_X = 94;
constexpr double TITLE_Y = 36;
constexpr double TITLE_SIZE = 21;
constexpr Rect SHELF{14, 100, 274, 66};  // for the emblems
constexpr double EMBLEM = 50;
constexpr double EMBLEM_GAP = 4;

struct Section {
  int first;
  int last;  // with an emblem
  const char* title;
  Place tone;
};

// In the order of the member numbers, which are used as index.
const std::array<Section, 6> SECTIONS = {{{1, 4, "Stages 1 to 4", {0x8FC6E8, 0xB9DDF3, 0x2B6396}},
                                          {5, 8, "Stages 5 to 8", {0xA5D684, 0xC6E7AF, 0x4C8A20}},
                                          {9, 12, "Stages 9 to 12", {0xC3CDAE, 0xDAE1CB, 0x66734E}},
                                          {13, 16, "Stages 13 to 16", {0xB5DCF4, 0xD3EBF9, 0x3F7FB0}},
                                          {17, 22, "Stages 17 to 22", {0xA3ACDA, 0xC3C9E8, 0x333C70}},
                                          {23, 26, "From Stage 23 on", {0xBFB2E2, 0xD8CFEE, 0x4D3F85}}}};

}  // namespace

void drawDemoMenuButton(Sprite& picture, const std::string& member) {
  // "1" is row 0. Any number outside 1 to 6 makes at() throw; 0 does too, as it wraps to a huge
  // index.
  const auto& [first, last, title, tone] = SECTIONS.at(static_cast<std::size_t>(toInt(member)) - 1);
  const double height = HEIGHT - FOOT;
  // As high as the face but 4 lower, so a strip of it shows beneath.
  picture.graphics().roundRect({0, FOOT, WIDTH, height}, CORNER, fill(tone.edge));
  const auto face = picture.add(make<Sprite>());
  face->setName("face");
  face->graphics()
      .roundRect({1, 1, WIDTH - 2, height - 2}, CORNER - 2, fill(tone.face).withLine(2, tone.edge))
      .roundRect({18, 6, WIDTH - 36, 5}, 5, fill(WHITE, 0.35))
      .roundRect(SHELF, 24, fill(tone.light));
  face->add(make<Picture>("icon" + member))->setPosition(ICON_X, ICON_Y);
  face->add(make<Text>(title, TextFormat{.size = TITLE_SIZE, .colour = INK_SHADE}))->setPosition(TITLE_X, TITLE_Y);

  const int count = last - first + 1;
  // Four emblems take the full step of 58 and are 54 wide. Six would not fit so, and get (274 - 4)
  // / 6 = 45, which makes them 41 wide.
  const double step = std::min(EMBLEM + 2 * EMBLEM_GAP, (SHELF.width - EMBLEM_GAP) / count);
  const double size = step - EMBLEM_GAP;
  // The last emblem has no gap after it, so one gap is taken off before centring: six emblems
  // start at 151 - 266 / 2 = 18, 4 inside the shelf.
  double x = SHELF.centre().x - (count * step - EMBLEM_GAP) / 2;
  for (int stage = first; stage <= last; ++stage, x += step) {
    const auto emblem = face->add(make<Picture>("assets.emoji.stage" + std::to_string(stage)));
    emblem->setScale(size / EMBLEM);
    emblem->setPosition(x, SHELF.centre().y - size / 2);
  }
}

}  // namespace om
