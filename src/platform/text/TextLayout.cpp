/*
 * Turns styled letters into placed glyphs. The constructor first measures each letter, then cuts
 * the text into lines from top to bottom, and last shifts the lines sideways, since without a
 * given width the longest line has to be known. Later questions only read the places and lines.
 * The layout keeps pointers to fonts and glyphs, so these must outlive it, and inks must be given
 * text with the same spans.
 */
#include "platform/text/TextLayout.hpp"

#include <algorithm>
#include <limits>

namespace om {

namespace {

// A field set to the exact width of its text does not wrap it.
constexpr double TOLERANCE = 0.001;

constexpr double UNDERLINE_PLACE = 0.1;  // below the baseline, for size 1
constexpr double UNDERLINE_WIDTH = 0.06;

bool isBlank(char32_t letter) { return letter == U' ' || letter == U'\t'; }

}  // namespace

TextLayout::TextLayout(const StyledText& text, Fonts& fonts, std::optional<double> width, bool wrap) {
  measure(text, fonts);
  const double limit = width && wrap ? *width + TOLERANCE : std::numeric_limits<double>::infinity();
  std::size_t begin = 0;
  // Runs at least once, so an empty text has one line, on which width, height and at rely. "a\n"
  // gives two: 0 to 1, and an empty one at 2.
  for (bool more = true; more;) {
    const std::size_t end = lineEnd(text, begin, limit);
    const bool ended = end < text.letters.size() && text.letters[end] == U'\n';
    more = end < text.letters.size();
    addLine(text, begin, end, more && !ended);
    // A line end is skipped, while a wrapped line hands its end on as the next begin.
    begin = ended ? end + 1 : end;
  }
  align(text, width.value_or(this->width()));
}

void TextLayout::measure(const StyledText& text, Fonts& fonts) {
  const std::size_t count = text.letters.size();
  _places.resize(count + 1);
  const Font* font = nullptr;
  std::size_t span = 0;
  for (std::size_t index = 0; index <= count; ++index) {
    // There is one step at most for a letter, so the ends of the spans must rise strictly.
    const bool next = span + 1 < text.spans.size() && index == text.spans[span].end;
    if (next) ++span;
    const auto& format = text.spans[span].style.format;
    if (next || font == nullptr) font = &fonts.find(format.font, format.bold, format.italic);

    auto& place = _places[index];
    place.font = font;
    place.span = span;
    // Line ends and the place after the text keep a font and a span, for the height of empty
    // lines, but have no glyph.
    if (index == count || text.letters[index] == U'\n') continue;
    // Control letters such as tabs are set as blanks.
    place.glyph = &font->glyph(text.letters[index] < U' ' ? U' ' : text.letters[index]);
    place.width = place.glyph->advance * format.size;
    // Pairs are kerned within one span only, as two spans may differ in font or size.
    const auto* before = index > 0 && !next ? _places[index - 1].glyph : nullptr;
    if (before != nullptr) place.kerning = font->kerning(*before, *place.glyph) * format.size;
  }
}

double TextLayout::indentOf(const StyledText& text, std::size_t lineBegin) const {
  // Lines begun by wrapping get no indent.
  const bool first = lineBegin == 0 || text.letters[lineBegin - 1] == U'\n';
  return first ? text.spans[_places[lineBegin].span].style.indent : 0;
}

// The line end, the end of the text, or the letter before which the line is wrapped.
std::size_t TextLayout::lineEnd(const StyledText& text, std::size_t begin, double width) const {
  std::size_t wordBegin = begin;
  double x = indentOf(text, begin);
  for (std::size_t index = begin; index < text.letters.size(); ++index) {
    const char32_t letter = text.letters[index];
    if (letter == U'\n') return index;
    // The first letter has no neighbour in its line. addLine leaves its kerning out too, and both
    // must agree.
    x += _places[index].width + (index > begin ? _places[index].kerning : 0);
    // Blanks do not wrap a line; they may hang over its edge.
    if (isBlank(letter)) {
      wordBegin = index + 1;
    } else if (x > width && index > begin) {
      // With letters 10 wide and a width of 50, "aaa bbb" passes it at the second b and wraps
      // before 4. "aaaaaaa" has no word to move and is cut before 5. A line takes at least one
      // letter, so the constructor's loop gets on.
      return wordBegin > begin ? wordBegin : index;
    }
  }
  return text.letters.size();
}

void TextLayout::addLine(const StyledText& text, std::size_t begin, std::size_t end, bool wrapped) {
  Line line{.begin = begin, .end = end};
  if (!_lines.empty()) {
    const auto& before = _lines.back();
    // The leading is that of the first letter of the line before.
    line.top = before.top + before.height + text.spans[_places[before.begin].span].style.format.leading;
  }
  double x = indentOf(text, begin);
  double descent = 0;
  // An empty line is as high as the letter that would stand there.
  for (std::size_t index = begin; index < std::max(end, begin + 1); ++index) {
    auto& place = _places[index];
    const auto& style = text.spans[place.span].style;
    // A raised letter needs more room above and less below: an ascent of 8 raised by 4 takes 12.
    line.ascent = std::max(line.ascent, place.font->ascent() * style.format.size + style.raised);
    descent = std::max(descent, place.font->descent() * style.format.size - style.raised);
    if (index > begin) x += place.kerning;
    place.left = x;
    x += place.width;
    // The blanks at the end of a wrapped line are left out, so that it is centred or set right by
    // its visible letters. Blanks between words count once a letter follows.
    if (!wrapped || !isBlank(text.letters[index])) line.width = x;
  }
  line.height = line.ascent + descent;
  _lines.push_back(line);
}

void TextLayout::align(const StyledText& text, double width) {
  for (auto& line : _lines) {
    // A line of 60 in a width of 100 has 40 free: centred it starts at 20, to the right at 40. One
    // that is too wide starts at 0.
    const double free = std::max(0.0, width - line.width);
    const Align align = text.spans[_places[line.begin].span].style.format.align;
    line.left = align == Align::Left ? 0 : align == Align::Centre ? free / 2 : free;
  }
}

double TextLayout::width() const {
  return std::max_element(_lines.begin(), _lines.end(),
                          [](const Line& one, const Line& other) { return one.width < other.width; })
      ->width;
}

const TextLayout::Line& TextLayout::lineOf(std::size_t letter) const {
  // Finds the first line that begins after the letter; the one before it is meant. With lines from
  // 0 and 4, letter 4 is in the second. The first begins at 0, so there is one to step back to.
  const auto after = std::upper_bound(_lines.begin(), _lines.end(), letter,
                                      [](std::size_t index, const Line& line) { return index < line.begin; });
  return *std::prev(after);
}

Rect TextLayout::letter(std::size_t index) const {
  // Numbers past the end mean the place after the last letter.
  index = std::min(index, _places.size() - 1);
  const auto& line = lineOf(index);
  const bool after = index == line.end;
  double x = after ? 0 : _places[index].left;
  // A line end, or the end of the text, stands at the right edge of the letter before it.
  if (after && index > line.begin) x = _places[index - 1].left + _places[index - 1].width;
  return {line.left + x, line.top, after ? 0 : _places[index].width, line.height};
}

std::size_t TextLayout::at(Point point) const {
  // The last line is left out of the search, so it takes every point below the others.
  const auto below = std::find_if(_lines.begin(), std::prev(_lines.end()),
                                  [point](const Line& line) { return point.y < line.top + line.height; });
  const double x = point.x - below->left;
  std::size_t index = below->begin;
  while (index < below->end && x > _places[index].left + _places[index].width / 2) ++index;
  // The place after a wrapped line is the beginning of the next one.
  const bool wrapped = std::next(below) != _lines.end() && std::next(below)->begin == below->end;
  // Stepping back keeps the caret in the line that was pointed at.
  return wrapped && index == below->end && index > below->begin ? index - 1 : index;
}

// The right edge, in its line, of the last letter that has the look of this one.
double TextLayout::runEnd(const Line& line, std::size_t index) const {
  while (index + 1 < line.end && _places[index + 1].span == _places[index].span) ++index;
  return _places[index].left + _places[index].width;
}

std::vector<TextLayout::Ink> TextLayout::inks(const StyledText& text) const {
  std::vector<Ink> inks;
  // The path may move when another colour is added, so it is used up before the next call.
  const auto pathOf = [&inks](Colour colour) -> Path& {
    const auto ink =
        std::find_if(inks.begin(), inks.end(), [colour](const Ink& used) { return used.colour == colour; });
    return ink != inks.end() ? ink->path : inks.emplace_back(Ink{colour, {}}).path;
  };
  for (const auto& line : _lines) {
    for (std::size_t index = line.begin; index < line.end; ++index) {
      const auto& place = _places[index];
      const auto& style = text.spans[place.span].style;
      const double size = style.format.size;
      // The baseline of this letter.
      const Point at = {line.left + place.left, line.top + line.ascent - style.raised};
      auto& path = pathOf(style.format.colour);
      path.add(place.glyph->outline.mapped({size, 0, 0, size, at.x, at.y}));
      // One stroke runs under a whole run, without gaps between letters, and starts anew in each
      // line. For size 20 it lies 2 below the baseline and is 1.2 thick.
      const bool first = index == line.begin || _places[index - 1].span != place.span;
      if (style.underlined && first) {
        const double width = line.left + runEnd(line, index) - at.x;
        path.rect({at.x, at.y + UNDERLINE_PLACE * size, width, UNDERLINE_WIDTH * size});
      }
    }
  }
  return inks;
}

}  // namespace om
