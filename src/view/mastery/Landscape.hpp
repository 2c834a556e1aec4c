#pragma once

#include <string>
#include <vector>

#include "platform/scene/Model.hpp"

namespace om {

// What is seen around the board and the boxes: ground, sky, and toys of the theme far away, paler with the distance.
class Landscape : public Node {
 public:
  Landscape();

  void show(const std::string& theme);  // one of AppModel::backgroundChoices

 private:
  struct Theme;
  struct Toy;
  static const Theme& themeOf(const std::string& name);
  void addGround(const Theme& theme);
  void addSky(const Theme& theme);
  void addAround(const std::vector<glm::vec2>& profile, const std::vector<glm::vec3>& colours);
  void addToys(const Theme& theme);
  void scatter(const Toy& toy, const Theme& theme);

  std::string _shown;
  Ref<Mesh> _ball = Mesh::ball(1);
  Ref<Mesh> _cone;  // both of radius 1; the cone stands on its origin, 1 high
};

}  // namespace om
