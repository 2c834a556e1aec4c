#pragma once

#include "server/FilmMaker.hpp"

namespace om {

// A hand solves a task, as the "scene" of its entry in films.json tells. An unknown scene shows nothing.
void playHowTo(FilmMaker& film, const Json& entry);

}  // namespace om
