/*
 * Supplies the tray, the blanks and the closing check from which the films of tasks are put
 * together. fillBlanks runs the whole course: it sets up a FilmTray, lets each FilmBlank carry its
 * tiles out of it, lowers the tray and hands over to checkAnswer. The index into "say" moves on
 * with each step, so the entry's lines have to stand in the order of the film.
 */
#include "server/HowToThings.hpp"

#include <algorithm>
#include <utility>

#include "platform/Numbers.hpp"

namespace om {

using namespace filmLayout;

namespace {

constexpr Point CHECK{MIDDLE, 340};
constexpr double TRAY_TOP = 324;

// 4 of 34, and 30 of 130.
int lowestPlace(int number) {
  // For 100 the place runs on to 1000 and 100 itself comes back, which tells carry that there is
  // nothing to split. The type is wider than int because the next power of ten may not fit into
  // one.
  long long place = 10;
  while (number > 0 && number % place == 0) place *= 10;
  return static_cast<int>(number % place);
}

}  // namespace

void checkAnswer(FilmMaker& film, const Json& entry, std::size_t line) {
  const auto button = film.add({{"picture", "CheckBtn"}}, CHECK, 0.8);
  sayLine(film, entry, line);
  film.wait(0.4);
  film.press(CHECK);
  film.listen();
  // The button goes first, because the sentence comes at the same spot.
  film.fade(button, 0);
  film.rest();
  const FilmRow sentence("number", asTexts(member(entry, "sentence")), CHECK.y + 20, 0.65);
  sentence.showAll(film);
  constexpr double FACE = 40;  // its half, and a gap
  // Left of the first value's outer edge, which is half its scaled width from its place; without a
  // sentence the face takes the place of the button.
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
    : _film(film),
      _texts(asTexts(member(entry, "tray"))),
      _row(asText(member(entry, "trayKind")), _texts, 0, toNumber(asText(member(entry, "trayScale"))), 12),
      _numbers("number", _texts, 0, 0.5) {
  constexpr double SCALE = 0.625;  // of the screen in the film
  constexpr double MIDDLE_OF_TRAY = TRAY_TOP + 77;
  constexpr double NUMBER_BELOW = 38;
  const bool hasNumbers = entry.contains("numbers") && member(entry, "trayKind") != "number";
  double height = 0;
  for (std::size_t i = 0; i < _texts.size(); ++i) height = std::max(height, _row.values[i].height() * _row.scales[i]);
  // Centres the tallest value together with the numbers: a height of 60 gives 401 + (60 - 38) / 2
  // = 412, so both reach from 352 to 450, with 401 in the middle.
  const double foot = MIDDLE_OF_TRAY + (height - (hasNumbers ? NUMBER_BELOW : 0)) / 2;
  // The order in _parts matters: the tray itself is at 0 and value i at i + 1, where offerOnly
  // looks for it; the numbers come last.
  _parts.push_back(film.add({{"picture", "BarsSlider"}, {"by", "origin"}}, {0, TRAY_TOP}, SCALE));
  for (std::size_t i = 0; i < _texts.size(); ++i) {
    _row.places[i].y = foot;
    _numbers.places[i] = _row.places[i] + Point{0, NUMBER_BELOW};
    _parts.push_back(_row.show(film, i));
  }
  for (std::size_t i = 0; hasNumbers && i < _texts.size(); ++i) _parts.push_back(_numbers.show(film, i));
}

void FilmTray::lower() {
  constexpr double DEPTH = 154;  // its handle is still seen
  constexpr double SECONDS = 0.5;
  // Moves just what the constructor drew. A value that was carried is not in _parts and stays in
  // its blank.
  for (const auto part : _parts) _film.move(part, _film.place(part) + Point{0, DEPTH}, SECONDS);
}

void FilmTray::offerOnly(const std::string& value) {
  constexpr double DIMMED = 0.4;
  _film.wait(0.3);  // they have to be there first
  for (std::size_t i = 0; i < _texts.size(); ++i) {
    if (_texts[i] != value) _film.fade(_parts[i + 1], DIMMED, 0);
  }
}

FilmMaker::Part FilmTray::carry(const FilmRow& row, const std::string& value, Point foot, double scale) {
  const auto index = static_cast<std::size_t>(std::find(_texts.begin(), _texts.end(), value) - _texts.begin());
  const int number = toInt(value);
  const int lowest = lowestPlace(number);
  // A value missing from the tray is split at its lowest digit: 134 into 130 and 4, and 130, if
  // missing too, into 100 and 30. The pieces go to the same foot, and the whole number is added
  // last. A missing value that cannot be split goes on to at(index), which throws.
  if (index == _texts.size() && lowest < number) {
    carry(row, std::to_string(number - lowest), foot, scale);
    carry(row, std::to_string(lowest), foot, scale);
    return _film.add({{"number", value}, {"by", "foot"}}, foot, scale);
  }
  // Uses the scale of the tray, since the value still has that size when it is pressed.
  const Point grip{0, -row.values.at(index).height() * row.scales[index] / 2};
  _film.press(row.places[index] + grip);
  const auto part = row.show(_film, index);
  constexpr double SECONDS = 0.9;
  _film.scale(part, scale, SECONDS);
  _film.drag(part, foot, SECONDS, grip);
  return part;
}

FilmBlank::FilmBlank(FilmMaker& film, const std::string& value, Point middle, double scale)
    : _film(film), _tiles(amountTiles(value, middle, scale)), _scale(scale) {
  constexpr double BORDER = 2;
  const std::string side = numberText(TILE * scale + 2 * BORDER);
  const std::string size = side + " " + side;
  // One box for each tile, in the same order, so that fill can pair them by index.
  for (const auto& tile : _tiles) _boxes.push_back(film.add({{"blank", size}}, tile.middle));
  addVinculum(film, _tiles, scale);
}

void FilmBlank::fill(FilmTray& tray) const {
  for (std::size_t i = 0; i < _tiles.size(); ++i) {
    // carry wants a foot, so half a tile is added to the middle.
    tray.carry(_tiles[i].text, _tiles[i].middle + Point{0, TILE * _scale / 2}, _scale);
    _film.fade(_boxes[i], 0);
  }
}

std::vector<FilmBlank> addQuestion(FilmMaker& film, const std::vector<std::string>& texts, bool alone) {
  // A single fraction changes height and scale for the whole sentence, so its values stay alike in
  // size.
  const bool high = std::any_of(texts.begin(), texts.end(), isFraction);
  const double y = alone ? 160 : high ? 262 : 238;
  const double scale = alone ? 0.9 : high ? 0.45 : 0.6;
  const FilmRow row("number", texts, y, scale);
  std::vector<FilmBlank> blanks;
  for (std::size_t i = 0; i < texts.size(); ++i) {
    // The row's y serves as the middle here, not as the foot.
    const Point middle = row.places[i] - Point{0, isFraction(texts[i]) ? fractionStep(scale) / 2 : 0};
    if (texts[i].starts_with('?')) {
      blanks.emplace_back(film, texts[i].substr(1), middle, scale);
    } else {
      addAmount(film, texts[i], middle, scale);
    }
  }
  return blanks;
}

void fillBlanks(FilmMaker& film, const Json& entry, const std::vector<FilmBlank>& blanks) {
  FilmTray tray(film, entry);
  std::size_t line = 0;
  sayLine(film, entry, line++);
  film.listen();
  for (const FilmBlank& blank : blanks) {
    // The index is already 1 at the first blank, so the hand rests only between blanks.
    if (line > 1) film.rest();  // the hand would lie over what is spoken of
    sayLine(film, entry, line++);
    blank.fill(tray);
    film.listen();
  }
  tray.lower();
  checkAnswer(film, entry, line);
}

}  // namespace om
