#include "features/tower/DungeonBuffUIView.h"

#include "engine/ui/Views.h"
#include "foundation/utils/Localize.h"

SCREEN_SOURCE(DungeonBuffUI)

void DungeonBuffUIView::OnShow(Ptr<DungeonInfoData> run) {
  ShowBuffs(run ? run->Additions : List<DungeonData::Buff>());
  AddGlobalEvent(GameEventDef::EVENT_DUNGEON_RUN_UPDATE,
                 [this] { ShowBuffs(DungeonData::Instance().Additions()); });
}

void DungeonBuffUIView::ShowBuffs(const List<DungeonData::Buff>& buffs) {
  Content->DestroyChildren();
  dungeonAttributeItems.clear();
  for (const DungeonData::Buff& buff : buffs) {
    Node* cell = Views::Make("BuffCell", Content);
    cell->SetName("DungeonAttributeItem");
    cell->Add<Button>()->OnClick([this, buff] { Select(*buff); });
    dungeonAttributeItems.emplace_back(cell->Get<DungeonAttributeItem>())->Show(buff);
  }
  noBuffs->SetActive(buffs.empty());
  BonesText->SetText(Localize("Tower/buffs_last_a_day"));
  if (!buffs.empty()) Select(*buffs[0]);
}

void DungeonBuffUIView::Select(const DungeonBonusAttributeData& buff) {
  for (auto& cell : dungeonAttributeItems) cell->CheckSelected(buff.ConfigId);
  BonesText->SetText(DescribeHeldBuff(buff));
}
