#include "controller/SoundLibrary.hpp"

#include <algorithm>
#include <array>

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

void showPreloader(bool show) {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::SHOW_PRELOADER, {.show = show, .reason = "sounds"});
}

}  // namespace

SoundLibrary::SoundLibrary() {
  readEffects();
  _sounds = _effects;
  _loader.allArrived = [this] { batchEnded(); };
  _loader.failed = [this](const std::string&) { fileFailed(); };
}

void SoundLibrary::readEffects() {
  const auto& resources = Platform::current().resources();
  for (const std::string name : EFFECTS) {
    auto sound = Sound::fromMp3(resources.bytes("sounds/" + name + ".mp3"));
    if (!sound) {
      diagnostic("no sound for the effect " + name);
      sound = make<Sound>(std::vector<std::uint8_t>(), MISSING_EFFECT_SECONDS);
    }
    _effects[name] = sound;
  }
}

Ref<Sound> SoundLibrary::find(const std::string& file) const {
  const auto found = _sounds.find(file);
  return found == _sounds.end() ? nullptr : found->second;
}

double SoundLibrary::effectSeconds(const std::string& file) const { return _effects.at(file)->seconds(); }

void SoundLibrary::load(const std::vector<SoundCue>& sounds) {
  showPreloader(true);
  _failSafe.end();
  _failSafe = after(FAIL_SAFE, [this] { giveUpWaiting(); });
  debugLine("loadSounds with " + std::to_string(sounds.size()) + " sounds.");

  bool added = false;
  bool waiting = false;
  for (const auto& cue : sounds) {
    if (cue.file.empty() || find(cue.file)) continue;
    waiting = true;
    if (fetching(cue.file)) continue;
    fetch(cue);
    added = true;
  }
  if (added) _loader.start();
  if (waiting) return;
  _failSafe.end();
  announceEnd();
}

bool SoundLibrary::fetching(const std::string& file) const {
  return std::any_of(_fetching.begin(), _fetching.end(),
                     [&](const Fetched& fetched) { return fetched.file == file && fetched.generation == _generation; });
}

void SoundLibrary::fetch(const SoundCue& cue) {
  const std::string id = std::to_string(_generation) + "/" + cue.file;
  _fetching.push_back({id, cue.file, _generation});
  _loader.add(id, address(cue.directory, cue.file));
}

std::string SoundLibrary::address(const std::string& directory, const std::string& file) {
  return AppModel::assetsPath + directory + file + ".mp3?v=" + std::string(AppModel::assetsVersion);
}

void SoundLibrary::fileFailed() {
  debugLine("loader encountered an error loading sounds.");
  _loader.dropFailed();
  debugLine("after removing failed items, there are " + std::to_string(_loader.arrived()) + " of " +
            std::to_string(_loader.held()) +
            " sounds loaded. Finished status: " + (_loader.finished() ? "true" : "false"));
}

void SoundLibrary::batchEnded() {
  _failSafe.end();
  for (const auto& fetched : std::exchange(_fetching, {})) {
    const auto sound = Sound::fromMp3(_loader.take(fetched.id));
    debugLine(sound ? "loaded file: " + fetched.file : "loaded sound is null:" + fetched.file);
    if (sound && fetched.generation == _generation) _sounds[fetched.file] = sound;
  }
  announceEnd();
}

void SoundLibrary::giveUpWaiting() {
  debugLine("the audio loader never finished, but have to move on after too much time passes...");
  announceEnd();
}

void SoundLibrary::announceEnd() {
  debugLine("audioloadcomplete");
  showPreloader(false);
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::SOUNDS_LOAD);
}

void SoundLibrary::forget(const std::vector<SoundCue>& sounds) {
  for (const auto& cue : sounds) _sounds.erase(cue.file);
}

void SoundLibrary::forgetAll() {
  _sounds = _effects;
  ++_generation;
}

}  // namespace om
