/*
 * Draws a lit, turning cube with OpenGL ES in a scene beneath the sprites, with a half transparent
 * panel over the left half of the stage. A repeating tween hands the angle to the cube, which
 * notes that it has changed; draw() clears that note and paints with the latest angle. start()
 * must have made the program and the buffer before draw() can use them. The sample hands its scene
 * to the stage when it is added and takes it off when it is removed.
 */
#include <GLES2/gl2.h>

#include <array>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/mat4x4.hpp>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Shader.hpp"
#include "platform/text/Text.hpp"
#include "samples/Samples.hpp"

namespace om {

namespace {

// The outward direction is turned with the cube but not moved by the view, so the light stays in
// place while the sides pass through it. Brightness runs from 0.6 for sides turned away to 1.0 for
// one that faces the light.
constexpr const char* VERTICES = R"(
attribute vec3 corner;
attribute vec3 outwards;
uniform mat4 view;
uniform mat4 turned;
varying float light;
void main() {
  light = 0.6 + 0.4 * max(0.0, dot(mat3(turned) * outwards, normalize(vec3(0.3, 0.8, 0.6))));
  gl_Position = view * turned * vec4(corner, 1.0);
})";

constexpr const char* PIXELS = R"(
precision mediump float;
uniform vec3 colour;
varying float light;
void main() { gl_FragColor = vec4(colour * light, 1.0); })";

// The buffer holds these as they lie in memory: draw() finds outwards one vec3 after corner and
// steps by sizeof(Vertex).
struct Vertex {
  glm::vec3 corner;
  glm::vec3 outwards;
};

constexpr int SIDES = 6;
constexpr std::size_t CORNERS = 36;  // of two triangles a side

// Sides go in pairs along an axis, even ones positive: side 3 has axis 1 and faces -y. Corners lie
// at -1 or 1, so an edge is 2 long. Both sides of a pair list their corners in the same turning
// sense, so one of them is clockwise seen from outside; face culling would drop it.
std::array<Vertex, CORNERS> cube() {
  std::array<Vertex, CORNERS> vertices = {};
  std::size_t next = 0;
  for (int side = 0; side < SIDES; ++side) {
    const int axis = side / 2;
    glm::vec3 outwards(0);
    glm::vec3 across(0);
    glm::vec3 up(0);
    outwards[axis] = side % 2 == 0 ? 1.0F : -1.0F;
    across[(axis + 1) % 3] = 1;
    up[(axis + 2) % 3] = 1;
    const std::array corners = {-across - up, across - up, across + up, across + up, up - across, -across - up};
    for (const glm::vec3& corner : corners) vertices.at(next++) = {outwards + corner, outwards};
  }
  return vertices;
}

// Turns in the layer beneath the stage.
class Cube : public Scene {
 public:
  ~Cube() override {
    glDeleteBuffers(1, &_vertices);
    glDeleteProgram(_program);
  }

  void turnTo(float angle) {
    _angle = angle;
    _changed = true;
  }

  bool start() override {
    _program = makeShader(VERTICES, PIXELS);
    const auto vertices = cube();
    glGenBuffers(1, &_vertices);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBufferData(GL_ARRAY_BUFFER, sizeof(vertices), vertices.data(), GL_STATIC_DRAW);
    return _program != 0;
  }

  void draw(int width, int height) override {
    // Cleared before painting, so a later turnTo() asks for a new picture again.
    _changed = false;
    // Both are cast first, since whole numbers would cut a shape such as 4 / 3 to 1.
    const float shape = static_cast<float>(width) / static_cast<float>(height);
    const glm::mat4 view = glm::perspective(0.6F, shape, 1.0F, 100.0F) * glm::translate(glm::mat4(1), {0, 0, -8});
    // The matrix written last acts first: the cube turns about its own y axis and is then tilted
    // towards the viewer by a fixed 0.5 radians.
    const glm::mat4 turned = glm::rotate(glm::rotate(glm::mat4(1), 0.5F, {1, 0, 0}), _angle, {0, 1, 0});
    glEnable(GL_DEPTH_TEST);
    glUseProgram(_program);
    glUniformMatrix4fv(glGetUniformLocation(_program, "view"), 1, GL_FALSE, glm::value_ptr(view));
    glUniformMatrix4fv(glGetUniformLocation(_program, "turned"), 1, GL_FALSE, glm::value_ptr(turned));
    glUniform3f(glGetUniformLocation(_program, "colour"), 0.96F, 0.62F, 0.26F);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    const unsigned corner = point("corner", 0);
    const unsigned outwards = point("outwards", sizeof(glm::vec3));
    glDrawArrays(GL_TRIANGLES, 0, CORNERS);
    glDisableVertexAttribArray(corner);
    glDisableVertexAttribArray(outwards);
  }

  [[nodiscard]] bool changed() const override { return _changed; }

 private:
  // Reads from the buffer that is bound at the time of the call, so the cube's buffer must be
  // bound before.
  [[nodiscard]] unsigned point(const char* name, std::uintptr_t offset) const {
    const auto place = static_cast<unsigned>(glGetAttribLocation(_program, name));
    glEnableVertexAttribArray(place);
    // NOLINTNEXTLINE(performance-no-int-to-ptr): the interface wants a distance as a pointer
    glVertexAttribPointer(place, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    return place;
  }

  unsigned _program = 0;
  unsigned _vertices = 0;
  float _angle = 0;
  bool _changed = true;
};

}  // namespace

// A cube turns beneath a screen that covers half of it.
class CubeSample : public Sprite {
 public:
  CubeSample() {
    _panel->graphics().roundRect({0, 0, Stage::WIDTH / 2, 500}, 40, fill(0x205780, 0.8));
    _panel->setPosition(0, 134);
    const auto text = _panel->add(make<Text>("above the cube", TextFormat{.size = 36, .colour = 0xFFFFFF}));
    text->setPosition((Stage::WIDTH / 2 - text->width()) / 2, 220);
    // A full turn ends where it began, so the repeat shows no jump, and linear easing keeps the
    // speed even across it.
    tween(TURN, 0, 2 * 3.14159265, [this](double angle) { _cube->turnTo(static_cast<float>(angle)); })
        .ease(Ease::Linear)
        .forever();
  }

 protected:
  void onAddedToStage() override { stage()->setScene(_cube); }
  void onRemovedFromStage() override { Platform::current().stage().setScene(nullptr); }

 private:
  static constexpr double TURN = 6;  // seconds

  Ref<Cube> _cube = make<Cube>();
  Ref<Sprite> _panel = add(make<Sprite>());
};

Ref<Sprite> makeCubeSample() { return make<CubeSample>(); }

}  // namespace om
