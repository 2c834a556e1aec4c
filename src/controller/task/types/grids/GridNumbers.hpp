#pragma once

#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"

// What a sentence says about its grids, in plain numbers.
namespace om::grids {

// One side of a grid, or one place-value part of it.
struct Side {
  std::vector<std::string> answers = {};  // the number beside it; the i-th of rows and columns belong together
  int position = -1;                      // where the sentence names it
};

struct Numbers {
  Side rows;
  Side columns;
};

// Which number of the grids stands at a position of the sentence.
enum class Role : char { None, Rows, Columns, Total };
struct Place {
  Role role = Role::None;
  int grid = -1;  // of a product, all of them
};

[[nodiscard]] bool isDivision(const Sentence& sentence);
// 3 x 4 = 12 and 12 / 3 = 4 are a grid of 3 rows and 4 columns; 2 x 5 + 3 x 5 = 25 are two grids. There is always one.
[[nodiscard]] std::vector<Numbers> read(const Sentence& sentence);
[[nodiscard]] std::vector<Place> placesIn(const Sentence& sentence);  // one for each token
// By which position a task asks for the total of one of several grids: 2 x 5 + 3 x 5 = 25 has them at 8 and 9, as if
// the result were split. -1: by none.
[[nodiscard]] int positionOfTotal(const Sentence& sentence, int grid);
// The result comes last: 12 = 3 x 4 turns into 3 x 4 = 12.
[[nodiscard]] Sentence resultLast(const Sentence& sentence);

struct Size {
  int rows = 1;
  int columns = 1;
  friend bool operator==(const Size&, const Size&) = default;
};
[[nodiscard]] std::vector<Size> sizesOf(const Numbers& numbers);  // every one that is accepted
// Which of them the pupil is after: the last that shares a side, else the present one.
[[nodiscard]] std::size_t meant(const std::vector<Size>& accepted, Size built, std::size_t present);

// --- Place values. ---

[[nodiscard]] std::vector<std::string> placeParts(const std::string& number);  // 23 is 20, 3; 2.05 is 2, 0.05
[[nodiscard]] std::string product(const std::string& a, const std::string& b);
// So many cells stand for 1 that the smallest decimal place is a whole cell.
[[nodiscard]] int cellsPerUnit(const std::vector<std::string>& numbers);
[[nodiscard]] int cellsOf(const std::string& number, int perUnit);

// --- Lengths, in units of the stage. ---

struct Part {
  int cells = 1;
  double least = 0;  // what its number needs
};
// The largest side of a cell with which all parts find room.
[[nodiscard]] double cellSide(const std::vector<Part>& parts, double room);
[[nodiscard]] double lengthOf(const Part& part, double cell);

// Whether the written calculation says the same as the grid, number by number, be it right or wrong.
[[nodiscard]] bool agree(const std::vector<double>& written, const std::vector<double>& shown);

}  // namespace om::grids
