#include "boot/Scenes.h"

#include "boot/CreateRoleUIView.h"
#include "boot/GameBehaviour.h"
#include "boot/GamePackage.h"
#include "boot/LoadingWindow.h"
#include "boot/LoginManager.h"
#include "boot/LoginUI.h"
#include "boot/ZEPController.h"
#include "boot/ads/RewardedAdProvider.h"
#include "boot/records/Build.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/LocalDataManager.h"
#include "data/SessionFlags.h"
#include "data/SettingDataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"
#include "foundation/utils/Trace.h"
#include "net/RequestManager.h"
#include "net/commands/Session.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/Toast.h"

namespace {

const char* const kMovieSeen = "COMPLETE_MOVIE";

void TellPublisher(const GamePlayerData& player) {
  auto& server = DataManager::Instance().Http;
  ZEPGameSDK::SetRoleWithRoleName(player.Name, player.RoleId, server.ServerName, server.ServerId);
}

void EnterField(const GamePlayerData& player) {
  Scene::Load("MainScene");
  TellPublisher(player);
}

void CreateRole(const std::string& name, int32_t roleType) {
  constexpr float kPatience = 10;  // then the player may try again
  NetLoadingUI::ShowLoading("InitPlayer", 0, kPatience);
  auto created = [] {
    Utils::ReportGameEvent("start_create_role_end");
    EnterField(Player());
  };
  auto refused = [](int32_t, const std::string& message) {
    NetLoadingUI::HideLoading("InitPlayer");
    Toast::ShowToast(message);
    Utils::ReportGameEvent("start_create_role_error");
  };
  Commands::InitPlayer(name, roleType, created, refused);
}

void OpenCharacterCreation() {
  Utils::ReportGameEvent("startLoadingCreateScene");
  UIManager::Instance().Open<CreateRoleUIContext>()->OnViewCreatedCallback = [](UIView* view) {
    NetLoadingUI::HideLoading("Connect");
    static_cast<CreateRoleUIView*>(view)->onLoginClick(CreateRole);
  };
}

// The player has arrived, in the field or before it.
void Arrive() {
  Utils::ReportGameEvent("start_enter_game_end");
  NetLoadingUI::HideLoading("Connect");
  NetLoadingUI::HideLoading("InitPlayer");
  auto& data = DataManager::Instance();
  data.RequestMyData();
  EventManager::PushEventCompleteStart(data.Http.ServerName, data.ServerData->RoleId);
}

void OpenLogin() {
  Node* screen = Views::Make("LoginUI", Scene::Find("UICanvas"));
  auto* login = screen ? screen->Get<LoginUI>() : nullptr;
  if (!login) return;
  login->onLoginClick(Scenes::Enter);
  bool isKnown =
      LoginManager::Instance().UserLoginData && !SessionFlags::IsLogout && !SessionFlags::IsSwitch;
  if (isKnown) {
    login->OpenServerMessage();
  } else {
    login->OpenNativeUI();
  }
}

// Once, with a package that is up to date.
void StartServices() {
  ConfigManager::Instance().InitComplete()->Then([](const AssetLoad& table) {
    if (!table.found) Toast::ShowToast(Texts::Get("Login", "data_missing"), 5);
  });
  AudioManager::Instance();
  RequestManager::Instance();
  LocalDataManager::Instance().Init();
  LocalDataManager::Instance().GetPvPRankData();
  ZEPController::Instance();
  RewardedAdProvider::Begin();
}

const bool registered = [] {
  Scene::Register("LoadingScene", [] {
    Scenes::Prepare();
    Node* canvas = Views::Make("UICanvas");
    if (SessionFlags::InitServer) return OpenLogin();
    auto start = [] {
      StartServices();
      OpenLogin();
    };
    if (BuildSettings.resCDN.empty()) return start();
    Ref<Node> window = Views::Make("LoadingWindow", canvas);
    window->Get<LoadingWindow>()->OnDone = [=] {
      window->Destroy();
      start();
    };
  });
  // Here the opening cinematic will play.
  Scene::Register("MovieScene", [] {
    Scenes::Prepare();
    Views::Make("UICanvas");
    Arrive();
    Preferences::SetInt(kMovieSeen, 1);
    OpenCharacterCreation();
  });
  Scene::Register("MainScene", [] {
    Scenes::Prepare();
    auto& settings = SettingDataManager::Instance();
    settings.Init();
    Platform::FramesPerSecond = settings.SettingData->highFrameRate ? 60 : 30;
    Views::Make("MainScene");
    Arrive();
  });
  return true;
}();

}  // namespace

void Scenes::Prepare() {
  Node::Make("MainCamera")->Add<Camera>()->SetMain(true);
  GameBehaviour::Instance();
  UIManager::Instance().ClearUIAll();
  UIManager::Instance().Init();
}

void Scenes::Enter(const Ptr<GamePlayerData>& player) {
  if (player->IsRoleInit) {
    Utils::ReportGameEvent("startEnterGame");
    EnterField(*player);
  } else if (Preferences::GetInt(kMovieSeen) == 0) {
    Utils::ReportGameEvent("startEnterGame");
    Scene::Load("MovieScene");
  } else {
    OpenCharacterCreation();
  }
}
