/*
 * Builds the surroundings of the board out of a table of themes. show clears everything and adds a
 * ground disc, a sky dome and the toys, in colours taken from the chosen Theme. A toy is a list of
 * balls and cones in units of its size, and scatter places its copies by a fixed rule without
 * chance, so a theme looks the same each time. All toys share the two meshes _ball and _cone and
 * differ only in scale, place and material.
 */
#include "view/mastery/Landscape.hpp"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>
#include <map>
#include <vector>

namespace om {
namespace {

constexpr float GROUND = -541;       // the tray stands on it
constexpr float EDGE = 1450;         // where ground and sky meet
constexpr float BEYOND_EDGE = 1480;  // the ground ends behind the sky
constexpr float NEAR = 700;          // from here on things grow pale

constexpr Colour SNOW = 0xFDFEFF;
constexpr Colour BARK = 0xA9744A;

// Where a colour is reached, from 0 to 1.
struct Stop {
  double at = 0;
  Colour colour = 0;
};

// Needs at least two stops, in rising order and at different places, since it divides by their
// distance. With stops at 0 and 0.5, a value of 0.25 mixes the two colours half and half.
Colour colourAt(const std::vector<Stop>& stops, double at) {
  std::size_t next = 1;
  while (next + 1 < stops.size() && stops[next].at < at) ++next;
  const auto& [from, first] = stops[next - 1];
  const auto& [to, second] = stops[next];
  return mixColours(first, second, (at - from) / (to - from));
}

// A ball or a cone of a toy, in units of its size.
struct Part {
  bool ball = true;
  Colour colour = 0;
  glm::vec3 size{1};
  glm::vec3 at{0};
  bool shines = false;
};
using Parts = std::vector<Part>;

// A flattened ball centred on the ground, so only its upper half is seen.
Parts mound(Colour colour) { return {{.colour = colour, .size = {1.6F, 0.35F, 0.6F}}}; }

// The leaves reach from 0.49 to 1.81 and hide the trunk's tip at 1.2.
Parts tree(Colour leaves) {
  return {{.ball = false, .colour = BARK, .size = {0.16F, 1.2F, 0.16F}},
          {.colour = leaves, .size = {0.6F, 0.66F, 0.6F}, .at = {0, 1.15F, 0}}};
}

Parts fir(Colour leaves) {
  return {{.ball = false, .colour = leaves, .size = {0.5F, 0.9F, 0.5F}, .at = {0, 0.15F, 0}},
          {.ball = false, .colour = leaves, .size = {0.38F, 0.8F, 0.38F}, .at = {0, 0.65F, 0}}};
}

// At 0.76 the rock is still about 0.33 wide, and the snow begins there with 0.4. It therefore lies
// over the rock, and its tip at 1.26 covers the one at 1.2.
Parts peak(Colour rock) {
  return {{.ball = false, .colour = rock, .size = {0.9F, 1.2F, 0.7F}},
          {.ball = false, .colour = SNOW, .size = {0.4F, 0.5F, 0.32F}, .at = {0, 0.76F, 0}},
          {.ball = false, .colour = rock, .size = {0.6F, 0.7F, 0.5F}, .at = {0.8F, 0, 0.1F}}};
}

Parts cloud(Colour colour) {
  return {{.colour = colour, .size = {0.9F, 0.42F, 0.5F}},
          {.colour = colour, .size = {0.5F, 0.46F, 0.45F}, .at = {-0.25F, 0.26F, 0}},
          {.colour = colour, .size = {0.4F, 0.34F, 0.4F}, .at = {0.38F, 0.2F, 0}}};
}

Parts island(Colour leaves) {
  Parts parts = {{.colour = 0xF6E7C9, .size = {1.3F, 0.16F, 0.8F}}};
  for (const Part& part : tree(leaves)) parts.push_back(part);
  return parts;
}

Parts boat(Colour sail) {
  return {{.colour = BARK, .size = {0.7F, 0.24F, 0.3F}, .at = {0, 0.1F, 0}},
          {.ball = false, .colour = sail, .size = {0.42F, 1, 0.08F}, .at = {0, 0.32F, 0}}};
}

// The basket's top is at -1.01 and the balloon ends at -0.8, so it hangs a little below. The
// origin is the middle of the balloon, not its lowest point.
Parts balloon(Colour colour) {
  return {{.colour = colour, .size = {0.7F, 0.8F, 0.7F}},
          {.colour = BARK, .size = {0.16F, 0.14F, 0.16F}, .at = {0, -1.15F, 0}}};
}

// The ring is a ball too, pressed flat to 0.05 and wider than the planet.
Parts planet(Colour colour, Colour ring) {
  return {{.colour = colour}, {.colour = ring, .size = {1.75F, 0.05F, 1.75F}}};
}

Parts star() { return {{.ball = false, .colour = 0xFFF6D6, .shines = true}}; }

}  // namespace

// Each pair is a range over which scatter spreads the copies; two equal numbers fix the value.
struct Landscape::Toy {
  Parts parts;
  int count = 1;
  float size = 100;
  glm::vec2 away{1080, 1260};  // the nearest and the farthest, from the middle of the room
  glm::vec2 height{0, 0};      // the lowest and the highest, above the ground
  glm::vec2 across{-60, 60};   // degrees to the right of straight ahead
};

struct Landscape::Theme {
  std::vector<Stop> ground;  // from beneath the board to the horizon
  std::vector<Stop> sky;     // from the horizon up
  std::vector<Toy> toys;
};

// The profile runs from the middle of the base to the tip. The small steps at 0.97 and 0.08 blunt
// the rim and the point.
Landscape::Landscape() : _cone(Mesh::lathe({{0, 0}, {0.97F, 0}, {1, 0.02F}, {0.08F, 0.96F}, {0, 1}}, 24)) {
  setPosition({0, GROUND, 0});
}

const Landscape::Theme& Landscape::themeOf(const std::string& name) {
  constexpr glm::vec2 RIM{1280, 1350};
  constexpr glm::vec2 SKY{1150, 1300};
  constexpr glm::vec2 FARTHEST{1380, 1420};
  constexpr glm::vec2 HIGH{480, 1400};
  // A single toy at an exact place: a height of 340 and -24 across put it 24 degrees to the left,
  // 1250 away.
  const auto one = [](const Parts& parts, float size, float height, float across) {
    return Toy{parts, 1, size, {1250, 1250}, {height, height}, {across, across}};
  };
  // Built at the first call and kept, so the reference that is returned stays valid.
  static const std::map<std::string, Theme> themes = {
      {"ocean",
       {{{0, 0xF6E7C9}, {0.44, 0xF6E7C9}, {0.47, 0xA9DCEB}, {0.56, 0x62B2DC}, {1, 0xBFE3F2}},
        {{0, 0xBFE3F2}, {0.5, 0x7FBFE6}, {1, 0x4D98C7}},
        {{island(0x7BC043), 4, 130},
         {boat(SNOW), 3, 90, {1080, 1260}, {0, 0}, {-40, 75}},
         {cloud(SNOW), 9, 150, SKY, HIGH}}}},
      {"plain",
       {{{0, 0xA5D67F}, {0.5, 0x8CC765}, {1, 0xC9E6C4}},
        {{0, 0xCDE9EE}, {0.5, 0x8CC7E8}, {1, 0x5597BF}},
        {{mound(0x7CB956), 7, 280, RIM}, {tree(0x5FA03F), 15, 95}, {cloud(SNOW), 9, 150, SKY, HIGH}}}},
      {"mountain",
       {{{0, 0xC0CCA2}, {0.5, 0xA9BC8B}, {1, 0xD3DFDC}},
        {{0, 0xDCE8EE}, {0.5, 0x9CC3DE}, {1, 0x5E93B8}},
        {{peak(0x8795A5), 7, 300, RIM}, {fir(0x4F8C58), 16, 95}, {cloud(SNOW), 8, 150, SKY, HIGH}}}},
      {"sky",
       {{{0, 0xFFFFFF}, {0.4, 0xE6F3FB}, {1, 0xCBE6F6}},
        {{0, 0xCBE6F6}, {0.5, 0x8FC8EC}, {1, 0x5AA6D8}},
        {{cloud(SNOW), 16, 220, {1150, 1300}, {0, 0}, {-70, 70}},
         one(balloon(0xF2705E), 80, 340, -24),
         one(balloon(0xFFCC33), 64, 360, 17),
         {balloon(0x7BC043), 3, 90, SKY, {700, 1200}},
         {cloud(SNOW), 7, 150, SKY, HIGH}}}},
      {"night",
       {{{0, 0x6470B0}, {0.5, 0x545F9C}, {1, 0x7A84BD}},
        {{0, 0x7A84BD}, {0.4, 0x4A5595}, {1, 0x2C3468}},
        {{mound(0x4B5591), 7, 280, RIM},
         {tree(0x46639A), 13, 95},
         one({{.colour = 0xFFE9A8, .shines = true}}, 55, 350, 24),
         {star(), 60, 5, FARTHEST, {260, 1700}}}}},
      {"space",
       {{{0, 0xA496D6}, {0.5, 0x8778C0}, {1, 0x6A5CA5}},
        {{0, 0x6A5CA5}, {0.35, 0x45437A}, {1, 0x2A2853}},
        {{mound(0x7768B2), 7, 260, RIM},
         one(planet(0xF5B56E, 0xFFE0B3), 70, 350, 27),
         one(planet(0x7FC6D9, 0xBFE8F0), 90, 900, -28),
         one(planet(0xF2908A, 0xF9C9C0), 60, 1350, 24),
         {star(), 70, 5, FARTHEST, {200, 1700}}}}}};
  const auto found = themes.find(name);
  // A name that is not in the table gets the "space" theme.
  return found == themes.end() ? themes.at("space") : found->second;
}

void Landscape::show(const std::string& theme) {
  // The same theme again leaves everything as it is, which saves building all the models anew.
  if (theme == _shown) return;
  _shown = theme;
  removeAll();
  const Theme& chosen = themeOf(theme);
  addGround(chosen);
  addSky(chosen);
  addToys(chosen);
}

void Landscape::addGround(const Theme& theme) {
  std::vector<glm::vec2> rings;
  std::vector<glm::vec3> colours;
  for (const auto& [at, colour] : theme.ground) {
    // A flat disc, as each ring has height 0. The stops are shares of BEYOND_EDGE: in "ocean" the
    // sand ends at 0.44 * 1480, about 651, and the water begins at about 696.
    rings.emplace_back(BEYOND_EDGE * static_cast<float>(at), 0);
    colours.push_back(partsOf(colour));
  }
  addAround(rings, colours);
}

void Landscape::addSky(const Theme& theme) {
  // Radius and height of each ring; the last has radius 0 and closes the dome. Colours are worked
  // out only at these rings, by their share of the full height: the one at 450 takes the colour at
  // 450 / 1900, about 0.24.
  const std::vector<glm::vec2> dome = {{EDGE, 0}, {EDGE, 450}, {EDGE, 900}, {1250, 1350}, {700, 1800}, {0, 1900}};
  std::vector<glm::vec3> colours(dome.size());
  std::transform(dome.begin(), dome.end(), colours.begin(),
                 [&](glm::vec2 ring) { return partsOf(colourAt(theme.sky, ring.y / dome.back().y)); });
  addAround(dome, colours);
}

// Seen from within, so it is turned the other way round.
void Landscape::addAround(const std::vector<glm::vec2>& profile, const std::vector<glm::vec3>& colours) {
  // Both lists are reversed together, so each ring keeps its colour; they must be of equal length.
  // The material is unlit, so the colours appear as the theme gives them.
  const auto mesh = Mesh::lathe({profile.rbegin(), profile.rend()}, 48, {colours.rbegin(), colours.rend()});
  add(make<Model>(mesh, Material{.lit = false}));
}

void Landscape::addToys(const Theme& theme) {
  for (const Toy& toy : theme.toys) scatter(toy, theme);
}

// Evenly in each direction, yet never in rows: each is a golden section further than the last.
void Landscape::scatter(const Toy& toy, const Theme& theme) {
  constexpr float GOLDEN = 0.618034F;
  for (int i = 0; i < toy.count; ++i) {
    // The first copy gets 0.5 for every factor, the middle of each range, and so has exactly its
    // given size. For the second, GOLDEN gives 0.118, which between -60 and 60 is about -46
    // degrees.
    const auto along = [i](float factor) { return glm::fract(0.5F + static_cast<float>(i) * factor); };
    const float angle = glm::radians(glm::mix(toy.across.x, toy.across.y, along(GOLDEN)));
    // Each property has a factor of its own; with a shared one, distance and height would follow
    // the direction and the toys would form a line.
    const float away = glm::mix(toy.away.x, toy.away.y, along(GOLDEN * GOLDEN * 1.7F));
    const float height = glm::mix(toy.height.x, toy.height.y, along(GOLDEN * 3.3F));
    const auto whole = add(make<Node>());
    // Straight ahead is along z, so an angle of 0 leaves x at 0.
    whole->setPosition({away * std::sin(angle), height, away * std::cos(angle)});
    whole->setScale(toy.size * glm::mix(0.8F, 1.2F, along(GOLDEN * 5.1F)));
    // From 0 at NEAR to 0.55 at EDGE: a toy 1080 away is mixed about 0.28 with the colour of the
    // horizon.
    const float pale = 0.55F * glm::clamp((away - NEAR) / (EDGE - NEAR), 0.0F, 1.0F);
    for (const Part& part : toy.parts) {
      // What shines keeps its full colour at any distance, and is not lit either.
      const Colour colour = part.shines ? part.colour : mixColours(part.colour, theme.sky.front().colour, pale);
      const auto shown =
          whole->add(make<Model>(part.ball ? _ball : _cone, Material{.colour = colour, .lit = !part.shines}));
      shown->setPosition(part.at);
      shown->setScale(part.size);
    }
  }
}

}  // namespace om
