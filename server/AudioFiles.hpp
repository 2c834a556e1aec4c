#pragma once

#include <optional>
#include <string>

#include "server/Narration.hpp"

namespace om {

// The sounds that the program fetches: narration, spoken when it is first asked for and then kept, and effects.
class AudioFiles {
 public:
  struct Folders {
    std::string content;
    std::string kept;     // what has been spoken; nothing is kept when empty
    std::string effects;  // that come with the program
  };
  explicit AudioFiles(Folders folders);

  // group: "english", "spanish", "british" or "sfx"; name: "pre_7". Nothing for any other group or an unsafe name.
  [[nodiscard]] std::optional<std::string> mp3(const std::string& group, const std::string& name) const;

  // Words of their own under a name, in the voice of "english", "spanish" or "british"; nothing for an unsafe name.
  [[nodiscard]] std::optional<std::string> spoken(const std::string& language, const std::string& name,
                                                  const std::string& words) const;

  [[nodiscard]] static bool isSafe(const std::string& name);
  // The same on every machine and in every year, unlike std::hash.
  [[nodiscard]] static std::string fingerprint(const std::string& text);

 private:
  [[nodiscard]] std::string effect(const std::string& name) const;

  Folders _folders;
  Narration _narration;
};

}  // namespace om
