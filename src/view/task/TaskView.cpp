/*
 * Creates its buttons and the tray on first arrival on the stage, not in the constructor, so the
 * getters give nullptr and the button methods can't be used before that. The ready event goes out
 * last, when all parts exist.
 */
#include "view/task/TaskView.hpp"

#include <algorithm>

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/task/SliderView.hpp"

namespace om {

namespace {

constexpr double CHECK_Y = Stage::HEIGHT - 220;
constexpr double SIDE_BUTTON_X = 50;
constexpr double SIDE_BUTTON_Y = 105;

}  // namespace

TaskView::TaskView() { setVisible(false); }

void TaskView::onAddedToStage() {
  // A second arrival keeps the parts, their places and their listeners.
  if (_checkBtn) return;
  const auto button = [this](const char* picture, double x, double y) {
    auto made = add(make<Picture>(picture));
    made->setPosition(x, y);
    made->setButton(true);
    return made;
  };
  _checkBtn = button("CheckBtn", roundHalfUp(Stage::WIDTH / 2), CHECK_Y);
  _hintBtn = button("HintBtn", Stage::WIDTH - SIDE_BUTTON_X, SIDE_BUTTON_Y);
  _helpBtn = button("HelpBtn", SIDE_BUTTON_X, SIDE_BUTTON_Y);
  _sliderView = add(make<SliderView>());
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::TASK_VIEW_READY, ref<TaskView>());
}

// Calls add up: two of 110 lower it by 220, until the reset.
void TaskView::moveCheckButtonDown(double deltaY) { _checkBtn->setY(_checkBtn->y() + deltaY); }
void TaskView::resetCheckButtonY() { _checkBtn->setY(CHECK_Y); }

void TaskView::moveButtonsToTop() {
  for (const auto& button : {_checkBtn, _hintBtn, _helpBtn}) button->toFront();
}

void TaskView::switchHintBtn(int hintsLeft) {
  // The new button is another object, so whoever listened to the old one must attach again.
  _hintBtn->leave();
  // Counts from 1 to 3 have their own picture; 0, 4 or a negative number gets the plain one.
  const bool shown = hintsLeft >= 1 && hintsLeft <= 3;
  _hintBtn = add(make<Picture>(shown ? "HintBtn_" + std::to_string(hintsLeft) : "HintBtn"));
  _hintBtn->setPosition(Stage::WIDTH - SIDE_BUTTON_X, SIDE_BUTTON_Y);
  _hintBtn->setButton(true);
}

}  // namespace om
