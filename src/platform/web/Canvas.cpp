#include "platform/drawing/Canvas.hpp"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "platform/web/CanvasCalls.hpp"
#include "platform/web/Store.hpp"

namespace om {

namespace {

// Canvas.js reads the steps as they lie in memory.
static_assert(sizeof(Path::Step) == 56 && offsetof(Path::Step, control1) == 8 && offsetof(Path::Step, to) == 40);

constexpr int MOST_REPEATS = 1000;

unsigned rgba(Colour colour, double alpha) {
  return colour << 8U | static_cast<unsigned>(std::lround(std::clamp(alpha, 0.0, 1.0) * 255));
}

// The span of the path along the gradient, in lengths of the gradient.
std::pair<int, int> repeats(const Gradient& gradient, const Rect& bounds) {
  const Point way = gradient.to - gradient.from;
  const double square = way.x * way.x + way.y * way.y;
  if (square == 0) return {0, 1};
  double first = 0;
  double last = 1;
  for (const Point corner : {Point{bounds.left(), bounds.top()}, Point{bounds.right(), bounds.top()},
                             Point{bounds.left(), bounds.bottom()}, Point{bounds.right(), bounds.bottom()}}) {
    const Point from = corner - gradient.from;
    const double at = (from.x * way.x + from.y * way.y) / square;
    first = std::min(first, at);
    last = std::max(last, at);
  }
  const int begin = std::max(static_cast<int>(std::floor(first)), -MOST_REPEATS);
  return {begin, std::min(static_cast<int>(std::ceil(last)), begin + MOST_REPEATS)};
}

// As Canvas.js wants it. The browser's gradients do not repeat, so one that does is written out over the whole shape.
std::vector<double> flat(const Paint& paint, const Rect& bounds) {
  if (!paint.gradient) return {};
  const Gradient& gradient = *paint.gradient;
  const auto [begin, end] = gradient.repeats ? repeats(gradient, bounds) : std::pair(0, 1);
  const Point way = gradient.to - gradient.from;
  const Point from = gradient.from + way * begin;
  const Point to = gradient.from + way * end;
  std::vector<double> result = {from.x, from.y, to.x, to.y, static_cast<double>(gradient.stops.size()) * (end - begin)};
  for (int time = 0; time < end - begin; ++time) {
    for (const GradientStop& stop : gradient.stops) {
      result.push_back(std::clamp((time + stop.at) / (end - begin), 0.0, 1.0));
      result.push_back(rgba(stop.colour, stop.alpha * paint.alpha));
    }
  }
  return result;
}

const double* orNull(const std::vector<double>& numbers) { return numbers.empty() ? nullptr : numbers.data(); }

}  // namespace

struct Canvas::State {
  struct Look {
    Matrix matrix;
    Rect clip;  // the box around it, in pixels of the target
  };
  struct Layer {
    int number;
    Point corner;  // in the target
    double alpha = 1;
    int width = 0;
    int height = 0;
  };

  Look now;
  std::vector<Look> saved;
  std::vector<Layer> layers;  // the target is the first

  [[nodiscard]] int number() const { return layers.back().number; }
  void apply() const {
    const Point corner = layers.back().corner;
    const Matrix& m = now.matrix;
    canvasTransform(number(), m.a, m.b, m.c, m.d, m.tx - corner.x, m.ty - corner.y);
  }
};

Canvas::Canvas(Image& target) : _state(std::make_unique<State>()) {
  _state->now.clip = target.bounds();
  _state->layers.push_back({target.store().number, {}});
  canvasSave(_state->number());
  _state->apply();
}

Canvas::Canvas(Image& target, Canvas& /*other*/) : Canvas(target) {}

Canvas::~Canvas() {
  while (_state->layers.size() > 1) endGroup();
  while (!_state->saved.empty()) restore();
  canvasRestore(_state->number());
}

void Canvas::save() {
  _state->saved.push_back(_state->now);
  canvasSave(_state->number());
}

void Canvas::restore() {
  if (_state->saved.empty()) return;
  _state->now = _state->saved.back();
  _state->saved.pop_back();
  canvasRestore(_state->number());
}

void Canvas::transform(const Matrix& matrix) { setTransform(_state->now.matrix * matrix); }

void Canvas::setTransform(const Matrix& matrix) {
  _state->now.matrix = matrix;
  _state->apply();
}

void Canvas::clip(const Rect& rect) {
  _state->now.clip = _state->now.clip.common(_state->now.matrix.map(rect));
  canvasClip(_state->number(), rect.x, rect.y, rect.width, rect.height);
}

void Canvas::clear(const Rect& rect) { canvasClear(_state->number(), rect.x, rect.y, rect.width, rect.height); }

void Canvas::fill(const Path& path, const Paint& paint) {
  const auto gradient = flat(paint, paint.gradient ? path.bounds() : Rect{});
  canvasFill(_state->number(), path.steps().data(), static_cast<int>(path.steps().size()),
             rgba(paint.colour, paint.alpha), orNull(gradient));
}

void Canvas::stroke(const Path& path, const Pen& pen) {
  const auto gradient = flat(pen.paint, pen.paint.gradient ? path.bounds().grown(pen.width) : Rect{});
  canvasStroke(_state->number(), path.steps().data(), static_cast<int>(path.steps().size()),
               rgba(pen.paint.colour, pen.paint.alpha), orNull(gradient), pen.width, pen.roundEnds, pen.dashes.data(),
               static_cast<int>(pen.dashes.size()));
}

void Canvas::draw(const Image& image, const Rect& target, const Rect& part, double alpha, bool smooth) {
  const Rect from = part.empty() ? image.bounds() : part;
  canvasDraw(_state->number(), image.store().number, target.x, target.y, target.width, target.height, from.x, from.y,
             from.width, from.height, std::clamp(alpha, 0.0, 1.0), smooth);
}

void Canvas::beginGroup(double alpha) {
  save();
  const Rect& clip = _state->now.clip;
  const Point corner = {std::floor(clip.left()), std::floor(clip.top())};
  const int width = std::max(1, static_cast<int>(std::ceil(clip.right()) - corner.x));
  const int height = std::max(1, static_cast<int>(std::ceil(clip.bottom()) - corner.y));
  _state->layers.push_back({layerTake(width, height), corner, std::clamp(alpha, 0.0, 1.0), width, height});
  canvasSave(_state->number());
  _state->apply();
}

void Canvas::endGroup() {
  if (_state->layers.size() < 2) return;
  const State::Layer layer = _state->layers.back();
  canvasRestore(layer.number);
  _state->layers.pop_back();
  setTransform({});
  canvasDraw(_state->number(), layer.number, layer.corner.x, layer.corner.y, layer.width, layer.height, 0, 0,
             layer.width, layer.height, layer.alpha, false);
  layerGiveBack(layer.number);
  restore();
}

}  // namespace om
