#pragma once

#include <glm/vec3.hpp>
#include <memory>

#include "controller/mastery/GameBoardModel.hpp"
#include "controller/mastery/MasteryGrid.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/scene/World.hpp"
#include "view/mastery/ThreeDView.hpp"

namespace om {

// Where the picture is taken from, and what is in its middle.
struct CameraLoc {
  glm::vec3 camera;
  glm::vec3 target;
};

// The one place in space: a room in which the game board stands below and the boxes of a mastery round above. Whoever
// shows the board or plays a round makes it, adds its view to the screen, and lets both go with the screen. It moves on
// time whether this machine can draw it or not, so that a pupil always gets on.
//
// Operations that move something return the seconds it takes.
class ThreeDController : public Owner {
 public:
  explicit ThreeDController(bool isDemo = false);  // the demonstration has no board
  ~ThreeDController() override;

  [[nodiscard]] const Ref<ThreeDView>& view() const { return _view; }
  [[nodiscard]] GameBoardModel& board() { return *_board; }  // not in the demonstration
  [[nodiscard]] MasteryGrid& grid() { return *_grid; }

  void pauseRendering();  // black: another screen covers it, or the grid is being changed
  void resumeRendering();

  [[nodiscard]] CameraLoc getCameraLoc() const;
  double setCameraLoc(const CameraLoc& loc);
  [[nodiscard]] CameraLoc getFinalCameraLoc() const;  // from which the board is looked at
  double transitionUp();                              // to the grid, which must be built
  void transitionMRdone();                            // the same, at a round's end

  void activate();     // a round begins
  void stopMastery();  // it is over: nothing of it moves any more
  void resetGrid();    // takes the grid away; room and board stay

 private:
  void onRefused();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<World> _world;
  Ref<ThreeDView> _view;
  std::unique_ptr<GameBoardModel> _board;
  std::unique_ptr<MasteryGrid> _grid;
};

}  // namespace om
