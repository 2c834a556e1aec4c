/*
 * Compiles both halves before looking at either result, so that each refused one leaves its own
 * log, and links them only if both were accepted. The caller owns the program returned.
 */
#include "platform/drawing/Shader.hpp"

#include <GLES2/gl2.h>

#include <array>

#include "platform/Platform.hpp"

namespace om {

namespace {

GLuint compile(GLenum kind, const std::string& text) {
  const GLuint shader = glCreateShader(kind);
  const char* const source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint done = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (done != 0) return shader;
  std::array<char, 1024> log = {};
  glGetShaderInfoLog(shader, log.size(), nullptr, log.data());
  diagnostic(std::string("shader refused: ") + log.data());
  // A refused shader is deleted here, so the caller has only 0 to deal with.
  glDeleteShader(shader);
  return 0;
}

}  // namespace

unsigned makeShader(const std::string& vertices, const std::string& pixels) {
  const GLuint first = compile(GL_VERTEX_SHADER, vertices);
  const GLuint second = compile(GL_FRAGMENT_SHADER, pixels);
  GLuint program = 0;
  if (first != 0 && second != 0) {
    program = glCreateProgram();
    glAttachShader(program, first);
    glAttachShader(program, second);
    glLinkProgram(program);
    GLint done = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &done);
    if (done == 0) {
      diagnostic("shader refused: its halves do not fit");
      glDeleteProgram(program);
      program = 0;
    }
  }
  // Runs on success and failure alike: 0 is ignored, and a shader attached to a living program
  // stays until that program goes.
  glDeleteShader(first);
  glDeleteShader(second);
  return program;
}

}  // namespace om
