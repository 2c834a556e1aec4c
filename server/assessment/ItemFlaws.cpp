/*
 * Looks for the first reason why an item, a map from field names to texts, can't be asked or
 * answered. flawOf() finds a Kind by qType, checks the difficulty, then the fields which that Kind
 * needs, and last runs the Kind's own check. The checks read fields through text(), so a blank
 * field counts as a missing one. Each gives an empty string when it finds nothing, else the end of
 * a sentence about the item.
 */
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

// Names the first empty field in the order of the list, so the order in KINDS decides what is
// reported when several are empty.
std::string missing(const Item& item, const std::vector<std::string>& needed) {
  const auto found =
      std::find_if(needed.begin(), needed.end(), [&](const std::string& name) { return text(item, name).empty(); });
  return found == needed.end() ? "" : "has no " + *found;
}

std::string choiceFlaw(const Item& item) {
  const std::string right = text(item, "sCorrect");
  // The size is checked too because find() also finds an empty text, and "bc" as a part of "abcd".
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
  // A target has two numbers: one from the name of its field and one from its place among those
  // that are filled in. With qImg1, qImg2 and qImg4, the last one is 4 by its field and 3 by its
  // place.
  const auto targets = present(item, {"qImg1", "qImg2", "qImg3", "qImg4"});
  bool belongs = false;
  std::string byField;
  int displaced = 0;  // choices whose target has one number by its field and another by its place
  const auto choices = present(item, {"aContent", "bContent", "cContent", "dContent"});
  if (choices.size() < targets.size()) return "has fewer choices than targets";
  for (const std::string& choice : choices) {
    const std::string name = choice.substr(0, 1) + "Correct";
    const std::string target = text(item, name);
    const int number = toInt(target);
    if (target.empty()) return "has no " + name;
    const auto field = std::find(targets.begin(), targets.end(), "qImg" + target);
    // With those three targets "3" is counted, while "4" is too high and passes only because there
    // is a qImg4. "01" is never counted, since no number is written so by to_string().
    const bool isCounted = number >= 0 && number <= std::ssize(targets) && target == std::to_string(number);
    if (!isCounted && field == targets.end()) return "has a wrong " + name;
    if (!isCounted) byField = name;
    // Where no field has the number, field is end(), one past the last place. No counted number
    // equals that, so such a choice is displaced too: "3" in the example.
    if (number > 0 && field - targets.begin() + 1 != number) ++displaced;
    belongs = belongs || number > 0;
  }
  // A single choice that goes by its field is forgiven. With a second displaced one, as "3" beside
  // "4" in the example, the item is refused.
  if (!byField.empty() && displaced > 1) return "has a wrong " + byField;
  return belongs ? "" : "has no choice that belongs to a target, as aCorrect 1";
}

std::string countersFlaw(const Item& item) {
  const auto counters = present(item, {"aContent", "bContent", "cContent", "dContent"});
  // Empty choices are left out by present(), so there may be gaps, but each one that is filled in
  // must be a picture.
  const auto unknown = std::find_if_not(counters.begin(), counters.end(), [&](const std::string& name) {
    return assessment::isPicture(text(item, name));
  });
  if (unknown != counters.end()) return "has in " + *unknown + " no picture";
  // One choice with a number above 0 is enough; the others may go without.
  const bool areThere = std::any_of(counters.begin(), counters.end(), [&](const std::string& name) {
    return toInt(text(item, name.substr(0, 1) + "Num")) > 0;
  });
  if (!areThere) return "has no counters, as aContent with aNum 5";
  if (present(item, {"qImg1", "qImg2", "qImg3", "qImg4"}).empty()) return "has no qImg1";
  return text(item, "sCorrect").find('=') == std::string::npos ? "has an sCorrect that is not like a=3" : "";
}

// The keypad has digits, and from grade 4 on a point.
bool canBeTyped(const Item& item, const std::string& answer) {
  const bool hasPoint = toInt(text(item, "ccsgrade")) > 3;
  // So 0.5 can't be typed in grade 3 but can in grade 4, and nothing below 0 can in either.
  return isNumber(answer) && toNumber(answer) >= 0 && (hasPoint || toNumber(answer) == cut(toNumber(answer)));
}

std::string numberFlaw(const Item& item) {
  // One answer that can be typed is enough: "0.5,2" passes in grade 3 because of the 2.
  const auto accepted = assessment::split(text(item, "sCorrect"), ',');
  const bool hasOne = std::any_of(accepted.begin(), accepted.end(),
                                  [&](const std::string& answer) { return canBeTyped(item, answer); });
  return hasOne ? "" : "has an sCorrect that can't be typed";
}

std::string factsFlaw(const Item& item) {
  const std::string entry = text(item, "userentry");
  // Any other userentry is a list of answers to choose from. Then the keypad doesn't matter, but
  // each right answer has to be in the list.
  const bool isTyped = entry.empty() || entry == "numpad" || entry == "numberPad";
  const auto values = assessment::split(entry, ',');
  const auto facts = present(item, {"qImg", "qImg2", "qImg3", "qImg4", "qImg5"});
  if (facts.empty()) return "has no qImg";
  // Answers go by the place among the filled fields, not by the field's own number, and the first
  // has none: with qImg and qImg3 they are sCorrect and sCorrect2.
  for (std::size_t i = 0; i < facts.size(); ++i) {
    const std::string name = "sCorrect" + (i == 0 ? "" : std::to_string(i + 1));
    const std::string right = text(item, name);
    if (right.empty()) return "has no " + name;
    // An answer may stand in the list as the same text or as the same number written otherwise.
    const bool isOffered = std::any_of(values.begin(), values.end(), [&](const std::string& value) {
      return value == right || sameNumber(value, right);
    });
    if (isTyped && !canBeTyped(item, right)) return "has an " + name + " that can't be typed";
    if (!isTyped && !isOffered) return "has a userentry without " + right;
  }
  return "";
}

std::string marksFlaw(const Item& item) {
  // Marks of empty choices aren't counted below; for the first choice this is reported by itself,
  // even if two others are right.
  if (text(item, "aContent").empty() && toNumber(text(item, "aCorrect")) > 0) return "has no aContent";
  const auto choices = present(item, {"aContent", "bContent", "cContent", "dContent", "eContent", "fContent"});
  // The pupil has to mark two at least.
  const auto right = std::count_if(choices.begin(), choices.end(), [&](const std::string& choice) {
    return toNumber(text(item, choice.substr(0, 1) + "Correct")) > 0;
  });
  return right >= 2 ? "" : "has fewer than two right answers, as aCorrect 1";
}

std::string gridFlaw(const Item& item) {
  for (const char* const name : {"gridrows", "gridcols"})
    if (toInt(text(item, name)) < 1) return std::string("has a wrong ") + name;
  // Without a taskOption the pupil marks points.
  const bool isLine = text(item, "sCorrect").find('-') != std::string::npos;
  // A dash in sCorrect is taken as the sign of a line; points pass without a taskOption.
  return isLine && text(item, "taskOption").empty() ? "has no taskOption" : "";
}

// What one qType demands. flaw is called only when all needed fields are filled in, and a field
// such as timeLimit is asked for nowhere but in needed.
struct Kind {
  std::vector<std::string> needed;
  std::string (*flaw)(const Item& item);
};

}  // namespace

// Stops at the first flaw: an item of type 9 that lacks both gridcols and sCorrect is only said to
// have no gridcols.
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
  const std::string difficulty = text(item, "loc");
  // The difficulty may be left out, but when it is there it must be a number.
  if (!difficulty.empty() && !isNumber(difficulty)) return "has a loc that is no number: " + difficulty;
  std::string flaw = missing(item, kind->second.needed);
  return flaw.empty() ? kind->second.flaw(item) : flaw;
}

}  // namespace om
