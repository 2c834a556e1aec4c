#include "platform/scene/World.hpp"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "platform/drawing/Shader.hpp"

namespace om {

namespace {

constexpr const char* VERTICES = R"(
attribute vec3 position;
attribute vec3 outwards;
attribute vec2 picture;
uniform mat4 view;
uniform mat4 place;
uniform mat3 turned;
uniform float repeat;
varying vec2 at;
varying vec3 facing;
void main() {
  at = picture * repeat;
  facing = turned * outwards;
  gl_Position = view * place * vec4(position, 1.0);
})";

// One warm light from above, on the left and from the viewer's side; the sky lights the rest softly.
constexpr const char* PIXELS = R"(
precision mediump float;
uniform sampler2D surface;
uniform float textured;
uniform vec3 colour;
uniform float alpha;
uniform float lit;
varying vec2 at;
varying vec3 facing;
void main() {
  vec4 own = mix(vec4(1.0), texture2D(surface, at), textured);
  vec3 out_ = normalize(facing);
  vec3 sky = mix(vec3(0.58, 0.60, 0.68), vec3(0.76, 0.78, 0.82), 0.5 + 0.5 * out_.y);
  float sun = max(0.0, dot(out_, normalize(vec3(-0.35, 0.75, -0.60))));
  vec3 light = mix(vec3(1.0), sky + vec3(0.40, 0.36, 0.28) * sun, lit);
  gl_FragColor = vec4(own.rgb * colour * light, own.a) * alpha;
})";

glm::vec3 partsOf(Colour colour) {
  return glm::vec3(colour >> 16U & 255U, colour >> 8U & 255U, colour & 255U) / 255.0F;
}

bool seeThrough(const Material& material, float alpha) { return material.transparent || alpha < 1; }

}  // namespace

// Hears of every change below it.
class World::Root : public Node {
 public:
  explicit Root(bool& changed) : _changed(&changed) {}

 protected:
  void touched() override { *_changed = true; }

 private:
  bool* _changed;
};

World::World() : _root(make<Root>(_changed)), _eye(_root->add(make<Node>())), _target(_root->add(make<Node>())) {}

World::~World() {
  if (_program != 0) glDeleteProgram(_program);
}

void World::setSky(Colour colour) {
  _sky = colour;
  _changed = true;
}

void World::pause(bool paused) {
  _paused = paused;
  _changed = true;
}

bool World::start() {
  if (_program == 0) _program = makeShader(VERTICES, PIXELS);
  if (_program == 0) {
    if (refused) refused();
    return false;
  }
  constexpr std::array UNIFORMS = {"view", "place", "turned", "colour", "alpha", "lit", "textured", "repeat"};
  constexpr std::array ATTRIBUTES = {"position", "outwards", "picture"};
  std::size_t next = 0;
  for (const char* name : UNIFORMS) _inputs.at(next++) = glGetUniformLocation(_program, name);
  for (const char* name : ATTRIBUTES) _inputs.at(next++) = glGetAttribLocation(_program, name);
  return true;
}

// The stage keeps its shape in a window of any shape; what is beside it shows more of the scene.
glm::mat4 World::view(int width, int height) const {
  const float shape = static_cast<float>(width) / static_cast<float>(height);
  constexpr float STAGE = static_cast<float>(Stage::WIDTH / Stage::HEIGHT);
  const float across = std::tan(glm::radians(FIELD) / 2) * std::max(1.0F, STAGE / shape);
  const glm::vec3 from = _eye->position();
  glm::vec3 way = _target->position() - from;
  if (glm::length(way) < 1) way = {0, 0, 1};
  const glm::vec3 up = std::abs(glm::normalize(way).y) > 0.999F ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
  return glm::perspectiveLH_NO(2 * std::atan(across), shape, NEAREST, FARTHEST) * glm::lookAtLH(from, from + way, up);
}

void World::collect(const Node& node, const glm::mat4& around, float alpha) {
  const float own = alpha * node.alpha();
  if (!node.visible() || own <= 0) return;
  const glm::mat4 place = around * node.matrix();
  if (const auto* const model = dynamic_cast<const Model*>(&node)) {
    _shown.push_back({model, place, own, glm::distance(_eye->position(), glm::vec3(place[3]))});
  }
  for (const auto& child : node.children()) collect(*child, place, own);
}

void World::draw(int width, int height) {
  _changed = false;
  const glm::vec3 sky = _paused ? glm::vec3(0) : partsOf(_sky);
  glClearColor(sky.r, sky.g, sky.b, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  if (_paused) return;

  _shown.clear();
  collect(*_root, glm::mat4(1), 1);
  const auto solid = [](const Shown& shown) { return !seeThrough(shown.model->material(), shown.alpha); };
  const auto clear = std::stable_partition(_shown.begin(), _shown.end(), solid);
  // What is solid from near to far, so that what is hidden costs nothing; the rest from far to near, each over the
  // last.
  std::stable_sort(_shown.begin(), clear, [](const Shown& a, const Shown& b) { return a.distance < b.distance; });
  std::stable_sort(clear, _shown.end(), [](const Shown& a, const Shown& b) { return a.distance > b.distance; });

  glEnable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  // Pictures and shadows lie close above what they lie on, too close for the card's measure of distance.
  glPolygonOffset(-1, -8);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glUseProgram(_program);
  const std::array attributes = {_inputs.at(Position), _inputs.at(Outwards), _inputs.at(Picture)};
  for (const int each : attributes) glEnableVertexAttribArray(each);
  const glm::mat4 seen = view(width, height);
  for (auto shown = _shown.begin(); shown != _shown.end(); ++shown) {
    const bool through = shown >= clear;
    (through ? glEnable : glDisable)(GL_BLEND);
    (through ? glEnable : glDisable)(GL_POLYGON_OFFSET_FILL);
    glDepthMask(through ? GL_FALSE : GL_TRUE);
    draw(*shown, seen);
  }
  glDepthMask(GL_TRUE);
  glDisable(GL_POLYGON_OFFSET_FILL);
  for (const int each : attributes) glDisableVertexAttribArray(each);
}

void World::draw(const Shown& shown, const glm::mat4& view) const {
  const Material& material = shown.model->material();
  if (material.texture) {
    material.texture->bind();
    const int wrap = material.repeat == 1 ? GL_CLAMP_TO_EDGE : GL_REPEAT;
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
      glTexParameteri(GL_TEXTURE_2D, direction, wrap);
    }
  }
  const auto place = [this](Input input) { return _inputs.at(input); };
  glUniformMatrix4fv(place(View), 1, GL_FALSE, glm::value_ptr(view));
  glUniformMatrix4fv(place(Place), 1, GL_FALSE, glm::value_ptr(shown.place));
  // What is drawn out to one side turns its surface the other way.
  const glm::mat3 turned = glm::inverseTranspose(glm::mat3(shown.place));
  glUniformMatrix3fv(place(Turned), 1, GL_FALSE, glm::value_ptr(turned));
  glUniform3fv(place(Tone), 1, glm::value_ptr(partsOf(material.colour)));
  glUniform1f(place(Alpha), shown.alpha);
  glUniform1f(place(Lit), material.lit ? 1 : 0);
  glUniform1f(place(Textured), material.texture ? 1 : 0);
  glUniform1f(place(Repeat), material.repeat);
  shown.model->mesh()->draw(place(Position), place(Outwards), place(Picture));
}

}  // namespace om
