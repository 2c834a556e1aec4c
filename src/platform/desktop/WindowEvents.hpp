#pragma once

#include <SDL.h>

#include <functional>

#include "platform/desktop/Window.hpp"
#include "platform/input/WindowInput.hpp"

namespace om {

// Hands what the window hears to the stage.
class WindowEvents {
 public:
  WindowEvents(Window& window, Stage& stage) : _window(&window), _stage(&stage), _input(stage) {}

  // All that has come, after waiting for the first for at most so long; a negative time means without end.
  void handle(double seconds);
  // Called between the two, so that the time spent waiting is over when something begins with a press or a key.
  std::function<void()> waited;
  // Ends the waiting; may be called on any thread.
  static void wake();

  [[nodiscard]] bool closed() const { return _closed; }
  // Whether the window has lost its picture since the last question.
  [[nodiscard]] bool exposed() { return std::exchange(_exposed, false); }

 private:
  void handle(const SDL_Event& event);
  void handleWindow(const SDL_WindowEvent& event);
  void handleKey(const SDL_KeyboardEvent& event);
  [[nodiscard]] Point place(const SDL_TouchFingerEvent& finger) const;

  Window* _window;
  Stage* _stage;
  WindowInput _input;
  bool _closed = false;
  bool _exposed = true;
};

}  // namespace om
