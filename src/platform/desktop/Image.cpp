/*
 * Holds a picture's pixels in a cairo surface and gives them out as numbers or as a PNG file, or
 * takes new ones in. Reading calls the store's finish() before it looks at the surface. Writing
 * goes through alter(), which also gives the picture a surface of its own if others still hold the
 * present one.
 */
#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/desktop/Store.hpp"

namespace om {

namespace {

// Cairo hands over the PNG in pieces, in order; closure is the vector that png() returns.
cairo_status_t write(void* closure, const unsigned char* data, unsigned length) {
  auto& bytes = *static_cast<std::vector<std::uint8_t>*>(closure);
  bytes.insert(bytes.end(), data, data + length);
  return CAIRO_STATUS_SUCCESS;
}

}  // namespace

// The sides are clamped before the surface is made from them: a width of 0 gives one column.
Image::Image(int width, int height)
    : _width(std::clamp(width, 1, LONGEST_SIDE)),
      _height(std::clamp(height, 1, LONGEST_SIDE)),
      _store(std::make_unique<Store>(
          Store{{cairo_image_surface_create(CAIRO_FORMAT_ARGB32, _width, _height), cairo_surface_destroy}})) {}

Image::~Image() = default;

// Others may wait to draw from the surface as it is: it is left to them.
void Image::Store::alter() {
  finish();
  if (cairo_surface_get_reference_count(surface.get()) == 1) return;
  const int width = cairo_image_surface_get_width(surface.get());
  const int height = cairo_image_surface_get_height(surface.get());
  const auto before =
      std::exchange(surface, {cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy});
  const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface.get()), cairo_destroy);
  // The new surface starts out transparent, so painting the old one over it copies each pixel as
  // it was.
  cairo_set_source_surface(cairo.get(), before.get(), 0, 0);
  cairo_paint(cairo.get());
}

// The rows asked for must lie within the picture. If the surface has no memory, the answer is all
// zeros.
std::vector<std::uint32_t> Image::pixels(int firstRow, int rows) const {
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(_width) * rows);
  _store->finish();
  cairo_surface_t* surface = _store->surface.get();
  cairo_surface_flush(surface);
  const unsigned char* row = cairo_image_surface_get_data(surface);
  if (row == nullptr) return pixels;
  const int stride = cairo_image_surface_get_stride(surface);
  row += static_cast<std::ptrdiff_t>(firstRow) * stride;
  // Copied row by row, as stride counts bytes and may be more than the pixels of a row take.
  for (auto to = pixels.begin(); to != pixels.end(); to += _width, row += stride) {
    std::memcpy(&*to, row, static_cast<std::size_t>(_width) * sizeof(std::uint32_t));
  }
  return pixels;
}

void Image::setPixels(const std::vector<std::uint32_t>& pixels) {
  _store->alter();
  cairo_surface_t* surface = _store->surface.get();
  cairo_surface_flush(surface);
  unsigned char* row = cairo_image_surface_get_data(surface);
  // A list of the wrong length changes no pixel.
  if (row == nullptr || pixels.size() != static_cast<std::size_t>(_width) * _height) return;
  const int stride = cairo_image_surface_get_stride(surface);
  for (auto from = pixels.begin(); from != pixels.end(); from += _width, row += stride) {
    std::memcpy(row, &*from, static_cast<std::size_t>(_width) * sizeof(std::uint32_t));
  }
  // Cairo does not notice writes to its memory by itself and could go on using what it had kept.
  cairo_surface_mark_dirty(surface);
}

std::vector<std::uint8_t> Image::png() const {
  _store->finish();
  std::vector<std::uint8_t> bytes;
  cairo_surface_write_to_png_stream(_store->surface.get(), write, &bytes);
  return bytes;
}

}  // namespace om
