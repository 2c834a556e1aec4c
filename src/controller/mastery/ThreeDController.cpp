/*
 * Sets up the scene in which board and grid stand, and moves the eye and the target, the two
 * points that make up the camera. Within a move both travel with the same time and easing;
 * setCameraLoc() and transitionUp() return that time. When the world refuses, mastery rounds are
 * switched off for the session. The grid is made in either case, the board only outside the
 * demonstration.
 */
#include "controller/mastery/ThreeDController.hpp"

#include "event/AppEvent.hpp"
#include "event/MasteryEvent.hpp"
#include "model/AppModel.hpp"
#include "model/UserModel.hpp"
#include "view/mastery/Landscape.hpp"

namespace om {
namespace {

constexpr glm::vec3 BOARD = GameBoardModel::PLACE;
constexpr glm::vec3 GRID = MasteryGrid::PLACE;
constexpr float BOARD_HALF = GameBoardModel::DEPTH / 2;

}  // namespace

ThreeDController::ThreeDController(bool isDemo)
    : _world(make<World>()), _view(make<ThreeDView>(_world)), _grid(std::make_unique<MasteryGrid>(*_world)) {
  // The world is shared and may outlive this controller. The captured life tells whether `this`
  // can still be used.
  _world->refused = [this, life = life()] {
    if (!life.expired()) after(0, [this] { onRefused(); });
  };
  const auto around = _world->root().add(make<Landscape>());
  _world->eye().setPosition({0, -100, 0});
  _world->target().setPosition(BOARD);
  if (isDemo) {
    around->show(AppModel::background);
    return;
  }
  _board = std::make_unique<GameBoardModel>(*_world, around);
  // The board's fireworks are drawn by the grid, which is made before it.
  _board->fireworks = [this](const glm::vec3& at) { _grid->burst(at, true); };
  _dispatcher.addEventListener(MasteryEvent::CELEBRATE, *_board, &GameBoardModel::celebrateMasteryLevelDone);
  _world->eye().setPosition(BOARD + glm::vec3(0, 200, -BOARD_HALF - 500));
}

ThreeDController::~ThreeDController() { _view->leave(); }

// Questions that can't be seen must not be scored.
void ThreeDController::onRefused() {
  // exchange() hands back the old value: the first refusal sets the flag and shows the message,
  // later ones stop here. The flag isn't part of this object, so it also holds for the next
  // controller.
  if (std::exchange(UserModel::forceDisableMasteryRound, true)) return;
  _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR,
                            {.text = "An error has been detected. Mastery Rounds will be disabled for this session."});
}

void ThreeDController::pauseRendering() { _world->pause(true); }
void ThreeDController::resumeRendering() { _world->pause(false); }

CameraLoc ThreeDController::getCameraLoc() const { return {_world->eye().position(), _world->target().position()}; }

double ThreeDController::setCameraLoc(const CameraLoc& loc) {
  constexpr double SECONDS = 5;
  _world->eye().moveTo(loc.camera, {.seconds = SECONDS});
  _world->target().moveTo(loc.target, {.seconds = SECONDS});
  return SECONDS;
}

CameraLoc ThreeDController::getFinalCameraLoc() const {
  return {BOARD + glm::vec3(0, 250, -BOARD_HALF - 200), BOARD + glm::vec3(0, 0, BOARD_HALF)};
}

double ThreeDController::transitionUp() {
  constexpr double SECONDS = 4;
  // The eye backs off by half the grid's depth and 600 more, so a deeper grid is seen from further
  // away: a depth of 400 gives 800.
  const glm::vec3 camera = GRID + glm::vec3(0, 300, -_grid->depth() / 2 - 600);
  _world->eye().moveTo(camera, {.seconds = SECONDS, .ease = Ease::ExpoInOut});
  _world->target().moveTo(GRID, {.seconds = SECONDS, .ease = Ease::ExpoInOut});
  if (_board) _board->moveMasteryTiles(true);
  return SECONDS;
}

void ThreeDController::transitionMRdone() { transitionUp(); }

void ThreeDController::activate() { _grid->activate(true); }

void ThreeDController::stopMastery() {
  _grid->activate(false);
  _grid->stopTweens();
}

void ThreeDController::resetGrid() { _grid->clear(); }

}  // namespace om
