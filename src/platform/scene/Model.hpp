#pragma once

#include "platform/drawing/Paint.hpp"
#include "platform/scene/Mesh.hpp"
#include "platform/scene/Node.hpp"
#include "platform/scene/Texture.hpp"

namespace om {

// Red, green and blue, from 0 to 1.
[[nodiscard]] inline glm::vec3 partsOf(Colour colour) {
  return glm::vec3(colour >> 16U & 255U, colour >> 8U & 255U, colour & 255U) / 255.0F;
}

// What a surface is made of.
struct Material {
  Colour colour = 0xFFFFFF;  // on top of the picture, if there is one
  Ref<Texture> texture = nullptr;
  bool lit = true;           // else it shines by itself
  bool transparent = false;  // its picture has holes or soft edges

  friend bool operator==(const Material&, const Material&) = default;
};

// A node that is seen.
class Model : public Node {
 public:
  Model(Ref<Mesh> mesh, Material material) : _mesh(std::move(mesh)), _material(std::move(material)) {}

  [[nodiscard]] const Ref<Mesh>& mesh() const { return _mesh; }
  [[nodiscard]] const Material& material() const { return _material; }
  void setMaterial(Material material) {
    _material = std::move(material);
    touched();
  }

 private:
  Ref<Mesh> _mesh;
  Material _material;
};

}  // namespace om
