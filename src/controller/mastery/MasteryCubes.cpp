/*
 * Sets up a row of cubes on a shelf from the levels in UserModel and moves them about the board.
 * build() fills _cubes from left to right in rising level order and lets them fall into place;
 * celebrate() and move() work on that row and do nothing while it is empty. The faces and the
 * level to celebrate are read from UserModel at the moment of the call, so its round status has to
 * be up to date first.
 */
#include "controller/mastery/MasteryCubes.hpp"

#include <algorithm>

#include "model/AppModel.hpp"
#include "model/MasteryModel.hpp"
#include "model/UserModel.hpp"
#include "pictures/Tones.hpp"
#include "platform/network/Json.hpp"
#include "view/mastery/Surfaces.hpp"

namespace om {
namespace {

// A cube's centre is at half its side, 25, so its underside is at height 0, where the shelf has
// its top.
constexpr float SIDE = 50;
constexpr float STEP = 100;  // from one to the next
constexpr float HEIGHT = 25;
constexpr float AWAY = 800;
constexpr float FALL = 600;
constexpr float HEIGHT_ABOVE_GRID = 1400;
constexpr float AWAY_ABOVE_GRID = 200;

// The level of the round that is due, from 0.
int dueLevel() { return asInt(member(UserModel::masteryRoundsStatus, "masteryRoundBlockID")) - 1; }

// The history is keyed by numbers from 1, so level 0 is looked up as "1". The due level counts as
// reached too: with a masteryRoundBlockID of 3, levels 0 to 2 are reached whatever the history
// says.
bool isReached(int level) {
  const auto& history = UserModel::masteryRoundsHistory;
  const auto found = history.find(std::to_string(level + 1));
  return (found != history.end() && found->second == "1") || level <= dueLevel() ||
         MasteryModel::allMasteryRoundsCompleted == 1;
}

Material faceOf(int level, bool reached) {
  const std::string picture = reached ? "mrTileDone" + std::to_string(level + 1) : "mrTileNotDone";
  return {.texture = pictureTexture(picture, {0, 0, 64, 64}, 128)};
}

Ref<Node> makeShelf(float length) {
  constexpr float HEIGHT_ABOVE_GROUND = 41;
  constexpr float DEPTH = 80;
  auto shelf = make<Node>();
  shelf->add(
      make<Model>(Mesh::box({length, HEIGHT_ABOVE_GROUND, DEPTH}, {12, 8, 12}), Material{.colour = tones::SAND_SHADE}));
  // The box is placed by its centre, so half its height below 0 brings its top to 0.
  shelf->setPosition({0, -HEIGHT_ABOVE_GROUND / 2, AWAY});
  return shelf;
}

}  // namespace

void MasteryCubes::build() {
  release();
  for (const auto& cube : std::exchange(_cubes, {})) cube.model->leave();
  const auto& available = UserModel::masteryRoundAvailability;
  const auto mesh = Mesh::box({SIDE, SIDE, SIDE}, {8, 8, 8});
  for (int level = 0; level < std::min(AppModel::masteryLevels, static_cast<int>(available.size())); ++level) {
    // A skipped level leaves no gap in the row, so a cube's index in _cubes can differ from its
    // level.
    if (available[static_cast<std::size_t>(level)] < 0) continue;
    _cubes.push_back({level, _board->add(make<Model>(mesh, faceOf(level, isReached(level))))});
  }
  if (_shelf) _shelf->leave();
  if (_cubes.empty()) return;
  _shelf = _board->add(makeShelf(STEP * static_cast<float>(_cubes.size())));
  // Centres the row on x = 0: three cubes stand at -100, 0 and 100.
  float x = -STEP * (static_cast<float>(_cubes.size()) - 1) / 2;
  for (const auto& cube : _cubes) {
    cube.model->setPosition({x, HEIGHT + FALL, AWAY});
    cube.model->moveTo({x, HEIGHT, AWAY}, {.seconds = 3, .delay = 0.5, .ease = Ease::ExpoOut});
    x += STEP;
  }
}

void MasteryCubes::celebrate() {
  const auto found =
      std::find_if(_cubes.begin(), _cubes.end(), [](const Cube& cube) { return cube.level == dueLevel(); });
  if (found == _cubes.end()) return;
  spin(found->model);
  // The neighbour in the row is the next available level, which need not be the next number. It
  // gets its reached picture at once, while the first cube is still spinning.
  const auto next = std::next(found);
  if (next != _cubes.end()) next->model->setMaterial(faceOf(next->level, true));
}

// The cube is taken by value, so that it is still held when the sequence goes on after its wait.
// Its size is read before it grows, as the second half has to return to it. The cube stays 150
// nearer until something else moves it.
Sequence MasteryCubes::spin(Ref<Model> cube) {
  constexpr float NEARER = 150;
  constexpr float LARGER = 4;
  const glm::vec3 size = cube->scale();
  cube->moveTo(cube->position() - glm::vec3(0, 0, NEARER), {.seconds = 1});
  cube->growTo(size * LARGER, {.seconds = 1});
  co_await 1;
  cube->turnTo({2160, 1080, 0}, {.seconds = 10});
  cube->growTo(size, {.seconds = 10});
}

void MasteryCubes::move(bool up) {
  for (const auto& cube : _cubes) {
    // Moves here change height and distance but not x, so x can be read even while a cube is under
    // way.
    const float x = cube.model->position().x;
    const glm::vec3 place = up ? glm::vec3(x, HEIGHT_ABOVE_GRID, AWAY_ABOVE_GRID) : glm::vec3(x, HEIGHT, AWAY);
    cube.model->moveTo(place, {.seconds = 10, .delay = 0.5, .ease = Ease::ExpoOut});
  }
}

}  // namespace om
