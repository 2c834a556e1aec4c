#pragma once

#include <cairo.h>

#include <memory>
#include <utility>

#include "platform/desktop/PaintQueue.hpp"
#include "platform/drawing/Canvas.hpp"

namespace om {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

// What is drawn waits in the queue: finish() comes before anything that reads the surface, alter() before what changes
// it in another way.
struct Image::Store {
  Surface surface;
  Ref<PaintQueue> queue = nullptr;
  bool fresh = true;  // nothing was ever drawn

  PaintQueue& open() {
    if (!queue) queue = make<PaintQueue>(surface.get(), std::exchange(fresh, false));
    return *queue;
  }
  void finish() {
    if (const auto last = std::exchange(queue, nullptr)) last->carryOut();
  }
  void alter();
};

}  // namespace om
