#include "platform/text/Fonts.hpp"

#include <algorithm>

namespace om {

namespace {

const std::string STANDARD = "OpenSans";

// A name may come from marked-up text: nothing but letters and digits gets into the path.
std::string fileName(const std::string& name) {
  std::string file;
  std::copy_if(name.begin(), name.end(), std::back_inserter(file), [](char letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9');
  });
  return file;
}

}  // namespace

const Font& Fonts::find(const std::string& name, bool bold, bool italic) {
  const std::string style = bold ? (italic ? "BoldItalic" : "Bold") : (italic ? "Italic" : "Regular");
  const auto path = [&style](const std::string& family) { return "fonts/" + family + "-" + style + ".ttf"; };

  std::string file = path(fileName(name));
  if (!_fonts.contains(file) && !_resources->has(file)) file = path(STANDARD);
  auto& font = _fonts[file];
  if (!font) font = std::make_unique<Font>(_resources->bytes(file));
  return *font;
}

}  // namespace om
