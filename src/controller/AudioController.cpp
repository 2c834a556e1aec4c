/*
 * Puts static calls in front of a single service object, so that code anywhere can load and play
 * sounds without holding it. Cues are looked up in the library, turned into timed elements and
 * handed to the narration queue; effects, the loop and the ambience go straight to the platform's
 * audio. Sounds have to be loaded before they are played, since a file that isn't in the library
 * gives no sound; the ambience is the exception, as it is streamed from its address.
 */
#include "controller/AudioController.hpp"

#include <algorithm>

#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"

namespace om {
namespace {

constexpr double LIST_TAIL = 0.25;  // silence after a list of several
constexpr double FADE = 0.4;
constexpr double AMBIENCE_LEVEL = 0.045;

// Set only while the one AudioController lives. The static calls use it unchecked, so the object
// has to be made before the first of them.
AudioController* service = nullptr;

void stopChannel(Ref<Channel>& channel) {
  if (channel) channel->stop();
  channel = nullptr;
}

}  // namespace

AudioController::AudioController() { service = this; }
AudioController::~AudioController() { service = nullptr; }

void AudioController::loadSounds(const std::vector<SoundCue>& sounds, const OwnedCallback<>& then) {
  service->_library.load(sounds, false, then);
}

void AudioController::loadInBackground(const std::vector<SoundCue>& sounds, const OwnedCallback<>& then) {
  service->_library.load(sounds, true, then);
}

void AudioController::awaitSounds(const OwnedCallback<>& then) { service->_library.await(then); }

// A cue without a file counts as present, and an empty list gives true.
bool AudioController::canPlay(const std::vector<SoundCue>& sounds) {
  return std::all_of(sounds.begin(), sounds.end(),
                     [](const SoundCue& cue) { return cue.file.empty() || service->_library.find(cue.file); });
}

double AudioController::play(const std::vector<SoundCue>& sounds, const PlayOptions& options) {
  if (options.startFrom > 0) diagnostic("POSSIBLE ERROR: play.startFrom =>" + numberText(options.startFrom));
  // Registered before the stop below, which keeps those who wait: `done` then runs at the end of
  // the new list.
  if (options.done.run) service->_queue.whenDone(options.done);
  if (options.interruptable) stop();

  std::vector<NarrationQueue::Element> elements;
  for (const auto& cue : sounds) {
    if (cue.pause != 0) {
      elements.push_back({.seconds = cue.pause});
      continue;
    }
    const auto sound = service->_library.find(cue.file);
    if (!sound) diagnostic("something is wrong. No sound for:" + cue.file);
    // A missing sound stays in the list with length 0, so the cues after it still get their turn.
    elements.push_back({cue, sound, sound ? sound->seconds() : 0});
    elements.back().cue.duration = elements.back().seconds;
  }
  // Pauses count as elements too. Cues of 1.2 and 0.8 seconds give 1.2 + 0.8 + 0.25 = 2.25
  // seconds; a lone cue gets no tail.
  if (elements.size() > 1) elements.push_back({.seconds = LIST_TAIL});
  return service->_queue.add(std::move(elements), options.startFrom);
}

void AudioController::stop() { service->_queue.stop(); }
void AudioController::stopCurrentSound() { service->_queue.silence(); }

// Only what sounds now ends with the fade: the next screen may begin to speak meanwhile.
void AudioController::stopAll() {
  // With no narration so far there is nothing to fade, and everything ends at once.
  if (!service->_queue.everPlayed()) return stopAllSounds();
  const auto sounding = Platform::current().audio().playing();
  service->_queue.fadeOut(FADE);
  service->after(FADE, [sounding] {
    for (const auto& channel : sounding) channel->stop();
  });
}

void AudioController::stopAllSounds() {
  stop();
  stopLoop();
  stopAmbienceLoop();
  Platform::current().audio().stopAll();
}

void AudioController::playSoundFx(const std::string& file) {
  const auto sound = service->_library.find(file);
  if (sound) Platform::current().audio().play(sound, AppModel::sfxLevel);
}

void AudioController::loopSound(const std::string& file, int times) {
  // Comes before the lookup, so the old loop ends even when the new file is unknown.
  stopLoop();
  const auto sound = service->_library.find(file);
  if (sound) service->_loop = Platform::current().audio().play(sound, AppModel::volumeLevel, times);
}

void AudioController::stopLoop() { stopChannel(service->_loop); }

void AudioController::streamAmbienceLoop(const std::string& directory, const std::string& file, int times) {
  stopAmbienceLoop();
  const auto url = SoundLibrary::address(directory, file);
  service->_ambience = Platform::current().audio().stream(url, AppModel::volumeLevel * AMBIENCE_LEVEL, times);
}

void AudioController::stopAmbienceLoop() { stopChannel(service->_ambience); }

void AudioController::clearAudCache() { service->_library.forgetAll(); }
void AudioController::clearAudCache(const std::vector<SoundCue>& sounds) { service->_library.forget(sounds); }

double AudioController::getDropHitSoundLength() { return service->_library.effectSeconds("dropHit"); }

}  // namespace om
