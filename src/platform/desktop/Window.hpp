#pragma once

#include <SDL.h>

#include <functional>
#include <memory>
#include <string>

#include "platform/drawing/Canvas.hpp"
#include "platform/machine/Host.hpp"

namespace om {

// The program's window. With a graphics card, OpenGL ES 2 is ready in it; where the processor would have to do the
// card's work, it is a plain picture, which costs a tenth. It appears with show, once there is something to see.
class Window {
 public:
  struct Size {
    int width;
    int height;
  };
  // Without a size it suits the screen.
  explicit Window(const std::string& title, Size size = {0, 0}, bool card = hasGraphicsCard());
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  [[nodiscard]] static bool hasGraphicsCard();
  [[nodiscard]] bool open() const { return _context != nullptr || _plain; }
  [[nodiscard]] bool plain() const { return _plain; }
  [[nodiscard]] Size size() const;    // in the unit of the pointer's place
  [[nodiscard]] Size pixels() const;  // more on a fine screen
  // Nobody sees a hidden window, and it must not be drawn.
  [[nodiscard]] bool hidden() const;

  void show();
  void hide();
  void raise();    // above the others
  void present();  // what was drawn with OpenGL
  // Of a plain one: the picture that it shows, another one after each change of size, and a part of it that was drawn.
  // Nothing while the system can't give it.
  [[nodiscard]] Ref<Image> picture();
  void present(const Rect& part);
  void setCursor(bool hand, bool hidden);

  [[nodiscard]] DisplayState displayState() const { return _state; }
  void setDisplayState(DisplayState state);
  std::function<void()> onFullScreenLeft;  // not through setDisplayState
  void leaveFullScreen();
  void sizeChanged();  // which the system may have done, back from full screen

 private:
  void openPlain(const std::string& title, Size size);
  void openWithCard(const std::string& title, Size size);

  using Cursor = std::unique_ptr<SDL_Cursor, decltype(&SDL_FreeCursor)>;

  SDL_Window* _window = nullptr;
  SDL_GLContext _context = nullptr;
  bool _plain = false;
  Ref<Image> _picture;
  const void* _pixels = nullptr;  // of it; they are the system's
  DisplayState _state = DisplayState::Normal;
  bool _shown = false;
  bool _hand = false;
  Cursor _arrowCursor{nullptr, &SDL_FreeCursor};
  Cursor _handCursor{nullptr, &SDL_FreeCursor};
};

}  // namespace om
