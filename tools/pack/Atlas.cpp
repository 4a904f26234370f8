#include "tools/pack/Atlas.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

namespace {

constexpr int kEdge = 2;        // pixels repeated around a picture, or seams show when it is scaled
constexpr int kLargest = 4096;  // that every phone can take
constexpr int kScreen = 1024;

// The upper outline of what is placed so far, from left to right.
struct Skyline {
  struct Step {
    int x, y;
  };
  int width;
  std::vector<Step> steps{{0, 0}};

  // Puts a box as low as it goes; returns its corner.
  Step Place(int w, int h) {
    Step best{0, INT32_MAX};
    for (size_t i = 0; i < steps.size() && steps[i].x + w <= width; ++i) {
      int y = 0;
      for (size_t k = i; k < steps.size() && steps[k].x < steps[i].x + w; ++k)
        y = std::max(y, steps[k].y);
      if (y < best.y) best = {steps[i].x, y};
    }
    int right = best.x + w, behind = 0;
    std::vector<Step> changed;
    for (Step step : steps) {
      if (step.x <= right) behind = step.y;
      if (step.x < best.x || step.x > right) changed.push_back(step);
    }
    changed.push_back({best.x, best.y + h});
    if (right < width) changed.push_back({right, behind});
    std::sort(changed.begin(), changed.end(), [](Step a, Step b) { return a.x < b.x; });
    steps = changed;
    return best;
  }
};

struct Layout {
  int width = 0, height = 0;
  std::vector<Skyline::Step> corners;
};

Layout Fill(const std::vector<const Picture*>& pictures, int width) {
  Layout made{width};
  Skyline skyline{width};
  for (const Picture* each : pictures) {
    int w = each->width + 2 * kEdge, h = each->height + 2 * kEdge;
    made.corners.push_back(skyline.Place(w, h));
    made.height = std::max(made.height, made.corners.back().y + h);
  }
  return made;
}

void Paste(const Picture& from, Picture& page, int x, int y, int edge) {
  for (int row = -edge; row < from.height + edge; ++row)
    for (int column = -edge; column < from.width + edge; ++column)
      page.pixels[size_t(y + row) * page.width + x + column] =
          from.pixels[size_t(std::clamp(row, 0, from.height - 1)) * from.width +
                      std::clamp(column, 0, from.width - 1)];
}

}  // namespace

Atlas Arrange(const std::vector<const Picture*>& pictures, double zoom) {
  Atlas atlas;
  atlas.places.resize(pictures.size());
  std::vector<size_t> order;
  for (size_t i = 0; i < pictures.size(); ++i) {
    if (pictures[i]->width < kScreen * zoom) {
      order.push_back(i);
    } else {
      atlas.places[i].page = atlas.pages.size();
      atlas.pages.push_back(*pictures[i]);
    }
  }
  std::stable_sort(order.begin(), order.end(),
                   [&](size_t a, size_t b) { return pictures[a]->height > pictures[b]->height; });

  while (!order.empty()) {
    // As many as fit a page, in the shape that wastes least.
    Layout best;
    size_t taken = order.size();
    for (;; taken = taken * 9 / 10) {
      if (!taken) throw std::runtime_error("a picture is larger than a page");
      std::vector<const Picture*> some;
      int widest = 0, area = 0;
      for (size_t i = 0; i < taken; ++i) {
        some.push_back(pictures[order[i]]);
        widest = std::max(widest, some.back()->width + 2 * kEdge);
        area += (some.back()->width + 2 * kEdge) * (some.back()->height + 2 * kEdge);
      }
      auto worth = [](const Layout& l) {
        return int64_t(l.width) * l.height + std::abs(l.width - l.height) * 64;
      };
      for (int width = std::max(widest, int(std::sqrt(area) * 0.8));
           width <= std::min(kLargest, int(std::sqrt(area) * 2) + widest); width += 16) {
        Layout layout = Fill(some, width);
        if (layout.height <= kLargest && (!best.width || worth(layout) < worth(best)))
          best = layout;
      }
      if (best.width) break;
    }
    Picture page;
    page.Resize(best.width, best.height);
    for (size_t i = 0; i < taken; ++i) {
      auto corner = best.corners[i];
      atlas.places[order[i]] = {int(atlas.pages.size()), corner.x + kEdge, corner.y + kEdge};
      Paste(*pictures[order[i]], page, corner.x + kEdge, corner.y + kEdge, kEdge);
    }
    atlas.pages.push_back(std::move(page));
    order.erase(order.begin(), order.begin() + taken);
  }
  return atlas;
}
