#include "ui/Pages.h"

#include <vector>

#include "data/DataManager.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/ui/Pointer.h"
#include "foundation/utils/Times.h"
#include "net/InBackground.h"
#include "net/RequestManager.h"
#include "ui/UIContext.h"

namespace {

// A clock that moves so much more than the frames did has stood still, or was set.
constexpr int64_t kSleepSeconds = 5;

struct Source {
  Ref<UIView> page;
  std::function<void()> load;
  float everySeconds;
  int64_t version;
  double loadedAt;
};

std::vector<Source> sources;
int64_t version = 0;
int64_t lastSecond = 0;
double lastFrame = 0;

bool IsInSight(const UIView& page) {
  if (!page.Active()) return false;
  auto* screen = page.Context ? page.Context.Get() : page.node->GetInParents<UIContext>();
  return !screen || !screen->Group() || screen->Group()->Alpha() > 0;
}

void WatchClock() {
  int64_t now = Time::UnixSeconds();
  double frame = Time::Real();
  int64_t jump = now - lastSecond - int64_t(frame - lastFrame);
  if (Utils::IsNextDay(lastSecond, 1) || std::abs(jump) >= kSleepSeconds) Pages::Outdate();
  lastSecond = now;
  lastFrame = frame;
}

}  // namespace

void Pages::Outdate() { ++version; }

void Pages::Add(UIView* page, std::function<void()> load, float everySeconds) {
  // First, so that a failure doesn't keep the page from being loaded again.
  sources.push_back({page, load, everySeconds, version, Time::Real()});
  Guarded("page", load);
}

void Pages::DoUpdate() {
  WatchClock();
  if (sources.empty() || !Pointer::Fingers().empty()) return;
  if (!RequestManager::Instance().IsReconnected()) return;
  std::erase_if(sources, [](const Source& each) { return !each.page; });
  InBackground quietly;
  // Loading may open pages, whose sources come last.
  for (size_t i = 0; i < sources.size(); ++i) {
    Source& source = sources[i];
    double now = Time::Real();
    bool isDue = source.everySeconds > 0 && now - source.loadedAt >= source.everySeconds;
    if ((source.version == version && !isDue) || !source.page || !IsInSight(*source.page)) continue;
    source.version = version;
    source.loadedAt = now;
    auto load = source.load;
    Guarded("page", load);
  }
}
