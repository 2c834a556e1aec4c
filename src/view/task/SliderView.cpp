/*
 * Builds the tray inside one holder, so that moving the holder carries all the parts while the
 * view itself stays on the stage's bottom edge. On arrival it also sets the item width that is
 * shared through the model.
 */
#include "view/task/SliderView.hpp"

#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/task/ArrowView.hpp"

namespace om {

namespace {

constexpr double PULL_WIDTH = 96;
constexpr double PULL_HEIGHT = 28;
constexpr double USUAL_HEIGHT = 170;
constexpr int PLACES = 11;  // tray values side by side, by which task layouts reckon

}  // namespace

SliderView::SliderView()
    : _holder(add(make<Sprite>())),
      _btn(_holder->add(make<Sprite>())),
      _leftArrow(_holder->add(make<ArrowView>("Left"))),
      _rightArrow(_holder->add(make<ArrowView>("Right"))),
      _sliderScrollBack(_holder->add(make<Picture>("SliderScrollBack"))) {
  _btn->setName("trayPull");
  // Nothing is seen of this rectangle; it gives the empty sprite an area to press.
  _btn->graphics().rect({0, 0, PULL_WIDTH, PULL_HEIGHT}, fill(0, 0));
  // Ends exactly at the holder's top, so it is what remains above the edge when the tray is
  // lowered.
  _btn->setPosition(roundHalfUp((Stage::WIDTH - PULL_WIDTH) / 2), -PULL_HEIGHT);
  _btn->setButton(true);
  _leftArrow->setPosition(10, roundHalfUp((USUAL_HEIGHT - _leftArrow->height()) / 2));
  _rightArrow->setPosition(roundHalfUp(Stage::WIDTH - _rightArrow->width()) - 4,
                           roundHalfUp((USUAL_HEIGHT - _rightArrow->height()) / 2));
  _sliderScrollBack->setPosition(20, -6);
}

void SliderView::onAddedToStage() {
  setY(Stage::HEIGHT);
  AppModel::sliderItemWidth = Stage::WIDTH / PLACES;
}

}  // namespace om
