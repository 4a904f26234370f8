/*
 * Shows a fighter's talents and shield on the screen. `talentIds` runs parallel to `talentItems`:
 * an entry is the talent in the cell of the same index, and 0 marks a free cell. `InitTalent` lays
 * out the whole row, `PlayTalent` reuses a talent's cell or takes a free one, and `DismissTalent`
 * frees it again. As these are coroutines, the ids can change during each wait.
 */
#include "battle/bodies/BattleEntityUIBinder.h"

#include <algorithm>

#include "battle/bodies/BattleEffects.h"
#include "data/TalentData.h"
#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "records/Battle.h"

COMPONENT_SOURCE(BattleEntityUIBinder)

namespace {

int SurroundingOrder(const Node* node) {
  // Starts at the node itself and stops at the nearest canvas with an order of its own; canvases
  // that merely inherit theirs are passed over.
  for (; node; node = node->Parent())
    if (auto* canvas = node->Get<Canvas>(); canvas && canvas->OverrideSorting())
      return canvas->SortingOrder();
  return 0;
}

}  // namespace

float BattleEntityUIBinder::GetAnimationDuration(std::string_view name) const {
  return BattleEffects::DurationOf(*skeletonBody, name);
}

void BattleEntityUIBinder::PlayCircleIdle(int32_t index) {
  constexpr int kShieldOrder = 11;
  if (!battleBody) return;
  if (Node* shown = battleBody->Child("Shield")) shown->Destroy();
  Node* shield = BattleEffects::MakeShield(index, battleBody.Get());
  if (!shield) return;
  // The name is how the next call finds this shield and replaces it.
  shield->SetName("Shield");
  shield->SetLocalPosition({0, 55, 0});
  shield->SetLocalScale(60 / Screen::kWorldUnit);
  // On the upper layers the usual order would put the shield behind its own screen.
  shield->GetOrAdd<SortingGroup>()->SetSortingOrder(std::max(kShieldOrder, SurroundingOrder(node)));
}

Routine BattleEntityUIBinder::InitTalent(List<Ptr<BattleTalentData>> ids, float speed) {
  std::vector<int32_t> shown;
  for (size_t i = 0; i < talentItems.size(); ++i) {
    BattleTalent& cell = *talentItems[i];
    Ptr<BattleTalentData> talent = i < ids.size() ? ids[i] : nullptr;
    // A missing talent is noted as 0, so that the later ids still match their cells.
    if (i < ids.size()) shown.push_back(talent ? talent->talentId : 0);
    cell.node->SetActive(false);
    if (!talent || !FillCell(cell, *talent)) continue;
    // `talentIds` still holds the row from before this call, so only newcomers are announced and
    // waited for. If it was {5, 7} and now 5 and 9 come, 5 appears silently and 9 is announced,
    // with a pause of 0.25 seconds at speed 2.
    if (FindCell(talent->talentId) < talentIds.size()) continue;
    AnnounceTalent(cell, speed);
    co_await Seconds(0.5f / speed);
  }
  talentIds = shown;
}

Routine BattleEntityUIBinder::PlayTalent(Ptr<BattleTalentData> talent, float speed,
                                         bool autoDismiss, Ref<Node> effectRoot) {
  if (!talent) co_return;
  size_t place = FindCell(talent->talentId);
  bool isNew = place == talentIds.size();
  // Takes the first free cell, or the one after the last entry: {5, 0, 7} gives 1, {5, 7} gives 2.
  // If that lies beyond the cells, the talent is skipped along with its effect and its wait.
  if (isNew) place = FindCell(0);
  if (place >= talentItems.size()) co_return;
  BattleTalent& cell = *talentItems[place];
  if (!FillCell(cell, *talent)) co_return;
  if (isNew) {
    // Only ever grows the list, by the one entry that is filled next.
    talentIds.resize(std::max(talentIds.size(), place + 1));
    talentIds[place] = talent->talentId;
    // One skeleton serves all the cells, so it is moved to the cell in question first.
    talentShowSkeleton->node->SetPosition(cell.node->Position());
    talentShowSkeleton->Rebuild();
    talentShowSkeleton->State().SetTimeScale(speed);
    BattleEffects::PlayOnce(*talentShowSkeleton, "tianfu_chuxian");
  }
  AnnounceTalent(cell, speed);
  // Runs beside this routine, which goes on to the effect without waiting for it.
  if (autoDismiss) Start(DismissTalent(&cell, talent->talentId));

  BattleEffects::ShowSpell(talent->effectPrefabName, effectRoot.Get(), speed, isRight);
  // An effect of 1.2 seconds holds the caller for 0.6 at speed 2; a talent without an effect holds
  // it for 0.25.
  float seconds = talent->effectPrefabName.empty() ? 0.5f : talent->effectDuration;
  co_await Seconds(seconds / speed);
}

Routine BattleEntityUIBinder::DismissTalent(Ref<BattleTalent> item, int32_t id) {
  co_await Seconds(1);
  // Looked up again after the wait, since the row may have been laid out anew; if the talent is
  // gone, the cell is left alone.
  size_t place = FindCell(id);
  if (place == talentIds.size()) co_return;
  // Erasing the entry would shift the later ids away from their cells.
  talentIds[place] = 0;
  if (item) item->node->SetActive(false);
}

// Returns `talentIds.size()` if the id isn't there, which callers compare with or use as the next
// place.
size_t BattleEntityUIBinder::FindCell(int32_t id) const {
  return size_t(std::ranges::find(talentIds, id) - talentIds.begin());
}

// False means that the talent has no configuration, and its cell is then hidden.
bool BattleEntityUIBinder::FillCell(BattleTalent& cell, const BattleTalentData& talent) {
  cell.SetData(TalentData::GetTalentDetail(talent.talentId));
  cell.ShowLayers(talent.effectLayerCount);
  cell.node->SetActive(bool(cell.TalentConfig));
  return bool(cell.TalentConfig);
}

// Needs a cell that `FillCell` has accepted, because it reads the icon and `TalentConfig` from
// there unchecked.
void BattleEntityUIBinder::AnnounceTalent(const BattleTalent& cell, float speed) {
  TalentText->talentIcon->SetSprite(cell.icon->Sprite());
  TalentText->talentName->SetText(
      Localize(fmt::format("TalentConfig/{}_talent_name", cell.TalentConfig->Id)));
  UITransformExtension::BattleUITextShow(TalentText->node, speed);
}
