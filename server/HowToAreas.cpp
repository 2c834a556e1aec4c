#include "server/HowToAreas.hpp"

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HowToThings.hpp"

namespace om {

namespace {

constexpr double DIGITS = 0.7;  // their scale
constexpr double DIGIT = filmLayout::TILE * DIGITS;
constexpr double LABELS = 0.42;  // the scale of the numbers at the areas
constexpr double BESIDE = 22;    // from an area to its numbers
constexpr double LEFT = 390;     // of the calculation
constexpr double WIDTH = 190;
constexpr std::array LINES = {34.0, 86.0, 142.0, 192.0, 250.0};  // the middle of its numbers
constexpr double FIRST_RULE = 114;
constexpr double LAST_RULE = 221;
constexpr std::array COLOURS = {"#c9e2f8", "#fdddb8"};

int sideOf(const std::string& text) {
  constexpr int MOST = 100;
  const int side = toInt(text);
  if (side < 1 || side > MOST) throw std::out_of_range("values");
  return side;
}

// One number of two digits is cut into its tens and its ones, and so is the rectangle of which it is one side.
class AreaTask {
 public:
  AreaTask(FilmMaker& film, const Json& entry) : _film(film) {
    const auto values = asTexts(member(entry, "values"));
    if (values.at(1) == "x") {
      multiply(sideOf(values[0]), sideOf(values.at(2)));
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
    Point ones;  // the middle of its last digit
    double scale;
    FilmMaker::Part box;
  };

  void multiply(int cut, int side) {
    constexpr double CELL = 21;
    constexpr Point CORNER{150, 44};
    constexpr double ONES = LEFT + WIDTH - DIGIT / 2;
    const double width = CELL * side;
    label(side, CORNER + Point{width / 2, -BESIDE});
    write(cut, {ONES, LINES[0]});
    write(side, {ONES, LINES[1]});
    sign("x", LINES[1]);
    rule(FIRST_RULE, LEFT + WIDTH);
    double y = CORNER.y;
    for (std::size_t i = 0; i < COLOURS.size(); ++i) {
      const int part = i == 0 ? cut / 10 * 10 : cut % 10;
      const double height = CELL * part;
      const Point middle{CORNER.x + width / 2, y + height / 2};
      panel(width, height - 2, middle, COLOURS.at(i));
      label(part * side, middle);
      label(part, {CORNER.x - BESIDE, middle.y});
      panel(WIDTH - DIGIT, DIGIT + 4, {LEFT + (WIDTH + DIGIT) / 2, LINES.at(2 + i)}, COLOURS.at(i));
      _steps.push_back({ask(part * side, {ONES, LINES.at(2 + i)})});
      y += height;
    }
    sign("+", LINES[3]);
    rule(LAST_RULE, LEFT + WIDTH);
    _steps.push_back({ask(cut * side, {ONES, LINES[4]})});
  }

  void divide(int whole, int side) {
    constexpr double CELL = 19;
    constexpr Point CORNER{60, 130};
    constexpr double ONES = LEFT + WIDTH - 2 * DIGIT;
    const int cut = whole / side;
    const int rest = whole - cut * side;
    const double middle = CORNER.y + CELL * side / 2;
    label(side, {CORNER.x - BESIDE, middle});
    write(whole, {ONES, LINES[1]});
    const double bracket = ONES - 1.5 * DIGIT - 10;
    panel(5, DIGIT + 8, {bracket, LINES[1]});
    panel(2 * DIGIT + 15, 5, {bracket + DIGIT + 5, LINES[1] - DIGIT / 2 - 4});
    write(side, {bracket - DIGIT / 2 - 10, LINES[1]});
    double x = CORNER.x;
    for (std::size_t i = 0; i < COLOURS.size(); ++i) {
      const int part = i == 0 ? cut / 10 * 10 : cut % 10;
      const double end = x + CELL * part;
      grid(side, part, {x, CORNER.y}, CELL);
      label(part * side, {(x + end) / 2, middle});
      _steps.push_back(
          {ask(part, {(x + end) / 2, CORNER.y - BESIDE}, LABELS), ask(part * side, {ONES, LINES.at(2 + i)})});
      x = end + 3;
    }
    grid(rest, 1, {x + CELL, CORNER.y}, CELL);
    label(rest, {x + 1.5 * CELL, CORNER.y - BESIDE});
    sign("-", LINES[3]);
    rule(LAST_RULE, ONES + DIGIT / 2);
    _film.add({{"text", "R"}, {"letters", "34"}, {"colour", "#ffffff"}}, {ONES + DIGIT, LINES[0]});
    _steps.push_back({ask(rest, {ONES, LINES[4]}), ask(rest, {ONES + 2 * DIGIT, LINES[0]})});
    _steps.push_back({ask(cut, {ONES, LINES[0]})});
  }

  void panel(double width, double height, Point middle, const std::string& colour = "#ffffff") {
    _film.add({{"panel", numberText(width) + " " + numberText(height)}, {"colour", colour}}, middle);
  }
  void grid(int rows, int columns, Point corner, double cell) {
    const std::string size = std::to_string(rows) + "x" + std::to_string(columns);
    _film.add({{"grid", size}, {"size", numberText(cell)}, {"by", "origin"}}, corner);
  }
  void rule(double y, double end) {
    constexpr double START = LEFT - DIGIT / 2;
    panel(end - START, 5, {(START + end) / 2, y});
  }
  void sign(const std::string& text, double y) { _film.add({{"number", text}}, {LEFT, y}, DIGITS); }
  void label(int number, Point middle) { _film.add({{"number", std::to_string(number)}}, middle, LABELS); }

  void write(int number, Point ones) {
    const std::string digits = std::to_string(number);
    for (std::size_t i = 0; i < digits.size(); ++i) {
      const auto place = static_cast<double>(digits.size() - 1 - i);
      _film.add({{"number", digits.substr(i, 1)}}, ones - Point{place * DIGIT, 0}, DIGITS);
    }
  }

  Blank ask(int number, Point ones, double scale = DIGITS) {
    const std::string side = numberText(filmLayout::TILE * scale);
    return {number, ones, scale, _film.add({{"blank", side + " " + side}}, ones)};
  }

  // At the areas a number stands as it lay in the tray, in the calculation digit by digit.
  void fill(const Blank& blank, FilmTray& tray) {
    const Point foot = blank.ones + Point{0, filmLayout::TILE * blank.scale / 2};
    for (const int part : {blank.number / 10 * 10, blank.number % 10}) {
      if (part == 0) continue;
      const auto tile = tray.carry(std::to_string(part), foot, blank.scale);
      _film.fade(blank.box, 0);
      if (part < 10 || blank.scale != DIGITS) continue;
      write(part, blank.ones);
      _film.fade(tile, 0);
    }
  }

  FilmMaker& _film;
  std::vector<std::vector<Blank>> _steps;
};

}  // namespace

void useAreas(FilmMaker& film, const Json& entry) {
  AreaTask task(film, entry);
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  for (std::size_t step = 0; step < task.steps(); ++step) {
    sayLine(film, entry, step + 1);
    task.play(step, tray);
    film.listen();
  }
  tray.lower();
  checkAnswer(film, entry, task.steps() + 1);
}

}  // namespace om
