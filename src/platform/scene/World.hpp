#pragma once

#include <functional>
#include <glm/mat4x4.hpp>
#include <vector>

#include "platform/display/Stage.hpp"
#include "platform/scene/Model.hpp"

namespace om {

class CardPainter;

// Everything in space that is shown beneath the stage: Stage::setScene(world). It is drawn anew only when something in
// it has changed. On a machine that can't draw it, all of it works the same, unseen.
class World : public Scene {
 public:
  static constexpr float FIELD = 70;  // degrees across the height of the stage
  static constexpr float NEAREST = 10;
  static constexpr float FARTHEST = 3000;

  // Units of the stage that one in space takes up, so far from the eye.
  [[nodiscard]] static float unitsAt(float distance);

  World();
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  [[nodiscard]] Node& root() const { return *_root; }
  // Where it is seen from, and what is in the middle of the picture; move them like other nodes.
  [[nodiscard]] Node& eye() const { return *_eye; }
  [[nodiscard]] Node& target() const { return *_target; }
  void pause(bool paused);  // black, and cheap

  bool start() override;
  void draw(int width, int height) override;
  [[nodiscard]] bool changed() const override { return _changed; }

  std::function<void()> refused;  // this machine can't draw it

  // --- For whoever draws it. ---

  // A model as it is seen.
  struct Surface {
    const Model* model = nullptr;
    glm::mat4 place{1};
    float alpha = 1;
    bool clear = false;  // what lies behind is seen through it
    float distance = 0;  // from the eye
    Rect outline;        // around it in the picture, in pixels
  };
  // What is in sight in a picture of this size, in the order of drawing: what is solid from near to far, so that what
  // is hidden costs nothing; then the rest from far to near, each over the last. None while it is paused.
  [[nodiscard]] std::vector<Surface> surfaces(int width, int height) const;
  // From space to a picture of this size: -1 to 1 across, and in depth.
  [[nodiscard]] glm::mat4 view(int width, int height) const;
  void drawn() { _changed = false; }

 private:
  class Root;
  void collect(const Node& node, const glm::mat4& around, float alpha, std::vector<Surface>& surfaces) const;

  Ref<Node> _root;
  Ref<Node> _eye;
  Ref<Node> _target;
  bool _changed = true;
  bool _paused = false;
  const CardPainter* _painter = nullptr;  // once it has started
};

}  // namespace om
