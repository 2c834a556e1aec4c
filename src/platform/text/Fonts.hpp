#pragma once

#include <map>
#include <memory>
#include <string>

#include "platform/machine/Resources.hpp"
#include "platform/text/Font.hpp"

namespace om {

// The fonts that come with the program: "fonts/OpenSans-BoldItalic.ttf" is "Open Sans", bold and italic. Each is read
// when it is first asked for.
class Fonts {
 public:
  explicit Fonts(const Resources& resources) : _resources(&resources) {}

  // The names of common fonts with serifs give the program's own, where italics are bold. Any other unknown name
  // gives Open Sans.
  const Font& find(const std::string& name, bool bold, bool italic);

 private:
  const Font& read(const std::string& file);

  const Resources* _resources;
  std::map<std::string, std::unique_ptr<Font>> _fonts;  // by file
};

}  // namespace om
