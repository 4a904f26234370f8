#include "boot/LoginUI.h"
#include "boot/ResLoader.h"
#include "boot/Scenes.h"
#include "boot/ZEPController.h"
#include "boot/ads/RewardedAdProvider.h"
#include "boot/package/GamePackage.h"
#include "boot/package/LoadingWindow.h"
#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/account/LoginManager.h"
#include "features/chat/ChatManager.h"
#include "foundation/ConfigManager.h"
#include "net/RequestManager.h"
#include "offline/LocalDataManager.h"
#include "offline/LocalQuests.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "ui/AudioManager.h"
#include "ui/common/Toast.h"
#include "ui/widgets/Inputs.h"

namespace {

// Starts the services once the package is up to date, and opens the login screen.
class LoadingScene : public Component {
  COMPONENT(LoadingScene, Component)
 public:
  static LoadingScene* Make() { return Node::Make("LoadingScript")->Add<LoadingScene>(); }

  void StartServices(LoadingUI* display) {
    loadingUI = display;
    AudioManager::Instance();
    Node::Make("WebInput")->Add<WebInput>();
    RequestManager::Instance();
    ChatManager::Instance();
    ZEPController::Instance();
    RewardedAdProvider::Install();
    loadingUI->TipsText->SetText(Texts::Get("Login", "connecting"));

    loader.OnStart = [this] { loadingUI->TipsText->SetText(Texts::Get("Login", "loading")); };
    loader.OnLoading = [this](int done, int total) { SetProgress(float(done) / float(total)); };
    loader.OnComplete = [this] { OnLoadCompleted(); };
    loader.AddObject(std::make_unique<LoadConfigObject>("AccumulatePayConfig"));
    loader.StartQueue();
  }

  void OpenLogin() {
    if (loadingUI) loadingUI->node->SetActive(false);
    auto* login = Views::Make("LoginUI", Scene::Find("UICanvas"))->Get<LoginUI>();
    login->onLoginClick(Scenes::EnterGame);
    auto& flags = DataManager::Instance().Flags;
    bool isLoggedIn = LoginManager::Instance().UserLoginData && !flags.IsLogout && !flags.IsSwitch;
    if (isLoggedIn) {
      login->OpenServerMessage();
    } else {
      login->OpenNativeUI();
    }
  }

  // Takes the callbacks of the web platform.
  bool Invoke(std::string_view operation, std::string_view argument) override {
    if (operation != "SDKInitCallback") return false;
    Log::Info("SDKInitCallback {}", argument);
    return true;
  }

 private:
  void SetProgress(float progress) {
    if (progress < 1) loadingUI->updateProgress(progress);
  }

  void OnLoadCompleted() {
    Log::Info("OnLoadConfigs Completed");
    LocalDataManager::Instance().Init();
    LocalDataManager::Instance().GetPvPRankData();
    ConfigManager::Instance().InitComplete()->Then([](const AssetLoad& table) {
      if (!table.found) Toast::ShowToast(Texts::Get("Login", "data_missing"), 5);
    });
    LocalQuests::Instance().Init();
    StartRedPointLogics();
    OpenLogin();
  }

  ResLoader loader{this};
  Ref<LoadingUI> loadingUI;  // absent when the player comes back from the game
};
COMPONENT_SOURCE(LoadingScene)

void BuildLoadingScene() {
  Platform::FramesPerSecond = 60;  // until the main scene applies the player's setting
  bool isColdStart = !DataManager::Instance().Flags.InitServer;
  if (isColdStart && GamePackage::CanUpdate()) GamePackage::OpenAdopted();
  Scenes::Prepare();
  Node* canvas = Views::Make("UICanvas");
  if (!isColdStart) return LoadingScene::Make()->OpenLogin();

  Node* window = Views::Make("LoadingWindow", canvas);
  window->Get<LoadingWindow>()->Run(
      [window] { LoadingScene::Make()->StartServices(window->GetInChildren<LoadingUI>()); });
}

const bool hasLoadingScene = (Scene::Register("LoadingScene", BuildLoadingScene), true);

}  // namespace
