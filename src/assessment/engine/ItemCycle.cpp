/*
 * Takes one item through loading, fading in, answering and fading out, and serves its question as
 * host meanwhile. The way leads from begin() over load(), build() and start() to end(), each step
 * starting the next when its files, its animation or the pupil is ready. _showing is true only
 * between the two fades, and it decides whether Next and finish() have an effect. Dialogs share
 * _dialog and _afterDialog, so a new one replaces the old but keeps what was to go on afterwards.
 */
#include "assessment/engine/ItemCycle.hpp"

#include <algorithm>
#include <exception>
#include <utility>

#include "assessment/Area.hpp"
#include "assessment/quentaUI/quentaNotice.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr double FADE_IN = 0.75;
constexpr double FADE_OUT = 0.2;
constexpr double SHOWN = 0.8;     // opacity
constexpr double PATIENCE = 300;  // seconds until the pupil is asked
constexpr double LAST_WAIT = 60;  // for an answer to that
constexpr Point PAD_BUTTON{12, 4};
constexpr double NOTICE_WIDTH = 200;
constexpr double NOTICE_HEIGHT = 70;
constexpr const char* SKIP_PROMPT = "skip_prompt1.mp3";

}  // namespace

std::string ItemCycle::notLoaded(const std::string& file) { return "This file could not be loaded: " + file; }

// The question is made while the buttons and the flags below it in the class do not exist yet. Its
// constructor may therefore keep the host but not call it: an allowNext(false) from there would be
// overwritten by the initial value. A maker that returns null leaves canBeShown() false, and then
// begin() must not be called.
ItemCycle::ItemCycle(const Item& item, ItemSurroundings around, const QuestionMaker& makeQuestion)
    : _around(std::move(around)),
      _files(_around.folders),
      _sheet(add(make<Sprite>())),
      _question(makeQuestion(item, *this)),
      _next(add(make<quentaBtn>(make<Picture>("goButtonMC")))),
      _padButton(add(make<quentaBtn>(make<Picture>("sketchpadbutton")))) {
  _next->setName("nextButton");
  _next->setPosition(area::NEXT.x, area::NEXT.y);
  _next->setState(quentaBtn::State::Hidden);
  _next->released = [this] { next(); };
  _padButton->setName("sketchpadButton");
  _padButton->setPosition(PAD_BUTTON);
  _padButton->setState(quentaBtn::State::Hidden);
  _padButton->released = [this] { toggleScratchPad(); };
  // The question can't be touched until start() turns this on again, so nothing is answered during
  // the fade.
  _sheet->setChildrenTakePointer(false);
  _sheet->setTakesPointer(false);
  _files.progress = [this](double fraction) {
    if (loading) loading(fraction);
  };
  _audio.ended = [this](const std::string& label) { _question->narrated(label); };
  _audio.cannotPlay = [this](const std::string& file) { tell(notLoaded(file), nullptr); };
}

void ItemCycle::begin() {
  _began = Platform::current().clock().now();
  load();
}

void ItemCycle::load() {
  const auto pictures = _question->pictures();
  const auto sounds = _question->sounds();
  if (pictures.empty() && sounds.empty()) return build();
  _files.fetch(pictures, sounds, [this] {
    // The first time a picture is lost, the pupil is told and OK loads again, which fetches just
    // the files still absent. The second time the question is built without it. _loadedAgain is
    // set only if something was lost, as the test stops early otherwise.
    const std::string lost = lostPicture();
    if (lost.empty() || std::exchange(_loadedAgain, true)) return build();
    if (shown) shown();
    tell(notLoaded(lost), [this] { load(); });
  });
}

// A narration that is missing is no reason to stop a pupil.
std::string ItemCycle::lostPicture() const {
  // The set is sorted, so of several lost pictures the alphabetically first is named.
  const auto& missing = _files.missing();
  const auto lost = std::find_if(missing.begin(), missing.end(), [](const auto& file) { return isPicture(file); });
  return lost == missing.end() ? "" : *lost;
}

void ItemCycle::build() {
  _files.progress = nullptr;  // a narration that is fetched later shows it on its button
  _question->build();
  _sheet->add(_question);
  // Counted from begin(), so the time a dialog about a lost picture stood open is part of it.
  _loadSeconds = toInt(Platform::current().clock().now() - _began);
  if (shown) shown();
  _question->setAlpha(0);
  tween(*_question, FADE_IN).alpha(SHOWN).ease(Ease::Linear).then([this] { start(); });
}

// _showing must be set before updateNext(), which reads it. The question begins last, so that
// whatever it asks of its host then takes effect at once.
void ItemCycle::start() {
  _showing = true;
  _sheet->setChildrenTakePointer(true);
  _audio.activate();
  updateNext();
  _padButton->setState(_around.scratchPad ? quentaBtn::State::On : quentaBtn::State::Hidden);
  waitForPupil();
  _question->begin();
}

void ItemCycle::updateNext() {
  using State = quentaBtn::State;
  // A replaced button stays hidden whatever else holds. Otherwise it is on only if the item is
  // showing and the question allows it.
  _next->setState(_nextReplaced ? State::Hidden : _showing && _nextAllowed ? State::On : State::Off);
}

void ItemCycle::allowNext(bool allow) {
  // Before start() the wish is just remembered, and start() applies it.
  _nextAllowed = allow;
  if (_showing) updateNext();
}

void ItemCycle::replaceNext(const Ref<Sprite>& button) {
  _nextReplaced = true;
  // The new button takes the depth and the place of Next, which stays behind it, hidden.
  addAt(button, indexOf(*_next))->setPosition(area::NEXT.x, area::NEXT.y);
  updateNext();
}

void ItemCycle::next() {
  if (!_showing || _question->isCarrying()) return;
  _patience.end();
  if (_question->isComplete()) {
    end();
  } else {
    _question->refuseNext();
  }
}

void ItemCycle::finish() {
  if (_showing) end();
}

void ItemCycle::end() {
  _patience.end();
  _question->interrupt();
  // Here the item stays in use: _showing remains true, so Next can be pressed again and tells the
  // answer of that moment.
  if (_around.staysAtEnd) {
    if (answered) answered(_question->answer());
    return;
  }
  // Cleared before the fade, so that a second press or a finish() can't end the item twice.
  _showing = false;
  _sheet->setChildrenTakePointer(false);
  updateNext();
  tween(*_question, FADE_OUT).alpha(0).ease(Ease::Linear).then([this] {
    _audio.stop();
    // An answer that throws is sent as "-1", so the test goes on instead of stopping at this item.
    std::string answer = "-1";
    try {
      answer = _question->answer();
    } catch (const std::exception& error) {
      diagnostic(std::string("a question has no answer: ") + error.what());
    }
    if (answered) answered(answer);
  });
}

void ItemCycle::toggleScratchPad() {
  // The pad is made at the first press, and later presses just toggle it, so it stays the same pad
  // for the whole item.
  if (_pad) return _pad->toggleCanvas();
  _pad = addAt(make<sketchpad>(), indexOf(*_padButton) + 1);
  _pad->showCanvas();
}

void ItemCycle::notice(const std::string& text, double seconds) {
  const Rect place{area::NEXT.x - area::LEAST_GAP - NOTICE_WIDTH, area::NEXT.y, NOTICE_WIDTH, NOTICE_HEIGHT};
  // The notice may have left by itself, hence the weak reference.
  if (const auto before = _notice.lock()) before->leave();
  const auto notice = add(make<quentaNotice>(text, place, seconds));
  _notice = notice;
}

// --- Dialogs: one at a time. What one has interrupted goes on when the pupil is back at the question. ---

void ItemCycle::ask(const std::string& text, quentaDialog::Type type,
                    std::function<void(quentaDialog::Answer)> closed) {
  // A dialog that is replaced leaves without its `closed` being called. If it was the question
  // whether to continue, the short last wait is exchanged for the full 300 seconds, or the pupil
  // would be taken for absent without having been able to answer.
  _question->interrupt();
  if (_dialog) _dialog->leave();
  if (std::exchange(_lastWait, false)) waitForPupil();  // the pupil can't answer that any more
  _dialog = add(make<quentaDialog>(text, type, [this, closed = std::move(closed)](quentaDialog::Answer answer) {
    // Cleared first, because `closed` may open the next dialog.
    _dialog = nullptr;
    closed(answer);
  }));
}

void ItemCycle::goOn() {
  // Taken out before the call, since what goes on may open a dialog and leave a new continuation
  // here.
  const auto then = std::exchange(_afterDialog, nullptr);
  if (then) then();
}

void ItemCycle::tell(const std::string& text, std::function<void()> then) {
  // A null `then` leaves an older continuation in place, and it runs when this dialog is closed.
  if (then) _afterDialog = std::move(then);
  ask(text, quentaDialog::Type::OK, [this](quentaDialog::Answer) { goOn(); });
}

void ItemCycle::offerSkip() {
  if (!_around.maySkip) {
    return tell(
        "You have already skipped " + numberText(MOST_SKIPPED) + " problems.\n\nPress OK to finish the problem.",
        nullptr);
  }
  // What stop() hands back is kept for goOn(), so Finish takes it up again. Skip goes straight to
  // end() without asking whether the question is complete.
  _afterDialog = _audio.stop();
  ask("You have not completed this problem.\n\nIf the problem is too hard, press Skip.\n\n"
      "To go back and finish the problem, press Finish.",
      quentaDialog::Type::SkipBack, [this](quentaDialog::Answer answer) {
        _audio.stop();
        if (answer != quentaDialog::Answer::Skip) return goOn();
        if (skipped) skipped();
        end();
      });
  if (_around.narrates) _audio.say(SKIP_PROMPT, nullptr);
}

void ItemCycle::waitForPupil() {
  _patience.end();
  // The 300 seconds run from the start of the item or the last Yes; work on the question does not
  // lengthen them.
  _patience = after(PATIENCE, [this] { askWhetherToContinue(); });
}

void ItemCycle::askWhetherToContinue() {
  const auto leave = [this] {
    _patience.end();
    if (abandoned) abandoned();
  };
  ask("Do you want to continue this test?", quentaDialog::Type::YesNo, [this, leave](quentaDialog::Answer answer) {
    _lastWait = false;
    if (answer == quentaDialog::Answer::No) return leave();
    waitForPupil();
    goOn();
  });
  // Set after ask(), which would otherwise clear the flag and start the long wait again. Without
  // an answer the item is given up after 300 + 60 = 360 seconds.
  _lastWait = true;
  _patience = after(LAST_WAIT, leave);
}

}  // namespace om::assessment
