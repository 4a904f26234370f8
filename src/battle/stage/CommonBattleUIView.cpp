#include "battle/stage/CommonBattleUIView.h"

#include <utility>

#include "battle/bodies/BattleEffects.h"
#include "foundation/GameEventDef.h"
#include "records/Battle.h"

SCREEN_ARGUMENTS(CommonBattleUI)

void CommonBattleUIView::OnShow(Ptr<BattleData> record) { battleData = std::move(record); }

void CommonBattleUIView::OnStart() {
  closeButton->OnClick([this] { CloseBtnClick(); });
  auto afterVictory = [this] { WinAction(); };
  auto afterDefeat = [this] {
    LoseAction();
    Close();
    Events.Raise(GameEventDef::EVENT_PVP_END_FAILURE);
  };
  HostFight({.record = battleData, .afterVictory = afterVictory, .afterDefeat = afterDefeat});
}

void CommonBattleUIView::CloseBtnClick() {
  BattleEffects::Container()->DestroyChildren();
  Close();
}
