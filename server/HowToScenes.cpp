#include "server/HowToScenes.hpp"

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HowToAreas.hpp"
#include "server/HowToColumns.hpp"
#include "server/HowToLines.hpp"
#include "server/HowToParts.hpp"
#include "server/HowToThings.hpp"

namespace om {

using namespace filmLayout;

namespace {

using Part = FilmMaker::Part;

// Side by side, cut from each other.
void showGrids(FilmMaker& film, const std::vector<std::string>& grids) {
  constexpr double CELL = 30;
  constexpr double GAP = 10;
  constexpr double TOP = 46;
  const auto widthOf = [](const std::string& grid) { return CELL * toInt(grid.substr(grid.find('x') + 1)); };
  double x = MIDDLE + GAP / 2;
  for (const auto& grid : grids) x -= (widthOf(grid) + GAP) / 2;
  for (const auto& grid : grids) {
    film.add({{"grid", grid}, {"size", numberText(CELL)}, {"by", "origin"}}, {x, TOP});
    x += widthOf(grid) + GAP;
  }
}

// Into which a value is to go. A blank for bars does not tell how high they are.
Part addBlank(FilmMaker& film, const FilmRow& row, std::size_t index) {
  constexpr double BORDER = 4;
  const FilmValue& value = row.values.at(index);
  const double scale = row.scales.at(index);
  const double height = value.kind == "bars" ? FilmValue("bars", "10").height() : value.height();
  const std::string size =
      numberText(value.width() * scale + 2 * BORDER) + " " + numberText(height * scale + 2 * BORDER);
  return film.add({{"blank", size}, {"by", "foot"}}, row.places.at(index) + Point{0, BORDER});
}

// The entry's "numbers": the same sentence under the cards or bars. Its last number is asked for, too.
class NumbersBelow {
 public:
  NumbersBelow(FilmMaker& film, const Json& entry)
      : _film(film), _row("number", asTexts(member(entry, "numbers")), 240, 0.62, 14) {
    const std::size_t last = _row.values.size() - 1;
    _blank = addBlank(film, _row, last);  // which throws if there is none
    for (std::size_t i = 0; i < last; ++i) _row.show(film, i);
  }

  void fill(FilmTray& tray) {
    tray.carryNumber(lastOf(_row.values).text, lastOf(_row.places), lastOf(_row.scales));
    _film.fade(_blank, 0);
  }

 private:
  FilmMaker& _film;
  FilmRow _row;
  Part _blank = 0;
};

// Values are carried from the tray into a blank of a sentence: its last value, or the one with the number "blank".
// blanks: when there are several, one value fills them all. grids: that stand above, "3x4".
void fillSentence(FilmMaker& film, const Json& entry) {
  std::optional<NumbersBelow> numbers;
  if (entry.contains("numbers")) numbers.emplace(film, entry);
  const double foot = numbers ? 176 : 240;
  const std::string kind = asText(member(entry, "kind"));
  const double scale = toNumber(asText(member(entry, "scale")));
  const FilmRow row(kind, asTexts(member(entry, "values")), foot, scale, 18);
  const int blanks = asInt(member(entry, "blanks"), 1);
  const auto blank =
      static_cast<std::size_t>(asInt(member(entry, "blank"), static_cast<int>(row.values.size()) - blanks));
  const std::size_t end = blank + static_cast<std::size_t>(blanks);
  std::vector<Part> empty;
  for (std::size_t i = 0; i < row.values.size(); ++i) {
    if (i < blank || i >= end) {
      row.show(film, i);
    } else {
      empty.push_back(addBlank(film, row, i));
    }
  }
  showGrids(film, asTexts(member(entry, "grids")));
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();

  const auto drops = asTexts(member(entry, "drops"));
  const FilmRow dropped(kind, drops, foot, scale, 12 * scale);
  for (std::size_t i = 0; i < drops.size(); ++i) {
    sayLine(film, entry, i + 1);
    tray.carry(drops[i], dropped.places[i] + Point{row.places.at(blank).x - MIDDLE, 0}, row.scales.at(blank));
    for (std::size_t more = blank + 1; more < end; ++more) row.show(film, more);
    film.listen();
  }
  for (const Part part : empty) film.fade(part, 0);
  std::size_t line = drops.size() + 1;
  if (numbers) {
    sayLine(film, entry, line++);
    numbers->fill(tray);
    film.listen();
  }
  tray.lower();
  checkAnswer(film, entry, line);
}

// The small plus brings the same value again, until there are so many; the next blank and the buttons go on with them.
void pressPlus(FilmMaker& film, const FilmRow& row, Part blank, std::size_t times) {
  constexpr Point PLUS{-17, 26};
  constexpr Point MINUS{17, 26};
  constexpr double SCALE = 0.7;
  const auto plus = film.add({{"picture", "scissorsMore"}}, row.places.front() + PLUS, SCALE);
  const auto minus = film.add({{"picture", "scissorsLess"}}, row.places.front() + MINUS, SCALE);
  for (std::size_t i = 1; i < times; ++i) {
    film.press(film.place(plus));
    row.show(film, i);
    film.move(plus, row.places[i] + PLUS, 0.3);
    film.move(minus, row.places[i] + MINUS, 0.3);
    if (i + 1 < times) {
      film.move(blank, film.place(blank) + row.places[i + 1] - row.places[i], 0.3);
    } else {
      film.fade(blank, 0);
    }
    film.wait(1);
  }
}

// One bar or card is taken, and comes again: "times" of them, each as much as "each" says.
void repeatValue(FilmMaker& film, const Json& entry) {
  constexpr double FOOT = 200;
  const auto times = static_cast<std::size_t>(countOf(entry, "times"));
  const int each = countOf(entry, "each");
  const std::string value = std::to_string(each);
  std::vector<std::string> values(times, value);
  values.insert(values.end(), {"=", std::to_string(static_cast<int>(times) * each)});
  const FilmRow row(asText(member(entry, "kind")), values, FOOT, toNumber(asText(member(entry, "scale"))), 18);
  row.show(film, times);
  row.show(film, times + 1);
  const auto blank = addBlank(film, row, 0);
  FilmTray tray(film, entry);
  tray.offerOnly(value);
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  tray.carry(value, row.places.front(), row.scales.front());
  film.move(blank, film.place(blank) + row.places[1] - row.places[0], 0.3);
  film.listen();
  tray.lower();
  sayLine(film, entry, 2);
  pressPlus(film, row, blank, times);
  film.listen();
  checkAnswer(film, entry, 3);
}

// A grid is pulled to its width and its height.
void pullGrid(FilmMaker& film, const Json& entry) {
  constexpr double CELL = 44;
  constexpr double STEP = 0.4;
  constexpr Point CORNER{220, 60};
  const int rows = countOf(entry, "rows");
  const int columns = countOf(entry, "columns");
  const FilmRow sentence(
      "number", {std::to_string(rows), "x", std::to_string(columns), "=", std::to_string(rows * columns)}, 450, 0.9);
  sentence.showAll(film);

  const auto size = [](int high, int wide) {
    return Json{
        {"grid", std::to_string(high) + "x" + std::to_string(wide)}, {"size", numberText(CELL)}, {"by", "origin"}};
  };
  const auto right = [&](int wide) { return CORNER + Point{CELL * wide + 28, CELL / 2}; };
  const auto below = [&](int high) { return CORNER + Point{CELL / 2, CELL * high + 28}; };
  auto grid = film.add(size(1, 1), CORNER);
  const auto wider = film.add({{"picture", "ExpandWidthButton"}}, right(1));
  const auto higher = film.add({{"picture", "ExpandHeightButton"}}, below(1));
  sayLine(film, entry, 0);
  film.listen();

  sayLine(film, entry, 1);
  film.press(right(1));
  for (int wide = 2; wide <= columns; ++wide) {
    film.drag(wider, right(wide), STEP);
    film.replace(grid, size(1, wide));
  }
  film.listen();
  sayLine(film, entry, 2);
  film.press(below(1));
  for (int high = 2; high <= rows; ++high) {
    film.drag(higher, below(high), STEP);
    film.replace(grid, size(high, columns));
  }
  film.listen();
  checkAnswer(film, entry, 3);
}

}  // namespace

void playHowTo(FilmMaker& film, const Json& entry) {
  static const std::map<std::string, void (*)(FilmMaker&, const Json&)> SCENES = {{"fillSentence", fillSentence},
                                                                                  {"repeat", repeatValue},
                                                                                  {"line", useLine},
                                                                                  {"column", useColumns},
                                                                                  {"parts", useParts},
                                                                                  {"pullGrid", pullGrid},
                                                                                  {"areas", useAreas}};
  const auto scene = SCENES.find(asText(member(entry, "scene")));
  if (scene != SCENES.end()) scene->second(film, entry);
}

}  // namespace om
