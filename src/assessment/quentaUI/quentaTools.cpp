/*
 * Makes the text fields of an assessment and prepares strings for them. makeText takes one of two
 * ways, chosen by isPassageHTML: a passage is read as markup with its own styles, while other text
 * has its entities and older signs replaced and is set as it then stands. The font size functions
 * look a length up in small tables, and stripSpecialChars gives the text whose length is meant.
 * Nothing here keeps state between calls.
 */
#include "assessment/quentaUI/quentaTools.hpp"

#include <algorithm>
#include <array>
#include <utility>

#include "assessment/Lists.hpp"
#include "platform/Numbers.hpp"
#include "platform/text/Utf8.hpp"

namespace om::assessment::quentaTools {

namespace {

constexpr Colour INK = 0x333333;
constexpr const char* READING_FACE = "Palatino";

void replaceAll(std::string& text, std::string_view from, std::string_view to) {
  // The search goes on behind what was put in, so a replacement is not searched again.
  for (auto at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
}

std::string withSigns(std::string text) {
  static constexpr std::array<std::pair<const char*, const char*>, 15> SIGNS = {{{"&#162;", "¢"},
                                                                                 {"&cent;", "¢"},
                                                                                 {"&#247;", "÷"},
                                                                                 {"&divide;", "÷"},
                                                                                 {"&#176;", "°"},
                                                                                 {"&deg;", "°"},
                                                                                 {"<br>", "\n"},
                                                                                 {"<per>", "/"},
                                                                                 {"-", "–"},
                                                                                 {"&times;", "×"},
                                                                                 {"&#215;", "×"},
                                                                                 {"&#8226;", "●"},
                                                                                 {"&#8220;", "\""},
                                                                                 {"&#8221;", "\""},
                                                                                 {"&#8217;", "'"}}};
  for (const auto& [from, to] : SIGNS) replaceAll(text, from, to);
  return text;
}

// Only verse, "p" and "li" follow the size asked for; "h1" and "h2" keep their fixed 36 and 24.
MarkupStyles passageStyles(double size) {
  const auto verse = [&](Align align, double indent, double leading) {
    return MarkupStyle{.size = size, .colour = INK, .align = align, .indent = indent, .leading = leading};
  };
  return {{"h1", {.size = 36, .colour = INK, .align = Align::Centre, .leading = 30}},
          {"h2", {.size = 24, .colour = INK, .bold = true, .align = Align::Centre, .leading = 10}},
          {"a", {.colour = 0x0000CC}},
          {"b", {.bold = true}},
          {"em", {.bold = true}},
          {".stanza", verse(Align::Centre, 0, 5)},
          {".stanzalong", verse(Align::Left, 10, 5)},
          {".noindent", verse(Align::Left, 0, 10)},
          {"p", {.size = size, .indent = 25, .leading = 10}},
          {"li", {.size = size, .indent = 25, .leading = 10}}};
}

// The first size whose limit is not passed.
template <std::size_t N>
double sizeFor(std::size_t length, const std::array<std::pair<std::size_t, double>, N>& sizes, double rest) {
  // The first match wins and a limit includes its own length, so the tables must ascend.
  const auto found = std::find_if(sizes.begin(), sizes.end(), [&](const auto& size) { return length <= size.first; });
  return found == sizes.end() ? rest : found->second;
}

}  // namespace

// Closing tags decide: text with only an opening "<p>" is not a passage.
bool isPassageHTML(std::string_view text) {
  return text.find("</p>") != std::string_view::npos || text.find("</span>") != std::string_view::npos;
}

Ref<Text> makeText(const std::string& text, const TextStyle& style) {
  const bool passage = isPassageHTML(text);
  // The face also decides the weight: serif text is not bold, all other text is.
  const bool serif = style.reading || passage;
  auto field = make<Text>("", TextFormat{.font = serif ? READING_FACE : TextFormat().font,
                                         .size = style.size,
                                         .colour = passage ? INK : style.colour,
                                         .bold = !serif,
                                         .italic = style.italic && !passage,
                                         .align = passage ? Align::Left : style.align,
                                         .leading = passage ? 0 : style.leading});
  if (passage) {
    std::string markup = text;
    // Line breaks of the source are dropped, so that only the markup makes lines.
    markup.erase(std::remove_if(markup.begin(), markup.end(), [](char each) { return each == '\r' || each == '\n'; }),
                 markup.end());
    field->setStyles(passageStyles(style.size));
    field->setMarkup(markup);
  } else {
    // A passage must not come this way: withSigns would turn its "<br>" into a line feed and a
    // hyphen inside a tag into a dash.
    field->setText(withSigns(text));
  }
  field->setFieldWidth(style.width);
  return field;
}

// Lengths 1 and 2 give 64, 3 to 6 give 48, 7 to 30 give 30, and longer ones 24.
double getFontSize(std::size_t length) { return sizeFor<3>(length, {{{2, 64}, {6, 48}, {30, 30}}}, 24); }

double getFontSizeChoiceArea(std::size_t length) {
  return sizeFor<4>(length, {{{1, 48}, {6, 42}, {25, 36}, {50, 24}}}, 18);
}

double getFontSizePassage(std::size_t length) { return sizeFor<3>(length, {{{64, 48}, {200, 40}, {512, 24}}}, 20); }

std::string stripSpecialChars(std::string text) {
  // Marks are taken out whole, and what stands around them closes up: "5<power>2" becomes "52" and
  // counts as 2. Tags not listed here stay and are counted.
  for (const auto* const mark : {"<angle>", "<emptybox>", "<power>", "<pi>", "<sqrt>", "<seg>", "<line>", "<triangle>",
                                 "&#8226;", "&#8220;", "&#8221;", "&#8217;"}) {
    replaceAll(text, mark, "");
  }
  return text;
}

std::string formatNumber(std::string_view number) {
  const auto point = number.find('.');
  std::string whole(number.substr(0, point));
  // Works from the right, so commas already set do not move the places still to come: "1234567"
  // becomes "1234,567", then "1,234,567". Three digits or fewer get none.
  for (std::size_t at = whole.size(); at > 3; at -= 3) whole.insert(at - 3, ",");
  if (point == std::string_view::npos) return whole;
  const auto fraction = number.substr(point + 1);
  // The fraction gets no commas and ends at a second point: "1.2.3" becomes "1.2".
  return whole + "." + std::string(fraction.substr(0, fraction.find('.')));
}

std::string upperCase(std::string_view word) {
  constexpr char32_t APART = 0x20;  // capitals from their small letters, as far as western Europe has them
  // Works on letters, not bytes, as an accented letter takes more than one byte in UTF-8.
  std::u32string shown = toLetters(word);
  for (std::size_t i = 0; i < shown.size(); ++i) {
    const char32_t small = shown[i] | APART;
    // Setting the bit makes a capital small and leaves a small letter as it is. The signs × and ÷
    // differ by the same bit and lie among the letters, so both are kept out by the one test. "ß"
    // becomes "ÿ" here, past the end of the range, and so stays unchanged.
    const bool isLetter = (small >= 'a' && small <= 'z') || (small >= U'à' && small <= U'þ' && small != U'÷');
    if (isLetter) shown[i] = i == 0 ? small - APART : small;
  }
  return fromLetters(shown);
}

std::vector<std::string> splitList(std::string_view list) {
  auto parts = split(list, ',');
  // A doubled comma or one at either end leaves an empty part, which is dropped here.
  std::erase(parts, "");
  return parts;
}

}  // namespace om::assessment::quentaTools
