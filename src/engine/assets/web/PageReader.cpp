#include "engine/assets/PageReader.h"

#include <emscripten.h>

#include <algorithm>
#include <functional>
#include <map>

extern "C" {
// Return false when the browser has no other thread for it.
bool WebDecodePage(int id, const char* packed, size_t packedSize, size_t size, int width,
                   int height);
void WebCopyPixels(int id, size_t from, size_t count, uint8_t* to);
}

namespace {

using Pixels = std::vector<uint8_t>;

std::map<int, std::function<void(size_t size)>> waiting;  // by the number of each page

// Piece by piece, because a resize would first fill megabytes with zeros.
void TakePixels(int id, size_t size, Pixels& pixels) {
  static Pixels piece(1 << 20);
  pixels.reserve(size);
  while (pixels.size() < size) {
    size_t count = std::min(piece.size(), size - pixels.size());
    WebCopyPixels(id, pixels.size(), count, piece.data());
    pixels.insert(pixels.end(), piece.begin(), piece.begin() + ptrdiff_t(count));
  }
}

}  // namespace

// The browser's other threads share no memory with the page, so they get the packed bytes and send
// pixels back. A caller that can't wait for them decodes the page itself.
Outcome<Pixels> ReadPageBeside(Workers& workers, const Package& package,
                               const Manifest::Asset& page) {
  static int id = 0;
  ++id;
  Vec2 size = package.Contents().sprites[page.sprite].size;
  std::string packed = package.ReadPacked(page);
  if (!WebDecodePage(id, packed.data(), packed.size(), page.size, int(size.x), int(size.y)))
    return workers.Run([&package, &page] { return package.ReadPage(page); });

  auto pixels = std::make_shared<Pixels>();
  std::packaged_task<Pixels()> task([&package, &page, pixels] {
    return pixels->empty() ? package.ReadPage(page) : std::move(*pixels);
  });
  auto result = task.get_future();
  auto job = std::make_shared<QueuedJob>(std::packaged_task<void()>(std::move(task)));
  waiting[id] = [id = id, pixels, job](size_t size) {
    TakePixels(id, size, *pixels);
    job->RunOnce();
  };
  return {job, std::move(result)};
}

// Called by the page between frames. A damaged page has no pixels.
extern "C" EMSCRIPTEN_KEEPALIVE void WebPageDecoded(int id, size_t size) {
  waiting.extract(id).mapped()(size);
}
