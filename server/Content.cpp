#include "server/Content.hpp"

#include <fstream>
#include <sstream>

#include "platform/Platform.hpp"

namespace om {

Json readContent(const std::string& file) {
  std::ifstream stream(file, std::ios::binary);
  std::stringstream text;
  text << stream.rdbuf();
  auto content = parseJson(text.str());
  if (!content) diagnostic((stream ? "no valid JSON: " : "cannot be read: ") + file);
  return content.value_or(Json());
}

}  // namespace om
