#pragma once

#include "platform/display/Sprite.hpp"
#include "platform/scene/World.hpp"

namespace om {

// Shows the world beneath the whole stage while it is on it.
class ThreeDView : public Sprite {
 public:
  explicit ThreeDView(Ref<World> world) : _world(std::move(world)) {}

 protected:
  void onAddedToStage() override;  // raises "MasteryEvent.THREE_D_VIEW_READY"
  void onRemovedFromStage() override;

 private:
  Ref<World> _world;
};

}  // namespace om
