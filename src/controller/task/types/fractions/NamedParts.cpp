/*
 * Decides whether a task insists on the answer's own denominator. namesParts() gathers the words
 * for that denominator and looks for them first in the directions, where a whole entry must match,
 * then in the story, where the word must be asked for in the last sentence.
 */
#include "controller/task/types/fractions/NamedParts.hpp"

#include <algorithm>
#include <cctype>
#include <map>
#include <string>
#include <vector>

#include "controller/NumberSpeech.hpp"
#include "platform/Numbers.hpp"

namespace om::fractions {

namespace {

// As a story writes them, in each language.
std::vector<std::string> wordsFor(int parts) {
  static const std::map<int, std::vector<std::string>> OTHERS = {
      {2, {"medios"}},      {3, {"tercios"}}, {4, {"cuartos", "quarters"}},
      {5, {"quintos"}},     {6, {"sextos"}},  {7, {"séptimos"}},
      {8, {"octavos"}},     {9, {"novenos"}}, {10, {"décimos"}},
      {100, {"centésimos"}}};
  // A number without an entry is no error: it may still have an English word, and without one the
  // list stays empty.
  const auto others = OTHERS.find(parts);
  auto words = others == OTHERS.end() ? std::vector<std::string>() : others->second;
  if (const std::string english = NumberSpeech::partsWord(parts); !english.empty()) words.push_back(english);
  return words;
}

// In the last sentence; what comes before it only tells which parts are given.
bool isInLastSentence(const std::string& story, std::size_t place) {
  // Counts sentence ends from the word onwards. "How many fourths are left?" has one and passes;
  // with another sentence after it there are two, and it fails.
  int ends = 0;
  for (auto end = story.find_first_of(".!?", place); end != std::string::npos;
       end = story.find_first_of(".!?", end + 1)) {
    // The cast is needed because std::isdigit is undefined for negative char values, which bytes
    // of accented letters can be.
    const bool isDecimalPoint = end + 1 < story.size() && std::isdigit(static_cast<unsigned char>(story[end + 1])) != 0;
    if (!isDecimalPoint) ++ends;
  }
  return ends <= 1;
}

// "How many fourths", "in fourths"; "2 fourths" is an amount that is given.
bool isAskedFor(const std::string& story, const std::string& word) {
  // Goes on after a miss, since "2 fourths" may come before "how many fourths".
  for (auto place = story.find(word); place != std::string::npos; place = story.find(word, place + 1)) {
    for (const std::string before : {"many ", "more ", " in ", "ántos ", " en "}) {
      if (story.substr(0, place).ends_with(before) && isInLastSentence(story, place)) return true;
    }
  }
  return false;
}

}  // namespace

bool namesParts(const TaskDefinition& task, const Parts& answer) {
  const std::string amount = numberText(answer.numerator) + "_" + numberText(answer.denominator);
  const auto words = wordsFor(answer.denominator);
  auto spoken = words;
  for (const char* const how : {"", "pre_", "post_"}) spoken.push_back(how + amount);
  const auto& heard = task.directions;
  if (std::find_first_of(heard.begin(), heard.end(), spoken.begin(), spoken.end()) != heard.end()) return true;
  const std::string story = task.wordProblem.value_or("");
  return std::any_of(words.begin(), words.end(), [&](const auto& word) { return isAskedFor(story, word); });
}

}  // namespace om::fractions
