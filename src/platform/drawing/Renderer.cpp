#include "platform/drawing/Renderer.hpp"

#include <cmath>

#include "platform/display/Stage.hpp"
#include "platform/display/StageFit.hpp"
#include "platform/drawing/Painter.hpp"
#include "platform/drawing/Tracker.hpp"

namespace om {

struct Renderer::State {
  std::optional<Shown> stage;
  Rect window;
  Painter::Memory memory;
  unsigned time = 0;

  void sweep();
};

// Throws away what has not been used for a while, and for less when there is too much.
void Renderer::State::sweep() {
  constexpr unsigned OFTEN = 64;
  constexpr unsigned LONG = 600;
  if (time % OFTEN != 0 && memory.used <= memory.limit) return;
  for (unsigned unused = LONG; unused > 0; unused /= 4) {
    memory.used = stage->sweep(time > unused ? time - unused : 0);
    if (memory.used <= memory.limit) return;
  }
}

Renderer::Renderer() : _state(std::make_unique<State>()) {}

Renderer::~Renderer() = default;

Rect Renderer::draw(Stage& stage, Image& window) {
  auto& [shown, size, memory, time] = *_state;
  const Rect all = window.bounds();
  const bool fresh = !shown || !shown->isOf(stage) || size != all;
  if (fresh) {
    constexpr std::size_t WINDOWS = 3;  // that the bitmaps may take together
    shown.emplace(stage);
    size = all;
    memory = {static_cast<std::size_t>(all.width * all.height) * 4 * WINDOWS, 0};
  } else if (shown->revision == stage._revision && !shown->restless) {
    return {};
  }
  ++time;
  const Matrix place = stageToWindow(all.width, all.height);
  ChangedArea changes(wholePixels(place.map(Stage::WIDE)).common(all));
  if (fresh) {
    Canvas(window).clear(all);
    changes.add(all);
  }
  Tracker(changes, place.a, time).followTop(*shown, stage, place);
  Painter painter(memory, place.a, time);
  for (const Rect& part : changes.places()) painter.paint(window, part, *shown, stage, place);
  _state->sweep();
  return fresh ? all : changes.around();
}

bool Renderer::restless() const { return _state->stage && _state->stage->restless; }

Ref<Image> Renderer::capture(Sprite& object, const Rect& part, double scale, bool transparent) {
  auto image =
      make<Image>(static_cast<int>(std::ceil(part.width * scale)), static_cast<int>(std::ceil(part.height * scale)));
  const Rect all = image->bounds();
  const Matrix place = Matrix::scale(scale, scale) * Matrix::translation(-part.x, -part.y);
  Shown shown(object);
  ChangedArea changes(all);
  Tracker(changes, scale, 1).followTop(shown, object, place);
  Painter::Memory nothingKept;
  Painter(nothingKept, scale, 1).paint(*image, all, shown, object, place);
  if (transparent) return image;
  auto opaque = make<Image>(image->width(), image->height());
  Canvas canvas(*opaque);
  canvas.fill(Path().rect(all), {0xFFFFFF});
  canvas.draw(*image, all);
  return opaque;
}

}  // namespace om
