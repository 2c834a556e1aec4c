/*
 * Turns calls such as add, move and say into key frames and timed lines. Each part has named
 * tracks, texts of "frame:value" keys that begin() starts and change() extends from the current
 * time. Speech has a clock of its own, _saidUntil, which runs ahead of _now until count() or
 * listen() catches up. The hand is kept apart from the parts and joins them only in film().
 */
#include "server/FilmMaker.hpp"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr int FRAMES_PER_SECOND = 30;
constexpr double BREATH = 0.25;  // between two lines
constexpr double APPEARING = 0.3;
constexpr Point HAND_HOME{560, 520};  // below the picture

std::string pair(Point point) {
  return numberText(roundHalfUp(10 * point.x) / 10) + "," + numberText(roundHalfUp(10 * point.y) / 10);
}

}  // namespace

void FilmMaker::say(const std::string& words) {
  std::istringstream parts(words);
  std::string first;
  std::getline(parts, first, '*');
  if (!first.empty()) speak(first);
  // "Look*one*two" speaks "Look" at once and queues "one" and "two" behind any counts still
  // waiting.
  for (std::string further; std::getline(parts, further, '*');) _counts.push_back(further);
}

void FilmMaker::speak(const std::string& words) {
  // With the clock at 2 and speech until 3.5, the line starts at 3.5; the clock itself stays at 2.
  const double at = std::max(_now, _saidUntil);
  _lines.push_back({at, words});
  _saidUntil = at + _secondsOf(words) + BREATH;
}

void FilmMaker::count() {
  if (_counts.empty()) return;
  // The clock moves to where the line will start, so that whatever is added next appears together
  // with the counted word.
  _now = std::max(_now, _saidUntil);
  speak(_counts.front());
  _counts.pop_front();
}

void FilmMaker::listen() {
  while (!_counts.empty()) count();
  _now = std::max(_now, _saidUntil);
}

// Frames count from 1: half a second is frame 16.
int FilmMaker::frameAt(double seconds) { return 1 + static_cast<int>(std::lround(seconds * FRAMES_PER_SECOND)); }

void FilmMaker::begin(Shown& part, const std::string& track, const std::string& from) const {
  // Starting a track anew discards the keys it had, which replace() makes use of.
  part.tracks[track] = {std::to_string(frameAt(_now)) + ":" + from, from};
}

void FilmMaker::change(Shown& part, const std::string& track, const std::string& to, double seconds) const {
  auto& [keys, last] = part.tracks[track];
  // The old value is written once more at the start, so that it holds until then. A track "1:0"
  // that changes to 1 at 2 seconds, for 0.3, becomes "1:0 61:0 70:1".
  keys += " " + std::to_string(frameAt(_now)) + ":" + last + " " + std::to_string(frameAt(_now + seconds)) + ":" + to;
  last = to;
}

FilmMaker::Part FilmMaker::add(Json shown, Point at, double scale) {
  constexpr std::size_t MOST = 1000;
  if (_parts.size() == MOST) throw std::length_error("too many parts");
  auto& part = _parts.emplace_back(Shown{std::move(shown), at, scale});
  begin(part, "move", pair(at));
  begin(part, "alpha", "0");
  // What is there from the very start does not fade in.
  change(part, "alpha", "1", _now > 0 ? APPEARING : 0);
  if (scale != 1) begin(part, "scale", numberText(scale));
  return _parts.size() - 1;
}

void FilmMaker::move(Part part, Point to, double seconds) {
  _parts[part].at = to;
  change(_parts[part], "move", pair(to), seconds);
}

void FilmMaker::scale(Part part, double to, double seconds) {
  auto& changed = _parts[part];
  // Parts of normal size have no such track until they first change size.
  if (!changed.tracks.contains("scale")) begin(changed, "scale", numberText(changed.scale));
  changed.scale = to;
  change(changed, "scale", numberText(to), seconds);
}

void FilmMaker::fade(Part part, double to, double seconds) { change(_parts[part], "alpha", numberText(to), seconds); }

void FilmMaker::draw(Part part, double seconds) {
  begin(_parts[part], "drawn", "0");
  change(_parts[part], "drawn", "1", seconds);
}

void FilmMaker::lift(Part part) {
  constexpr double SECONDS = 0.5;
  move(part, place(part) - Point{0, 85}, SECONDS);
  fade(part, 0, SECONDS);
}

void FilmMaker::mirror(Part part) { begin(_parts[part], "scale", "-1,1"); }

void FilmMaker::replace(Part& part, Json shown) {
  fade(part, 0, 0);
  // A copy, not a reference: add() may move all parts to new memory.
  const auto [before, at, scale, tracks] = _parts[part];
  part = add(std::move(shown), at, scale);
  // Overwrites the fade that add() began, so the new part is there in the moment the old one goes.
  // The caller's handle now means the new part.
  begin(_parts[part], "alpha", "0");
  change(_parts[part], "alpha", "1", 0);
}

void FilmMaker::lead(Point to, double seconds) {
  if (_hand.empty()) {
    auto& hand = _hand.emplace_back(Shown{{{"picture", "Hand"}, {"by", "origin"}}, HAND_HOME});
    begin(hand, "move", pair(HAND_HOME));
    begin(hand, "scale", "1");
  }
  _hand.front().at = to;
  change(_hand.front(), "move", pair(to), seconds);
  _handArrives = _now + seconds;
}

void FilmMaker::point(Point at) {
  constexpr double UNITS_PER_SECOND = 420;
  // rest() does not wait, so the hand may still be on its way.
  _now = std::max(_now, _handArrives);
  const Point from = _hand.empty() ? HAND_HOME : _hand.front().at;
  // 210 units take 0.5 seconds; very short and very long ways are held to 0.3 and 1.
  const double seconds = std::clamp(std::hypot(at.x - from.x, at.y - from.y) / UNITS_PER_SECOND, 0.3, 1.0);
  lead(at, seconds);
  wait(seconds);
}

void FilmMaker::press(Point at) {
  constexpr double DOWN = 0.12;
  if (_hand.empty() || !(_hand.front().at == at)) point(at);
  for (const char* const size : {"0.85", "1"}) {
    change(_hand.front(), "scale", size, DOWN);
    wait(DOWN);
  }
}

void FilmMaker::drag(Part part, Point to, double seconds, Point grip) {
  move(part, to, seconds);
  // Hand and part set out together and take equally long, which keeps the grip between them
  // constant. The hand should already be at the part's place plus grip.
  lead(to + grip, seconds);
  wait(seconds);
}

void FilmMaker::rest() { lead(HAND_HOME, 0.8); }

Json FilmMaker::written(const Shown& part) {
  Json json = part.shown;
  for (const auto& [name, track] : part.tracks) json[name] = track.keys;
  return json;
}

Json FilmMaker::film() const {
  Json parts = Json::array();
  for (const auto& part : _parts) parts.push_back(written(part));
  for (const auto& hand : _hand) parts.push_back(written(hand));
  return {{"frames", frameAt(_now)}, {"parts", parts}};
}

}  // namespace om
