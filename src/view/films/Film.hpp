#pragma once

#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"
#include "platform/network/JsonForward.hpp"
#include "platform/pictures/Drawing.hpp"
#include "platform/sound/Audio.hpp"

namespace om {

// Pictures, texts and drawn numbers that move on a timeline, and one sound. How a film is written: docs/films.md. It
// stands on its first frame until it is played, and stops by itself on its last.
class Film : public Sprite {
 public:
  static constexpr double WIDTH = 640;
  static constexpr double HEIGHT = 480;
  static constexpr int FRAMES_PER_SECOND = 30;
  static constexpr int LONGEST = 10 * 60 * FRAMES_PER_SECOND;

  static Ref<Film> read(const std::string& text);  // nothing when this is no film
  Film();

  [[nodiscard]] const std::string& soundFile() const { return _soundFile; }  // beside the film's own; maybe empty
  void setSound(const Ref<Sound>& sound) { _sound = sound; }

  // Frames count from 1; others mean the nearest one.
  [[nodiscard]] int frames() const { return _frames; }
  [[nodiscard]] int frame() const { return static_cast<int>(_at); }
  void show(int frame);  // and stands still there
  void play(int fromFrame);
  void stop() { show(frame()); }

  [[nodiscard]] double width() const override { return WIDTH; }
  [[nodiscard]] double height() const override { return HEIGHT; }

 protected:
  void onRemovedFromStage() override { stop(); }

 private:
  struct Part {
    Ref<Sprite> holder;  // moves; what it holds is cut off while it is drawn bit by bit
    FrameCues cues;
    Track drawn;
  };

  void addPart(const Json& part);
  void turnTo(double frame);

  int _frames = 1;
  double _at = 1;  // between two frames things are on their way from the one to the other
  std::vector<Part> _parts;
  std::string _soundFile;
  Ref<Sound> _sound;
  Ref<Channel> _channel;
  Connection _playing;
};

}  // namespace om
