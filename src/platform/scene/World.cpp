/*
 * Turns a tree of nodes into a sorted list of surfaces for one picture, and hands the drawing to a
 * shared painter. A change in the tree reaches the root node, which raises the world's flag;
 * draw() lowers it again. For a picture, the tree is walked with place and alpha multiplied
 * downwards, the box of each model is projected to an outline, what is out of sight is dropped and
 * the rest is sorted. start() must have succeeded before draw(), which uses the painter without a
 * check.
 */
#include "platform/scene/World.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>
#include <limits>

#include "platform/drawing/ChangedArea.hpp"
#include "platform/scene/CardPainter.hpp"

namespace om {

namespace {

// Around it in the picture, in pixels from the top left. `view` leads from its own space to the picture's.
Rect outlineOf(const Mesh& mesh, const glm::mat4& view, const Rect& picture) {
  constexpr float BEHIND = 0.001F;
  constexpr double EDGE = 1;  // pixels, for what is rounded
  glm::vec2 least(std::numeric_limits<float>::max());
  glm::vec2 most = -least;
  std::array<bool, 6> beyond = {true, true, true, true, true, true};
  bool reachesBehind = false;
  for (unsigned corner = 0; corner < 8; ++corner) {
    // The three bits of `corner` choose an end for each axis: corner 5, binary 101, takes the most
    // of x, the least of y and the most of z.
    const auto end = [&](int axis) { return (corner >> axis & 1U ? mesh.most() : mesh.least())[axis]; };
    const glm::vec4 at = view * glm::vec4(end(0), end(1), end(2), 1);
    for (int side = 0; side < 6; ++side) {
      // Sides 0 to 2 test x, y and z against w, sides 3 to 5 against -w. One corner within a side
      // is enough to clear it.
      if ((side < 3 ? at[side] : -at[side - 3]) <= at.w) beyond.at(side) = false;
    }
    reachesBehind = reachesBehind || at.w < BEHIND;
    least = glm::min(least, glm::vec2(at) / at.w);
    most = glm::max(most, glm::vec2(at) / at.w);
  }
  // All eight corners lie beyond the same side, so nothing can be in sight. The empty outline
  // makes surfaces() drop the model.
  if (std::find(beyond.begin(), beyond.end(), true) != beyond.end()) return {};
  // Dividing by a w near or below 0 gives meaningless corners, so such a box counts as filling the
  // picture.
  if (reachesBehind) return picture;
  // From -1..1 to pixels, with y turned over: x from -0.5 to 0.5 in a picture 800 wide begins at
  // 200 and is 400 wide.
  const Rect outline{(least.x + 1) / 2 * picture.width, (1 - most.y) / 2 * picture.height,
                     (most.x - least.x) / 2 * picture.width, (most.y - least.y) / 2 * picture.height};
  return wholePixels(outline.grown(EDGE)).common(picture);
}

}  // namespace

// Hears of every change below it.
class World::Root : public Node {
 public:
  explicit Root(bool& changed) : _changed(&changed) {}

 protected:
  void touched() override { *_changed = true; }

 private:
  bool* _changed;
};

// Members are set up in the order they are declared, so the root exists before the eye and target
// are added to it.
World::World() : _root(make<Root>(_changed)), _eye(_root->add(make<Node>())), _target(_root->add(make<Node>())) {}

void World::pause(bool paused) {
  _paused = paused;
  _changed = true;
}

bool World::start() {
  static CardPainter shared;  // its programs grow quicker with use
  if (shared.start()) {
    _painter = &shared;
    return true;
  }
  if (refused) refused();
  return false;
}

void World::draw(int width, int height) {
  _changed = false;
  _painter->draw(*this, width, height);
}

float World::unitsAt(float distance) {
  return static_cast<float>(Stage::HEIGHT) / 2 / std::tan(glm::radians(FIELD) / 2) / distance;
}

// The stage keeps its shape in a window of any shape; what is beside it shows more of the scene.
glm::mat4 World::view(int width, int height) const {
  const float shape = static_cast<float>(width) / static_cast<float>(height);
  constexpr auto STAGE = static_cast<float>(Stage::WIDTH / Stage::HEIGHT);
  // In a window half as wide in shape as the stage, STAGE / shape is 2: the view opens twice as
  // far upwards, and the stage's width still fits.
  const float across = std::tan(glm::radians(FIELD) / 2) * std::max(1.0F, STAGE / shape);
  const glm::vec3 from = _eye->position();
  glm::vec3 way = _target->position() - from;
  // An eye on its target has no direction, and normalizing a zero vector would spoil the matrix.
  if (glm::length(way) < 1) way = {0, 0, 1};
  // Looking straight up or down, the usual up vector would be parallel to the view, so another
  // axis takes its place.
  const glm::vec3 up = std::abs(glm::normalize(way).y) > 0.999F ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
  return glm::perspectiveLH_NO(2 * std::atan(across), shape, NEAREST, FARTHEST) * glm::lookAtLH(from, from + way, up);
}

void World::collect(const Node& node, const glm::mat4& around, float alpha, std::vector<Surface>& surfaces) const {
  const float own = alpha * node.alpha();
  // This leaves out the whole branch: alpha is multiplied downwards, so nothing below could show
  // either.
  if (!node.visible() || own <= 0) return;
  const glm::mat4 place = around * node.matrix();
  if (const auto* const model = dynamic_cast<const Model*>(&node)) {
    const bool clear = model->material().transparent || own < 1;
    const float distance = glm::distance(_eye->position(), glm::vec3(place[3]));
    // What is solid counts by its far end: ground and sky come last.
    const float reach = clear ? 0 : glm::length(glm::mat3(place) * model->mesh()->most());
    surfaces.push_back({model, place, own, clear, distance + reach, {}});
  }
  for (const auto& child : node.children()) collect(*child, place, own, surfaces);
}

std::vector<World::Surface> World::surfaces(int width, int height) const {
  std::vector<Surface> surfaces;
  if (_paused) return surfaces;
  collect(*_root, glm::mat4(1), 1, surfaces);
  const glm::mat4 seen = view(width, height);
  const Rect picture{0, 0, width + 0.0, height + 0.0};
  for (Surface& each : surfaces) each.outline = outlineOf(*each.model->mesh(), seen * each.place, picture);
  std::erase_if(surfaces, [](const Surface& each) { return each.outline.empty(); });
  // The sorts are stable too, so surfaces at equal distance keep the order of the tree and don't
  // change places between pictures.
  const auto clear =
      std::stable_partition(surfaces.begin(), surfaces.end(), [](const Surface& each) { return !each.clear; });
  std::stable_sort(surfaces.begin(), clear, [](const Surface& a, const Surface& b) { return a.distance < b.distance; });
  std::stable_sort(clear, surfaces.end(), [](const Surface& a, const Surface& b) { return a.distance > b.distance; });
  return surfaces;
}

}  // namespace om
