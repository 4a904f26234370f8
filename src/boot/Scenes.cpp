/*
 * Registers the builders of the movie scene and the main scene, and leads a player who has logged
 * in to the right one. A player with a role goes straight to the main scene; one without sees the
 * cinematic while it is due, then the creation screen, and reaches the main scene once the role
 * exists. Both builders finish in OnSceneEntered, which lifts the waiting overlays and requests
 * the player's data. Two counters in Preferences remember the cinematic between logins.
 */
#include "boot/Scenes.h"

#include "boot/CreateRoleUIView.h"
#include "boot/GameBehaviour.h"
#include "boot/Main2Scene.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Views.h"
#include "features/account/ZEPGameSDK.h"
#include "features/opening/MovieGuideManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Trace.h"
#include "net/RequestManager.h"
#include "net/commands/Session.h"
#include "records/Player.h"
#include "ui/LostCommands.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/Toast.h"

namespace {

constexpr const char *kMovieSeen = "COMPLETE_MOVIE", *kMovieStarts = "MOVIE_STARTS";

// Whoever is called away from the cinematic each time isn't held by it for ever.
bool IsMovieDue() {
  // With 0 or 1 starts counted the cinematic still plays; at 2 the player goes directly to
  // character creation, even if he never saw the end.
  constexpr int kMostStarts = 2;
  return Preferences::GetInt(kMovieSeen) == 0 && Preferences::GetInt(kMovieStarts) < kMostStarts;
}

void ReportRoleToPublisher(const GamePlayerData& player) {
  auto& server = DataManager::Instance().Http;
  ZEPGameSDK::SetRoleWithRoleName(player.Name, player.RoleId, server.ServerName, server.ServerId);
}

void LoadMainScene(const GamePlayerData& player) {
  Scene::Load("MainScene");
  ReportRoleToPublisher(player);
}

void CreateRole(const std::string& name, int32_t roleType) {
  NetLoadingUI::ShowLoading("InitPlayer");
  OnReply<std::string> created = [] {
    Utils::ReportGameEvent("start_create_role_end");
    LoadMainScene(Player());
  };
  // If the role is there by now, the lost reply cost nothing and the text stays empty; otherwise
  // it says that the server gave no answer.
  created.describeLoss = [] {
    return Player().IsRoleInit ? "" : Localize("Common/server_no_answer");
  };
  // A refusal leaves the creation screen open and only lifts the overlay, so the player can try
  // again.
  auto refused = [](int32_t, const std::string& message) {
    NetLoadingUI::HideLoading("InitPlayer");
    Toast::ShowToast(message);
    Utils::ReportGameEvent("start_create_role_error");
  };
  Commands::InitPlayer(name, roleType, created, refused);
}

void OpenCharacterCreation(bool followsMovie) {
  Utils::ReportGameEvent("startLoadingCreateScene");
  auto* screen = UIManager::Instance().Open<CreateRoleUIContext>();
  screen->OnViewCreated(screen, [=](CreateRoleUIView* view) {
    if (followsMovie) {
      MovieGuideManager::ReportLastLineRead();
      view->Start(view->HoldBack());
    }
    // Hidden only now that the view exists, so the overlay covers the time it takes to load.
    NetLoadingUI::HideLoading("Connect");
    view->onLoginClick(CreateRole);
    // The server may have made the role although its reply was lost with the connection.
    view->AddGlobalEvent(GameEventDef::EVENT_PLAYERDATA_INIT, [] {
      // A role that exists leads on just as the reply would have. Without one, the overlay goes
      // and the player can submit again.
      if (Player().IsRoleInit) return LoadMainScene(Player());
      NetLoadingUI::HideLoading("InitPlayer");
    });
  });
}

// The cinematic counts as seen even if the player leaves before a character is made.
void OnMovieEnded() {
  Preferences::SetInt(kMovieSeen, 1);
  OpenCharacterCreation(true);
}

void OnSceneEntered() {
  Utils::ReportGameEvent("start_enter_game_end");
  // Both overlays are lifted because there are two ways in: "Connect" may still show after a
  // direct login, "InitPlayer" after a role was made.
  NetLoadingUI::HideLoading("Connect");
  NetLoadingUI::HideLoading("InitPlayer");
  auto& data = DataManager::Instance();
  data.RequestMyData();
  EventManager::PushEventCompleteStart(data.Http.ServerName, data.ServerData->RoleId);
}

// This constant exists for its initializer, which registers the scenes during static
// initialization. The inner functions run later, when a scene of that name is loaded.
const bool registered = [] {
  Scene::Register("MovieScene", [] {
    Scenes::Prepare();
    Views::Make("MovieScene")->Get<MovieGuideManager>()->onEnded = OnMovieEnded;
    OnSceneEntered();
  });
  Scene::Register("MainScene", [] {
    Views::Make("BattleEffect");
    // Clears the screens of the scene before, so it has to run ahead of the guide view, which is
    // placed on one of UIManager's canvases.
    Scenes::Prepare();
    Node::Make("Main2Scene")->Add<Main2Scene>();
    Views::Make("MainScene");
    Views::Make("GuideManager", UIManager::Instance().UIBinder->GuideCanvas.Get());
    OnSceneEntered();
  });
  return true;
}();

}  // namespace

void Scenes::Prepare() {
  Node::Make("MainCamera")->Add<Camera>()->SetMain(true);
  GameBehaviour::Instance();
  UIManager::Instance().ClearUIAll();
  UIManager::Instance().Init();
  StrayTaps::HoldOff(Scene::Root(), 0);  // nothing takes a touch before its first picture
  // The reply that has made a character may be lost, but what he begins with is no gain.
  LostCommands::Forget();
}

void Scenes::EnterGame(const Ptr<GamePlayerData>& player) {
  if (player->IsRoleInit) {
    Utils::ReportGameEvent("startEnterGame");
    LoadMainScene(*player);
  } else if (IsMovieDue()) {
    // Counted before the scene loads, so a start that the player breaks off counts too.
    Preferences::SetInt(kMovieStarts, Preferences::GetInt(kMovieStarts) + 1);
    Utils::ReportGameEvent("startEnterGame");
    Scene::Load("MovieScene");
  } else {
    OpenCharacterCreation(false);
  }
}
