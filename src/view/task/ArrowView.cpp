/*
 * Lays three pictures on one another and shows the one that fits the state. None has no picture,
 * so a new arrow is blank until its state is set.
 */
#include "view/task/ArrowView.hpp"

#include "platform/pictures/Picture.hpp"

namespace om {

ArrowView::ArrowView(const std::string& side) {
  _pictures[State::Enabled] = add(make<Picture>(side + "ArrowEnable"));
  _pictures[State::Disabled] = add(make<Picture>(side + "ArrowDisable"));
  _pictures[State::Over] = add(make<Picture>(side + "ArrowOver"));
  show(State::None);
  setButton(false);
  on(*this, Pointer::RollOver, [this] { show(State::Over); });
  on(*this, Pointer::RollOut, [this] {
    if (handCursor()) show(State::Enabled);
  });
}

void ArrowView::setState(State state) {
  // Setting the same state again must not redraw, or a hovered arrow would lose its third picture.
  if (state == _state) return;
  _state = state;
  show(state);
  setButton(state == State::Enabled);
}

void ArrowView::show(State state) {
  for (const auto& [of, picture] : _pictures) picture->setVisible(of == state);
}

}  // namespace om
