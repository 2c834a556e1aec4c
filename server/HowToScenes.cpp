#include "server/HowToScenes.hpp"

#include <algorithm>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/FilmThings.hpp"

namespace om {

using namespace filmLayout;

namespace {

using Part = FilmMaker::Part;

constexpr Point CHECK{MIDDLE, 288};
constexpr double TRAY_TOP = 324;

// The hand presses the check button, and all is well: the entry's "sentence" in numbers, if it has one.
void check(FilmMaker& film, const Json& entry, std::size_t line) {
  const auto button = film.add({{"picture", "CheckBtn"}}, CHECK, 0.8);
  sayLine(film, entry, line);
  film.wait(0.4);
  film.press(CHECK);
  film.listen();
  film.fade(button, 0);
  film.rest();
  const FilmRow sentence("number", asTexts(member(entry, "sentence")), CHECK.y + 20, 0.65);
  sentence.showAll(film);
  const double left = sentence.places.empty() ? CHECK.x : sentence.places.front().x - 60;
  const auto face = film.add({{"picture", "parts.SmilingFace"}}, {left, CHECK.y}, 0.4);
  film.scale(face, 1);
  sayLine(film, entry, line + 1);
  film.listen();
}

// On which the values of a tray stand, so that the highest is in the middle of it.
double trayFoot(const std::string& kind, const std::vector<std::string>& texts, double scale) {
  constexpr double MIDDLE_OF_TRAY = TRAY_TOP + 77;
  double height = 0;
  for (const auto& text : texts) height = std::max(height, FilmValue(kind, text).height());
  return MIDDLE_OF_TRAY + height * scale / 2;
}

// The values that can be carried, as they lie in the tray.
class Tray {
 public:
  Tray(FilmMaker& film, const Json& entry)
      : Tray(film, asText(member(entry, "trayKind")), asTexts(member(entry, "tray")),
             toNumber(asText(member(entry, "trayScale")))) {}

  // Takes one out; another of the same value stays in the tray. A value has its place at its foot, but is taken by its
  // middle.
  void carry(const std::string& value, Point foot, double scale) {
    const auto index = static_cast<std::size_t>(std::find(_texts.begin(), _texts.end(), value) - _texts.begin());
    const Point grip{0, -_row.values.at(index).height() * _row.scales[index] / 2};
    _film.press(_row.places[index] + grip);
    const auto part = _row.show(_film, index);
    constexpr double SECONDS = 0.9;
    _film.scale(part, scale, SECONDS);
    _film.drag(part, foot, SECONDS, grip);
  }

 private:
  Tray(FilmMaker& film, const std::string& kind, const std::vector<std::string>& texts, double scale)
      : _film(film), _texts(texts), _row(kind, texts, trayFoot(kind, texts, scale), scale, 12) {
    constexpr double SCALE = 0.625;  // of the screen in the film
    film.add({{"picture", "BarsSlider"}, {"by", "origin"}}, {0, TRAY_TOP}, SCALE);
    _row.showAll(film);
  }

  FilmMaker& _film;
  std::vector<std::string> _texts;
  FilmRow _row;
};

// Values are carried from the tray into the blank at the end of a sentence. blanks: when there are several, one value
// fills them all.
void fillSentence(FilmMaker& film, const Json& entry) {
  constexpr double FOOT = 240;
  constexpr double BORDER = 4;
  const std::string kind = asText(member(entry, "kind"));
  const double scale = toNumber(asText(member(entry, "scale")));
  const FilmRow row(kind, asTexts(member(entry, "values")), FOOT, scale, 18);
  const std::size_t blank = row.values.size() - static_cast<std::size_t>(asInt(member(entry, "blanks"), 1));
  std::vector<Part> blanks;
  for (std::size_t i = 0; i < row.values.size(); ++i) {
    if (i < blank) {
      row.show(film, i);
      continue;
    }
    const double width = row.values[i].width() * scale + 2 * BORDER;
    const double height = row.values[i].height() * scale + 2 * BORDER;
    blanks.push_back(film.add({{"blank", numberText(width) + " " + numberText(height)}, {"by", "foot"}},
                              row.places[i] + Point{0, BORDER}));
  }
  Tray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();

  const auto drops = asTexts(member(entry, "drops"));
  const FilmRow dropped(kind, drops, FOOT, scale, 12 * scale);
  for (std::size_t i = 0; i < drops.size(); ++i) {
    sayLine(film, entry, i + 1);
    tray.carry(drops[i], dropped.places[i] + Point{row.places.at(blank).x - MIDDLE, 0}, scale);
    for (std::size_t more = blank + 1; more < row.values.size(); ++more) row.show(film, more);
    film.listen();
  }
  for (const Part part : blanks) film.fade(part, 0);
  check(film, entry, drops.size() + 1);
}

// A number is carried to its tick on a line with jumps.
void fillLine(FilmMaker& film, const Json& entry) {
  const FilmLine line(film, entry, 190);
  const auto stops = asTexts(member(entry, "stops"));
  const auto labels = asTexts(member(entry, "values"));
  const std::string& answer = lastOf(stops);
  const Point tick = line.at(toNumber(answer)) + Point{0, 50};
  const auto place = film.add({{"blank", "36 36"}, {"by", "foot"}}, tick + Point{0, 2});
  Tray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  for (std::size_t i = 1; i < stops.size(); ++i) {
    sayLine(film, entry, i);
    film.point(line.at(toNumber(stops[i - 1])));
    film.lead(line.at(toNumber(stops[i])), FilmLine::JUMP_SECONDS);
    line.jump(toNumber(stops[i - 1]), toNumber(stops[i]), labels.at(i - 1));
    film.listen();
  }
  sayLine(film, entry, stops.size());
  tray.carry(answer, tick, 0.5);
  film.fade(place, 0);
  film.listen();
  check(film, entry, stops.size() + 1);
}

// A bar is cut into parts, and some of them are painted. cuts: the parts after each press.
void cutAndPaint(FilmMaker& film, const Json& entry) {
  constexpr Point BAR{250, 180};
  constexpr double WIDTH = 240;
  constexpr Point PLUS{410, 180};
  const auto cuts = asInts(member(entry, "cuts"));
  const int painted = asInt(member(entry, "painted"));
  const auto bar = [](int paint, int parts) {
    return Json{{"parts", std::to_string(paint) + "/" + std::to_string(parts)}, {"size", numberText(WIDTH) + " 130"}};
  };
  auto whole = film.add(bar(0, 1), BAR);
  film.add({{"picture", "PlusButton"}}, PLUS);
  film.add({{"number", asText(member(entry, "number"))}}, {530, BAR.y}, 1.1);
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  for (const int parts : cuts) {
    film.press(PLUS);
    film.replace(whole, bar(0, parts));
    film.wait(0.4);
  }
  film.listen();
  sayLine(film, entry, 2);
  const int parts = lastOf(cuts);
  for (int part = 0; part < painted; ++part) {
    film.press({BAR.x + WIDTH * ((part + 0.5) / parts - 0.5), BAR.y + 10});
    film.replace(whole, bar(part + 1, parts));
    film.wait(0.3);
  }
  film.listen();
  check(film, entry, 3);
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
  check(film, entry, 3);
}

}  // namespace

void playHowTo(FilmMaker& film, const Json& entry) {
  static const std::map<std::string, void (*)(FilmMaker&, const Json&)> SCENES = {
      {"fillSentence", fillSentence}, {"fillLine", fillLine}, {"cutAndPaint", cutAndPaint}, {"pullGrid", pullGrid}};
  const auto scene = SCENES.find(asText(member(entry, "scene")));
  if (scene != SCENES.end()) scene->second(film, entry);
}

}  // namespace om
