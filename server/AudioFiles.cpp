/*
 * Finds the MP3 for a group and a name. Effects are read from two folders, with silence as the
 * last resort; narration is looked up by its words and goes through spoken(), which returns a kept
 * file or speaks, encodes and keeps a new one.
 */
#include "server/AudioFiles.hpp"

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <filesystem>
#include <fstream>

#include "server/Content.hpp"
#include "server/SilentMp3.hpp"
#include "server/Speech.hpp"

namespace om {

namespace {

constexpr std::size_t LONGEST_NAME = 60;
constexpr double UNKNOWN_EFFECT = 0.4;  // seconds of silence

}  // namespace

bool AudioFiles::isSafe(const std::string& name) {
  return !name.empty() && name.size() <= LONGEST_NAME &&
         std::all_of(name.begin(), name.end(), [](unsigned char letter) {
           // No slash passes, so a name cannot add a folder to a path built from it.
           return std::isalnum(letter) || letter == '_' || letter == '-' || letter == '.' || letter == ' ';
         });
}

std::string AudioFiles::fingerprint(const std::string& text) {
  std::uint32_t sum = 2166136261U;
  // The product wraps at 32 bits, which unsigned arithmetic defines.
  for (const unsigned char letter : text) sum = (sum ^ letter) * 16777619U;
  return std::to_string(sum);
}

// The narration reads _folders, which must therefore stay declared before it.
AudioFiles::AudioFiles(Folders folders) : _folders(std::move(folders)), _narration(_folders.content) {}

std::optional<std::string> AudioFiles::mp3(const std::string& group, const std::string& name) const {
  if (!isSafe(name)) return std::nullopt;
  if (group == "sfx") return effect(name);
  return spoken(group, name, _narration.words(group, name));
}

std::optional<std::string> AudioFiles::spoken(const std::string& language, const std::string& name,
                                              const std::string& words) const {
  const auto voice = _narration.voice(language);
  if (!voice || !isSafe(name)) return std::nullopt;
  // Other words or another voice make another file.
  const std::string folder = _folders.kept + "/" + language;
  const std::string file = folder + "/" + name + "-" + fingerprint(SPEECH_VERSION + *voice + words) + ".mp3";
  std::string mp3 = _folders.kept.empty() ? "" : readFile(file);
  if (!mp3.empty()) return mp3;

  mp3 = encodeMp3(speak(words, *voice));
  if (_folders.kept.empty()) return mp3;
  std::error_code failed;
  std::filesystem::create_directories(folder, failed);
  // The stream closes at the end of this statement, and only then does the file get its final
  // name, so a half-written one is not taken for a kept one. A failure here costs only the copy:
  // the sound is still returned.
  std::ofstream(file + ".new", std::ios::binary) << mp3;
  std::filesystem::rename(file + ".new", file, failed);
  return mp3;
}

std::string AudioFiles::effect(const std::string& name) const {
  const std::string file = "/" + name + ".mp3";
  for (const auto& folder : {_folders.effects, _folders.content + "/effects"}) {
    std::string mp3 = readFile(folder + file);
    if (!mp3.empty()) return mp3;
  }
  return silentMp3(UNKNOWN_EFFECT);
}

}  // namespace om
