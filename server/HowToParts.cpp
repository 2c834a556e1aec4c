#include "server/HowToParts.hpp"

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

// The last bar of the row; it stands on a point in its middle. The line of "say" that comes next.
std::size_t cutAndPaint(FilmMaker& film, const Json& entry, Point foot, double scale) {
  const auto bar = [](int painted, int parts) {
    return Json{{"parts", std::to_string(painted) + "/" + std::to_string(parts)},
                {"size", numberText(BAR_WIDTH) + " " + numberText(BAR_HEIGHT)},
                {"by", "foot"}};
  };
  const Point middle = foot - Point{0, BAR_HEIGHT * scale / 2};
  const Point plus = middle + Point{BAR_WIDTH * scale / 2 + 30, 0};
  const auto cuts = asInts(member(entry, "cuts"));
  const bool comesCut = cuts.size() == 1;  // as decimal bars do
  auto whole = film.add(bar(0, comesCut ? cuts.front() : 1), foot, scale);
  if (!comesCut) film.add({{"picture", "PlusButton"}}, plus, 0.8);
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  for (const int parts : comesCut ? std::vector<int>() : cuts) {
    film.press(plus);
    film.replace(whole, bar(0, parts));
    film.wait(0.4);
  }
  film.listen();
  if (!entry.contains("painted")) return 2;
  sayLine(film, entry, 2);
  const int parts = lastOf(cuts);
  const int painted = countOf(entry, "painted");
  for (int part = 0; part < painted; ++part) {
    film.press(middle + Point{BAR_WIDTH * scale * ((part + 0.5) / parts - 0.5), 6});
    film.replace(whole, bar(part + 1, parts));
    film.wait(0.3);
  }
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
  const bool sign = row.values.at(asked).kind == "number" && !isNumber(row.values[asked].text);
  for (std::size_t i = 0; i < values.size(); ++i) {
    if (i != asked || !(paints || sign)) row.show(film, i);
    if ((i != asked || paints) && i < numbers.size())
      addAmount(film, numbers[i], {row.places[i].x, NUMBERS}, NUMBER_SCALE);
  }
  if (paints) return checkAnswer(film, entry, cutAndPaint(film, entry, row.places[asked], scale));
  const Point place = sign ? row.places[asked] - Point{0, filmLayout::TILE * row.scales[asked] / 2}
                           : Point{row.places[asked].x, NUMBERS};
  const FilmBlank blank(film, sign ? values[asked] : numbers.at(asked), place, sign ? row.scales[asked] : NUMBER_SCALE);
  const auto askedBelow = addQuestion(film, asTexts(member(entry, "question")));
  FilmTray tray(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  blank.fill(tray);
  film.listen();
  std::size_t line = 2;
  for (const FilmBlank& further : askedBelow) {
    sayLine(film, entry, line++);
    further.fill(tray);
    film.listen();
  }
  tray.lower();
  checkAnswer(film, entry, line);
}

}  // namespace om
