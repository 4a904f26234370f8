/*
 * Counts equal requests within the last second and reports one that stays above the limit for
 * three seconds.
 */
#include "sandbox/RepeatWatch.h"

#include <algorithm>

#include "engine/base/Time.h"

bool Sandbox::RepeatWatch::IsExcessive(const std::string& request) {
  constexpr int kMostASecond = 5;
  constexpr double kSeconds = 3;
  double now = double(Time::UnixMilliseconds()) / 1000;  // skipped days count as well
  // The second condition drops entries from the future, which a clock set back would otherwise
  // keep.
  std::erase_if(lastSecond, [now](auto& each) { return each.time <= now - 1 || now < each.time; });
  lastSecond.push_back({now, request});
  // The new request counts too, so the sixth within a second is the first above the limit.
  if (std::ranges::count(lastSecond, request, &Arrival::request) <= kMostASecond) {
    frequentSince.erase(request);
    return false;
  }
  double& since = frequentSince.try_emplace(request, now).first->second;
  if (now - since < kSeconds) return false;
  // Starts the three seconds anew, so a lasting flood is reported once per period and not at every
  // request.
  since = now;
  return true;
}
