/*
 * Decides whether a task's description can be shown, and gives either the first flaw as the end of
 * an English sentence or the definition with its tray. The checks go from coarse to fine: entries
 * that are there, texts that parse, a definition that can be read, and then the tokens and the
 * truth of each sentence. Later steps rely on earlier ones, so their order matters.
 */
#include "controller/task/TaskFlaws.hpp"

#include <algorithm>
#include <cctype>
#include <utility>

#include "controller/task/TrayContents.hpp"
#include "controller/task/TrueSentence.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

// An array or object counts as there even when it is empty; what it lacks is found when it is
// read.
bool isMissing(const Json& description, const std::string& name) {
  const Json& entry = member(description, name);
  return !entry.is_structured() && asText(entry).empty();
}

// Whatever begins with a letter is a word of its family; it may stand in apostrophes.
bool isUnknown(const std::string& text) {
  // 'x' is judged by its x. A text that is empty or has nothing but apostrophes is not reported
  // here. The cast below is needed because `isalnum` is undefined for negative values, as bytes of
  // a division sign may be.
  const std::size_t begin = text.find_first_not_of('\'');
  return begin != std::string::npos && !Token(text).isSign() && !isNumber(text) &&
         !std::isalnum(static_cast<unsigned char>(text[begin]));
}

// Sentences with words or lists of answers are known to their families only.
bool isFalse(const Sentence& sentence) {
  const bool isPlain = std::all_of(sentence.begin(), sentence.end(), [](const Token& token) {
    return !token.isList() && (token.isSign() || Amount::isMark(token.first()) || isNumber(token.first()) ||
                               StringUtil::isBracket(token.first()));
  });
  return isPlain && !isTrue(sentence);
}

// Values are checked and quoted with amounts joined, so a message says 3/4 and not 3 f 4.
// `isFalse` gets the sentence unjoined, which is why it lets the marks of amounts through.
std::string flawOf(const Sentence& sentence, bool mayHaveBrackets) {
  std::string written;
  for (const Token& token : joinAmounts(sentence).tokens) {
    for (const auto& value : token.values()) {
      if (isUnknown(value) && !(mayHaveBrackets && StringUtil::isBracket(value)))
        return "has " + value + " in its taskArray, which is neither number nor sign";
    }
    written += (written.empty() ? "" : " ") + token.first();
  }
  return isFalse(sentence) ? "has a sentence that is not true, " + written : "";
}

// Of the entries, before they are read.
std::string entryFlaw(const Json& description) {
  std::string missing =
      missingEntry(description, {"representation", "taskType", "sliderType", "taskArray", "displayArray"});
  if (!missing.empty()) return missing;
  // A task without a tray may leave its contents out.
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
  const bool mayHaveBrackets = asText(member(description, "representation")) == "grid";
  for (const Sentence& sentence : definition->subtasks)
    if (std::string flaw = flawOf(sentence, mayHaveBrackets); !flaw.empty()) return {.flaw = std::move(flaw)};
  // The tray can be dereferenced unchecked, since `entryFlaw` has already found that it parses.
  return {.definition = *definition, .tray = expandTrayTokens(asTexts(*innerJson(description, "sliderContents")))};
}

}  // namespace om
