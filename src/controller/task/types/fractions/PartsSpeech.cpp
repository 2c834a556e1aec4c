/*
 * Gathers the sound cues with which amounts and whole sentences are narrated, so that they can be
 * loaded ahead. Each accepted value of each term adds its cues; the phrases about parts always
 * follow, those about products only when the sentence has an "x". Nothing is played here, and
 * repeats are kept: a number that occurs in two terms yields its cues twice.
 */
#include "controller/task/types/fractions/PartsSpeech.hpp"

#include "controller/NumberSpeech.hpp"
#include "platform/Numbers.hpp"

namespace om::fractions::speech {

namespace {

// Empty names are passed over, so the result of partsWord can be handed on unchecked.
void add(std::vector<SoundCue>& sounds, const std::vector<std::string>& files) {
  for (const auto& file : files) {
    if (!file.empty()) sounds.push_back(languageCue(file));
  }
}

void load(std::vector<SoundCue>& sounds, const std::string& text,
          NumberSpeech::Style style = NumberSpeech::Style::Plain) {
  const auto more = NumberSpeech::toLoad(text, style);
  sounds.insert(sounds.end(), more.begin(), more.end());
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

// Only a denominator of exactly 1 gives a plain number: {2, 1} is "2", while 4/4 keeps the form of
// a fraction.
std::string textOf(const Parts& amount) {
  return amount.denominator == 1 ? numberText(amount.numerator) : amount.text();
}

std::vector<SoundCue> soundsOf(const Parts& amount) {
  std::vector<SoundCue> sounds;
  load(sounds, numberText(amount.numerator));
  add(sounds, NumberSpeech::counting(amount.numerator, "parts"));
  load(sounds, amount.text());
  // A whole number has no denominator to speak, no reading in parts and no name for its parts, so
  // its cues end here.
  if (amount.denominator == 1) return sounds;
  load(sounds, numberText(amount.denominator));
  load(sounds, amount.text(), NumberSpeech::Style::InParts);
  add(sounds, {NumberSpeech::partsWord(amount.denominator)});
  return sounds;
}

std::vector<SoundCue> soundsOf(const Terms& terms) {
  std::vector<SoundCue> sounds;
  for (std::size_t i = 0; i < terms.size(); ++i) {
    const Term& term = terms[i];
    if (!term.isAmount()) {
      for (const auto& value : term.values) load(sounds, value);
      continue;
    }
    // The pupil may give any of the accepted answers, so each one gets its cues, not just the
    // first.
    for (const Parts& answer : term.answers()) {
      const auto ofAnswer = soundsOf(answer);
      sounds.insert(sounds.end(), ofAnswer.begin(), ofAnswer.end());
      // Of groups all parts are named: 1 6/9 has 15 ninths.
      if (!followsWhole(terms, i)) continue;
      // The whole before it is changed into parts of the same size and added: 2 1/4 needs the
      // number 2 * 4 + 1 = 9. Reading i - 1 is valid because followsWhole is false for the first
      // term. Of the whole only its first accepted value is used.
      load(sounds, numberText(terms[i - 1].answers().front().numerator * answer.denominator + answer.numerator));
    }
  }
  add(sounds, ABOUT_PARTS);
  // find returns the number of terms when there is no "x", so a smaller result means that one was
  // found.
  if (find(terms, "x") < terms.size()) add(sounds, ABOUT_PRODUCTS);
  return sounds;
}

}  // namespace om::fractions::speech
