#pragma once

#include "server/FilmMaker.hpp"

namespace om {

// A task on a number line, step by step as the entry's "steps" say, each with its line of "say":
//   "jump 3 7 4"    a jump from 3 to 7 that is there, with a 4 under it; a second one: "jump 7 9 2"
//   "start 12"      the green point
//   "press 12"      the hand puts a point
//   "draw 12 7 5"   the hand presses 7, and a jump comes from 12
//   "take 7 7"      the hand brings a 7 to the blank at 7; "take 3/4 0.75" first the 3, then the 4
//   "take"          the hand brings what the entry's "question" asks for: "3", "+", "?4", "=", "7"
// A step may hold several of them, with ";" between.
void useLine(FilmMaker& film, const Json& entry);

}  // namespace om
