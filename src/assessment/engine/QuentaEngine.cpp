/*
 * Runs a whole assessment: it starts a testing event, gives the orientation once, then shows item
 * after item until the server or the session says it is over. Each answer is posted, and the reply
 * to it brings the next item, so onItem() and recordAnswer() drive the loop between them. A
 * preview enters the same path with one item and ends with its score. The passage and the story
 * are kept here rather than in the item, because several items may share them. Failures end in a
 * dialog whose OK closes the assessment.
 */
#include "assessment/engine/QuentaEngine.hpp"

#include <algorithm>
#include <array>
#include <utility>

#include "assessment/Area.hpp"
#include "assessment/CAT/itemScoring.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "assessment/sound/orient.hpp"
#include "assessment/sound/orientELA.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr const char* VERSION = "1.1.54";
constexpr Point DONE_BUTTON{420, 515};
constexpr double ABOVE_FLAG = 40;
constexpr const char* NEXT_FAILED =
    "An error has occurred while attempting to load the next item. No records have been lost. Please restart the "
    "program.";

std::string failureText(const std::string& code, const std::string& questionID) {
  constexpr std::size_t LONGEST = 40;  // of what a server says, so that the dialog stays on the stage
  return "An error has occurred. No records have been lost, but this program will now close. You will resume testing "
         "when you restart the program. Error Code:" +
         code.substr(0, LONGEST) + " ..." + questionID.substr(0, LONGEST);
}

bool isYoung(const std::string& grade) {
  // An empty grade counts as young, so a pupil whose grade is not given has the items read aloud.
  static constexpr std::array<std::string_view, 7> YOUNG = {"", "PK", "K", "pk", "k", "1", "2"};
  return std::find(YOUNG.begin(), YOUNG.end(), grade) != YOUNG.end();
}

}  // namespace

QuentaEngine::QuentaEngine(Mode mode, QuestionMaker makeQuestion)
    : _mode(mode), _makeQuestion(std::move(makeQuestion)), _meter(make<quentaProgMeter>()) {
  // Also takes the pointer from what lies behind.
  graphics()
      .rect({Stage::WIDE.x, -area::TO_THE_TOP_BAR, Stage::WIDE.width, area::HEIGHT + area::TO_THE_TOP_BAR},
            fill(tones::PALE))
      .rect({0, 0, area::WIDTH, area::HEIGHT}, fill(0xFFFFFF));
  add(_meter);
}

void QuentaEngine::assessmentStart(StartParameters parameters) {
  connect(std::move(parameters));
  startTestingEvent();
}

void QuentaEngine::getQuestionPreview(StartParameters parameters, const std::string& questionID,
                                      const std::string& code) {
  connect(std::move(parameters));
  _previews = true;
  // A preview starts no testing event, but onItem() and showItem() need a session, so it gets one
  // made from no fields.
  _session = std::make_unique<TestSession>(Fields(), false);
  Fields fields = request("mGetPreviewQuestion");
  fields.insert({{"calledfromtool", "1"}, {"questionID", questionID}, {"toolgv", code}});
  _server->ask(fields, AssessmentServer::forPreview(), [this](const Fields& reply) { return onItem(reply); });
}

void QuentaEngine::connect(StartParameters parameters) {
  _parameters = std::move(parameters);
  _server = std::make_unique<AssessmentServer>(_parameters.theURL);
  _server->waiting = [this](const std::string& line) { showProgress(line); };
  _server->trouble = [this](const std::string& text) {
    // The retry runs on behind the dialog. tell() has hidden the meter, so OK brings it back; if a
    // usable item arrives first, onItem() takes the dialog away.
    tell(text, [this] { _meter->show(); });  // it is asked again
  };
  _server->failed = [this](const std::string& reason) { fail(reason); };
}

// The fields that the requests have in common. Callers add theirs with insert() or merge(), which
// keep what is already there, so these can't be overwritten that way.
Fields QuentaEngine::request(const std::string& name) const {
  return {{"sendRequest", name},
          {"userID", _parameters.userID},
          {"username", _parameters.username},
          {"pword", _parameters.thepassword},
          {"assessmentType", _parameters.assessmentType}};
}

void QuentaEngine::startTestingEvent() {
  Fields fields = request("mStartTesting");
  fields.insert({{"testType", "NA"},
                 {"testEdition", "1"},
                 {"pluginVersion", Platform::current().host().version()},
                 {"clientVersion", VERSION}});
  _server->ask(fields, AssessmentServer::forStart(standsAlone()),
               [this](const Fields& reply) { return onStarted(reply); });
}

// The reply to the start also carries the first item. Unless the event is completed, it needs a
// testEventID and either a status or a qType; false makes the server object count a failure and
// ask again. The session has to exist before finishTest() or onItem(), as both read it.
bool QuentaEngine::onStarted(const Fields& reply) {
  const Item item(reply);
  const bool completed = item.text("eventStatus") == "completed";
  const bool says = !item.text("eventStatus").empty() || !item.text("qType").empty();
  if (!completed && (!item.has("testEventID") || !says)) return false;
  _session = std::make_unique<TestSession>(reply, standsAlone());
  if (completed) {
    // May ask for the second event of a screener from within this reply, which is why true is
    // returned afterwards.
    finishTest();
  } else if (_orientationGiven) {
    onItem(reply);
  } else {
    giveOrientation(reply);
  }
  return true;
}

void QuentaEngine::giveOrientation(const Fields& firstItem) {
  const bool reading = isReadingTest();
  const std::string window = quentaTools::upperCase(_parameters.testingWindow);
  // The window is followed by a space only if there is one: "fall" gives "FALL Math Assessment:
  // ...", and an empty one gives "Math Assessment: ...".
  const std::string title = _parameters.fname + " " + _parameters.lname + "\n" + window + (window.empty() ? "" : " ") +
                            (reading ? "Reading" : "Math") + " Assessment: Orvanta " + _session->assessType();
  _orientation = place(make<Orientation>(reading ? orientELA::script() : orient::script(),
                                         AssetFolders::of(_parameters.theAssetsURL, _parameters.userLang, reading),
                                         title, _session->isResumed()));
  _orientation->loading = [this](double fraction) { showLoading(fraction); };
  // Missing files are told once, with the first name only, and the orientation begins anyway after
  // OK; they are not loaded again as the pictures of an item are.
  _orientation->loaded = [this](const std::set<std::string>& missing) {
    _meter->hide();
    const auto begin = [this] { _orientation->begin(); };
    if (missing.empty()) return begin();
    tell(ItemCycle::notLoaded(*missing.begin()), begin);
  };
  // The first item is captured by value, since the reply it came in is long gone when the
  // orientation ends.
  _orientation->ended = [this, firstItem] {
    std::exchange(_orientation, nullptr)->leave();
    _orientationGiven = true;
    onItem(firstItem);
  };
  showProgress();
  _orientation->startOrient();
}

// Of the items that share a story, one may have it for all, and what reads it aloud.
Fields QuentaEngine::withStory(Fields item) {
  if (!item.contains("sharedItems")) return item;  // and must not seem to share one
  // _sharedItems still belongs to the item before, as meetSharedItems() updates it later; this is
  // how a new group is noticed. If the first of two sharers brings a story and "s.mp3" and the
  // second brings neither, the second gets both. A different story drops the old sound, so that it
  // is not read with the wrong narration.
  const std::string& sharers = item["sharedItems"];
  std::string& shown = item["qImg"];
  if (sharers != _sharedItems) _story.clear();
  if (shown.empty() && !sharers.empty()) shown = _story;
  // A plain picture is passed on without being kept, so it does not replace the story for later
  // sharers.
  if (!quentaTools::isPassageHTML(shown)) return item;
  if (shown != _story) _storySound.clear();
  _story = shown;
  std::string& sound = item["image_narrfile"];
  if (sound.empty()) sound = _storySound;
  _storySound = sound;
  return item;
}

bool QuentaEngine::onItem(const Fields& reply) {
  const Item item(standsAlone() ? withStory(reply) : reply);
  const std::string& status = item.text("eventStatus");
  // The end can be told by the server or, if it sends no status, by the session.
  const bool over = status == "done" || status == "completed" || (status.empty() && _session->isDone());
  // Neither a status nor a kind of question: the reply is of no use, and false has the request
  // sent again.
  if (!over && status.empty() && item.text("qType").empty()) return false;
  if (_dialog) std::exchange(_dialog, nullptr)->leave();  // it told of trouble that has passed
  if (over) {
    finishTest();
  } else if (!status.empty()) {
    // A status that is not an end is final, so true is still returned below and nothing is
    // retried.
    fail(status == "error" ? NEXT_FAILED : failureText(status, item.text("questionID")));
  } else {
    showItem(item);
  }
  return true;
}

// The item is made and checked before the session begins it, so a kind of question that can't be
// made does not reach the session. The callbacks and the progress line must be in place before
// begin(): an item without files is built and reports `shown` within that call, and a meter shown
// afterwards would stay.
void QuentaEngine::showItem(const Item& item) {
  _item = make<ItemCycle>(item, surroundings(item), _makeQuestion);
  if (!_item->canBeShown()) return fail(failureText("qType " + item.text("qType"), item.text("questionID")));
  _session->begin(item);
  meetSharedItems(item);
  place(_item);
  // Placed again after the item, at the bottom, so that a passage kept from the item before lies
  // under the new one.
  if (_passage) place(_passage);
  _item->loading = [this](double fraction) { showLoading(fraction); };
  _item->passageWanted = [this](const auto& text, const auto& style) { return createPassage(text, style); };
  _item->shown = [this] {
    _meter->hide();
    // The question has been built by then, so a passage it did not ask for is no longer needed.
    if (!_passageWanted) mDisposePassage();
  };
  _item->skipped = [this] { ++_skipped; };
  _item->answered = [this, item](const std::string& answer) {
    if (_previews) return showScore(item, answer);
    recordAnswer(answer);
  };
  _item->abandoned = [this] { closeTheAssessment(); };
  showProgress();
  _item->begin();
}

ItemSurroundings QuentaEngine::surroundings(const Item& item) {
  const bool reading = standsAlone() && isReadingItem(item);
  // This counts, so the method must be called once for an item and before narrates() reads the
  // number.
  if (item.has("sharedItems")) ++_sharing;
  return {.folders = AssetFolders::of(_parameters.theAssetsURL, _parameters.userLang, reading),
          .reading = reading,
          .narrates = narrates(item, reading),
          .scratchPad = !reading,
          .staysAtEnd = _previews,
          .maySkip = _skipped < ItemCycle::MOST_SKIPPED};
}

// In a preview the grade of the item decides alone. Otherwise a reading item that shares is
// narrated only if it is the first such item, when _sharing is 1; the next has 2 and is refused
// before any grade is looked at. A reading item of grade "K" is read even to an older pupil.
bool QuentaEngine::narrates(const Item& item, bool reading) const {
  const std::string& grade = item.text("ccsgrade");
  if (_previews) return isYoung(grade);
  if (reading && item.has("sharedItems") && _sharing > 1) return false;
  if (reading && (grade == "PK" || grade == "K" || grade == "1")) return true;
  return isYoung(_parameters.userGrade);
}

// Resets the wish for a passage and counts the items of a group, this one included. Another list
// of sharers takes the old passage away and starts the count anew.
void QuentaEngine::meetSharedItems(const Item& item) {
  _passageWanted = false;
  if (item.text("sharedItems") != _sharedItems) {
    mDisposePassage();
    _sharedItems = item.text("sharedItems");
    _sharedItemsGiven = 0;
  }
  ++_sharedItemsGiven;
}

Ref<passage> QuentaEngine::createPassage(const std::string& text, const PassageStyle& style) {
  _passageWanted = true;
  // While a passage stands, later sharers get the same one, and their text and style are not used.
  if (!_passage) _passage = place(make<passage>(text, style));
  return _passage;
}

void QuentaEngine::destroyPassageIfNecessary() {
  // With three sharers the counts run 1, 2, 3, and the passage leaves after the third answer. If
  // the group breaks off early, meetSharedItems() removes it.
  if (_sharedItemsGiven >= quentaTools::splitList(_sharedItems).size()) mDisposePassage();
}

void QuentaEngine::mDisposePassage() {
  if (_passage) std::exchange(_passage, nullptr)->leave();
}

// The item is asked for its missing pictures and its load time before it leaves, since _item is
// null afterwards. The reply goes to onItem(), which shows the next item or ends the test.
void QuentaEngine::recordAnswer(const std::string& answer) {
  Fields fields = request("mRecordQuestion");
  fields.merge(_session->record(answer, !_item->lacksPicture()));
  // One is added, so an item that was there at once reports 1 and not 0.
  fields["itemLoadTime"] = std::to_string(_item->loadSeconds() + 1);
  if (standsAlone()) diagnostic(_session->summary());
  std::exchange(_item, nullptr)->leave();
  _server->ask(fields, AssessmentServer::forRecord(standsAlone()),
               [this](const Fields& reply) { return onItem(reply); });
  destroyPassageIfNecessary();
}

void QuentaEngine::showScore(const Item& item, const std::string& answer) {
  tell("Student Response: " + answer + "\n\nScore: " + itemScoring::scoreItem(item, answer),
       [this] { closeTheAssessment(); });
}

// A screener has two events: its first end starts another, for which the orientation is not
// repeated, and the second end is final. _screened is set before asking, as it is what stops a
// third.
void QuentaEngine::finishTest() {
  mDisposePassage();
  if (!_session->isScreener() || _screened) return displayAssessOver();
  _screened = true;
  startTestingEvent();
}

void QuentaEngine::displayAssessOver() {
  _ended = true;
  _meter->hide();
  const auto flag = place(make<Picture>("doneFlag"));
  // Half its height plus 40 puts the middle of the flag at 140 if it is 200 high.
  flag->setPosition(area::WIDTH / 2, flag->height() / 2 + ABOVE_FLAG);
  if (done) done();
}

void QuentaEngine::displayDoneButton() {
  // Does nothing before the end of the test, and a second call adds no second button.
  if (!_ended || _doneButton) return;
  _doneButton = add(make<quentaBtn>(make<Picture>("doneButtonMC")));
  _doneButton->setName("doneButton");
  _doneButton->setPosition(DONE_BUTTON);
  _doneButton->released = [this] { closeTheAssessment(); };
  _doneButton->setState(quentaBtn::State::On);
}

void QuentaEngine::closeTheAssessment() {
  leave();
  if (closed) closed();
}

// The sounds and the waiting connections of the server object and of this one are ended, so that
// no late reply or timer reaches an assessment that is gone. The parameters hold the password and
// are emptied; no request can be made from them afterwards.
void QuentaEngine::onRemovedFromStage() {
  Platform::current().audio().stopAll();
  if (_server) _server->release();
  release();
  _parameters = {};
}

void QuentaEngine::showProgress(const std::string& line) {
  _meter->setMessage(line);
  // The line is kept up to date under a dialog, but the meter stays hidden so as not to disturb
  // it.
  if (!_dialog) _meter->show();
}

void QuentaEngine::showLoading(double fraction) {
  // The fraction runs from 0 to 1, so 0.5 reads "50 %", while the meter takes the fraction itself.
  showProgress("Loading item assets ... " + std::to_string(toInt(fraction * 100)) + " %");
  _meter->setPcent(fraction);
}

void QuentaEngine::tell(const std::string& text, std::function<void()> then) {
  _meter->hide();
  // The dialog replaced here leaves without its `then` being run.
  if (_dialog) _dialog->leave();
  _dialog = add(make<quentaDialog>(text, quentaDialog::Type::OK, [this, then = std::move(then)](quentaDialog::Answer) {
    // Cleared before `then`, which may open another dialog or let the meter show again;
    // showProgress() looks at _dialog.
    _dialog = nullptr;
    if (then) then();
  }));
}

void QuentaEngine::fail(const std::string& text) {
  tell(text, [this] { closeTheAssessment(); });
}

// Above the ground and below the meter and dialogs.
template <class Part>
Ref<Part> QuentaEngine::place(const Ref<Part>& part) {
  // Index 0 is the bottom, so a part placed later lies below those placed earlier.
  return addAt(part, 0);
}

}  // namespace om::assessment
