/*
 * Shows a message that slides in, waits and removes itself. The constructor leaves it transparent
 * and a little above its place; being added to the stage starts the chain of fade in, wait, fade
 * out and removal.
 */
#include "assessment/quentaUI/quentaNotice.hpp"

#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr double PADDING = 8;
constexpr double SLIDE = 6;
constexpr double FADE = 0.5;

}  // namespace

quentaNotice::quentaNotice(const std::string& text, const Rect& place, double seconds)
    : _place{place.x, place.y}, _seconds(seconds) {
  const auto ground = add(make<Picture>("background_notice"));
  ground->setWidth(place.width);
  ground->setHeight(place.height);
  const auto message = add(quentaTools::makeText(text, {.width = place.width - 2 * PADDING}));
  message->setPosition(PADDING, PADDING);
  setTakesPointer(false);
  setChildrenTakePointer(false);
  setPosition(_place.x, _place.y - SLIDE);
  setAlpha(0);
}

void quentaNotice::onAddedToStage() {
  tween(*this, FADE).alpha(1).y(_place.y).ease(Ease::ExpoOut).then([this] {
    // The wait starts after the fade in, so the notice is there about a second longer than
    // _seconds.
    after(_seconds, [this] { tween(*this, FADE).alpha(0).y(_place.y + SLIDE).ease(Ease::ExpoOut).thenRemove(); });
  });
}

}  // namespace om::assessment
