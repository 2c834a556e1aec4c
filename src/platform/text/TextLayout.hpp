#pragma once

#include <optional>
#include <vector>

#include "platform/text/Fonts.hpp"
#include "platform/text/StyledText.hpp"

namespace om {

// Where every letter of a text stands; (0, 0) is the top left corner of the text. Letters are counted from 0; the place
// after the last one counts as a letter without width.
class TextLayout {
 public:
  struct Line {
    std::size_t begin = 0;
    std::size_t end = 0;  // without the line end
    double left = 0;
    double top = 0;
    double width = 0;  // without the blanks at which it was wrapped
    double height = 0;
    double ascent = 0;  // of the baseline, from the top
  };
  struct Ink {
    Colour colour = 0;
    Path path;
  };

  // With a width, lines are aligned in it, and wrapped if asked for; else the longest line sets the width.
  TextLayout(const StyledText& text, Fonts& fonts, std::optional<double> width, bool wrap);

  [[nodiscard]] const std::vector<Line>& lines() const { return _lines; }
  [[nodiscard]] double width() const;
  [[nodiscard]] double height() const { return _lines.back().top + _lines.back().height; }
  [[nodiscard]] Rect letter(std::size_t index) const;  // as high as its line
  // The letter before which a caret pointed there stands.
  [[nodiscard]] std::size_t at(Point point) const;
  // The letters' shapes, one for each colour.
  [[nodiscard]] std::vector<Ink> inks(const StyledText& text) const;

 private:
  struct Place {
    const Font* font = nullptr;
    const Font::Glyph* glyph = nullptr;
    std::size_t span = 0;
    double kerning = 0;  // to the letter before
    double width = 0;
    double left = 0;  // in its line
  };

  void measure(const StyledText& text, Fonts& fonts);
  [[nodiscard]] double indentOf(const StyledText& text, std::size_t lineBegin) const;
  [[nodiscard]] std::size_t lineEnd(const StyledText& text, std::size_t begin, double width) const;
  void addLine(const StyledText& text, std::size_t begin, std::size_t end, bool wrapped);
  void align(const StyledText& text, double width);
  [[nodiscard]] double runEnd(const Line& line, std::size_t index) const;
  [[nodiscard]] const Line& lineOf(std::size_t letter) const;

  std::vector<Place> _places;  // one more than letters, for the height of an empty last line
  std::vector<Line> _lines;
};

}  // namespace om
