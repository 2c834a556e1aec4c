/*
 * Makes textures and shadow planes from library pictures, and rocks a node by a chain of turns in
 * which each one starts the next when it ends.
 */
#include "view/mastery/Surfaces.hpp"

#include <cmath>

#include "platform/pictures/Picture.hpp"
#include "utils/MathUtil.hpp"

namespace om {
namespace {

constexpr float FIRST_SWING = 25;  // degrees
constexpr float LAST_SWING = 2;
constexpr float LESS = 0.8F;

void swing(Node& node, double seconds, float degrees) {
  // From 25 degrees the turns go to -25, 20, -16, 12.8 and so on; the thirteenth would be below 2
  // degrees, so it goes to 0 and starts no other.
  const bool last = std::abs(degrees) < LAST_SWING;
  const std::function<void()> next = [&node, seconds, degrees] { swing(node, seconds, -degrees * LESS); };
  node.turnTo({node.turn().x, last ? 0 : degrees, node.turn().z},
              {.seconds = seconds, .ease = Ease::SineInOut, .then = last ? nullptr : next});
}

}  // namespace

Ref<Texture> pictureTexture(const std::string& name, const Rect& part, int pixels) {
  return Texture::later(make<Picture>(name), part, pixels, pixels);
}

Ref<Model> softShadow(float width, float depth, const std::string& picture) {
  constexpr int PIXELS = 64;
  const Material dark{.texture = pictureTexture(picture, {0, 0, 200, 150}, PIXELS), .lit = false, .transparent = true};
  return make<Model>(Mesh::plane(width, depth), dark);
}

void rock(Node& node) { swing(node, MathUtil::randomIntBetween(6, 9) / 10.0, -FIRST_SWING); }

}  // namespace om
