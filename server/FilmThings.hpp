#pragma once

#include <string>
#include <vector>

#include "server/FilmMaker.hpp"

namespace om {

// What the scenes of films are made of.

namespace filmLayout {
inline constexpr double MIDDLE = 320;
inline constexpr double TILE = 64;  // of a number or a sign
}  // namespace filmLayout

// The line of that number among the entry's "say"; nothing when it has no more. Waits until all before its last "|" has
// been said.
void sayLine(FilmMaker& film, const Json& entry, std::size_t line);

// Scenes read an entry with these and with `at`: of a damaged one no film is made.
[[nodiscard]] int countOf(const Json& entry, std::string_view name);  // of things that a picture can hold
template <class List>
[[nodiscard]] const auto& lastOf(const List& list) {
  return list.at(list.size() - 1);
}

// A value as tasks show it. kind: "bars", "card", "parts" or "number"; a sign is always a number, and so is what begins
// with "#".
struct FilmValue {
  FilmValue(std::string kindOfAll, std::string value);
  std::string kind;
  std::string text;

  [[nodiscard]] Json shown() const;
  [[nodiscard]] double width() const;  // at scale 1
  [[nodiscard]] double height() const;
};

// Side by side around the middle of the picture; each with the point on which it stands, or its middle.
struct FilmRow {
  FilmRow(const std::string& kind, const std::vector<std::string>& texts, double y, double scale, double gap = 16);
  std::vector<FilmValue> values;
  std::vector<Point> places;   // middle at the foot
  std::vector<double> scales;  // signs and numbers among other values do not become too small to be read

  FilmMaker::Part show(FilmMaker& film, std::size_t index) const;
  void showAll(FilmMaker& film) const;
};

// The tiles of a number: of a fraction the numerator is in the middle, and its denominator beneath. "1 3/4" has the
// whole number beside it.
struct AmountTile {
  std::string text;
  Point middle;
};
[[nodiscard]] std::vector<AmountTile> amountTiles(const std::string& text, Point middle, double scale);
void addAmount(FilmMaker& film, const std::string& text, Point middle, double scale);
void addVinculum(FilmMaker& film, const std::vector<AmountTile>& tiles, double scale);  // if it is a fraction
[[nodiscard]] inline bool isFraction(const std::string& text) { return text.find('/') != std::string::npos; }
[[nodiscard]] inline double fractionStep(double scale) { return 76 * scale; }  // from the one to the other

// A number line with a label at each of its ticks, or at every one so often.
class FilmLine {
 public:
  FilmLine(FilmMaker& film, const Json& entry, double y);

  [[nodiscard]] Point at(double value) const;
  // An arc from the one value to the other, drawn while it is spoken of, with its number beneath.
  void jump(double from, double to, const std::string& text) const;
  struct Label {
    Point middle;  // as for addAmount
    double scale = 1;
  };
  [[nodiscard]] Label labelOf(double from, double to, const std::string& text) const;  // of a jump

 private:
  [[nodiscard]] double jumpHeight(double from, double to, const std::string& text) const;

  FilmMaker& _film;
  double _from = 0;
  double _to = 10;
  double _y;
};

}  // namespace om
