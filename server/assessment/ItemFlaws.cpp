#include "server/assessment/ItemFlaws.hpp"

#include <algorithm>
#include <iterator>
#include <vector>

#include "assessment/Item.hpp"
#include "assessment/Lists.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace {

using Item = std::map<std::string, std::string>;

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
  const bool isChoice = right.size() == 1 && std::string("abcd").find(right) != std::string::npos;
  return isChoice && !text(item, right + "Content").empty() ? "" : "has an sCorrect that is no answer";
}

// The fields that are filled in, in their order: keys count these.
std::vector<std::string> present(const Item& item, const std::vector<std::string>& names) {
  std::vector<std::string> found;
  std::copy_if(names.begin(), names.end(), std::back_inserter(found),
               [&](const std::string& name) { return !text(item, name).empty(); });
  return found;
}

// A choice with target 0 belongs nowhere. The scoring counts targets, and compares them as they are written; it
// forgives one that goes by its field, as 3 where there is no qImg2.
std::string matchFlaw(const Item& item) {
  const auto targets = std::ssize(present(item, {"qImg1", "qImg2", "qImg3", "qImg4"}));
  bool belongs = false;
  for (const std::string& choice : present(item, {"aContent", "bContent", "cContent", "dContent"})) {
    const std::string name = choice.substr(0, 1) + "Correct";
    const std::string target = text(item, name);
    const int number = toInt(target);
    if (target.empty()) return "has no " + name;
    const bool isCounted = number >= 0 && number <= targets && target == std::to_string(number);
    if (!isCounted && text(item, "qImg" + target).empty()) return "has a wrong " + name;
    belongs = belongs || number > 0;
  }
  return belongs ? "" : "has no choice that belongs to a target, as aCorrect 1";
}

std::string countersFlaw(const Item& item) {
  const auto counters = present(item, {"aContent", "bContent", "cContent", "dContent"});
  const auto unknown = std::find_if_not(counters.begin(), counters.end(), [&](const std::string& name) {
    return assessment::isPicture(text(item, name));
  });
  if (unknown != counters.end()) return "has in " + *unknown + " no picture";
  const bool areThere = std::any_of(counters.begin(), counters.end(), [&](const std::string& name) {
    return toInt(text(item, name.substr(0, 1) + "Num")) > 0;
  });
  if (!areThere) return "has no counters, as aContent with aNum 5";
  if (present(item, {"qImg1", "qImg2", "qImg3", "qImg4"}).empty()) return "has no qImg1";
  return text(item, "sCorrect").find('=') == std::string::npos ? "has an sCorrect that is not like a=3" : "";
}

std::string numberFlaw(const Item& item) {
  const auto accepted = assessment::split(text(item, "sCorrect"), ',');
  return std::any_of(accepted.begin(), accepted.end(), isNumber) ? "" : "has an sCorrect that is no number";
}

std::string factsFlaw(const Item& item) {
  const std::string entry = text(item, "userentry");
  const bool isTyped = entry.empty() || entry == "numpad" || entry == "numberPad";
  const auto values = assessment::split(entry, ',');
  const auto facts = present(item, {"qImg", "qImg2", "qImg3", "qImg4", "qImg5"});
  if (facts.empty()) return "has no qImg";
  for (std::size_t i = 0; i < facts.size(); ++i) {
    const std::string name = "sCorrect" + (i == 0 ? "" : std::to_string(i + 1));
    const std::string right = text(item, name);
    if (right.empty()) return "has no " + name;
    const bool isOffered = std::any_of(values.begin(), values.end(), [&](const std::string& value) {
      return value == right || sameNumber(value, right);
    });
    if (entry.empty() && !isNumber(right)) return "has no userentry with " + right;  // the keypad has digits only
    if (!isTyped && !isOffered) return "has a userentry without " + right;
  }
  return "";
}

std::string marksFlaw(const Item& item) {
  if (text(item, "aContent").empty() && toNumber(text(item, "aCorrect")) > 0) return "has no aContent";
  const auto choices = present(item, {"aContent", "bContent", "cContent", "dContent", "eContent", "fContent"});
  const bool hasRight = std::any_of(choices.begin(), choices.end(), [&](const std::string& choice) {
    return toNumber(text(item, choice.substr(0, 1) + "Correct")) > 0;
  });
  return hasRight ? "" : "has no right answer, as aCorrect 1";
}

std::string gridFlaw(const Item& item) {
  for (const char* const name : {"gridrows", "gridcols"})
    if (toInt(text(item, name)) < 1) return std::string("has a wrong ") + name;
  // Without a taskOption the pupil marks points.
  const bool isLine = text(item, "sCorrect").find('-') != std::string::npos;
  return isLine && text(item, "taskOption").empty() ? "has no taskOption" : "";
}

struct Kind {
  std::vector<std::string> needed;
  std::string (*flaw)(const Item& item);
};

}  // namespace

std::string flawOf(const Item& item) {
  static const std::map<std::string, Kind> KINDS = {
      {"1", {{"sCorrect"}, choiceFlaw}},
      {"2", {{"sCorrect"}, choiceFlaw}},
      {"3", {{}, matchFlaw}},
      {"4", {{"sCorrect"}, countersFlaw}},
      {"5", {{"sCorrect"}, numberFlaw}},
      {"6", {{"timeLimit"}, factsFlaw}},
      {"8", {{}, marksFlaw}},
      {"9", {{"gridrows", "gridcols", "sCorrect"}, gridFlaw}},
  };
  const std::string type = text(item, "qType");
  const auto kind = KINDS.find(type);
  if (kind == KINDS.end()) return type.empty() ? "has no qType" : "has an unknown qType";
  std::string flaw = missing(item, kind->second.needed);
  return flaw.empty() ? kind->second.flaw(item) : flaw;
}

}  // namespace om
