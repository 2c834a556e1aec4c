#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/drawing/Path.hpp"

namespace om {

// The letters of one font file. All measures are for size 1, from the baseline, downwards positive.
class Font {
 public:
  struct Glyph {
    int number = 0;
    double advance = 0;
    Path outline;
  };

  // A file that is no font gives boxes. Letters that it lacks are those of the substitute, which must live as long.
  explicit Font(std::vector<std::uint8_t> file, const Font* substitute = nullptr);
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  [[nodiscard]] double ascent() const { return _ascent; }
  [[nodiscard]] double descent() const { return _descent; }
  // A letter that neither font has is a box.
  [[nodiscard]] const Glyph& glyph(char32_t letter) const;
  // What the second letter moves towards (below 0) or away from the first.
  [[nodiscard]] double kerning(const Glyph& first, const Glyph& second) const;

 private:
  struct File;
  [[nodiscard]] Glyph read(char32_t letter) const;

  std::unique_ptr<File> _file;  // nullptr when it is no font
  const Font* _substitute;
  double _ascent = 1;
  double _descent = 0.25;
  mutable std::unordered_map<char32_t, Glyph> _glyphs;
};

}  // namespace om
