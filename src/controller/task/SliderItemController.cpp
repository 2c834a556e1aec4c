/*
 * Holds one value as a picture that can be carried with the pointer. A press starts the carry;
 * before that the item either leaves a copy in its old parent or empties the blank it stood in, as
 * the last call to enable decided. The drop only announces itself by HIT_TEST, and whoever listens
 * settles where the item goes. The drag layer must still exist when the press comes, since the
 * item holds it weakly.
 */
#include "controller/task/SliderItemController.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "controller/AudioController.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/dotCards/DotView.hpp"
#include "view/task/types/numberBars/BarView.hpp"

namespace om {

namespace {

Ref<AbstractTypeItemView> makeItemView(const std::string& value, const std::string& itemType, bool scale) {
  if (itemType == "bars") {
    // A sign among bars keeps its full size even when the smaller one is asked for.
    return make<numberBars::BarView>(StringUtil::separate(value), scale && !StringUtil::isSign(value));
  }
  if (itemType == "cards") return make<DotView>(value, DotOptions{.scale = scale});
  return make<NumberView>(value);
}

}  // namespace

SliderItemController::SliderItemController(std::string value, bool scale, const Ref<Sprite>& dragsLayer,
                                           const std::string& itemType)
    : _value(std::move(value)),
      _itemType(itemType == "default" ? TaskModel::sliderType : itemType),
      _scale(scale),
      _dragsLayer(dragsLayer),
      _item(add(makeItemView(_value, _itemType, _scale))) {
  // A bar stands on the origin.
  if (_itemType == "bars") _item->setY(-roundHalfUp(std::min(_item->height(), Constants::BAR_MAX_HEIGHT)));
  // The press has to reach the item itself, for that is where enable listens.
  setChildrenTakePointer(false);
}

void SliderItemController::enable(bool pickable, bool duplicate) {
  _duplicate = duplicate;
  // The old connection ends first, so repeated calls never stack up handlers and an item that is
  // not pickable has none.
  _press.end();
  setHandCursor(pickable);
  if (pickable) _press = on(*this, Pointer::Press, [this] { onItemDown(); });
}

void SliderItemController::activateItem() {
  _item->setAlpha(1);
  enable(true, true);
}

void SliderItemController::deactivateItem() {
  _item->setAlpha(0.5);
  enable(false, false);
}

void SliderItemController::setValue(const std::string& value) {
  _value = value;
  _item->update(StringUtil::separate(value));
}

void SliderItemController::clearValue() { _value.clear(); }

double SliderItemController::width() const { return _itemType == "bars" ? _item->width() * scaleX() : Sprite::width(); }

double SliderItemController::height() const {
  return _itemType == "bars" ? _item->height() * scaleY() : Sprite::height();
}

void SliderItemController::onItemDown() {
  const auto layer = _dragsLayer.lock();
  // A second press during a carry would leave another copy behind.
  if (!layer || _carry.active()) return;
  const auto self = ref();  // the slot may be the last to hold it
  AudioController::stop();
  AudioController::play({{.file = "pickUp"}});  // in the queue: who waited for the stopped narration is told at its end
  if (_duplicate) {
    leaveCopy();
  } else {
    leaveSlot();
  }
  // Puts the middle of the item under the pointer. With the pointer at y 100 and a height of 40, a
  // bar is set to y 120, since its origin is its foot, and other kinds to y 80.
  const auto centre = [this](Point pointer) {
    const double above = _itemType == "bars" ? -height() / 2 : height() / 2;
    setPosition(pointer.x - width() / 2, pointer.y - above);
  };
  _item->setDraggingY(true);
  _carry.begin(*this, layer, centre, [this] { drop(); });
}

void SliderItemController::drop() {
  _item->setDraggingY(false);
  removeFilters();
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::HIT_TEST, {.item = ref()});
}

// In the tray its copy takes its place, at the tray's size.
void SliderItemController::leaveCopy() {
  // Only the card in the hand grows; the copy is built with the old _scale and so keeps the tray's
  // size.
  if (_itemType == "cards") _item->resetToNormalScale();
  if (!parent()) return;
  const auto copy = make<SliderItemController>(_value, _scale, _dragsLayer.lock(), _itemType);
  copy->setScaleX(scaleX());
  copy->setScaleY(scaleY());
  copy->setPosition(position());
  copy->enable(true, true);
  // Taking the item's own index keeps the order of the row's children, which is the order of the
  // tray's contents.
  parent()->addAt(copy, parent()->indexOf(*this));
}

void SliderItemController::leaveSlot() {
  auto* const slot = dynamic_cast<TypeItemController*>(parent());
  if (!slot) return;
  // Listeners are told before the blank is emptied, while the item is still its fill.
  GlobalDispatcher::getInstance().dispatchEvent(
      TaskEvent::DRAG_REMOVED, {.fill = slot->ref<TypeItemController>(), .sliderItem = ref<SliderItemController>()});
  slot->setFill(nullptr);
}

}  // namespace om
