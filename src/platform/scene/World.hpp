#pragma once

#include <array>
#include <functional>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "platform/display/Stage.hpp"
#include "platform/scene/Model.hpp"

namespace om {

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
  ~World() override;
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  [[nodiscard]] Node& root() const { return *_root; }
  // Where it is seen from, and what is in the middle of the picture; move them like other nodes.
  [[nodiscard]] Node& eye() const { return *_eye; }
  [[nodiscard]] Node& target() const { return *_target; }
  void setSky(Colour colour);  // behind everything
  void pause(bool paused);     // black, and cheap

  bool start() override;
  void draw(int width, int height) override;
  [[nodiscard]] bool changed() const override { return _changed; }

  std::function<void()> refused;  // this machine can't draw it

 private:
  class Root;
  struct Shown {
    const Model* model;
    glm::mat4 place;
    float alpha;
    float distance;  // from the eye
  };
  enum Input : std::size_t { View, Place, Turned, Tone, Alpha, Lit, INPUTS };
  // A program on the graphics card.
  struct Shader {
    bool start(bool picture);
    unsigned program = 0;
    std::array<int, INPUTS> inputs = {};  // their places in it
    Mesh::Fields fields = {};
  };
  [[nodiscard]] glm::mat4 view(int width, int height) const;
  void collect(const Node& node, const glm::mat4& around, float alpha);
  void draw(const Shown& shown, const glm::mat4& view) const;

  Ref<Node> _root;
  Ref<Node> _eye;
  Ref<Node> _target;
  std::vector<Shown> _shown;  // of the present drawing
  Colour _sky = 0;
  bool _changed = true;
  bool _paused = false;
  std::array<Shader, 2> _shaders;  // for plain surfaces, and for those with a picture
};

}  // namespace om
