#pragma once

#include <array>

#include "platform/scene/World.hpp"

namespace om {

// Draws worlds with OpenGL ES 2.
class CardPainter {
 public:
  // Whether the graphics card can do it.
  bool start();
  void draw(const World& world, int width, int height) const;

 private:
  enum Input : std::size_t { View, Place, Turned, Tone, Alpha, Lit, INPUTS };
  // A program on the graphics card, for plain surfaces or for those with a picture.
  struct Shader {
    bool start(bool picture);
    unsigned program = 0;
    std::array<int, INPUTS> inputs = {};  // their places in it
    Mesh::Fields fields = {};
  };
  void draw(const World::Surface& surface, const glm::mat4& view) const;

  std::array<Shader, 2> _shaders;
};

}  // namespace om
