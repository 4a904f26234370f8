/*
 * Answers the device questions that need real work: an installation id kept in the preferences,
 * the clock, and whether the pointer is over the UI. The id is a random GUID made and stored on
 * first request.
 */
#include "foundation/DeviceHelper.h"

#include <cmath>

#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

std::string DeviceHelper::GetIdfa() {
  std::string id = Preferences::GetText("Idfa");
  if (id.empty()) {
    id = Random::UniqueGuid();
    Preferences::SetText("Idfa", id);
  }
  return id;
}

int64_t DeviceHelper::GetTimeStamp(bool isSeconds) {
  int64_t milliseconds = Time::UnixMilliseconds();
  // 1,700 ms gives 2 s, so the seconds can run up to half a second ahead of the clock.
  return isSeconds ? std::llrint(double(milliseconds) / 1000) : milliseconds;
}

bool DeviceHelper::IsPointerOverUI() { return Pointer::OverUI() || IsPointerOverUIByRaycast(); }

bool DeviceHelper::IsPointerOverUIByRaycast() {
  Ref<Node> hit = Pointer::Hit();
  return hit && hit->GetInParents<Canvas>();
}
