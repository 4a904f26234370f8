#pragma once

#include "battle/stage/Duel.h"
#include "features/avatars/RoleDetailManager.h"

// Replays a fight between two players, and closes with its result screen. `OpenDuel` opens it.
class PvPBattleUIView : public DuelHostView {
  COMPONENT(PvPBattleUIView, DuelHostView)
 public:
  void OnShow(Ptr<PvPBattleData> record, std::string type = DuelType::Ranked);
  void CloseBtnClick();

 protected:
  void OnStart() override;

 private:
  void battleStart();
  void DressDuelists();
  void ShowVictory();
  void ShowDefeat();

  Element<RoleDetailManager> LeftAvatarUI{this, "LeftAvatarUI"},
      RightAvatarUI{this, "RightAvatarUI"};
  Ptr<PvPBattleData> battleData;
  std::string BattleType;
};

SCREEN(PvPBattleUI, .Layer = UILayer::Middle, .ScreenFillRate = 100, .Kind = ScreenKind::Fight)
