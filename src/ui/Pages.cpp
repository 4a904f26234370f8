#include "ui/Pages.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "data/DataManager.h"
#include "data/Expiry.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/ui/Pointer.h"
#include "foundation/GameEventDef.h"
#include "foundation/Lasting.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/RequestManager.h"
#include "ui/UIContext.h"

namespace {

// A clock that moves so much more than the frames did has stood still, or was set.
constexpr int64_t kSleepSeconds = 5;
// What changes in the same moment is asked for once. While changes follow each other, such as when
// windows close, the moments become longer.
constexpr double kMomentSeconds = 0.1, kLongestMoment = 0.8;

constexpr int64_t kNever = -1;

struct Source {
  int64_t id = 0;
  Ref<ElementHost> page;
  std::optional<Ref<UIContext>> screen;  // that the page is a part of, once it is known
  std::function<void()> load;
  float everySeconds = 0;
  bool isOffer = false;
  int64_t version = kNever;  // with which it was last loaded
  double loadedAt = 0, moment = kMomentSeconds;
  double retryAt = 0;  // after a failure; 0 is never
  int failures = 0;
};

std::vector<Source> sources;
int64_t version = 0, offerVersion = 0;
Cause outdatedBy;        // for which the pages load anew
int64_t lastSecond = 0;  // 0 before the first frame
double lastFrame = 0;
const Lasting lasting{outdatedBy, lastSecond, lastFrame};

int64_t CurrentVersion(const Source& source) { return source.isOffer ? offerVersion : version; }

bool IsInSight(Source& source) {
  if (!source.page->Active()) return false;
  if (!source.screen) source.screen = source.page->node->GetInParents<UIContext>();
  UIContext* screen = source.screen->Get();
  return !screen || !screen->Group() || screen->Group()->Alpha() > 0;
}

// What failed in the background is asked for again, each time later.
void LoadLater(int64_t id) {
  constexpr double kFirstPause = 4;
  constexpr int kMostDoublings = 6;
  auto source = std::ranges::find(sources, id, &Source::id);
  if (source == sources.end() || source->retryAt > 0) return;
  source->retryAt = Time::Real() + kFirstPause * (1 << source->failures);
  source->failures = std::min(source->failures + 1, kMostDoublings);
}

void Load(Source& source, Asker asker) {
  if (source.version != CurrentVersion(source)) source.failures = 0;
  source.version = CurrentVersion(source);
  bool isSoon = Time::Real() - source.loadedAt <= kLongestMoment;
  source.moment = isSoon ? std::min(source.moment * 2, kLongestMoment) : kMomentSeconds;
  source.loadedAt = Time::Real();
  source.retryAt = 0;
  // Loading may add pages, and so move this one.
  AskedBy scope(asker, [id = source.id] { LoadLater(id); });
  const Cause& cause = asker == Asker::Poll ? outdatedBy : Acting::Now();
  Acting acting(cause.For(source.page));
  Guarded("page", std::function(source.load));
}

bool IsDue(const Source& source) {
  double now = Time::Real();
  if (now - source.loadedAt < source.moment) return false;
  return source.version != CurrentVersion(source) ||
         (source.retryAt > 0 && now >= source.retryAt) ||
         (source.everySeconds > 0 && now - source.loadedAt >= source.everySeconds);
}

void WatchClock() {
  int64_t now = Time::UnixSeconds();
  double frame = Time::Real();
  int64_t jump = now - lastSecond - int64_t(frame - lastFrame);
  bool isNewSecond = now != lastSecond;
  bool isNewDay = lastSecond > 0 && isNewSecond && Utils::IsNextDay(lastSecond, 1);
  lastSecond = now;
  lastFrame = frame;
  if (isNewDay) {
    Expiry::BeginDay();
    Events.Raise(GameEventDef::EVENT_NEW_DAY);
  }
  if (isNewSecond) Expiry::FollowServersDay();
  if (isNewDay)
    Pages::OutdateAll();
  else if (std::abs(jump) >= kSleepSeconds)
    Pages::Outdate();
}

void AddSource(Source source) {
  static int64_t pages = 0;
  source.id = ++pages;
  sources.push_back(std::move(source));
  Load(sources.back(), Asker::Player);
}

}  // namespace

void Pages::Outdate() {
  ++version;
  outdatedBy = Acting::Now();
}

void Pages::OutdateAll() {
  Outdate();
  offerVersion = version;
}

void Pages::Add(ElementHost* page, std::function<void()> load, float everySeconds) {
  AddSource({.page = page, .load = std::move(load), .everySeconds = everySeconds});
}

void Pages::AddOffer(ElementHost* page, std::function<void()> load) {
  AddSource({.page = page, .load = std::move(load), .isOffer = true});
}

void Pages::DoUpdate() {
  WatchClock();
  if (sources.empty() || !Pointer::Fingers().empty()) return;
  if (!RequestManager::Instance().IsReconnected()) return;
  std::erase_if(sources, [](const Source& each) { return !each.page; });
  // Loading may open pages, whose sources come last.
  for (size_t i = 0; i < sources.size(); ++i) {
    Source& source = sources[i];
    if (!source.page) continue;
    if (!IsInSight(source)) {
      // Whoever comes back to a tab finds it as if opened now.
      if (!source.isOffer) source.version = kNever;
    } else if (IsDue(source)) {
      Load(source, Asker::Poll);
    }
  }
}
