#pragma once

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/input/WindowInput.hpp"

namespace om {

class WebHost;

// The program's place in the page: the scene, and above it the stage.
class WebWindow {
 public:
  explicit WebWindow(std::unique_ptr<WebHost> host);

  void draw();
  void frame(double seconds);
  // Runs what an event of the page asks for.
  void hear(const std::function<void()>& event);
  [[nodiscard]] Stage& stage() const { return *_stage; }

  void pointer(int kind, int finger, Point at, double seconds);  // finger -1: the mouse
  void text(int deleted, const std::string& added);
  void fullScreenLeft();
  void closing();

 private:
  void show(const Rect& changed);
  void drawScene(bool resized);
  bool openScene();
  void follow();  // what the program wants of pointer and keyboard

  WebHost* _host;
  Platform _platform;
  Stage* _stage;
  WindowInput _input;
  Ref<Image> _picture;
  std::vector<std::uint32_t> _shown;  // the part of it that is handed to the page
  Ref<Scene> _offered;
  Ref<Scene> _scene;              // once it has started
  int _context = 0;               // of the scene
  std::pair<bool, bool> _cursor;  // a hand, hidden
};

}  // namespace om
