#include "server/HowToThings.hpp"

#include <algorithm>
#include <utility>

#include "platform/Numbers.hpp"

namespace om {

using namespace filmLayout;

namespace {

constexpr Point CHECK{MIDDLE, 340};
constexpr double TRAY_TOP = 324;

// On which the values of a tray stand, so that the highest is in the middle of it.
double trayFoot(const std::string& kind, const std::vector<std::string>& texts, double scale) {
  constexpr double MIDDLE_OF_TRAY = TRAY_TOP + 77;
  double height = 0;
  for (const auto& text : texts) height = std::max(height, FilmValue(kind, text).height());
  return MIDDLE_OF_TRAY + height * scale / 2;
}

}  // namespace

void checkAnswer(FilmMaker& film, const Json& entry, std::size_t line) {
  const auto button = film.add({{"picture", "CheckBtn"}}, CHECK, 0.8);
  sayLine(film, entry, line);
  film.wait(0.4);
  film.press(CHECK);
  film.listen();
  film.fade(button, 0);
  film.rest();
  const FilmRow sentence("number", asTexts(member(entry, "sentence")), CHECK.y + 20, 0.65);
  sentence.showAll(film);
  constexpr double FACE = 40;  // its half, and a gap
  const double left =
      sentence.places.empty()
          ? CHECK.x
          : sentence.places.front().x - sentence.values.front().width() * sentence.scales.front() / 2 - FACE;
  const auto face = film.add({{"picture", "parts.SmilingFace"}}, {left, CHECK.y}, 0.4);
  film.scale(face, 1);
  sayLine(film, entry, line + 1);
  film.listen();
}

FilmTray::FilmTray(FilmMaker& film, const Json& entry)
    : FilmTray(film, asText(member(entry, "trayKind")), asTexts(member(entry, "tray")),
               toNumber(asText(member(entry, "trayScale")))) {}

FilmTray::FilmTray(FilmMaker& film, const std::string& kind, const std::vector<std::string>& texts, double scale)
    : _film(film), _texts(texts), _row(kind, texts, trayFoot(kind, texts, scale), scale, 12) {
  constexpr double SCALE = 0.625;  // of the screen in the film
  _parts.push_back(film.add({{"picture", "BarsSlider"}, {"by", "origin"}}, {0, TRAY_TOP}, SCALE));
  for (std::size_t i = 0; i < texts.size(); ++i) _parts.push_back(_row.show(film, i));
}

void FilmTray::lower() {
  constexpr double DEPTH = 154;  // its handle is still seen
  constexpr double SECONDS = 0.5;
  for (const auto part : _parts) _film.move(part, _film.place(part) + Point{0, DEPTH}, SECONDS);
}

FilmMaker::Part FilmTray::carry(const std::string& value, Point foot, double scale) {
  const auto index = static_cast<std::size_t>(std::find(_texts.begin(), _texts.end(), value) - _texts.begin());
  const int number = toInt(value);
  const int ones = number % 10;
  if (index == _texts.size() && number > 10 && ones > 0) {
    carry(std::to_string(number - ones), foot, scale);
    carry(std::to_string(ones), foot, scale);
    return _film.add({{"number", value}, {"by", "foot"}}, foot, scale);
  }
  const Point grip{0, -_row.values.at(index).height() * _row.scales[index] / 2};
  _film.press(_row.places[index] + grip);
  const auto part = _row.show(_film, index);
  constexpr double SECONDS = 0.9;
  _film.scale(part, scale, SECONDS);
  _film.drag(part, foot, SECONDS, grip);
  return part;
}

FilmBlank::FilmBlank(FilmMaker& film, std::string value, Point middle, double scale)
    : _film(film), _value(std::move(value)), _foot(middle + Point{0, TILE * scale / 2}), _scale(scale) {
  constexpr double BORDER = 2;
  const std::string side = numberText(TILE * scale + 2 * BORDER);
  const std::string size = side + " " + side;
  for (int i = 0; i < 1 + std::count(_value.begin(), _value.end(), '/'); ++i) {
    _boxes.push_back(film.add({{"blank", size}, {"by", "foot"}}, _foot + Point{0, BORDER + i * fractionStep(scale)}));
  }
  if (_boxes.size() > 1) {
    film.add({{"picture", "assets.types.fractions.Vinculum"}}, middle + Point{0, fractionStep(scale) / 2}, scale);
  }
}

void FilmBlank::fill(FilmTray& tray) const {
  std::size_t begin = 0;
  Point place = _foot;
  for (const auto box : _boxes) {
    const std::size_t end = std::min(_value.find('/', begin), _value.size());
    tray.carry(_value.substr(begin, end - begin), place, _scale);
    _film.fade(box, 0);
    place = place + Point{0, fractionStep(_scale)};
    begin = end + 1;
  }
}

}  // namespace om
