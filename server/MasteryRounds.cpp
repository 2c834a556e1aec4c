/*
 * Reads the rounds from their file once, on construction, and builds the JSON of a round anew for
 * each call. The method round numbers the facts, looks up what the pupil answered to each, and has
 * question split the written fact into words and blanks.
 */
#include "server/MasteryRounds.hpp"

#include <sstream>

#include "server/Content.hpp"

namespace om {

namespace {

constexpr int SEEING = 1;
constexpr int LISTENING = 4;

// "3 + ?4 = 7" gives the words 3, +, 4, =, 7 and the blanks [2], as the place is taken before the
// word is added. "hear:" adds no word and so shifts no place.
Json question(int id, const std::string& fact, int difficulty, int answer) {
  Json sentence = Json::array();
  Json blanks = Json::array();
  int way = SEEING;
  std::stringstream words(fact);
  for (std::string word; words >> word;) {
    if (word == "hear:") {
      way = LISTENING;
      continue;
    }
    if (word[0] == '?') {
      blanks.push_back(sentence.size());
      word.erase(0, 1);
    }
    sentence.push_back(word == "÷" ? "u00f7" : word);
  }
  return {id, 0, way, difficulty, Json::array({sentence}).dump(), blanks.dump(), "[]", answer};
}

}  // namespace

MasteryRounds::MasteryRounds(const std::string& folder) : _rounds(readContent(folder + "/mastery-rounds.json")) {}

// The number must be from 1 to count(); it is not tested here.
int MasteryRounds::afterStage(int number) const {
  return asInt(member(_rounds[static_cast<std::size_t>(number - 1)], "afterStage"));
}

Json MasteryRounds::round(int number, const std::map<int, int>& answers) const {
  if (number < 1 || number > count()) return {};
  const Json& round = _rounds[static_cast<std::size_t>(number - 1)];
  Json questions = Json::array();
  // Ids run on through all groups of a round, from 7001 in round 1 and from 7101 in round 2.
  // Answers are found by id, so reordering facts gives them each other's answers.
  int id = 7000 + 100 * (number - 1);
  int difficulty = 0;
  for (const auto& facts : member(round, "facts")) {
    ++difficulty;
    for (const auto& fact : facts) {
      const auto answer = answers.find(++id);
      questions.push_back(question(id, asText(fact), difficulty, answer == answers.end() ? 0 : answer->second));
    }
  }
  return {{"masteryRoundBlockID", std::to_string(number)},
          {"allMasteryRoundsCompleted", 0},
          {"timeLimitSecs", member(round, "timeLimitSecs")},
          {"taskTimeLimit", member(round, "taskTimeLimit")},
          {"masteryRoundTasks", questions}};
}

}  // namespace om
