#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/text/Text.hpp"

// What all texts of an assessment share.
namespace om::assessment::quentaTools {

struct TextStyle {
  double width = 200;  // at which it wraps
  double size = 18;
  Align align = Align::Left;
  Colour colour = 0x333333;
  bool italic = false;
  double leading = 0;
  bool reading = false;  // in the serif face of reading items
};

// A text without fractions and the like: those are for ItemText. Entities and the signs of older texts become what they
// mean, "-" an en dash. Text with "</p>" or "</span>" is a passage: its tags are read, and only size and width count.
[[nodiscard]] Ref<Text> makeText(const std::string& text, const TextStyle& style = {});
[[nodiscard]] bool isPassageHTML(std::string_view text);

// By the number of letters, without markup.
[[nodiscard]] double getFontSize(std::size_t length);
[[nodiscard]] double getFontSizeChoiceArea(std::size_t length);
[[nodiscard]] double getFontSizePassage(std::size_t length);
inline constexpr double QUESTION_SIZE = 30;

[[nodiscard]] std::string stripSpecialChars(std::string text);            // as its length is counted
[[nodiscard]] std::string formatNumber(std::string_view number);          // "1250.5" is "1,250.5"
[[nodiscard]] std::string upperCase(std::string_view word);               // "WINTER" is "Winter"
[[nodiscard]] std::vector<std::string> splitList(std::string_view list);  // "2, 3,,4" is 2, 3 and 4

}  // namespace om::assessment::quentaTools
