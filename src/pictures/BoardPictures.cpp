/*
 * Draws the marks of the game board into the sprite handed in: path stones, the round marks of
 * stages, and smaller ones with a tick. The member's name is the only input besides the sprite;
 * its parts choose stones, sizes and colours. Shapes are laid out around the sprite's origin, and
 * nothing is kept between calls.
 */
#include "pictures/BoardPictures.hpp"

#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

using namespace tones;

namespace {

constexpr Point MIDDLE{0, 0};

// A path of stepping stones. The turn of a row is the lower corner of one and the upper corner of the next, and takes
// three steps; so all stones lie at the same distance.
constexpr double ACROSS = 25;
constexpr double UP = 20;
constexpr double STONE_WIDTH = 20;
constexpr double STONE_HEIGHT = 16;

}  // namespace

void drawPathTile(Sprite& picture, const std::string& member) {
  // Tested at the start, as "unvisited" has "visited" in it too.
  const bool visited = member.starts_with("visited");
  const auto has = [&](const char* part) { return member.find(part) != std::string::npos; };
  const auto stone = [&](double x, double y) {
    const Rect around{x - STONE_WIDTH / 2, y - STONE_HEIGHT / 2, STONE_WIDTH, STONE_HEIGHT};
    const Style style = visited ? fill(SUN).withLine(2, SUN_EDGE) : fill(WHITE, 0.6).withLine(2, INK, 0.5);
    picture.graphics().roundRect(around.grown(-1), 14, style);
  };
  // As y grows downwards, "Down" puts the extra stone above the middle one, at y = -20, and "Up"
  // puts it below, at 20.
  const double up = has("Down") ? -1 : has("Up") ? 1 : 0;
  const double top = up < 0 ? -UP - STONE_HEIGHT / 2 : -STONE_HEIGHT / 2;
  // Unseen, and 50 x 36 for each member, so the extent does not hang on which stones are drawn.
  // With "Down" it runs from y = -28 to 8, else from -8 to 28.
  picture.graphics().rect({-ACROSS / 2, top, 2 * ACROSS, UP + STONE_HEIGHT}, fill(0, 0));
  stone(0, 0);
  if (!has("Right")) stone(ACROSS, 0);
  if (up != 0) stone(0, up * UP);
}

void drawStageMilestone(Sprite& picture, const std::string& member) {
  constexpr double EMBLEM = 25;  // half its side
  constexpr double SCALE = 1.1;
  const bool done = member.ends_with("done");
  Graphics& drawn = picture.graphics();
  if (done) {
    drawn.circle(MIDDLE, 32, fill(SUN_EDGE)).circle(MIDDLE, 30, fill(SUN));
  } else {
    // Half the line lies outside the radius, so this too reaches 32, like the finished one.
    drawn.circle(MIDDLE, 31, fill(SAND).withLine(2, SAND_EDGE));
  }
  const auto emblem = picture.add(make<Picture>("assets.emoji.stage" + std::to_string(toInt(member))));
  emblem->setPosition(-EMBLEM * SCALE, -EMBLEM * SCALE);
  emblem->setScale(SCALE);
  if (!done) emblem->setTint(SAND, 0.6);
}

void drawMilestone(Sprite& picture, const std::string& member) {
  const bool skill = member.starts_with("skill");
  const double radius = skill ? 23 : 17;
  const double size = radius / 20;
  Graphics& drawn = picture.graphics();
  if (member.ends_with("Unvisited")) {
    drawn.circle(MIDDLE, radius - 1, fill(WHITE).withLine(2, ONES.edge)).circle(MIDDLE, radius * 0.4, fill(ONES.light));
    return;
  }
  const bool repeated = member.ends_with("Repeat");
  const Place& tone = repeated ? TENS : HUNDREDS;
  drawn.circle(MIDDLE, radius - 1, fill(tone.face).withLine(2, tone.edge));
  // Laid out for a radius of 20 and scaled: by 1.15 for a skill, by 0.85 otherwise.
  const Path tick = Path().moveTo(-9 * size, 0).lineTo(-3 * size, 7 * size).lineTo(9 * size, -7 * size);
  drawn.path(tick, line(5 * size, WHITE));
}

}  // namespace om
