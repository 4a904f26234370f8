#include "battle/stage/CommonBattleUIView.h"

#include "foundation/GameEventDef.h"
#include "records/Battle.h"
#include "records/growth/Dragon.h"

SCREEN_SOURCE(CommonBattleUI)

void CommonBattleUIView::OnShow(Ptr<BattleData> record, Ptr<BattleEntity> opponent,
                                List<std::string> monsters) {
  fight = {.record = record, .right = opponent, .monsterPrefabs = monsters};
}

void CommonBattleUIView::OnStart() {
  closeButton->OnClick([this] { CloseBtnClick(); });
  fight.afterVictory = [this] { WinAction(); };
  fight.afterDefeat = [this] {
    LoseAction();
    Close();
    Events.Raise(GameEventDef::EVENT_PVP_END_FAILURE);
  };
  HostFight(fight);
}

void CommonBattleUIView::CloseBtnClick() { Close(); }
