#pragma once

#include "server/FilmMaker.hpp"

namespace om {

// Shows what a stage is about, as the "scene" of its entry in films.json tells; the entry's lines are said on the way.
// An unknown scene shows nothing.
void playStageScene(FilmMaker& film, const Json& entry);

}  // namespace om
