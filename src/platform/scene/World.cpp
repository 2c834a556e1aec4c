#include "platform/scene/World.hpp"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>
#include <limits>
#include <string>
#include <string_view>
#include <utility>

#include "platform/drawing/ChangedArea.hpp"
#include "platform/drawing/Shader.hpp"

namespace om {

namespace {

// Light falls on the corners and is spread between them: that is cheap where the processor draws. It is one warm light
// from above, on the left and from the viewer's side; the sky lights the rest softly.
constexpr std::string_view VERTICES = R"(
attribute vec3 position;
attribute vec3 outwards;
attribute vec3 own;
uniform mat4 view;
uniform mat4 place;
uniform mat3 turned;
uniform vec3 colour;
uniform float lit;
varying vec3 tone;
#ifdef PICTURE
attribute vec2 picture;
varying vec2 at;
#endif
void main() {
  vec3 facing = normalize(turned * outwards);
  vec3 sky = mix(vec3(0.58, 0.60, 0.68), vec3(0.76, 0.78, 0.82), 0.5 + 0.5 * facing.y);
  float sun = max(0.0, dot(facing, normalize(vec3(-0.35, 0.75, -0.60))));
  tone = own * colour * mix(vec3(1.0), sky + vec3(0.40, 0.36, 0.28) * sun, lit);
#ifdef PICTURE
  at = picture;
#endif
  gl_Position = view * place * vec4(position, 1.0);
})";

constexpr std::string_view PIXELS = R"(
precision mediump float;
uniform float alpha;
varying vec3 tone;
#ifdef PICTURE
uniform sampler2D surface;
varying vec2 at;
#endif
void main() {
#ifdef PICTURE
  vec4 own = texture2D(surface, at);
  gl_FragColor = vec4(own.rgb * tone, own.a) * alpha;
#else
  gl_FragColor = vec4(tone, 1.0) * alpha;
#endif
})";

bool seeThrough(const Material& material, float alpha) { return material.transparent || alpha < 1; }

// Around it in the picture, in pixels from the top left. `view` leads from its own space to the picture's.
Rect outlineOf(const Mesh& mesh, const glm::mat4& view, const Rect& picture) {
  constexpr float BEHIND = 0.001F;
  constexpr double EDGE = 1;  // pixels, for what is rounded
  glm::vec2 least(std::numeric_limits<float>::max());
  glm::vec2 most = -least;
  std::array<bool, 6> beyond = {true, true, true, true, true, true};
  bool reachesBehind = false;
  for (unsigned corner = 0; corner < 8; ++corner) {
    const auto end = [&](int axis) { return (corner >> axis & 1U ? mesh.most() : mesh.least())[axis]; };
    const glm::vec4 at = view * glm::vec4(end(0), end(1), end(2), 1);
    for (int side = 0; side < 6; ++side) {
      if ((side < 3 ? at[side] : -at[side - 3]) <= at.w) beyond.at(side) = false;
    }
    reachesBehind = reachesBehind || at.w < BEHIND;
    least = glm::min(least, glm::vec2(at) / at.w);
    most = glm::max(most, glm::vec2(at) / at.w);
  }
  if (std::find(beyond.begin(), beyond.end(), true) != beyond.end()) return {};
  if (reachesBehind) return picture;
  const Rect outline{(least.x + 1) / 2 * picture.width, (1 - most.y) / 2 * picture.height,
                     (most.x - least.x) / 2 * picture.width, (most.y - least.y) / 2 * picture.height};
  return wholePixels(outline.grown(EDGE)).common(picture);
}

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

std::array<World::Shader, 2>& World::shaders() {
  static std::array<Shader, 2> both;
  return both;
}

void World::setSky(Colour colour) {
  _sky = colour;
  _changed = _repainted = true;
}

void World::pause(bool paused) {
  _paused = paused;
  _changed = _repainted = true;
}

bool World::start() {
  for (const bool picture : {false, true}) {
    if (shaders().at(picture).start(picture)) continue;
    if (refused) refused();
    return false;
  }
  return true;
}

bool World::Shader::start(bool picture) {
  if (program != 0) return true;
  const std::string kind = picture ? "#define PICTURE\n" : "\n";
  program = makeShader(kind + std::string(VERTICES), kind + std::string(PIXELS));
  if (program == 0) return false;
  constexpr std::array UNIFORMS = {"view", "place", "turned", "colour", "alpha", "lit"};
  for (std::size_t i = 0; i < inputs.size(); ++i) inputs.at(i) = glGetUniformLocation(program, UNIFORMS.at(i));
  const auto field = [this](const char* name) { return glGetAttribLocation(program, name); };
  fields = {field("position"), field("outwards"), field("picture"), field("own")};
  return true;
}

float World::unitsAt(float distance) {
  return static_cast<float>(Stage::HEIGHT) / 2 / std::tan(glm::radians(FIELD) / 2) / distance;
}

// The stage keeps its shape in a window of any shape; what is beside it shows more of the scene.
glm::mat4 World::view(int width, int height) const {
  const float shape = static_cast<float>(width) / static_cast<float>(height);
  constexpr auto STAGE = static_cast<float>(Stage::WIDTH / Stage::HEIGHT);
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
    const float distance = glm::distance(_eye->position(), glm::vec3(place[3]));
    // What is solid counts by its far end: ground and sky come last.
    const float reach = glm::length(glm::mat3(place) * model->mesh()->most());
    _shown.push_back({model, place, own, seeThrough(model->material(), own) ? distance : distance + reach, {}});
  }
  for (const auto& child : node.children()) collect(*child, place, own);
}

std::vector<World::Shown>::iterator World::gather() {
  _shown.clear();
  collect(*_root, glm::mat4(1), 1);
  const auto solid = [](const Shown& shown) { return !seeThrough(shown.model->material(), shown.alpha); };
  const auto clear = std::stable_partition(_shown.begin(), _shown.end(), solid);
  // What is solid from near to far, so that what is hidden costs nothing; the rest from far to near, each over the
  // last.
  std::stable_sort(_shown.begin(), clear, [](const Shown& a, const Shown& b) { return a.distance < b.distance; });
  std::stable_sort(clear, _shown.end(), [](const Shown& a, const Shown& b) { return a.distance > b.distance; });
  return clear;
}

void World::setUp() {
  glEnable(GL_DEPTH_TEST);
  glCullFace(GL_FRONT);  // the far sides: outlines run the other way round than the card expects
  // Pictures and shadows lie close above what they lie on, too close for the card's measure of distance.
  glPolygonOffset(-1, -8);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void World::endDrawing() {
  glDepthMask(GL_TRUE);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_CULL_FACE);
}

void World::rehearse() {
  World world;
  if (!world.start()) return;
  const auto mesh = Mesh::box({1, 1, 1});
  const auto picture = make<Texture>(make<Image>(8, 8));  // large enough to be reduced
  for (const auto& texture : {Ref<Texture>(), picture}) {
    for (const bool transparent : {false, true}) {
      world.root().add(make<Model>(mesh, Material{.texture = texture, .transparent = transparent}));
    }
  }
  world.prepare(1);
}

bool World::prepare(double seconds) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  const auto inTime = [end] { return std::chrono::steady_clock::now() < end; };
  const auto clear = gather();
  setUp();
  bool all = true;
  for (auto shown = _shown.begin(); shown != _shown.end(); ++shown) {
    if (_ready.contains(shown->model)) continue;
    const auto& texture = shown->model->material().texture;
    while (inTime() && texture && !texture->drawMore()) {
    }
    all = inTime();
    if (!all) break;
    _ready.insert(shown->model);
    draw(*shown, shown >= clear, glm::mat4(0));
    glFlush();
  }
  endDrawing();
  return all;
}

void World::draw(int width, int height) {
  _seen = glm::mat4(0);
  redraw(width, height);
}

Rect World::redraw(int width, int height) {
  _changed = false;
  const auto clear = gather();
  const Rect part = compare(width, height);
  if (part.empty()) return part;
  const Rect whole{0, 0, width + 0.0, height + 0.0};
  if (part != whole) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(static_cast<int>(part.x), height - static_cast<int>(part.bottom()), static_cast<int>(part.width),
              static_cast<int>(part.height));
  }
  drawWithin(part, clear);
  glDisable(GL_SCISSOR_TEST);
  return part;
}

Rect World::compare(int width, int height) {
  const Rect whole{0, 0, width + 0.0, height + 0.0};
  const glm::mat4 seen = view(width, height);
  const bool same = std::exchange(_seen, seen) == seen && !_repainted;
  _repainted = false;
  const Picture last = std::exchange(_drawn, {});
  Rect changed;
  for (Shown& shown : _shown) {
    const Model& model = *shown.model;
    shown.outline = outlineOf(*model.mesh(), seen * shown.place, whole);
    if (shown.outline.empty()) continue;
    const Drawn& drawn =
        _drawn.emplace(&model, Drawn{model.mesh(), model.material(), shown.place, shown.alpha, shown.outline})
            .first->second;
    const auto before = last.find(&model);
    if (before != last.end() && before->second == drawn) continue;
    changed = changed.joined(shown.outline);
    if (before != last.end()) changed = changed.joined(before->second.outline);
  }
  for (const auto& [model, drawn] : last) {
    if (!_drawn.contains(model)) changed = changed.joined(drawn.outline);
  }
  return same ? changed : whole;
}

void World::drawWithin(const Rect& part, std::vector<Shown>::iterator clear) {
  const glm::vec3 sky = _paused ? glm::vec3(0) : partsOf(_sky);
  glClearColor(sky.r, sky.g, sky.b, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  if (_paused) return;
  setUp();
  for (auto shown = _shown.begin(); shown != _shown.end(); ++shown) {
    if (shown->outline.overlaps(part)) draw(*shown, shown >= clear, _seen);
  }
  endDrawing();
}

void World::draw(const Shown& shown, bool through, const glm::mat4& view) const {
  (through ? glDisable : glEnable)(GL_CULL_FACE);
  (through ? glEnable : glDisable)(GL_BLEND);
  (through ? glEnable : glDisable)(GL_POLYGON_OFFSET_FILL);
  glDepthMask(through ? GL_FALSE : GL_TRUE);
  const Material& material = shown.model->material();
  if (material.texture) material.texture->bind();
  const Shader& shader = shaders().at(material.texture != nullptr);
  const auto place = [&](Input input) { return shader.inputs.at(input); };
  glUseProgram(shader.program);
  glUniformMatrix4fv(place(View), 1, GL_FALSE, glm::value_ptr(view));
  glUniformMatrix4fv(place(Place), 1, GL_FALSE, glm::value_ptr(shown.place));
  // What is drawn out to one side turns its surface the other way.
  const glm::mat3 turned = glm::inverseTranspose(glm::mat3(shown.place));
  glUniformMatrix3fv(place(Turned), 1, GL_FALSE, glm::value_ptr(turned));
  glUniform3fv(place(Tone), 1, glm::value_ptr(partsOf(material.colour)));
  glUniform1f(place(Alpha), shown.alpha);
  glUniform1f(place(Lit), material.lit ? 1 : 0);
  shown.model->mesh()->draw(shader.fields);
}

}  // namespace om
