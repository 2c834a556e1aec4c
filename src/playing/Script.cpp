/*
 * Splits a script into numbered lines of words, leaving out lines without any.
 */
#include "playing/Script.hpp"

#include <sstream>

namespace om {

namespace {

std::vector<std::string> wordsOf(const std::string& line) {
  std::vector<std::string> words;
  bool quoted = false;
  bool open = false;
  for (const char letter : line) {
    // Quotes join what they touch: a"b c" is one word, and "" is an empty one.
    if (letter == '"') {
      quoted = !quoted;
      if (!open) words.emplace_back();
      open = true;
    } else if (!quoted && letter == '#') {
      break;
    } else if (!quoted && (letter == ' ' || letter == '\t')) {
      open = false;
    } else {
      if (!open) words.emplace_back();
      open = true;
      words.back() += letter;
    }
  }
  return words;
}

}  // namespace

Script Script::read(std::string_view text) {
  Script script;
  std::istringstream lines{std::string(text)};
  std::string line;
  // Counts empty lines too, so numbers match the text.
  for (int number = 1; std::getline(lines, line); ++number) {
    if (auto words = wordsOf(line); !words.empty()) script.lines.push_back({number, std::move(words)});
  }
  return script;
}

}  // namespace om
