#include "platform/drawing/Renderer.hpp"

#include <cmath>
#include <numeric>

#include "platform/display/Stage.hpp"
#include "platform/display/StageFit.hpp"
#include "platform/drawing/Painter.hpp"
#include "platform/drawing/Tracker.hpp"

namespace om {

namespace {

// Drawings between two looks for bitmaps that are no longer used, and for those that are yet to be made.
constexpr unsigned SWEEPS = 64;
constexpr unsigned PREPARES = 20;

// Something small may move all the time: a drawing of so little is as good as none.
bool isLittle(const std::vector<Rect>& places, const Rect& window) {
  constexpr double LITTLE = 0.2;
  const double pixels = std::accumulate(places.begin(), places.end(), 0.0,
                                        [](double sum, const Rect& place) { return sum + place.width * place.height; });
  return pixels < LITTLE * window.width * window.height;
}

// That are covered in full.
Rect wholePixelsIn(const Rect& rect) {
  constexpr double EXACT = 1e-6;
  const double left = std::ceil(rect.left() - EXACT);
  const double top = std::ceil(rect.top() - EXACT);
  return {left, top, std::floor(rect.right() + EXACT) - left, std::floor(rect.bottom() + EXACT) - top};
}

// A window of an unusual shape goes on as the stage ends: above and below in the colour of its corners, beside it row
// by row.
void drawBeyond(Image& window, const Rect& stage) {
  Canvas canvas(window);
  const Rect all = window.bounds();
  const auto bar = [&](const Rect& place, const Rect& from) {
    if (place.empty()) return;
    canvas.clear(place);
    canvas.draw(window, place, from, 1, false);
  };
  const double last = stage.right() - 1;
  bar({0, stage.y, stage.x, stage.height}, {stage.x, stage.y, 1, stage.height});
  bar({stage.right(), stage.y, all.right() - stage.right(), stage.height}, {last, stage.y, 1, stage.height});
  bar({0, 0, all.width, stage.y}, {stage.x, stage.y, 1, 1});
  bar({0, stage.bottom(), all.width, all.bottom() - stage.bottom()}, {stage.x, stage.bottom() - 1, 1, 1});
}

}  // namespace

struct Renderer::State {
  std::optional<Shown> stage;
  Rect window;
  Painter::Memory memory;
  unsigned time = 0;
  unsigned preparedAt = 0;  // when all had its bitmaps

  void sweep();
  void prepare(Stage& object, const Matrix& place, bool busy) {
    if (Painter(memory, place.a, time).prepare(window, *stage, object, place, busy)) preparedAt = time;
  }
};

// Throws away what has not been used for a while, and for less when there is too much.
void Renderer::State::sweep() {
  constexpr unsigned LONG = 360;
  if (time % SWEEPS != 0 && memory.used <= memory.limit) return;
  for (unsigned unused = LONG; unused > 0; unused /= 4) {
    memory.used = stage->sweep(time > unused ? time - unused : 0);
    if (memory.used <= memory.limit) return;
  }
}

Renderer::Renderer() : _state(std::make_unique<State>()) {}

Renderer::~Renderer() = default;

std::vector<Rect> Renderer::draw(Stage& stage, Image& window) {
  auto& [shown, size, memory, time, preparedAt] = *_state;
  const Rect all = window.bounds();
  const Matrix place = stageToWindow(all.width, all.height);
  const bool fresh = !shown || !shown->isOf(stage) || size != all;
  if (fresh) {
    constexpr std::size_t LEAST = 32 << 20;  // bytes for the bitmaps
    const auto whole = static_cast<std::size_t>(all.width * all.height) * 4;
    shown.emplace(stage);
    size = all;
    memory = {std::max(4 * whole, LEAST), whole * 4 / 3};
  } else if (shown->revision == stage._revision && !shown->restless) {
    if (preparedAt != time) _state->prepare(stage, place, false);
    return {};
  }
  ++time;
  const Rect seen = wholePixelsIn(place.map(Stage::WIDE)).common(all);
  ChangedArea changes(seen);
  if (fresh) {
    Canvas(window).clear(all);
    changes.add(all);
  }
  Tracker(changes, place.a, time).followTop(*shown, stage, place);
  // The first picture is wanted soon, and one of another size may not stay.
  Painter(memory, place.a, time).paint(window, changes.places(), *shown, stage, place, !fresh);
  _state->sweep();
  if (time - preparedAt >= PREPARES) _state->prepare(stage, place, !isLittle(changes.places(), all));
  const Rect changed = around(changes.places());
  const bool reachesEdge = changed != changed.common(seen.grown(-1));
  if (seen == all || !reachesEdge) return changes.places();
  drawBeyond(window, seen);
  return {all};
}

bool Renderer::restless() const {
  return _state->stage && (_state->stage->restless || _state->preparedAt != _state->time);
}

Ref<Image> Renderer::capture(Sprite& object, const Rect& part, double scale, bool transparent) {
  auto image =
      make<Image>(static_cast<int>(std::ceil(part.width * scale)), static_cast<int>(std::ceil(part.height * scale)));
  const Rect all = image->bounds();
  const Matrix place = Matrix::scale(scale, scale) * Matrix::translation(-part.x, -part.y);
  Shown shown(object);
  ChangedArea changes(all);
  Tracker(changes, scale, 1).followTop(shown, object, place);
  Painter::Memory nothingKept;
  Painter(nothingKept, scale, 1).paint(*image, {all}, shown, object, place, false);
  if (transparent) return image;
  auto opaque = make<Image>(image->width(), image->height());
  Canvas canvas(*opaque);
  canvas.fill(Path().rect(all), {0xFFFFFF});
  canvas.draw(*image, all);
  return opaque;
}

}  // namespace om
