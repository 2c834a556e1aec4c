/*
 * Gives tests to pupils item by item and keeps their state in the records. At the start the
 * accounts are enrolled, one pupil for each subject with tests, and what is on file is taken up
 * again. A request then finds its pupil and works on a copy, which replaces the pupil once its
 * state is written. Starting and recording both choose the item to ask and fill it into the reply.
 * The last event of a pupil is the one under way, and answers are accepted for that one; the
 * numbers of events come from a counter shared by all pupils.
 */
#include "server/assessment/Assessments.hpp"

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>
#include <utility>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "server/Content.hpp"
#include "server/assessment/ItemFlaws.hpp"

namespace om {

namespace {

constexpr double FARTHEST = 10;  // logits; beyond it nothing was estimated yet
constexpr auto UNREADABLE = "The test can't be read. Please ask a grown-up.";

// A missing field reads as an empty one, so callers handle both alike.
std::string field(const Assessments::Fields& request, const std::string& name) {
  const auto found = request.find(name);
  return found == request.end() ? "" : found->second;
}

Assessments::Fields refusal(const std::string& message) { return {{"eventStatus", "error"}, {"message", message}}; }

// In the records.
std::string subjectOf(bool reading) { return reading ? "tests of reading" : "tests of mathematics"; }

// Where the first item of a grade lies: half of its pupils know the answer.
double startOf(const std::string& grade) { return toInt(grade) * 1.2 - 3.2; }

bool agrees(const Json& account, const Assessments::Fields& request) {
  const auto same = [&](const char* member_, const char* name) {
    const std::string known = asText(member(account, member_));
    // An account without an ID or password matches nobody, not even a request that leaves them out
    // too.
    return !known.empty() && known == field(request, name);
  };
  return same("userID", "userID") && same("password", "pword") &&
         sameName(asText(member(account, "username")), field(request, "username"));
}

}  // namespace

Assessments::Assessments(const std::string& folder, const Json& accounts, const Records& records)
    : _records(records), _bank(folder) {
  std::set<std::string> missing;
  for (const auto& account : accounts) {
    if (member(account, "previewCode").is_string()) _author = account;
    for (const bool reading : {false, true}) enrol(account, reading);
    const auto unknown = unknownTests(account);
    missing.insert(unknown.begin(), unknown.end());
  }
  // Without any tests at all every name would be unknown, so nothing is said then.
  if (!missing.empty() && !_bank.tests().empty()) {
    diagnostic("In accounts.json there are tests that tests.json doesn't have: " +
               listed({missing.begin(), missing.end()}));
  }
  // All records are read before the first request, so that the counter of events is past every
  // number taken up from them.
  for (auto& pupil : _pupils) resume(pupil);
}

Json Assessments::recordOf(const Pupil& pupil) const {
  // Events this pupil can't go on with today are written back as they were read. The others follow
  // in their order, which matters: the last one is under way.
  Json events = pupil.others;
  for (const auto& event : pupil.events) {
    Json answered = Json::array();
    for (const auto& [id, percent, counts] : event.answered)
      answered.push_back({{"id", id}, {"percent", percent}, {"counts", counts}});
    events.push_back({{"number", event.number},
                      {"test", event.test->name},
                      {"assigned", pupil.assigned},
                      {"answered", answered},
                      {"item", event.item},
                      {"ability", event.ability},
                      {"done", event.done}});
  }
  return {{"events", events}};
}

Assessments::Event Assessments::eventOf(const Json& recorded) const {
  // Called for tests that still stand in the pupil's list. These come from the bank, so the test
  // isn't null, which later code relies on.
  Event event{.number = asInt(member(recorded, "number")),
              .test = _bank.test(asText(member(recorded, "test"))),
              .item = asText(member(recorded, "item")),
              .ability = asNumber(member(recorded, "ability")),
              .done = member(recorded, "done") == true};
  for (const auto& answered : member(recorded, "answered")) {
    event.answered.push_back({.id = asText(member(answered, "id")),
                              .percent = asInt(member(answered, "percent")),
                              .counts = member(answered, "counts") == true});
  }
  return event;
}

// Older files have a record under the name of the test that stands first in the pupil's list, and under any that once
// did: of these, what is half done is still worth something.
Json Assessments::olderEvents(const Pupil& pupil) const {
  // A pupil without tests is never enrolled, so there is a first one.
  const Json record = _records.read(pupil.account, pupil.tests.front());
  Json events = member(record, "events").is_array() ? record["events"] : Json::array();
  for (const auto& [name, test] : _bank.tests()) {
    if (test.reading != pupil.reading) continue;
    const Json other = _records.read(pupil.account, name);
    for (const auto& event : member(other, "events")) {
      const bool isKnown = std::any_of(events.begin(), events.end(), [&](const Json& known) {
        return member(known, "test") == member(event, "test");
      });
      // Put in front, so that the last event of the first record stays the one under way. A test
      // that is already there is not added twice.
      if (!isKnown && member(event, "done") != true) events.insert(events.begin(), event);
    }
  }
  return events;
}

// What is half done goes on whenever its test is for the pupil. What is done counts as long as a teacher leaves it in
// the list: whoever finds it there again later takes it anew.
void Assessments::resume(Pupil& pupil) {
  // Tests of the list that no event has taken yet. Each event that is kept uses up one place, so a
  // second one for the same test counts as gone unless the list names it twice.
  auto left = pupil.tests;
  const Json record = _records.read(pupil.account, subjectOf(pupil.reading));
  const Json events = record.empty() ? olderEvents(pupil) : member(record, "events");
  bool isOlder = false;
  for (const auto& each : events) {
    const int number = asInt(member(each, "number"));
    // New events are numbered on from the highest number found.
    _events = std::max(_events, number);
    const Json& assigned = member(each, "assigned");
    const bool done = member(each, "done") == true;
    const auto place = std::find(left.begin(), left.end(), asText(member(each, "test")));
    const bool isGone = place == left.end();
    // Drops a finished test when it was done as an assigned one and the tests are now open ones,
    // or the other way round, and when it has left a list whose names are all known. A null in
    // assigned equals neither true nor false, so events without this mark pass the first test.
    if (done && (assigned == !pupil.assigned || (isGone && pupil.listIsKnown))) {
      // The number is kept so that a repeated last answer still gets its reply.
      pupil.finished = number;
      continue;
    }
    if (isGone) {
      pupil.others.push_back(each);
      continue;
    }
    isOlder = isOlder || (done && assigned.is_null());
    pupil.events.push_back(eventOf(each));
    left.erase(place);
  }
  if (isOlder && pupil.waiting().empty()) pupil.beginAnew();  // as older servers did
  // The next start may find another list. What can't be written is said, and tried then once more.
  if (isOlder || pupil.finished > 0)
    std::ignore = _records.write(pupil.account, subjectOf(pupil.reading), recordOf(pupil));
}

std::vector<std::string> Assessments::Pupil::waiting() const {
  // The find can't miss: events are made for tests of this list only, and a finished one takes
  // away one place.
  auto left = tests;
  for (const auto& event : events)
    if (event.done) left.erase(std::find(left.begin(), left.end(), event.test->name));
  return left;
}

void Assessments::Pupil::beginAnew() {
  // Remembers the last finished number before the events go, since record() still answers for it.
  // With the events go their items too, so these may be asked again.
  for (const auto& event : events)
    if (event.done) finished = event.number;
  std::erase_if(events, [](const Event& event) { return event.done; });
}

std::vector<std::string> Assessments::unknownTests(const Json& account) const {
  auto tests = asTexts(member(account, "assessments"));
  std::erase_if(tests, [&](const std::string& name) { return _bank.test(name) != nullptr; });
  return tests;
}

// Who has only tests that are not there today waits for them.
void Assessments::enrol(const Json& account, bool reading) {
  auto tests = asTexts(member(account, "assessments"));
  // Looks at the list for both subjects, as the subject of an unknown test can't be told.
  const bool isKnown = unknownTests(account).empty();
  std::erase_if(tests, [&](const std::string& name) {
    const auto* const test = _bank.test(name);
    return !test || test->reading != reading;
  });
  const bool assigned = !tests.empty();
  // Open tests are for those to whom nothing is assigned in this subject. When a name is unknown,
  // the list stays empty instead and the pupil isn't enrolled.
  if (!assigned && isKnown) tests = _bank.openTests(reading);
  if (tests.empty()) return;
  _pupils.push_back({.account = account,
                     .reading = reading,
                     .assigned = assigned,
                     .listIsKnown = isKnown,
                     .tests = std::move(tests)});
}

Assessments::Fields Assessments::answer(const Fields& request) {
  const std::string name = field(request, "sendRequest");
  if (name == "mGetPreviewQuestion") return preview(request);
  if (name != "mStartTesting" && name != "mRecordQuestion") return refusal("There is no request of this name.");
  Pupil* const pupil = find(request);
  if (!pupil) return refusal("No test waits for a pupil of this name and password.");
  // All changes are made to this copy, so a refusal or a failed write leaves the pupil as before.
  Pupil next = *pupil;
  Fields reply = name == "mStartTesting" ? start(next) : record(next, request);
  const Json state = recordOf(next);
  // Nothing is written when the state is the same. When writing fails, the reply is empty and the
  // answer isn't taken over, so the same request can be sent again.
  if (state != recordOf(*pupil) && !_records.write(pupil->account, subjectOf(pupil->reading), state)) return {};
  *pupil = std::move(next);
  return reply;
}

bool Assessments::isDue(const std::string& userID) const {
  return std::any_of(_pupils.begin(), _pupils.end(), [&](const Pupil& pupil) {
    const Json& token = member(pupil.account, "assessmentToken");
    // Any type but reading counts as mathematics.
    const bool reading = asText(member(token, "assessmentType")) == ItemBank::READING;
    return pupil.assigned && pupil.reading == reading && asText(member(pupil.account, "userID")) == userID &&
           firstToGive(pupil, pupil.waiting());
  });
}

const ItemBank::Test* Assessments::firstToGive(const Pupil& pupil, const std::vector<std::string>& tests) const {
  const auto found = std::find_if(tests.begin(), tests.end(), [&](const std::string& name) {
    // The names must be known to the bank, as the pointer isn't checked. The ability of 0 is only
    // a probe: it matters whether an item is left, not which.
    const auto& test = *_bank.test(name);
    // The rest of an assigned test waits until it can be read.
    return !test.items.empty() && (test.whole || !pupil.assigned || !nextItem(pupil, test, 0).empty());
  });
  return found == tests.end() ? nullptr : _bank.test(*found);
}

Assessments::Pupil* Assessments::find(const Fields& request) {
  const bool reading = field(request, "assessmentType") == ItemBank::READING;
  const auto found = std::find_if(_pupils.begin(), _pupils.end(), [&](const Pupil& pupil) {
    return pupil.reading == reading && agrees(pupil.account, request);
  });
  return found == _pupils.end() ? nullptr : &*found;
}

Assessments::Fields Assessments::start(Pupil& pupil) {
  const auto* test = firstToGive(pupil, pupil.waiting());
  // Whoever has done all open tests begins again with the first. The old events go only when there
  // is a test to give.
  if (!test && !pupil.assigned) {
    test = firstToGive(pupil, pupil.tests);
    if (test) pupil.beginAnew();
  }
  if (!test && !pupil.waiting().empty()) return refusal(UNREADABLE);
  const bool isNew = test && begin(pupil, *test);
  // There is an event in any case: either begin() has just put one last, or no test is waiting,
  // which means that events for all of them are done.
  const Event& event = pupil.events.back();
  Fields reply = {{"testEventID", std::to_string(event.number)}, {"testType", event.test->kind}};
  if (!event.test->locations.empty()) reply["screenerItemLocs"] = event.test->locations;
  // A test that goes on gets its earlier answers back along with the next item.
  if (!isNew) reply["pastItems"] = pastItems(event);
  if (event.done) {
    reply["eventStatus"] = "completed";
  } else {
    fillIn(reply, event);
  }
  return reply;
}

bool Assessments::begin(Pupil& pupil, const ItemBank::Test& test) {
  auto& events = pupil.events;
  const auto begun = std::find_if(events.begin(), events.end(),
                                  [&](const Event& event) { return !event.done && event.test == &test; });
  if (begun != events.end()) {
    // Moves the event to the end and keeps the order of the rest: A, B, C becomes B, C, A when A
    // goes on.
    std::rotate(begun, begun + 1, events.end());
    askAgain(pupil, events.back());
    return false;
  }
  // Grade 3 begins at 3 * 1.2 - 3.2 = 0.4.
  const double ability = startOf(asText(member(pupil.account, "grade")));
  events.push_back({.number = ++_events, .test = &test, .ability = ability});
  // Chooses the first item. Where none can be found this may end the test at once, and the reply
  // is then "completed".
  goOn(pupil, events.back());
  return true;
}

Assessments::Fields Assessments::record(Pupil& pupil, const Fields& request) {
  // The reply to the last answer was lost.
  if (pupil.finished > 0 && std::to_string(pupil.finished) == field(request, "testEventID"))
    return {{"eventStatus", "done"}};
  // Answers are taken for the last event only; a test left for another one has to be started again
  // first.
  if (pupil.events.empty() || std::to_string(pupil.events.back().number) != field(request, "testEventID"))
    return refusal("This test was not begun.");
  Event& event = pupil.events.back();
  const std::string id = field(request, "questionID");
  // The same item twice in a row is not recorded again; the pupil gets the item that follows it
  // once more.
  const bool isRepeated = !event.answered.empty() && event.answered.back().id == id;  // the reply was lost
  if (!event.done && event.test->items.empty()) return refusal(UNREADABLE);
  if (!isRepeated && !event.done) {
    // Nothing has been changed up to here, so the question that was asked stays open.
    if (id != event.item) return {{"eventStatus", "47"}, {"questionID", id}, {"message", "This item was not asked."}};
    const double score = toNumber(field(request, "score"));
    // Scores are cut to 0 to 1: 0.456 gives 46, 1.7 gives 100, a negative one or no number 0.
    const int percent = score >= 0 ? toInt(roundHalfUp(std::min(score, 1.0) * 100)) : 0;
    // Pilot items are kept as answered, so they aren't asked again, but pastItems leaves them out.
    event.answered.push_back({.id = id, .percent = percent, .counts = field(request, "isPilotItem") != "1"});
    const double ability = toNumber(field(request, "currLoc"));
    // Otherwise the earlier estimate stays and the next item is chosen by it.
    if (std::abs(ability) <= FARTHEST) event.ability = ability;
    // The program may end the test; if it doesn't, goOn may still do so when no item is left.
    event.done = field(request, "testDone") == "1";
    goOn(pupil, event);
  }
  // After a new answer the item has just been chosen and stays. After a repeated one it is checked
  // whether it can still be asked.
  askAgain(pupil, event);
  // Also when the rest can't be read today.
  if (event.done || event.item.empty()) return {{"eventStatus", "done"}};
  Fields reply;
  fillIn(reply, event);
  return reply;
}

Assessments::Fields Assessments::preview(const Fields& request) const {
  // agrees() comes first: without an author's account it says no, so two empty codes never count
  // as equal.
  if (!agrees(_author, request) || field(request, "toolgv") != asText(member(_author, "previewCode")))
    return refusal("Only authors may preview items.");
  const std::string id = field(request, "questionID");
  const auto* const item = _bank.item(id);
  if (!item) return refusal("There is no item of this id.");
  // The program shows the status to the author.
  const std::string flaw = flawOf(*item);
  return flaw.empty() ? *item : Fields{{"eventStatus", flaw}, {"questionID", id}};
}

std::vector<std::string> Assessments::Pupil::given() const {
  // From all events, not just the current one, so an item that two tests share is asked once.
  std::vector<std::string> items;
  for (const auto& event : events)
    for (const auto& answered : event.answered) items.push_back(answered.id);
  return items;
}

std::string Assessments::nextItem(const Pupil& pupil, const ItemBank::Test& test, double ability) const {
  return _bank.next(test, pupil.given(), ability);
}

void Assessments::goOn(const Pupil& pupil, Event& event) const {
  event.item = nextItem(pupil, *event.test, event.ability);
  // What is done stays done. Without a next item the test ends when all of it could be read or it
  // wasn't assigned; an assigned test that is there only in part stays open with an empty item.
  event.done = event.done || (event.item.empty() && (event.test->whole || !pupil.assigned));
}

void Assessments::askAgain(const Pupil& pupil, Event& event) const {
  const auto has = [&](const std::vector<std::string>& items) {
    return std::find(items.begin(), items.end(), event.item) != items.end();
  };
  // The item asked before is kept, so starting again shows the same question. Another is chosen
  // when it has left the test or was answered meanwhile, perhaps in another test.
  if (!event.done && (!has(event.test->items) || has(pupil.given()))) goOn(pupil, event);
}

void Assessments::fillIn(Fields& reply, const Event& event) const {
  // The item must be known to the bank, so callers come here only with an item to ask.
  const auto& item = *_bank.item(event.item);
  // insert leaves fields that are there already as they are, so an item can't replace the number
  // or kind of the test.
  reply.insert(item.begin(), item.end());
  if (event.test->pilot) reply["isPilotItem"] = "1";
}

// "5001:-0.5:01:[0.0,0.0]:100;5002:..."
std::string Assessments::pastItems(const Event& event) const {
  std::string list;
  for (const auto& answered : event.answered) {
    const auto* const known = _bank.item(answered.id);
    if (!answered.counts || !known) continue;  // an item that can't be read today may be there again tomorrow
    const auto& item = *known;
    // An item without a recode gets the fixed middle part, others bring their own recode and
    // steps.
    const bool isPlain = field(item, "recode").empty();
    if (!list.empty()) list += ';';
    std::string id = answered.id;
    std::erase_if(id, [](char letter) { return letter == ':' || letter == ';'; });  // which part the list
    list += id + ":" + field(item, "loc") + ":" +
            (isPlain ? "01:[0.0,0.0]" : field(item, "recode") + ":" + field(item, "steps")) + ":" +
            std::to_string(answered.percent);
  }
  return list;
}

}  // namespace om
