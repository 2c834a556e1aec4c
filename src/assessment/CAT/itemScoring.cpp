/*
 * Scores the text of an answer against the key of its item. The fields that the kind of item needs
 * are first copied into a key under common names, then the scorer for that kind takes the answer
 * apart by its own separators and returns the score as text. Scorers that give part marks count
 * hits and leave the division, the cutting and the cap at 1 to shared helpers. Nothing is kept
 * from one call to the next.
 */
#include "assessment/CAT/itemScoring.hpp"

#include <algorithm>
#include <array>
#include <cctype>
#include <map>
#include <optional>
#include <vector>

#include "assessment/Lists.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment::itemScoring {

namespace {

// The right answer, as far as the kind of item has a use for it: texts by name, the kind under "questionType".
using AnswerKey = std::map<std::string, std::string>;

const std::string CHOICES = "abcdef";
// The position of a letter here is also the index of its piece in the answers of scoreMatches and
// scoreRegions, and of its count in holds.
const std::string REGIONS = "abcd";
// Full marks are "1.0" here but "1" in shares; CATitem::addobs reads a score as a number, so
// either spelling does there.
const std::string RIGHT = "1.0";
const std::string WRONG = "0.0";

std::string verdict(bool isRight) { return isRight ? RIGHT : WRONG; }

// Two decimals, the rest cut; what binary fractions lack of a hundredth is no loss.
std::string partly(double score) { return numberText(cut(std::min(score, 1.0) * 100 + 1e-6) / 100); }

// Like partly, for so many equal shares.
std::string shares(int count, int of) { return count <= 0 ? "0" : of <= 0 ? "1" : partly(1.0 * count / of); }

int whole(std::string_view text) { return toInt(toNumber(text)); }

// Tells a missing field, nullptr, from an empty one, which scoreMatches depends on; value makes no
// such difference.
const std::string* find(const AnswerKey& key, const std::string& name) {
  const auto found = key.find(name);
  return found == key.end() ? nullptr : &found->second;
}

std::string value(const AnswerKey& key, const std::string& name) {
  const auto* const text = find(key, name);
  return text ? std::string(trimmed(*text)) : "";
}

// An empty answer is never right, whatever the key says.
std::string scoreWhole(const AnswerKey& key, const std::string& answer) {
  // Compared as text, letter by letter, so "3.0" is not "3"; scoreNumber is the one that compares
  // numbers.
  return verdict(!answer.empty() && answer == value(key, "sCorrect"));
}

std::string scoreMatches(const AnswerKey& key, const std::string& answer) {
  const auto pieces = split(answer, ',');
  // Where nothing was placed, the choices that belong nowhere are no merit.
  if (std::none_of(pieces.begin(), pieces.end(), [](const std::string& piece) { return toNumber(piece) > 0; }))
    return "0";
  // Piece i of the answer belongs to region i. With four keys and two matches the score is 2 of 3,
  // "0.66"; all four give 4 of 3, which is capped at 1.
  int keys = 0;
  int matches = 0;
  for (std::size_t i = 0; i < REGIONS.size(); ++i) {
    const auto* const target = find(key, REGIONS[i] + std::string("Correct"));
    // An empty key means that there is no such choice, so it isn't counted; a missing one is
    // counted, but can't be matched.
    if (!target || !trimmed(*target).empty()) ++keys;
    if (target && i < pieces.size() && isNumber(*target) && pieces[i] == trimmed(*target)) ++matches;
  }
  return shares(matches, keys - 1);  // who has placed all but one could place the last
}

// "a+b=10", "c=3"; nothing for a rule that names no regions.
std::optional<bool> holds(const std::string& rule, const std::array<int, 4>& regions) {
  const auto equals = rule.find('=');
  const auto region = [&](std::size_t at) { return at < rule.size() ? REGIONS.find(rule[at]) : std::string::npos; };
  // Regions are read at fixed places, 0 and 2, so the rule must come in lower case and without
  // spaces. With regions 4, 6, 0, 0 the rule "a+b=10" holds, as 4 + 6 = 10.
  const bool isSum = rule.find('+') != std::string::npos;
  const auto first = region(0);
  const auto second = isSum ? region(2) : first;
  // Must come before the sum below, which uses both positions as indices into regions.
  if (equals == std::string::npos || first == std::string::npos || second == std::string::npos) return std::nullopt;
  const std::string_view after = std::string_view(rule).substr(equals + 1);
  // What follows a second '=' is ignored.
  return regions[first] + (isSum ? regions[second] : 0) == whole(after.substr(0, after.find('=')));
}

std::string scoreRegions(const AnswerKey& key, const std::string& answer) {
  const auto pieces = split(answer, ',');
  const auto* const correct = find(key, "sCorrect");
  std::array<int, 4> regions{};
  // An answer must name all four regions, even those that hold nothing.
  if (!correct || pieces.size() < regions.size()) return WRONG;
  for (std::size_t i = 0; i < regions.size(); ++i) {
    const auto parts = split(pieces[i], ':');
    // The place in the list decides the region; what stands before the colon is not read. A piece
    // without a colon counts as 0.
    regions[i] = parts.size() > 1 ? whole(parts[1]) : 0;
  }
  // Brings "A + B = 10" into the form "a+b=10" that holds reads.
  std::string rules = *correct;
  std::erase(rules, ' ');
  std::transform(rules.begin(), rules.end(), rules.begin(), [](unsigned char letter) { return std::tolower(letter); });
  const auto all = split(rules, ',');
  // Every rule must hold. A piece without '=' is no rule and is passed over, but one that names an
  // unknown region makes the answer wrong.
  return verdict(std::all_of(all.begin(), all.end(), [&](const std::string& rule) {
    return rule.find('=') == std::string::npos || holds(rule, regions).value_or(false);
  }));
}

std::string scoreNumber(const AnswerKey& key, const std::string& answer) {
  // The key may list several values; any of them will do.
  const auto accepted = split(value(key, "sCorrect"), ',');
  return verdict(
      std::any_of(accepted.begin(), accepted.end(), [&](const std::string& each) { return sameNumber(each, answer); }));
}

// "8:4,5:12": values, and the seconds that they took.
std::string scoreFacts(const AnswerKey& key, const std::string& answer) {
  static const std::array<std::string, 5> KEYS = {"sCorrect", "sCorrect2", "sCorrect3", "sCorrect4", "sCorrect5"};
  const auto facts = split(answer, ',');
  const int limit = whole(value(key, "timeLimit"));
  int right = 0;
  // A fact after the fifth has no key, yet it still counts in the number that the hits are divided
  // by.
  for (std::size_t i = 0; i < std::min(facts.size(), KEYS.size()); ++i) {
    const auto colon = facts[i].rfind(':');  // a value may be a time and have its own
    if (colon == std::string::npos) continue;
    const std::string given = facts[i].substr(0, colon);
    const std::string wanted = value(key, KEYS[i]);
    // The test for an empty value keeps an unanswered fact from matching an empty key.
    const bool hit = !given.empty() && (given == wanted || sameNumber(given, wanted));  // .7 is 0.7
    // Taking exactly the limit is still in time. With a limit of 10 and both values right,
    // "8:4,5:12" has one hit of two, a half.
    if (hit && toNumber(facts[i].substr(colon + 1)) <= limit) ++right;
  }
  return shares(right, static_cast<int>(facts.size()));
}

// Every wrong choice takes a right one away.
std::string scoreChoices(const AnswerKey& key, const std::string& answer) {
  const auto isRight = [&](char letter) { return toNumber(value(key, letter + std::string("Correct"))) > 0; };
  // With a and c right, "a,b,c" counts 1 + 1 - 1 = 1 of 2, a half. An empty answer splits into one
  // empty piece, counts -1 and ends as "0".
  int count = 0;
  for (const auto& piece : split(answer, ','))
    count += piece.size() == 1 && CHOICES.find(piece[0]) != std::string::npos && isRight(piece[0]) ? 1 : -1;
  return shares(count, static_cast<int>(std::count_if(CHOICES.begin(), CHOICES.end(), isRight)));
}

// A line is the same from either end.
std::string scoreGrid(const AnswerKey& key, const std::string& answer) {
  const auto accepted = split(value(key, "sCorrect"), ',');
  const auto ends = split(answer, '-');
  // "p-q" becomes "q-p". Taking both ends is sound because split returns at least one part.
  const std::string turned = ends.back() + "-" + ends.front();
  return verdict(!answer.empty() && std::any_of(accepted.begin(), accepted.end(), [&](const std::string& each) {
    return each == answer || each == turned;
  }));
}

std::string scoreSolutions(const AnswerKey& key, const std::string& answer) {
  const auto given = split(answer, '~');
  int matches = 0;
  for (const char letter : {'A', 'B', 'C', 'D', 'E', 'F'}) {
    const std::string solution = value(key, std::string("Solution_") + letter);
    // An empty solution is skipped, since the empty piece of an unanswered item would match it.
    if (!solution.empty()) matches += static_cast<int>(std::count(given.begin(), given.end(), solution));
  }
  const int required = whole(value(key, "requiredSolutions"));
  constexpr double ALL = 0.97;
  // With 3 required the bound is 2.91, so all 3 are needed; from 34 on, one may be missing (33 >
  // 32.98). Where nothing is required, shares gives "1" for any match.
  return required > 0 && matches > ALL * required ? "1" : shares(matches, required);
}

std::string scoreMean(const std::string& answer) {
  // Never empty, even for an empty answer, so the division below has at least 1 to divide by.
  // "1,0,1,1" gives 0.75.
  const auto pieces = split(answer, ',');
  double sum = 0;
  for (const auto& piece : pieces) sum += whole(piece);
  return numberText(sum / static_cast<double>(pieces.size()));
}

// "8:a,c": the seconds, and what was chosen in them.
std::string scoreTimedChoices(const AnswerKey& key, const std::string& answer) {
  const auto parts = split(answer, ':');
  const int limit = whole(value(key, "timeLimitSecs"));
  if (parts.size() < 2) return WRONG;
  // Too late is worth nothing, however good the choices: "8:a,c" earns "0" under a limit of 5, but
  // is scored as "a,c" under 10. A limit of 0 or less is not applied.
  return limit > 0 && whole(parts[0]) > limit ? "0" : scoreChoices(key, parts[1]);
}

AnswerKey questionTypeValues(const Item& item) {
  const std::string& type = item.text("qType");
  AnswerKey key = {{"questionType", type}};
  const auto take = [&](const std::string& name, const std::string& field) {
    // A field that the item lacks stays out of the key, so that find can tell it from an empty
    // one.
    if (item.has(field)) key[name] = item.text(field);
  };
  const auto takeAll = [&](std::initializer_list<const char*> fields) {
    for (const char* const field : fields) take(field, field);
  };
  if (type == "1" || type == "2" || type == "4" || type == "5" || type == "9") takeAll({"sCorrect"});
  if (type == "3") {
    for (const char letter : REGIONS) {
      const std::string name = letter + std::string("Correct");
      const std::string content = letter + std::string("Content");
      take(name, name);
      // Has to follow take, as it overwrites the number taken there. With one of four contents
      // empty, scoreMatches counts three keys and divides by two.
      if (item.has(content) && item.text(content).empty()) key[name] = "";  // there is no such choice
    }
  }
  if (type == "6") takeAll({"sCorrect", "sCorrect2", "sCorrect3", "sCorrect4", "sCorrect5", "timeLimit"});
  // Kind 13 ends in scoreChoices as well and needs the same six fields.
  if (type == "8" || type == "13") takeAll({"aCorrect", "bCorrect", "cCorrect", "dCorrect", "eCorrect", "fCorrect"});
  if (type == "10") {
    takeAll({"Solution_A", "Solution_B", "Solution_C", "Solution_D", "Solution_E", "Solution_F"});
    takeAll({"requiredSolutions"});
  }
  // Stored under the name that scoreWhole looks for.
  if (type == "11" || type == "12") take("sCorrect", "Solution");
  if (type == "13") take("timeLimitSecs", "fluencySecs");
  return key;
}

}  // namespace

std::string scoreItem(const Item& item, const std::string& answer) {
  const AnswerKey key = questionTypeValues(item);
  const std::string type = value(key, "questionType");
  if (type == "1" || type == "2" || type == "12") return scoreWhole(key, answer);
  if (type == "3") return scoreMatches(key, answer);
  if (type == "4") return scoreRegions(key, answer);
  if (type == "5") return scoreNumber(key, answer);
  if (type == "6") return scoreFacts(key, answer);
  if (type == "8") return scoreChoices(key, answer);
  if (type == "9") return scoreGrid(key, answer);
  if (type == "10") return scoreSolutions(key, answer);
  if (type == "11") return scoreMean(answer);
  if (type == "13") return scoreTimedChoices(key, answer);
  // A kind without a scorer is worth nothing, whatever the answer.
  return "0";
}

}  // namespace om::assessment::itemScoring
