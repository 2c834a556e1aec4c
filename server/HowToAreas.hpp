#pragma once

#include "server/FilmMaker.hpp"

namespace om {

// Shows how a written multiplication or division is done beside the rectangle that it measures. onlySum: the areas of
// its parts are known.
void useAreas(FilmMaker& film, const Json& entry);

}  // namespace om
