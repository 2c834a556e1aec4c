/*
 * Works out the triangle surfaces that models show and sends them to the graphics card. Each shape
 * is put together point by point in a Builder, whose finished lists move into a Mesh; the ball is
 * a lathe with a half circle for its profile. The shapes list the corners of their triangles
 * clockwise as seen from outside, and culling depends on that order. The card's buffers are filled
 * at the first draw and used again afterwards.
 */
#include "platform/scene/Mesh.hpp"

#include <GLES2/gl2.h>

#include <array>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <utility>

namespace om {

namespace {

using Vertex = Mesh::Vertex;

// Puts vertices together and remembers their triangles.
class Builder {
 public:
  // The index has 16 bits, so a mesh can hold 65536 vertices at most.
  std::uint16_t add(const Vertex& vertex) {
    _vertices.push_back(vertex);
    return static_cast<std::uint16_t>(_vertices.size() - 1);
  }
  [[nodiscard]] std::size_t size() const { return _vertices.size(); }
  void triangle(std::uint16_t a, std::uint16_t b, std::uint16_t c) { _triangles.insert(_triangles.end(), {a, b, c}); }
  // Corners from the top left on, clockwise as they are seen.
  void square(const std::array<glm::vec3, 4>& corners, const glm::vec3& outwards) {
    const std::array<glm::vec2, 4> picture = {{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
    std::array<std::uint16_t, 4> at = {};
    for (std::size_t i = 0; i < corners.size(); ++i) at.at(i) = add({corners.at(i), outwards, picture.at(i)});
    triangle(at[0], at[1], at[2]);
    triangle(at[0], at[2], at[3]);
  }
  Ref<Mesh> build() { return make<Mesh>(std::move(_vertices), std::move(_triangles)); }

 private:
  std::vector<Vertex> _vertices;
  std::vector<std::uint16_t> _triangles;
};

// A side of a box by the directions in which its picture runs to the right and up.
struct Side {
  glm::vec3 right;
  glm::vec3 up;
  glm::vec3 outwards;
};
// In each row the cross product of right and up points against outwards, so one order of corners
// suits all six sides. The first row faces the viewer, because z grows away from there.
constexpr std::array<Side, 6> SIDES = {{{{1, 0, 0}, {0, 1, 0}, {0, 0, -1}},
                                        {{-1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
                                        {{0, 0, 1}, {0, 1, 0}, {1, 0, 0}},
                                        {{0, 0, -1}, {0, 1, 0}, {-1, 0, 0}},
                                        {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}},
                                        {{1, 0, 0}, {0, 0, -1}, {0, -1, 0}}}};

// Of a ring around the upright axis; a full turn ends where it began, with the picture's other edge.
glm::vec3 around(float part) {
  // Begins nearest the viewer and goes to the right: part 0 gives (0, 0, -1), part 0.25 gives (1,
  // 0, 0).
  const float angle = part * glm::two_pi<float>();
  return {std::sin(angle), 0, -std::cos(angle)};
}

}  // namespace

Mesh::Mesh(std::vector<Vertex> vertices, std::vector<std::uint16_t> triangles)
    : _vertices(std::move(vertices)), _triangles(std::move(triangles)) {
  // Without vertices there is no first one to start from, and both corners stay at 0.
  if (_vertices.empty()) return;
  _least = _most = _vertices.front().position;
  for (const Vertex& vertex : _vertices) {
    _least = glm::min(_least, vertex.position);
    _most = glm::max(_most, vertex.position);
  }
}

Mesh::~Mesh() {
  if (_vertexBuffer == 0) return;
  glDeleteBuffers(1, &_vertexBuffer);
  glDeleteBuffers(1, &_triangleBuffer);
}

// Each side is a net that is close where it bends. Its points lie on a box of edge 2 and are drawn to where a ball in
// each corner, drawn out as the rounding says, lets them.
Ref<Mesh> Mesh::box(const glm::vec3& size, const glm::vec3& rounding) {
  constexpr std::array<float, 4> BEND = {1, 0.577F, 0.268F, 0};  // tangents of even steps
  constexpr std::size_t POINTS = 2 * BEND.size();
  const glm::vec3 half = size * 0.5F;
  // At least 0.01, as the normals are divided by it; at most half, or the core would turn
  // negative.
  const glm::vec3 ball = glm::clamp(rounding, glm::vec3(0.01F), half);
  const glm::vec3 core = half - ball;
  // From -1 to 1: how far into the bend, and on which side of the core.
  const auto bend = [&](std::size_t i) { return i < BEND.size() ? -BEND.at(i) : BEND.at(POINTS - 1 - i); };
  // With 8 points a line the bends are -1, -0.577, -0.268, 0, 0, 0.268, 0.577, 1, and the ends
  // four times -1, then four times 1. Points 3 and 4 thus stand at the two ends of the core, with
  // the flat middle of the side between them.
  const auto end = [&](std::size_t i) { return i < BEND.size() ? -1.0F : 1.0F; };
  Builder builder;
  for (const auto& [right, up, outwards] : SIDES) {
    const auto first = static_cast<std::uint16_t>(builder.size());
    for (std::size_t i = 0; i < POINTS * POINTS; ++i) {
      const std::size_t column = i % POINTS;
      const std::size_t row = i / POINTS;
      const glm::vec3 corner = outwards + right * end(column) + up * end(row);
      // At the edge of a side the bend is 1 or -1, and the neighbouring side comes to the same
      // direction there, so the two meet without a gap or a crease in the light.
      const glm::vec3 way = glm::normalize(outwards + right * bend(column) + up * bend(row));
      // The point before it is drawn in to the ball. At the outermost bend core and ball add up to
      // half, so flat / half reaches 1 and the picture goes right to the edge.
      const glm::vec3 flat = corner * core + (outwards + right * bend(column) + up * bend(row)) * ball;
      const glm::vec2 picture{glm::dot(flat / half, right), -glm::dot(flat / half, up)};
      // Dividing by ball gives the normal of a ball stretched differently in each direction; way
      // alone would be right only for equal rounding.
      builder.add({corner * core + way * ball, glm::normalize(way / ball), picture * 0.5F + 0.5F});
    }
    for (std::size_t i = 0; i < POINTS * (POINTS - 1); ++i) {
      if (i % POINTS == POINTS - 1) continue;
      const auto at = static_cast<std::uint16_t>(first + i);
      const auto above = static_cast<std::uint16_t>(at + POINTS);
      builder.triangle(above, above + 1, at + 1);
      builder.triangle(above, at + 1, at);
    }
  }
  return builder.build();
}

Ref<Mesh> Mesh::plane(float width, float depth) {
  Builder builder;
  const float x = width / 2;
  const float z = depth / 2;
  builder.square({{{-x, 0, z}, {x, 0, z}, {x, 0, -z}, {-x, 0, -z}}}, {0, 1, 0});
  return builder.build();
}

Ref<Mesh> Mesh::disc(float radius, float height) {
  constexpr int CORNERS = 32;
  Builder builder;
  for (const float up : {1.0F, -1.0F}) {
    const glm::vec3 middle{0, up * height / 2, 0};
    const auto centre = builder.add({middle, {0, up, 0}, {0.5F, 0.5F}});
    std::uint16_t last = 0;
    for (int i = 0; i <= CORNERS; ++i) {
      const glm::vec3 edge = around(static_cast<float>(i) / CORNERS);
      const auto next = builder.add({middle + edge * radius, {0, up, 0}, {0.5F + edge.x / 2, 0.5F - edge.z / 2}});
      // The ring runs anticlockwise when seen from above, so the top swaps the two, and the bottom
      // takes them as they come.
      if (i > 0) builder.triangle(centre, up > 0 ? next : last, up > 0 ? last : next);
      last = next;
    }
  }
  // The rim needs vertices of its own, because its normals point sideways and those of the faces
  // up or down.
  std::array<std::uint16_t, 2> last = {};
  for (int i = 0; i <= CORNERS; ++i) {
    const glm::vec3 edge = around(static_cast<float>(i) / CORNERS);
    const glm::vec3 rise{0, height / 2, 0};
    const glm::vec2 rim{0.5F + edge.x * 0.49F, 0.5F - edge.z * 0.49F};
    const std::array next = {builder.add({edge * radius + rise, edge, rim}),
                             builder.add({edge * radius - rise, edge, rim})};
    if (i > 0) {
      builder.triangle(last[0], next[0], next[1]);
      builder.triangle(last[0], next[1], last[1]);
    }
    last = next;
  }
  return builder.build();
}

Ref<Mesh> Mesh::lathe(const std::vector<glm::vec2>& profile, int sides, const std::vector<glm::vec3>& colours) {
  Builder builder;
  std::vector<std::uint16_t> last;
  for (int i = 0; i <= sides; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(sides);
    const glm::vec3 edge = around(part);
    std::vector<std::uint16_t> next;
    for (std::size_t k = 0; k < profile.size(); ++k) {
      const glm::vec2 along = profile[std::min(k + 1, profile.size() - 1)] - profile[k > 0 ? k - 1 : 0];
      // At a right angle to the profile: straight up, (0, 1), gives (1, 0), away from the axis.
      // That is why the points must go from the bottom up. Where the points on both sides coincide
      // there is no direction, and up is taken.
      const glm::vec2 out = glm::length(along) > 0 ? glm::normalize(glm::vec2(along.y, -along.x)) : glm::vec2(0, 1);
      // Counts points, not distance, and needs at least two of them to divide by.
      const float height = static_cast<float>(k) / static_cast<float>(profile.size() - 1);
      next.push_back(builder.add({edge * profile[k].x + glm::vec3(0, profile[k].y, 0),
                                  edge * out.x + glm::vec3(0, out.y, 0),
                                  {part, 1 - height},
                                  k < colours.size() ? colours[k] : glm::vec3(1)}));
    }
    for (std::size_t k = 0; i > 0 && k + 1 < profile.size(); ++k) {
      builder.triangle(last[k], last[k + 1], next[k + 1]);
      builder.triangle(last[k], next[k + 1], next[k]);
    }
    last = std::move(next);
  }
  return builder.build();
}

Ref<Mesh> Mesh::ball(float radius) {
  constexpr int STEPS = 12;
  std::vector<glm::vec2> profile;
  for (int i = 0; i <= STEPS; ++i) {
    // From the lower pole to the upper in steps of 15 degrees: step 0 gives (0, -radius), step 6
    // gives (radius, 0).
    const float angle = glm::pi<float>() * static_cast<float>(i) / STEPS;
    profile.push_back(radius * glm::vec2(std::sin(angle), -std::cos(angle)));
  }
  return lathe(profile, 2 * STEPS);
}

void Mesh::draw(const Fields& fields) {
  const auto bytes = [](const auto& list) { return static_cast<GLsizeiptr>(list.size() * sizeof(list.front())); };
  const bool fresh = _vertexBuffer == 0;
  if (fresh) {
    glGenBuffers(1, &_vertexBuffer);
    glGenBuffers(1, &_triangleBuffer);
  }
  // Attribute pointers refer to the buffer bound at that moment, so binding comes before them, at
  // every draw.
  glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _triangleBuffer);
  if (fresh) {
    glBufferData(GL_ARRAY_BUFFER, bytes(_vertices), _vertices.data(), GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, bytes(_triangles), _triangles.data(), GL_STATIC_DRAW);
  }
  const auto field = [](int place, int numbers, std::uintptr_t offset) {
    // A program that does not use a field has no place for it, such as the picture on plain
    // surfaces.
    if (place < 0) return;
    const auto at = static_cast<unsigned>(place);
    glEnableVertexAttribArray(at);
    // NOLINTNEXTLINE(performance-no-int-to-ptr): the interface wants a distance as a pointer
    glVertexAttribPointer(at, numbers, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
  };
  field(fields.position, 3, offsetof(Vertex, position));
  field(fields.outwards, 3, offsetof(Vertex, outwards));
  field(fields.picture, 2, offsetof(Vertex, picture));
  field(fields.colour, 3, offsetof(Vertex, colour));
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(_triangles.size()), GL_UNSIGNED_SHORT, nullptr);
  // Switched off again, since the next program may have its fields at other places.
  for (const int place : {fields.position, fields.outwards, fields.picture, fields.colour}) {
    if (place >= 0) glDisableVertexAttribArray(static_cast<unsigned>(place));
  }
}

}  // namespace om
