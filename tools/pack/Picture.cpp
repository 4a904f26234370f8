/*
 * Draws SVG texts into pixel buffers and prepares these for storage: Simplify evens out tiny
 * differences in colour, while EncodeWebP and SavePng encode a picture. Pixels stay premultiplied
 * with alpha in the top byte throughout, and each encoder converts a copy, so the picture itself
 * is left as it was. Drawings with filters are rendered at twice the size and averaged down.
 */
#include "tools/pack/Picture.h"

#include <librsvg/rsvg.h>
#include <webp/encode.h>

#include <cmath>
#include <cstdlib>
#include <memory>
#include <stdexcept>

namespace {

// Swaps blue and red, because the drawing library's pixels are BGRA.
uint32_t Swapped(uint32_t p) { return (p & 0xFF00FF00) | (p & 0xFF) << 16 | (p >> 16 & 0xFF); }

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
// The pixels still belong to the vector, which must not be resized while the surface exists.
Surface SurfaceOn(std::vector<uint32_t>& pixels, int width, int height) {
  return {cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(pixels.data()),
                                              CAIRO_FORMAT_ARGB32, width, height, width * 4),
          cairo_surface_destroy};
}

// Each pixel becomes the mean of a square of `fine` x `fine`.
void Shrink(Picture& picture, int fine) {
  // Resize clears the pixels, so the means are taken from a copy.
  Picture from = picture;
  picture.Resize(from.width / fine, from.height / fine);
  for (size_t i = 0; i < picture.pixels.size(); ++i) {
    // Index `i` is turned into the upper left corner of its square. Colours are premultiplied, so
    // transparent pixels add no colour of their own to the mean.
    int sum[4] = {}, x = int(i % picture.width) * fine, y = int(i / picture.width) * fine;
    for (int k = 0; k < fine * fine; ++k) {
      uint32_t pixel = from.pixels[size_t(y + k / fine) * from.width + x + k % fine];
      for (int part = 0; part < 4; ++part) sum[part] += pixel >> 8 * part & 255;
    }
    // The parts can be joined by "or" because Resize has set each pixel to 0.
    for (int part = 0; part < 4; ++part)
      picture.pixels[i] |= uint32_t(sum[part] / (fine * fine)) << 8 * part;
  }
}

}  // namespace

Picture Draw(const std::string& svg, double zoom) {
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error),
      g_object_unref);
  auto check = [&](bool fine) {
    if (fine) return;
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
  made.origin = {float(-box.x), float(box.height + box.y)};
  // Filters leave jagged edges, unless they have more pixels to work on.
  int fine = svg.find("<filter") == svg.npos ? 1 : 2;
  // Rounding up comes before multiplying, so Shrink divides without a remainder: 10.2 units at
  // zoom 2 give 21 * 2 = 42 pixels, and 21 again.
  made.Resize(int(std::ceil(width.length * zoom)) * fine,
              int(std::ceil(height.length * zoom)) * fine);
  Surface surface = SurfaceOn(made.pixels, made.width, made.height);
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> on(cairo_create(surface.get()), cairo_destroy);
  RsvgRectangle area{0, 0, double(made.width), double(made.height)};
  check(rsvg_handle_render_document(handle.get(), on.get(), &area, &error));
  on.reset();
  cairo_surface_flush(surface.get());
  for (uint32_t& pixel : made.pixels) pixel = Swapped(pixel);
  if (fine > 1) Shrink(made, fine);
  return made;
}

// Replaces a pixel by its upper or left neighbour when they hardly differ, because exact repeats
// compress better. Neighbours are already replaced when they are compared, yet no part ends up
// more than 2 from what was drawn.
void Simplify(Picture& picture) {
  // Fully transparent and fully opaque pixels keep their alpha.
  auto alike = [](uint32_t a, uint32_t b) {
    if (a >> 24 != b >> 24) return false;
    for (int shift = 0; shift < 24; shift += 8)
      if (std::abs(int(a >> shift & 255) - int(b >> shift & 255)) > 2) return false;
    return true;
  };
  auto& pixels = picture.pixels;
  // Starting in the second row ensures that both neighbours exist; the first row stays as it is.
  for (size_t i = picture.width; i < pixels.size(); ++i)
    for (size_t near : {i - picture.width, i - 1})
      if (alike(pixels[near], pixels[i])) {
        pixels[i] = pixels[near];
        break;
      }
}

// WebP expects colours that aren't multiplied by alpha, so each is divided by it first.
std::string EncodeWebP(const Picture& picture) {
  std::vector<uint32_t> straight = picture.pixels;
  for (uint32_t& pixel : straight) {
    uint32_t alpha = pixel >> 24, made = alpha << 24;
    // Fully transparent pixels are left alone, as dividing by their alpha is impossible.
    if (!alpha) continue;
    for (int shift = 0; shift < 24; shift += 8)
      made |= std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    pixel = made;
  }
  uint8_t* made = nullptr;
  size_t size = WebPEncodeRGBA(reinterpret_cast<const uint8_t*>(straight.data()), picture.width,
                               picture.height, picture.width * 4, 90, &made);
  // The encoder allocated this buffer, so it is copied and then handed back to WebPFree.
  std::string bytes(reinterpret_cast<const char*>(made), size);
  WebPFree(made);
  return bytes;
}

void SavePng(const Picture& picture, const std::string& file) {
  std::vector<uint32_t> pixels = picture.pixels;
  for (uint32_t& pixel : pixels) pixel = Swapped(pixel);
  cairo_surface_write_to_png(SurfaceOn(pixels, picture.width, picture.height).get(), file.c_str());
}
