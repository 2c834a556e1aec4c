#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/display/Ref.hpp"
#include "platform/machine/Host.hpp"
#include "platform/machine/Resources.hpp"
#include "platform/network/Http.hpp"
#include "platform/sound/Audio.hpp"
#include "platform/time/Clock.hpp"

namespace om {

class Fonts;
class PictureLibrary;
class Stage;

struct UncaughtError {
  std::string type;  // of an exception object; empty for anything else thrown
  std::string message;
};

// Everything between the program and the machine, made first and destroyed last by whoever runs the program. There is
// one at a time; a test makes a fresh one. The program reaches most of it through Owner and Sprite.
class Platform {
 public:
  struct Parts {
    std::unique_ptr<Host> host;
    std::unique_ptr<Http> http;
    std::unique_ptr<SoundOutput> sound;
    std::string resources;  // the folder of the files that come with the program
  };
  explicit Platform(Parts parts);
  ~Platform();
  Platform(const Platform&) = delete;
  Platform& operator=(const Platform&) = delete;

  static Platform& current();

  [[nodiscard]] Clock& clock() { return _clock; }
  [[nodiscard]] Stage& stage() { return *_stage; }
  [[nodiscard]] Audio& audio() { return _audio; }
  [[nodiscard]] Http& http() { return *_http; }
  [[nodiscard]] Host& host() { return *_host; }
  [[nodiscard]] const Resources& resources() const { return _resources; }
  [[nodiscard]] Fonts& fonts() { return *_fonts; }
  [[nodiscard]] PictureLibrary& pictures() { return *_pictures; }

  // One turn of the program: replies, the clock, what lies under the pointer now; then the objects let go during the
  // turn are destroyed.
  void turn(double seconds);

  // Every callback runs through this: what it throws goes to onUncaught, and the program goes on.
  void guard(const std::function<void()>& run);
  std::function<void(const UncaughtError&)> onUncaught;

  // Keeps an object alive until the present turn is over, so that it can be let go inside its own callback. Sprites
  // taken off the stage are kept so by themselves; controllers are handed over with retire(std::move(_controller)).
  void keepForThisTurn(std::shared_ptr<const void> object);

 private:
  Platform* _before;
  std::unique_ptr<Host> _host;
  std::unique_ptr<Http> _http;
  Resources _resources;
  std::vector<std::shared_ptr<const void>> _kept;
  Clock _clock;
  std::unique_ptr<Fonts> _fonts;
  std::unique_ptr<PictureLibrary> _pictures;
  Audio _audio;
  Ref<Stage> _stage;
};

template <class T>
void retire(std::unique_ptr<T> object) {
  Platform::current().keepForThisTurn(std::shared_ptr<T>(std::move(object)));
}

// A line on the diagnostic output.
void diagnostic(const std::string& line);

}  // namespace om
