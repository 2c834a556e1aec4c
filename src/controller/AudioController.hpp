#pragma once

#include <string>
#include <vector>

#include "controller/NarrationQueue.hpp"
#include "controller/SoundLibrary.hpp"
#include "model/SoundCue.hpp"

namespace om {

struct PlayOptions {
  OwnedCallback<> done = {};   // {life(), [this] { ... }}, when the queue has come to its end
  bool interruptable = false;  // stops what is being spoken
  double startFrom = 0;        // taken off the returned time; the sounds begin at their beginning all the same
};

// The one sound service, made once at start: a queue for narration, effects beside it, a loop and a streamed ambience.
// Its operations can be called from anywhere.
class AudioController : public Owner {
 public:
  AudioController();
  ~AudioController() override;

  // Fetches what is missing while the pupil waits: the screens take no pointer until it has come. `then` runs when just
  // these sounds are here or won't come, at once when none is missing: loadSounds(cues, {life(), [this] { start(); }}).
  // TaskEvent::SOUNDS_LOAD is raised when nobody waits for any more.
  static void loadSounds(const std::vector<SoundCue>& sounds, const OwnedCallback<>& then = {});
  // The same while the pupil goes on: no preloader, no lock, no event.
  static void loadInBackground(const std::vector<SoundCue>& sounds, const OwnedCallback<>& then = {});
  // The pupil waits for all that is still under way, also in the background; `then` runs at once when nothing is.
  static void awaitSounds(const OwnedCallback<>& then);
  [[nodiscard]] static bool canPlay(const std::vector<SoundCue>& sounds);  // all of them are here
  // Speaks the cues after those that wait. The answer, in seconds, is the time until the queue ends when none waited,
  // and more than that otherwise.
  static double play(const std::vector<SoundCue>& sounds, const PlayOptions& options = {});

  static void stop();              // the narration; who waits for its end is told at the end of the next one
  static void stopCurrentSound();  // the narration, but its end comes when the present sound would have ended
  static void stopAll();           // everything that sounds now, after a short fade
  static void stopAllSounds();     // everything at once

  static void playSoundFx(const std::string& file);
  static void loopSound(const std::string& file, int times = 1);
  static void stopLoop();
  static void streamAmbienceLoop(const std::string& directory, const std::string& file, int times = 1);
  static void stopAmbienceLoop();

  static void clearAudCache();  // all but the effects
  static void clearAudCache(const std::vector<SoundCue>& sounds);
  [[nodiscard]] static double getDropHitSoundLength();

 private:
  SoundLibrary _library;
  NarrationQueue _queue;
  Ref<Channel> _loop;
  Ref<Channel> _ambience;
};

}  // namespace om
