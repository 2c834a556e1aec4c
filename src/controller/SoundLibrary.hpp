#pragma once

#include <map>
#include <string>
#include <vector>

#include "model/SoundCue.hpp"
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

  // Fetches what is neither here nor under way. The end of every batch is told on the bus, inside the call when nothing
  // is missing.
  void load(const std::vector<SoundCue>& sounds);
  void forget(const std::vector<SoundCue>& sounds);
  void forgetAll();  // but the effects

  // Where the server has a sound.
  [[nodiscard]] static std::string address(const std::string& directory, const std::string& file);

 private:
  static constexpr double FAIL_SAFE = 30;

  struct Fetched {
    std::string id;  // for the loader
    std::string file;
    int generation;
  };

  void readEffects();
  [[nodiscard]] bool fetching(const std::string& file) const;
  void fetch(const SoundCue& cue);
  void fileFailed();
  void batchEnded();
  void giveUpWaiting();
  void announceEnd();

  std::map<std::string, Ref<Sound>> _effects;
  std::map<std::string, Ref<Sound>> _sounds;
  BatchLoader _loader;
  std::vector<Fetched> _fetching;
  int _generation = 0;  // grows when all is forgotten: files asked for before that belong to another language
  Connection _failSafe;
};

}  // namespace om
