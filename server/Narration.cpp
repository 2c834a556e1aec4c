#include "server/Narration.hpp"

#include <algorithm>
#include <cctype>

#include "platform/Numbers.hpp"
#include "server/Content.hpp"

namespace om {

namespace {

constexpr std::size_t SPANISH = 1;  // of the forms in the table

std::string splitWords(const std::string& name) {
  std::string words;
  for (const char letter : name) {
    const auto code = static_cast<unsigned char>(letter);
    if (std::isupper(code) && !words.empty()) words += ' ';
    words += letter == '_' ? ' ' : static_cast<char>(std::tolower(code));
  }
  return words;
}

// In Spanish 1 and 21 lose their last letter before a thing, or end like it: "un", "veintiuna", "31" is "30 y un".
std::string beforeThing(int number, const std::string& one) {
  if (number == 1) return one;
  if (number == 21) return one == "un" ? "veintiún" : "veintiuna";
  return std::to_string(number - 1) + " y " + one;
}

// British English has a form of its own only where it differs: "quarters".
const Json& in(std::size_t language, const Json& forms) { return forms[language < forms.size() ? language : 0]; }

}  // namespace

Narration::Narration(const std::string& folder) : _table(readContent(folder + "/narration.json")) {}

std::optional<std::string> Narration::voice(const std::string& language) const {
  const std::string voice = asText(member(member(_table, "voices"), language));
  return voice.empty() ? std::nullopt : std::optional(voice);
}

std::string Narration::words(const std::string& language, const std::string& name) const {
  const std::size_t column = language == "spanish" ? SPANISH : language == "british" ? 2 : 0;
  // The voice stays up before a comma and goes down before a full stop. "Un" is one with the thing that follows.
  const bool isPartOfThing = name.ends_with("un") || name.ends_with("una");
  if (name.starts_with("pre_")) return phrase(column, name.substr(4)) + (isPartOfThing ? "" : ",");
  if (name.starts_with("post_")) return phrase(column, name.substr(5)) + ".";
  return phrase(column, name);
}

std::string Narration::phrase(std::size_t language, const std::string& name) const {
  const Json& known = member(member(_table, "words"), name);
  if (known.is_array() && !known.empty()) return asText(in(language, known));
  if (isNumber(name)) return name;
  for (const std::string one : {"una", "un"}) {
    if (name.ends_with(one) && isNumber(name.substr(0, name.size() - one.size()))) return beforeThing(toInt(name), one);
  }
  const std::size_t line = name.find('_');
  if (line != std::string::npos && isNumber(name.substr(0, line)) && isNumber(name.substr(line + 1)))
    return fraction(language, name.substr(0, line), name.substr(line + 1));
  return splitWords(name);
}

std::string Narration::fraction(std::size_t language, const std::string& top, const std::string& bottom) const {
  const Json& parts = member(member(_table, "parts"), bottom);
  if (!parts.is_array() || parts.empty()) return top + " " + phrase(language, "over") + " " + bottom;
  const auto forms = asTexts(in(language, parts));  // "one fourth", "fourths"
  if (top == "1") return forms.front();
  const bool changes = language == SPANISH && top.ends_with("1") && top != "11" && top.size() < 3;
  return (changes ? beforeThing(toInt(top), "un") : top) + " " + forms.back();
}

}  // namespace om
