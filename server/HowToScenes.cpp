#include "server/HowToScenes.hpp"

#include <algorithm>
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

// Values are carried from the tray into a blank of a sentence: its last value, or the one with the number "blank".
// blanks: when there are several, one value fills them all. grids: that stand above, "3x4".
void fillSentence(FilmMaker& film, const Json& entry) {
  constexpr double FOOT = 240;
  constexpr double BORDER = 4;
  const std::string kind = asText(member(entry, "kind"));
  const double scale = toNumber(asText(member(entry, "scale")));
  const FilmRow row(kind, asTexts(member(entry, "values")), FOOT, scale, 18);
  const int blanks = asInt(member(entry, "blanks"), 1);
  const auto blank =
      static_cast<std::size_t>(asInt(member(entry, "blank"), static_cast<int>(row.values.size()) - blanks));
  const std::size_t end = blank + static_cast<std::size_t>(blanks);
  std::vector<Part> empty;
  for (std::size_t i = 0; i < row.values.size(); ++i) {
    if (i < blank || i >= end) {
      row.show(film, i);
      continue;
    }
    const double width = row.values[i].width() * row.scales[i] + 2 * BORDER;
    const double height = row.values[i].height() * row.scales[i] + 2 * BORDER;
    empty.push_back(film.add({{"blank", numberText(width) + " " + numberText(height)}, {"by", "foot"}},
                             row.places[i] + Point{0, BORDER}));
  }
  showGrids(film, asTexts(member(entry, "grids")));
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();

  const auto drops = asTexts(member(entry, "drops"));
  const FilmRow dropped(kind, drops, FOOT, scale, 12 * scale);
  for (std::size_t i = 0; i < drops.size(); ++i) {
    sayLine(film, entry, i + 1);
    tray.carry(drops[i], dropped.places[i] + Point{row.places.at(blank).x - MIDDLE, 0}, row.scales.at(blank));
    for (std::size_t more = blank + 1; more < end; ++more) row.show(film, more);
    film.listen();
  }
  for (const Part part : empty) film.fade(part, 0);
  tray.lower();
  checkAnswer(film, entry, drops.size() + 1);
}

// One bar or card is taken, and the small plus brings the others: "times" of them, each as much as "each" says.
void repeatValue(FilmMaker& film, const Json& entry) {
  constexpr double FOOT = 200;
  constexpr Point PLUS{-17, 26};
  const int times = countOf(entry, "times");
  const std::string each = std::to_string(countOf(entry, "each"));
  const double scale = toNumber(asText(member(entry, "scale")));
  std::vector<std::string> values(static_cast<std::size_t>(times), each);
  values.insert(values.end(), {"=", std::to_string(times * toInt(each))});
  const FilmRow row(asText(member(entry, "kind")), values, FOOT, scale, 18);
  row.show(film, values.size() - 2);
  row.show(film, values.size() - 1);
  const FilmValue& value = row.values.front();
  const auto blank = film.add(
      {{"blank", numberText(value.width() * scale + 8) + " " + numberText(value.height() * scale + 8)}, {"by", "foot"}},
      row.places.front() + Point{0, 4});
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  tray.carry(each, row.places.front(), scale);
  film.fade(blank, 0);
  film.listen();
  tray.lower();
  const Point plus = row.places.front() + PLUS;
  film.add({{"picture", "scissorsMore"}}, plus, 0.7);
  film.add({{"picture", "scissorsLess"}}, plus + Point{34, 0}, 0.7);
  sayLine(film, entry, 2);
  for (std::size_t i = 1; i < static_cast<std::size_t>(times); ++i) {
    film.press(plus);
    row.show(film, i);
    film.wait(1);
  }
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
      "number", {std::to_string(rows), "x", std::to_string(columns), "=", std::to_string(rows * columns)}, 430, 0.9);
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
