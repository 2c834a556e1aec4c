#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assessment/engine/AssetFiles.hpp"
#include "assessment/quentaUI/quentaBtn.hpp"
#include "assessment/sound/SpeakerButton.hpp"

namespace om::assessment {

// The short lesson before the first item: what the buttons do, told and tried out. Who resumes a test only sees the
// green one. Each subject has a script of its own: orient.hpp and orientELA.hpp.
class Orientation : public Sprite {
 public:
  // What leads to the next step; several may.
  enum Until : unsigned { SAID = 1, GO = 2, PLAY = 4, SPEAKER = 8, AFTER_GLIDE = 16 };
  enum class Beside : char { Nothing, Play, Speaker, SpeakerUnder };  // the prompt; or under the picture

  // Everything that shows during it.
  struct Step {
    std::string narration = {};
    unsigned until = SAID;
    std::string prompt = {};
    Beside beside = Beside::Nothing;
    std::string picture = {};
    Point at = {};     // the picture
    double nudge = 0;  // the prompt, to the right

    [[nodiscard]] Step with(const std::string& file, unsigned then = SAID) const {
      Step step = *this;
      step.narration = file;
      step.until = then;
      return step;
    }
  };

  Orientation(std::vector<Step> script, const AssetFolders& folders, const std::string& title, bool quick);

  std::function<void(double fraction)> loading;
  std::function<void(const std::set<std::string>& missing)> loaded;
  std::function<void()> ended;

  void startOrient();  // fetches its files
  void begin();        // also without some of them

 private:
  void show(const Step& step);
  void showPrompt(const Step& step);
  void showPicture(const Step& step);
  void placeButtons(const Step& step);
  void narrate(const std::string& file);
  void reached(Until what);

  std::vector<Step> _script;
  std::size_t _step = 0;
  AssetFiles _files;
  Ref<quentaBtn> _go;
  Ref<SpeakerButton> _play;
  Ref<SpeakerButton> _speaker;
  Ref<Sprite> _prompt;
  Ref<Sprite> _picture;
  Connection _wait;
};

}  // namespace om::assessment
