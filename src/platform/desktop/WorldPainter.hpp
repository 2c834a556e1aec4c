#pragma once

#include <span>
#include <unordered_map>
#include <vector>

#include "platform/desktop/Facet.hpp"
#include "platform/desktop/FilledSquares.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/scene/World.hpp"

namespace om {

// Draws worlds where the processor has to do it all.
class WorldPainter {
 public:
  // Where a picture of this size would differ from the last one that was asked about.
  Rect follow(World& world, int width, int height);
  // That part of it.
  void paint(Image& picture, const Rect& part) { paint(picture, part, nullptr, nullptr); }
  // Over it `above`, beneath which nothing is drawn where that is solid.
  void paint(Image& picture, const Rect& part, const Image* above, const FilledSquares* filled);

  // Makes for about so long what takes long when it is first seen. Whether all is ready.
  static bool prepare(const World& world, double seconds);

 private:
  // What the picture shows of a model.
  struct Drawn {
    Ref<Mesh> mesh;
    Material material;
    glm::mat4 place;
    float alpha;
    Rect outline;
    friend bool operator==(const Drawn&, const Drawn&) = default;
  };
  // One that is painted, in triangles.
  struct Covering {
    const World::Surface* surface = nullptr;
    Finish finish;
    std::vector<Facet> facets;
  };
  void coverAll(std::span<Covering> coverings) const;
  void cover(Covering& covering) const;

  std::unordered_map<const Model*, Drawn> _drawn;
  std::vector<World::Surface> _surfaces;
  std::vector<Covering> _coverings;
  glm::mat4 _view{0};
  glm::vec2 _size{0};
};

}  // namespace om
