/*
 * Starts all its sparks and their fading in the constructor and then runs by itself: two groups
 * fly out from opposite corners, and the node empties itself when it has faded.
 */
#include "view/mastery/Sparks.hpp"

#include <cmath>

#include "utils/MathUtil.hpp"
#include "view/mastery/Surfaces.hpp"

namespace om {
namespace {

constexpr int COUNT = 90;
constexpr float SIZE = 4.48F;
constexpr int PICTURES = 6;
constexpr int STARS = 5;  // the picture for a new stage
constexpr double START = 0.5;

}  // namespace

Sparks::Sparks(bool stageCelebration) {
  const int picture = stageCelebration ? STARS : 1 + static_cast<int>(MathUtil::random() * PICTURES);
  const Material material{.texture = pictureTexture("particle" + std::to_string(picture), {-32, -32, 64, 64}, 64),
                          .lit = false,
                          .transparent = true};
  const auto mesh = Mesh::plane(SIZE, SIZE);
  for (int i = 0; i < COUNT; ++i) {
    const float side = i < COUNT / 2 ? -50 : 50;
    // Each group of 45 goes once round in steps of 8 degrees, with chance only inside a step:
    // number 46 is the second of its group and flies at 8 to 16 degrees.
    const double angle = MathUtil::degreeToRad(8 * (i % (COUNT / 2)) + 8 * MathUtil::random());
    const auto reach = [] { return 75 + 75 * MathUtil::random(); };
    const glm::vec3 to{reach() * std::cos(angle), reach() * std::sin(angle), -150 + 300 * MathUtil::random()};
    const auto spark = add(make<Model>(mesh, material));
    spark->setTurn({-90, 0, 0});
    spark->setPosition({side, -20, side});
    spark->moveTo(to, {.seconds = 2, .delay = START});
  }
  if (!stageCelebration) setAlpha(0);
  // Once they can't be seen, they keep nothing moving.
  const auto vanish = [this] { fadeTo(0, {.seconds = 0.25, .delay = 0.25, .then = [this] { removeAll(); }}); };
  // Full at 1 second and faded out at 1.5, while the flights would last until 2.5.
  fadeTo(1, {.seconds = 0.5, .delay = START, .then = vanish});
}

}  // namespace om
