/*
 * Reads a film from JSON and plays it by working out every part's pose from the frame alone.
 * read() builds the parts, show() halts at a frame, and play() starts the sound and a callback
 * that turns clock time into a frame for turnTo(). As no pose depends on the one before, the film
 * can jump to any frame or skip some.
 */
#include "view/films/Film.hpp"

#include <algorithm>

#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"
#include "platform/pictures/SvgValues.hpp"
#include "view/films/FilmPicture.hpp"

namespace om {

namespace {

// Which of its points stands where the film says.
void hang(Sprite& picture, const std::string& by) {
  // For a picture 40 by 20 with its corner at 0, 0, "foot" gives -20, -20, and anything else but
  // "origin" centres it at -20, -10.
  if (by == "origin") return;
  const Rect size = picture.bounds();
  picture.setPosition(-size.centre().x, by == "foot" ? -size.y - size.height : -size.centre().y);
}

}  // namespace

Film::Film() {
  setChildrenTakePointer(false);
  setWindow(Rect{0, 0, WIDTH, HEIGHT});
}

Ref<Film> Film::read(const std::string& text) {
  // Text that can't be parsed becomes an empty Json, which fails the test for an array below.
  const Json file = parseJson(text).value_or(Json());
  const Json& parts = member(file, "parts");
  const int frames = asInt(member(file, "frames"));
  if (!parts.is_array() || frames < 1 || frames > LONGEST) return nullptr;
  auto film = make<Film>();
  film->_frames = frames;
  film->_soundFile = asText(member(file, "sound"));
  for (const auto& part : parts) film->addPart(part);
  film->turnTo(1);
  return film;
}

void Film::addPart(const Json& part) {
  const auto text = [&](const char* name) { return asText(member(part, name)); };
  const auto picture = makeFilmPicture(part);
  hang(*picture, text("by"));
  // The holder takes the movement and the picture keeps the offset from hang(), so turning and
  // scaling go around the hung point.
  const auto holder = add(make<Sprite>());
  holder->add(picture);
  const FrameCues cues{.shown = stretchesFromText(text("frame")),
                       .move = trackFromText(text("move")),
                       .scale = trackFromText(text("scale")),
                       .turn = trackFromText(text("turn")),
                       .alpha = trackFromText(text("alpha"))};
  _parts.push_back({holder, cues, trackFromText(text("drawn"))});
}

void Film::show(int frame) {
  _playing.end();
  // Emptied before the stop, so _channel no longer refers to a channel that is being stopped.
  if (const auto channel = std::exchange(_channel, nullptr)) channel->stop();
  turnTo(std::clamp(frame, 1, _frames));
}

void Film::play(int fromFrame) {
  // Ends an earlier run and its sound first, and brings fromFrame into range; the start is
  // therefore read from _at.
  show(fromFrame);
  const double from = _at;
  // Frame 1 is second 0, so frame 61 starts the sound at second 2; a sound that is over by then is
  // not started.
  const double seconds = (from - 1) / FRAMES_PER_SECOND;
  Platform& platform = Platform::current();
  if (_sound && seconds < _sound->seconds()) _channel = platform.audio().play(_sound->from(seconds));
  _playing = eachFrame([this, from, begun = platform.clock().now()] {
    // Reckoned from the clock and not by counting calls, so slow drawing skips frames instead of
    // falling behind the sound.
    const double at = from + (Platform::current().clock().now() - begun) * FRAMES_PER_SECOND;
    turnTo(std::min<double>(at, _frames));
    if (at >= _frames) _playing.end();
  });
}

void Film::turnTo(double frame) {
  _at = frame;
  const auto value = [frame](const Track& track, Point otherwise) {
    return track.keys.empty() ? otherwise : track.at(frame, Ease::SineInOut);
  };
  for (const auto& [holder, cues, drawn] : _parts) {
    const double alpha = value(cues.alpha, {1, 1}).x;
    // At 12.7 a part is shown or hidden as on frame 12, while its tracks are read at 12.7.
    holder->setVisible(cues.shownAt(static_cast<int>(frame)) && alpha > 0);
    if (!holder->visible()) continue;
    holder->setAlpha(alpha);
    holder->setPosition(value(cues.move, {}));
    const Point scale = value(cues.scale, {1, 1});
    holder->setScaleX(scale.x);
    holder->setScaleY(scale.y);
    holder->setRotation(value(cues.turn, {}).x);
    if (drawn.keys.empty()) continue;
    constexpr double MARGIN = 8;  // for glows and shadows
    Sprite& picture = *holder->children().front();
    Rect window = picture.bounds().grown(MARGIN);
    // The window keeps its left edge and grows to the right: at 0.5 the left half is seen.
    window.width *= value(drawn, {}).x;
    picture.setWindow(window);
  }
}

}  // namespace om
