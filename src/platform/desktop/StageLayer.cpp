/*
 * Keeps a copy of a picture in a texture and draws it over the whole viewport with blending.
 * update() uploads the part that has changed, or everything when the size is new, and draw() lays
 * the texture over what has been drawn before. Every method, the destructor too, needs the OpenGL
 * context to be current.
 */
#include "platform/desktop/StageLayer.hpp"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/desktop/Pixels.hpp"
#include "platform/drawing/Shader.hpp"

namespace om {

namespace {

// Corners run from 0 to 1 with y downwards: (0, 0) becomes (-1, 1), top left, and (1, 1) becomes
// (1, -1), bottom right. The same pair is the place in the texture, so the first row uploaded is
// shown at the top.
constexpr const char* VERTICES = R"(
attribute vec2 corner;
varying vec2 place;
void main() {
  place = corner;
  gl_Position = vec4(corner.x * 2.0 - 1.0, 1.0 - corner.y * 2.0, 0.0, 1.0);
})";

// The picture's colours come as blue, green, red.
constexpr const char* PIXELS = R"(
precision mediump float;
uniform sampler2D picture;
varying vec2 place;
void main() { gl_FragColor = texture2D(picture, place).bgra; })";

constexpr std::array<float, 8> CORNERS = {0, 0, 1, 0, 0, 1, 1, 1};

}  // namespace

StageLayer::StageLayer() : _program(makeShader(VERTICES, PIXELS)) {
  glGenBuffers(1, &_corners);
  glBindBuffer(GL_ARRAY_BUFFER, _corners);
  glBufferData(GL_ARRAY_BUFFER, sizeof(CORNERS), CORNERS.data(), GL_STATIC_DRAW);
  glGenTextures(1, &_texture);
}

StageLayer::~StageLayer() {
  glDeleteTextures(1, &_texture);
  glDeleteBuffers(1, &_corners);
  glDeleteProgram(_program);
}

void StageLayer::update(const Image& picture, const Rect& part) {
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, _texture);
  // The texture gets its memory here without contents, so a new size has to upload the whole
  // picture, whatever part was named.
  const bool fresh = _width != picture.width() || _height != picture.height();
  if (fresh) {
    _width = picture.width();
    _height = picture.height();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
      // The default filter expects smaller levels of the texture, and there are none.
      glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
    }
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
      // OpenGL ES 2 needs this for sides that are no powers of two.
      glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    }
  }

  const Rect whole{0, 0, _width + 0.0, _height + 0.0};
  const Rect changed = fresh ? whole : part.common(whole);
  // Widened to whole pixels: from 10.3 to 20.6 gives left 10 and width 21 - 10 = 11.
  const int left = static_cast<int>(std::floor(changed.left()));
  const int top = static_cast<int>(std::floor(changed.top()));
  const int width = static_cast<int>(std::ceil(changed.right())) - left;
  const int height = static_cast<int>(std::ceil(changed.bottom())) - top;
  if (width <= 0 || height <= 0) return;

  const Pixels pixels(picture);
  // Plain OpenGL ES 2 can't skip the rest of a row in memory, so the rows are packed one after
  // another.
  _rows.clear();
  for (int row = top; row < top + height; ++row) {
    const auto* const from = pixels.row(row) + left;
    _rows.insert(_rows.end(), from, from + width);
  }
  glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, width, height, GL_RGBA, GL_UNSIGNED_BYTE, _rows.data());
}

void StageLayer::draw() const {
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  // For colours that are already multiplied by their alpha, as Cairo keeps them.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glUseProgram(_program);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, _texture);
  glUniform1i(glGetUniformLocation(_program, "picture"), 0);
  glBindBuffer(GL_ARRAY_BUFFER, _corners);
  const auto corner = static_cast<GLuint>(glGetAttribLocation(_program, "corner"));
  glEnableVertexAttribArray(corner);
  glVertexAttribPointer(corner, 2, GL_FLOAT, GL_FALSE, 0, nullptr);
  glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
  glDisableVertexAttribArray(corner);
  glDisable(GL_BLEND);
}

}  // namespace om
