/*
 * Builds a pawn from turned profiles, a ball and three flat marks, and moves it along a way in
 * hops. The piece itself travels over the board, while its child _body holds the solid parts and
 * makes the leaps. The shadow hangs on the piece and not on _body, so it stays on the ground
 * during a hop. walk ends the sequence under way before it starts another.
 */
#include "view/mastery/GamePiece.hpp"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "view/mastery/Surfaces.hpp"

namespace om {
namespace {

constexpr float SIZE = 0.045F;  // all lengths below are in units of which so many make one of the board
// The lowest height in the profiles. Taking it away from each height puts the foot at 0, on the
// piece's origin.
constexpr float BOTTOM = -523.5F;
constexpr int SIDES = 48;
constexpr float HEAD = 135.6F;  // its radius
// The ball reaches down to 339 - 135.6 = 203.4, which is inside the collar that ends at 237.3.
constexpr float HEAD_AT = 339;
constexpr Colour WOOD = 0xF2705E;
constexpr Colour DARK = 0xD9503F;

struct Part {
  Colour colour;
  std::vector<glm::vec2> profile;  // (radius, height) from the bottom up
};

// Each profile begins and ends at radius 0, which closes the solid. Neighbours overlap a little:
// the body begins at -298, below the foot's top at -286.
std::vector<Part> parts() {
  return {
      {DARK,
       {{0, BOTTOM}, {270, BOTTOM}, {286, -516}, {291.5F, -500}, {291.5F, -310}, {286, -294}, {270, -286}, {0, -286}}},
      {WOOD,
       {{0, -298},
        {280, -292},
        {294, -276},
        {297, -257},
        {280, -236},
        {210, -224},
        {220, -210},
        {210, -196},
        {186, -120},
        {160, -29},
        {132, 60},
        {112, 137},
        {126, 157},
        {118, 172},
        {0, 176}}},
      {DARK, {{0, 169.5F}, {124, 169.5F}, {135.6F, 182}, {135.6F, 225}, {124, 237.3F}, {0, 237.3F}}},
  };
}

}  // namespace

GamePiece::GamePiece() : _body(add(make<Node>())) {
  constexpr glm::vec3 SHADOW_AT{150, 23, 300};
  const auto shadow = add(softShadow(1600, 1200, "PieceShadow"));
  shadow->setPosition(SHADOW_AT);
  shadow->setTurn({0, 30, 0});
  const auto put = [this](const Ref<Mesh>& mesh, Colour colour, float height) {
    _body->add(make<Model>(mesh, Material{.colour = colour}))->setPosition({0, height - BOTTOM, 0});
  };
  for (const auto& [colour, profile] : parts()) put(Mesh::lathe(profile, SIDES), colour, 0);
  put(Mesh::ball(HEAD), WOOD, HEAD_AT);
  addMarks();
  setScale(SIZE);
}

void GamePiece::addMarks() {
  constexpr float SIDE = 256;
  constexpr float HEIGHT = -440 - BOTTOM;
  // Just beyond the foot's largest radius of 291.5, or the marks would sink into it.
  constexpr float OUT = 294;
  const auto plane = Mesh::plane(SIDE, SIDE);
  const Material mark{.texture = pictureTexture("PieceLogo", {-16, -16, 32, 32}, 128), .transparent = true};
  // The parent node turns and the mark is pushed outwards within it, so one offset serves for
  // three sides.
  for (const float degrees : {0.0F, 90.0F, -90.0F}) {
    const auto side = _body->add(make<Node>());
    side->setTurn({0, degrees, 0});
    const auto shown = side->add(make<Model>(plane, mark));
    shown->setPosition({0, HEIGHT, -OUT});
    shown->setTurn({-90, 0, 0});
  }
}

void GamePiece::walk(const std::vector<glm::vec3>& way, double secondsEach, const std::function<void()>& done) {
  release();
  hop(way, secondsEach, done);
}

// Way and done are taken by value, because the coroutine goes on after walk has returned and
// references to its arguments would no longer hold.
Sequence GamePiece::hop(std::vector<glm::vec3> way, double secondsEach, std::function<void()> done) {
  constexpr float HEIGHT = 260;
  for (const glm::vec3& to : way) {
    // Measured before moveTo changes the position. A place where the piece already stands gets no
    // leap, but still takes its full time.
    const bool far = glm::distance(to, position()) > 1;
    moveTo(to, {.seconds = secondsEach, .ease = Ease::QuadInOut});
    if (far) {
      const double half = secondsEach / 2;
      // In the piece's own units: 260 * 0.045 is 11.7 on the board. Half the time goes up, half
      // down.
      _body->moveTo({0, HEIGHT, 0}, {.seconds = half, .then = [body = _body.get(), half] {
                                       body->moveTo({0, 0, 0}, {.seconds = half, .ease = Ease::QuadIn});
                                     }});
    }
    co_await secondsEach;
  }
  // Called without a check, so it must not be empty.
  done();
}

}  // namespace om
