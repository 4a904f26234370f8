/*
 * Lists the buffs of the run with a description of the selected one. Each update of the run
 * rebuilds all the cells and then selects again, so the list and the text stay in step.
 */
#include "features/tower/DungeonBuffUIView.h"

#include <algorithm>

#include "engine/ui/Views.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/commands/Campaign.h"

SCREEN_SOURCE(DungeonBuffUI)

void DungeonBuffUIView::OnStart() {
  Shows(GameEventDef::EVENT_DUNGEON_RUN_UPDATE,
        [this] { ShowBuffs(DungeonData::Instance().Additions()); });
  Asks(AsPoll([] { Commands::GetDungeonTowerData(); }));
}

void DungeonBuffUIView::ShowBuffs(const List<DungeonData::Buff>& buffs) {
  Content->DestroyChildren();
  // These refer to the cells just destroyed, and Select goes through them.
  dungeonAttributeItems.clear();
  for (const DungeonData::Buff& buff : buffs) {
    Node* cell = Views::Make("BuffCell", Content);
    cell->SetName("DungeonAttributeItem");
    cell->Add<Button>()->OnClick([this, buff] { Select(*buff); });
    dungeonAttributeItems.emplace_back(cell->Get<DungeonAttributeItem>())->Show(buff);
  }
  noBuffs->SetActive(buffs.empty());
  BonesText->SetText(Localize("Tower/buffs_last_a_day"));
  // The selection is kept by ConfigId, since cells don't outlive an update. If that buff is gone,
  // the first one is selected; with no buffs, the general text set above remains.
  auto isSelected = [this](auto& buff) { return buff->ConfigId == selectedId; };
  auto selected = std::ranges::find_if(buffs, isSelected);
  if (selected == buffs.end()) selected = buffs.begin();
  if (selected != buffs.end()) Select(**selected);
}

void DungeonBuffUIView::Select(const DungeonBonusAttributeData& buff) {
  selectedId = buff.ConfigId;
  for (auto& cell : dungeonAttributeItems) cell->CheckSelected(buff.ConfigId);
  BonesText->SetText(DescribeHeldBuff(buff));
}
