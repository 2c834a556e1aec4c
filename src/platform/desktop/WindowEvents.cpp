/*
 * Waits for SDL's events and passes them on: mouse and fingers to the input, wheel, text and keys
 * to the stage, changes of size to the window as well. handle(seconds) waits for the first event,
 * calls waited, and then works through the queue until it is empty. Closing and exposure are only
 * noted, for the caller to ask about afterwards. wake() ends the wait with an event that has no
 * other effect.
 */
#include "platform/desktop/WindowEvents.hpp"

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

#include "platform/Platform.hpp"

namespace om {

namespace {

struct KeyCode {
  SDL_Keycode key;
  int code;
};

constexpr int KEYPAD_ZERO = 96;
constexpr int FUNCTION_ONE = 112;

constexpr std::array<KeyCode, 20> KEYS = {
    {{SDLK_BACKSPACE, 8}, {SDLK_TAB, 9},     {SDLK_RETURN, 13},   {SDLK_KP_ENTER, 13}, {SDLK_LSHIFT, 16},
     {SDLK_RSHIFT, 16},   {SDLK_LCTRL, 17},  {SDLK_RCTRL, 17},    {SDLK_LALT, 18},     {SDLK_ESCAPE, 27},
     {SDLK_SPACE, 32},    {SDLK_PAGEUP, 33}, {SDLK_PAGEDOWN, 34}, {SDLK_END, 35},      {SDLK_HOME, 36},
     {SDLK_LEFT, 37},     {SDLK_UP, 38},     {SDLK_RIGHT, 39},    {SDLK_DOWN, 40},     {SDLK_DELETE, 46}}};

// What the keys of the number pad mean while they are no digits; from 0 on.
constexpr std::array<int, 10> KEYPAD_MOVES = {45, 35, 40, 34, 37, 12, 39, 36, 38, 33};

// Turns SDL's key into the code that the stage gets, or 0 for a key that is not known here.
// Letters give their capital's code whatever shift does: 'a' gives 65.
int codeOf(const SDL_Keysym& key) {
  const bool digits = (key.mod & KMOD_NUM) != 0;
  if (key.sym >= 'a' && key.sym <= 'z') return key.sym - 'a' + 'A';
  // The row of digits is the same keys everywhere, whatever else they type.
  if (key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_0) {
    // SDL numbers these keys from 1 to 9 with 0 last: key 1 gives (0 + 1) % 10 = 1, key 0 gives (9
    // + 1) % 10 = 0.
    return '0' + (key.scancode - SDL_SCANCODE_1 + 1) % 10;
  }
  if (key.sym >= SDLK_F1 && key.sym <= SDLK_F12) return FUNCTION_ONE + (key.sym - SDLK_F1);
  if (key.sym == SDLK_KP_PERIOD) return digits ? 110 : 46;
  if (key.sym == SDLK_KP_0 || (key.sym >= SDLK_KP_1 && key.sym <= SDLK_KP_9)) {
    // In SDL the pad's 0 comes after its 9, so it needs a case of its own.
    const int digit = key.sym == SDLK_KP_0 ? 0 : key.sym - SDLK_KP_1 + 1;
    // With num lock, 7 gives 96 + 7 = 103; without it 36, the same as the Home key.
    return digits ? KEYPAD_ZERO + digit : KEYPAD_MOVES.at(digit);
  }
  for (const auto& [known, code] : KEYS) {
    if (known == key.sym) return code;
  }
  return 0;
}

Point placeOf(const SDL_MouseButtonEvent& event) { return {event.x + 0.0, event.y + 0.0}; }

}  // namespace

void WindowEvents::handle(double seconds) {
  const Window::Size size = _window->size();
  // The events below are placed by this size, so it is set before they are handled.
  _input.setSize(size.width, size.height);
  SDL_Event event;
  // Whole milliseconds; the rest is slept, so that frames keep their pace.
  const int milliseconds = seconds < 0 ? -1 : static_cast<int>(std::min(seconds, 3600.0) * 1000);
  // At -1 SDL waits without end. The limit of an hour keeps the milliseconds within an int.
  bool some = SDL_WaitEventTimeout(&event, milliseconds) != 0;
  // Of 0.0165 seconds, 16 milliseconds are waited above and the remaining 0.5 slept here. A
  // negative time ends up negative here too, and sleep_for returns at once.
  if (!some) std::this_thread::sleep_for(std::chrono::duration<double>(seconds - milliseconds / 1000.0));
  if (waited) waited();
  // The first event is already in hand; the others are fetched without waiting.
  for (; some; some = SDL_PollEvent(&event) != 0) {
    Platform::current().guard([&] { handle(event); });
  }
}

void WindowEvents::wake() {
  SDL_Event event{};
  // handle() has no case for this type; its arrival is all that matters. SDL lets any thread push
  // events.
  event.type = SDL_USEREVENT;
  SDL_PushEvent(&event);
}

void WindowEvents::handle(const SDL_Event& event) {
  // SDL stamps its events in milliseconds.
  const double seconds = event.common.timestamp / 1000.0;
  switch (event.type) {
    case SDL_QUIT:
      _closed = true;
      break;
    case SDL_WINDOWEVENT:
      handleWindow(event.window);
      break;
    case SDL_MOUSEMOTION:
      _input.mouseMoved({event.motion.x + 0.0, event.motion.y + 0.0});
      break;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) _input.mousePressed(placeOf(event.button));
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) _input.mouseReleased(placeOf(event.button));
      break;
    case SDL_MOUSEWHEEL:
      _stage->wheelTurned(event.wheel.preciseY);
      break;
    case SDL_FINGERDOWN:
      _input.fingerPressed(event.tfinger.fingerId, place(event.tfinger), seconds);
      break;
    case SDL_FINGERMOTION:
      _input.fingerMoved(event.tfinger.fingerId, place(event.tfinger));
      break;
    case SDL_FINGERUP:
      _input.fingerReleased(event.tfinger.fingerId, place(event.tfinger), seconds);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      handleKey(event.key);
      break;
    case SDL_TEXTINPUT:
      _stage->textTyped(event.text.text);
      break;
    default:
      break;
  }
}

void WindowEvents::handleWindow(const SDL_WindowEvent& event) {
  if (event.event == SDL_WINDOWEVENT_LEAVE) _input.mouseLeft();
  if (event.event == SDL_WINDOWEVENT_EXPOSED) _exposed = true;
  // SDL sends this for every change of size, whether the user, the system or the program made it;
  // data1 and data2 are the new width and height.
  if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
    _exposed = true;
    _input.setSize(event.data1, event.data2);
    _window->sizeChanged();
  }
}

void WindowEvents::handleKey(const SDL_KeyboardEvent& event) {
  const bool down = event.type == SDL_KEYDOWN;
  // Full screen is left first, and the stage still gets the key, with the display state already
  // normal.
  if (down && event.keysym.sym == SDLK_ESCAPE) _window->leaveFullScreen();
  _stage->keyChanged({.down = down,
                      .code = codeOf(event.keysym),
                      .shift = (event.keysym.mod & KMOD_SHIFT) != 0,
                      .control = (event.keysym.mod & KMOD_CTRL) != 0,
                      .repeat = event.repeat != 0});
}

// A finger's place comes as a part of the window's size.
Point WindowEvents::place(const SDL_TouchFingerEvent& finger) const {
  const Window::Size size = _window->size();
  // In a window 800 wide, 0.25 is at 200.
  return {finger.x * static_cast<double>(size.width), finger.y * static_cast<double>(size.height)};
}

}  // namespace om
