/*
 * Conducts one mastery round. LOAD_ROUND brings data and views, START_ROUND sets it going, and
 * then the questions circle: nextQuestion() chooses and loads, startNextQuestion() shows,
 * UNLOCK_INPUT opens the keypad, judgeEntry() or a timeout leads to updateStatus(), and
 * GET_NEXT_QUESTION begins again. Both ways of finishing pass beginEnding(), which lets one
 * through, and meet in wrap(). A set _threeD means that a round is loaded. Steps in _steps are
 * dropped by STOP_TWEENS; those begun with the controller's own after() outlast it.
 */
#include "controller/mastery/MasteryController.hpp"

#include <algorithm>
#include <utility>

#include "controller/AudioController.hpp"
#include "controller/mastery/RoundRecord.hpp"
#include "controller/mastery/ThreeDController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/display/Stage.hpp"
#include "platform/network/Json.hpp"
#include "utils/MathUtil.hpp"
#include "utils/StringUtil.hpp"
#include "view/mastery/KeypadView.hpp"
#include "view/mastery/RoundTimerView.hpp"

namespace om {
namespace {

constexpr double KEYPAD_AWAY = 1.4 * Stage::WIDTH;
constexpr double KEYPAD_MARGIN = 20;
constexpr double KEYPAD_DIMMED = 0.5;
constexpr double TIMER_Y = 33;        // beneath the pupil's name
constexpr double TIMER_BELOW = 1000;  // off the stage

constexpr int READ = 1;  // wayOfKnowing

constexpr std::size_t ID_LENGTH = 20;
constexpr int SOUNDTRACK_TIMES = 50;

void fillModel(const Json& masteryData, std::vector<MasteryLevel> levels) {
  const auto number = [&](const char* name) {
    // Negative values become 0, since the cast to unsigned would turn them into huge limits.
    return static_cast<std::uint32_t>(std::max(asInt(member(masteryData, name)), 0));
  };
  MasteryModel::reset();
  MasteryModel::masteryRoundBlockID = asText(member(masteryData, "masteryRoundBlockID"));
  MasteryModel::allMasteryRoundsCompleted = number("allMasteryRoundsCompleted");
  MasteryModel::timeLimitSecs = number("timeLimitSecs");
  MasteryModel::taskTimeLimit = number("taskTimeLimit");
  MasteryModel::tasks = std::move(levels);
  for (const auto& level : MasteryModel::tasks) MasteryModel::diffLevels.push_back(level.diffLevel);
}

}  // namespace

MasteryController::MasteryController(bool isDemo) : _isDemo(isDemo) {
  // The other events are joined in hear(), once there is a round for them to work on.
  _dispatcher.addEventListener(MasteryEvent::LOAD_ROUND, *this, &MasteryController::loadMasteryRound);
}

MasteryController::~MasteryController() { selfDestruct(); }

void MasteryController::selfDestruct() {
  // gameOver() and the destructor may both come here. Without a loaded round there are no views to
  // put away.
  if (!_threeD) return;
  release();
  _steps.release();
  _threeD = nullptr;
  _keypad = nullptr;
  _timer = nullptr;
  _keypadView->leave();
  _timerView->setY(RoundTimerView::PARKED_Y);
}

// --- Loading. ---

void MasteryController::loadMasteryRound(const RoundToLoad& round) {
  if (_threeD) return;
  auto levels = roundRecord::levels(round.masteryData);
  // Data without levels leaves everything as it was, and a later LOAD_ROUND can still succeed.
  if (levels.empty()) return;
  _dispatcher.dispatchEvent(AppEvent::UPDATE_MASTERY_PROGRESS);
  _dispatcher.dispatchEvent(AppEvent::SHOW_MASTERY_PROGRESS, true);
  _threeD = &round.threeDController;
  _timerView = round.roundTimerView;
  hear();
  fillModel(round.masteryData, std::move(levels));
  // Built from the model's tasks, so fillModel() has to come first.
  _run.emplace(MasteryModel::tasks);

  addKeypad(*round.boardView);
  _timer = std::make_unique<RoundTimerController>(MasteryModel::timeLimitSecs, _timerView);
  _timerView->setPosition((Stage::WIDTH - RoundTimerView::totalWidth()) / 2, TIMER_Y);
  buildGrid();
  round.boardView->setVisible(true);
  showProgress();
  // A round that arrives already mastered ends without waiting for START_ROUND.
  if (_run->mastered()) finishMastered();
}

void MasteryController::hear() {
  using M = MasteryEvent;
  using Self = MasteryController;
  _dispatcher.addEventListener(M::START_ROUND, *this, &Self::startMasteryRound);
  _dispatcher.addEventListener(M::GET_NEXT_QUESTION, *this, &Self::nextQuestion);
  _dispatcher.addEventListener(M::SET_ANSWERS, *this, [this](const auto& answers) { _typed.expect(answers); });
  _dispatcher.addEventListener(M::UNLOCK_INPUT, *this, &Self::unlockInput);
  _dispatcher.addEventListener(M::PLAY_QUESTION_AUDIO, *this, &Self::playQuestionAudio);
  _dispatcher.addEventListener(M::QUESTION_TIMED_OUT, *this, &Self::questionTimedOut);
  _dispatcher.addEventListener(M::KEY_HIT, *this, &Self::keyHit);
  _dispatcher.addEventListener(M::ROUND_TIMEOUT, *this, &Self::roundTimedOut);
  // This drops a judgement that is due, the announced end of the question's audio and the
  // continuation after loading. What must survive the event may not be put into _steps.
  _dispatcher.addEventListener(M::STOP_TWEENS, *this, [this] { _steps.release(); });
  _dispatcher.addEventListener(M::RETURN_FROM_MASTERY, *this, &Self::gameOver);
}

void MasteryController::addKeypad(Sprite& screen) {
  _keypad = std::make_unique<KeypadController>();
  // A new id for this keypad, by which keyHit() tells its hits from others.
  _keypadID = StringUtil::generateRandomString(ID_LENGTH);
  _keypad->setID(_keypadID);
  _keypadView = make<KeypadView>();
  screen.add(_keypadView);
  _keypadView->setPosition(KEYPAD_AWAY, (Stage::HEIGHT - _keypadView->height()) / 2);
  _keypadView->setVisible(false);  // a wide window shows what waits beside the stage
}

void MasteryController::buildGrid() {
  std::vector<int> statuses;
  std::vector<SoundCue> sounds;
  for (const auto& level : MasteryModel::tasks) {
    for (const auto& question : level.tasks) {
      // Statuses run through all levels in one row: with ten questions in the first level, the
      // second one begins at the eleventh box. Questions without sound count too, so this stands
      // before the skip.
      statuses.push_back(question.status);
      if (!roundRecord::isHeard(question)) continue;
      const auto spoken = roundRecord::spoken(question);
      sounds.insert(sounds.end(), spoken.begin(), spoken.end());
    }
  }
  _threeD->grid().buildGrid(static_cast<int>(statuses.size()));
  _threeD->grid().batchUpdateBoxes(statuses);
  AudioController::loadInBackground(sounds);  // so that no question has to wait for its own
}

// --- The questions. ---

Sequence MasteryController::startMasteryRound() {
  // A repeated START_ROUND does nothing, nor does one after the end has begun.
  if (_ending || std::exchange(_started, true)) co_return;
  _threeD->activate();
  AudioController::stopCurrentSound();
  _dispatcher.dispatchEvent(MasteryEvent::START_TIMER);
  co_await 0.5;
  const std::string track = MathUtil::random() < 0.5 ? "MasteryLoop1" : "MasteryLoop2";
  AudioController::streamAmbienceLoop(std::string(AppModel::sfxDir), track, SOUNDTRACK_TIMES);
  _dispatcher.dispatchEvent(MasteryEvent::INITIAL_CAMERA_MOVE);
  co_await 1;
  // The round may have ended during the waits; nextQuestion() checks that itself.
  nextQuestion();
}

void MasteryController::nextQuestion() {
  if (_ending) return;
  _dispatcher.dispatchEvent(AppEvent::RESET_INACTIVITY_TIMEOUT);
  // Nothing left to choose means that the round is mastered.
  if (!_run->choose()) return finishMastered();
  _typed = {};
  _inputOpen = false;
  if (_run->champion()) {
    // The boxes before the present one: from first box 20 with the question at 23, that is 20 to
    // 22. On the first box itself the end lies before the start.
    _dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CHAMPIONPROGRESS,
                              {.startBox = _run->firstBox(), .endBox = _run->box() - 1});
  }
  _question = _run->question();
  if (!roundRecord::isHeard(_question)) return startNextQuestion();
  const auto words = roundRecord::spoken(_question);
  if (!AudioController::canPlay(words)) _dispatcher.dispatchEvent(MasteryEvent::PAUSE_TIMER, true);  // till it is shown
  AudioController::loadSounds(words, {_steps.life(), [this, words] {
                                        // If the sounds are still not playable after loading, the
                                        // question is given to be read instead, so that the round
                                        // goes on.
                                        if (!AudioController::canPlay(words)) _question.wayOfKnowing = READ;
                                        startNextQuestion();
                                      }});
}

void MasteryController::startNextQuestion() {
  const int base = static_cast<int>(MasteryModel::taskTimeLimit);
  _dispatcher.dispatchEvent(MasteryEvent::NEXT_QUESTION, {.taskArray = _question.taskArray,
                                                          .displayArray = _question.displayArray,
                                                          .boxNum = _run->box(),
                                                          .timeLimit = roundRecord::timeLimit(_question, base),
                                                          .wayOfKnowing = _question.wayOfKnowing});
  // The handle is kept so that an earlier answer or the end of the round can call this off.
  _keypadMove = after(2, [this] { animateKeypad(Keypad::In); });
}

void MasteryController::playQuestionAudio() {
  if (_ending) return;
  // A question that is not heard counts as 0 seconds, so the end of its audio is still announced,
  // after half a second.
  const double seconds = roundRecord::isHeard(_question) ? AudioController::play(roundRecord::spoken(_question)) : 0;
  _steps.after(seconds + 0.5, [this] { _dispatcher.dispatchEvent(MasteryEvent::QUESTION_AUDIO_DONE); });
}

void MasteryController::unlockInput() {
  if (_ending) return;
  _inputOpen = true;
  _keypad->setActive(true);
  _keypad->deleteOnly(false);
}

void MasteryController::animateKeypad(Keypad move) {
  // Otherwise a keypad still waiting to come in would do so after the question was judged or the
  // round was over.
  _keypadMove.end();
  _keypadView->toFront();
  _keypadView->setAlpha(move == Keypad::Out ? KEYPAD_DIMMED : 1);
  if (move == Keypad::Out) return;
  const bool in = move == Keypad::In;
  // Out just dims the keypad where it is; Done sends it off the stage, and it is hidden on
  // arrival.
  const double x = in ? Stage::WIDTH - _keypadView->width() - KEYPAD_MARGIN : KEYPAD_AWAY + KEYPAD_MARGIN;
  if (in) _keypadView->setVisible(true);
  tween(*_keypadView, 1).x(x).then([this, in] { _keypadView->setVisible(in); });
}

// --- The answers. ---

void MasteryController::keyHit(const KeyHit& hit) {
  if (_ending || hit.id != _keypadID) return;
  AudioController::stop();
  // Sent before _inputOpen is looked at, so that if a listener unlocks the input during this
  // event, the same key already counts.
  _dispatcher.dispatchEvent(MasteryEvent::QUESTION_AUDIO_DONE);
  AudioController::play({{.file = "pickUp"}});
  // A full entry accepts nothing but Delete.
  if (!_inputOpen || (_typed.full() && hit.answer != TypedAnswers::DELETE)) return;
  // A wrong entry that waits for its judgement is thereby open again; judgeEntry() decides anew.
  _judgement.end();
  if (_typed.hit(hit.answer)) _dispatcher.dispatchEvent(MasteryEvent::DISPLAY_ANSWER, _typed.texts());
  judgeEntry();
}

void MasteryController::judgeEntry() {
  constexpr double BEFORE_RIGHT = 0.3;
  constexpr double BEFORE_WRONG = 2;  // in which it can be taken back
  _keypad->deleteOnly(_typed.full());
  if (_typed.right()) {
    if (_run->champion()) {
      _run->masterLevel();
      // Has to precede the judgement set below: the event releases _steps and would take that with
      // it.
      _dispatcher.dispatchEvent(MasteryEvent::STOP_TWEENS);
    }
    _keypad->setActive(false);
    // Closes the input during the short wait, so that a second key cannot change the right answer.
    _inputOpen = false;
    _judgement = _steps.after(BEFORE_RIGHT, [this] { displayAsCorrect(); });
  } else if (_typed.full()) {
    _judgement = _steps.after(BEFORE_WRONG, [this] { displayAsIncorrect(); });
  }
}

// A right answer that is about to be judged was in time.
void MasteryController::questionTimedOut() {
  if (!_ending && _inputOpen) displayAsIncorrect();
}

void MasteryController::displayAsCorrect() {
  // If this finishes the round, the ending waits on the controller itself, so the STOP_TWEENS that
  // follows does not cancel it.
  updateStatus(true);
  _dispatcher.dispatchEvent(MasteryEvent::STOP_TWEENS);
  _dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, true);
  TaskModel::score = 1;
  ++TaskModel::totalScore;
  _dispatcher.dispatchEvent(TaskEvent::UPDATE_SCORE_MASTERY);
}

void MasteryController::displayAsIncorrect() {
  _keypad->setActive(false);
  _inputOpen = false;
  _dispatcher.dispatchEvent(MasteryEvent::STOP_TWEENS);
  AudioController::play({{.file = "masteryFactBad"}}, {.interruptable = true});
  updateStatus(false);
  _dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, false);
  // The round's time had run out during a champion run, which was let go on; this mistake ends it,
  // after two seconds in which the result can be seen.
  if (_roundTimedOut) finishTimedOut(2);
}

void MasteryController::updateStatus(bool correct) {
  animateKeypad(Keypad::Out);
  // Recorded as 1 for right and 2 for wrong. The question is read before answered() is told, as
  // that changes the state of the run.
  MasteryModel::masteryRoundTasks.push_back({_run->question().masteryRoundTaskID, correct ? 1 : 2});
  if (correct) ++MasteryModel::currRoundScore;
  const bool champion = _run->champion();
  _run->answered(correct);
  // Sent just when this answer brought the champion run to its end, hence the comparison with the
  // state before it.
  if (champion && !_run->champion()) _dispatcher.dispatchEvent(MasteryEvent::LOWER_BOXES);
  if (_run->mastered()) finishMastered();
  showProgress();
}

void MasteryController::showProgress() {
  _dispatcher.dispatchEvent(AppEvent::UPDATE_MASTERY_SUBPROGRESS,
                            {.percent = _run->progress(), .round = MasteryModel::masteryRoundBlockID});
}

// --- The end. ---

void MasteryController::roundTimedOut() {
  _roundTimedOut = true;
  // A champion run may continue past the limit; displayAsIncorrect() looks at the flag at the next
  // mistake.
  if (!_run->champion()) finishTimedOut(0.1);
}

bool MasteryController::beginEnding() {
  // The first ending wins: when the time runs out after the round was mastered, finishTimedOut()
  // returns here without effect.
  if (std::exchange(_ending, true)) return false;
  _keypad->setActive(false);
  _keypadMove.end();
  AudioController::stopAllSounds();
  return true;
}

void MasteryController::finishTimedOut(double delay) {
  if (!beginEnding()) return;
  _dispatcher.dispatchEvent(MasteryEvent::STOP_TWEENS);
  // Belongs to the controller and not to _steps, which the event just sent has released.
  after(delay, [this] {
    AudioController::play({{.file = "masteryRoundEndsNotComplete"}});
    wrap();
  });
}

void MasteryController::finishMastered() {
  if (!beginEnding()) return;
  // The delay lets the caller finish first: displayAsCorrect() still has to show the answer and
  // count its point after updateStatus() returns.
  after(0.1, [this] {
    MasteryModel::currLevelMastered = true;
    _dispatcher.dispatchEvent(MasteryEvent::STOP_TWEENS);
    _dispatcher.dispatchEvent(MasteryEvent::PAUSE_TIMER, true);
    _dispatcher.dispatchEvent(MasteryEvent::CELEBRATE);
    after(0.5, [this] { wrap(); });
  });
}

void MasteryController::wrap() {
  const std::string& round = MasteryModel::masteryRoundBlockID;
  if (!_isDemo) {
    // Entered before the progress is updated, so that listeners find this round among the mastered
    // ones. A demonstration changes no history and sends no scores.
    if (_run->mastered()) UserModel::masteryRoundsHistory.insert_or_assign(round, std::string("1"));
    _dispatcher.dispatchEvent(AppEvent::UPDATE_MASTERY_PROGRESS);
    _dispatcher.dispatchEvent(AppEvent::SHOW_MASTERY_PROGRESS, true);
  }
  _threeD->stopMastery();
  _threeD->transitionMRdone();
  animateKeypad(Keypad::Done);
  if (!_isDemo) {
    _dispatcher.dispatchEvent(DataEvent::SET_MASTERY_ROUND_SCORES,
                              {.masteryRoundBlockID = round,
                               .masteryRoundStatus = _run->passed() ? 1 : 2,
                               .masteryRoundData = MasteryModel::masteryRoundTasks});
  }
  // The boxes are lowered before END_ROUND is sent, and the keypad is still on its way out then.
  after(0.5, [this] {
    _threeD->grid().lowerAllBoxes(_run->mastered());
    _dispatcher.dispatchEvent(MasteryEvent::END_ROUND);
  });
}

void MasteryController::gameOver() {
  _timerView->setY(TIMER_BELOW);
  // The timer leaves the stage at once; the rest is taken down a second later, when selfDestruct()
  // also parks the timer's view.
  after(1, [this] { selfDestruct(); });
}

}  // namespace om
