/*
 * Finds the comparison sign of a sentence and picks the words for its two sides. `of` relies on
 * signIn for the place and then decides by the sign's own text which word stands before and which
 * after.
 */
#include "controller/task/types/ComparisonWords.hpp"

#include <algorithm>
#include <array>

namespace om {

namespace {

// The first of these that the sentence has counts, wherever it stands.
constexpr std::array SIGNS = {"=", ">", "moremodel", "<", "lessmodel"};

}  // namespace

// The search goes by the order of SIGNS, not of the sentence: with < at place 1 and = at place 3,
// the answer is 3.
std::optional<std::size_t> ComparisonWords::signIn(const Sentence& sentence) {
  for (const auto* const sign : SIGNS) {
    const auto found = std::find(sentence.begin(), sentence.end(), Token(sign));
    if (found != sentence.end()) return static_cast<std::size_t>(found - sentence.begin());
  }
  return std::nullopt;
}

std::optional<ComparisonWords> ComparisonWords::of(const Sentence& sentence, const std::string& same,
                                                   const std::string& more, const std::string& less) {
  const auto position = signIn(sentence);
  if (!position) return std::nullopt;
  const std::string& sign = sentence[*position].first();
  if (sign == "=") return ComparisonWords{same, same};
  // The words describe each side as seen from the other: 3 < 5 has `less` before the sign and
  // `more` after it.
  return sign == ">" || sign == "moremodel" ? ComparisonWords{more, less} : ComparisonWords{less, more};
}

}  // namespace om
