/*
 * Wraps a picture as a button: pointer events switch its glow, a release calls the owner's
 * function, and setState decides whether it acts as a button and how pale it is.
 */
#include "assessment/quentaUI/quentaBtn.hpp"

#include "assessment/quentaUI/quentaFX.hpp"

namespace om::assessment {

quentaBtn::quentaBtn(const Ref<Sprite>& art) {
  setName(art->name());
  add(art);
  on(*this, Pointer::RollOver, [this] { setFilter(quentaFX::HOVER); });
  on(*this, Pointer::RollOut, [this] { removeFilter(); });
  on(*this, Pointer::Press, [this] { setFilter(quentaFX::SELECT); });
  on(*this, Pointer::Release, [this] {
    removeFilter();
    const auto told = released;  // which may end this button
    if (told) told();
  });
  setState(State::Off);
}

void quentaBtn::setState(State state) {
  _state = state;
  setButton(state == State::On);
  // A hidden button stays a child in its place, at alpha 0.
  setAlpha(state == State::On ? 1 : state == State::Off ? 0.25 : 0);
  if (state != State::On) removeFilter();
}

}  // namespace om::assessment
