#include "model/SoundCue.hpp"

#include <utility>

#include "model/AppModel.hpp"

namespace om {

SoundCue languageCue(std::string file, std::optional<int> pos) {
  return {.file = std::move(file), .directory = AppModel::langDir, .pos = pos};
}

}  // namespace om
