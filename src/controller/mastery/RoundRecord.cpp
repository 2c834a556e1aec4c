/*
 * Turns the server's JSON for a mastery round into questions grouped by difficulty, and derives
 * from a question its time limit and the sounds that read it aloud. Rows go through
 * readQuestion(), so levels() and isPlayable() agree on what can be asked. A question accepted
 * there has at least one blank, and its blanks point into its tokens; timeLimit() indexes the
 * tokens by the blanks without a check and relies on that.
 */
#include "controller/mastery/RoundRecord.hpp"

#include <algorithm>
#include <optional>

#include "controller/NumberSpeech.hpp"
#include "platform/Platform.hpp"
#include "platform/network/Json.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::roundRecord {
namespace {

// Where things stand in a question's row.
constexpr std::size_t ID = 0;
constexpr std::size_t WAY_OF_KNOWING = 2;
constexpr std::size_t DIFF_LEVEL = 3;
constexpr std::size_t TASK_ARRAY = 4;
constexpr std::size_t DISPLAY_ARRAY = 5;
constexpr std::size_t STATUS = 7;

constexpr int HEARD = 4;
constexpr double PAUSE = 0.15;  // after each word

// The sentence comes as a text of its own, in a list of which only the first is asked.
std::vector<std::string> readSentence(const Json& text) {
  // The field is a string that holds JSON again, so it is parsed a second time. What doesn't
  // parse, is no array or is empty gives no tokens, and readQuestion() then refuses the row, since
  // no blank can lie inside.
  const auto sentences = parseJson(asText(text));
  if (!sentences || !sentences->is_array() || sentences->empty()) return {};
  auto tokens = asTexts(sentences->front());
  // The division sign arrives as the bare letters of its escape, without the backslash. It has to
  // be put right before words() compares tokens with the sign itself.
  std::replace(tokens.begin(), tokens.end(), std::string("u00f7"), std::string("÷"));
  return tokens;
}

std::optional<MasteryQuestion> readQuestion(const Json& row) {
  // STATUS is the highest index that is read, so this one check covers the other columns too, also
  // DIFF_LEVEL in levels(). A row needs at least 8 entries.
  if (!row.is_array() || row.size() <= STATUS) return std::nullopt;
  const auto blanks = parseJson(asText(row[DISPLAY_ARRAY]));
  MasteryQuestion question{.masteryRoundTaskID = asText(row[ID]),
                           .wayOfKnowing = asInt(row[WAY_OF_KNOWING]),
                           .taskArray = readSentence(row[TASK_ARRAY]),
                           .displayArray = blanks ? asInts(*blanks) : std::vector<int>(),
                           .status = asInt(row[STATUS])};
  // Blanks count from 0: with 5 tokens, 0 to 4 are inside, and a single 5 or -1 refuses the whole
  // question.
  const auto inside = [&](int blank) { return blank >= 0 && blank < static_cast<int>(question.taskArray.size()); };
  const auto& found = question.displayArray;
  if (found.empty() || !std::all_of(found.begin(), found.end(), inside)) return std::nullopt;
  return question;
}

// The names of the sounds of a token; "pre_" is said inside a sentence, "post_" at its end.
std::vector<std::string> words(const MasteryQuestion& question, std::size_t position) {
  const std::string& token = question.taskArray[position];
  const bool last = position + 1 == question.taskArray.size();
  // The blanks come before the other cases, because their tokens are the answers and would
  // otherwise be read out.
  if (GeneralUtil::contains(question.displayArray, position)) return {last ? "post_whatNumber" : "pre_whatNumber"};
  if (StringUtil::isSign(token)) return {token == "÷" ? "dividedBy" : StringUtil::sign(token)};
  auto files = NumberSpeech::of(token);
  std::erase_if(files, [](const auto& file) { return file == "point" || file == "f"; });
  return files;
}

}  // namespace

std::vector<MasteryLevel> levels(const Json& masteryData) {
  std::vector<MasteryLevel> levels;
  for (const auto& row : member(masteryData, "masteryRoundTasks")) {
    const auto question = readQuestion(row);
    if (!question) {
      diagnostic("a mastery question that can't be asked: " + jsonText(row));
      continue;
    }
    const int difficulty = asInt(row[DIFF_LEVEL]);
    auto level = std::find_if(levels.begin(), levels.end(),
                              [&](const MasteryLevel& each) { return each.diffLevel == difficulty; });
    // The search ended at end(), so a new level goes to the back, and the iterator from insert()
    // stays good if the vector has moved. Difficulties 3, 1, 3 give two levels, 3 with two
    // questions and then 1.
    if (level == levels.end()) level = levels.insert(level, {.diffLevel = difficulty});
    level->tasks.push_back(*question);
  }
  return levels;
}

bool isPlayable(const Json& masteryData) {
  const Json& rows = member(masteryData, "masteryRoundTasks");
  return std::any_of(rows.begin(), rows.end(), [](const Json& row) { return readQuestion(row).has_value(); });
}

int timeLimit(const MasteryQuestion& question, int base) {
  std::size_t digits = 0;
  // The tokens at the blanks are the answers, so their lengths are what is to be typed. With a
  // base of 10 and the answers 12 and 5 that is 10 + 3 - 1 = 12 seconds.
  for (const int blank : question.displayArray) digits += question.taskArray[static_cast<std::size_t>(blank)].size();
  return base + static_cast<int>(digits) - 1;
}

bool isHeard(const MasteryQuestion& question) { return question.wayOfKnowing == HEARD; }

std::vector<SoundCue> spoken(const MasteryQuestion& question) {
  std::vector<SoundCue> cues;
  for (std::size_t i = 0; i < question.taskArray.size(); ++i) {
    for (const auto& word : words(question, i)) cues.push_back(languageCue(word, static_cast<int>(i)));
    // The pause follows each token, also one for which words() names no sound.
    cues.push_back({.pause = PAUSE});
  }
  return cues;
}

}  // namespace om::roundRecord
