/*
 * Builds and moves the tray of values from which a pupil drags. UPDATE_SLIDER empties it and fills
 * it anew from TaskModel; other events raise, lower, lock or unshuffle it. Arrows, swipes and tabs
 * all move the same row between leftLimit() and rightLimit(), and arrows and swipes report the
 * place with SET_TAB_SLIDER. The row holds its items as one flat list, which units() cuts into
 * groups by the number of item types, so items must be added unit by unit.
 */
#include "controller/task/SliderController.hpp"

#include <algorithm>
#include <cmath>

#include "controller/task/SliderItemController.hpp"
#include "event/AppEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/GeneralUtil.hpp"
#include "view/task/SliderView.hpp"

namespace om {

namespace {

// The window through which the row is seen, in the holder.
constexpr double WINDOW_X = 50;
constexpr double WINDOW_Y = -28;
constexpr double WINDOW_WIDTH = 924;
constexpr double WINDOW_END = WINDOW_X + WINDOW_WIDTH;
constexpr double ARROW_LIFT = 14;
constexpr double NUMBER_UNDER_CARD = 10;
constexpr double NUMBER_UNDER_BAR = 10;
constexpr double ARROW_STEP = 20;
constexpr double ARROW_SLOWS_AT = 100;

}  // namespace

SliderController::SliderController(Ref<SliderView> view) : _view(std::move(view)), _layout("none", {}) {
  using Self = SliderController;
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &Self::onChangeView);
  _dispatcher.addEventListener(TaskEvent::UPDATE_SLIDER, *this, &Self::onUpdate);
  _dispatcher.addEventListener(TaskEvent::ACTIVE_SLIDER, *this, &Self::onActive);
  _dispatcher.addEventListener(TaskEvent::INACTIVE_SLIDER, *this, &Self::onInactive);
  _dispatcher.addEventListener(TaskEvent::UNSHUFFLE_SLIDER, *this, &Self::onUnshuffle);
  _dispatcher.addEventListener(TaskEvent::DEACTIVATE_SLIDER_ITEMS, *this, &Self::onDeactivateItems);
  _dispatcher.addEventListener(TaskEvent::ACTIVATE_SLIDER_ITEMS, *this, &Self::onActivateItems);
  _dispatcher.addEventListener(TaskEvent::SET_DRAG_LAYER, *this, &Self::onSetDragLayer);
  _dispatcher.addEventListener(TaskEvent::TAB_SLIDER, *this, &Self::onTab);

  on(*_view->btn(), Pointer::Press, [this] { onHandle(); });
  on(Platform::current().stage(), Pointer::Swipe, [this](const PointerEvent& event) { onSwipe(event); });
  _view->sliderScrollBack()->setTakesPointer(false);  // but its tabs do
  wireArrow(_view->leftArrow(), 1);
  wireArrow(_view->rightArrow(), -1);
}

void SliderController::onChangeView(const std::string& view) {
  _view->btn()->setButton(view != "taskView");
  // A deactivation still waiting for a tray is dropped, or it would lock the items of the next
  // one.
  _deactivation.end();
  empty();
}

void SliderController::empty() {
  // The members become null as the old parts leave; the other methods test _row before they touch
  // the row.
  for (Ref<Sprite>* const part : {&_back, &_row}) {
    if (const auto old = std::exchange(*part, nullptr)) old->leave();
  }
  _view->sliderScrollBack()->setVisible(false);
  _view->leftArrow()->setY(0);
  _view->rightArrow()->setY(0);
  // A raise still under way would move the holder again after it is set to 0.
  _view->holder()->stopTweens();
  _view->holder()->setY(0);
  _raised = false;
}

void SliderController::onUpdate() {
  _view->setVisible(TaskModel::sliderType != "none");
  if (!_view->visible()) return;
  _view->btn()->setButton(true);
  takePointer(true);
  empty();
  const auto& holder = _view->holder();
  _layout = TrayLayout(TaskModel::sliderType, TaskModel::sliderContents);
  _back = holder->addAt(make<Picture>(_layout.picture), 0);
  _back->setScaleY(_layout.pictureScaleY);
  addRow();

  // Measured before the window is set on the row. Content that begins at -20 and is 200 high, with
  // a lift of 30, gives a raised position of -200 + 20 + 30 = -150.
  const Rect content = holder->bounds();
  const double sunk = std::max(_layout.lift, 0.0);
  _raisedY = -content.height - content.y + sunk;
  const double height = _back->height();
  _row->setWindow(Rect{WINDOW_X, WINDOW_Y, WINDOW_WIDTH, height});
  for (const auto& arrow : {_view->leftArrow(), _view->rightArrow()}) {
    arrow->setY((height - arrow->height()) / 2 - ARROW_LIFT);
  }
  // All of the wood is seen, down to its lower rim.
  _back->setScaleY(_back->scaleY() * (1 - sunk / _back->bounds().bottom()));
  setScrolling(rowWidth() > WINDOW_WIDTH);
}

void SliderController::addRow() {
  _row = _view->holder()->addAt(make<Sprite>(), 1);
  std::vector<SliderTabsController::Tab> tabs;
  double x = 0;
  constexpr int BEYOND_CARDS = 10000;
  const auto& types = _layout.itemTypes;
  const bool cards = std::find(types.begin(), types.end(), "cards") != types.end();
  for (const auto& value : TaskModel::sliderContents) {
    if (cards && toInt(value) >= BEYOND_CARDS) continue;
    const std::string label = placeLabel(value);
    const auto known = [&](const auto& tab) { return tab.label == label; };
    // The tray stops there: on whole pixels nothing in it is drawn anew.
    if (!label.empty() && std::none_of(tabs.begin(), tabs.end(), known)) tabs.push_back({label, std::round(x)});
    // Units of 60 and 40 with a spacing of 10 start at 0 and 70, and the next one at 120.
    x += addValue(value, x) + _layout.spacing;
  }
  // The tiles are aligned before placeRow(), which measures the row's height.
  alignTiles();
  if (TaskModel::randomSlider == 1) shuffle();
  placeRow();
  addTabs(std::move(tabs));
}

// A card or bar with its number tile: the narrower one is centred on the wider, whose width is returned.
double SliderController::addValue(const std::string& value, double x) {
  std::vector<Ref<SliderItemController>> unit;
  double width = 0;
  for (const auto& type : _layout.itemTypes) {
    const auto item = _row->add(make<SliderItemController>(value, true, _dragLayer, type));
    item->enable(TaskModel::sliderState, true);
    if (!unit.empty()) {
      const auto& above = unit.front();
      const bool underBar = above->itemType() == "bars";
      // Scaled before the width is read below, as the unit's width and the centring depend on it.
      if (underBar) item->setScale(0.5);
      item->setY(underBar ? above->card()->boundsIn(*above).bottom() + NUMBER_UNDER_BAR
                          : above->height() + NUMBER_UNDER_CARD);
    }
    unit.push_back(item);
    width = std::max(width, item->width());
  }
  // Under a bar of 100 a tile of 40 starts 30 further right than the bar.
  for (const auto& item : unit) item->setX(x + (width - item->width()) / 2);
  return width;
}

// The numbers under cards and bars stand on one line, though some of those reach lower than others.
void SliderController::alignTiles() {
  double y = 0;
  // Tiles at 120 and 135 both end up at 135. An item that stands alone is left where it is.
  for (const auto& unit : units()) y = std::max(y, unit.back()->y());
  for (const auto& unit : units()) {
    if (unit.size() > 1) unit.back()->setY(y);
  }
}

void SliderController::placeRow() {
  const Rect content = _view->holder()->bounds();
  const Rect row = _row->ownBounds();
  // The row's own y is taken off because its content needn't begin at 0. In content from 0 to 200,
  // a row 120 high that begins at -10 gets 40 + 10 = 50, before lift and shift are added.
  _row->setY(roundHalfUp((content.height + content.y - row.height) / 2) - row.y + _layout.lift + _layout.rowShift);
}

void SliderController::addTabs(std::vector<SliderTabsController::Tab> tabs) {
  if (const auto old = std::exchange(_tabs, nullptr)) old->leave();
  // The old tabs are gone by now, so a row with one or two places shows none.
  if (tabs.size() <= 2) return;
  const auto& track = _view->sliderScrollBack();
  const Rect bounds = track->ownBounds();
  _tabs = track->add(make<SliderTabsController>(std::move(tabs)));
  _tabs->setPosition(bounds.width - _tabs->width(), bounds.height);
}

std::vector<Ref<SliderItemController>> SliderController::items() const {
  std::vector<Ref<SliderItemController>> found;
  if (!_row) return found;
  for (const auto& child : _row->children()) {
    if (const auto item = std::dynamic_pointer_cast<SliderItemController>(child)) found.push_back(item);
  }
  return found;
}

std::vector<SliderController::Unit> SliderController::units() const {
  std::vector<Unit> grouped;
  const auto all = items();
  for (std::size_t i = 0; i < all.size(); ++i) {
    // With two item types, items 0 and 1 make the first unit, 2 and 3 the second. This counts on
    // the order in which addValue() adds them.
    if (i % _layout.itemTypes.size() == 0) grouped.emplace_back();
    grouped.back().push_back(all[i]);
  }
  return grouped;
}

namespace {

Rect boundsOf(const std::vector<Ref<SliderItemController>>& unit) {
  double left = 0;
  double right = 0;
  for (const auto& item : unit) {
    const double x = item->x();
    const double end = x + item->width();
    // The first item sets both edges; otherwise the 0 they start with would count as an edge.
    left = item == unit.front() ? x : std::min(left, x);
    right = item == unit.front() ? end : std::max(right, end);
  }
  return {left, 0, right - left, 0};
}

}  // namespace

void SliderController::shuffle() {
  const auto all = units();
  double x = 0;
  for (const int which : GeneralUtil::getRandomList(static_cast<int>(all.size()))) {
    const auto& unit = all[static_cast<std::size_t>(which)];
    const Rect bounds = boundsOf(unit);
    // The whole unit moves by the same amount, so a tile keeps its place under its card: from 70
    // and 80 they go to 0 and 10 when the unit comes first.
    for (const auto& item : unit) item->setX(item->x() + x - bounds.x);
    x += bounds.width + _layout.spacing;
  }
}

void SliderController::onUnshuffle() {
  // shuffle() changes only x and not the order of the children, so laying the units out in that
  // order brings back the original row.
  double x = 0;
  for (const auto& unit : units()) {
    const Rect bounds = boundsOf(unit);
    for (const auto& item : unit) tween(*item, 2).x(item->x() + x - bounds.x).ease(Ease::QuintOut);
    x += bounds.width + _layout.spacing;
  }
  // addRow() shuffles only on 1, so the next tray stays in order unless this is set again.
  TaskModel::randomSlider = 0;
}

double SliderController::rowWidth() const { return _row ? _row->ownBounds().width : 0; }
double SliderController::leftLimit() const { return WINDOW_X + _layout.spacing; }
// Here the row's end shows, with the spacing after it. A row of 1500 with a spacing of 10 may go
// from 60 at the left limit to 974 - 1500 - 10 = -536.
double SliderController::rightLimit() const { return WINDOW_END - rowWidth() - _layout.spacing; }

void SliderController::setScrolling(bool scrolls) {
  _scrolls = scrolls;
  // The row starts at its left limit, so only the right arrow has somewhere to go. A row that fits
  // is centred on the stage and gets no arrows.
  _view->leftArrow()->setState(ArrowView::State::Disabled);
  _view->rightArrow()->setState(scrolls ? ArrowView::State::Enabled : ArrowView::State::Disabled);
  _view->leftArrow()->setVisible(scrolls);
  _view->rightArrow()->setVisible(scrolls);
  _view->sliderScrollBack()->setVisible(scrolls);
  _row->setX(scrolls ? leftLimit() : roundHalfUp((Stage::WIDTH - rowWidth()) / 2));
}

void SliderController::takePointer(bool take) {
  _view->holder()->setTakesPointer(take);
  _view->holder()->setChildrenTakePointer(take);
}

void SliderController::raise(bool up) {
  _raised = up;
  tween(*_view->holder(), 0.3).y(up ? _raisedY : 0);
  _view->sliderScrollBack()->setVisible(up && _scrolls);  // its tabs stand above the edge, and would still be seen
}

// Lowers only what it has raised itself, over a complete answer: an incomplete one needs the tray.
void SliderController::onHandle() {
  // Read before the event goes out, and _raisedByHandle is set after it, because the event may
  // lead back to onActive(), which changes both.
  const bool raised = _raised;
  _dispatcher.dispatchEvent(TaskEvent::SHOW_SLIDER, {!(raised && _raisedByHandle), true});
  _raisedByHandle = !raised;
}

void SliderController::onActive(bool active) {
  _raisedByHandle = false;
  takePointer(true);
  raise(active);
}

void SliderController::onInactive() {
  // A lowered tray takes no pointer, nor do its children, until onActive() or onUpdate() gives it
  // back.
  takePointer(false);
  raise(false);
}

// The tray may be asked before it is built.
void SliderController::onDeactivateItems(const std::vector<std::string>& but) {
  if (!_row) {
    // Only the latest request waits; it asks again every half second until there is a row.
    _deactivation.end();
    _deactivation = after(0.5, [this, but] { onDeactivateItems(but); });
    return;
  }
  const auto all = items();
  for (const auto& item : all) item->deactivateItem();
  // Only the first item with a listed value is activated again; a further one with the same value
  // stays locked.
  const auto listed = std::find_if(all.begin(), all.end(), [&](const auto& item) {
    return std::find(but.begin(), but.end(), item->value()) != but.end();
  });
  if (listed != all.end()) (*listed)->activateItem();
}

void SliderController::onActivateItems() {
  for (const auto& item : items()) item->activateItem();
}

void SliderController::wireArrow(const Ref<ArrowView>& arrow, int direction) {
  on(*arrow, Pointer::RollOver, [this, direction] {
    // The scrolling that may still run is ended first, so that one arrow at a time moves the row.
    _arrowScrolling.end();
    _arrowScrolling = eachFrame([this, direction] { scrollByArrow(direction); });
  });
  on(*arrow, Pointer::RollOut, [this] {
    _arrowScrolling.end();
    tellTabs();
  });
}

// direction 1 moves the row to the right, -1 to the left.
void SliderController::scrollByArrow(int direction) {
  if (!_row) return _arrowScrolling.end();
  const auto& hovered = direction > 0 ? _view->leftArrow() : _view->rightArrow();
  const auto& other = direction > 0 ? _view->rightArrow() : _view->leftArrow();
  // The row is about to leave the other end, so the other arrow has somewhere to go again.
  other->setState(ArrowView::State::Enabled);
  const double limit = direction > 0 ? leftLimit() : rightLimit();
  // Multiplied by the direction, what is left is positive both ways: from -40 to the limit 60 it
  // is 100, from -500 to the limit -536 it is 36.
  const double distance = cut((limit - _row->x()) * direction);
  if (distance > 0) {
    // From 100 on, each frame moves the row by 20. Nearer to the limit it is a fifth of what is
    // left, so 50 gives 10 and the row slows down.
    const double step = distance < ARROW_SLOWS_AT ? cut(distance * ARROW_STEP / ARROW_SLOWS_AT) : ARROW_STEP;
    _row->setX(_row->x() + direction * step);
  }
  if (_row->x() == limit) hovered->setState(ArrowView::State::Disabled);
  tellTabs();
}

void SliderController::onSwipe(const PointerEvent& event) {
  // A swipe is heard on the whole stage, so one that is really the dragging of a value must not
  // move the row as well.
  if (!_row || !_scrolls || TaskModel::sliderObjBeingDragged || event.direction.x == 0) return;
  const double way = WINDOW_WIDTH - _layout.swipeOverlap;
  // A swipe goes on by a window's width less the overlap, but not past a limit. With an overlap of
  // 24 and a right limit of -536, a swipe to the left from 60 aims at -840 and stops at -536.
  const double target =
      event.direction.x > 0 ? std::min(_row->x() + way, leftLimit()) : std::max(_row->x() - way, rightLimit());
  tween(*_row, 1.5).x(target).ease(Ease::QuintOut).then([this] {
    markEnds();
    tellTabs();
  });
  tellTabs();
}

void SliderController::markEnds() {
  if (!_row) return;
  const auto state = [](bool end) { return end ? ArrowView::State::Disabled : ArrowView::State::Enabled; };
  _view->leftArrow()->setState(state(_row->x() == WINDOW_X));
  _view->rightArrow()->setState(state(_row->x() == WINDOW_END - rowWidth()));
}

void SliderController::onTab(double x) {
  if (!_row) return;
  // x is a place in the row that is to come to the left end of the window. With limits of 60 and
  // -536, a tab at 300 moves the row to -240, while one at 900 is held at -536.
  tween(*_row, 0.5).x(std::max(leftLimit() - x, rightLimit()));
  markEnds();
}

void SliderController::tellTabs() {
  if (!_row) return;
  // Tells which place of the row is in the middle of the window, moved on by the spacing. With a
  // spacing of 10 and the row at 60 that is 50 + 462 + 10 - 60 = 462.
  _dispatcher.dispatchEvent(TaskEvent::SET_TAB_SLIDER, WINDOW_X + WINDOW_WIDTH / 2 + _layout.spacing - _row->x());
}

}  // namespace om
