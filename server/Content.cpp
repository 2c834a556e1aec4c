#include "server/Content.hpp"

#include <fstream>
#include <sstream>

#include "platform/Platform.hpp"

namespace om {

std::string readFile(const std::string& file) {
  std::stringstream text;
  text << std::ifstream(file, std::ios::binary).rdbuf();
  return text.str();
}

Json readContent(const std::string& file) {
  auto content = parseJson(readFile(file));
  if (!content) diagnostic("missing, or no valid JSON: " + file);
  return content.value_or(Json());
}

}  // namespace om
