#include "boot/ads/AdManager.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Component.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Activities.h"
#include "records/Publisher.h"

namespace {

// What the host of the web build reports to the main scene.
class Main2Scene : public Component {
  COMPONENT(Main2Scene, Component)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override {
    if (operation == "OnWxUserInfoReceived") {
      TakeUserInfo(argument);
    } else if (operation == "EventSuccessResultCallback") {
      if (argument == "3") AdManager::Instance().FinshAdCallback(1);
      if (argument == "4") AdManager::Instance().FinshAdCallback(0);
    } else if (operation == "SubscribeCallback") {
      SaveSubscription(argument);
    } else {
      return false;
    }
    return true;
  }

 private:
  static void TakeUserInfo(std::string_view text) {
    auto parts = Utf8::Split(text, ',');
    int32_t code = 1;
    if (parts.size() > 1 && Utf8::ParseNumber(parts[0], code) && code != 1)
      Log::Warning("Get wx user info failure: {}", std::string(parts[1]));
  }

  static void SaveSubscription(std::string_view text) {
    auto reply = Utils::ToJson<JsResponse<JsSubscribeData>>(text);
    if (!reply || reply->resultCode != 1) return;
    List<int32_t> ids;
    for (auto& agreed : reply->data.accessIds) {
      auto& rows = ConfigManager::Instance().GetList<RequestConfig>();
      auto row = std::ranges::find(rows, agreed, [](auto& each) { return each->TemplateId; });
      if (row != rows.end()) ids.push_back((*row)->Id);
    }
    if (!ids.empty()) Commands::SaveSubscribe(ids);
  }
};

}  // namespace
