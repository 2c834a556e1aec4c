/*
 * Reads the files that people edit by hand and says in plain words what is wrong with them.
 * readContent gets the text through readFile, parses it, and asks placeOfFault for the spot only
 * when that fails. The other helpers order the files of a folder, join names for a message and
 * compare names of pupils.
 */
#include "server/Content.hpp"

#include <algorithm>
#include <cstddef>
#include <filesystem>
#include <fstream>
#include <locale>
#include <sstream>
#include <utility>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/text/Utf8.hpp"

namespace om {

namespace {

// Where a reader first stumbles: what is missing there often belongs to the end of the line before.
std::string placeOfFault(const std::string& text) {
  try {
    [[maybe_unused]] const Json read = Json::parse(text);
  } catch (const Json::parse_error& fault) {
    const auto end = text.begin() + static_cast<std::ptrdiff_t>(std::min(fault.byte, text.size()));
    return "line " + std::to_string(1 + std::count(text.begin(), end, '\n')) + " and the end of the one before";
  } catch (const Json::exception&) {
    return "its numbers";  // one is too large
  }
  return "its length or depth";
}

}  // namespace

std::string readFile(const std::string& file) {
  std::stringstream text;
  // A file that does not open adds no characters, so the result is empty.
  text << std::ifstream(file, std::ios::binary).rdbuf();
  return text.str();
}

Json readContent(const std::string& file) {
  const std::string text = readFile(file);
  auto content = parseJson(text);
  if (!content)
    diagnostic(file + (text.empty() ? " is missing or empty." : " is no valid JSON: see " + placeOfFault(text) + "."));
  return content.value_or(Json());
}

std::vector<std::string> contentFiles(const std::string& folder) {
  std::vector<std::string> files;
  std::error_code failed;
  // With the error code, a folder that cannot be opened gives an empty list instead of an
  // exception.
  for (const auto& entry : std::filesystem::directory_iterator(folder, failed)) {
    const bool isHidden = entry.path().filename().string().starts_with('.');
    if (!isHidden && entry.path().extension() == ".json") files.push_back(entry.path().string());
  }
  std::sort(files.begin(), files.end(), [](const std::string& one, const std::string& other) {
    // All paths share the folder, so their sizes compare the names: "a.json" comes before "a
    // copy.json", which the alphabet alone would put first.
    return std::pair(one.size(), one) < std::pair(other.size(), other);
  });
  return files;
}

std::string listed(const std::vector<std::string>& names) {
  std::string list;
  for (const auto& name : names) list.append(list.empty() ? "" : ", ").append(name);
  return list;
}

bool sameName(const std::string& one, const std::string& other) {
  // Built once, at the first call; the system must know this locale, or the constructor throws.
  static const std::locale ANY_LANGUAGE("C.UTF-8");
  const auto small = [](char32_t letter) {
    const bool isTurkish = letter == U'ı';  // its capital is an I
    return isTurkish ? L'i' : std::tolower(static_cast<wchar_t>(letter), ANY_LANGUAGE);
  };
  const std::u32string first = toLetters(trimmed(one));
  const std::u32string second = toLetters(trimmed(other));
  // Both ends are given, so names of different lengths are unequal.
  return std::equal(first.begin(), first.end(), second.begin(), second.end(),
                    [&](char32_t a, char32_t b) { return small(a) == small(b); });
}

}  // namespace om
