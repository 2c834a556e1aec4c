#pragma once

#include <fstream>
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/drawing/Canvas.hpp"
#include "playing/Script.hpp"
#include "server/ServedHttp.hpp"

namespace om {

// Plays a script: the whole program without a window, on stepped time, against the practice server inside it. What a
// script can say stands in CONTRIBUTING.md.
class Player {
 public:
  // begin puts the program on the stage, as it does in a window.
  explicit Player(std::function<void()> begin, std::ostream& output);
  ~Player();

  // False when an expectation was not met or a line makes no sense; the output says which.
  bool play(const Script& script);

  // Lets so many seconds pass, at most a frame; to be wrapped by who wants to watch.
  std::function<void(double seconds)> turn;
  std::string contentFolder = PRACTICE_CONTENT;  // what the server offers from the next start on
  // Told what a user's hands do and when, a line each: "7.25 press 512 548"; and every "start".
  std::function<void(const std::string& line)> hands;
  [[nodiscard]] Platform& platform() { return *_platform; }

 private:
  using Words = std::vector<std::string>;

  void step(const Words& words);
  void start(const Words& words);
  void wait(double seconds);
  void tell(const std::string& what) const;
  void moveTo(Point place);
  void press(Point place);
  void release(Point place);
  void point(const Words& words);
  void drag(const Words& words);
  void swipe(const std::string& direction);
  void key(const std::string& name);
  void signIn(const std::string& name, const std::string& password);
  void await(const Words& words);
  void spoilServer(const Words& words);
  void savePicture(const Words& words);
  void printCalls();
  [[nodiscard]] bool holds(const Words& words) const;
  [[nodiscard]] bool wasCalled(const Words& words) const;
  [[nodiscard]] Point place(const Words& words, std::size_t& at) const;

  std::function<void()> _begin;
  std::ostream& _output;
  std::ofstream _steps;           // where the variable PLAYED_STEPS names a file: what was done, again a script
  double _time = 0;               // since the start
  ServedHttp* _server = nullptr;  // the platform's
  std::unique_ptr<Platform> _platform;
  Ref<Image> _window;
};

}  // namespace om
