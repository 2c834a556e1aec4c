/*
 * Keeps the tree of display objects: insert and remove change the child lists and parent pointers,
 * then placed and taken carry the news downwards, outermost object first. Since callbacks may
 * rearrange the tree midway, two facts are kept apart: _onStage is what an object has been told,
 * stage() walks the parents to find where it stands now. A list and its children's _parent must
 * agree before a callback runs.
 */
#include "platform/display/Sprite.hpp"

#include <algorithm>

#include "platform/Platform.hpp"
#include "platform/display/SpriteExtras.hpp"
#include "platform/display/Stage.hpp"

namespace om {

Sprite::Sprite() = default;

Sprite::~Sprite() {
  for (const auto& child : _children) child->_parent = nullptr;
}

void Sprite::insert(Ref<Sprite> child, std::size_t index) {
  if (!child || isInside(*child)) {
    diagnostic("refused: an object can't be added to " + (child ? "itself or what is in it: " + child->name() : "it"));
    return;
  }
  if (child->_parent == this) {
    _children.erase(_children.begin() + static_cast<std::ptrdiff_t>(indexOf(*child)));
  } else {
    const auto self = weak_from_this().lock();  // what is told of the leaving may let go of this object
    child->leave();
    // It may also have placed the child elsewhere, or this object in it: that was the later wish.
    if (child->_parent || isInside(*child)) return;
  }
  // The index counts without the child when it only changes its place here: of A, B, C, moving A
  // to index 3 leaves two, min gives 2 and A ends on top.
  const auto place = static_cast<std::ptrdiff_t>(std::min(index, _children.size()));
  Sprite& added = *child;
  _children.insert(_children.begin() + place, std::move(child));
  added._parent = this;
  added.moved();
  // During a removal this object may still have _onStage set though it is cut off from the stage
  // already, so both are asked.
  if (_onStage && stage()) added.placed();
}

void Sprite::remove(Sprite& child) {
  if (child._parent != this) return;
  // From the top, where most of the coming and going is.
  const auto found =
      std::find_if(_children.rbegin(), _children.rend(), [&](const auto& one) { return one.get() == &child; });
  // The list may hold the last Ref, yet child is still used after the erase.
  Platform::current().keepForThisTurn(*found);
  // Must come before _parent is cleared, as moved walks up from there to reach the containers.
  child.moved();
  child._parent = nullptr;
  // A reverse iterator's base lies one past its element: for the last of three, found.base() is
  // the end and the next one's is index 2.
  _children.erase(std::next(found).base());
  child.taken();
}

void Sprite::removeAll() {
  const auto children = _children;
  for (auto child = children.rbegin(); child != children.rend(); ++child) remove(**child);
}

void Sprite::leave() {
  if (_parent) _parent->remove(*this);
}

void Sprite::toFront() {
  if (_parent && _parent->_children.back().get() != this) _parent->add(ref());
}

// Callbacks may add, remove and move anything, this object too. What has been told already is known by _onStage.
void Sprite::placed() {
  if (_onStage) return;
  _onStage = true;
  Platform::current().guard([this] { onAddedToStage(); });
  const auto children = _children;
  for (const auto& child : children) {
    // The callback or an earlier child may have taken this object off again; the remaining
    // children must then not hear of a placing.
    if (!_onStage) return;
    if (child->_parent == this) child->placed();
  }
}

void Sprite::taken() {
  if (!_onStage) return;
  _onStage = false;
  Platform::current().guard([this] { onRemovedFromStage(); });
  const auto children = _children;
  for (const auto& child : children) {
    if (_onStage) return;
    if (child->_parent == this) child->taken();
  }
}

Stage* Sprite::stage() const {
  const Sprite* top = this;
  while (top->_parent) top = top->_parent;
  Stage& stage = Platform::current().stage();
  return top == &stage ? &stage : nullptr;
}

bool Sprite::isInside(const Sprite& container) const {
  const Sprite* object = this;
  while (object && object != &container) object = object->_parent;
  return object != nullptr;
}

std::size_t Sprite::indexOf(const Sprite& child) const {
  const auto found =
      std::find_if(_children.begin(), _children.end(), [&](const auto& one) { return one.get() == &child; });
  return static_cast<std::size_t>(found - _children.begin());
}

Ref<Sprite> Sprite::findAny(std::string_view name) const {
  for (const auto& child : _children) {
    // Reads _extras directly, so a search gives no names: one made by name() is found only once
    // name() has been called.
    if (child->_extras && child->_extras->name == name) return child;
  }
  for (const auto& child : _children) {
    if (auto found = child->findAny(name)) return found;
  }
  return nullptr;
}

const std::string& Sprite::name() const {
  static unsigned long given = 0;
  auto& name = extras().name;
  if (name.empty()) name = "sprite" + std::to_string(++given);
  return name;
}

void Sprite::setName(std::string name) { extras().name = std::move(name); }

Sprite::Extras& Sprite::extras() const {
  if (!_extras) _extras = std::make_unique<Extras>();
  return *_extras;
}

}  // namespace om
