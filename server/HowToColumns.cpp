#include "server/HowToColumns.hpp"

#include <optional>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HowToThings.hpp"

namespace om {

namespace {

constexpr double CARDS = 0.62;  // their scale
constexpr double NUMBERS = 0.9;
constexpr double ONES = 379;
constexpr double TENS = 315;
constexpr double SIGN = 245;
constexpr double ROWS[] = {124, 206, 296};  // on which the cards stand
constexpr double BUTTONS = 24;

// With cards, or with the digits of numbers.
class ColumnTask {
 public:
  ColumnTask(FilmMaker& film, const Json& entry)
      : _film(film),
        _adds(asTexts(member(entry, "values")).at(1) == "+"),
        _digitByDigit(member(entry, "digitByDigit") == true),
        _cards(asText(member(entry, "trayKind")) == "card") {
    const auto values = asTexts(member(entry, "values"));
    _first = toInt(values.at(0));
    const int second = toInt(values.at(2));
    add(_first % 10, {ONES, ROWS[0]});
    _tens = add(_first / 10 * 10, {TENS, ROWS[0]});
    add(second % 10, {ONES, ROWS[1]});
    add(second / 10 * 10, {TENS, ROWS[1]});
    film.add({{"number", values.at(1)}}, {SIGN, ROWS[1] - 38}, 0.7);
    film.add({{"panel", "190 5"}}, {(SIGN + ONES) / 2 + 8, ROWS[1] + 7});
    _blank = addBlank(ONES);
    if (!_digitByDigit) return;
    const std::string value = _adds && !_cards ? "1" : "10";
    _button = {film.add({{"picture", "checkingCircleFilled"}}, button(), 1.3),
               film.add({{"picture", "assets.types.fractions.echangeToggleNumber" + value}}, button(), 0.9)};
  }

  // The ten that goes over to the tens, or comes down to the ones.
  void exchange() {
    constexpr double SECONDS = 0.8;
    constexpr double SMALL = 0.55;
    if (_digitByDigit) {
      _film.press(button());
      _film.rest();  // it would lie over the digits that are spoken of next
    }
    for (const auto part : _button) _film.fade(part, 0);
    if (!_adds) _film.replace(_tens, shown(_first / 10 * 10 - 10));
    const Point from{_adds ? ONES : TENS, ROWS[0]};
    const auto ten = _adds || _cards ? add(10, from) : _film.add({{"number", "10"}, {"by", "foot"}}, from, scale());
    _film.scale(ten, SMALL * scale(), SECONDS);
    _film.move(ten, button() + Point{0, 21}, SECONDS);
    _film.wait(SECONDS);
  }

  void answer(FilmTray& tray, int digit, bool tens) {
    const int value = tens ? 10 * digit : digit;
    auto part = tray.carry(std::to_string(value), {tens ? TENS : ONES, ROWS[2]}, scale());
    _film.fade(_blank, 0);
    if (!_cards) _film.replace(part, shown(value));
    if (!tens) _blank = addBlank(TENS);  // it is one blank, which grows
  }

 private:
  [[nodiscard]] Point button() const { return {_adds ? TENS : ONES, BUTTONS}; }
  [[nodiscard]] double scale() const { return _cards ? CARDS : NUMBERS; }
  [[nodiscard]] Json shown(int value) const {
    const std::string text = std::to_string(value);
    return {{_cards ? "card" : "number", _cards ? text : text.substr(0, 1)}, {"by", "foot"}};
  }
  FilmMaker::Part addBlank(double x) {
    return _film.add({{"blank", _cards ? "60 82" : "62 62"}, {"by", "foot"}}, {x, ROWS[2] + 3});
  }
  FilmMaker::Part add(int value, Point foot) { return _film.add(shown(value), foot, scale()); }

  FilmMaker& _film;
  bool _adds;
  bool _digitByDigit;
  bool _cards;
  int _first = 0;
  FilmMaker::Part _tens = 0;
  FilmMaker::Part _blank = 0;
  std::vector<FilmMaker::Part> _button;
};

}  // namespace

void useColumns(FilmMaker& film, const Json& entry) {
  ColumnTask task(film, entry);
  FilmTray tray(film, entry);
  const auto values = asTexts(member(entry, "values"));
  const int result = toInt(values.at(4));
  const bool adds = values.at(1) == "+";
  sayLine(film, entry, 0);
  film.listen();
  sayLine(film, entry, 1);
  if (!adds) {
    task.exchange();
    film.listen();
    sayLine(film, entry, 2);
  }
  task.answer(tray, result % 10, false);
  std::optional<FilmTray> tens;  // digit by digit, the tray has the next place then
  if (member(entry, "digitByDigit") == true) {
    Json further = entry;
    further["tray"] = Json::array();
    for (const int value : asInts(member(entry, "tray"))) further["tray"].push_back(10LL * value);
    tens.emplace(film, further);
  }
  film.listen();
  if (adds) {
    sayLine(film, entry, 2);
    task.exchange();
    film.listen();
  }
  sayLine(film, entry, 3);
  task.answer(tens ? *tens : tray, result / 10, true);
  film.listen();
  tray.lower();
  if (tens) tens->lower();
  checkAnswer(film, entry, 4);
}

}  // namespace om
