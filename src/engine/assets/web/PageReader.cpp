#include "engine/assets/PageReader.h"

#include <emscripten.h>

#include <map>

extern "C" {
void WebDecodePage(int id, const char* packed, size_t packedSize, size_t size, int width,
                   int height);
bool WebHasPixels(int id);
void WebSendRows(int id, int first, int count);
void WebDropPixels(int id);
}

namespace {

// A picture that the browser's other thread decodes. Its pixels stay in the page until the GPU has
// them: in the program's memory, which only grows, they would leave large gaps.
struct DecodedPage : PixelSource {
  int id;

  explicit DecodedPage(int id) : id(id) {}
  ~DecodedPage() override { WebDropPixels(id); }
  void SendRows(int first, int count) const override { WebSendRows(id, first, count); }
};

std::map<int, std::shared_ptr<QueuedJob>> waiting;  // what hands each page over, by its number

}  // namespace

Outcome<PagePixels> ReadPageBeside(Workers&, const Package& package, const Manifest::Asset& page) {
  static int id = 0;
  ++id;
  Vec2 size = package.Contents().sprites[page.sprite].size;
  std::string packed = package.ReadPacked(page);
  WebDecodePage(id, packed.data(), packed.size(), page.size, int(size.x), int(size.y));

  // A caller that can't wait for the other thread decodes the page itself.
  auto decoded = std::make_shared<DecodedPage>(id);
  std::packaged_task<PagePixels()> task([&package, &page, decoded] {
    if (WebHasPixels(decoded->id)) return PagePixels{.bytes = {}, .source = decoded};
    return PagePixels{package.ReadPage(page)};
  });
  auto result = task.get_future();
  auto job = std::make_shared<QueuedJob>(std::packaged_task<void()>(std::move(task)));
  waiting[id] = job;
  return {job, std::move(result)};
}

// The page has the pixels, unless they couldn't be decoded.
extern "C" EMSCRIPTEN_KEEPALIVE void WebFinishPage(int id) {
  waiting.extract(id).mapped()->RunOnce();
}
