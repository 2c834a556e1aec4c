/*
 * Loads and speaks what a task says, and starts the task when its turn has come. taskReady polls
 * the driver through startInTurn, then start begins the directions, or, for a later subtask, goes
 * straight to what follows them. For the sentence, currentDisplay yields values,
 * displaySentenceCurrent turns them into cues with positions, and narrate pairs each cue with the
 * items that stand there. displaySentenceAll collects the sounds beforehand, so a kind of cue
 * added to the one belongs in the other too.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/NumberSpeech.hpp"
#include "controller/Speaking.hpp"
#include "controller/task/TaskMaster.hpp"
#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "event/AppEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/TaskView.hpp"

// The directions, the spoken sentence and its highlights.
namespace om {

namespace {

constexpr auto IN_PARTS = NumberSpeech::Style::InParts;
constexpr double POLL = 0.25;
// 13 polls of 0.25 seconds: the task before is waited for 3.25 seconds at most.
constexpr int POLLS = 13;
constexpr double BEFORE_STRATEGIES = 2;
constexpr double PROBLEM_WIDTH = 832;

std::string blankName(bool last) {
  return std::string(last ? "post_" : "pre_") + (TaskModel::sliderType == "numbers" ? "whatNumber" : "whatCard");
}

}  // namespace

void AbstractType::loadSounds(std::vector<SoundCue> sounds, std::function<void()> then) {
  const auto& directions = _voice.directions();
  sounds.insert(sounds.end(), directions.begin(), directions.end());
  sounds.push_back(languageCue("numbersDoNotMatchAudio"));
  if (_definition.requiredSolutions > 1) {
    const auto comments = languageCues({"alreadyUsed", "good", "findAnother"});
    sounds.insert(sounds.end(), comments.begin(), comments.end());
  }
  AudioController::loadSounds(sounds, {life(), std::move(then)});
}

void AbstractType::taskReady() { startInTurn(POLLS); }

void AbstractType::startInTurn(int polls) {
  if (_currSubtask > 0 || _voice.isAwaited()) AudioController::stop();
  // Only the first subtask has another task before it to wait for. When the polls are used up it
  // starts even if the driver isn't ready, so the screen can't hang here.
  if (_currSubtask == 0 && polls > 0 && !_taskMaster.readyToStartTask()) {
    after(POLL, [this, polls] { startInTurn(polls - 1); });
  } else {
    start();
  }
}

void AbstractType::start() {
  if (_currSubtask == 0) {
    _voice.begin();
    if (_wp) add(make<WordProblemController>(*_wp, PROBLEM_WIDTH));
  } else {
    // Directions are spoken for the first subtask only; later ones call their end directly, as
    // that brings up the tray.
    onDirected(true);
  }
  _taskView.moveButtonsToTop();
  after(BEFORE_STRATEGIES, [] {
    AudioController::loadInBackground({languageCue("strategy1"), languageCue("strategy2"), languageCue("strategy3")});
  });
  _taskMaster.resetCompletionFlag();
}

void AbstractType::helpButtonAction() { _voice.narrateDirections(); }

// A quick pupil has answered already: the check button stays.
void AbstractType::onDirected(bool first) {
  narrationDone();
  if (first) showSlider(TaskModel::sliderPosition && !_checkOffered);
}

void AbstractType::narrationDone() {
  _dispatcher.dispatchEvent(TaskEvent::NARRATION_DONE);
  _dispatcher.dispatchEvent(AppEvent::ENABLE_HOW_TO_BUTTON, true);
}

std::vector<std::string> AbstractType::currentDisplay() {
  std::vector<std::string> values;
  for (const auto& item : _fillItems) {
    if (!isRight(*item)) break;
    values.push_back(item->currentValue());
  }
  return values;
}

std::vector<Ref<Sprite>> AbstractType::picturesOf(int position) const {
  std::vector<Ref<Sprite>> pictures;
  // narrate passes -1 for a cue without a position. The cast makes it the largest index there is,
  // which no row reaches, so such a cue lights up nothing.
  const auto index = static_cast<std::size_t>(position);
  for (const auto* const items : {&_fillItems, &_helpItems}) {
    if (index < items->size()) pictures.push_back(items->at(index));
  }
  return pictures;
}

double AbstractType::narrate(const std::vector<SoundCue>& cues) {
  std::vector<Spoken> words;
  words.reserve(cues.size());
  for (const auto& cue : cues) words.emplace_back(cue, picturesOf(cue.pos.value_or(-1)));
  return speak(*this, words);
}

std::vector<SoundCue> AbstractType::displaySentenceCurrent() {
  const auto values = currentDisplay();
  const int lastOfSentence = static_cast<int>(_taskArray.size()) - 1;
  std::vector<SoundCue> cues;
  for (int i = 0; i < static_cast<int>(values.size()); ++i) {
    const std::string& value = values[static_cast<std::size_t>(i)];
    const auto say = [&](const std::string& file) { cues.push_back({.file = file, .pos = i}); };
    // Two different ends are meant. A blank's name takes its last form at the end of the values
    // reached so far, a number only at the end of the whole sentence: if three values of a
    // five-token sentence are reached, the third is last for a blank, but not for a number.
    if (value == "fill") {
      say(blankName(i + 1 == static_cast<int>(values.size())));
    } else {
      for (const auto& file : NumberSpeech::of(value, i == lastOfSentence, IN_PARTS)) say(file);
    }
  }
  return cues;
}

std::vector<SoundCue> AbstractType::displaySentenceAll() {
  std::vector<SoundCue> cues;
  for (const auto* const effect : {"hint", "taskBegin", "taskEnd"}) {
    cues.push_back({.file = effect, .directory = std::string(AppModel::sfxDir)});
  }
  const int last = static_cast<int>(_taskArray.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    // The name of a blank is loaded besides its values, as displaySentenceCurrent speaks it for a
    // value of "fill".
    if (GeneralUtil::contains(_fillArray, i)) cues.push_back(languageCue(blankName(i == last), i));
    for (const auto& value : _taskArray[static_cast<std::size_t>(i)].values()) {
      // Values that are no sign, number or amount are passed over: no speech is asked for them.
      if (!StringUtil::isSign(value) && !isNumber(value) && !Amount::read(value)) continue;
      const auto spoken = NumberSpeech::toLoad(value, IN_PARTS);
      cues.insert(cues.end(), spoken.begin(), spoken.end());
    }
  }
  return cues;
}

}  // namespace om
