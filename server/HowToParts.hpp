#pragma once

#include "server/FilmMaker.hpp"

namespace om {

// A task with bars cut into parts: the entry's "values", "1/4" or a sign, with its "numbers" beneath. The last number
// or the one with the number "asked" is brought from the tray; or the last bar is cut in steps of "cuts" parts, and
// perhaps so many are "painted".
void useParts(FilmMaker& film, const Json& entry);

}  // namespace om
