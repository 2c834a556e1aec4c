/*
 * Finds the object under the pointer by walking down the display tree, then tells it and its
 * containers what happened. Placing the pointer moves a dragged object first, then refreshes the
 * hovered route. Presses and releases go to the target of that route as it was last noted, so a
 * place or refresh has to come before them. Objects are remembered by weak pointers, so one that
 * is gone is passed over.
 */
#include "platform/input/PointerRouter.hpp"

#include <algorithm>

#include "platform/Platform.hpp"
#include "platform/display/SpriteExtras.hpp"
#include "platform/display/Stage.hpp"

namespace om {

namespace {

template <class Objects>
bool has(const Objects& route, const Ref<Sprite>& object) {
  return std::find(route.begin(), route.end(), object) != route.end();
}

}  // namespace

// --- What lies under the pointer. ---

// The point in the object's own space; nothing when no part of the object can be there.
std::optional<Point> PointerRouter::inside(const Sprite& object, Point inParent) {
  if (!object._visible || object._scaleX == 0 || object._scaleY == 0) return std::nullopt;
  if (object._extras && object._extras->look.window && !object._extras->look.window->contains(inParent))
    return std::nullopt;
  // At x 100 with a scale of 2, a parent x of 130 becomes 15. A turned object needs the full
  // inverse.
  const Point own = object._rotation == 0
                        ? Point{(inParent.x - object._x) / object._scaleX, (inParent.y - object._y) / object._scaleY}
                        : object.matrix().inverse().map(inParent);
  // The bounds have to enclose the children too, since a miss here ends the search before they are
  // tried.
  return object.ownBounds().contains(own) ? std::optional(own) : std::nullopt;
}

bool PointerRouter::coversItself(const Sprite& object, Point own) {
  return (object._graphics && object._graphics->contains(own)) || object.contentContains(own);
}

bool PointerRouter::covers(const Sprite& object, Point inParent) {
  const auto own = inside(object, inParent);
  return own && (coversItself(object, *own) || std::any_of(object._children.rbegin(), object._children.rend(),
                                                           [&](const auto& child) { return covers(*child, *own); }));
}

Sprite* PointerRouter::hit(Sprite& object, Point inParent) {
  // An object whose children are shut off answers for them: a point on one of them hits the object
  // itself, or passes through when that takes no pointer.
  if (!object._childrenTakePointer) return object._takesPointer && covers(object, inParent) ? &object : nullptr;
  const auto own = inside(object, inParent);
  if (!own) return nullptr;
  for (auto child = object._children.rbegin(); child != object._children.rend(); ++child) {
    if (Sprite* const found = hit(**child, *own)) return found;
  }
  return object._takesPointer && coversItself(object, *own) ? &object : nullptr;
}

Ref<Sprite> PointerRouter::find() const {
  if (!_present) return nullptr;
  Sprite* const found = Rect{0, 0, Stage::WIDTH, Stage::HEIGHT}.contains(_at) ? hit(*_stage, _at) : nullptr;
  return found ? found->ref() : _stage->ref();
}

bool PointerRouter::reaches(const Sprite& object) const {
  return hit(*_stage, object.boundsOnStage().centre()) == &object;
}

Ref<Sprite> PointerRouter::target() const { return _hovered.empty() ? nullptr : _hovered.front().lock(); }

bool PointerRouter::wantsHandCursor() const {
  return std::any_of(_hovered.begin(), _hovered.end(), [](const auto& kept) {
    const auto object = kept.lock();
    return object && object->_handCursor;
  });
}

// --- Telling. ---

PointerRouter::Route PointerRouter::routeFrom(Sprite& object) {
  Route route;
  for (Sprite* next = &object; next; next = next->_parent) route.push_back(next->ref());
  return route;
}

PointerEvent PointerRouter::event(Pointer kind) const {
  PointerEvent event;
  event.kind = kind;
  event.stage = _at;
  event.touch = _touch;
  return event;
}

void PointerRouter::tellOne(Sprite& listener, PointerEvent& event) {
  if (!listener._extras) return;
  const auto found = listener._extras->listeners.find(event.kind);
  if (found == listener._extras->listeners.end()) return;
  event.listener = &listener;
  found->second.tell(event);
}

// The event is a copy, so a stop holds for this round only; the route keeps its objects alive
// while listeners change the tree.
void PointerRouter::tell(const Route& route, PointerEvent event) {
  if (route.empty()) return;
  event.target = route.front().get();
  for (const auto& object : route) {
    tellOne(*object, event);
    if (event.stopped) return;
  }
}

void PointerRouter::tell(Pointer kind, Point direction) {
  const auto object = target();
  if (!object) return;
  PointerEvent told = event(kind);
  told.direction = direction;
  tell(routeFrom(*object), told);
}

void PointerRouter::tellStage(Pointer kind, Point direction) {
  PointerEvent told = event(kind);
  told.direction = direction;
  tell({_stage->ref()}, told);
}

// Going from A to B in the same container C tells Out to A and C, RollOut to A, RollOver to B,
// then Over to B and C. C is on both routes, so it hears no roll.
void PointerRouter::hover(const Route& now) {
  // What has left the stage hears nothing more of the pointer.
  Route before;
  for (const auto& kept : _hovered) {
    if (auto object = kept.lock(); object && object->_onStage) before.push_back(std::move(object));
  }
  // Has to be compared before the assignment below, for target() reads the old route.
  const bool sameTarget = !now.empty() && target() == now.front();
  _hovered.assign(now.begin(), now.end());

  if (!sameTarget) tell(before, event(Pointer::Out));
  for (const auto& object : before) {
    if (!has(now, object)) tell({object}, event(Pointer::RollOut));
  }
  for (auto object = now.rbegin(); object != now.rend(); ++object) {
    if (!has(before, *object) && (*object)->_onStage) tell({*object}, event(Pointer::RollOver));
  }
  if (!sameTarget && !now.empty() && now.front()->_onStage) tell(now, event(Pointer::Over));
}

void PointerRouter::refresh() {
  if (!_outdated && _seen == _stage->_revision) return;
  // Noted before anything is told, so when a listener raises the revision, the next refresh looks
  // again.
  _outdated = false;
  _seen = _stage->_revision;
  const auto found = find();
  hover(found ? routeFrom(*found) : Route{});
}

void PointerRouter::place(Point at, bool touch) {
  _at = at;
  _touch = touch;
  _present = true;
  _outdated = true;
  // Comes before the refresh, so that the search finds the dragged object in its new place.
  drag();
  refresh();
}

void PointerRouter::leave() {
  _present = false;
  _outdated = true;
  refresh();
}

void PointerRouter::press() {
  const auto object = target();
  _pressed = object;
  if (object && object->_handCursor) pushDown(object->find("face"));
  tell(Pointer::Press);
}

// The face of a button covers its foot while it is held.
void PointerRouter::pushDown(const Ref<Sprite>& face) {
  constexpr double FOOT = 4;
  // The old face comes up first; if the same one is pressed again without a release, it moves by
  // -4 and 4 and stays put.
  if (const auto before = std::exchange(_face, face).lock()) before->setY(before->y() - FOOT);
  if (face) face->setY(face->y() + FOOT);
}

void PointerRouter::release() {
  const auto object = target();
  const auto pressed = std::exchange(_pressed, {}).lock();
  pushDown(nullptr);
  tell(Pointer::Release);
  if (object && object == pressed && object->_onStage) click(object);
}

void PointerRouter::click(const Ref<Sprite>& object) {
  const double now = Platform::current().clock().now();
  const bool second = _clicked.lock() == object && now - _clickedAt <= DOUBLE_CLICK_TIME;
  // Forgotten after a double click, so a third click starts a new pair: of clicks at 0, 0.3 and
  // 0.6 seconds, only the one at 0.3 is double.
  _clicked = second ? nullptr : object;
  _clickedAt = now;
  const Route route = routeFrom(*object);
  tell(route, event(Pointer::Click));
  if (second) tell(route, event(Pointer::DoubleClick));
}

// --- Dragging. ---

void PointerRouter::startDrag(const Ref<Sprite>& object, bool centred, const std::optional<Rect>& within) {
  _dragged = object;
  _dragWithin = within;
  const Point pointer = object->_parent ? object->_parent->fromStage(_at) : _at;
  // An object at 50 grabbed at 60 gets -10, so a pointer at 80 puts it at 70. When centred, the
  // offset is taken from the middle instead, and the object jumps to the pointer at once.
  _dragOffset = object->position() - (centred ? object->bounds().centre() : pointer);
  if (centred) drag();
}

void PointerRouter::stopDrag(const Sprite& object) {
  if (_dragged.lock().get() == &object) _dragged.reset();
}

void PointerRouter::drag() {
  const auto object = _dragged.lock();
  if (!object || !object->stage()) {
    _dragged.reset();
    return;
  }
  Point to = object->_parent->fromStage(_at) + _dragOffset;
  if (_dragWithin) {
    // Limits the object's position, not its edges. The left must not exceed the right, as clamp
    // requires.
    to.x = std::clamp(to.x, _dragWithin->left(), _dragWithin->right());
    to.y = std::clamp(to.y, _dragWithin->top(), _dragWithin->bottom());
  }
  object->setPosition(to);
}

}  // namespace om
