/*
 * Builds the list of sounds that tell a column of the written method. sentence gives the
 * calculation up to "equals" and total gives the result, each sound with the part of the column it
 * means. filesOf runs both over the written columns, so that what it lists for loading matches
 * what they say.
 */
#include "controller/task/types/dotCards/ColumnSpeech.hpp"

#include "controller/NumberSpeech.hpp"

namespace om::columnSpeech {

namespace {

using columnMethod::Column;
using Words = std::vector<Word>;

// 0.45 has no ones, 45 no hundreds; to the right of its point a number has every place.
bool reaches(const std::string& number, Place place) {
  const std::string whole = number.substr(0, number.find('.'));
  if (place < Place::Ones) return true;
  // A plain "0" has its zero to be said, unlike the one before a point.
  if (place == Place::Ones) return whole != "0" || whole == number;
  return static_cast<int>(whole.size()) > static_cast<int>(place);
}

// An amount may take several sounds, and each gets the same meaning; the file in meaning is not
// used. Units from the ones up are said as a whole number, 3 tens as 30, while lower ones are
// counted with the name of their part.
void addAmount(Words& words, int units, Place place, const Word& meaning) {
  const auto say = [&](const std::string& file) { words.push_back({file, meaning.of, meaning.number}); };
  if (place >= Place::Ones) {
    for (const auto& file : NumberSpeech::of(columnMethod::amountOf(units, place))) say(file);
    return;
  }
  std::string parts = NumberSpeech::partsWord(place == Place::Tenths ? 10 : place == Place::Hundredths ? 100 : 1000);
  // For one unit the last letter is dropped, which makes the plural a singular.
  if (units == 1) parts.pop_back();
  for (const auto& file : NumberSpeech::counting(units, parts)) say(file);
  say(parts);
}

}  // namespace

// numbers must be the list that the column was worked out from, as numbers[i] and digits[i] belong
// together. A number that doesn't reach the place is left out with its sign, but a "minus" is said
// even when nothing comes before it.
std::vector<Word> sentence(const Column& column, const std::vector<std::string>& numbers, bool takesAway) {
  Words words;
  if (column.above > 0) addAmount(words, column.above, column.place, {"", Word::Of::Above});
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    if (!reaches(numbers[i], column.place)) continue;
    const bool minus = takesAway && i > 0;
    const bool opened = takesAway && !minus;  // "ten plus three": the sentence itself has no such plus
    if (!words.empty() || minus) words.push_back({minus ? "minus" : "plus", opened ? Word::Of::Above : Word::Of::Sign});
    addAmount(words, column.digits[i], column.place, {"", Word::Of::Number, i});
  }
  words.push_back({"equals"});
  return words;
}

std::vector<Word> total(const Column& column) {
  Words words;
  const std::string amount = columnMethod::amountOf(column.total, column.place);
  const auto point = amount.find('.');
  const std::string whole = amount.substr(0, point);
  // The zero before a point is not said: 5 tenths are "point" and "post_5", 12 tenths have their 1
  // in front.
  if (point == std::string::npos || whole != "0") {
    for (const auto& file : NumberSpeech::of(whole)) words.push_back({file, Word::Of::Total});
  }
  if (point != std::string::npos) {
    words.push_back({"point", Word::Of::Total});
    for (const char digit : amount.substr(point + 1)) {
      words.push_back({std::string("pre_") + digit, Word::Of::Total});
    }
  }
  // The last sound gets the ending form: "pre_2" becomes "post_2". This replaces three letters, so
  // a total without a point needs file names with a prefix of that length too.
  words.back().file.replace(0, 3, "post");
  return words;
}

std::vector<std::string> filesOf(const std::vector<std::string>& numbers, const std::string& answer, bool takesAway) {
  std::vector<std::string> files = {"sumNotCorrectTryAgain"};
  for (const Column& column : columnMethod::written(numbers, answer, takesAway)) {
    for (const Words& words : {sentence(column, numbers, takesAway), total(column)}) {
      for (const Word& word : words) files.push_back(word.file);
    }
  }
  return files;
}

}  // namespace om::columnSpeech
