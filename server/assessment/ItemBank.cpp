/*
 * Reads the narration, items and tests of a folder once, when it is constructed, and then answers
 * from memory what a test holds and which item comes next. The order of reading matters: items
 * have to be there before stories can be shared among them, and before the entries of tests can be
 * looked up. Items with a flaw are kept but left out of the tests. Content that can't be read or
 * found doesn't stop the rest; it is reported or marks the tests it belongs to as not whole.
 */
#include "server/assessment/ItemBank.hpp"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "server/AudioFiles.hpp"
#include "server/Content.hpp"
#include "server/assessment/ItemFlaws.hpp"

namespace om {

namespace {

constexpr double SAME_KIND = 0.1;  // logits that an item is worse for each one of its kind before it

// Fields that name a sound file.
bool isSound(const std::string& field) {
  return field == "preAud" || field == "narAud" || field == "image_narrfile" || field.ends_with("AudioFile") ||
         field.starts_with("narr_targetfile");
}

// Blanks around a value are slips, but for those that set in the first of several lines.
std::string withoutSlips(const std::string& value) {
  const bool hasLines = value.find("<br") != std::string::npos || value.find('\n') != std::string::npos;
  return hasLines ? value : std::string(trimmed(value));
}

}  // namespace

ItemBank::ItemBank(const std::string& folder) {
  const Json narration = readContent(folder + "/assessment/narration.json");
  if (narration.is_object())
    for (const auto& [name, words] : narration.items()) _said[name] = asTexts(words);
  std::map<std::string, std::vector<std::string>> sets;  // by the name of their file
  std::set<std::string> unreadable;
  // Where two files have an item of the same id, the one read first is kept, so the order of the
  // files decides.
  for (const auto& file : contentFiles(folder + "/assessment/items")) {
    const std::string name = std::filesystem::path(file).stem().string();
    // sets[name] makes an entry even for a file that can't be read. A test that names it thus
    // finds an empty set and is marked as not whole, instead of taking the name for a missing
    // item.
    if (!readItems(file, sets[name])) unreadable.insert(name);
  }
  shareStories();

  const Json tests = readContent(folder + "/assessment/tests.json");
  // Without tests the items can still be looked up, but test() knows no name and openTests() gives
  // none.
  if (!tests.is_object()) return;
  for (const auto& [name, record] : tests.items()) {
    Test test{.name = name,
              .kind = asText(member(record, "testType"), "Benchmarker"),
              .locations = asText(member(record, "screenerItemLocs")),
              .adapts = member(record, "adapts") == true,
              .pilot = member(record, "pilot") == true,
              .reading = asText(member(record, "assessmentType")) == READING,
              .open = member(record, "open") == true};
    std::vector<std::string> missing;
    for (const auto& entry : asTexts(member(record, "items"))) {  // of a file, or the id of one item
      // The name of a file goes before the id of an item, should both be spelled alike.
      const auto set = sets.find(entry);
      if (set != sets.end()) {
        test.items.insert(test.items.end(), set->second.begin(), set->second.end());
        if (unreadable.contains(entry)) test.whole = false;
      } else if (canBeAsked(entry)) {
        test.items.push_back(entry);
      } else {
        missing.push_back(entry);
        // An item that is there but flawed is left out for good, and the test still counts as
        // whole; only an id that is not known at all changes that.
        if (!_items.contains(entry)) test.whole = false;  // a slip that may be gone tomorrow
      }
    }
    if (!missing.empty()) diagnostic("For the test " + name + " there are no such items: " + listed(missing));
    _tests[name] = std::move(test);
  }
}

// Adds to ids those that can be asked, in the order of the file. False means that nothing could be
// read; a file with an empty list is fine.
bool ItemBank::readItems(const std::string& file, std::vector<std::string>& ids) {
  std::vector<std::string> repeated;
  const Json records = readContent(file);
  for (const auto& record : records) {
    const std::string id = asText(member(record, "questionID"));
    if (id.empty() || _items.contains(id)) {
      repeated.push_back(id.empty() ? "(none)" : id);
      // The set of this file thus keeps the item, though its record here is ignored. An id that is
      // repeated within one file gets into the set twice; next() asks it once, as it passes over
      // what was given.
      if (canBeAsked(id)) ids.push_back(id);  // as it stands in the other file
      continue;
    }
    // Stored before it is judged, so that item() finds flawed ones too and the constructor can
    // tell them from unknown ids.
    _items[id] = readItem(id, record);
    const std::string flaw = flawOf(_items[id]);
    if (flaw.empty()) {
      ids.push_back(id);
    } else {
      diagnostic(std::string("Item ").append(id).append(" is never asked: it ").append(flaw).append("."));
    }
  }
  if (!repeated.empty()) diagnostic(file + " has items without an id of their own: " + listed(repeated));
  return !records.is_null();
}

// Items with the same list of sharers get the story, and then its sound, from the one that has it.
// This takes three passes, since the giver may come after the taker, and sounds are matched by the
// story shown, which has to be filled in first. The first story or sound found for a key stays, as
// emplace doesn't replace it.
void ItemBank::shareStories() {
  std::map<std::string, std::string> stories;  // by the items that share them
  std::vector<Item*> sharers;
  for (auto& [id, item] : _items) {
    const auto shared = item.find("sharedItems");
    if (shared == item.end()) continue;
    // Without this "a, b" and "a,b" would be two groups.
    std::erase(shared->second, ' ');  // the program compares these lists as texts
    if (shared->second.empty()) continue;
    sharers.push_back(&item);
    // The brackets add an empty qImg where there is none; the at("qImg") of the later passes would
    // throw without it.
    const std::string& shown = item["qImg"];
    if (shown.find("</p>") != std::string::npos) stories.emplace(item["sharedItems"], shown);
  }
  std::map<std::pair<std::string, std::string>, std::string> sounds;  // by the sharers and their story
  for (Item* const item : sharers) {
    const auto story = stories.find(item->at("sharedItems"));
    if (story == stories.end()) continue;
    std::string& shown = item->at("qImg");
    if (shown.empty()) shown = story->second;
    if (const std::string& sound = (*item)["image_narrfile"]; !sound.empty())
      sounds.emplace(std::pair(item->at("sharedItems"), shown), sound);
  }
  for (Item* const item : sharers) {
    std::string& sound = (*item)["image_narrfile"];
    // An item that shows something else than the shared story has another key, and so isn't given
    // a sound that doesn't fit.
    const auto known = sounds.find({item->at("sharedItems"), item->at("qImg")});
    if (sound.empty() && known != sounds.end()) sound = known->second;
  }
}

bool ItemBank::canBeAsked(const std::string& id) const { return _items.contains(id) && flawOf(_items.at(id)).empty(); }

// Where an editor wrote words in place of a sound file, they are spoken.
ItemBank::Item ItemBank::readItem(const std::string& id, const Json& record) {
  // The program tells a choice that there is not from one that it was not told of.
  Item item = {{"aContent", ""}, {"bContent", ""}, {"cContent", ""}, {"dContent", ""}, {"qType", ""}, {"loc", ""}};
  for (const auto& [name, value] : record.items()) {
    const auto words = asTexts(value);
    // Only the first text decides: if it is empty or ends with .mp3, the field is kept as a plain
    // value.
    const bool isSpoken = isSound(name) && !words.empty() && !words[0].empty() && !trimmed(words[0]).ends_with(".mp3");
    if (!isSpoken) {
      item[name] = name == "questionID" ? id : withoutSlips(asText(value));  // records and tests name it as it stands
      continue;
    }
    // Words in preAud of an item q12 are kept in _said under "q12-preAud", and the field becomes
    // "q12-preAud.mp3". The key goes without the ending, so said() has to be asked without it too.
    // An id that can't be part of a file name is replaced by its fingerprint.
    std::string file = id;
    file.append("-").append(name);
    if (!AudioFiles::isSafe(file)) file = AudioFiles::fingerprint(id).append("-").append(name);
    _said[file] = words;
    item[name] = file.append(".mp3");
  }
  return item;
}

// Knows the names from narration.json as well as those made by readItem(); for others the list is
// empty.
std::vector<std::string> ItemBank::said(const std::string& name) const {
  const auto found = _said.find(name);
  return found == _said.end() ? std::vector<std::string>() : found->second;
}

// The pointer leads into _tests, and Assessments keeps it in its events, so a test must not be
// removed or replaced while they last.
const ItemBank::Test* ItemBank::test(const std::string& name) const {
  const auto found = _tests.find(name);
  return found == _tests.end() ? nullptr : &found->second;
}

std::vector<std::string> ItemBank::openTests(bool reading) const {
  std::vector<std::string> names;
  for (const auto& [name, test] : _tests)
    if (test.open && test.reading == reading) names.push_back(name);
  return names;
}

// Finds flawed items too, so being found doesn't mean that an item may be asked; canBeAsked()
// tells that.
const ItemBank::Item* ItemBank::item(const std::string& id) const {
  const auto found = _items.find(id);
  return found == _items.end() ? nullptr : &found->second;
}

// Gives the first item not yet given, or, if the test adapts, the one whose loc is nearest to the
// ability, with a penalty for kinds already seen. At ability 0.5 an item at 0.6 whose kind came
// twice is off by 0.1 + 0.2 = 0.3, so one at 0.75 of a new kind, off by 0.25, is taken. Empty when
// all were given.
std::string ItemBank::next(const Test& test, const std::vector<std::string>& given, double ability) const {
  std::map<std::string, int> kinds;
  for (const auto& id : given)
    if (const Item* const known = item(id)) ++kinds[known->at("qType")];
  std::string best;
  double least = INFINITY;
  for (const auto& id : test.items) {
    if (std::find(given.begin(), given.end(), id) != given.end()) continue;
    if (!test.adapts) return id;
    const Item& item = _items.at(id);
    // readItem() gives every item a loc and a qType, if only empty ones, so at() finds them.
    const double off = std::abs(toNumber(item.at("loc")) - ability) + SAME_KIND * kinds[item.at("qType")];
    // Of two that are equally far off, the one earlier in the test stays.
    if (off >= least) continue;
    least = off;
    best = id;
  }
  return best;
}

}  // namespace om
