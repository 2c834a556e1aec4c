/*
 * Reads a font file with stb_truetype and turns its letters into outlines at size 1. glyph() keeps
 * each letter after its first reading; read() takes it from the file, or from the substitute font,
 * or draws a box. Glyphs that don't come from this file carry number 0, which keeps them out of
 * kerning.
 */
#include "platform/text/Font.hpp"

#define STB_TRUETYPE_IMPLEMENTATION
#define STBTT_STATIC
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_truetype.h>
#pragma GCC diagnostic pop

namespace om {

// `info` points into `bytes`, so both live together and the bytes must not change once the font is
// set up.
struct Font::File {
  std::vector<std::uint8_t> bytes;
  stbtt_fontinfo info = {};
  double scale = 1;
};

namespace {

Path pathOf(const stbtt_vertex* steps, int count, double scale) {
  Path path;
  for (int index = 0; index < count; ++index) {
    const auto& step = steps[index];
    const double x = step.x * scale;
    // Font files count upwards from the baseline, paths here downwards.
    const double y = -step.y * scale;
    switch (step.type) {
      case STBTT_vmove:
        // A move begins a new contour, so the one before it is closed first; the last is closed
        // after the loop.
        if (index > 0) path.close();
        path.moveTo(x, y);
        break;
      case STBTT_vline:
        path.lineTo(x, y);
        break;
      case STBTT_vcurve:
        path.quadTo(step.cx * scale, -step.cy * scale, x, y);
        break;
      case STBTT_vcubic:
        path.curveTo(step.cx * scale, -step.cy * scale, step.cx1 * scale, -step.cy1 * scale, x, y);
        break;
      default:
        break;
    }
  }
  if (count > 0) path.close();
  return path;
}

// A frame 0.44 wide and 0.7 high standing on the baseline, with a border of 0.06.
Font::Glyph box() {
  Font::Glyph glyph{.number = 0, .advance = 0.6, .outline = {}};
  glyph.outline.rect({0.08, -0.7, 0.44, 0.7});
  // The other way round, so that it is a hole.
  glyph.outline.moveTo(0.14, -0.64).lineTo(0.14, -0.06).lineTo(0.46, -0.06).lineTo(0.46, -0.64).close();
  return glyph;
}

}  // namespace

Font::Font(std::vector<std::uint8_t> file, Substitute substitute)
    : _file(std::make_unique<File>()), _substitute(std::move(substitute)) {
  _file->bytes = std::move(file);
  const auto* bytes = _file->bytes.data();
  // A file too short for a font header is refused before stb_truetype reads from it.
  const int start = _file->bytes.size() < 12 ? -1 : stbtt_GetFontOffsetForIndex(bytes, 0);
  if (start < 0 || stbtt_InitFont(&_file->info, bytes, start) == 0) {
    // Without the file each letter takes the way of a missing one, and ascent and descent keep
    // their defaults.
    _file.reset();
    return;
  }
  // Where a font has both tables, the newer one may be without pairs, and would be used alone.
  if (_file->info.kern != 0) _file->info.gpos = 0;
  // With 2048 units to the em the scale is 1/2048, so an advance of 1024 becomes 0.5.
  _file->scale = stbtt_ScaleForMappingEmToPixels(&_file->info, 1);
  int ascent = 0;
  int descent = 0;
  int gap = 0;
  stbtt_GetFontVMetrics(&_file->info, &ascent, &descent, &gap);
  _ascent = ascent * _file->scale;
  _descent = -descent * _file->scale;
}

Font::~Font() = default;

const Font::Glyph& Font::glyph(char32_t letter) const {
  const auto known = _glyphs.find(letter);
  // Later insertions don't move the entries of an unordered_map, so the references given out stay
  // valid as long as the font.
  return known != _glyphs.end() ? known->second : _glyphs.emplace(letter, read(letter)).first->second;
}

Font::Glyph Font::read(char32_t letter) const {
  const int number = _file ? stbtt_FindGlyphIndex(&_file->info, static_cast<int>(letter)) : 0;
  // Glyph 0 is the font's own sign for a missing letter.
  if (number == 0) {
    Glyph glyph = _substitute ? _substitute().glyph(letter) : box();
    glyph.number = 0;  // it makes no pairs with this font's own
    return glyph;
  }

  int advance = 0;
  stbtt_GetGlyphHMetrics(&_file->info, number, &advance, nullptr);
  stbtt_vertex* steps = nullptr;
  const int count = stbtt_GetGlyphShape(&_file->info, number, &steps);
  Glyph glyph{.number = number, .advance = advance * _file->scale, .outline = pathOf(steps, count, _file->scale)};
  // The steps belong to stb_truetype; pathOf() has already copied them into the path.
  stbtt_FreeShape(&_file->info, steps);
  return glyph;
}

double Font::kerning(const Glyph& first, const Glyph& second) const {
  // This also covers a font without a file, whose glyphs all have number 0.
  if (first.number == 0 || second.number == 0) return 0;
  return stbtt_GetGlyphKernAdvance(&_file->info, first.number, second.number) * _file->scale;
}

}  // namespace om
