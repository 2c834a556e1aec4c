#pragma once

#include "platform/display/Sprite.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

// What a part of a film shows: a picture of the library, a text, or a number as the tasks draw it. The kinds and what
// they are given stand in docs/films.md. An unknown kind shows nothing, and the diagnostic output says so.
[[nodiscard]] Ref<Sprite> makeFilmPicture(const Json& part);

}  // namespace om
