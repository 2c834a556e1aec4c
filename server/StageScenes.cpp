/*
 * Plays the scenes that explain a stage, each with pictures and spoken lines. The entry's scene
 * name picks one function from a table; it reads its values from the entry, puts parts into the
 * film and says the entry's lines by their index. The film is the state they all share, and the
 * order of calls on it is the order in time: a line is begun, parts come in or move, and listen()
 * closes the step before the next line. Two helper classes keep the parts that later steps move or
 * take away, so their methods have to be called in the order of the story.
 */
#include "server/StageScenes.hpp"

#include <cstdint>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/FilmThings.hpp"

namespace om {

using namespace filmLayout;

namespace {

// y grows downwards, so what stands higher is FLOOR minus something.
constexpr double FLOOR = 395;
constexpr double SENTENCE = 440;  // middle of the numbers beneath

using Part = FilmMaker::Part;

std::string kindOf(const Json& entry) { return asText(member(entry, "kind")); }
// An entry without a scale is shown at 1.
double scaleOf(const Json& entry) { return toNumber(asText(member(entry, "scale"), "1")); }

// Values one after the other, each named, with its number beneath.
void showRow(FilmMaker& film, const Json& entry) {
  const auto values = asTexts(member(entry, "values"));
  const FilmRow row(kindOf(entry), values, FLOOR, scaleOf(entry), 14);
  for (std::size_t i = 0; i < values.size(); ++i) {
    // The value is named first, then it and its number come in, and the next one waits for
    // listen().
    film.say(values[i]);
    row.show(film, i);
    film.add({{"number", values[i]}}, {row.places[i].x, SENTENCE}, 0.6);
    film.listen();
  }
  sayLine(film, entry, 0);
  film.listen();
}

// The places of a number come in one by one and then move together.
void showPlaces(FilmMaker& film, const Json& entry) {
  const auto values = asTexts(member(entry, "values"));
  // The same values are laid out twice, wide and close. Parts are shown at the places of the first
  // and later move to those of the second, index by index.
  const FilmRow apart(kindOf(entry), values, FLOOR, scaleOf(entry), 70);
  const FilmRow together(kindOf(entry), values, FLOOR, scaleOf(entry), 8);
  std::vector<Part> parts;
  std::vector<Part> numbers;
  std::int64_t sum = 0;
  for (std::size_t i = 0; i < values.size(); ++i) {
    film.say(values[i]);
    parts.push_back(apart.show(film, i));
    numbers.push_back(film.add({{"number", values[i]}}, {apart.places[i].x, SENTENCE}, 0.6));
    film.listen();
    // The places add up to the number itself: 100, 30 and 5 give 135, which takes the place of the
    // single numbers at the end.
    sum += toInt(values[i]);
  }
  sayLine(film, entry, 0);
  // There is no wait within the loop, so all parts set out at the same time. The wait after it is
  // as long as the fading, so the sum doesn't come in over the old numbers.
  for (std::size_t i = 0; i < parts.size(); ++i) {
    film.move(parts[i], together.places[i]);
    film.move(numbers[i], {MIDDLE, SENTENCE});
    film.fade(numbers[i], 0, 0.7);
  }
  film.wait(0.7);
  film.add({{"number", std::to_string(sum)}}, {MIDDLE, SENTENCE}, 0.8);
  film.listen();
}

// A sentence comes in bit by bit while it is said. names: what is written under its parts, if not the fractions.
void showSentence(FilmMaker& film, const Json& entry) {
  const auto texts = asTexts(member(entry, "values"));
  const auto names = asTexts(member(entry, "names"));
  const FilmRow row(kindOf(entry), texts, 300, scaleOf(entry), 12);
  const double begun = film.seconds();
  sayLine(film, entry, 0);
  // Has to be asked after the line was begun, as it depends on what is being said. A line of 4
  // seconds with 5 values gives each 0.8.
  const double step = film.silentIn() / static_cast<double>(texts.size());
  for (std::size_t i = 0; i < texts.size(); ++i) {
    row.show(film, i);
    // Signs get nothing beneath them. The names are still counted along with the signs, as both
    // lists share the index i.
    if (row.values[i].kind == "parts") {
      film.add({{"number", i < names.size() ? names[i] : texts[i]}}, {row.places[i].x, 340}, 0.6);
    }
    // Waits for a moment counted from the beginning, not for one step, so that small delays don't
    // add up: the third value ends at begun + 2.4 when the step is 0.8.
    film.wait(begun + step * static_cast<double>(i + 1) - film.seconds());
  }
  film.listen();
  sayLine(film, entry, 1);
  film.listen();
}

// The bars of a sentence such as 1/5 + 3/5 = 4/5, and the painted parts that are brought to the last one.
class PartBars {
 public:
  // The row and the cuts are made from _texts, which therefore has to be declared before them. The
  // cuts are the number behind the stroke of the last value: 5 for "4/5".
  PartBars(FilmMaker& film, const Json& entry)
      : _film(film),
        _texts(asTexts(member(entry, "values"))),
        _names(asTexts(member(entry, "names"))),
        _row("parts", _texts, FOOT, 1, 12),
        _cuts(toInt(lastOf(_texts).substr(lastOf(_texts).find('/') + 1))) {}

  // The bar of the result is still empty.
  void showQuestion() {
    // First value, sign, second value and equals sign; the result at index 4 is treated apart.
    for (std::size_t i = 0; i < RESULT; ++i) {
      _row.show(_film, i);
      if (_row.values.at(i).kind == "parts") name(i);
      _film.wait(0.5);
    }
    // A copy with another text keeps the size and the place of the result, with none of its parts
    // painted.
    FilmValue empty = _row.values.at(RESULT);
    empty.text = "0/" + std::to_string(_cuts);
    _film.add(empty.shown(), _row.places[RESULT]);
  }

  // All painted parts of a bar.
  void bring(std::size_t bar) {
    // One painted piece, as wide as one cut of the result bar, so that pieces from any bar fit
    // into it.
    const Json part = {{"parts", "1/1"}, {"size", numberText(width() / _cuts) + " " + numberText(height())}};
    for (int i = 0; i < toInt(_row.values[bar].text); ++i) {
      _brought.push_back(_film.add(part, partOf(bar, i)));
      // After the push the size less 1 is the index of this piece, and its slot too. In 1/5 + 3/5
      // the first bar fills slot 0, the second goes on with 1, 2 and 3.
      _film.move(_brought.back(), partOf(RESULT, static_cast<int>(_brought.size()) - 1), 0.6);
      _film.wait(0.35);
    }
  }

  // Takes from the end, so what stays fills the slots from the left without a gap. The count must
  // not exceed what was brought.
  void takeAway(int count) {
    _film.wait(0.4);
    for (; count > 0; --count) {
      _film.lift(lastOf(_brought));
      _brought.pop_back();
      _film.wait(0.4);
    }
  }

  void nameResult() { name(RESULT); }

 private:
  // Index of the result among five values: number, sign, number, equals sign, result.
  static constexpr std::size_t RESULT = 4;
  static constexpr double FOOT = 270;

  [[nodiscard]] double width() const { return _row.values[RESULT].width(); }
  [[nodiscard]] double height() const { return _row.values[RESULT].height(); }
  [[nodiscard]] Point partOf(std::size_t bar, int part) const {
    // Middle of a piece, counted from the left: with 5 cuts and a width of 100, piece 0 lies at
    // -40 and piece 4 at 40 from the middle of the bar. Places are at the foot, hence half the
    // height upwards.
    return _row.places[bar] + Point{width() * ((part + 0.5) / _cuts - 0.5), -height() / 2};
  }
  void name(std::size_t bar) {
    const std::string& text = bar < _names.size() ? _names[bar] : _texts[bar];
    _film.add({{"number", text}}, {_row.places[bar].x, FOOT + 40}, 0.6);
  }

  FilmMaker& _film;
  std::vector<std::string> _texts;
  std::vector<std::string> _names;  // if not the fractions
  FilmRow _row;
  int _cuts;
  // In the order of their slots in the result bar.
  std::vector<Part> _brought;
};

// Calculating with parts of the same size.
void showParts(FilmMaker& film, const Json& entry) {
  const auto texts = asTexts(member(entry, "values"));
  PartBars bars(film, entry);
  sayLine(film, entry, 0);
  bars.showQuestion();
  film.listen();
  sayLine(film, entry, 1);
  if (texts.at(1) == "x") {
    // The first value has one character before its number, which is dropped. The second bar is
    // then brought that many times: three times 1/5 fills three slots.
    for (int i = 0; i < toInt(texts[0].substr(1)); ++i) bars.bring(2);
  } else {
    bars.bring(0);
    if (texts[1] == "+") bars.bring(2);
    // In 3/5 - 1/5 all three parts are brought first, then one of them is lifted off.
    if (texts[1] == "-") bars.takeAway(toInt(texts[2]));
  }
  film.wait(0.4);
  bars.nameResult();
  film.listen();
  sayLine(film, entry, 2);
  film.listen();
}

// Where the units of a pile and of equal groups lie: dots on cards, or the units of bars one on the other.
struct Units {
  bool bars;
  // Number of groups. Units are dealt out by the remainder of this number, so it must not be 0.
  int times;
  int each;

  [[nodiscard]] Json shown() const {
    if (bars) return {{"picture", "assets.numberbars.v.Bar1"}};
    return {{"panel", "24 24"}, {"colour", "#61a6e2"}, {"line", "#2b6396"}};
  }
  // The groups end at the right at 590, however many there are: three have their middles at 340,
  // 440 and 540.
  [[nodiscard]] double groupX(int group) const { return 590 - 100 * (times - 0.5 - group); }
  [[nodiscard]] Point inGroup(int unit) const {
    // Units are dealt out in turn: with three groups unit 7 goes to group 1 (7 % 3) and lies there
    // at place 2 (7 / 3).
    const int group = unit % times;
    const int place = unit / times;
    if (bars) return {groupX(group), FLOOR - 14 - 20.4 * place};
    // Two columns 32 apart that begin 16 left of the middle lie evenly around it.
    return inRows(groupX(group) - 16, place, 2);
  }
  [[nodiscard]] Point inPile(int unit) const {
    if (bars) return {110, FLOOR - 14 - 20.4 * unit};
    return inRows(70, unit, 4);
  }
  // Dots, row by row from below.
  [[nodiscard]] static Point inRows(double left, int dot, int columns) {
    constexpr double STEP = 32;
    // With four columns dot 5 lies in row 1, column 1.
    const int row = dot / columns;
    return {left + STEP * (dot % columns), FLOOR - 24 - STEP * row};
  }
};

// Equal groups are put together, or a pile is shared out.
void showGroups(FilmMaker& film, const Json& entry) {
  const bool share = member(entry, "share") == true;
  const Units units{kindOf(entry) == "bars", countOf(entry, "times"), countOf(entry, "each")};
  const int all = units.times * units.each;
  if (!units.bars) {
    const auto card = [](const char* size) { return Json{{"panel", size}, {"line", "#9cc3e0"}}; };
    for (int group = 0; group < units.times; ++group) film.add(card("84 130"), {units.groupX(group), FLOOR - 57});
    film.add(card("146 130"), {118, FLOOR - 57});
  }
  std::vector<Part> parts;
  for (int unit = 0; unit < all; ++unit) {
    // All units start where they don't belong in the end: in the pile when it is shared out,
    // otherwise in their groups.
    const Point at = share ? units.inPile(unit) : units.inGroup(unit);
    parts.push_back(film.add(units.shown(), at, units.bars ? 0.6 : 1));
  }
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  for (int unit = 0; unit < all; ++unit) {
    // One group after the other, or the pile, each from its top.
    const int row = units.each - 1 - unit % units.each;
    // With 3 groups of 4, unit 0 has row 3 and moves part 9, the top of group 0; then come 6, 3
    // and 0, and unit 4 goes on with part 10 in group 1. When sharing, it simply runs from 11 down
    // to 0.
    const int moved = share ? all - 1 - unit : row * units.times + unit / units.each;
    // Targets are taken in rising order, so a pile grows from below and shared units go to the
    // groups in turn.
    const Point to = share ? units.inGroup(unit) : units.inPile(unit);
    film.move(parts.at(static_cast<std::size_t>(moved)), to, 0.4);
    // Shorter than the move, so the next unit sets out while this one is still on its way.
    film.wait(0.22);
  }
  film.listen();
  const std::string times = std::to_string(units.times);
  const std::string each = std::to_string(units.each);
  const std::string total = std::to_string(all);
  const FilmRow sentence("number",
                         share ? std::vector<std::string>{total, "÷", times, "=", each}
                               : std::vector<std::string>{times, "x", each, "=", total},
                         SENTENCE + 19, 0.6);
  sentence.showAll(film);
  sayLine(film, entry, 2);
  film.listen();
}

// Jumps on a number line, each said while it is drawn.
void showJumps(FilmMaker& film, const Json& entry) {
  const FilmLine line(film, entry, 320);
  const auto stops = asTexts(member(entry, "stops"));
  const auto labels = asTexts(member(entry, "values"));
  film.add({{"picture", "assets.types.numberLines.GreenPoint"}}, line.at(toNumber(stops.at(0))));
  sayLine(film, entry, 0);
  film.listen();
  for (std::size_t i = 1; i < stops.size(); ++i) {
    sayLine(film, entry, i);
    // Labels belong to the jumps, of which there is one less than stops; a missing one leaves the
    // jump without text.
    line.jump(toNumber(stops[i - 1]), toNumber(stops[i]), i <= labels.size() ? labels[i - 1] : "");
    film.listen();
  }
  sayLine(film, entry, stops.size());
  film.listen();
}

// Squares row by row.
void showGrid(FilmMaker& film, const Json& entry) {
  const int rows = countOf(entry, "rows");
  const int columns = countOf(entry, "columns");
  constexpr double CELL = 56;
  const Json row = {{"grid", "1x" + std::to_string(columns)}, {"size", numberText(CELL)}};
  for (int i = 0; i < rows; ++i) {
    // Line i is said with row i, so the closing line has the index rows.
    sayLine(film, entry, static_cast<std::size_t>(i));
    const auto part = film.add(row, {MIDDLE, 150 + CELL * i});
    film.draw(part, 0.8);
    // The total so far, right of the row: with 6 columns 6, 12, 18.
    film.add({{"number", std::to_string(columns * (i + 1))}}, {MIDDLE + CELL * columns / 2 + 40, 150 + CELL * i}, 0.6);
    film.wait(0.8);
    film.listen();
  }
  const FilmRow sentence("number",
                         {std::to_string(rows), "x", std::to_string(columns), "=", std::to_string(rows * columns)},
                         SENTENCE + 19, 0.7);
  sentence.showAll(film);
  sayLine(film, entry, static_cast<std::size_t>(rows));
  film.listen();
}

// Tens and ones as single bars, beside the written calculation.
class Columns {
 public:
  explicit Columns(FilmMaker& film) : _film(film) {}

  void addTens(int count) {
    // The place is taken from the size before the push, so new tens go on to the right of those
    // already there.
    for (int i = 0; i < count; ++i) _tens.push_back(_film.add(bar("10"), tensPlace(_tens.size()), SCALE));
  }
  void addOnes(int count, std::size_t column) {
    for (int i = 0; i < count; ++i) {
      // Places are counted from the foot of the column, not from the ones already shown, so the
      // column has to be empty.
      _ones.push_back(_film.add(bar("1"), onesPlace(column, static_cast<std::size_t>(i)), SCALE));
    }
  }

  // Ones of the second column complete the ten of the first, which goes over to the tens.
  void carryTen(std::size_t first) {
    // first is the number of ones in the first column. For 27 + 15 it is 7, and of 12 ones those
    // at 7, 8 and 9 cross over; 10 and 11 then sink to the foot of their column. With fewer than
    // ten ones at() throws.
    for (std::size_t i = first; i < 10; ++i) {
      _film.move(_ones.at(i), onesPlace(0, i), 0.4);
      _film.wait(0.3);
    }
    for (std::size_t i = 10; i < _ones.size(); ++i) _film.move(_ones[i], onesPlace(1, i - 10), 0.4);
    _film.wait(0.5);
    // The ten is laid over the ones before they vanish at once, so they seem to become it. It
    // isn't kept in _tens and the faded ones stay in _ones, so nothing may be added or taken away
    // afterwards.
    const Part ten = _film.add(bar("10"), onesPlace(0, 0), SCALE);
    _film.wait(0.4);
    for (std::size_t i = 0; i < 10; ++i) _film.fade(_ones.at(i), 0, 0);
    _film.move(ten, tensPlace(_tens.size()), 1);
    _film.wait(1);
  }

  // The last ten becomes ones.
  void openTen() {
    const Part ten = lastOf(_tens);
    _tens.pop_back();
    _film.move(ten, onesPlace(0, 0), 1);
    _film.wait(1);
    // The ones appear while the ten is still there, and it goes only after them. They stand last
    // in _ones, so takeAway begins with them.
    addOnes(10, 0);
    _film.wait(0.4);
    _film.fade(ten, 0, 0);
  }

  void takeAway(int tens, int ones) {
    // Takes the last ones first. In 42 - 17 the opened ten gives all 7, which leaves 3 + 2 ones
    // and, after one more ten, 2 tens: 25.
    for (; ones > 0; --ones) takeLast(_ones);
    for (; tens > 0; --tens) takeLast(_tens);
  }

 private:
  static constexpr double SCALE = 0.55;

  [[nodiscard]] static Json bar(const char* value) { return {{"bars", value}, {"by", "foot"}}; }
  [[nodiscard]] static Point tensPlace(std::size_t index) { return {50 + 42 * static_cast<double>(index), FLOOR}; }
  [[nodiscard]] static Point onesPlace(std::size_t column, std::size_t index) {
    // Single ones are 34 high before scaling, so they are stacked 18.7 apart.
    return {300 + 50 * static_cast<double>(column), FLOOR - 34 * SCALE * static_cast<double>(index)};
  }
  void takeLast(std::vector<Part>& parts) {
    _film.lift(lastOf(parts));
    _film.wait(0.3);
    parts.pop_back();
  }

  FilmMaker& _film;
  std::vector<Part> _tens;
  // In the order they were added, not by column; carryTen and takeAway rely on it.
  std::vector<Part> _ones;
};

// Written calculation, with the ten that is carried over or opened. values: both numbers with their sign, and the
// result.
void showColumns(FilmMaker& film, const Json& entry) {
  constexpr double DIGITS = 540;
  const auto values = asTexts(member(entry, "values"));
  // at() throws when there are fewer than five values, before the first of them is read.
  const std::string& result = values.at(4);
  const int first = toInt(values[0]);
  const int second = toInt(values[2]);
  film.add({{"number", values[0]}}, {DIGITS, 180}, 0.9);
  film.add({{"number", values[1]}}, {DIGITS - 70, 250}, 0.7);
  film.add({{"number", values[2]}}, {DIGITS, 250}, 0.9);
  film.add({{"panel", "140 6"}}, {DIGITS - 24, 290});

  Columns columns(film);
  columns.addTens(first / 10);
  // When taking away, the ones stand in the second column, since the first is where the opened ten
  // will come apart.
  columns.addOnes(first % 10, values[1] == "+" ? 0 : 1);
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  if (values[1] == "+") {
    columns.addTens(second / 10);
    columns.addOnes(second % 10, 1);
    film.listen();
    sayLine(film, entry, 2);
    columns.carryTen(static_cast<std::size_t>(first % 10));
  } else {
    columns.openTen();
    film.listen();
    sayLine(film, entry, 2);
    columns.takeAway(second / 10, second % 10);
  }
  film.listen();
  film.add({{"number", result}}, {DIGITS, 330}, 0.9);
  sayLine(film, entry, 3);
  film.listen();
}

// At the button under the picture, which leads on.
void pointBelow(FilmMaker& film) {
  constexpr Point TIP{MIDDLE, 476};
  constexpr Point HOP{0, 34};
  constexpr double SECONDS = 0.45;
  const auto hand = film.add({{"picture", "Hand"}, {"by", "origin"}, {"turn", "1:180"}}, TIP - HOP, 1.2);
  // The hand begins raised, so the first hop has no way up. Four hops of twice 0.45 seconds take
  // 3.6 in all.
  for (int hop = 0; hop < 4; ++hop) {
    if (hop > 0) film.move(hand, TIP - HOP, SECONDS);
    film.wait(SECONDS);
    film.move(hand, TIP, SECONDS);
    film.wait(SECONDS);
  }
}

// What the program is about, and how to begin.
void showWelcome(FilmMaker& film, const Json& entry) {
  constexpr Point CENTRE{MIDDLE, 250};
  const auto face = film.add({{"picture", "parts.SmilingFace"}}, CENTRE, 2);
  sayLine(film, entry, 0);
  film.listen();
  film.fade(face, 0);
  const struct {
    Json shown;
    Point at;
    double scale;
  } models[] = {{{{"bars", "13"}}, {110, 250}, 0.6},
                {{{"card", "7"}}, {260, 250}, 1.1},
                {{{"jump", "110 60"}}, {405, 250}, 1},
                {{{"parts", "3/4"}, {"size", "110 90"}}, {550, 250}, 1}};
  std::vector<Part> parts;
  for (std::size_t i = 0; i < std::size(models); ++i) {
    sayLine(film, entry, i + 1);
    // The jump gets a ground to stand on, which is kept with the parts so that it fades with them.
    if (models[i].shown.contains("jump")) parts.push_back(film.add({{"panel", "130 6"}}, {405, 283}));
    parts.push_back(film.add(models[i].shown, models[i].at, models[i].scale));
    film.listen();
  }
  for (const Part part : parts) film.fade(part, 0);
  film.add({{"picture", "parts.SmilingFace"}}, CENTRE - Point{0, 60}, 2);
  sayLine(film, entry, std::size(models) + 1);
  // Called before listen(), so the hand hops while the last line is being said.
  pointBelow(film);
  film.listen();
}

}  // namespace

void playStageScene(FilmMaker& film, const Json& entry) {
  // A new scene needs a function with these two parameters and its name in this table.
  static const std::map<std::string, void (*)(FilmMaker&, const Json&)> SCENES = {
      {"row", showRow},     {"places", showPlaces},   {"sentence", showSentence},
      {"parts", showParts}, {"groups", showGroups},   {"jumps", showJumps},
      {"grid", showGrid},   {"columns", showColumns}, {"welcome", showWelcome}};
  const auto scene = SCENES.find(asText(member(entry, "scene")));
  if (scene != SCENES.end()) scene->second(film, entry);
}

}  // namespace om
