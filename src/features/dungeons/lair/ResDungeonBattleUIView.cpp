/*
 * Keeps the record from OnShow for OnStart, which hosts the fight or, without a record, closes the
 * screen.
 */
#include "features/dungeons/lair/ResDungeonBattleUIView.h"

#include "records/Battle.h"

SCREEN_SOURCE(ResDungeonBattleUI)

void ResDungeonBattleUIView::OnShow(Ptr<BattleData> record) { battleData = std::move(record); }

void ResDungeonBattleUIView::OnStart() {
  if (!battleData) return Close();
  HostFight({.record = battleData,
             .afterVictory = [this] { WinAction(); },
             .afterDefeat = [this] { LoseAction(); }});
}
