#pragma once

#include "server/FilmMaker.hpp"

namespace om {

// A sum or a difference of two-digit numbers, column by column, with the ten that is carried over or opened. values:
// both numbers with their sign, and the result. digitByDigit: digits are brought as ones, and a button moves the ten.
// tenths: 26 is written as 2.6. numbers: there are digits beside the cards, and both are filled. blank, a list: the
// second number is asked for, too.
void useColumns(FilmMaker& film, const Json& entry);

}  // namespace om
