#pragma once

#include <string>
#include <vector>

#include "controller/task/SliderTabsController.hpp"
#include "controller/task/TrayLayout.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/ArrowView.hpp"

namespace om {

class SliderItemController;
class SliderView;

// Runs the tray: builds its values anew for each task, raises and lowers it, and scrolls a long one by its arrows, by
// swipes and by its tabs. It is driven by events alone.
class SliderController : public Owner {
 public:
  explicit SliderController(Ref<SliderView> view);

 private:
  void onChangeView(const std::string& view);
  void onUpdate();
  void onHandle();
  void onActive(bool active);
  void onInactive();
  void onUnshuffle();
  void onDeactivateItems(const std::vector<std::string>& but);
  void onActivateItems();
  void onSetDragLayer(const Ref<Sprite>& layer) { _dragLayer = layer; }
  void onTab(double x);
  void onSwipe(const PointerEvent& event);

  void empty();
  void addRow();
  double addValue(const std::string& value, double x);
  void addTabs(std::vector<SliderTabsController::Tab> tabs);
  void shuffle();
  void alignTiles();
  void placeRow();
  void setScrolling(bool scrolls);
  void takePointer(bool take);
  void raise(bool up);
  void wireArrow(const Ref<ArrowView>& arrow, int direction);
  void scrollByArrow(int direction);
  void markEnds();
  void tellTabs();

  // The items of one value stand together. The row's order of children is that of the tray's contents.
  using Unit = std::vector<Ref<SliderItemController>>;
  [[nodiscard]] std::vector<Ref<SliderItemController>> items() const;
  [[nodiscard]] std::vector<Unit> units() const;
  [[nodiscard]] double rowWidth() const;
  [[nodiscard]] double leftLimit() const;
  [[nodiscard]] double rightLimit() const;

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<SliderView> _view;
  Ref<Sprite> _dragLayer;
  TrayLayout _layout;
  Ref<Sprite> _back;
  Ref<Sprite> _row;
  Ref<Sprite> _tabs;
  double _raisedY = 0;
  bool _raised = false;
  bool _raisedByHandle = false;
  bool _scrolls = false;
  Connection _arrowScrolling;
  Connection _deactivation;  // asked for before there was a tray
};

}  // namespace om
