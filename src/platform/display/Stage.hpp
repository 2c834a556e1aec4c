#pragma once

#include <memory>

#include "platform/display/Sprite.hpp"
#include "platform/input/Input.hpp"

namespace om {

// Draws in three dimensions beneath the stage; the stage is transparent where nothing is drawn.
class Scene {
 public:
  virtual ~Scene() = default;
  // With OpenGL ES 2 ready, before the first drawing. False when the scene can't run here: it is then left out.
  virtual bool start() = 0;
  virtual void draw(int width, int height) = 0;  // in pixels of the window
  // Whether the picture has changed since the last drawing.
  [[nodiscard]] virtual bool changed() const = 0;
};

// The root of the display tree: 1024 x 768 units, scaled as a whole to the window. A wider window shows what lies
// beside them too: backgrounds and veils fill WIDE, and what waits for its entry there is invisible.
class Stage : public Sprite {
 public:
  static constexpr double WIDTH = 1024;
  static constexpr double HEIGHT = 768;
  static constexpr Rect WIDE{-476, 0, 1976, HEIGHT};
  static constexpr Colour GROUND = 0xEAF4FC;  // seen where neither the stage nor the scene beneath it draws

  Stage();
  ~Stage() override;

  // --- For the program. ---

  [[nodiscard]] Point pointer() const;
  // Hides the system's pointer and shows this instead, its own (0, 0) on the spot, until the owner gives nullptr or is
  // no longer on the stage. The last to ask has its way: nullptr from another changes nothing.
  void setPointerPicture(Sprite& owner, const Ref<Sprite>& picture);

  [[nodiscard]] Ref<Text> focus() const;
  void setFocus(const Ref<Text>& field);  // nullptr: nowhere

  void setScene(const Ref<Scene>& scene);  // nullptr: none
  [[nodiscard]] Ref<Scene> scene() const;

  // A picture of the object, `part` of its own space, `scale` pixels to a unit.
  [[nodiscard]] static Ref<Image> capture(Sprite& object, const Rect& part, double scale = 1, bool transparent = true);

  // --- For whoever runs the program: the window, the page or a script. Points are on the stage. ---

  void pointerMoved(Point at, bool touch = false);
  void pointerPressed(Point at, bool touch = false);
  void pointerReleased(Point at, bool touch = false);
  void pointerLeft();  // a lifted finger, a pointer outside the window
  void wheelTurned(double lines);
  void swiped(Point direction);
  void keyChanged(const KeyEvent& event);
  void textTyped(const std::string& text);
  // At the end of each turn: over, out and the focus follow what has moved, come or gone since.
  void settle();
  // The program is over: lets go of all objects without telling them, since what they would turn to may be gone.
  void end();
  [[nodiscard]] bool wantsHandCursor() const;
  [[nodiscard]] bool holdsButton() const;  // between its press and its release
  [[nodiscard]] bool pointerHidden() const;

  // Draws into a picture of the window's size what has changed there since the last call. Returns the places
  // that were drawn anew, in pixels; none when nothing changed.
  std::vector<Rect> draw(Image& window);
  // Whether it wants to be drawn again, even though nothing moves any more.
  [[nodiscard]] bool restless() const;

 private:
  friend class Owner;
  friend class Sprite;
  void placePointer(Point at, bool touch);
  void showPointerPicture();
  void removePointerPicture();
  void checkPointerOwner();

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace om
