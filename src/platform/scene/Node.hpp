#pragma once

#include <array>
#include <functional>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <vector>

#include "platform/Owner.hpp"
#include "platform/display/Ref.hpp"
#include "platform/time/Ease.hpp"

namespace om {

// How a node gets from one place to another.
struct Motion {
  double seconds = 0;  // 0: at once, after the delay
  double delay = 0;
  Ease ease = Ease::QuadOut;
  std::function<void()> then = {};
};

// Something in space that holds others: x to the right, y up, z away from the viewer. Turns are in degrees about x,
// then y, then z. What it shows itself is the business of Model.
class Node : public Owner, public std::enable_shared_from_this<Node> {
 public:
  Node() = default;
  ~Node() override;
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;

  template <class T>
  Ref<T> add(const Ref<T>& child) {
    insert(child);
    return child;
  }
  void remove(Node& child);  // nothing happens when it stands elsewhere
  void removeAll();
  void leave();
  [[nodiscard]] const std::vector<Ref<Node>>& children() const { return _children; }
  [[nodiscard]] Node* parent() const { return _parent; }

  [[nodiscard]] const glm::vec3& position() const { return _position; }
  [[nodiscard]] const glm::vec3& turn() const { return _turn; }
  [[nodiscard]] const glm::vec3& scale() const { return _scale; }
  [[nodiscard]] float alpha() const { return _alpha; }  // of all that is in it
  [[nodiscard]] bool visible() const { return _visible; }
  void setPosition(const glm::vec3& position);
  void setTurn(const glm::vec3& degrees);
  void setScale(const glm::vec3& scale);
  void setScale(float scale) { setScale({scale, scale, scale}); }
  void setAlpha(float alpha);
  void setVisible(bool visible);

  // A new motion takes the place of one of the same kind that still runs, whose end does not come.
  void moveTo(const glm::vec3& position, const Motion& motion);
  void turnTo(const glm::vec3& degrees, const Motion& motion);
  void growTo(const glm::vec3& scale, const Motion& motion);
  void fadeTo(float alpha, const Motion& motion);
  void stopMoving();  // of all kinds, where it is

  [[nodiscard]] glm::mat4 matrix() const;  // to the parent's space

 protected:
  // To be called when what it shows is no longer what was drawn. The topmost node hears of all.
  virtual void touched();

 private:
  enum Kind : std::size_t { Move, Turn, Grow, Fade, KINDS };
  void insert(Ref<Node> child);
  template <class Value>
  void glide(Kind kind, Value Node::*value, const Value& to, const Motion& motion);

  std::vector<Ref<Node>> _children;
  Node* _parent = nullptr;
  glm::vec3 _position{0};
  glm::vec3 _turn{0};
  glm::vec3 _scale{1};
  float _alpha = 1;
  bool _visible = true;
  std::array<Owner, KINDS> _motions;
};

}  // namespace om
