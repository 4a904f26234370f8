#include "driver/Reset.h"

#include <cstdlib>
#include <ctime>

#include "boot/ads/RewardedAdProvider.h"
#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "foundation/Lasting.h"
#include "foundation/Singleton.h"
#include "foundation/utils/BadWords.h"
#include "net/TcpNetworkClient.h"

void ResetGame() {
  // Whoever subscribed, a test for instance, may be gone already.
  Events.RemoveAll();
  DataManager::Instance().Dropped.Clear();
  DataManager::Instance().ChangeServer();
  TcpNetworkClient::ClearCallback();
  Scene::Clear();
  Routines::StopAll(nullptr);  // those without an owner outlast the scene
  Singletons::DisposeAll();
  Lasting::ResetAll();
  Pointer::Reset();
  RewardedAdProvider::Library = {};
  BadWords::Filter = {};
  Platform::FramesPerSecond = 60;
  Display::SetHighDefinition(true);
  Preferences::Flush();
  Preferences::Open("");
}

void StartAtFixedDate() {
  constexpr int64_t kFixedDate = 1'772'445'600;
  setenv("TZ", "UTC", 1);
  tzset();
  Time::Reset();
  Time::SetUnixMilliseconds(kFixedDate * 1000);
}
