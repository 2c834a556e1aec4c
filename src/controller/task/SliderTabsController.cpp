/*
 * Lays out a row of tabs and keeps one chosen: by a release on it, which also sends the tab's x as
 * TAB_SLIDER, or by SET_TAB_SLIDER, whose position is matched to a tab.
 */
#include "controller/task/SliderTabsController.hpp"

#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "view/task/SliderTabView.hpp"

namespace om {

SliderTabsController::SliderTabsController(std::vector<Tab> tabs) : _tabs(std::move(tabs)) {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(TaskEvent::SET_TAB_SLIDER, *this, &SliderTabsController::follow);
  for (std::size_t i = 0; i < _tabs.size(); ++i) {
    const auto view = add(make<SliderTabView>(_tabs[i].label));
    view->setButton(true);
    on(*view, Pointer::Release, [this, i, &dispatcher] {
      select(i);
      dispatcher.dispatchEvent(TaskEvent::TAB_SLIDER, _tabs[i].x);
    });
    _views.push_back(view);
  }
  select(0);
}

// The last tab that starts left of the middle wins, so tabs must come in rising x. With tabs at 0,
// 300 and 700, a middle of 450 chooses the second; if none lies to the left, it is the first.
void SliderTabsController::follow(double middle) {
  std::size_t chosen = 0;
  for (std::size_t i = 0; i < _tabs.size(); ++i) {
    if (_tabs[i].x < middle) chosen = i;
  }
  select(chosen);
}

void SliderTabsController::select(std::size_t chosen) {
  double x = 0;
  for (std::size_t i = 0; i < _views.size(); ++i) {
    const auto& view = _views[i];
    view->choose(i == chosen);
    view->setX(x);
    x += view->width();
  }
}

}  // namespace om
