#include "server/Content.hpp"

#include <algorithm>
#include <cstddef>
#include <fstream>
#include <sstream>

#include "platform/Platform.hpp"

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

}  // namespace om
