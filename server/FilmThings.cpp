/*
 * Builds the things that films are made of: spoken lines, rows of values, amounts with fractions,
 * and number lines with jumps. FilmValue decides how a text is shown and how large it is, and
 * FilmRow uses those sizes to centre a row. Amounts are first split into tiles by amountTiles,
 * then drawn with their fraction line. FilmLine places its ticks, labels and jumps all through
 * at(), so they agree on where a value lies.
 */
#include "server/FilmThings.hpp"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "platform/Numbers.hpp"

namespace om {

using namespace filmLayout;

namespace {
constexpr double MIXED_WIDTH = 2 * (TILE + 8);
}

void sayLine(FilmMaker& film, const Json& entry, std::size_t line) {
  const auto lines = asTexts(member(entry, "say"));
  if (line >= lines.size()) return;
  std::istringstream parts(lines[line]);
  for (std::string words; std::getline(parts, words, '|');) {
    // Each piece waits until the one before is over, its counts included. The last piece is not
    // waited for.
    film.listen();
    film.say(words);
  }
}

int countOf(const Json& entry, std::string_view name) {
  constexpr int MOST = 100;
  const int count = asInt(member(entry, name));
  // Throws with the field's name for anything outside 1 to 100, so callers can loop over the
  // result without a check.
  if (count < 1 || count > MOST) throw std::out_of_range(std::string(name));
  return count;
}

FilmValue::FilmValue(std::string kindOfAll, std::string value) : kind(std::move(kindOfAll)), text(std::move(value)) {
  const bool plain = text.starts_with("#");
  if (plain) text.erase(0, 1);
  // "#12" becomes the plain number 12 whatever the kind of the row, and so does a sign such as
  // "+", which has no digits.
  if (plain || text.find_first_of("0123456789") == std::string::npos) kind = "number";
}

Json FilmValue::shown() const {
  Json shown = {{kind, text}};
  if (kind == "parts") shown["size"] = "130 64";
  shown["by"] = "foot";
  return shown;
}

double FilmValue::width() const {
  if (kind == "parts") return 130;
  // Zeros take no room here: "205" counts 2 places, so as bars it is 132 wide and as a card 179. A
  // lone "0" still gets one place.
  const auto digits =
      std::count_if(text.begin(), text.end(), [](char letter) { return letter > '0' && letter <= '9'; });
  const auto places = static_cast<double>(std::max<std::ptrdiff_t>(digits, 1));
  if (kind == "bars") return 72 * places - 12;
  if (kind == "card") return 92 * places - 5;
  if (text.find(' ') != std::string::npos) return MIXED_WIDTH;
  return text.size() > 2 ? 96 : TILE;
}

double FilmValue::height() const {
  // "7" gives 34 * 7 + 8 = 246; a longer text gets the height of ten.
  if (kind == "bars") return text.size() > 1 ? 348 : 34 * toInt(text) + 8;
  return kind == "card" ? 123 : TILE;
}

FilmRow::FilmRow(const std::string& kind, const std::vector<std::string>& texts, double y, double scale, double gap) {
  constexpr double READABLE = 0.7;
  // Starts one gap short, as a row has one gap fewer than values. Two cards of one digit with a
  // gap of 20 make 87 + 20 + 87 = 194, so their centres lie 53.5 to either side of the middle.
  double width = -gap;
  for (const auto& text : texts) {
    values.emplace_back(kind, text);
    // Signs and plain numbers in a row of another kind do not shrink below the readable size.
    const bool among = kind != "number" && values.back().kind == "number";
    scales.push_back(among ? std::max(scale, READABLE) : scale);
    width += values.back().width() * scales.back() + gap;
  }
  double x = MIDDLE - width / 2;
  for (std::size_t i = 0; i < values.size(); ++i) {
    const double own = values[i].width() * scales[i];
    places.push_back({x + own / 2, y});
    x += own + gap;
  }
}

FilmMaker::Part FilmRow::show(FilmMaker& film, std::size_t index) const {
  // at() throws for an index outside the row.
  return film.add(values.at(index).shown(), places.at(index), scales.at(index));
}

void FilmRow::showAll(FilmMaker& film) const {
  for (std::size_t i = 0; i < values.size(); ++i) show(film, i);
}

std::vector<AmountTile> amountTiles(const std::string& text, Point middle, double scale) {
  if (text.empty()) return {};
  const std::size_t line = text.find('/');
  if (line == std::string::npos) return {{text, middle}};
  const Point down{0, fractionStep(scale)};
  const std::size_t gap = text.find(' ');
  // Without a whole number there are two tiles, the upper number and, one step below, the lower.
  if (gap == std::string::npos) return {{text.substr(0, line), middle}, {text.substr(line + 1), middle + down}};
  const Point aside{MIXED_WIDTH * scale / 4, 0};
  // The rest has no whole number any more, so the call goes one level deep: "1 3/4" gives 3 and 4
  // on the right.
  auto tiles = amountTiles(text.substr(gap + 1), middle + aside, scale);
  // The whole number goes first, halfway down, level with the fraction line. The fraction's two
  // numbers thus stay last, as addVinculum expects.
  tiles.insert(tiles.begin(), {text.substr(0, gap), middle - aside + Point{0, down.y / 2}});
  return tiles;
}

void addAmount(FilmMaker& film, const std::string& text, Point middle, double scale) {
  const auto tiles = amountTiles(text, middle, scale);
  // Tiles are placed by their middle but shown by their foot, which is half a tile lower.
  const Point foot{0, TILE * scale / 2};
  for (const auto& [number, at] : tiles) film.add({{"number", number}, {"by", "foot"}}, at + foot, scale);
  addVinculum(film, tiles, scale);
}

void addVinculum(FilmMaker& film, const std::vector<AmountTile>& tiles, double scale) {
  if (tiles.size() < 2) return;
  // The last but one is the upper number, with or without a whole number before it.
  const Point above = tiles[tiles.size() - 2].middle;
  film.add({{"picture", "assets.types.fractions.Vinculum"}}, above + Point{0, fractionStep(scale) / 2}, scale);
}

// Keeps a reference to the film, which must outlive the line.
FilmLine::FilmLine(FilmMaker& film, const Json& entry, double y) : _film(film), _y(y) {
  const auto labels = asTexts(member(entry, "line"));  // of all ticks; the empty ones are not shown
  _from = asNumber(member(entry, "from"));
  _to = asNumber(member(entry, "to"));
  film.add({{"picture", "assets.types.numberLines.Line"}}, {MIDDLE, y}, 0.62);
  for (std::size_t i = 0; i < labels.size(); ++i) {
    // Labels are spread evenly over the range: five from 0 to 2 stand at 0, 0.5, 1, 1.5 and 2.
    const Point tick = at(_from + (_to - _from) * static_cast<double>(i) / static_cast<double>(labels.size() - 1));
    film.add({{"picture", "assets.types.numberLines.Tick"}}, tick + Point{0, 8});
    addAmount(film, labels[i], tick + Point{0, 34}, 0.5);
  }
}

Point FilmLine::at(double value) const {
  constexpr double LEFT = 50;
  // from lies at 50 and to equally far from the other side of the middle; the two must differ.
  return {LEFT + 2 * (MIDDLE - LEFT) * (value - _from) / (_to - _from), _y};
}

FilmLine::Label FilmLine::labelOf(double from, double to, const std::string& text) const {
  const double top = _y - jumpHeight(from, to, text);
  const double middle = (at(from).x + at(to).x) / 2;
  return isFraction(text) ? Label{{middle, top + 24}, 0.36} : Label{{middle, top + 30}, 0.45};
}

double FilmLine::jumpHeight(double from, double to, const std::string& text) const {
  // A jump 100 wide is 45 high, or 76 with a fraction, whose label needs the room; one 300 wide
  // stops at 104.
  return std::clamp(std::abs(at(to).x - at(from).x) * 0.45, isFraction(text) ? 76.0 : 34.0, 104.0);
}

void FilmLine::jump(double from, double to, const std::string& text) const {
  const double width = std::abs(at(to).x - at(from).x);
  const std::string size = numberText(width) + " " + numberText(jumpHeight(from, to, text));
  const auto arc = _film.add({{"jump", size}, {"by", "origin"}}, at(from));
  // The arc starts at its origin and runs to the right, so a jump back is the same arc turned
  // over.
  if (to < from) _film.mirror(arc);
  constexpr double SECONDS = 0.9;
  // Drawing must begin before the clock moves on, or the arc would be seen whole first. The wait
  // then holds back the point and the label until the jump has landed.
  _film.draw(arc, SECONDS);
  _film.wait(SECONDS);
  _film.add({{"picture", "assets.types.numberLines.OrangePoint"}}, at(to));
  const Label label = labelOf(from, to, text);
  addAmount(_film, text, label.middle, label.scale);
}

}  // namespace om
