/*
 * Makes cues for narrations in the current language.
 */
#include "model/SoundCue.hpp"

#include <utility>

#include "model/AppModel.hpp"

namespace om {

// The directory is copied, so a later change of langDir does not reach cues already made.
SoundCue languageCue(std::string file, std::optional<int> pos) {
  return {.file = std::move(file), .directory = AppModel::langDir, .pos = pos};
}

std::vector<SoundCue> languageCues(const std::vector<std::string>& files) {
  std::vector<SoundCue> cues;
  cues.reserve(files.size());
  for (const auto& file : files) cues.push_back(languageCue(file));
  return cues;
}

}  // namespace om
