#include "features/fieldbosses/SpecialMonsterPreviewUIView.h"

#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"

SCREEN_SOURCE(SpecialMonsterPreviewUI)

void SpecialMonsterPreviewUIView::OnStart() {
  // The player didn't ask for this pop-up, so it stays below the other screens of its layer.
  Context->node->SetFirst();
  auto& monster = Lookup<SeniorMonsterConfig>(_monsterId);
  if (!monster) return MonsterIcon->node->SetActive(false);

  Name->SetText(Utils::TextOf("SeniorMonster", monster->Id, "_senior_monster"));
  if (!monster->MonsterIcon.empty()) Utils::LoadSpriteAsync(MonsterIcon, monster->MonsterIcon);
  for (int32_t itemId : monster->DropShow) DropItem->AddTo(DropContent)->ShowItem(itemId, 0, true);
}
