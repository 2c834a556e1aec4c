#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/display/Sprite.hpp"
#include "platform/input/Input.hpp"

namespace om {

// Knows where the pointer is, finds what lies under it, and tells that and its containers what the pointer does.
class PointerRouter {
 public:
  static constexpr double DOUBLE_CLICK_TIME = 0.5;

  explicit PointerRouter(Stage& stage) : _stage(&stage) {}

  [[nodiscard]] Point at() const { return _at; }
  [[nodiscard]] bool present() const { return _present; }
  // What lies under the pointer; the stage itself where there is nothing else.
  [[nodiscard]] Ref<Sprite> target() const;
  [[nodiscard]] bool wantsHandCursor() const;
  [[nodiscard]] bool holdsButton() const { return !_face.expired(); }

  // Each of these first tells of over and out. A finger appears with its press, without a move before it.
  void place(Point at, bool touch);
  void leave();
  void refresh();  // when something has changed under the resting pointer
  void forget() { _outdated = true; }

  // Whether a press on its middle would be the object's own: it may lie behind a panel.
  [[nodiscard]] bool reaches(const Sprite& object) const;

  void tell(Pointer kind, Point direction = {});
  void tellStage(Pointer kind, Point direction);
  void press();
  void release();  // and the click, when the press was on the same object

  void startDrag(const Ref<Sprite>& object, bool centred, const std::optional<Rect>& within);
  void stopDrag(const Sprite& object);

 private:
  // An object and its containers, innermost first.
  using Route = std::vector<Ref<Sprite>>;

  [[nodiscard]] static Route routeFrom(Sprite& object);
  [[nodiscard]] Ref<Sprite> find() const;
  // The topmost object that takes the pointer; nullptr when it goes through.
  [[nodiscard]] static Sprite* hit(Sprite& object, Point inParent);
  // Whether anything that is shown in the object lies there.
  [[nodiscard]] static bool covers(const Sprite& object, Point inParent);
  [[nodiscard]] static std::optional<Point> inside(const Sprite& object, Point inParent);
  [[nodiscard]] static bool coversItself(const Sprite& object, Point own);
  [[nodiscard]] PointerEvent event(Pointer kind) const;
  static void tell(const Route& route, PointerEvent event);
  static void tellOne(Sprite& listener, PointerEvent& event);
  void hover(const Route& now);
  void pushDown(const Ref<Sprite>& face);  // nullptr only lets the one before come up
  void click(const Ref<Sprite>& object);
  void drag();

  Stage* _stage;
  Point _at;
  bool _present = false;
  bool _touch = false;

  std::vector<std::weak_ptr<Sprite>> _hovered;  // the route last told of over
  unsigned _seen = 0;                           // the stage's revision then
  bool _outdated = false;

  std::weak_ptr<Sprite> _pressed;
  std::weak_ptr<Sprite> _face;  // of the pressed button
  std::weak_ptr<Sprite> _clicked;
  double _clickedAt = 0;

  std::weak_ptr<Sprite> _dragged;
  Point _dragOffset;  // from the pointer, in the parent's space
  std::optional<Rect> _dragWithin;
};

}  // namespace om
