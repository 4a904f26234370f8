#include "engine/assets/PageReader.h"

#include <emscripten.h>

#include <map>

extern "C" {
// Returns false when the browser has no other thread for it.
bool WebDecodePage(int id, const char* packed, size_t packedSize, size_t size, int width,
                   int height);
}

namespace {

using Pixels = std::vector<uint8_t>;

struct DecodedPage {
  std::shared_ptr<Pixels> pixels;  // empty until all have arrived
  std::shared_ptr<QueuedJob> job;  // hands them over
  Pixels arriving = {};
};
std::map<int, DecodedPage> waiting;  // by the number of each page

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
  waiting[id] = {pixels, job};
  return {job, std::move(result)};
}

// The page writes the pixels in pieces, since copying a whole one would hold up the frame. A
// damaged page has none.
extern "C" EMSCRIPTEN_KEEPALIVE uint8_t* WebMakeRoomForPixels(int id, size_t size) {
  Pixels& arriving = waiting.at(id).arriving;
  arriving.resize(size);
  return arriving.data();
}

extern "C" EMSCRIPTEN_KEEPALIVE void WebReceivePixels(int id) {
  DecodedPage& page = waiting.at(id);
  *page.pixels = std::move(page.arriving);
  page.job->RunOnce();
  waiting.erase(id);
}
