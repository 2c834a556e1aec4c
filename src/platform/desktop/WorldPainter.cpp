/*
 * Paints a world of models on the processor. follow() must come first: it fetches the surfaces and
 * the view, compares them with those of the last time and returns the area that differs. paint()
 * then turns the meshes into facets and paints them in bands of rows, several at once, each with
 * the stage's picture laid over it if there is one. Work is shared out so that no two jobs write
 * to the same covering or the same rows. prepare() stands apart and gets textures ready ahead of
 * time.
 */
#include "platform/desktop/WorldPainter.hpp"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <functional>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <span>
#include <utility>

#include "platform/desktop/InParallel.hpp"
#include "platform/desktop/Pixels.hpp"

namespace om {

namespace {

constexpr int ROWS = 16;  // that are painted at once
constexpr int SPARE = 4;  // a few pixels are reckoned together
// So much is worth waking another processor.
constexpr int MANY_CORNERS = 1000;
constexpr int MANY_PIXELS = 50000;

// Rounded to the nearest, but at least one: with 1000 as many, 1400 gives 1, 1500 gives 2 and 2600
// gives 3.
int jobsFor(int all, int many) { return std::max(1, (all + many / 2) / many); }

// The light is the same as on the graphics card.
glm::vec3 lightOn(const glm::vec3& facing) {
  // Facing straight down gives the first colour, straight up the second.
  const glm::vec3 sky = glm::mix(glm::vec3(0.58, 0.60, 0.68), glm::vec3(0.76, 0.78, 0.82), 0.5F + 0.5F * facing.y);
  static const glm::vec3 SUN = glm::normalize(glm::vec3(-0.35, 0.75, -0.60));
  // A surface turned away from the sun has only the sky's light. The sum can pass 1: facing up,
  // red gets 0.76 + 0.40 * 0.73, about 1.05.
  return sky + glm::vec3(0.40, 0.36, 0.28) * std::max(0.0F, glm::dot(facing, SUN));
}

// Where the way between two corners comes into sight.
Facet::Corner between(const Facet::Corner& one, const Facet::Corner& other) {
  // z + w is 0 on the near plane and positive in sight. With 3 at one corner and -1 at the other,
  // the plane is at 3 / (3 + 1) = 0.75 of the way. Exactly one of the two corners must be in
  // sight, which also keeps the divisor from being 0.
  const float from = one.place.z + one.place.w;
  const float part = from / (from - other.place.z - other.place.w);
  return {glm::mix(one.place, other.place, part), glm::mix(one.tone, other.tone, part),
          glm::mix(one.picture, other.picture, part)};
}

}  // namespace

Rect WorldPainter::follow(World& world, int width, int height) {
  world.drawn();
  _surfaces = world.surfaces(width, height);
  _size = {width, height};
  const glm::mat4 view = world.view(width, height);
  const bool sameView = std::exchange(_view, view) == view;
  // The list is built anew, and what is only in the old one has gone from the world.
  const auto last = std::exchange(_drawn, {});
  Rect changed;
  for (const World::Surface& each : _surfaces) {
    const Model& model = *each.model;
    const Drawn& drawn =
        _drawn.emplace(&model, Drawn{model.mesh(), model.material(), each.place, each.alpha, each.outline})
            .first->second;
    const auto before = last.find(&model);
    if (before != last.end() && before->second == drawn) continue;
    changed = changed.joined(each.outline);
    // A model that has moved changes two places: where it is now and where it was, which must be
    // painted over.
    if (before != last.end()) changed = changed.joined(before->second.outline);
  }
  for (const auto& [model, drawn] : last) {
    if (!_drawn.contains(model)) changed = changed.joined(drawn.outline);
  }
  // Another view moves everything, so the whole picture counts as changed.
  return sameView ? changed : Rect{0, 0, width + 0.0, height + 0.0};
}

void WorldPainter::paint(Image& picture, const Rect& part, const Image* above, const FilledSquares* filled) {
  // Where the stage hides the world, the world needs no painting.
  const Rect open = filled ? filled->openIn(part) : part;
  // Their facets take room that is used again each time.
  std::size_t count = 0;
  for (const World::Surface& each : _surfaces) {
    if (!each.outline.overlaps(open)) continue;
    const auto& texture = each.model->material().texture;
    // The list only grows, so the facets' memory stays for later frames; count tells how many are
    // in use now.
    if (count == _coverings.size()) _coverings.emplace_back();
    Covering& covering = _coverings[count++];
    covering.surface = &each;
    covering.finish = {texture ? &texture->levels() : nullptr, each.alpha, each.clear};
    covering.facets.clear();
  }
  // Only after the loop, as emplace_back may move the coverings.
  const std::span coverings(_coverings.data(), count);
  // All facets are ready before the rows begin; from then on the jobs only read them.
  coverAll(coverings);

  const Pixels pixels(picture);
  const Pixels over(above ? *above : picture);
  const auto paintRows = [&](const Rect& place) {
    // Each thread has its own, and keeps the memory from band to band.
    thread_local std::vector<float> depths;
    const int left = static_cast<int>(place.left());
    const int right = static_cast<int>(place.right());
    const Rows rows{&pixels, &depths, left, right, static_cast<int>(place.top()), static_cast<int>(place.bottom())};
    // Every depth starts at 1, the far end. There is room for a full band, even if the last one is
    // lower.
    depths.assign(static_cast<std::size_t>(right - left) * ROWS + SPARE, 1);
    for (int row = rows.top; row < rows.bottom; ++row) {
      // Opaque black, where no facet comes.
      std::fill(pixels.row(row) + left, pixels.row(row) + right, 0xFF000000U);
    }
    for (const Covering& covering : coverings) {
      if (!covering.surface->outline.overlaps(place)) continue;
      for (const Facet& facet : covering.facets) facet.paint(rows, covering.finish);
    }
  };
  // Rounded up: 100 rows make 7 bands, the last of them 4 rows high.
  const int bands = (static_cast<int>(part.height) + ROWS - 1) / ROWS;
  // An area of 400 by 300 gives (120000 + 25000) / 50000 = 2 jobs, and there are never more jobs
  // than bands.
  const int jobs = std::min(bands, jobsFor(static_cast<int>(part.width * part.height), MANY_PIXELS));
  inParallel(jobs, [&](int job) {
    // Jobs take turns: of two, one paints bands 0, 2, 4 and the other 1, 3, 5, so a crowded part
    // of the picture is shared between them.
    for (int index = job; index < bands; index += jobs) {
      const Rect band = Rect{part.x, part.y + index * ROWS, part.width, ROWS}.common(part);
      if (const Rect rows = band.common(open); !rows.empty()) paintRows(rows);
      // At once, while the pixels are still at hand.
      if (filled) filled->layOver(pixels, over, band);
    }
  });
  // The pixels were written without Cairo, which has to be told before it uses the surface again.
  cairo_surface_mark_dirty(picture.store().surface.get());
}

void WorldPainter::coverAll(std::span<Covering> coverings) const {
  std::size_t corners = 0;
  for (const Covering& each : coverings) corners += each.surface->model->mesh()->vertices().size();
  const int jobs = jobsFor(static_cast<int>(corners), MANY_CORNERS);
  inParallel(jobs, [&](int job) {
    // A job whose number is beyond the last covering finds nothing to do, so more jobs than
    // coverings do no harm.
    for (std::size_t index = job; index < coverings.size(); index += jobs) cover(coverings[index]);
  });
}

void WorldPainter::cover(Covering& covering) const {
  const World::Surface& surface = *covering.surface;
  const Material& material = surface.model->material();
  const Mesh& mesh = *surface.model->mesh();
  const glm::mat4 way = _view * surface.place;
  // What is drawn out to one side turns its surface the other way.
  const glm::mat3 turned = glm::inverseTranspose(glm::mat3(surface.place));
  const glm::vec3 colour = partsOf(material.colour);
  // Each vertex is worked out once, however many triangles share it.
  std::vector<Facet::Corner> corners(mesh.vertices().size());
  std::transform(mesh.vertices().begin(), mesh.vertices().end(), corners.begin(), [&](const Mesh::Vertex& vertex) {
    // The matrix can change the length of the direction, and lightOn() needs it to be 1.
    const glm::vec3 light = material.lit ? lightOn(glm::normalize(turned * vertex.outwards)) : glm::vec3(1);
    return Facet::Corner{way * glm::vec4(vertex.position, 1), vertex.colour * colour * light, vertex.picture};
  });
  const auto add = [&](const Facet::Corner& a, const Facet::Corner& b, const Facet::Corner& c) {
    const Facet facet({&a, &b, &c}, covering.finish, _size);
    if (!facet.empty()) covering.facets.push_back(facet);
  };
  const auto& triangles = mesh.triangles();
  // An incomplete triangle at the end is left out.
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const std::array three = {&corners[triangles[i]], &corners[triangles[i + 1]], &corners[triangles[i + 2]]};
    // In front of the near plane, before the division by w. Corners behind it can't be projected,
    // so they are cut off below.
    const auto inSight = [](const Facet::Corner* corner) { return corner->place.z > -corner->place.w; };
    const auto count = std::count_if(three.begin(), three.end(), inSight);
    if (count == 3) add(*three[0], *three[1], *three[2]);
    if (count == 0 || count == 3) continue;
    // What reaches too near is cut off: a triangle or a square is left.
    const bool alone = count == 1;
    // Finds the corner that differs from the other two: the only one in sight, or the only one out
    // of sight. With yes, no, yes it is the second.
    std::size_t first = 0;
    while (inSight(three.at(first)) != alone) ++first;
    const Facet::Corner& single = *three.at(first);
    // The others follow in their order round the triangle, so the pieces keep its direction of
    // turning.
    const Facet::Corner& next = *three.at((first + 1) % 3);
    const Facet::Corner& last = *three.at((first + 2) % 3);
    const Facet::Corner toNext = between(single, next);
    const Facet::Corner toLast = between(single, last);
    if (alone) {
      add(single, toNext, toLast);
    } else {
      // The square toNext, next, last, toLast is split from toNext to last.
      add(toNext, next, last);
      add(toNext, last, toLast);
    }
  }
}

// Walks the tree from the root and works on each texture until levelMore() returns true. Returns
// false when the time ran out first; the next call starts at the root again.
bool WorldPainter::prepare(const World& world, double seconds) {
  const auto now = std::chrono::steady_clock::now;
  const auto end = now() + std::chrono::duration<double>(seconds);
  const std::function<bool(const Node&)> prepareAll = [&](const Node& node) {
    const auto* const model = dynamic_cast<const Model*>(&node);
    while (model && model->material().texture && !model->material().texture->levelMore()) {
      // The clock is read only after a step, so even a call with no time left gets one step
      // further.
      if (now() > end) return false;
    }
    // Stops at the first child that ran out of time, which ends the whole walk.
    return std::all_of(node.children().begin(), node.children().end(),
                       [&](const Ref<Node>& child) { return prepareAll(*child); });
  };
  return prepareAll(world.root());
}

}  // namespace om
