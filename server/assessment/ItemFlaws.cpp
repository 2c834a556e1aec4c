#include "server/assessment/ItemFlaws.hpp"

#include <algorithm>
#include <set>
#include <vector>

#include "assessment/Item.hpp"
#include "assessment/Lists.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace {

using Item = std::map<std::string, std::string>;

const std::string LETTERS = "abcdef";

std::string text(const Item& item, const std::string& name) {
  const auto found = item.find(name);
  return found == item.end() ? "" : std::string(trimmed(found->second));
}

std::string missing(const Item& item, const std::vector<std::string>& needed) {
  const auto found =
      std::find_if(needed.begin(), needed.end(), [&](const std::string& name) { return text(item, name).empty(); });
  return found == needed.end() ? "" : "has no " + *found;
}

std::string choiceFlaw(const Item& item) {
  const std::string right = text(item, "sCorrect");
  const bool isChoice = right.size() == 1 && LETTERS.substr(0, 4).find(right) != std::string::npos;
  return isChoice && !text(item, right + "Content").empty() ? "" : "has an sCorrect that is no answer";
}

std::string matchFlaw(const Item& item) {
  for (const char letter : LETTERS.substr(0, 4)) {
    const std::string name = letter + std::string("Correct");
    const std::string target = text(item, name);
    if (text(item, letter + std::string("Content")).empty() || target == "0") continue;  // "0" belongs nowhere
    if (target.empty()) return "has no " + name;
    if (text(item, "qImg" + target).empty()) return "has a wrong " + name;
  }
  return "";
}

std::string countersFlaw(const Item& item) {
  for (const char letter : LETTERS.substr(0, 4)) {
    const std::string name = letter + std::string("Content");
    const std::string content = text(item, name);
    if (!content.empty() && !assessment::isPicture(content)) return "has in " + name + " no picture";
  }
  return text(item, "sCorrect").find('=') == std::string::npos ? "has an sCorrect that is not like a=3" : "";
}

std::string numberFlaw(const Item& item) {
  const auto accepted = assessment::split(text(item, "sCorrect"), ',');
  return std::all_of(accepted.begin(), accepted.end(), isNumber) ? "" : "has an sCorrect that is no number";
}

std::string factsFlaw(const Item& item) {
  const std::string entry = text(item, "userentry");
  const auto values = assessment::split(entry, ',');
  for (const std::string number : {"", "2", "3", "4", "5"}) {
    if (text(item, "qImg" + number).empty()) continue;
    const std::string right = text(item, "sCorrect" + number);
    if (right.empty()) return "has no sCorrect" + number;
    const bool offered =
        std::any_of(values.begin(), values.end(), [&](const std::string& value) { return trimmed(value) == right; });
    if (entry != "numpad" && entry != "numberPad" && !offered) return "has a userentry without " + right;
  }
  return "";
}

std::string marksFlaw(const Item& item) {
  const bool hasRight = std::any_of(LETTERS.begin(), LETTERS.end(), [&](char letter) {
    return !text(item, letter + std::string("Content")).empty() && text(item, letter + std::string("Correct")) == "1";
  });
  return hasRight ? "" : "has no right answer, as aCorrect 1";
}

std::string gridFlaw(const Item& item) {
  for (const char* const name : {"gridrows", "gridcols"})
    if (toInt(text(item, name)) < 1) return std::string("has a wrong ") + name;
  return "";
}

struct Kind {
  std::vector<std::string> needed;
  std::string (*flaw)(const Item& item);
};

}  // namespace

std::string flawOf(const Item& item) {
  static const std::map<std::string, Kind> KINDS = {
      {"1", {{"aContent", "sCorrect"}, choiceFlaw}},
      {"2", {{"aContent", "sCorrect"}, choiceFlaw}},
      {"3", {{"qImg1", "aContent"}, matchFlaw}},
      {"4", {{"qImg1", "aContent", "aNum", "aVal", "sCorrect"}, countersFlaw}},
      {"5", {{"sCorrect"}, numberFlaw}},
      {"6", {{"qImg", "userentry", "timeLimit"}, factsFlaw}},
      {"8", {{"aContent"}, marksFlaw}},
      {"9", {{"taskOption", "gridrows", "gridcols", "sCorrect"}, gridFlaw}},
  };
  const std::string type = text(item, "qType");
  const auto kind = KINDS.find(type);
  if (kind == KINDS.end()) return type.empty() ? "has no qType" : "has an unknown qType";
  std::string flaw = missing(item, kind->second.needed);
  return flaw.empty() ? kind->second.flaw(item) : flaw;
}

}  // namespace om
