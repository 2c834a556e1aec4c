/*
 * Draws the strip beneath a film and turns clicks on it into calls of buttonPressed and
 * trackClicked. It keeps no state of play itself: a click changes nothing in the picture until the
 * owner answers with showPlaying or showProgress. The constructor calls both once, so the strip
 * begins with the pause icon and an empty track.
 */
#include "view/films/FilmControls.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/HoverDim.hpp"
#include "view/films/Film.hpp"

namespace om {

namespace {

constexpr double BUTTON = 30;
constexpr double TRACK_X = 38;
constexpr double TRACK_HEIGHT = 10;
// The track begins 8 to the right of the button and ends 8 before the film's edge.
constexpr double TRACK_WIDTH = Film::WIDTH - TRACK_X - 8;
// One unit of grey stays visible at either end, as _filled begins at TRACK_X + 1.
constexpr double FILLED_WIDTH = TRACK_WIDTH - 2;
constexpr double THUMB = 8;
constexpr Colour BLACK = 0;
constexpr Colour GREY = 0xAAAAAA;
constexpr Colour FILLED = 0x3D5463;

}  // namespace

FilmControls::FilmControls() {
  graphics().rect({0, 0, Film::WIDTH, HEIGHT}, fill(BLACK)).rect({BUTTON, 0, 1, HEIGHT}, fill(GREY));

  const auto button = add(make<Sprite>());
  button->setName("playBtn");
  button->graphics().rect({0, 0, BUTTON, HEIGHT}, fill(BLACK));
  _play = button->add(make<Picture>("PlayIcon"));
  _pause = button->add(make<Picture>("PauseIcon"));
  // Both icons lie on the same spot, so showPlaying must keep exactly one of them visible.
  for (const auto& icon : {_play, _pause}) {
    icon->setPosition((BUTTON - icon->width()) / 2, (HEIGHT - icon->height()) / 2);
  }
  button->setButton(true);
  dimUnderPointer(*button);
  on(*button, Pointer::Click, [this] {
    if (buttonPressed) buttonPressed();
  });

  const auto track = add(make<Sprite>());
  track->setName("track");
  track->setPosition(TRACK_X, (HEIGHT - TRACK_HEIGHT) / 2);
  track->graphics().rect({0, 0, TRACK_WIDTH, TRACK_HEIGHT}, fill(GREY));
  track->setButton(true);
  on(*track, Pointer::Click, [this, track = track.get()](const PointerEvent& event) {
    // Measured in the track's own coordinates, so a click a quarter of the way along gives 0.25.
    // The clamp keeps rounding at the edges from giving less than 0 or more than 1.
    if (trackClicked) trackClicked(std::clamp(track->fromStage(event.stage).x / TRACK_WIDTH, 0.0, 1.0));
  });

  _filled = add(make<Sprite>());
  _filled->setPosition(TRACK_X + 1, track->y() + 1);
  // This and the thumb lie over the track, and would otherwise keep clicks from it.
  _filled->setTakesPointer(false);
  _thumb = add(make<Sprite>());
  _thumb->graphics().circle({}, THUMB, fill(FILLED).withLine(1, tones::WHITE, 0.75));
  _thumb->setY(HEIGHT / 2);
  _thumb->setTakesPointer(false);
  showPlaying(true);
  showProgress(0);
}

void FilmControls::showPlaying(bool playing) {
  _play->setVisible(!playing);
  _pause->setVisible(playing);
}

void FilmControls::showProgress(double fraction) {
  // At least one unit wide, even at 0. There is no upper limit, so a fraction above 1 would run
  // past the track.
  const double width = std::max(FILLED_WIDTH * fraction, 1.0);
  // Without the clear, a wider bar from before would still be seen after going back.
  _filled->graphics().clear().rect({0, 0, width, TRACK_HEIGHT - 2}, fill(FILLED));
  _thumb->setX(_filled->x() + width);
}

}  // namespace om
