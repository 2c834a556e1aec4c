#pragma once

#include <string>
#include <vector>

#include "server/FilmThings.hpp"

namespace om {

// What all films have that show how a task is done.

// The hand presses the check button, and all is well: the entry's "sentence" in numbers, if it has one. line: of the
// entry's "say", with which that begins.
void checkAnswer(FilmMaker& film, const Json& entry, std::size_t line);

// The values that can be carried, as they lie in the tray: the entry's "tray", of the kind "trayKind". If the entry
// asks for "numbers" too, each has its number beneath.
class FilmTray {
 public:
  FilmTray(FilmMaker& film, const Json& entry);

  // Takes one out; another of the same value stays in the tray. A value has its place at its foot, but is taken by its
  // middle. A number that is not there is put together: 68 is the 60 and then the 8, at the same place.
  FilmMaker::Part carry(const std::string& value, Point foot, double scale) { return carry(_row, value, foot, scale); }
  FilmMaker::Part carryNumber(const std::string& value, Point foot, double scale) {
    return carry(_numbers, value, foot, scale);
  }

  void offerOnly(const std::string& value);  // the others are dimmed
  void lower();                              // as it makes room for the check button

 private:
  FilmMaker::Part carry(const FilmRow& row, const std::string& value, Point foot, double scale);

  FilmMaker& _film;
  std::vector<std::string> _texts;
  FilmRow _row;
  FilmRow _numbers;
  std::vector<FilmMaker::Part> _parts;
};

// A number that is asked for: a box, or for a fraction two, the one above the other.
class FilmBlank {
 public:
  FilmBlank(FilmMaker& film, const std::string& value, Point middle, double scale);  // middle: as for addAmount

  void fill(FilmTray& tray) const;

 private:
  FilmMaker& _film;
  std::vector<AmountTile> _tiles;
  double _scale;
  std::vector<FilmMaker::Part> _boxes;
};

// A sentence under a line or under bars, or larger if it is alone. What begins with "?" is asked for.
[[nodiscard]] std::vector<FilmBlank> addQuestion(FilmMaker& film, const std::vector<std::string>& texts,
                                                 bool alone = false);

// The rest of a film: all is filled, one after the other, each with a line of the entry's "say", and checked.
void fillBlanks(FilmMaker& film, const Json& entry, const std::vector<FilmBlank>& blanks);

}  // namespace om
