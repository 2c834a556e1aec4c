/*
 * Films a task with a row of bars or signs and the amounts beneath. useParts draws what is given
 * and then goes one of two ways. With "cuts", the asked bar is made on the spot by BarToMake, led
 * by cutAndPaint; otherwise a blank stands for the asked number or sign, and fillBlanks has it
 * filled from the tray. Both ways end in checkAnswer, which needs the index of the next line of
 * "say": cutAndPaint returns it, while fillBlanks keeps its own count.
 */
#include "server/HowToParts.hpp"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HowToThings.hpp"

namespace om {

namespace {

constexpr double FOOT = 134;     // on which the bars stand
constexpr double NUMBERS = 168;  // the middle of those beneath
constexpr double NUMBER_SCALE = 0.66;
constexpr double BAR_WIDTH = 130;
constexpr double BAR_HEIGHT = 64;

// A bar that is cut and painted; for more than a whole a further one comes beside it.
class BarToMake {
 public:
  // foot: of the first bar.
  BarToMake(FilmMaker& film, Point foot, double scale, int parts) : _film(film), _scale(scale), _parts(parts) {
    addBar(foot);
  }

  // offerCuts has to come first, since the plus is taken out of its optional here. Each entry is
  // the new number of parts and not a factor: 2 and 4 show halves, then quarters.
  void cutInto(const std::vector<int>& cuts) {
    for (const int parts : cuts) {
      _film.press(_film.place(*_plus));
      _parts = parts;
      _film.replace(_bars.back(), shown(0));
      _film.wait(0.4);
    }
  }
  void offerCuts() { _plus = _film.add({{"picture", "PlusButton"}}, besideBars(), 0.8); }

  void paint(int count) {
    for (int i = 0; i < count; ++i) {
      // Counts within the bar at hand: with 4 parts and a count of 5, i = 4 gives part 0 again, so
      // a new bar comes first and then shows "1/4".
      const int part = i % _parts;
      if (i > 0 && part == 0) grow();
      // The middle of the part, measured from the middle of the bar: the first of 4 lies at 0.125
      // - 0.5 = -0.375 of the width, 48.75 to the left at scale 1.
      const Point place = _film.place(_bars.back()) +
                          Point{BAR_WIDTH * _scale * ((part + 0.5) / _parts - 0.5), -0.8 * BAR_HEIGHT * _scale};
      _film.point(place);
      _film.count();
      _film.press(place);
      _film.replace(_bars.back(), shown(part + 1));
      _film.wait(0.3);
    }
  }

 private:
  [[nodiscard]] Json shown(int painted) const {
    return {{"parts", std::to_string(painted) + "/" + std::to_string(_parts)},
            {"size", numberText(BAR_WIDTH) + " " + numberText(BAR_HEIGHT)},
            {"by", "foot"}};
  }
  void addBar(Point foot) { _bars.push_back(_film.add(shown(0), foot, _scale)); }
  [[nodiscard]] Point besideBars() const {
    return _film.place(_bars.back()) + Point{BAR_WIDTH * _scale / 2 + 30, -BAR_HEIGHT * _scale / 2};
  }

  // Once a bar is full, a small one with a plus offers another.
  void grow() {
    constexpr double GAP = 8;
    const Point offer = besideBars() + Point{BAR_WIDTH * _scale / 4 + 30, 0};
    // At half the scale the bar is half as high, so a foot a quarter of the full height below the
    // offer brings its middle onto the plus.
    const auto small = _film.add(shown(0), offer + Point{0, BAR_HEIGHT * _scale / 4}, _scale / 2);
    const auto more = _film.add({{"picture", "PlusButton"}}, offer, 0.8);
    _film.count();
    _film.point(offer);
    _film.wait(0.5);
    _film.press(offer);
    _film.fade(small, 0);
    _film.fade(more, 0);
    addBar(_film.place(_bars.back()) + Point{BAR_WIDTH * _scale + GAP, 0});
    // Has to follow addBar, because besideBars measures from the last bar. A bar that came cut has
    // no such plus.
    if (_plus) _film.move(*_plus, besideBars(), 0.3);
    _film.wait(0.4);
  }

  FilmMaker& _film;
  double _scale;
  int _parts;
  std::vector<FilmMaker::Part> _bars;
  std::optional<FilmMaker::Part> _plus;
};

// The last bar of the row; it stands on a point in its middle. The line of "say" that comes next.
std::size_t cutAndPaint(FilmMaker& film, const Json& entry, Point foot, double scale) {
  const auto cuts = asInts(member(entry, "cuts"));
  // paint divides by the number of parts, so a 0 must not get through. The test for empty stands
  // first because min_element would then give end().
  if (cuts.empty() || *std::min_element(cuts.begin(), cuts.end()) < 1) throw std::out_of_range("cuts");
  const bool comesCut = cuts.size() == 1;  // as decimal bars do
  const int painted = entry.contains("painted") ? countOf(entry, "painted") : 0;
  // The last cut tells how many parts make a whole. To paint 5 of 4 takes a second bar, so the
  // first starts half a bar further left.
  const bool needsTwo = painted > lastOf(cuts);
  const Point first = foot - Point{needsTwo ? BAR_WIDTH * scale / 2 : 0, 0};
  BarToMake bar(film, first, scale, comesCut ? cuts.front() : 1);
  if (!comesCut) bar.offerCuts();
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  if (!comesCut) bar.cutInto(cuts);
  film.listen();
  if (painted == 0) return 2;
  sayLine(film, entry, 2);
  bar.paint(painted);
  film.listen();
  return 3;
}

}  // namespace

void useParts(FilmMaker& film, const Json& entry) {
  const auto values = asTexts(member(entry, "values"));
  const auto numbers = asTexts(member(entry, "numbers"));
  const double scale = toNumber(asText(member(entry, "scale")));
  const FilmRow row("parts", values, FOOT, scale);
  const bool paints = entry.contains("cuts");
  const auto asked = static_cast<std::size_t>(asInt(member(entry, "asked"), static_cast<int>(values.size()) - 1));
  // at() throws for an index outside the row, also for the -1 that empty "values" lead to.
  const bool sign = row.values.at(asked).kind == "number" && !isNumber(row.values[asked].text);
  for (std::size_t i = 0; i < values.size(); ++i) {
    if (i != asked || !(paints || sign)) row.show(film, i);
    if ((i != asked || paints) && i < numbers.size())
      addAmount(film, numbers[i], {row.places[i].x, NUMBERS}, NUMBER_SCALE);
  }
  if (paints) return checkAnswer(film, entry, cutAndPaint(film, entry, row.places[asked], scale));
  // A row's place is at the foot, but a blank wants its middle, so a sign goes up by half a tile.
  const Point place = sign ? row.places[asked] - Point{0, filmLayout::TILE * row.scales[asked] / 2}
                           : Point{row.places[asked].x, NUMBERS};
  std::vector<FilmBlank> blanks;
  // This blank goes before those of the "question", and fillBlanks keeps that order for its lines
  // of "say".
  blanks.emplace_back(film, sign ? values[asked] : numbers.at(asked), place, sign ? row.scales[asked] : NUMBER_SCALE);
  for (const FilmBlank& below : addQuestion(film, asTexts(member(entry, "question")))) blanks.push_back(below);
  fillBlanks(film, entry, blanks);
}

}  // namespace om
