/*
 * Collects drawing steps for a picture and later carries them out in horizontal bands on several
 * threads. add() keeps each step with its matrix, clip and reach; carryOut() first completes the
 * pictures that this one draws from, then cuts its own reach into bands. Each band runs through
 * the entries in the order they were added, so that later ones cover earlier ones in every band
 * alike.
 */
#include "platform/desktop/PaintQueue.hpp"

#include <sys/mman.h>
#include <unistd.h>

#include <cmath>
#include <cstdint>
#include <memory>
#include <utility>

#include "platform/desktop/InParallel.hpp"

namespace om {

namespace {

constexpr double BAND = 1 << 17;  // pixels

using Cairo = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

void apply(cairo_t* cairo, const Clip& clip) {
  // From the outside in: cairo_clip can only narrow what is left, and each rectangle is placed by
  // its own matrix.
  if (clip.outer) apply(cairo, *clip.outer);
  const cairo_matrix_t map = cairoMatrix(clip.matrix);
  cairo_set_matrix(cairo, &map);
  cairo_new_path(cairo);
  cairo_rectangle(cairo, clip.rect.x, clip.rect.y, clip.rect.width, clip.rect.height);
  cairo_clip(cairo);
}

// Memory that is first read and then written takes the system several times as long, and threads that do so wait for
// each other.
void touch(unsigned char* begin, std::size_t length) {
  const auto page = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
  // madvise wants the start of a page: with pages of 4096 bytes, address 10000 goes back by 1808
  // to 8192. Neighbouring bands may share a page, which does no harm, as its contents stay. If the
  // system refuses, the pages come at the first write as usual.
  const std::uintptr_t before = reinterpret_cast<std::uintptr_t>(begin) % page;
  madvise(begin - before, length + before, MADV_POPULATE_WRITE);
}

}  // namespace

void PaintQueue::add(const Rect& reach, const Matrix& matrix, const Ref<const Clip>& clip, Paint paint) {
  // Steps that the clip hides entirely are dropped here and cost nothing later.
  const Rect part = clip ? reach.common(clip->pixels) : reach;
  if (part.empty()) return;
  _reach = _reach.joined(part);
  _entries.push_back({part, matrix, clip, std::move(paint)});
}

void PaintQueue::addSource(const Ref<PaintQueue>& source) {
  source->_user = this;
  _sources.push_back(source);
}

void PaintQueue::carryOut() {
  paintSources();
  std::vector<Band> bands;
  addBands(bands);
  paintAll(bands);
  _entries = {};
}

// They may have sources of their own.
void PaintQueue::paintSources() {
  std::vector<Band> bands;
  for (const auto& source : _sources) {
    // Goes to the deepest sources first, so that a source's own sources are done before its bands
    // are painted. The bands of all sources at one level are then painted together, which keeps
    // the processors busy even if each picture is small.
    source->paintSources();
    source->addBands(bands);
  }
  paintAll(bands);
  for (const auto& source : std::exchange(_sources, {})) {
    source->_entries = {};
    source->_user = nullptr;
  }
}

void PaintQueue::addBands(std::vector<Band>& bands) const {
  cairo_surface_t* const picture = _picture.get();
  const Rect all{0, 0, cairo_image_surface_get_width(picture) + 0.0, cairo_image_surface_get_height(picture) + 0.0};
  const Rect reach = _reach.common(all);
  if (_entries.empty() || reach.empty()) return;
  const double top = std::floor(reach.top());
  const double height = std::ceil(reach.bottom()) - top;
  // A reach of 1920 by 1080 has 2073600 pixels, which makes 15.8 and so 16 bands, with edges at 0,
  // 67, 135 and so on to 1080. There are never more bands than rows.
  const double count = std::clamp(std::round(reach.width * height / BAND), 1.0, height);
  const auto edge = [&](int band) { return static_cast<int>(top + std::floor(height * band / count)); };
  for (int band = 0; band < static_cast<int>(count); ++band) bands.push_back({this, edge(band), edge(band + 1)});
}

void PaintQueue::paintAll(const std::vector<Band>& bands) {
  // The threads write to the memory through surfaces of their own, so cairo is told before and
  // after, outside the threads.
  for (const Band& band : bands) cairo_surface_flush(band.queue->_picture.get());
  inParallel(static_cast<int>(bands.size()), [&](int band) { bands[band].queue->paint(bands[band]); });
  for (const Band& band : bands) cairo_surface_mark_dirty(band.queue->_picture.get());
}

// Some rows of the picture are drawn on as if they were all of it.
void PaintQueue::paint(const Band& band) const {
  cairo_surface_t* const picture = _picture.get();
  const int width = cairo_image_surface_get_width(picture);
  const int height = band.bottom - band.top;
  const int stride = cairo_image_surface_get_stride(picture);
  unsigned char* const pixels = cairo_image_surface_get_data(picture) + static_cast<std::ptrdiff_t>(band.top) * stride;
  if (_fresh) touch(pixels, static_cast<std::size_t>(height) * stride);
  cairo_surface_t* const rows =
      cairo_image_surface_create_for_data(pixels, cairo_image_surface_get_format(picture), width, height, stride);
  // Entries keep the coordinates of the whole picture: for a band that begins at 67, row 67 lands
  // on the first row here.
  cairo_surface_set_device_offset(rows, 0, -band.top);
  const Cairo owner(cairo_create(rows), cairo_destroy);
  // The cairo context holds its own reference, so the surface lives until owner goes.
  cairo_surface_destroy(rows);

  cairo_t* const cairo = owner.get();
  const Clip* clip = nullptr;
  for (const Entry& entry : _entries) {
    if (!entry.reach.overlaps({0, band.top + 0.0, width + 0.0, height + 0.0})) continue;
    // Entries in a row with the same clip share it; only a change resets the clip and builds it
    // again.
    if (std::exchange(clip, entry.clip.get()) != entry.clip.get()) {
      cairo_reset_clip(cairo);
      if (clip) apply(cairo, *clip);
    }
    const cairo_matrix_t map = cairoMatrix(entry.matrix);
    cairo_set_matrix(cairo, &map);
    // A step that reaches over several bands is called once for each, perhaps at the same moment,
    // so it must not change anything that the calls share.
    entry.paint(cairo);
  }
}

}  // namespace om
