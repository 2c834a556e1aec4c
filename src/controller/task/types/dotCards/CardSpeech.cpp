/*
 * Turns the numbers of a card task into names of sound files. sentence, places, decimal and
 * powerOfTen each give what is spoken on one occasion, in speaking order, while soundsOf gathers
 * the files for a whole task in advance. places and decimal also tie their sounds to places of the
 * number. soundsOf partly calls these functions and partly lists names by hand, so a new sound in
 * one of them may have to be added there as well.
 */
#include "controller/task/types/dotCards/CardSpeech.hpp"

#include <algorithm>
#include <array>

#include "controller/NumberSpeech.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om::CardSpeech {

namespace {

// Places are consecutive numbers with ones at 0, so these bounds serve both as loop limits and as
// the offset into WORDS.
constexpr int LOWEST = static_cast<int>(Place::Thousandths);
constexpr int HIGHEST = static_cast<int>(Place::Thousands);

// The sound for several of a place; a single one has no s.
std::string wordOf(int place, bool single = false) {
  static const std::array<std::string, 7> WORDS = {"thousandths", "hundredths", "tenths",   "ones",
                                                   "tens",        "hundreds",   "thousands"};
  // Ones are 0 and lie three above LOWEST, which picks the fourth word. A place out of range makes
  // at throw.
  std::string word = WORDS.at(static_cast<std::size_t>(place - LOWEST));
  // Each word ends in the s that is cut here: tenths becomes tenth, ones becomes one.
  if (single) word.pop_back();
  return word;
}

// Without a point find gives npos, and substr then returns the whole text.
std::string wholeOf(const std::string& number) { return number.substr(0, number.find('.')); }

std::string decimalsOf(const std::string& number) {
  const auto point = number.find('.');
  return point == std::string::npos ? "" : number.substr(point + 1);
}

}  // namespace

std::vector<SoundCue> sentence(const std::vector<std::string>& values) {
  std::vector<SoundCue> cues;
  for (std::size_t i = 0; i < values.size(); ++i) {
    const auto position = static_cast<int>(i);
    for (const auto& file : NumberSpeech::of(values[i], i + 1 == values.size())) {
      // Each cue carries the index of the value it belongs to, however many files that value
      // takes.
      cues.push_back(languageCue(file, position));
    }
  }
  return cues;
}

std::vector<Named> places(const std::string& asked, const std::string& built) {
  std::vector<Named> words;
  // Goes from the highest place down and passes over zeros in silence. Asked for 32 with 42 built,
  // it gives three tens and stops. Asked for 5 with 15 built, it gives nothing, as the tens
  // already differ, 0 against 1.
  for (int index = HIGHEST; index >= LOWEST; --index) {
    const auto place = static_cast<Place>(index);
    const int digit = StringUtil::digitAt(asked, place);
    if (digit > 0) {
      const std::string word = wordOf(index, digit == 1);
      words.push_back({NumberSpeech::counting(digit, word).front(), {place}});
      words.push_back({word, {place}});
    }
    // Tested after the words are added, so the first place that differs is still named.
    if (digit != StringUtil::digitAt(built, place)) break;
  }
  return words;
}

std::vector<Named> decimal(const std::string& number) {
  std::vector<Named> words;
  const std::vector<Place> above = {Place::Thousands, Place::Hundreds, Place::Tens, Place::Ones};
  for (const auto& file : NumberSpeech::of(numberText(toInt(wholeOf(number))))) words.push_back({file, above});
  const std::string digits = decimalsOf(number);
  if (digits.empty()) return words;
  const std::vector<Place> below = {Place::Tenths, Place::Hundredths, Place::Thousandths};
  // Belongs to no place, so no cards are meant by it.
  words.push_back({"and"});
  const int parts = toInt(digits);
  // 3.25 has two decimals, so -2 picks hundredths, and 25 parts keep the plural; 0.1 gives a
  // single tenth. The max keeps longer decimals within WORDS.
  const std::string word = wordOf(std::max(LOWEST, -static_cast<int>(digits.size())), parts == 1);
  for (const auto& file : NumberSpeech::counting(parts, word)) words.push_back({file, below});
  words.push_back({word, below});
  return words;
}

std::vector<std::string> powerOfTen(double multiplier, bool division, bool numbers) {
  const bool below = multiplier < 1;
  // A reciprocal need not come out whole in floating point, hence the rounding below.
  const double factor = below ? 1 / multiplier : multiplier;
  // Multiplying by 100 and dividing by 0.01 both give 100 and timesMore, as the two flags are
  // equal. Dividing by 100 and multiplying by 0.01 give 100 and timesLess.
  return {numbers ? "eachNumberMustBe" : "eachDotMustBe", NumberSpeech::of(numberText(roundHalfUp(factor))).front(),
          division == below ? "timesMore" : "timesLess"};
}

std::vector<SoundCue> soundsOf(const Sentence& sentence, const CardTask& task) {
  std::vector<std::string> files = {"matchCards",   "thePartsMustBeEqualToWhole",
                                    "point",        "and",
                                    "same",         "more",
                                    "less",         "equal",
                                    "greater",      "isLessThan",
                                    "isGreaterThan"};
  const bool reads = task.operation == CardTask::Operation::Decimal;
  const bool decimals = std::any_of(sentence.begin(), sentence.end(),
                                    [](const Token& token) { return token.first().find('.') != std::string::npos; });
  if (task.movesPlaces()) {
    files.insert(files.end(),
                 {"eachDotMustBe", "eachNumberMustBe", "timesMore", "timesLess", "pre_10", "pre_100", "pre_1000"});
  }
  // Both forms of each place word are loaded, since the digit that is spoken decides between them.
  if (decimals || reads) {
    for (int place = LOWEST; place <= HIGHEST; ++place) {
      files.push_back(wordOf(place));
      files.push_back(wordOf(place, true));
    }
  }
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    for (const auto& answer : sentence[i].values()) {
      const std::string value = Amount::decimalOf(answer);
      if (!isNumber(value)) continue;
      for (const auto& written : {value, answer}) {  // 1/10 is a card of 0.1, but stays a fraction among numbers
        // Passes the same flag for the last value as sentence does, so that the files match those
        // it will ask for.
        const auto spoken = NumberSpeech::of(written, i + 1 == sentence.size());
        files.insert(files.end(), spoken.begin(), spoken.end());
      }
      if (!reads) continue;
      // A number compared with itself never breaks off early, so all its places other than zeros
      // are covered.
      for (const auto& word : places(value, value)) files.push_back(word.file);
      for (const auto& word : decimal(value)) files.push_back(word.file);
    }
  }
  return languageCues(files);
}

}  // namespace om::CardSpeech
