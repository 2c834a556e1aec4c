#pragma once

#include <cstdint>
#include <functional>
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

  // Gives the font whose letters stand for missing ones; it is asked for the first of them.
  using Substitute = std::function<const Font&()>;

  // A file that is no font gives boxes.
  explicit Font(std::vector<std::uint8_t> file, Substitute substitute = nullptr);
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
  Substitute _substitute;
  double _ascent = 1;
  double _descent = 0.25;
  mutable std::unordered_map<char32_t, Glyph> _glyphs;
};

}  // namespace om
