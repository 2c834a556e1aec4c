/*
 * Plays the film of a written multiplication or division next to a rectangle cut into tens and
 * ones. Building the task draws the areas and the calculation with its known numbers, and collects
 * the blanks in steps, each step being what is filled during one spoken line. The steps are then
 * played in that order: every blank has its number brought from the tray in hundreds, tens and
 * ones. The tray is made after the task and shared by all steps.
 */
#include "server/HowToAreas.hpp"

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HowToThings.hpp"

namespace om {

namespace {

constexpr double LABELS = 0.42;  // the scale of the numbers at the areas
constexpr double BESIDE = 22;    // from an area to its numbers
constexpr double LEFT = 390;     // of the calculation
constexpr double WIDTH = 190;
constexpr std::array COLOURS = {"#c9e2f8", "#fdddb8", "#d3ebb9", "#dccbee"};

// A side outside 1 to 100 throws a logic_error, for which Films::make gives no film. This also
// keeps a zero divisor away from divide().
int sideOf(const std::string& text) {
  constexpr int MOST = 100;
  const int side = toInt(text);
  if (side < 1 || side > MOST) throw std::out_of_range("values");
  return side;
}

// Numbers of two digits are cut into their tens and their ones, and so is the rectangle of which they are the sides.
class AreaTask {
 public:
  AreaTask(FilmMaker& film, const Json& entry) : _film(film) {
    const auto values = asTexts(member(entry, "values"));
    // The at() comes before values[0], so an entry without values throws here instead of reading
    // past the end.
    if (values.at(1) == "x") {
      multiply(sideOf(values[0]), sideOf(values.at(2)), member(entry, "onlySum") == true);
    } else {
      divide(sideOf(values[0]), sideOf(values.at(2)));
    }
  }

  [[nodiscard]] std::size_t steps() const { return _steps.size(); }

  void play(std::size_t step, FilmTray& tray) {
    for (const Blank& blank : _steps[step]) fill(blank, tray);
  }

 private:
  struct Blank {
    int number;
    // Longer numbers extend to the left from here, so numbers of different length stay aligned at
    // their ones.
    Point ones;  // the middle of its last digit
    double scale;
    FilmMaker::Part box;
  };

  // onlySum: the areas of the parts are known.
  void multiply(int high, int wide, bool onlySum) {
    constexpr double CELL = 15;
    constexpr double STEP = 36;  // from line to line
    constexpr double RULE = 6;
    constexpr Point CORNER{100, 50};
    // Must be set before anything is written, because digit(), write() and ask() all measure with
    // it.
    _digits = 0.52;
    const double ones = LEFT + WIDTH - digit() / 2;
    double line = 26;
    write(high, {ones, line});
    write(wide, {ones, line += STEP});
    sign("x", line);
    rule(line + STEP / 2 + RULE / 2, LEFT + WIDTH);
    line += RULE;
    std::size_t colour = 0;
    Point corner = CORNER;
    for (const int rows : partsOf(high)) {
      label(rows, {CORNER.x - BESIDE, corner.y + CELL * rows / 2});
      for (const int columns : partsOf(wide)) {
        const Point size{CELL * columns, CELL * rows};
        const Point middle = corner + Point{size.x / 2, size.y / 2};
        // Only the first row of areas gets the numbers of the columns above it.
        if (corner.y == CORNER.y) label(columns, {middle.x, CORNER.y - BESIDE});
        panel(size.x - 2, size.y - 2, middle, COLOURS.at(colour));
        label(rows * columns, middle);
        line += STEP;
        // The strip begins one digit to the right of LEFT, which leaves the signs uncovered, and
        // has the colour of its area. Two numbers of at most two parts make at most four areas, so
        // the four colours are enough.
        panel(WIDTH - digit(), STEP, {LEFT + (WIDTH + digit()) / 2, line}, COLOURS.at(colour++));
        if (onlySum) {
          write(rows * columns, {ones, line});
        } else {
          _steps.push_back({ask(rows * columns, {ones, line})});
        }
        corner.x += size.x;
      }
      corner = {CORNER.x, corner.y + CELL * rows};
    }
    sign("+", line);
    rule(line + STEP / 2 + RULE / 2, LEFT + WIDTH);
    _steps.push_back({ask(high * wide, {ones, line + STEP + RULE})});
  }

  // The tens and the ones.
  [[nodiscard]] static std::vector<int> partsOf(int number) {
    std::vector<int> parts = {number / 10 * 10, number % 10};
    std::erase(parts, 0);
    return parts;
  }

  // For 47 divided by 3, cut is 15 and rest is 2. The first step asks for 10 and its area 30, the
  // second for 5 and 15, the third for the rest, both under the calculation and after the R, and
  // the last for the whole 15.
  void divide(int whole, int side) {
    constexpr double CELL = 19;
    constexpr Point CORNER{60, 130};
    constexpr std::array LINES = {34.0, 86.0, 142.0, 192.0, 250.0};  // the middle of its numbers
    constexpr double RULE = 221;
    const double ones = LEFT + WIDTH - 2 * digit();
    const int cut = whole / side;
    const int rest = whole - cut * side;
    const double middle = CORNER.y + CELL * side / 2;
    label(side, {CORNER.x - BESIDE, middle});
    write(whole, {ones, LINES[1]});
    // A whole of two digits reaches 1.5 digits to the left of the middle of its ones; the bracket
    // stands 10 beyond that.
    const double bracket = ones - 1.5 * digit() - 10;
    panel(5, digit() + 8, {bracket, LINES[1]});
    panel(2 * digit() + 15, 5, {bracket + digit() + 5, LINES[1] - digit() / 2 - 4});
    write(side, {bracket - digit() / 2 - 10, LINES[1]});
    double x = CORNER.x;
    std::size_t line = 2;
    for (const int part : partsOf(cut)) {
      const double end = x + CELL * part;
      grid(side, part, {x, CORNER.y}, CELL);
      label(part * side, {(x + end) / 2, middle});
      // The blank above the area has the scale LABELS, that in the calculation _digits; fill()
      // tells them apart by this.
      _steps.push_back({ask(part, {(x + end) / 2, CORNER.y - BESIDE}, LABELS),  //
                        ask(part * side, {ones, LINES.at(line++)})});
      x = end + 3;
    }
    // The cells that are left over stand as a single column, one cell apart from the rectangle.
    grid(rest, 1, {x + CELL, CORNER.y}, CELL);
    label(rest, {x + 1.5 * CELL, CORNER.y - BESIDE});
    sign("-", LINES[3]);
    rule(RULE, ones + digit() / 2);
    _film.add({{"text", "R"}, {"letters", "34"}, {"colour", "#ffffff"}}, {ones + digit(), LINES[0]});
    _steps.push_back({ask(rest, {ones, LINES[4]}), ask(rest, {ones + 2 * digit(), LINES[0]})});
    _steps.push_back({ask(cut, {ones, LINES[0]})});
  }

  [[nodiscard]] double digit() const { return filmLayout::TILE * _digits; }
  void panel(double width, double height, Point middle, const std::string& colour = "#ffffff") {
    _film.add({{"panel", numberText(width) + " " + numberText(height)}, {"colour", colour}}, middle);
  }
  void grid(int rows, int columns, Point corner, double cell) {
    const std::string size = std::to_string(rows) + "x" + std::to_string(columns);
    _film.add({{"grid", size}, {"size", numberText(cell)}, {"by", "origin"}}, corner);
  }
  void rule(double y, double end) {
    const double start = LEFT - digit() / 2;
    panel(end - start, 5, {(start + end) / 2, y});
  }
  void sign(const std::string& text, double y) { _film.add({{"number", text}}, {LEFT, y}, _digits); }
  void label(int number, Point middle) { _film.add({{"number", std::to_string(number)}}, middle, LABELS); }

  void write(int number, Point ones) {
    const std::string digits = std::to_string(number);
    for (std::size_t i = 0; i < digits.size(); ++i) {
      const auto place = static_cast<double>(digits.size() - 1 - i);
      _film.add({{"number", digits.substr(i, 1)}}, ones - Point{place * digit(), 0}, _digits);
    }
  }

  Blank ask(int number, Point ones) { return ask(number, ones, _digits); }
  // The box is a square for one digit, even when the number has more.
  Blank ask(int number, Point ones, double scale) {
    const std::string side = numberText(filmLayout::TILE * scale);
    return {number, ones, scale, _film.add({{"blank", side + " " + side}}, ones)};
  }

  // At the areas a number stands as it lay in the tray, in the calculation digit by digit.
  void fill(const Blank& blank, FilmTray& tray) {
    const Point foot = blank.ones + Point{0, filmLayout::TILE * blank.scale / 2};
    for (const int part : {blank.number / 100 * 100, blank.number % 100 / 10 * 10, blank.number % 10}) {
      if (part == 0) continue;
      const auto tile = tray.carry(std::to_string(part), foot, blank.scale);
      _film.fade(blank.box, 0);
      if (part < 10 || blank.scale != _digits) continue;
      write(part, blank.ones);
      _film.fade(tile, 0);
    }
  }

  FilmMaker& _film;
  double _digits = 0.7;  // their scale
  std::vector<std::vector<Blank>> _steps;
};

}  // namespace

void useAreas(FilmMaker& film, const Json& entry) {
  AreaTask task(film, entry);
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  for (std::size_t step = 0; step < task.steps(); ++step) {
    if (step > 0 && step + 1 == task.steps()) film.rest();  // the hand would lie over what is added
    sayLine(film, entry, step + 1);
    task.play(step, tray);
    film.listen();
  }
  tray.lower();
  checkAnswer(film, entry, task.steps() + 1);
}

}  // namespace om
