#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "platform/display/Ref.hpp"

namespace om {

// A surface of triangles, shared by all who look alike. The picture on it runs from (0, 0) at its top left to (1, 1).
class Mesh {
 public:
  struct Vertex {
    glm::vec3 position;
    glm::vec3 outwards;  // decides how light falls on it
    glm::vec2 picture;
    glm::vec3 colour{1};  // on top of the material's
  };

  // Three indices a triangle.
  Mesh(std::vector<Vertex> vertices, std::vector<std::uint16_t> triangles);
  ~Mesh();
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  // All are centred on their origin.
  // Every side shows the whole picture. The edges are soft; the rounding is as long as its part says in each direction,
  // at most half the box.
  static Ref<Mesh> box(const glm::vec3& size, const glm::vec3& rounding);
  static Ref<Mesh> plane(float width, float depth);   // lies flat; seen from above, its top is far away
  static Ref<Mesh> disc(float radius, float height);  // lies flat, like a coin
  static Ref<Mesh> ball(float radius);
  // Turned on a lathe about y: the points are (radius, height) from the bottom up.
  // Given colours for them, it changes from one to the next.
  static Ref<Mesh> lathe(const std::vector<glm::vec2>& profile, int sides = 32,
                         const std::vector<glm::vec3>& colours = {});

  [[nodiscard]] const glm::vec3& least() const { return _least; }  // corners of the box around it
  [[nodiscard]] const glm::vec3& most() const { return _most; }

  [[nodiscard]] const std::vector<Vertex>& vertices() const { return _vertices; }
  [[nodiscard]] const std::vector<std::uint16_t>& triangles() const { return _triangles; }

  // Places of the vertices' fields in the program on the graphics card; below 0 those that it leaves out.
  struct Fields {
    int position = 0;
    int outwards = 0;
    int picture = 0;
    int colour = 0;
  };
  // Needs OpenGL ES 2.
  void draw(const Fields& fields);

 private:
  std::vector<Vertex> _vertices;
  std::vector<std::uint16_t> _triangles;
  glm::vec3 _least{0};
  glm::vec3 _most{0};
  unsigned _vertexBuffer = 0;  // made when first drawn
  unsigned _triangleBuffer = 0;
};

}  // namespace om
