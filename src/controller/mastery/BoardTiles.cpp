/*
 * Keeps the row of board tiles. build() clears the old row and makes a tile and its stand for each
 * state that is not negative, layOut() fixes their places and lets the tiles fly in, and finished
 * boards then get a falling coin. A tile keeps the index of its theme even where others are left
 * out, so a board number means the same in build(), addCoin() and celebrate().
 */
#include "controller/mastery/BoardTiles.hpp"

#include <algorithm>

#include "model/AppModel.hpp"
#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/mastery/Surfaces.hpp"

namespace om {
namespace {

constexpr glm::vec3 SIZE{200, 150, 5};
constexpr glm::vec3 ROUNDING{16, 16, 2.5F};
constexpr float GAP = 30;
constexpr float HEIGHT = 30;
constexpr float AWAY = 300;     // from the middle of the board
constexpr float FLIGHT = 1500;  // how far from the right they come
constexpr float ON_TILE = 19;   // a coin's middle above the tile's
constexpr float COIN_FALL = 1000;
constexpr glm::vec3 STAND{SIZE.x, 67, SIZE.y};  // a box, of which the tile is the lid
constexpr float UNDER_TILE = 2.5F;
constexpr glm::vec3 LYING{90, 0, 0};

// What is not begun or not finished is paler.
Material faceOf(std::string_view theme, int state) {
  constexpr Rect PICTURE{0, 0, 128, 128};
  const auto face = make<Sprite>();
  face->graphics().rect(PICTURE, fill(tones::CREAM));
  // The cream ground shows through: half for a board not begun, a quarter for the present one, not
  // at all for finished ones.
  face->add(make<Picture>(BoardTiles::pictureOf(theme)))->setAlpha(state == 0 ? 0.5 : state == 3 ? 0.75 : 1);
  return {.texture = Texture::later(face, PICTURE, 256, 256)};
}

// What a tile lies on, with its shadow on the ground.
Ref<Node> makeStand(const Ref<Mesh>& mesh) {
  auto stand = make<Node>();
  stand->add(make<Model>(mesh, Material{.colour = tones::SAND_SHADE}));
  // One unit above the bottom of the box, which lies at -33.5 from its middle, so that the shadow
  // does not coincide with it.
  stand->add(softShadow(STAND.x + 60, STAND.z + 60))->setPosition({10, 1 - STAND.y / 2, 10});
  return stand;
}

}  // namespace

std::string BoardTiles::pictureOf(std::string_view theme) {
  const auto& known = AppModel::backgroundChoices;
  const bool listed = std::find(known.begin(), known.end(), theme) != known.end();
  return std::string(listed ? theme : "space") + "Tex";
}

void BoardTiles::build(const std::vector<int>& states) {
  const auto& themes = AppModel::backgroundChoices;
  for (const Tile& tile : _tiles) {
    if (!tile.model) continue;
    tile.model->leave();
    tile.stand->leave();
  }
  _tiles.assign(themes.size(), {});
  const auto mesh = Mesh::box(SIZE, ROUNDING);
  const auto stand = Mesh::box(STAND, {ROUNDING.x, 4, ROUNDING.y});
  // The shorter list sets the end, as a tile needs both a theme and a state.
  for (std::size_t i = 0; i < std::min(themes.size(), states.size()); ++i) {
    if (states[i] < 0) continue;
    _tiles[i].model = _board->add(make<Model>(mesh, faceOf(themes.at(i), states[i])));
    _tiles[i].model->setTurn(LYING);
    _tiles[i].stand = _board->add(makeStand(stand));
  }
  // Has to come before the coins, which take their places from those set here.
  layOut();
  for (std::size_t i = 0; i < std::min(themes.size(), states.size()); ++i) {
    if (states[i] == 1 || states[i] == 2) addCoin(i);
  }
}

void BoardTiles::layOut() {
  const auto shown =
      std::count_if(_tiles.begin(), _tiles.end(), [](const Tile& tile) { return tile.model != nullptr; });
  const float step = SIZE.x + GAP;
  // Centres the row on the tiles that are shown: three of them stand at -230, 0 and 230.
  float x = -step * static_cast<float>(shown - 1) / 2;
  for (Tile& tile : _tiles) {
    if (!tile.model) continue;
    tile.place = {x, HEIGHT, AWAY};
    tile.model->setPosition(tile.place + glm::vec3(FLIGHT, 0, 0));
    tile.model->moveTo(tile.place, {.seconds = 3, .delay = 0.5, .ease = Ease::ExpoOut});
    // The stand is there at once, while its tile is still flying in. Its middle is at 30 - 2.5 -
    // 33.5 = -6, so that its top meets the underside of the tile.
    tile.stand->setPosition(tile.place - glm::vec3(0, UNDER_TILE + STAND.y / 2, 0));
    x += step;
  }
}

void BoardTiles::addCoin(std::size_t board) {
  if (!_coin.texture) _coin = {.texture = pictureTexture("gameBoardDone", {-32, -32, 64, 64})};
  const auto coin = _board->add(make<Model>(Mesh::disc(16, 3), _coin));
  // Reckoned from the final place, since the tile itself is still on its way.
  const glm::vec3 place = _tiles[board].place + glm::vec3(0, ON_TILE, 0);
  coin->setTurn({-90, 0, 0});
  coin->setPosition(place + glm::vec3(0, COIN_FALL, 0));
  coin->moveTo(place,
               {.seconds = 2.5, .delay = 0.2 * static_cast<double>(board), .then = [&node = *coin] { rock(node); }});
}

void BoardTiles::celebrate(std::size_t board) {
  if (board < _tiles.size() && _tiles[board].model) fly(board);
}

Sequence BoardTiles::fly(std::size_t board) {
  constexpr glm::vec3 BEFORE_VIEWER{0, 200, 0};
  // A copy, whose references keep the model usable across the waits even if build() replaces the
  // row meanwhile.
  const Tile tile = _tiles[board];
  tile.model->stopMoving();
  tile.model->setTurn({0, 0, 0});
  tile.model->setPosition({0, BEFORE_VIEWER.y, _world.eye().position().z + 300});
  co_await 0.2;
  tile.model->moveTo(BEFORE_VIEWER, {.seconds = 2});
  co_await 2;
  tile.model->turnTo({360, 0, 0}, {.seconds = 1});
  // The turn takes one second; the rest is a pause of half a second before the tile goes back.
  co_await 1.5;
  tile.model->turnTo(LYING, {.seconds = 1});
  tile.model->moveTo(tile.place, {.seconds = 1});
}

}  // namespace om
