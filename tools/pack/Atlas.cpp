#include "tools/pack/Atlas.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

constexpr int kEdge = 2;        // pixels repeated around a picture, or seams show when it is scaled
constexpr int kLargest = 4096;  // the largest texture that every phone supports
constexpr int kScreen = 1024;
constexpr int kMostPixels = 1080 * 2520;  // of a page, since a phone decodes it in one piece

struct Point {
  int x = 0, y = 0;
};

struct Layout {
  int width = 0, height = 0;
  int64_t cost = INT64_MAX;
  std::vector<std::pair<const Picture*, Point>> placed;
  std::vector<const Picture*> left;  // that didn't fit
};

// Skyline packing: each picture goes to the highest free place on a page of this width.
Layout FillPage(const std::vector<const Picture*>& pictures, int width, double zoom) {
  const int highest = std::min(kLargest, int(kMostPixels * zoom * zoom / width));
  Layout made{width};
  made.cost = 0;
  std::vector<Point> outline{{0, 0}};  // the lower edge of what is placed, from left to right
  for (const Picture* picture : pictures) {
    int w = picture->width + 2 * kEdge, h = picture->height + 2 * kEdge;
    Point best{0, highest};
    for (size_t i = 0; i < outline.size() && outline[i].x + w <= width; ++i) {
      int y = 0;
      for (size_t k = i; k < outline.size() && outline[k].x < outline[i].x + w; ++k)
        y = std::max(y, outline[k].y);
      if (y < best.y) best = {outline[i].x, y};
    }
    if (best.y + h > highest) {
      made.left.push_back(picture);
      made.cost += 2 * w * h;
      continue;
    }
    made.placed.push_back({picture, {best.x + kEdge, best.y + kEdge}});
    made.height = std::max(made.height, best.y + h);

    // The picture covers a stretch of the outline; behind it the outline goes on as before.
    auto first =
        std::find_if(outline.begin(), outline.end(), [&](Point p) { return p.x >= best.x; });
    auto last = std::find_if(first, outline.end(), [&](Point p) { return p.x > best.x + w; });
    Point behind{best.x + w, (last - 1)->y};
    first = outline.insert(outline.erase(first, last), {best.x, best.y + h});
    if (behind.x < width) outline.insert(first + 1, behind);
  }
  made.cost += int64_t(width) * made.height;
  return made;
}

void Paste(const Picture& from, Picture& page, Point at) {
  for (int y = -kEdge; y < from.height + kEdge; ++y)
    for (int x = -kEdge; x < from.width + kEdge; ++x)
      page.pixels[size_t(at.y + y) * page.width + at.x + x] =
          from.pixels[size_t(std::clamp(y, 0, from.height - 1)) * from.width +
                      std::clamp(x, 0, from.width - 1)];
}

void AddPages(Atlas& atlas, const PictureGroup& pictures, double zoom) {
  std::vector<const Picture*> open;
  for (const Picture* picture : pictures) {
    if (picture->width < kScreen * zoom) {
      open.push_back(picture);
    } else {
      atlas.places[picture] = {atlas.pages.size(), 0, 0};
      atlas.pages.push_back(*picture);
    }
  }
  std::stable_sort(open.begin(), open.end(),
                   [](const Picture* a, const Picture* b) { return a->height > b->height; });
  while (!open.empty()) {
    double area = 0;
    int widest = 0;
    for (const Picture* each : open) {
      area += each->width * each->height;
      widest = std::max(widest, each->width + 2 * kEdge);
    }
    Layout best;
    for (double shape = 0.9; shape < 1.3; shape += 0.02) {
      int width = std::max(widest, int(std::sqrt(area) * shape));
      Layout layout = FillPage(open, std::min(width, kLargest), zoom);
      if (layout.cost < best.cost) best = std::move(layout);
    }
    if (best.placed.empty()) throw std::runtime_error("a picture is larger than a page");
    Picture page;
    page.Resize(best.width, best.height);
    for (auto& [picture, at] : best.placed) {
      atlas.places[picture] = {atlas.pages.size(), at.x, at.y};
      Paste(*picture, page, at);
    }
    atlas.pages.push_back(std::move(page));
    open = best.left;
  }
}

}  // namespace

Atlas Arrange(const std::vector<PictureGroup>& groups, double zoom) {
  Atlas atlas;
  for (const PictureGroup& group : groups) AddPages(atlas, group, zoom);
  return atlas;
}
