#include "platform/scene/CardPainter.hpp"

#include <GLES2/gl2.h>

#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <string>
#include <string_view>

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

}  // namespace

bool CardPainter::start() { return _shaders[0].start(false) && _shaders[1].start(true); }

bool CardPainter::Shader::start(bool picture) {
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

void CardPainter::draw(const World& world, int width, int height) const {
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  glEnable(GL_DEPTH_TEST);
  glCullFace(GL_FRONT);  // the far sides: outlines run the other way round than the card expects
  // Pictures and shadows lie close above what they lie on, too close for the card's measure of distance.
  glPolygonOffset(-1, -8);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  const glm::mat4 view = world.view(width, height);
  for (const World::Surface& surface : world.surfaces(width, height)) draw(surface, view);
  glDepthMask(GL_TRUE);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_CULL_FACE);
}

void CardPainter::draw(const World::Surface& surface, const glm::mat4& view) const {
  (surface.clear ? glDisable : glEnable)(GL_CULL_FACE);
  (surface.clear ? glEnable : glDisable)(GL_BLEND);
  (surface.clear ? glEnable : glDisable)(GL_POLYGON_OFFSET_FILL);
  glDepthMask(surface.clear ? GL_FALSE : GL_TRUE);
  const Material& material = surface.model->material();
  if (material.texture) material.texture->bind();
  const Shader& shader = _shaders.at(material.texture != nullptr);
  const auto place = [&](Input input) { return shader.inputs.at(input); };
  glUseProgram(shader.program);
  glUniformMatrix4fv(place(View), 1, GL_FALSE, glm::value_ptr(view));
  glUniformMatrix4fv(place(Place), 1, GL_FALSE, glm::value_ptr(surface.place));
  // What is drawn out to one side turns its surface the other way.
  const glm::mat3 turned = glm::inverseTranspose(glm::mat3(surface.place));
  glUniformMatrix3fv(place(Turned), 1, GL_FALSE, glm::value_ptr(turned));
  glUniform3fv(place(Tone), 1, glm::value_ptr(partsOf(material.colour)));
  glUniform1f(place(Alpha), surface.alpha);
  glUniform1f(place(Lit), material.lit ? 1 : 0);
  surface.model->mesh()->draw(shader.fields);
}

}  // namespace om
