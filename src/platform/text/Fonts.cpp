#include "platform/text/Fonts.hpp"

#include <algorithm>
#include <array>

namespace om {

namespace {

const std::string STANDARD = "OpenSans";
// It has far more signs than the others: what they lack is taken from it.
const std::string SERIF = "fonts/DejaVuSerif.ttf";
const std::string BOLD_SERIF = "fonts/DejaVuSerif-Bold.ttf";
constexpr std::array SERIF_NAMES{"Palatino", "BookAntiqua", "DejaVuSerif"};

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

  const std::string family = fileName(name);
  if (std::find(SERIF_NAMES.begin(), SERIF_NAMES.end(), family) != SERIF_NAMES.end())
    return read(bold || italic ? BOLD_SERIF : SERIF);  // it has no italics
  const std::string file = path(family);
  return read(_fonts.contains(file) || _resources->has(file) ? file : path(STANDARD));
}

const Font& Fonts::read(const std::string& file) {
  const auto known = _fonts.find(file);
  if (known != _fonts.end()) return *known->second;
  const Font::Substitute substitute = [this]() -> const Font& { return read(SERIF); };
  auto font = std::make_unique<Font>(_resources->bytes(file), file == SERIF ? nullptr : substitute);
  return *_fonts.emplace(file, std::move(font)).first->second;
}

}  // namespace om
