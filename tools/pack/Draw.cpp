/*
 * Renders an SVG text into a picture through librsvg and cairo, and writes a picture out as a PNG.
 * Cairo draws straight into the picture's own pixel vector, so the result needs no copying, only
 * an exchange of red and blue in place. Doing that exchange twice restores a pixel, which is why
 * drawing and saving share it.
 */
#include "tools/pack/Draw.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <memory>
#include <stdexcept>

namespace {

// Blue and red change places between the drawing library's pixels and ours.
uint32_t Swapped(uint32_t p) { return (p & 0xFF00FF00) | (p & 0xFF) << 16 | (p >> 16 & 0xFF); }

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
// The surface borrows the vector's memory, so the vector must keep its size and outlive the
// surface.
Surface SurfaceOn(std::vector<uint32_t>& pixels, int width, int height) {
  return {cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(pixels.data()),
                                              CAIRO_FORMAT_ARGB32, width, height, width * 4),
          cairo_surface_destroy};
}

}  // namespace

Picture Draw(const std::string& svg, double zoom) {
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error),
      g_object_unref);
  auto check = [&](bool fine) {
    if (fine) return;
    // The text is copied first, because clearing the error frees its message.
    std::string text = error ? error->message : "not a drawing";
    g_clear_error(&error);
    throw std::runtime_error(text);
  };
  check(handle != nullptr);
  gboolean hasWidth, hasHeight, hasBox;
  RsvgLength width, height;
  RsvgRectangle box{};
  rsvg_handle_get_intrinsic_dimensions(handle.get(), &hasWidth, &width, &hasHeight, &height,
                                       &hasBox, &box);
  check(hasWidth && hasHeight && hasBox);

  Picture made;
  made.size = {float(width.length), float(height.length)};
  // SVG counts y downwards and the origin counts upwards: a box with y -30 and height 40 gives 10.
  made.origin = {float(-box.x), float(box.height + box.y)};
  made.Resize(std::ceil(width.length * zoom), std::ceil(height.length * zoom));
  Surface surface = SurfaceOn(made.pixels, made.width, made.height);
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> on(cairo_create(surface.get()), cairo_destroy);
  RsvgRectangle area{0, 0, width.length * zoom, height.length * zoom};
  check(rsvg_handle_render_document(handle.get(), on.get(), &area, &error));
  // Drawing has to be finished and flushed before the pixels are read directly.
  on.reset();
  cairo_surface_flush(surface.get());
  for (uint32_t& pixel : made.pixels) pixel = Swapped(pixel);
  return made;
}

void SavePng(const Picture& picture, const std::string& file) {
  std::vector<uint32_t> pixels = picture.pixels;
  for (uint32_t& pixel : pixels) pixel = Swapped(pixel);
  cairo_surface_write_to_png(SurfaceOn(pixels, picture.width, picture.height).get(), file.c_str());
}
