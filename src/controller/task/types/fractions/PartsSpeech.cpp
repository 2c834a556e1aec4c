#include "controller/task/types/fractions/PartsSpeech.hpp"

#include <array>

#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"

namespace om::fractions::speech {

namespace {

constexpr int HUNDREDTHS = 100;

void add(std::vector<SoundCue>& sounds, const std::vector<std::string>& files) {
  for (const auto& file : files) {
    if (!file.empty()) sounds.push_back(languageCue(file));
  }
}

const std::vector<std::string> ABOUT_PARTS = {"means",
                                              "theBarIsDivided",
                                              "partsEnd",
                                              "partBarFilled",
                                              "partsBarFilled",
                                              "partsBarsFilled",
                                              "partBarMustBeFilled",
                                              "partsBarMustBeFilled",
                                              "partsBarsMustBeFilled",
                                              "eachGroupHas",
                                              "eachBarHas",
                                              "equalParts",
                                              "theWholeIs",
                                              "theFractionIs",
                                              "make",
                                              "and",
                                              "compare",
                                              "equals",
                                              "pre_thisFraction",
                                              "post_thisFraction"};
const std::vector<std::string> ABOUT_PRODUCTS = {
    "theSizeOfGroupIs", "theNumberOfGroupsIs", "groupsOf", "times", "equal", "thereAre", "theWholeIs", "of", "and"};

}  // namespace

std::vector<std::string> nameOf(const Parts& amount) {
  const auto [numerator, denominator] = amount;
  const std::string word = partsWord(denominator);
  if (numerator >= denominator && !word.empty()) return {"pre_" + numberText(numerator), word};
  return {numberText(numerator) + "_" + numberText(denominator)};
}

std::string partsWord(int denominator) {
  constexpr std::array<const char*, 9> WORDS = {"halves",   "thirds",  "fourths", "fifths", "sixths",
                                                "sevenths", "eighths", "ninths",  "tenths"};
  if (denominator == HUNDREDTHS) return "hundredths";
  const auto index = static_cast<std::size_t>(denominator) - 2;
  return denominator >= 2 && index < WORDS.size() ? WORDS.at(index) : "";
}

std::vector<SoundCue> soundsOf(const Parts& amount) {
  std::vector<SoundCue> sounds;
  const std::string number = numberText(amount.numerator);
  add(sounds, {"pre_" + number});
  if (amount.denominator == 1) {
    add(sounds, {"post_" + number});
  } else {
    add(sounds, {"pre_" + numberText(amount.denominator)});
    add(sounds, nameOf(amount));
  }
  return sounds;
}

std::vector<SoundCue> soundsOf(const Terms& terms) {
  std::vector<SoundCue> sounds;
  for (const Term& term : terms) {
    if (term.kind == Term::Kind::Sign) {
      add(sounds, {GeneralUtil::signSound(term.values.front())});
    }
    for (const Parts& answer : term.answers()) {
      const auto ofAnswer = soundsOf(answer);
      sounds.insert(sounds.end(), ofAnswer.begin(), ofAnswer.end());
      add(sounds, {partsWord(answer.denominator)});
    }
  }
  add(sounds, find(terms, "x") < terms.size() ? ABOUT_PRODUCTS : ABOUT_PARTS);
  return sounds;
}

}  // namespace om::fractions::speech
