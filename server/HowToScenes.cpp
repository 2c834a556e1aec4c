#include "server/HowToScenes.hpp"

#include <algorithm>
#include <map>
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

// Side by side, cut from each other. The middle of the first one.
Point showGrids(FilmMaker& film, const std::vector<std::string>& grids) {
  constexpr double CELL = 30;
  constexpr double GAP = 10;
  constexpr double TOP = 46;
  const auto widthOf = [](const std::string& grid) { return CELL * toInt(grid.substr(grid.find('x') + 1)); };
  double x = MIDDLE + GAP / 2;
  for (const auto& grid : grids) x -= (widthOf(grid) + GAP) / 2;
  const double left = x;
  for (const auto& grid : grids) {
    film.add({{"grid", grid}, {"size", numberText(CELL)}, {"by", "origin"}}, {x, TOP});
    x += widthOf(grid) + GAP;
  }
  return grids.empty() ? Point() : Point{left + widthOf(grids.front()) / 2, TOP + CELL * toInt(grids.front()) / 2};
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

// The blanks of a sentence: its last value, the one with the number "blank", or several of these. "blanks": so many
// from there on are alike, and one value fills them all.
class SentenceBlanks {
 public:
  SentenceBlanks(FilmMaker& film, const Json& entry, const FilmRow& row) : _film(film), _entry(entry), _row(row) {
    const auto places = asInts(member(entry, "blank"));
    const int alike = asInt(member(entry, "blanks"), 1);
    const int first = places.empty() ? static_cast<int>(row.values.size()) - alike : places.front();
    _apart = places.size() > 1;
    for (int i = 0; i < (_apart ? static_cast<int>(places.size()) : alike); ++i)
      add(static_cast<std::size_t>(_apart ? places[i] : first + i));
  }

  [[nodiscard]] bool has(std::size_t place) const {
    return std::find(_places.begin(), _places.end(), place) != _places.end();
  }

  // With the entry's "drops": each into a blank of its own, or beside each other into one. The line of "say" that comes
  // then.
  std::size_t fill(FilmTray& tray) {
    const auto drops = asTexts(member(_entry, "drops"));
    const double scale = _row.scales.at(_places.at(0));
    const FilmRow together(asText(member(_entry, "kind")), drops, 0, scale, 12 * scale);
    std::size_t line = 1;
    for (std::size_t i = 0; i < drops.size(); ++i) {
      const std::size_t place = _places.at(_apart ? i : 0);
      if (_apart && i > 0) _film.rest();
      const Point aside{_apart ? 0 : together.places[i].x - MIDDLE, 0};
      sayLine(_film, _entry, line++);
      tray.carry(drops[i], _row.places.at(place) + aside, _row.scales.at(place));
      if (_apart) _film.fade(_boxes.at(i), 0);
      for (std::size_t more = 1; more < _places.size() && !_apart; ++more) _row.show(_film, _places[more]);
      _film.listen();
    }
    for (const Part box : _boxes)
      if (!_apart) _film.fade(box, 0);
    return line;
  }

 private:
  void add(std::size_t place) {
    _boxes.push_back(addBlank(_film, _row, place));
    _places.push_back(place);
  }

  FilmMaker& _film;
  const Json& _entry;
  const FilmRow& _row;
  bool _apart = false;
  std::vector<std::size_t> _places;
  std::vector<Part> _boxes;
};

// Values are carried from the tray into the blanks of a sentence. grids: that stand above, "3x4".
void fillSentence(FilmMaker& film, const Json& entry) {
  std::optional<NumbersBelow> numbers;
  if (entry.contains("numbers")) numbers.emplace(film, entry);
  const FilmRow row(asText(member(entry, "kind")), asTexts(member(entry, "values")), numbers ? 176 : 240,
                    toNumber(asText(member(entry, "scale"))), 18);
  SentenceBlanks blanks(film, entry, row);
  for (std::size_t i = 0; i < row.values.size(); ++i)
    if (!blanks.has(i)) row.show(film, i);
  showGrids(film, asTexts(member(entry, "grids")));
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  std::size_t line = blanks.fill(tray);
  if (numbers) {
    sayLine(film, entry, line++);
    numbers->fill(tray);
    film.listen();
  }
  tray.lower();
  checkAnswer(film, entry, line);
}

// What is asked for in a sentence, maybe of fractions. grids: that stand above; their squares are asked for, too.
void fillNumbers(FilmMaker& film, const Json& entry) {
  const auto grids = asTexts(member(entry, "grids"));
  const auto question = asTexts(member(entry, "question"));
  std::vector<FilmBlank> blanks;
  if (!grids.empty()) blanks.emplace_back(film, lastOf(question).substr(1), showGrids(film, grids), 0.55);
  for (const FilmBlank& blank : addQuestion(film, question, grids.empty())) blanks.push_back(blank);
  fillBlanks(film, entry, blanks);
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
  static const std::map<std::string, void (*)(FilmMaker&, const Json&)> SCENES = {
      {"fillSentence", fillSentence}, {"fillNumbers", fillNumbers}, {"repeat", repeatValue}, {"line", useLine},
      {"column", useColumns},         {"parts", useParts},          {"pullGrid", pullGrid},  {"areas", useAreas}};
  const auto scene = SCENES.find(asText(member(entry, "scene")));
  if (scene != SCENES.end()) scene->second(film, entry);
}

}  // namespace om
