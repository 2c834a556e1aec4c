/*
 * Hangs one object on the pointer until it is put down far enough from where it was picked up, or
 * abandoned. begin() lifts it onto the layer and adds an invisible catcher, one sprite used by all
 * carries; released() chooses between keeping and dropping.
 */
#include "controller/task/Carry.hpp"

#include <cmath>

#include "model/TaskModel.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"

namespace om {

namespace {

constexpr double TIME_OUT = 10;
constexpr double DROP_DISTANCE = 20;

Ref<Sprite> clickCatcher() {
  if (!TaskModel::clickCatcher) {
    constexpr Rect EVERYWHERE{-Stage::WIDTH, -Stage::HEIGHT, 3 * Stage::WIDTH, 3 * Stage::HEIGHT};
    TaskModel::clickCatcher = make<Sprite>();
    TaskModel::clickCatcher->graphics().rect(EVERYWHERE, fill(0xFFFFFF, 0));
  }
  return TaskModel::clickCatcher;
}

Point pointerOn(const Sprite& layer) { return layer.fromStage(Platform::current().stage().pointer()); }

}  // namespace

void Carry::begin(Sprite& object, const Ref<Sprite>& layer, std::function<void(Point)> place,
                  std::function<void()> dropped) {
  _place = std::move(place);
  _dropped = std::move(dropped);
  // Taken in the layer, which becomes the object's parent, so released() can compare it with a
  // point in that parent.
  _pressedAt = pointerOn(*layer);
  layer->add(object.ref());
  _object = &object;
  _place(_pressedAt);
  object.startDrag();
  _glow.start(object);
  TaskModel::sliderObjBeingDragged = true;
  _catcher = layer->add(clickCatcher());
  // Also beside the stage, and while nothing on it can be pressed.
  on(Platform::current().stage(), Pointer::Release, [this] { released(); });
  after(TIME_OUT, [this] { released(); });
}

void Carry::released() {
  const Point at = pointerOn(*_object->parent());
  _place(at);
  const Point way = at - _pressedAt;
  // Each direction counts alone: 15 to the side and 18 down stays in the hand, 21 to the side
  // drops.
  if (std::abs(way.x) <= DROP_DISTANCE && std::abs(way.y) <= DROP_DISTANCE) {
    _object->startDrag();
    return;
  }
  // Called from a copy and last, so that the callback can begin another carry, which sets _dropped
  // anew.
  const auto dropped = _dropped;
  abandon();
  dropped();
}

void Carry::abandon() {
  if (!active()) return;
  release();
  _object->stopDrag();
  _object = nullptr;
  _glow.stop();
  _catcher->leave();
  _catcher = nullptr;
  TaskModel::sliderObjBeingDragged = false;
}

}  // namespace om
