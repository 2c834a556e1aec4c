/*
 * Builds the board in space and moves the things on it. All of them hang on one node at PLACE, so
 * places are relative to the tray, while the eye and the fireworks use those of the world;
 * placeOf() leads from the path's picture to the board. Tiles and cubes are left to their own
 * classes. A walk of the piece is spread over timers, movement and a looping sound, which
 * stopWalk() ends together before the piece is placed or sent elsewhere. Listeners learn by events
 * when a walk or a decoration's first view is over.
 */
#include "controller/mastery/GameBoardModel.hpp"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "controller/AudioController.hpp"
#include "event/MasteryEvent.hpp"
#include "model/AppModel.hpp"
#include "pictures/Tones.hpp"
#include "platform/display/Sprite.hpp"
#include "utils/MathUtil.hpp"
#include "view/mastery/GamePiece.hpp"
#include "view/mastery/Landscape.hpp"
#include "view/mastery/Surfaces.hpp"

namespace om {
namespace {

constexpr glm::vec3 TRAY{522, 40, GameBoardModel::DEPTH};
constexpr float GROUND = -40;  // just above it
constexpr float SKIN_WIDTH = 504;
constexpr float SKIN_DEPTH = 380;
constexpr float PATH_HEIGHT = 2;
constexpr double PATH_WIDTH = 1024;
constexpr double PATH_MIDDLE = 2048;   // of the picture, on the middle line of the board
constexpr float SCALE = 0.5F;          // of the path's picture on the board
constexpr float STANDS_BEFORE = 10;    // its point, towards the viewer
constexpr float COIN = 16;             // radius of a decoration
constexpr int LARGEST_PICTURE = 2048;  // pixels of a side
constexpr glm::vec3 UPRIGHT{-90, 0, 0};

glm::vec3 placeOf(Point at, float height) {
  // The point (1024, 1848) becomes x = 0.5 * 512 = 256 and z = 0.5 * 200 - 10 = 90: a smaller y in
  // the picture lies farther from the viewer.
  return {SCALE * (at.x - PATH_WIDTH / 2), height, SCALE * (PATH_MIDDLE - at.y) - STANDS_BEFORE};
}

double walkSeconds(std::size_t points) {
  // Seconds for the whole way, which animatePieceLoc() divides among the points: 8 points have 6
  // seconds, so 0.75 for each.
  if (points > 20) return 10;
  if (points > 10) return 7;
  if (points > 6) return 6;
  return points > 2 ? 5 : 2;
}

}  // namespace

GameBoardModel::GameBoardModel(World& world, Ref<Landscape> around)
    : _world(world),
      _around(std::move(around)),
      _board(world.root().add(make<Node>())),
      _tiles(world, _board),
      _cubes(_board),
      _piece(_board->add(make<GamePiece>())) {
  _board->setPosition(PLACE);
  _piece->setPosition({0, PATH_HEIGHT, 0});
  buildTray();
}

GameBoardModel::~GameBoardModel() {
  // Comes first, or the ticking of a walk under way would outlast the board.
  stopWalk();
  _board->leave();
}

Ref<Model> GameBoardModel::add(const Ref<Mesh>& mesh, const Material& material) {
  return _board->add(make<Model>(mesh, material));
}

void GameBoardModel::buildTray() {
  // The box is 40 high with its middle at -21, so its top is at -1, beneath the skin at 0 and the
  // path at 2.
  add(Mesh::box(TRAY, {16, 8, 16}), {.colour = tones::SAND_SHADE})->setPosition({0, -1 - TRAY.y / 2, 0});
  _board->add(softShadow(TRAY.x + 90, TRAY.z + 90))->setPosition({12, GROUND, 14});
}

void GameBoardModel::buildBoardSkin() {
  _around->show(AppModel::background);
  const Material skin{.texture = pictureTexture(BoardTiles::pictureOf(AppModel::background), {0, 0, 128, 128}, 1024)};
  // Later boards change the picture on the plane that is already there.
  if (_skin) return _skin->setMaterial(skin);
  _skin = add(Mesh::plane(SKIN_WIDTH, SKIN_DEPTH), skin);
}

void GameBoardModel::buildGameBoardTiles(const std::vector<int>& states) { _tiles.build(states); }
void GameBoardModel::celebrateCompletedGameBoardTile(std::size_t board) { _tiles.celebrate(board); }
void GameBoardModel::buildMasteryTiles() { _cubes.build(); }
void GameBoardModel::celebrateMasteryLevelDone() { _cubes.celebrate(); }
void GameBoardModel::moveMasteryTiles(bool up) { _cubes.move(up); }

void GameBoardModel::drawBoardElement(const Ref<Sprite>& path) {
  constexpr double LOWEST = 4096;
  // Done before the part is checked, so an empty drawing also takes the old path away.
  if (_path) _path->leave();
  const Rect part = path->ownBounds().common({0, 0, PATH_WIDTH, LOWEST});
  if (part.empty()) return;
  // Sides are powers of two with a limit of 2048, so a very long path is drawn more coarsely than
  // its units.
  const auto pixels = [](double units) { return std::min(LARGEST_PICTURE, MathUtil::getClosestPowerOfTwo(units)); };
  const glm::vec2 size = SCALE * glm::vec2(part.width, part.height);
  const Material drawn{.texture = Texture::later(path, part, pixels(part.width), pixels(part.height)),
                       .transparent = true};
  _path = add(Mesh::plane(size.x, size.y), drawn);
  // placeOf() moves things towards the viewer so that they stand before their point. The path
  // itself has to lie exactly, so that shift is taken back.
  _path->setPosition(placeOf(part.centre(), PATH_HEIGHT) + glm::vec3(0, 0, STANDS_BEFORE));
}

void GameBoardModel::addDecorativeElement(Sprite& picture, Point at, bool animate, bool firstView, double lower) {
  const Material face{.texture = Texture::of(picture, {-32, -32, 64, 64}, 128, 128)};
  const auto coin = add(Mesh::disc(COIN, 3), face);
  // With lower at 0 the middle is 15 high and the radius 16, so the rim reaches just below the
  // surface.
  const glm::vec3 place = placeOf(at, COIN - 1 - static_cast<float>(lower));
  coin->setTurn(UPRIGHT);
  coin->setPosition(place);
  addShadow(place, firstView);
  if (firstView) {
    showFirst(coin, place, animate);
  } else if (animate) {
    rock(*coin);
  }
}

// Beneath a decoration, as soon as that is there.
void GameBoardModel::addShadow(const glm::vec3& place, bool later) {
  // showFirst() waits 0.5 and 3 seconds and then flies for 2.5, so the coin lands at 6, just when
  // a fade of half a second from here is complete.
  constexpr double ARRIVAL = 5.5;
  const auto shadow = _board->add(softShadow(3 * COIN, 1.5F * COIN, "PieceShadow"));
  shadow->setPosition({place.x + COIN / 4, PATH_HEIGHT + 0.5F, place.z + COIN / 3});
  if (!later) return;
  shadow->setAlpha(0);
  shadow->fadeTo(1, {.seconds = 0.5, .delay = ARRIVAL});
}

// Large before the viewer, turning among fireworks, then to its place.
Sequence GameBoardModel::showFirst(Ref<Model> decoration, glm::vec3 place, bool animate) {
  constexpr float LARGER = 1.25F;
  const glm::vec3 eye = _world.eye().position();
  decoration->setPosition({eye.x, 200, eye.z + 300});
  decoration->setScale(LARGER);
  // The callback is optional; without one the decoration is shown with no fireworks.
  if (fireworks) fireworks({eye.x, PLACE.y + 150, eye.z + 500});
  co_await 0.5;
  decoration->turnTo({UPRIGHT.x, 720, 0}, {.seconds = 3});
  co_await 3;
  decoration->setTurn(UPRIGHT);
  if (animate) {
    decoration->moveTo(place, {.seconds = 2.5, .then = [&node = *decoration] { rock(node); }});
    decoration->growTo({1, 1, 1}, {.seconds = 2.5});
  }
  // A little longer than the flight of 2.5 seconds, so that listeners hear of it after the
  // landing.
  co_await 2.6;
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::DECORATION_ANIM_DONE);
}

void GameBoardModel::addStageBillboard(Sprite& picture, Point at, double letters, double lower) {
  constexpr float HEIGHT = 11;
  constexpr float READABLE = 14;  // units of the stage
  constexpr glm::vec2 SIZE{64, 32};
  constexpr float LEAN = 55;
  const Material face{.texture = Texture::of(picture, {-64, -32, 128, 64}, 512, 256), .lit = false};
  const auto sign = add(Mesh::plane(SIZE.x, SIZE.y), face);
  const glm::vec3 place = placeOf(at, HEIGHT) + glm::vec3(0, 0, STANDS_BEFORE);
  const float away = glm::distance(_world.eye().position(), PLACE + place);
  // The picture is halved on the board, so letters of 10 are 5 there. If unitsAt() gives 1.4, the
  // scale is 14 / 5 / 1.4 = 2. Signs that can be read anyway keep their size. The letters must be
  // larger than 0.
  const float scale = std::max(1.0F, READABLE / static_cast<float>(letters * SCALE) / World::unitsAt(away));
  // Above the piece's head, however large it is.
  constexpr float HEAD = 22;
  // Growing about its middle also pushes the lower edge down, by the sine of the lean: at scale 2
  // the sign rises by 22 + 16 * 0.82, about 35.
  const float more = HEAD + (scale - 1) * SIZE.y / 2 * std::sin(glm::radians(LEAN));
  sign->setTurn({-LEAN, 0, 0});
  sign->setScale(scale);
  sign->setPosition(place);
  sign->moveTo(place + glm::vec3(0, more - static_cast<float>(lower), 0),
               {.seconds = 2, .then = [] { AudioController::stopLoop(); }});
}

void GameBoardModel::stopWalk() {
  _walk.release();
  _piece->release();
  _piece->stopMoving();
  // The loop is stopped just when a walk was begun here, so that another sound's loop is left
  // alone.
  if (std::exchange(_walking, false)) AudioController::stopLoop();
}

void GameBoardModel::setPieceLoc(Point at) {
  stopWalk();
  _piece->setPosition(placeOf(at, PATH_HEIGHT));
}

void GameBoardModel::animatePieceLoc(const std::vector<Point>& way) {
  constexpr double PAUSE = 2.5;
  constexpr double TICK = 3;
  if (way.empty()) return;
  setPieceLoc(way.front());
  // No walk and no GAMEPIECE_ANIM_DONE follow for a single point, so a caller must not wait for
  // the event then.
  if (way.size() < 2) return;
  std::vector<glm::vec3> places(way.size());
  std::transform(way.begin(), way.end(), places.begin(), [](Point at) { return placeOf(at, PATH_HEIGHT); });
  // Set before the pause, so that a stop during it counts as one of a walk too.
  _walking = true;
  // Half a second after the piece sets off.
  _walk.after(TICK, [] { AudioController::loopSound("gbTick", 1000); });
  _walk.after(PAUSE, [this, places] {
    const auto steps = static_cast<double>(places.size());
    _piece->walk(places, walkSeconds(places.size()) / steps, [this] { arrive(); });
  });
}

void GameBoardModel::arrive() {
  // The walk is cleared away before the event, so that a listener may begin the next one at once.
  stopWalk();
  GlobalDispatcher::getInstance().dispatchEvent(MasteryEvent::GAMEPIECE_ANIM_DONE);
}

void GameBoardModel::gamePieceStagesDone() {
  constexpr float BEFORE = 100;
  const glm::vec3 eye = _world.eye().position();
  const glm::vec3 way = glm::normalize(_world.target().position() - eye);
  stopWalk();
  // Its foot lower than the middle of the picture.
  _piece->moveTo(eye + way * BEFORE - PLACE - glm::vec3(0, 40, 0), {.seconds = 2, .ease = Ease::QuadInOut});
}

}  // namespace om
