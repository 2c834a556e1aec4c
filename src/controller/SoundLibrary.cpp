/*
 * Keeps the loaded sounds and tracks which requests still wait for some. A call to load makes a
 * batch with the ids it misses; each file that arrives or fails, and the completed effects, strike
 * their id from all batches through settle. endBatches then removes the batches that miss nothing,
 * tells the bus when the pupil no longer waits, and runs the callbacks. Timers empty batches that
 * take too long, so a silent server cannot hold up a task for good.
 */
#include "controller/SoundLibrary.hpp"

#include <algorithm>
#include <array>
#include <utility>

#include "controller/NumberSpeech.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "platform/Platform.hpp"
#include "utils/DebugLine.hpp"

namespace om {
namespace {

constexpr std::array EFFECTS = {
    // the screens
    "dropHit", "dropMiss", "celebrateTask", "hint", "objectPlaced", "pickUp", "noticeSound", "errorFx", "fractionTick",
    "GMalert", "taskGroupDone", "openBadges", "newBadge", "pageBadges",
    // mastery rounds
    "masteryCameraTurns", "masteryCubeFalls", "masteryCubeRises", "masteryCubeTurns", "masteryFactBad",
    "masteryFactGood", "masteryFactSectionGood", "masteryRoundEndsNotComplete",
    // number bars
    "bar0", "bar1", "bar2", "bar3", "bar4", "bar5", "bar6", "bar7", "barsChecking", "barTransform", "barsThump",
    "barsGood", "barsMatch",
    // dot cards and number lines
    "dot1", "dot2", "dot3", "dot4", "dot5", "dot6", "dot7", "dot8", "dot9", "dot10", "line1", "line2", "line3", "line4",
    "line5", "line6", "line7"};

constexpr double MISSING_EFFECT_SECONDS = 0.3;
constexpr double LOOK_AGAIN = 0.05;
constexpr const char* ALL_EFFECTS = "effects";  // what a batch misses until they are here

void showPreloader(bool show) {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = show, .reason = "sounds"});
}

}  // namespace

SoundLibrary::SoundLibrary() {
  readEffects();
  if (!Platform::current().resources().complete()) awaitEffects();
  _loader.cameIn = [this](const std::string& id) { onFile(id); };
  _loader.failed = [this](const std::string& id) { onFailure(id); };
}

void SoundLibrary::readEffects() {
  const auto& resources = Platform::current().resources();
  for (const std::string name : EFFECTS) {
    auto sound = Sound::fromMp3(resources.bytes("sounds/" + name + ".mp3"));
    if (!sound) {
      if (resources.complete()) diagnostic("no sound for the effect " + name);
      sound = make<Sound>(std::vector<std::uint8_t>(), MISSING_EFFECT_SECONDS);
    }
    _sounds[name] = _effects[name] = sound;
  }
}

void SoundLibrary::awaitEffects() {
  if (!Platform::current().resources().complete()) {
    after(LOOK_AGAIN, [this] { awaitEffects(); });
    return;
  }
  // The real effects must be in place before settle, which may run callbacks that play them.
  readEffects();
  settle(ALL_EFFECTS);
}

Ref<Sound> SoundLibrary::find(const std::string& file) const {
  auto found = _sounds.find(file);
  if (found == _sounds.end()) found = _sounds.find(NumberSpeech::usual(file));
  return found == _sounds.end() ? nullptr : found->second;
}

// Throws std::out_of_range for a name that is not in EFFECTS.
double SoundLibrary::effectSeconds(const std::string& file) const { return _effects.at(file)->seconds(); }

void SoundLibrary::load(const std::vector<SoundCue>& sounds, bool background, OwnedCallback<> then) {
  debugLine("loadSounds with " + std::to_string(sounds.size()) + " sounds.");
  if (!background && !pupilWaits()) _loader.putForward({});  // what came too late for the last task goes behind
  if (!background) showPreloader(true);
  const auto batch = std::make_shared<Batch>(Batch{{}, background, std::move(then)});
  for (const auto& cue : sounds) {
    for (const auto& file : {cue.file, NumberSpeech::usual(cue.file)}) {
      if (file.empty() || _sounds.contains(file)) continue;
      const std::string id = idOf(file);
      _loader.add(id, address(cue.directory, file), background);
      batch->missing.insert(id);
    }
  }
  // This id has no generation and slash in front, so it cannot clash with a loader id such as
  // "0/pre_45". Only awaitEffects settles it.
  if (!Platform::current().resources().complete()) batch->missing.insert(ALL_EFFECTS);
  _batches.push_back(batch);
  // The batch is already in the list, so a foreground batch that needs nothing still leads to
  // SOUNDS_LOAD if no other keeps the pupil waiting.
  if (batch->missing.empty()) return endBatches();
  _loader.start();
  endAtLast(batch, FAIL_SAFE);
}

void SoundLibrary::endAtLast(const std::shared_ptr<Batch>& batch, double seconds) {
  // The weak pointer lets the timer do nothing when the batch has ended in time. Otherwise only
  // this batch gives up its missing files; one that arrives later is still stored by onFile.
  after(seconds, [this, waiting = std::weak_ptr(batch)] {
    const auto late = waiting.lock();
    if (!late) return;
    debugLine("the audio loader never finished, but have to move on after too much time passes...");
    late->missing.clear();
    endBatches();
  });
}

void SoundLibrary::await(OwnedCallback<> then) {
  if (_batches.empty()) return then();
  if (!pupilWaits()) showPreloader(true);
  std::set<std::string> missing;
  // All batches become foreground ones, so their end hides the preloader and is told to the bus.
  // The earlier timer stays in force beside the new one, and the first to fire counts: a batch
  // loaded 20 seconds ago ends after at most 10 more, a fresh one after 15.
  for (const auto& batch : _batches) {
    batch->background = false;
    missing.insert(batch->missing.begin(), batch->missing.end());
    endAtLast(batch, PATIENCE);
  }
  _loader.putForward(missing);
  // Runs only when no batch is left, so a batch loaded in the meantime puts it off too.
  _awaiting.push_back(std::move(then));
}

std::string SoundLibrary::idOf(const std::string& file) const { return std::to_string(_generation) + "/" + file; }

std::string SoundLibrary::address(const std::string& directory, const std::string& file) {
  return AppModel::assetsPath + directory + file + ".mp3?v=" + std::string(AppModel::assetsVersion);
}

void SoundLibrary::onFile(const std::string& id) {
  // Cuts at the first slash, which always ends the generation number; further slashes would belong
  // to the name.
  const std::string file = id.substr(id.find('/') + 1);
  const auto sound = Sound::fromMp3(_loader.take(id));
  debugLine(sound ? "loaded file: " + file : "loaded sound is null:" + file);
  // A file from before forgetAll is not stored: "0/pre_45" no longer equals idOf, which now gives
  // "1/pre_45". Its id is settled all the same, or its batch would wait for the timer.
  if (sound && id == idOf(file)) _sounds[file] = sound;
  settle(id);
}

void SoundLibrary::onFailure(const std::string& id) {
  debugLine("loader encountered an error loading sounds.");
  _loader.dropFailed();
  debugLine("after removing failed items, there are " + std::to_string(_loader.arrived()) + " of " +
            std::to_string(_loader.held()) +
            " sounds loaded. Finished status: " + (_loader.finished() ? "true" : "false"));
  settle(id);
}

void SoundLibrary::settle(const std::string& id) {
  for (const auto& batch : _batches) batch->missing.erase(id);
  endBatches();
}

void SoundLibrary::endBatches() {
  // Must be read before the finished batches go, as the bus is told only when waiting turns into
  // not waiting.
  const bool waited = pupilWaits();
  const auto going = std::stable_partition(_batches.begin(), _batches.end(),
                                           [](const auto& batch) { return !batch->missing.empty(); });
  // Finished batches leave the list before any callback runs, since a callback may call load and
  // so enter endBatches again. For the same reason the list is checked anew after the callbacks.
  const std::vector<std::shared_ptr<Batch>> ended(going, _batches.end());
  _batches.erase(going, _batches.end());
  if (waited && !pupilWaits()) {
    debugLine("audioloadcomplete");
    showPreloader(false);
    GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::SOUNDS_LOAD);
  }
  for (const auto& batch : ended) Platform::current().guard([&] { batch->then(); });
  if (!_batches.empty()) return;
  // The exchange empties the list first, so each callback runs once, and one that calls await
  // again goes into a new list.
  for (const auto& then : std::exchange(_awaiting, {})) Platform::current().guard([&] { then(); });
}

bool SoundLibrary::pupilWaits() const {
  return std::any_of(_batches.begin(), _batches.end(), [](const auto& batch) { return !batch->background; });
}

void SoundLibrary::forget(const std::vector<SoundCue>& sounds) {
  for (const auto& cue : sounds) _sounds.erase(cue.file);
}

void SoundLibrary::forgetAll() {
  // The effects survive because they have a map of their own. The new generation shuts out files
  // still under way and gives the same names new ids for the next load.
  _sounds = _effects;
  ++_generation;
}

}  // namespace om
