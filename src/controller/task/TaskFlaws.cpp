#include "controller/task/TaskFlaws.hpp"

#include <algorithm>
#include <cctype>
#include <utility>

#include "controller/task/TrayContents.hpp"
#include "controller/task/TrueSentence.hpp"
#include "controller/task/types/dotCards/CardTask.hpp"
#include "controller/task/types/dotCards/EqualGroups.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

bool isMissing(const Json& description, const std::string& name) {
  const Json& entry = member(description, name);
  return !entry.is_structured() && asText(entry).empty();
}

// Whatever begins with a letter is a word of its family; it may stand in apostrophes.
bool isUnknown(const std::string& text) {
  const std::size_t begin = text.find_first_not_of('\'');
  return begin != std::string::npos && !Token(text).isSign() && !isNumber(text) &&
         !std::isalnum(static_cast<unsigned char>(text[begin]));
}

// Sentences with words or lists of answers are known to their families only.
bool isFalse(const Sentence& sentence) {
  const bool isPlain = std::all_of(sentence.begin(), sentence.end(), [](const Token& token) {
    return !token.isList() && (token.isSign() || Amount::isMark(token.first()) || isNumber(token.first()));
  });
  return isPlain && !isTrue(sentence);
}

std::string flawOf(const Sentence& sentence) {
  std::string written;
  for (const Token& token : joinAmounts(sentence).tokens) {
    for (const auto& value : token.values())
      if (isUnknown(value)) return "has " + value + " in its taskArray, which is neither number nor sign";
    written += (written.empty() ? "" : " ") + token.first();
  }
  return isFalse(sentence) ? "has a sentence that is not true, " + written : "";
}

// The first value that an answer is built of and the tray lacks: 42 is a 40 and a 2.
std::string lackingFor(const std::string& answer, const std::vector<std::string>& tray) {
  const auto lacks = [&](const std::string& value) { return std::find(tray.begin(), tray.end(), value) == tray.end(); };
  if (!lacks(answer)) return "";
  auto parts = StringUtil::separateWithFullDecimalValues(answer);
  if (parts.size() > 1) std::erase(parts, "0");
  for (auto& part : parts)
    if (part.front() == '.') part.insert(0, "0");
  const auto lacking = std::find_if(parts.begin(), parts.end(), lacks);
  return lacking == parts.end() ? "" : *lacking;
}

// Where the number stands that a blank takes. Cards show what is in equal groups: each of 3 x 4 takes a 4, also where
// the 3 is asked for.
std::size_t placeFor(const TaskDefinition& task, const DisplayRow& row, int blank) {
  const auto place = static_cast<std::size_t>(blank);
  if (row.kind != "cards" || !equalGroups::isType(toInt(task.taskTypes.front()))) return place;
  const auto roles = equalGroups::Roles::of(task.subtasks.front());
  return roles && place == roles->groups ? roles->size : place;
}

// Where there is one way to an answer: bars are put together in many, fractions have equal ones, and written columns
// are filled digit by digit.
std::string trayFlaw(const TaskDefinition& task, const std::vector<std::string>& tray) {
  const std::string representation = asText(member(task.data, "representation"));
  const int type = toInt(task.taskTypes.front());
  const bool isColumn = task.orient == "v" || CardTask::of(type).digitByDigit;
  const bool isKnown = (representation == "cards" && !isColumn) || representation == "numberLine";
  if (!isKnown || asText(member(task.data, "sliderType")) == "none") return "";
  const bool isLabelled = type % 3 == 1;  // other lines take points and jumps, not values
  const Sentence& sentence = task.subtasks.front();
  for (const DisplayRow& row : task.rows) {
    const bool takesValues = row.kind == "numbers" || row.kind == "cards" || (row.kind == "numberLine" && isLabelled);
    if (row.isHelp() || !takesValues) continue;
    for (const int blank : row.fills) {
      if (blank < 0 || blank >= std::ssize(sentence)) continue;
      const auto& answers = sentence[placeFor(task, row, blank)].values();
      const auto lacks = [&](const std::string& answer) { return !lackingFor(answer, tray).empty(); };
      if (!answers.empty() && std::all_of(answers.begin(), answers.end(), lacks))
        return "has no " + lackingFor(answers.front(), tray) + " in its sliderContents, which " + answers.front() +
               " needs";
    }
  }
  return "";
}

// Of the entries, before they are read.
std::string entryFlaw(const Json& description) {
  std::string missing =
      missingEntry(description, {"representation", "taskType", "sliderType", "taskArray", "displayArray"});
  if (!missing.empty()) return missing;
  const bool hasTray = asText(member(description, "sliderType")) != "none";
  if (hasTray && isMissing(description, "sliderContents")) return "has no sliderContents";
  for (const std::string name :
       {"taskArray", "displayArray", "directionsArray", "audReqArray", "sliderContents", "notices"}) {
    if (!innerJson(description, name)) return "has a damaged " + name;
  }
  return "";
}

}  // namespace

std::string missingEntry(const Json& description, const std::vector<std::string>& needed) {
  const auto missing =
      std::find_if(needed.begin(), needed.end(), [&](const std::string& name) { return isMissing(description, name); });
  return missing == needed.end() ? "" : "has no " + *missing;
}

ReadTask readTask(const Json& description) {
  if (std::string flaw = entryFlaw(description); !flaw.empty()) return {.flaw = std::move(flaw)};
  const auto definition = TaskDefinition::read(description);
  if (!definition) return {.flaw = "asks for nothing, or has a number that no pupil meets"};
  for (const Sentence& sentence : definition->subtasks)
    if (std::string flaw = flawOf(sentence); !flaw.empty()) return {.flaw = std::move(flaw)};
  const auto tray = expandTrayTokens(asTexts(*innerJson(description, "sliderContents")));
  return {.flaw = trayFlaw(*definition, tray), .definition = *definition, .tray = tray};
}

}  // namespace om
