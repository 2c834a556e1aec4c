/*
 * Draws the badges for points and mastery, and the goal sheet of a board. The sheet is built from
 * the top down: its head, then three rows through addRow, which places badges and captions and
 * returns the places, so that emblems can be laid on the stage badges. Texts and badges to be
 * reached later are given names as children. masteryStars and masteryTone turn a level into stars
 * and stars into colours.
 */
#include "pictures/BadgePictures.hpp"

#include <array>
#include <vector>

#include "pictures/Star.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"

namespace om {

using namespace tones;

namespace {

constexpr Colour SUN_LIGHT = 0xFFE08A;

constexpr Rect BADGE{0, 0, 240, 240};
constexpr double RIM = 12;

// A sheet: its head and three rows, each with a title and badges above their captions.
constexpr Rect SHEET{-400, -300, 800, 600};
constexpr double MARGIN = 14;
constexpr double HEAD = 66;
constexpr double NAME_SIZE = 30;
// The heights fill the sheet: 66 for the head, 3 * 168 for the rows and 2 * 8 between them make
// 586, which leaves the margin of 14 below.
constexpr double ROW_HEIGHT = 168;
constexpr double ROW_GAP = 8;
constexpr double TITLE_SIZE = 18;
constexpr double CAPTION_SIZE = 16;
constexpr double BADGE_TOP = 32;
constexpr double BADGE_SIZE = 104;
constexpr double EMBLEM_SIZE = 52;
constexpr double EMBLEM_UNITS = 50;  // as it is drawn

struct Goals {
  int firstStage;
  int lastStage;
  int firstLevel;
  int lastLevel;
};
// One entry for each board, with both ends included. The first stages match AppModel::boardStages,
// so the two must change together.
constexpr std::array<Goals, 6> GOALS = {
    {{1, 4, 1, 4}, {5, 8, 3, 6}, {9, 12, 5, 8}, {13, 16, 7, 10}, {17, 22, 7, 11}, {23, 26, 7, 11}}};

// What can be earned: the picture, which shows once it is, and the words below.
struct Goal {
  std::string part;
  std::string picture;
  std::string caption;
};

Ref<Text> write(Sprite& on, const std::string& text, double size, Point at) {
  auto field = on.add(make<Text>(text, TextFormat{.size = size, .colour = INK}));
  field->setPosition(at);
  return field;
}

// Until a badge is earned, its shape shows where it will be.
void addBadge(Sprite& row, const Goal& goal, Point at) {
  // Two copies share one place: first the tinted one, then the one in full colour, which carries
  // the goal's own name. Neither is hidden here.
  for (const bool earned : {false, true}) {
    const auto badge = row.add(make<Picture>(goal.picture));
    badge->setPosition(at);
    badge->setScale(BADGE_SIZE / BADGE.width);
    badge->setName(earned ? goal.part : "place");
    if (!earned) badge->setTint(SAND_SHADE);
  }
}

void addEmblem(Sprite& row, int stage, Point badge) {
  // Centres the emblem across the badge: (104 - 52) / 2 = 26 from its left side.
  constexpr double LEFT = (BADGE_SIZE - EMBLEM_SIZE) / 2;
  constexpr double TOP = 22;
  const auto emblem = row.add(make<Picture>("assets.emoji.stage" + std::to_string(stage)));
  emblem->setName("emoji" + std::to_string(stage));
  emblem->setScale(EMBLEM_SIZE / EMBLEM_UNITS);
  emblem->setPosition(badge + Point{LEFT, TOP});
}

// The places of the badges, evenly in the row.
std::vector<Point> addRow(Sprite& sheet, int number, const std::string& title, const std::vector<Goal>& goals) {
  const Rect row{SHEET.x + MARGIN, SHEET.y + HEAD + number * (ROW_HEIGHT + ROW_GAP), SHEET.width - 2 * MARGIN,
                 ROW_HEIGHT};
  sheet.graphics().roundRect(row, 32, fill(SAND));
  write(sheet, title, TITLE_SIZE, {row.x + 12, row.y + 4});
  std::vector<Point> places;
  const double room = row.width / static_cast<double>(goals.size());
  for (const Goal& goal : goals) {
    // places.size() is still the index of this goal, as its place is added afterwards. With five
    // goals in a width of 772 each has 154.4, so the first middle is 77.2 from the row's left
    // side.
    const double middle = row.x + room * (static_cast<double>(places.size()) + 0.5);
    places.push_back({middle - BADGE_SIZE / 2, row.y + BADGE_TOP});
    addBadge(sheet, goal, places.back());
    const auto caption = write(sheet, goal.caption, CAPTION_SIZE, {});
    // The caption can be centred only now, when its width is known.
    caption->setPosition(middle - caption->width() / 2, row.bottom() - caption->height() - 4);
  }
  return places;
}

}  // namespace

// Levels up to 5 have one star, 6 and 7 two, 8 and 9 three, and those from 10 on four.
int masteryStars(int level) { return level <= 5 ? 1 : level <= 7 ? 2 : level <= 9 ? 3 : 4; }

// Takes 1 to 4 stars; at() throws for other numbers. The table is static, so the reference stays
// valid.
const Place& masteryTone(int stars) {
  static constexpr std::array<Place, 4> TONES = {ONES, HUNDREDS, TENS, THOUSANDS};
  return TONES.at(static_cast<std::size_t>(stars) - 1);
}

void drawPointsBadge(Sprite& picture, const std::string& member) {
  constexpr double ROOM = 150;
  constexpr double LARGEST = 76;
  const Point middle = BADGE.centre();
  picture.graphics()
      .rect(BADGE, fill(0, 0))
      .circle(middle, 104, fill(WHITE).withLine(RIM, SUN_EDGE))
      .circle(middle, 84, fill(SUN))
      .path(Path().arc(middle, 72, 215, 325), line(10, SUN_LIGHT));
  const auto number = picture.add(make<Text>(member, TextFormat{.size = LARGEST, .colour = INK_SHADE}));
  if (number->textWidth() > ROOM) {
    // A number wider than the room is shrunk in proportion: at a width of 200 the size becomes 76
    // * 150 / 200 = 57. Centring comes after this, since it changes the width.
    number->setFormat({.size = LARGEST * ROOM / number->textWidth(), .colour = INK_SHADE});
  }
  number->setPosition(middle.x - number->width() / 2, middle.y - number->height() / 2);
}

// The member is the number of stars, "1" to "4", not the level. Less one, it selects both the
// offsets from the middle and the size: 56 for a single star, 28 for several.
void drawMasteryBadge(Sprite& picture, const std::string& member) {
  constexpr double SOFT = 10;
  static const std::array<std::vector<Point>, 4> stars = {
      {{{0, 0}}, {{-36, 0}, {36, 0}}, {{0, -32}, {-36, 30}, {36, 30}}, {{-34, -34}, {34, -34}, {-34, 34}, {34, 34}}}};
  constexpr std::array<double, 4> SIZES = {56, 28, 28, 28};
  const auto rank = static_cast<std::size_t>(toInt(member)) - 1;
  const Place& tone = masteryTone(toInt(member));
  picture.graphics()
      .rect(BADGE, fill(0, 0))
      .roundRect(BADGE.grown(-18), 90, fill(WHITE).withLine(RIM, tone.edge))
      .roundRect(BADGE.grown(-38), 60, fill(tone.face));
  for (const Point& at : stars.at(rank)) {
    picture.graphics().path(star(BADGE.centre() + at, SIZES.at(rank)), fill(WHITE).withLine(SOFT, WHITE));
  }
}

void drawGoalSheet(Sprite& picture, const std::string& member) {
  // The first letter selects the board: 'C' gives index 2, with stages 9 to 12 and levels 5 to 8.
  // Letters after 'F' make at() throw.
  const Goals& goals = GOALS.at(static_cast<std::size_t>(member.at(0) - 'A'));
  picture.graphics().roundRect(SHEET, 40, fill(CREAM));
  const Point head{SHEET.x + MARGIN + 10, SHEET.y + 8};
  write(picture, "", NAME_SIZE, head)->setName("StudentName");
  const auto unit = write(picture, "points", NAME_SIZE, head);
  unit->setName("unit");
  unit->setX(SHEET.right() - MARGIN - 10 - unit->width());
  const auto points = picture.add(make<Text>("", TextFormat{.size = NAME_SIZE, .colour = INK, .align = Align::Right}));
  constexpr double POINTS_WIDTH = 140;
  points->setFieldWidth(POINTS_WIDTH, false);
  // The field has a fixed width and is aligned right, so the number ends 4 before the unit however
  // many digits it has.
  points->setPosition(unit->x() - POINTS_WIDTH - 4, head.y);
  points->setName("StudentPoints");

  std::vector<Goal> row;
  // The same numbers as in BadgeRecord::POINTS, to be kept in step with it.
  for (const auto* const number : {"50", "100", "500", "1000", "2000"}) {
    row.push_back({std::string("Points") + number, std::string("points") + number, std::string(number) + " points"});
  }
  addRow(picture, 0, "Points", row);

  row.clear();
  for (int stage = goals.firstStage; stage <= goals.lastStage; ++stage) {
    row.push_back({"Stage" + std::to_string(stage), "parts.StageShield", "Stage " + std::to_string(stage)});
  }
  int stage = goals.firstStage;
  // The stage badges share one shield, so the emblem tells them apart. The places come back in the
  // order of the goals, which lets the stage simply count up.
  for (const Point& place : addRow(picture, 1, "Stages", row)) addEmblem(picture, stage++, place);

  row.clear();
  for (int level = goals.firstLevel; level <= goals.lastLevel; ++level) {
    const std::string number = std::to_string(level);
    // Levels with equally many stars share a picture, but the name keeps the level: level 8 is
    // "MR8" and shows "assets.ui.badges.mr3".
    row.push_back({"MR" + number, "assets.ui.badges.mr" + std::to_string(masteryStars(level)), "Level " + number});
  }
  addRow(picture, 2, "Mastery rounds", row);
}

}  // namespace om
