#include "features/talents/TalentGetItem.h"

#include <fmt/format.h>

#include "battle/bodies/BattleEffects.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Views.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/growth/Talent.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(TalentGetItem)

namespace {

constexpr int32_t kRareQuality = 3;
constexpr float kGrowSeconds = 0.25f;

}  // namespace

TalentGetItem::Cells TalentGetItem::MakeCells(Node* grid, const List<Ptr<AssertUpdate>>& reply) {
  grid->DestroyChildren();
  Cells cells;
  for (auto& entry : reply) {
    auto row = Lookup<TalentConfig>(entry->Id);
    if (!row) continue;
    cells.emplace_back(Views::Make("TalentGetItem", grid)->Get<TalentGetItem>());
    cells.back()->Fill(*entry, *row);
  }
  return cells;
}

bool TalentGetItem::IsRare(const AssertUpdate& entry) {
  auto& row = Lookup<TalentConfig>(entry.Id);
  return row && row->Quality >= kRareQuality && entry.Count >= kFragmentsOfWholeTalent;
}

void TalentGetItem::Fill(const AssertUpdate& entry, const TalentConfig& row) {
  isRare = IsRare(entry);
  rareRays->SetActive(isRare);
  talentItem->ShowPortrait(row);
  countText->SetText(entry.Count);
  teamIcon->SetSprite(row.QualityBanner);
  // The first of the lights is grey, which no talent is.
  bgIcon->SetSprite(fmt::format("genie_lv_0{}_bglight", row.Quality));
}

void TalentGetItem::Reveal(Entrance entrance) {
  card->SetActive(true);
  if (entrance.bursts) BattleEffects::PlayOnce(*boxEffect, "boxeffect");
  if (node->Active()) AudioManager::Instance().PlaySound(isRare ? Sound::LevelUp : Sound::Draw);
  if (!entrance.grows) return;
  countText->node->SetActive(false);
  card->SetLocalScale(0);
  Tween::Sequence(this)
      .Then(Tween::Scale(card.Get(), 1.2f, kGrowSeconds))
      .Then(Tween::Scale(card.Get(), 1, kGrowSeconds))
      .OnComplete([this] { countText->node->SetActive(true); });
}
