#include "foundation/DeviceHelper.h"

#include "engine/base/Preferences.h"
#include "engine/base/Random.h"

std::string DeviceHelper::GetIdfa() {
  std::string id = Preferences::GetText("Idfa");
  if (id.empty()) {
    id = Random::Guid();
    Preferences::SetText("Idfa", id);
    Preferences::Flush();
  }
  return id;
}
