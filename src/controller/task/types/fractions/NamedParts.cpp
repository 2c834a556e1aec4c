#include "controller/task/types/fractions/NamedParts.hpp"

#include <algorithm>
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
  const auto others = OTHERS.find(parts);
  auto words = others == OTHERS.end() ? std::vector<std::string>() : others->second;
  if (const std::string english = NumberSpeech::partsWord(parts); !english.empty()) words.push_back(english);
  return words;
}

// What comes before it only tells which parts are given.
bool isInLastSentence(const std::string& story, const std::string& word) {
  const auto found = story.rfind(word);
  if (found == std::string::npos) return false;
  const auto ends = std::count_if(story.begin() + static_cast<std::ptrdiff_t>(found), story.end(),
                                  [](char letter) { return letter == '.' || letter == '!' || letter == '?'; });
  return ends <= 1;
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
  return std::any_of(words.begin(), words.end(), [&](const auto& word) { return isInLastSentence(story, word); });
}

}  // namespace om::fractions
