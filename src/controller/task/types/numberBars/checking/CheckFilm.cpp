#include "controller/task/types/numberBars/checking/CheckFilm.hpp"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "constants/Constants.hpp"
#include "controller/task/types/numberBars/BarController.hpp"
#include "controller/task/types/numberBars/checking/BarPile.hpp"

namespace om {

namespace {

constexpr double MOVE = CheckTimes::MOVE;
constexpr double PAUSE = CheckTimes::PAUSE;
constexpr double GAP = Constants::BAR_SPACER;
constexpr double PLACE_GAP = 2 * GAP;
constexpr double FAR = PLACE_GAP;  // shorter ways are gone quickly
constexpr int HIGHEST_PILE = 28;   // four sevens; of more, several piles stand side by side

using Bars = std::vector<std::size_t>;  // as numbered in the scenes

// The bars of one place on one side.
struct Column {
  Bars kept;
  Bars taken;
  bool piled = false;    // else the kept ones stand side by side
  bool covered = false;  // by the taken ones; else these stand beside them
};

using Side = std::array<Column, 4>;

Column& at(Side& side, Place place) { return side[static_cast<std::size_t>(place)]; }

// There is no bar of 12: ten of a place are one of the next.
std::vector<int> barsWorth(int sum, Place place) {
  const int ten = 10 * unitOf(place);
  std::vector<int> values(static_cast<std::size_t>(sum / ten), ten);
  if (sum % ten > 0) values.push_back(sum % ten);
  return values;
}

class FilmMaker {
 public:
  FilmMaker(const std::vector<SumPart>& parts, double equalsWidth, bool groups)
      : _equalsWidth(equalsWidth), _groups(groups) {
    for (const SumPart& part : parts) newBar(part.value);
    for (const bool right : {false, true}) seat(parts, right);
  }

  CheckFilm make() {
    _film.end = run();
    return std::move(_film);
  }

 private:
  CheckFilm::End run() {
    const int left = worth(_left);
    const int right = worth(_right);
    _small = left <= 10 && right <= 10;
    // A side of one column can be compared by its height; a side worth nothing has nothing that could meet the other.
    _byHeight = !_groups && (_small || left == 0 || right == 0);
    show(MOVE, PAUSE);
    for (Side* const side : {&_left, &_right}) {
      for (const Place place : PLACES) {
        if (!workOut(*side, place)) return CheckFilm::End::BelowZero;
      }
    }
    if (_byHeight) {
      if (worth(_left) != worth(_right)) partSurplus();
      show(0);
      return CheckFilm::End::Height;
    }
    meet();
    return CheckFilm::End::Meeting;
  }

  // --- Bars. ---

  std::size_t newBar(int value) {
    _now.bars.push_back({.value = value});
    raise({_now.bars.size() - 1});
    return _now.bars.size() - 1;
  }
  void raise(const Bars& bars) {
    for (const std::size_t bar : bars) _now.bars[bar].layer = ++_top;
  }
  void hide(const Bars& bars) {
    for (const std::size_t bar : bars) _now.bars[bar].alpha = 0;
  }
  [[nodiscard]] int worth(const Bars& bars) const {
    return std::accumulate(bars.begin(), bars.end(), 0,
                           [this](int sum, std::size_t bar) { return sum + _now.bars[bar].value; });
  }
  [[nodiscard]] int worth(const Side& side) const {
    int sum = 0;
    for (const Column& column : side) sum += worth(column.kept) - worth(column.taken);
    return sum;
  }

  // Every part goes to its place. But 10 - 3 and 100 - 30 are taken from the ten or the hundred itself, without opening
  // it first.
  void seat(const std::vector<SumPart>& parts, bool right) {
    Side& side = right ? _right : _left;
    for (std::size_t i = 0; i < parts.size(); ++i) {
      if (parts[i].right != right) continue;
      Column& column = at(side, placeOf(parts[i].value));
      (parts[i].taken ? column.taken : column.kept).push_back(i);
    }
    for (const Place below : {Place::Ones, Place::Tens}) {
      Column& whole = at(side, above(below));
      Column& column = at(side, below);
      std::size_t kept = 0;
      std::size_t taken = 0;
      for (const Column& each : side) {
        kept += each.kept.size();
        taken += each.taken.size();
      }
      const bool single = kept == 1 && worth(whole.kept) == unitOf(above(below));
      if (single && taken > 0 && taken == column.taken.size()) std::swap(whole.kept, column.kept);
    }
  }

  // --- Working out. ---

  // False: more is taken away than there is.
  bool workOut(Side& side, Place place) {
    Column& column = at(side, place);
    pile(column, place);
    if (!column.taken.empty()) {
      while (worth(column.kept) < worth(column.taken) && open(side, above(place))) fetch(side, place);
      cover(column);
      if (worth(column.kept) < worth(column.taken)) return false;
      takeAway(side, place);
    }
    while (trade(side, place)) {
    }
    dropZeros(side);
    return true;
  }

  void pile(Column& column, Place place) {
    if (column.piled || column.kept.empty()) return;
    column.piled = true;
    if (column.kept.size() < 2) return;
    raise(column.kept);
    show(MOVE, PAUSE);
    const int sum = worth(column.kept);
    if (sum < 10 * unitOf(place)) recast(column, place, {sum});
  }

  // Other bars of the same worth appear where the kept ones stand, and these are gone. Unless a colour changes, nothing
  // is to be seen of it.
  void recast(Column& column, Place place, const std::vector<int>& values) {
    const auto isWorth = [this](std::size_t bar, int value) { return _now.bars[bar].value == value; };
    if (std::equal(column.kept.begin(), column.kept.end(), values.begin(), values.end(), isWorth)) return;
    const Bars old = std::move(column.kept);
    column.kept.clear();
    for (const int value : values) {
      if (value > 0 || values.size() == 1) column.kept.push_back(newBar(value));
    }
    raise(column.taken);
    const auto coloured = [&](std::size_t bar) { return placeOf(_now.bars[bar].value) == place; };
    if (!std::all_of(old.begin(), old.end(), coloured) ||
        !std::all_of(column.kept.begin(), column.kept.end(), coloured)) {
      show(MOVE);
    }
    hide(old);
    show(0);
  }

  // Makes the last bar of a place a single one that can be taken from it.
  bool open(Side& side, Place place) {
    if (place > Place::Thousands) return false;
    Column& column = at(side, place);
    if (worth(column.kept) == 0) {
      if (!open(side, above(place))) return false;
      fetch(side, place);
    }
    pile(column, place);
    const int last = _now.bars[column.kept.back()].value;
    if (last == unitOf(place)) return true;
    std::vector<int> values;
    for (const std::size_t bar : column.kept) values.push_back(_now.bars[bar].value);
    values.back() -= unitOf(place);
    values.push_back(unitOf(place));
    recast(column, place, values);
    return true;
  }

  void fetch(Side& side, Place place) {
    Column& column = at(side, place);
    Column& from = at(side, above(place));
    const std::size_t bar = from.kept.back();
    from.kept.pop_back();
    column.kept.push_back(bar);
    column.piled = true;
    raise({bar});
    show(MOVE, PAUSE);
  }

  void cover(Column& column) {
    column.piled = column.covered = true;
    raise(column.taken);
    for (const std::size_t bar : column.taken) _now.bars[bar].red = true;
    if (worth(column.kept) < worth(column.taken)) raise(column.kept);  // what is lacking sticks out behind
    show(MOVE, 2 * PAUSE);
  }

  // What was covered goes with what covered it.
  void takeAway(Side& side, Place place) {
    Column& column = at(side, place);
    const int goes = worth(column.taken);
    const int stays = worth(column.kept) - goes;
    const bool ones = place == Place::Ones;  // covered from the foot upwards, the others from the front
    if (goes > 0 && stays > 0) {
      auto values = barsWorth(ones ? goes : stays, place);
      const auto first = static_cast<std::ptrdiff_t>(values.size());
      const auto others = barsWorth(ones ? stays : goes, place);
      values.insert(values.end(), others.begin(), others.end());
      recast(column, place, values);
      const auto middle = column.kept.begin() + first;
      const Bars gone = ones ? Bars(column.kept.begin(), middle) : Bars(middle, column.kept.end());
      column.kept.erase(ones ? column.kept.begin() : middle, ones ? middle : column.kept.end());
      hide(gone);
    } else if (goes > 0) {
      hide(std::exchange(column.kept, {}));
    }
    hide(std::exchange(column.taken, {}));
    film(MOVE / 2);
    if (worth(side) == 0 &&
        std::all_of(side.begin(), side.end(), [](const Column& each) { return each.kept.empty(); })) {
      at(side, Place::Ones).kept.push_back(newBar(0));
    }
    show(MOVE, PAUSE);
  }

  // Ten of a place are one of the next. Just ten can stay where they are compared with one column, unless more is to be
  // taken away. What is left of several piles makes a new one, in which there may be ten again. False: nothing changes.
  bool trade(Side& side, Place place) {
    Column& column = at(side, place);
    const int ten = 10 * unitOf(place);
    const int sum = worth(column.kept);
    const bool done = std::all_of(side.begin(), side.end(), [](const Column& each) { return each.taken.empty(); });
    if (place == Place::Thousands || sum < ten || (sum == ten && (_byHeight || _small) && done)) return false;
    std::vector<int> values;
    for (const Bars& pile : pilesOf(column, place)) {
      const auto traded = barsWorth(worth(pile), place);
      values.insert(values.end(), traded.begin(), traded.end());
    }
    recast(column, place, values);
    const auto left = std::stable_partition(column.kept.begin(), column.kept.end(),
                                            [&](std::size_t bar) { return _now.bars[bar].value == ten; });
    Column& next = at(side, above(place));
    next.kept.insert(next.kept.end(), column.kept.begin(), left);
    column.kept.erase(column.kept.begin(), left);
    show(MOVE, PAUSE);
    if (column.kept.size() > 1 && worth(column.kept) < ten) recast(column, place, {worth(column.kept)});
    return true;
  }

  // A zero beside other bars has nothing to show.
  void dropZeros(Side& side) {
    Bars& ones = at(side, Place::Ones).kept;
    if (ones.empty() || worth(ones) > 0 || worth(side) == 0) return;
    hide(std::exchange(ones, {}));
    show(MOVE, PAUSE);
  }

  // What only one side has becomes bars of its own.
  void partSurplus() {
    if (_small) {
      for (Side* const side : {&_left, &_right}) {  // a ten meets ones
        if (worth(at(*side, Place::Tens).kept) > 0) std::swap(at(*side, Place::Tens), at(*side, Place::Ones));
      }
    }
    for (const Place place : PLACES) {
      const int both = std::min(worth(at(_left, place).kept), worth(at(_right, place).kept));
      for (Side* const side : {&_left, &_right}) {
        Column& column = at(*side, place);
        const int more = worth(column.kept) - both;
        if (more == 0) continue;
        recast(column, place, {both, more});
        _film.surplus.push_back(column.kept.back());
      }
    }
  }

  // Place on place, half transparent, but for what only one side has.
  void meet() {
    partSurplus();
    _now.equalsAlpha = 0;
    _film.apart = _now;
    _film.apart.seconds = MOVE;
    for (CheckFilm::Bar& bar : _now.bars) bar.alpha /= 2;
    for (const std::size_t bar : _film.surplus) _now.bars[bar].alpha = 1;
    raise(_film.surplus);
    show(MOVE);
    const double middle = _now.equalsX + _equalsWidth / 2;
    standTogether(middle - standTogether(0) / 2);
    film(MOVE);
  }

  // Puts both sides on one another from x on; returns the width that they take.
  double standTogether(double x) {
    const double start = x;
    for (auto place = PLACES.rbegin(); place != PLACES.rend(); ++place) {
      const double width = std::max(stand(at(_left, *place), *place, x), stand(at(_right, *place), *place, x));
      if (width > 0) x += width + PLACE_GAP;
    }
    return x - PLACE_GAP - start;
  }

  // --- Places. ---

  // What is taken away from is one pile.
  [[nodiscard]] std::vector<Bars> pilesOf(const Column& column, Place place) const {
    std::vector<Bars> piles;
    for (const std::size_t bar : column.kept) {
      const bool full = !piles.empty() && column.taken.empty() &&
                        worth(piles.back()) + _now.bars[bar].value > HIGHEST_PILE * unitOf(place);
      if (piles.empty() || full) piles.emplace_back();
      piles.back().push_back(bar);
    }
    return piles;
  }

  // Puts the bars of a place where they belong from x on; returns the width that they take.
  double stand(const Column& column, Place place, double x) {
    double width = 0;
    const auto putPile = [&](const Bars& bars, double left, int total, int before) {
      for (const std::size_t bar : bars) {
        const int value = _now.bars[bar].value;
        const Rect rect = BarPile{place, total}.bar(value, before);
        _now.bars[bar].at = {x + left + rect.x, rect.y};
        width = std::max(width, left + rect.right());
        before += value;
      }
    };
    const auto putBeside = [&](const Bars& pile) { putPile(pile, width == 0 ? 0 : width + GAP, worth(pile), 0); };
    const auto putEach = [&](const Bars& bars) {
      for (const std::size_t bar : bars) putBeside({bar});
    };
    if (column.covered) {
      const int kept = worth(column.kept);
      const int taken = worth(column.taken);
      putPile(column.kept, 0, std::max(kept, taken), 0);
      putPile(column.taken, 0, std::max(kept, taken), place == Place::Ones ? 0 : std::max(0, kept - taken));
      return width;
    }
    if (column.piled) {
      for (const Bars& pile : pilesOf(column, place)) putBeside(pile);
    } else {
      putEach(column.kept);
    }
    putEach(column.taken);
    return width;
  }

  double standAll(double x) {
    const auto standSide = [&](const Side& side) {
      for (auto place = PLACES.rbegin(); place != PLACES.rend(); ++place) {
        const double width = stand(side[static_cast<std::size_t>(*place)], *place, x);
        if (width > 0) x += width + PLACE_GAP;
      }
    };
    standSide(_left);
    _now.equalsX = x;
    x += _equalsWidth + PLACE_GAP;
    standSide(_right);
    return x - PLACE_GAP;
  }

  // All go to where they belong now.
  void show(double seconds, double pause = 0) {
    standAll(-standAll(0) / 2);
    film(seconds, pause);
  }

  void film(double seconds, double pause = 0) {
    const double way = _film.scenes.empty() ? FAR : wayFrom(_film.scenes.back());
    if (way < 0.01) return;
    if (way < FAR && seconds > 0) {
      seconds = PAUSE;
      pause = 0;
    }
    _now.start = _film.seconds;
    _now.seconds = seconds;
    _film.seconds += seconds + pause;
    _film.scenes.push_back(_now);
    for (const CheckFilm::Bar& bar : _now.bars) {
      const Rect rect = BarPile{placeOf(bar.value)}.bar(bar.value);
      if (bar.alpha > 0) _film.room = _film.room.joined({bar.at.x, bar.at.y, rect.width, rect.height});
    }
  }

  // How far any bar has to go. Whatever else changes is worth as much time as a long way.
  [[nodiscard]] double wayFrom(const CheckFilm::Scene& scene) const {
    if (scene.bars.size() != _now.bars.size()) return FAR;
    double farthest = 0;
    for (std::size_t i = 0; i < scene.bars.size(); ++i) {
      const CheckFilm::Bar& from = scene.bars[i];
      const CheckFilm::Bar& to = _now.bars[i];
      if (from.alpha != to.alpha || from.red != to.red) return FAR;
      farthest = std::max({farthest, std::abs(to.at.x - from.at.x), std::abs(to.at.y - from.at.y)});
    }
    return farthest;
  }

  double _equalsWidth;
  Side _left;
  Side _right;
  bool _groups;
  bool _small = false;  // each side is one column
  bool _byHeight = false;
  int _top = 0;
  CheckFilm::Scene _now;
  CheckFilm _film;
};

}  // namespace

double CheckFilm::top() const {
  double top = BarController::BASE_LINE;
  for (const Bar& bar : scenes.back().bars) {
    if (bar.alpha > 0) top = std::min(top, bar.at.y);
  }
  return top;
}

CheckFilm CheckFilm::of(const std::vector<SumPart>& parts, double equalsWidth, bool groups) {
  return FilmMaker(parts, equalsWidth, groups).make();
}

}  // namespace om
