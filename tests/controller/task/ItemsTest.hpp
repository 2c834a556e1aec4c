/*
 * Gives tests of items a stage, a maker of tray values and a record of what dragged values send
 * over the bus. The constructor resets TaskModel and then registers the listeners, after which
 * drops and removals pile up in the order in which they arrive.
 */
#pragma once

#include <string>
#include <vector>

#include "controller/AudioController.hpp"
#include "controller/task/SliderItemController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/TaskModel.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {

// A stage with a drag layer, and what dragged values announce.
class ItemsTest : public PlatformTest, public Owner {
 public:
  ItemsTest() {
    TaskModel::reset();
    _bus.addEventListener(TaskEvent::HIT_TEST, *this, &ItemsTest::onHitTest);
    _bus.addEventListener(TaskEvent::DRAG_REMOVED, *this, &ItemsTest::onDragRemoved);
  }
  ~ItemsTest() override { TaskModel::reset(); }

 protected:
  // An item of another class is stored as null, so the number of drops stays right.
  void onHitTest(const HitTest& drop) { dropped.push_back(std::dynamic_pointer_cast<SliderItemController>(drop.item)); }
  void onDragRemoved(const RemovedValue& removal) { removed.push_back(removal); }

  Ref<SliderItemController> makeValue(const std::string& value, const std::string& type = "numbers") {
    return make<SliderItemController>(value, false, layer, type);
  }
  // What a task does with a drop.
  template <class Item>
  void drop(Item& item, const std::string& value, const std::string& type = "numbers") {
    const auto tile = makeValue(value, type);
    tile->enable(true, false);
    item.setFill(tile);
  }
  static Point centreOf(const Sprite& sprite) { return sprite.boundsOnStage().centre(); }

  AudioController audio;
  // Members are built in this order, so the drag layer joins the stage after the row.
  Ref<Sprite> row = stage.add(make<Sprite>());
  Ref<Sprite> layer = stage.add(make<Sprite>());
  std::vector<Ref<SliderItemController>> dropped;
  std::vector<RemovedValue> removed;

 private:
  GlobalDispatcher& _bus = GlobalDispatcher::getInstance();
};

}  // namespace om
