/*
 * A button made of one picture that calls pressed on a click, glows while its sound plays and
 * shows a turning wheel while it loads. Its width and height are those of the picture alone, so
 * neither the wheel nor the clear circle around it shifts a layout.
 */
#include "assessment/sound/SpeakerButton.hpp"

#include "assessment/quentaUI/quentaFX.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr double REACH = 44;

}  // namespace

SpeakerButton::SpeakerButton(const std::string& picture) : _art(add(make<Picture>(picture))) {
  setName(picture);
  const Point middle{_art->width() / 2, _art->height() / 2};
  // Unseen, but it takes the pointer up to 22 from the middle.
  graphics().circle(middle, REACH / 2, fill(0xFFFFFF, 0));
  setButton(true);
  on(*this, Pointer::Click, [this] {
    const auto told = pressed;  // which may end this button
    if (told) told();
  });
}

void SpeakerButton::setPlaying(bool playing) {
  if (playing) {
    _art->setFilter(quentaFX::AUDIO_HILITE);
  } else {
    _art->removeFilter();
  }
}

void SpeakerButton::setLoading(bool loading) {
  _art->setAlpha(loading ? 0 : 1);
  if (!loading) {
    if (_wheel) _wheel->leave();
    _wheel = nullptr;
  } else if (!_wheel) {
    const auto wheel = make<Picture>("Preloader");
    wheel->setWidth(width());
    wheel->setHeight(height());
    wheel->setPosition(width() / 2, height() / 2);  // its middle on the button's lower right corner
    wheel->play();
    _wheel = add(wheel);
  }
}

}  // namespace om::assessment
