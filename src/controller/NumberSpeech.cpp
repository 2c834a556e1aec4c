/*
 * Turns numbers, fractions and signs into the names of the sound files that speak them, in order.
 * The function of() sorts the text by kind and hands it to digits, parts or fraction, whose lists
 * are joined for mixed amounts. The language comes from AppModel::langDir at each call, so the
 * same text can give other files after a change of language.
 */
#include "controller/NumberSpeech.hpp"

#include <algorithm>
#include <array>

#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om::NumberSpeech {

namespace {

using Files = std::vector<std::string>;

// British English says "and" before the last two digits.
Files digits(const std::string& number, bool closing) {
  const auto chunks = StringUtil::separate(number, 2);
  const auto point = std::find(chunks.begin(), chunks.end(), ".");
  Files files;
  for (auto chunk = chunks.begin(); chunk != chunks.end(); ++chunk) {
    // Without a decimal point, point equals the end, and all chunks count as whole. Chunks 100 and
    // 25 give pre_100, and, pre_25 in British English, but ciento, pre_25 in Spanish; closing
    // turns the last into post_25.
    const bool goesOn = chunk < point && chunk + 1 < point;
    if (chunk == point) {
      files.emplace_back("point");
    } else if (goesOn && *chunk == "100" && isSpokenIn("spanish")) {
      files.emplace_back("ciento");  // "cien" stands alone
    } else {
      const bool endsWhole = chunk != chunks.begin() && chunk < point && chunk->size() < 3;
      if (endsWhole && isSpokenIn("british")) files.emplace_back("and");
      files.push_back((closing && chunk + 1 == chunks.end() ? "post_" : "pre_") + *chunk);
    }
  }
  return files;
}

// "three fourths", "one hundredth".
Files parts(int number, int denominator) {
  // The denominator must have a word, as fraction makes sure: pop_back on an empty string is
  // undefined.
  std::string word = partsWord(denominator);
  if (number == 1) word.pop_back();
  Files files = counting(number, word);
  files.push_back(word);
  return files;
}

Files fraction(const Amount& amount, Style style) {
  const auto [numerator, denominator, form] = amount;
  const bool decimal = denominator == 10 || denominator == 100 || denominator == 1000;
  const bool named = !partsWord(denominator).empty();
  // 5/4 is always spoken in parts, 3/10 only in that style. Otherwise one file holds the whole
  // fraction, such as 3_4.
  if (named && (numerator >= denominator || (decimal && style == Style::InParts))) return parts(numerator, denominator);
  return {numberText(numerator) + "_" + numberText(denominator)};
}

}  // namespace

std::vector<std::string> of(const std::string& text, bool closing, Style style) {
  if (StringUtil::isSign(text)) return {sign(text)};
  const auto amount = Amount::read(text);
  if (!amount) return isNumber(text) ? digits(text, closing) : Files{text};
  if (amount->form == Amount::Form::Fraction) return fraction(*amount, style);
  const bool inParts = amount->form == Amount::Form::Mixed || (style == Style::InParts && amount->denominator > 1);
  if (!inParts) return digits(text, closing);

  // No rest leaves the wholes alone, and no wholes leave the fraction alone. Only with both are
  // they joined by "and": 2 3/4 gives pre_2, and, 3_4.
  if (amount->rest() == 0) return digits(numberText(amount->wholes()), closing);
  const Amount rest{amount->rest(), amount->denominator, Amount::Form::Fraction};
  Files below = fraction(rest, style);
  if (amount->wholes() == 0) return below;
  Files files = digits(numberText(amount->wholes()), false);
  files.emplace_back("and");
  files.insert(files.end(), below.begin(), below.end());
  return files;
}

std::vector<std::string> counting(int number, std::string_view thing) {
  Files files = digits(numberText(number), false);
  // Only Spanish numbers ending in 1 but not in 11 change with the thing counted: pre_21 becomes
  // pre_21una before tens, while 11 stays.
  if (number % 10 != 1 || number % 100 == 11 || !isSpokenIn("spanish")) return files;
  constexpr std::array<std::string_view, 6> PLACES = {"one", "ones", "ten", "tens", "hundred", "hundreds"};
  const bool feminine = thing.starts_with("part") || std::find(PLACES.begin(), PLACES.end(), thing) != PLACES.end();
  files.back() += feminine ? "una" : "un";
  return files;
}

std::string usual(const std::string& file) {
  if (file == "ciento") return "pre_100";
  // Without a digit, npos + 1 wraps to 0 and the ending is the whole name, which then cannot
  // match. From pre_21una the ending una is cut off, leaving pre_21.
  const auto number = file.find_last_of("0123456789") + 1;
  const std::string_view ending = std::string_view(file).substr(number);
  return file.starts_with("pre_") && (ending == "un" || ending == "una") ? file.substr(0, number) : file;
}

// Covers the number both inside and at the end of a sentence: 25 needs pre_25 and post_25, but
// files common to both are listed once.
std::vector<SoundCue> toLoad(const std::string& text, Style style) {
  auto files = of(text, false, style);
  for (const auto& file : of(text, true, style)) {
    if (std::find(files.begin(), files.end(), file) == files.end()) files.push_back(file);
  }
  return languageCues(files);
}

std::string sign(std::string_view sign) {
  std::string word = StringUtil::sign(sign);
  if (word == "multiply") return "times";
  if (word == "divide") return "dividedBy";
  if (word == "less") return "isLessThan";
  if (word == "greater") return "isGreaterThan";
  return word;
}

bool isSpokenIn(std::string_view language) { return AppModel::langDir.find(language) != std::string::npos; }

std::string partsWord(int denominator) {
  constexpr std::array<const char*, 9> WORDS = {"halves",   "thirds",  "fourths", "fifths", "sixths",
                                                "sevenths", "eighths", "ninths",  "tenths"};
  if (denominator == 100) return "hundredths";
  if (denominator == 1000) return "thousandths";
  const auto index = static_cast<std::size_t>(denominator) - 2;
  // A denominator below 2 wraps to a huge index, so it is ruled out first. 2 gives halves, 10
  // gives tenths, and 11 gives the empty word that fraction takes as having no name.
  return denominator >= 2 && index < WORDS.size() ? WORDS.at(index) : "";
}

}  // namespace om::NumberSpeech
