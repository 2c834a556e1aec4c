/*
 * Keeps a tree of nodes, each placed in its parent's space, and moves them over time. Parents hold
 * their children by Ref while children point back with a bare pointer, so joining and parting must
 * always change both. Setters and glides write the same fields, and each change climbs through
 * touched to the topmost node.
 */
#include "platform/scene/Node.hpp"

#include <algorithm>
#include <glm/ext/matrix_transform.hpp>
#include <glm/trigonometric.hpp>
#include <optional>
#include <utility>

#include "platform/time/Tween.hpp"

namespace om {

// A child that somebody else still holds lives on without it.
Node::~Node() {
  for (const auto& child : _children) child->_parent = nullptr;
}

// The child leaves its old parent first, so that it stands in one list at a time. It must not be
// this node or one that holds it, or touched would climb in a circle.
void Node::insert(Ref<Node> child) {
  child->leave();
  child->_parent = this;
  _children.push_back(std::move(child));
  touched();
}

void Node::remove(Node& child) {
  const auto found =
      std::find_if(_children.begin(), _children.end(), [&](const auto& each) { return each.get() == &child; });
  if (found == _children.end()) return;
  child._parent = nullptr;
  const auto kept = *found;  // until it has left
  _children.erase(found);
  touched();
}

void Node::removeAll() {
  for (const auto& child : std::exchange(_children, {})) child->_parent = nullptr;
  touched();
}

void Node::leave() {
  // The parent may have held the last Ref, so nothing here may use this node after the call.
  if (_parent != nullptr) _parent->remove(*this);
}

void Node::setPosition(const glm::vec3& position) {
  _position = position;
  touched();
}
void Node::setTurn(const glm::vec3& degrees) {
  _turn = degrees;
  touched();
}
void Node::setScale(const glm::vec3& scale) {
  _scale = scale;
  touched();
}
void Node::setAlpha(float alpha) {
  _alpha = alpha;
  touched();
}
void Node::setVisible(bool visible) {
  _visible = visible;
  touched();
}

// From where it is when the motion begins, after its delay.
template <class Value>
void Node::glide(Kind kind, Value Node::*value, const Value& to, const Motion& motion) {
  Owner& runs = _motions.at(kind);
  runs.release();
  // From an alpha of 1 to 0.2, part 0.5 gives 0.6. A value set meanwhile lasts until the next step
  // writes over it.
  const auto step = [this, value, to, from = std::optional<Value>()](double part) mutable {
    if (!from) from = this->*value;
    this->*value = *from + (to - *from) * static_cast<float>(part);
    touched();
  };
  runs.tween(motion.seconds, 0, 1, step).delay(motion.delay).ease(motion.ease).then(motion.then);
}

void Node::moveTo(const glm::vec3& position, const Motion& motion) { glide(Move, &Node::_position, position, motion); }
void Node::turnTo(const glm::vec3& degrees, const Motion& motion) { glide(Turn, &Node::_turn, degrees, motion); }
void Node::growTo(const glm::vec3& scale, const Motion& motion) { glide(Grow, &Node::_scale, scale, motion); }
void Node::fadeTo(float alpha, const Motion& motion) { glide(Fade, &Node::_alpha, alpha, motion); }

void Node::stopMoving() {
  for (Owner& motion : _motions) motion.release();
}

void Node::touched() {
  if (_parent != nullptr) _parent->touched();
}

// Each call multiplies on the right, so a point is scaled first, then turned, then moved. With
// scale 2, a y turn of 90 and position (5, 0, 0), the point (1, 0, 0) comes to (5, 0, -2).
glm::mat4 Node::matrix() const {
  glm::mat4 all = glm::translate(glm::mat4(1), _position);
  all = glm::rotate(all, glm::radians(_turn.z), {0, 0, 1});
  all = glm::rotate(all, glm::radians(_turn.y), {0, 1, 0});
  all = glm::rotate(all, glm::radians(_turn.x), {1, 0, 0});
  return glm::scale(all, _scale);
}

}  // namespace om
