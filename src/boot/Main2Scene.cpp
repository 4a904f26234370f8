/*
 * Prepares the main scene when it is created, and later hands callbacks that arrive by name with
 * one text argument to a handler in this file. The handlers log a failed user info request, settle
 * a watched or interrupted ad, or turn the templates a player agreed to into configuration ids and
 * have those saved. They keep no state of their own, so the callbacks may come in any order.
 */
#include "boot/Main2Scene.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "features/ads/AdManager.h"
#include "features/settings/SettingUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Lookups.h"
#include "net/RequestManager.h"
#include "net/commands/Activities.h"
#include "offline/BattleSimulator.h"
#include "offline/CollectableManager.h"
#include "records/services/Publisher.h"
#include "ui/common/NetLoadingUI.h"

COMPONENT_SOURCE(Main2Scene)

namespace {

// The text is a result code, a comma and a message.
void OnWxUserInfoReceived(std::string_view text) {
  auto parts = Utf8::Split(text, ',');
  // A text without a comma, or with a code that isn't a number, is passed over in silence:
  // "2,denied" logs "denied", while "denied" alone logs nothing.
  int32_t code = 1;
  if (parts.size() > 1 && Utf8::ParseNumber(parts[0], code) && code != 1)
    Log::Warning("Get wx user info failure: {}", parts[1]);
}

void EventSuccessResultCallback(std::string_view eventType) {
  constexpr std::string_view kAdWatched = "3", kAdInterrupted = "4";
  // The callback gets 1 for an ad seen to its end and 0 for one broken off; other event types
  // leave it untouched.
  if (eventType == kAdWatched) AdManager::Instance().FinshAdCallback(1);
  if (eventType == kAdInterrupted) AdManager::Instance().FinshAdCallback(0);
}

void SubscribeCallback(std::string_view response) {
  Log::Info(" Subscription Callback:{}", response);
  auto reply = Utils::ToJson<JsResponse<JsSubscribeData>>(response);
  if (!reply || reply->resultCode != 1) return;
  List<int32_t> ids;
  for (auto& agreed : reply->data.accessIds) {
    auto& rows = ConfigManager::Instance().GetList<RequestConfig>();
    // A template that no row knows is dropped, and the first row wins if several share one. When
    // nothing is left, no command is sent.
    auto row = std::ranges::find(rows, agreed, [](auto& each) { return each->TemplateId; });
    if (row != rows.end()) ids.push_back((*row)->Id);
  }
  if (ids.empty()) return;
  Commands::SaveSubscribe(ids, [] { Log::Info("Save subscription successfully"); });
}

}  // namespace

void Main2Scene::OnCreate() {
  // The overlay of a reconnect must stay until the connection is back.
  if (RequestManager::Instance().IsReconnected()) NetLoadingUI::Clear();
  BattleSimulator::Instance().Init();
  CollectableManager::Instance().Init();
  ApplyPictureSettings();
}

bool Main2Scene::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "OnWxUserInfoReceived") {
    OnWxUserInfoReceived(argument);
  } else if (operation == "EventSuccessResultCallback") {
    EventSuccessResultCallback(argument);
  } else if (operation == "SubscribeCallback") {
    SubscribeCallback(argument);
  } else {
    return false;
  }
  return true;
}
