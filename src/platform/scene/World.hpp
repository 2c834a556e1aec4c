#pragma once

#include <array>
#include <functional>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <set>
#include <unordered_map>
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
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  [[nodiscard]] Node& root() const { return *_root; }
  // Where it is seen from, and what is in the middle of the picture; move them like other nodes.
  [[nodiscard]] Node& eye() const { return *_eye; }
  [[nodiscard]] Node& target() const { return *_target; }
  void setSky(Colour colour);  // behind everything
  void pause(bool paused);     // black, and cheap

  // Draws a little of everything, unseen. The first drawing of its kind takes long where the processor does it all.
  static void rehearse();
  // Draws for about so long what was never drawn before, bit by bit and unseen. Whether all is ready.
  bool prepare(double seconds);

  bool start() override;
  void draw(int width, int height) override;
  Rect redraw(int width, int height) override;
  [[nodiscard]] bool changed() const override { return _changed; }

  std::function<void()> refused;  // this machine can't draw it

 private:
  class Root;
  struct Shown {
    const Model* model = nullptr;
    glm::mat4 place{1};
    float alpha = 1;
    float distance = 0;  // from the eye
    Rect outline;        // around it in the picture, in pixels; empty when it is beside it
  };
  // What the picture shows of a model.
  struct Drawn {
    Ref<Mesh> mesh;
    Material material;
    glm::mat4 place;
    float alpha;
    Rect outline;
    friend bool operator==(const Drawn&, const Drawn&) = default;
  };
  using Picture = std::unordered_map<const Model*, Drawn>;
  enum Input : std::size_t { View, Place, Turned, Tone, Alpha, Lit, INPUTS };
  // A program on the graphics card, for plain surfaces or for those with a picture. All worlds share the two, which are
  // kept: they grow quicker with use.
  struct Shader {
    bool start(bool picture);
    unsigned program = 0;
    std::array<int, INPUTS> inputs = {};  // their places in it
    Mesh::Fields fields = {};
  };
  [[nodiscard]] glm::mat4 view(int width, int height) const;
  void collect(const Node& node, const glm::mat4& around, float alpha);
  // What is solid comes first; where it ends.
  std::vector<Shown>::iterator gather();
  // Finds the outlines, and where the picture differs from the last one.
  Rect compare(int width, int height);
  void drawWithin(const Rect& part, std::vector<Shown>::iterator clear);
  static void setUp();
  void draw(const Shown& shown, bool through, const glm::mat4& view) const;
  static void endDrawing();

  Ref<Node> _root;
  Ref<Node> _eye;
  Ref<Node> _target;
  std::vector<Shown> _shown;  // of the present drawing
  Picture _drawn;
  glm::mat4 _seen{0};  // the view that was drawn
  Colour _sky = 0;
  bool _changed = true;
  bool _paused = false;
  bool _repainted = false;  // all of it
  std::set<const Model*> _ready;
  static std::array<Shader, 2>& shaders();
};

}  // namespace om
