#include "server/HowToColumns.hpp"

#include <map>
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
constexpr double POINT_ROOM = 16;           // so much farther apart are digits with a decimal point between them
constexpr double ROWS[] = {124, 206, 296};  // on which the cards stand
constexpr double BUTTONS = 24;

enum class Row : char { First, Second, Result };

// A sentence of two numbers with two digits, written with cards or with digits.
class Columns {
 public:
  // aside: from the middle of the picture.
  Columns(FilmMaker& film, const Json& entry, bool cards, double aside)
      : _film(film),
        _adds(asTexts(member(entry, "values")).at(1) == "+"),
        _cards(cards),
        _pointRoom(member(entry, "tenths") == true ? POINT_ROOM : 0),
        _aside(aside) {
    const auto values = asTexts(member(entry, "values"));
    _first = toInt(values.at(0));
    _tens = write(_first, Row::First);
    const double half = cards ? 38 : filmLayout::TILE * NUMBERS / 2;  // of the row's height
    const double sign = SIGN - _pointRoom;
    _film.add({{"number", values.at(1)}}, {aside + sign, ROWS[1] - half}, cards ? 0.7 : NUMBERS);
    _film.add({{"panel", numberText(190 + _pointRoom) + " 5"}}, {aside + (sign + ONES) / 2 + 8, ROWS[1] + 7});
    if (asksForBoth(entry)) {
      askFor(Row::Second, false);
    } else {
      write(toInt(values.at(2)), Row::Second);
    }
    askFor(Row::Result, false);
    if (member(entry, "digitByDigit") != true) return;
    const std::string value = _adds && !_cards ? "1" : "10";
    _button = {film.add({{"picture", "checkingCircleFilled"}}, button(), 1.3),
               film.add({{"picture", "assets.types.fractions.echangeToggleNumber" + value}}, button(), 0.9)};
    constexpr double OFF = 0.4;
    film.fade(_button.front(), OFF, 0);
    film.fade(_button.back(), 2 * OFF, 0);
  }

  // Not only what is left, but also what is taken away.
  [[nodiscard]] static bool asksForBoth(const Json& entry) { return asInts(member(entry, "blank")).size() > 1; }

  [[nodiscard]] Point button() const { return {_aside + (_adds ? TENS - _pointRoom : ONES), BUTTONS}; }

  // The ten that goes over to the tens, or comes down to the ones. Does not wait.
  void exchange() {
    constexpr double SMALL = 0.55;
    if (!_adds) _film.replace(_tens, shown(_first / 10 * 10 - 10));
    const bool staysButton = !_button.empty() && !_cards;
    for (const auto part : _button) _film.fade(part, staysButton ? 1 : 0);
    if (staysButton) return;
    const Point from = place(Row::First, _adds);
    const auto ten = _adds || _cards ? _film.add(shown(10), from, scale())
                                     : _film.add({{"number", "10"}, {"by", "foot"}}, from, scale());
    _film.scale(ten, SMALL * scale(), EXCHANGE_SECONDS);
    _film.move(ten, button() + Point{0, 21}, EXCHANGE_SECONDS);
  }
  static constexpr double EXCHANGE_SECONDS = 0.8;

  // below: its numbers, that lie under the cards.
  void answer(FilmTray& tray, bool below, Row row, int number, bool tens) {
    const int value = tens ? number / 10 * 10 : number % 10;
    const std::string text = _pointRoom > 0 ? numberText(value / 10.0) : std::to_string(value);
    const Point to = place(row, !tens);
    auto part = below ? tray.carryNumber(text, to, scale()) : tray.carry(text, to, scale());
    _film.fade(_blanks[row], 0);
    if (!_cards) _film.replace(part, shown(value));
    if (tens) writePoint(row);
  }
  // Of each number there is one blank, which grows.
  void askForTens() {
    for (const auto& asked : _blanks) askFor(asked.first, true);
  }

 private:
  [[nodiscard]] double scale() const { return _cards ? CARDS : NUMBERS; }
  [[nodiscard]] Point place(Row row, bool ones) const {
    return {_aside + (ones ? ONES : TENS - _pointRoom), ROWS[static_cast<std::size_t>(row)]};
  }
  [[nodiscard]] Json shown(int value) const {
    const std::string text = std::to_string(value);
    return {{_cards ? "card" : "number", _cards ? text : text.substr(0, 1)}, {"by", "foot"}};
  }
  void askFor(Row row, bool tens) {
    const char* const size = _cards ? "60 82" : "62 62";
    _blanks[row] = _film.add({{"blank", size}, {"by", "foot"}}, place(row, !tens) + Point{0, 3});
  }
  FilmMaker::Part write(int number, Row row) {
    _film.add(shown(number % 10), place(row, true), scale());
    writePoint(row);
    return _film.add(shown(number / 10 * 10), place(row, false), scale());
  }
  void writePoint(Row row) {
    if (_pointRoom > 0) _film.add({{"panel", "8 8"}}, (place(row, true) + place(row, false)) * 0.5 - Point{0, 8});
  }

  FilmMaker& _film;
  bool _adds;
  bool _cards;
  double _pointRoom;  // 0 without a decimal point
  double _aside;
  int _first = 0;
  FilmMaker::Part _tens = 0;
  std::map<Row, FilmMaker::Part> _blanks;
  std::vector<FilmMaker::Part> _button;
};

// With cards, with digits, or for an entry with "numbers" with both.
class ColumnTask {
 public:
  ColumnTask(FilmMaker& film, const Json& entry)
      : _film(film), _entry(entry), _digitByDigit(member(entry, "digitByDigit") == true) {
    constexpr double APART = 125;
    const bool both = entry.contains("numbers");
    _ways.emplace_back(film, entry, asText(member(entry, "trayKind")) == "card", both ? -APART : 0);
    if (both) _ways.emplace_back(film, entry, false, APART);
    _trays.emplace_back(film, entry);
  }

  void exchange() {
    if (_digitByDigit) {
      _film.press(_ways.front().button());
      _film.rest();  // it would lie over the digits that are spoken of next
    }
    for (Columns& way : _ways) way.exchange();
    _film.wait(Columns::EXCHANGE_SECONDS);
  }
  void answer(Row row, const std::string& number, bool tens) {
    for (Columns& way : _ways) way.answer(_trays.back(), &way != &_ways.front(), row, toInt(number), tens);
  }
  void goOnToTens() {
    _film.rest();  // the hand would lie over what is spoken of
    for (Columns& way : _ways) way.askForTens();
    if (!_digitByDigit) return;
    Json further = _entry;  // the tray has the next place
    further["tray"] = Json::array();
    for (const auto& value : asTexts(member(_entry, "tray")))
      further["tray"].push_back(numberText(10 * toNumber(value)));
    _trays.emplace_back(_film, further);
  }
  void lowerTray() {
    for (FilmTray& tray : _trays) tray.lower();
  }

 private:
  FilmMaker& _film;
  const Json& _entry;
  bool _digitByDigit;
  std::vector<Columns> _ways;
  std::vector<FilmTray> _trays;
};

}  // namespace

void useColumns(FilmMaker& film, const Json& entry) {
  ColumnTask task(film, entry);
  const auto values = asTexts(member(entry, "values"));
  const bool adds = values.at(1) == "+";
  const bool asksForBoth = Columns::asksForBoth(entry);
  std::size_t line = 0;
  const auto next = [&] {
    film.listen();
    sayLine(film, entry, line++);
  };
  next();
  if (asksForBoth) {
    next();
    task.answer(Row::Second, values.at(2), false);
    film.rest();
  }
  next();
  if (!adds) {
    task.exchange();
    next();
  }
  task.answer(Row::Result, values.at(4), false);
  task.goOnToTens();
  next();
  if (adds) {
    task.exchange();
    next();
  }
  if (asksForBoth) task.answer(Row::Second, values.at(2), true);
  task.answer(Row::Result, values.at(4), true);
  film.listen();
  task.lowerTray();
  checkAnswer(film, entry, line);
}

}  // namespace om
