/*
 * Keeps the running estimate of one test. The constructor takes the server's reply to the start,
 * settles whether this is a screener and replays earlier answers into `_ability`. After that
 * `begin` and `record` take turns, once for each item: `begin` stores the item that `record`
 * scores, so `record` must not come first.
 */
#include "assessment/engine/TestSession.hpp"

#include <algorithm>
#include <random>

#include "assessment/CAT/itemScoring.hpp"
#include "assessment/Lists.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

constexpr int SCREENER_ITEMS = 8;
constexpr std::size_t PAST_ITEM_PARTS = 5;  // id, location, recode, steps, percent

std::string withoutQuotes(std::string text) {
  std::erase_if(text, [](char letter) { return letter == '\'' || letter == '"'; });
  return text;
}

std::string valueOf(const Fields& fields, const std::string& name) {
  const auto found = fields.find(name);
  return found == fields.end() ? "" : found->second;
}

// One generator serves all sessions and is seeded at the first call. Results run from 0 up to, but
// not including, 1.
double chance() {
  static std::mt19937 source{std::random_device{}()};
  return std::uniform_real_distribution<double>()(source);
}

bool isPilot(const Item& item) { return trimmed(item.text("isPilotItem")) == "1"; }

// Pilot items are tried out and tell nothing of the pupil; those of reading tests do.
bool counts(const Item& item) { return !isPilot(item) || isReadingItem(item); }

// Keeps three decimals: 1.2341 becomes 1234.1, then 1234, then 1.234.
std::string shortText(double number) { return numberText(cut(number * 1000) / 1000); }

}  // namespace

bool isReadingItem(const Item& item) { return item.text("orvantaID").starts_with('E'); }

TestSession::TestSession(const Fields& start, bool mayScreen)
    : _testEventID(std::to_string(toInt(valueOf(start, "testEventID")))), _resumed(start.contains("pastItems")) {
  const std::string type = withoutQuotes(valueOf(start, "testType"));
  const std::string locations = valueOf(start, "screenerItemLocs");
  if (mayScreen && (type == "Screener" || type == "screener") && !trimmed(locations).empty()) {
    _screenerLocations = split(locations, ';');
    _ability.setTestIterationLimit(SCREENER_ITEMS);
    _summary += "screener locations: " + locations;
  }
  resume(valueOf(start, "pastItems"));
}

void TestSession::resume(const std::string& pastItems) {
  for (const auto& entry : split(withoutQuotes(pastItems), ';')) {
    const auto parts = split(entry, ':');
    // An entry with too few parts is neither counted nor observed, so a start without past items
    // leaves `_items` at 0.
    if (parts.size() < PAST_ITEM_PARTS) continue;
    ++_items;
    // The server sends percents and the estimate takes shares: 50 becomes 0.5.
    _ability.addObservation(CATitem(parts[0], parts[1], parts[2], parts[3]), numberText(toInt(parts[4]) / 100.0));
  }
}

void TestSession::begin(const Item& item) {
  _item = item;
  // Counted before the answer comes, since `screenerLocation` needs the number with the present
  // item in it.
  if (counts(item)) ++_items;
  _summary +=
      "\n" + std::to_string(_ability.numIterations() + 1) + " | " + item.text("questionID") + ":" +
      item.text("orvantaID") + " | itLoc:" + item.text("loc") + " | persLoc:" + shortText(_ability.currLocation()) +
      " | persLocRaw:" + shortText(_ability.currLocationRaw()) + " | SE:" + shortText(_ability.currentStandardError());
}

Fields TestSession::record(const std::string& answer, bool wasWhole) {
  // Such answers are flattened to 1 or 0, so half a point is kept as 1. A reading pilot enters the
  // estimate in that form.
  const bool triedOut = isPilot(*_item) || !wasWhole;
  std::string score = itemScoring::scoreItem(*_item, answer);
  if (triedOut) score = toNumber(score) > 0 ? "1" : "0";
  _summary += "\nans: " + score + " | steps: " + _item->text("steps") + " | recode: " + _item->text("recode");
  if (counts(*_item) && wasWhole) _ability.addObservation(CATitem(*_item), score);

  // Asked after the observation, which may be the one that ends the test.
  const bool done = isDone();
  std::string location = numberText(done ? _ability.currLocationRaw() : _ability.currLocation());
  if (isScreener() && !done) location = screenerLocation(_screenerLocations, _items, chance());
  return {{"testEventID", _testEventID},
          {"score", score},
          {"testTypeFromClient", assessType()},
          {"isPilotItem", triedOut ? "1" : "0"},
          {"currLoc", location},
          {"testDone", done ? "1" : "0"},
          {"questionID", _item->text("questionID")},
          {"answer", answer}};
}

std::string TestSession::screenerLocation(const std::vector<std::string>& locations, std::size_t items, double chance) {
  if (locations.size() < 2) return locations.empty() ? "" : locations.front();
  // With 8 locations, the first item leads to 2 or 3, and from the third item on it stays at 6 or
  // 7, the last pair. The check above keeps the unsigned `size() - 2` from wrapping round.
  const std::size_t pair = std::min(2 * items, locations.size() - 2);
  return locations[chance > 0.5 ? pair : pair + 1];
}

}  // namespace om::assessment
