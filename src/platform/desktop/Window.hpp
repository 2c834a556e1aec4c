#pragma once

#include <SDL.h>

#include <functional>
#include <memory>
#include <string>

#include "platform/drawing/Canvas.hpp"
#include "platform/machine/Host.hpp"

namespace om {

// The program's window with OpenGL ES 2 ready in it. It appears with show, once there is something to see.
class Window {
 public:
  explicit Window(const std::string& title);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  struct Size {
    int width;
    int height;
  };
  [[nodiscard]] bool open() const { return _context != nullptr; }
  [[nodiscard]] Size size() const;    // in the unit of the pointer's place
  [[nodiscard]] Size pixels() const;  // more on a fine screen
  // Nobody sees a hidden window, and it must not be drawn.
  [[nodiscard]] bool hidden() const;

  void show();
  void hide();
  void raise();    // above the others
  void present();  // what was drawn
  // Shows a part of a picture of the window's size past OpenGL, at a hundredth of its cost where the processor does its
  // work. False where a graphics card does, or the system can't.
  bool present(const Image& picture, const Rect& part);
  void setCursor(bool hand, bool hidden);

  [[nodiscard]] DisplayState displayState() const { return _state; }
  void setDisplayState(DisplayState state);
  std::function<void()> onFullScreenLeft;  // not through setDisplayState
  void leaveFullScreen();
  void sizeChanged();  // which the system may have done, back from full screen

 private:
  using Cursor = std::unique_ptr<SDL_Cursor, decltype(&SDL_FreeCursor)>;

  SDL_Window* _window = nullptr;
  SDL_GLContext _context = nullptr;
  DisplayState _state = DisplayState::Normal;
  bool _shown = false;
  bool _hand = false;
  Cursor _arrowCursor{nullptr, &SDL_FreeCursor};
  Cursor _handCursor{nullptr, &SDL_FreeCursor};
};

}  // namespace om
