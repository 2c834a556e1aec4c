#include <algorithm>
#include <cstring>
#include <span>

#include "platform/desktop/Store.hpp"

namespace om {

namespace {

struct Source {
  const std::vector<std::uint8_t>* bytes;
  std::size_t at;
};

cairo_status_t read(void* closure, unsigned char* data, unsigned length) {
  auto& source = *static_cast<Source*>(closure);
  if (source.bytes->size() - source.at < length) return CAIRO_STATUS_READ_ERROR;
  std::copy_n(source.bytes->begin() + static_cast<std::ptrdiff_t>(source.at), length, data);
  source.at += length;
  return CAIRO_STATUS_SUCCESS;
}

cairo_status_t write(void* closure, const unsigned char* data, unsigned length) {
  auto& bytes = *static_cast<std::vector<std::uint8_t>*>(closure);
  bytes.insert(bytes.end(), data, data + length);
  return CAIRO_STATUS_SUCCESS;
}

// The width and height that the head of a PNG tells, so that no huge picture is unpacked.
bool fits(const std::vector<std::uint8_t>& png) {
  constexpr std::size_t WIDTH_AT = 16;
  constexpr std::size_t HEAD = 24;
  if (png.size() < HEAD) return false;
  const auto number = [&](std::size_t at) {
    return (png[at] << 24U) | (png[at + 1] << 16U) | (png[at + 2] << 8U) | png[at + 3];
  };
  const auto allowed = [](int length) { return length > 0 && length <= Image::LONGEST_SIDE; };
  return allowed(number(WIDTH_AT)) && allowed(number(WIDTH_AT + 4));
}

}  // namespace

Image::Image(int width, int height)
    : _width(std::clamp(width, 1, LONGEST_SIDE)),
      _height(std::clamp(height, 1, LONGEST_SIDE)),
      _store(std::make_unique<Store>(
          Store{{cairo_image_surface_create(CAIRO_FORMAT_ARGB32, _width, _height), cairo_surface_destroy}})) {}

Image::~Image() = default;

std::vector<std::uint32_t> Image::pixels() const {
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(_width) * _height);
  cairo_surface_t* surface = _store->surface.get();
  cairo_surface_flush(surface);
  const unsigned char* row = cairo_image_surface_get_data(surface);
  if (row == nullptr) return pixels;
  const int stride = cairo_image_surface_get_stride(surface);
  for (auto to = pixels.begin(); to != pixels.end(); to += _width, row += stride) {
    std::memcpy(&*to, row, static_cast<std::size_t>(_width) * sizeof(std::uint32_t));
  }
  return pixels;
}

void Image::setPixels(const std::vector<std::uint32_t>& pixels) {
  cairo_surface_t* surface = _store->surface.get();
  cairo_surface_flush(surface);
  unsigned char* row = cairo_image_surface_get_data(surface);
  if (row == nullptr || pixels.size() != static_cast<std::size_t>(_width) * _height) return;
  const int stride = cairo_image_surface_get_stride(surface);
  for (auto from = pixels.begin(); from != pixels.end(); from += _width, row += stride) {
    std::memcpy(row, &*from, static_cast<std::size_t>(_width) * sizeof(std::uint32_t));
  }
  cairo_surface_mark_dirty(surface);
}

std::vector<std::uint8_t> Image::png() const {
  std::vector<std::uint8_t> bytes;
  cairo_surface_write_to_png_stream(_store->surface.get(), write, &bytes);
  return bytes;
}

Ref<Image> Image::fromPng(const std::vector<std::uint8_t>& bytes) {
  if (!fits(bytes)) return nullptr;
  Source source{&bytes, 0};
  const Surface surface(cairo_image_surface_create_from_png_stream(read, &source), cairo_surface_destroy);
  if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS) return nullptr;
  // Painted over, as it may have come in another format.
  auto image = make<Image>(cairo_image_surface_get_width(surface.get()), cairo_image_surface_get_height(surface.get()));
  const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(image->store().surface.get()),
                                                                 cairo_destroy);
  cairo_set_source_surface(cairo.get(), surface.get(), 0, 0);
  cairo_paint(cairo.get());
  return image;
}

}  // namespace om
