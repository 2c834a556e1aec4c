#pragma once

#include <any>
#include <optional>
#include <string>
#include <vector>

#include "platform/OwnedCallback.hpp"

namespace om {

// One element of what is loaded or spoken: a sound by its name, or a silence: {.pause = 0.5}.
struct SoundCue {
  std::string file = {};                  // its name in the cache, and on the server without ".mp3"
  std::string directory = {};             // where the server has it: AppModel::langDir; only for loading
  std::optional<int> pos = std::nullopt;  // told to the task when the sound starts, mostly the item to highlight
  double pause = 0;                       // seconds
  double duration = 0;                    // of the sound, set before the task is told
  std::any details = {};                  // whatever else the highlighter needs
  OwnedCallback<double> heard = {};  // told how many seconds it lasts when the sound starts; never when it is missing
};

// A narration in the pupil's language.
[[nodiscard]] SoundCue languageCue(std::string file, std::optional<int> pos = std::nullopt);
[[nodiscard]] std::vector<SoundCue> languageCues(const std::vector<std::string>& files);

}  // namespace om
