#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assessment/EngineHost.hpp"
#include "assessment/engine/AssetFiles.hpp"
#include "platform/sound/Audio.hpp"

namespace om::assessment {

class SpeakerButton;

// All that is heard during one question: narrations with a speaker button, which are fetched when they are first
// wanted, and files without one. There is one at a time; what begins ends the one before.
class OnDemandAudio : public Owner {
 public:
  explicit OnDemandAudio(AssetFiles& files) : _files(files) {}

  std::function<void(const std::string& label)> ended;      // of narrations that autoPlay has begun
  std::function<void(const std::string& file)> cannotPlay;  // one that has a button

  void add(Narrated narrated);
  void activate();  // makes the buttons of all that were added
  void show();      // those that wait, too
  void updateLocations();

  // The first one with this label. Without one it ends at once.
  void autoPlay(const std::string& label);
  void say(const std::string& file, std::function<void()> then);
  // Silence. Returns what would have followed what was heard, for who wants to go on there; it may be empty.
  std::function<void()> stop();

 private:
  struct Entry {
    Narrated narrated;
    Ref<SpeakerButton> button;
  };
  static void place(const Entry& entry);
  void press(const Entry& entry);
  void begin(const std::string& file, const Ref<SpeakerButton>& button);
  void play(const std::string& file);
  void end();
  void restoreButton();

  AssetFiles& _files;
  std::vector<Entry> _entries;
  Ref<SpeakerButton> _button;   // of what is heard or fetched
  std::string _awaited;         // the file that is fetched
  std::function<void()> _then;  // when the question's own narration is over
  Connection _end;
};

}  // namespace om::assessment
