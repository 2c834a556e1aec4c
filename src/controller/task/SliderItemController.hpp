#pragma once

#include <memory>
#include <string>
#include <vector>

#include "controller/task/TaskCarry.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/types/AbstractTypeItemView.hpp"

namespace om {

// A value that the pupil picks up and drops: from the tray, where it leaves a copy, or out of a blank. A drop raises
// "TaskEvent.HIT_TEST" with it; the task type then adopts it or takes it off its parent.
class SliderItemController : public Sprite {
 public:
  // scale: the smaller size that bars and cards have in the tray. itemType "default": the kind of the present tray.
  SliderItemController(std::string value, bool scale, const Ref<Sprite>& dragsLayer,
                       const std::string& itemType = "default");

  void enable(bool pickable, bool duplicate);
  void activateItem();
  void deactivateItem();  // at half opacity, and not to be picked up
  void onItemDown();      // picks it up, as a press on it does

  [[nodiscard]] const std::string& value() const { return _value; }  // the empty text once it is cleared
  [[nodiscard]] std::vector<std::string> values() const { return {_value}; }
  void setValue(const std::string& value);
  void clearValue();  // the picture stays
  [[nodiscard]] const std::string& itemType() const { return _itemType; }
  [[nodiscard]] const Ref<AbstractTypeItemView>& item() const { return _item; }
  [[nodiscard]] const Ref<Sprite>& card() const { return _item->card(); }

  [[nodiscard]] double width() const override;
  [[nodiscard]] double height() const override;

 protected:
  void onRemovedFromStage() override { _carry.abandon(); }

 private:
  void leaveCopy();
  void leaveSlot();
  void drop();

  std::string _value;
  std::string _itemType;
  bool _scale;
  bool _duplicate = false;
  std::weak_ptr<Sprite> _dragsLayer;  // which may hold this value
  Ref<AbstractTypeItemView> _item;
  Connection _press;
  TaskCarry _carry;
};

}  // namespace om
