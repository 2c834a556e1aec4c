#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "model/SoundCue.hpp"
#include "platform/OwnedCallback.hpp"
#include "platform/Owner.hpp"
#include "platform/network/BatchLoader.hpp"
#include "platform/sound/Audio.hpp"

namespace om {

// Every sound of the program under its name: the effects that come with it and the files fetched from the server. The
// name alone counts, so a file of the same name in another folder is the same sound.
class SoundLibrary : public Owner {
 public:
  SoundLibrary();

  [[nodiscard]] Ref<Sound> find(const std::string& file) const;  // nothing when it is not here
  [[nodiscard]] double effectSeconds(const std::string& file) const;

  // Fetches what is neither here nor under way, and calls `then` once each of these sounds is here or won't come:
  // inside the call when nothing is missing. Unless it is in the background, the pupil waits, and the bus is told when
  // no such batch is left.
  void load(const std::vector<SoundCue>& sounds, bool background, OwnedCallback<> then);
  // What was fetched in the background is waited for from now on, too, but not for long; then, or at once when all is
  // here, `then` runs.
  void await(OwnedCallback<> then);
  void forget(const std::vector<SoundCue>& sounds);
  void forgetAll();  // but the effects

  // Where the server has a sound.
  [[nodiscard]] static std::string address(const std::string& directory, const std::string& file);

 private:
  static constexpr double FAIL_SAFE = 30;
  static constexpr double PATIENCE = 15;  // of who has asked for a check or help

  struct Batch {
    std::set<std::string> missing;  // ids of the loader
    bool background;
    OwnedCallback<> then;
  };

  void readEffects();  // silent ones for those that are not here yet
  void awaitEffects();
  [[nodiscard]] std::string idOf(const std::string& file) const;
  void onFile(const std::string& id);
  void onFailure(const std::string& id);
  void endAtLast(const std::shared_ptr<Batch>& batch, double seconds);
  void settle(const std::string& id);  // nobody waits for it any more
  void endBatches();                   // those that miss nothing
  [[nodiscard]] bool pupilWaits() const;

  std::map<std::string, Ref<Sound>> _effects;
  std::map<std::string, Ref<Sound>> _sounds;
  BatchLoader _loader;
  std::vector<std::shared_ptr<Batch>> _batches;
  std::vector<OwnedCallback<>> _awaiting;  // the end of all batches
  int _generation = 0;  // grows when all is forgotten: files asked for before that belong to another language
};

}  // namespace om
