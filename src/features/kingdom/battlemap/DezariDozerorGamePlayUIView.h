#pragma once

#include <optional>

#include "engine/anim/Tween.h"
#include "engine/base/Cell.h"
#include "engine/ui/Button.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "features/avatars/RoleDetailManager.h"
#include "features/kingdom/battlemap/DKWinStreak.h"
#include "features/kingdom/battlemap/FightReport.h"
#include "features/kingdom/map/DKPopupBuffInfo.h"
#include "features/kingdom/panels/DKCharacterInfo.h"
#include "ui/UIContext.h"

class GuildWarWorld;
namespace DezariDozeror::DTO {
struct MapStatus;
}

// The guild war's battle map. It polls the watched group's status while a round is being fought,
// and returns to the hub when the round ends or the guild is out.
class DezariDozerorGamePlayUIView : public UIView {
  COMPONENT(DezariDozerorGamePlayUIView, UIView)
 public:
  void OnInitCompleted() override;
  void OnShow();
  void OnHide() override { ClosePanels(); }
  void NotifyVisible(bool visible) override;

  void FocusCamera(Vec2 target, std::function<void()> onStart = {},
                   std::function<void()> onComplete = {});
  void FocusOnPlayer(std::function<void()> onStart = {}, std::function<void()> onComplete = {});
  // The parent is named by the kind of buff, from 1.
  void SpawnPopupBuffInfo(Node* parent);
  GuildWarWorld* World() const { return world.Get(); }

 protected:
  void Dispose() override;
  void OnDestroy() override;

 private:
  using MapStatus = DezariDozeror::DTO::MapStatus;

  void BindButtons();
  template <class Screen>
  void BindSideScreen(std::string_view button);
  void ListenToEvents();
  void ClosePanels();
  bool ShowsOwnGroup() const;

  // Polling (BattleMapPoll.cpp).
  void ChangeGroupId(const std::string& groupId);
  void RestartPoll();
  Routine UpdatePerSecond();
  bool IsRoundOver();
  void RequestGroupUnions();
  void RequestMapStatus();
  void OnMapStatus(const std::string& groupId, const Ptr<MapStatus>& status);
  void RememberLastResult();
  void TellResult(const MapStatus& status);
  void TellFall();
  void ReturnToHub();
  Routine DelayOneFrame();

  void UpdateMapStatus(const Ptr<MapStatus>& status);
  void ShowAutoAttack(const MapStatus& status);
  void UpdateEnergyBar(int64_t energy, int64_t maxEnergy);
  void UpdateRemainingProtectionTime(const MapStatus& status);
  void InitCamera();

  void OnTap(Cell cell);
  void OnSelected(Cell cell);
  void FitIntoScreen();
  void OnDeselected();
  void OnNavigateBuff(Cell cell);
  void OnClickObjective(Cell cell);
  void OnClickMiniMap();

  Element<Node> healingBtn{this, "HealingBtn"}, showEnemiesObject{this, "ShowEnemiesObject"},
      autoAttackInfo{this, "AutoAttackInfo"}, teamBtn{this, "TeamBtn"};
  Element<Button> backBtn{this, "BackBtn"}, findMeBtn{this, "FindMeBtn"},
      miniMapBtn{this, "MiniMapImg"}, autoAttackBtn{this, "AutoAttackPlate"};
  Element<RawImage> miniMapImg{this, "MiniMapImg"};
  Element<StateSwitcher> weaknessState{this, "WeaknessState"}, dominateIcon{this, "DominateIcon"};
  Element<Toggle> showEnemiesCheckBox{this, "ShowEnemiesCheckBox"};
  Element<RoleDetailManager> avatarUI{this, "AvatarUI"};
  Element<Image> energyBar{this, "EnergyBar"};
  Element<Text> energyText{this, "EnergyText"}, countdownTime{this, "CountdownTime"},
      countdownLabel{this, "CountdownLabel"}, autoKindText{this, "AutoKindText"},
      autoTargetText{this, "AutoTargetText"};
  Element<DKCharacterInfo> characterInfo{this, "CharacterInfo"};
  Element<DKWinStreak> winStreak{this, "WinStreak"};
  Element<DKPopupBuffInfo> buffInfoBox{this, "BuffInfoBox"};

  Ref<GuildWarWorld> world;
  std::string currentGroupId;
  RoutineHandle poll;
  bool knowsGroupUnions = false;
  bool isSend = false;               // a request of the poll is outstanding
  int64_t updateTimestamp = 0;       // when it was sent
  int64_t battleStart = 0;           // of the round in which the map was opened
  std::string toldResult;            // of the player's last fight
  bool wasFighting = false;          // when the status was last received
  std::optional<Cell> lastPosition;  // where the player stood or marched to then
  std::optional<Cell> autoTarget;    // the building that is attacked automatically
  bool hasFallen = false;            // the guild has lost its base while the map was open
  GuildWar::FightReport fightReport;
  int64_t lastTimeCurrentEnergy = -1, lastTimeMaxEnergy = -1;
  Tween energyFill;
  bool isBigMap = true;  // no other full screen covers the map
  bool isMiniMap = false, cameraFocused = false;
  int resized = 0;
};

SCREEN(DezariDozerorGamePlayUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
