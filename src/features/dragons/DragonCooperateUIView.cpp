/*
 * Lets the player choose a partner for the main dragon, given by `mainId`. The other dragons of
 * the bag are listed as candidates, and the one with the id `BattleDragonId` is shown in detail.
 * The button sends that pair to the server, and the refresh event brings the changed data back
 * through `Show`. `mainId` must be set before `OnStart`, which builds the finder from it.
 */
#include "features/dragons/DragonCooperateUIView.h"

#include <algorithm>

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonChances.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/OpenScreen.h"

SCREEN_SOURCE(DragonCooperateUI)

void DragonCooperateUIView::OnStart() {
  ProbablityTipsBtn->OnClick(OpenScreen<DragonCooperateProbablityUIContext>);
  // Both ids are read at the tap, so the candidate on show at that moment is sent.
  UpBtn->OnClick([this] { Commands::SetupCooperateDragon(mainId, BattleDragonId); });
  dragonItems.OnTap([this](auto& candidate) {
    if (candidate->Number() != BattleDragonId) ShowCandidate(candidate);
  });
  // Runs when items are filled, so a refresh of the list is enough to move the marks.
  dragonItems.OnFill([this](SelectDragonItem& item, auto& candidate) {
    item.SelectedBg->SetActive(candidate->Number() == BattleDragonId);
    item.InBattleIcon->SetActive(IsPartner(*candidate));
  });
  ShowsOne(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, Dragons::Finder(mainId),
           [this](const Ptr<DragonDetail>& main) { Show(main); });
}

// Needs `mainDragonData`, which `Show` sets before it sorts or fills the list.
bool DragonCooperateUIView::IsPartner(const DragonDetail& dragon) const {
  return dragon.Number() == mainDragonData->CooperateId;
}

// Keeps the candidate that the player has turned to.
void DragonCooperateUIView::Show(const Ptr<DragonDetail>& main) {
  // Must be worked out before `mainDragonData` is replaced. With partner 7 and candidate 9 on
  // show, the player has turned away and 9 stays. With 7 on show, the first of the new order is
  // taken.
  bool hasTurned = mainDragonData && mainDragonData->CooperateId != BattleDragonId;
  mainDragonData = main;
  auto candidates = Dragons::Bag().InBagOrder();
  std::erase_if(candidates, [this](auto& dragon) { return dragon->Id == mainDragonData->Id; });
  // Sorts downwards: the partner first, then by quality, then by kind. A partner of quality 2 thus
  // stands before another dragon of quality 5. Equal ones keep their bag order, because the sort
  // is stable.
  std::ranges::stable_sort(candidates, std::greater(), [this](auto& dragon) {
    return std::tuple(IsPartner(*dragon), dragon->Quality(), dragon->ConfigId);
  });
  DragonAmountText->SetText(Localize("Dragon/partner_count", candidates.size()));
  dragonItems.Show(candidates);
  candidateSheet->SetActive(!candidates.empty());
  if (candidates.empty()) return;
  // The candidate may have left the bag meanwhile, in which case the first one is shown instead.
  auto chosen = hasTurned ? Dragons::Bag().Find(BattleDragonId) : nullptr;
  ShowCandidate(chosen ? chosen : candidates[0]);
}

void DragonCooperateUIView::ShowCandidate(const Ptr<DragonDetail>& candidate) {
  // Set before the list is refreshed, because the fill handler compares the items with it.
  BattleDragonId = candidate->Number();
  dragonItems.Refresh();
  UpBtn->SetInteractable(!IsPartner(*candidate));
  UpBtnText->SetText(
      Localize(IsPartner(*candidate) ? "Common/coordinated" : "Common/collaboration"));

  auto& kind = candidate->GetConfig();
  Dragons::ShowFigure(DragonSkeleton, kind);
  if (kind) SkillDescQualityIcon->SetSprite(kind->QualityIcon);
  LevelBackground->Show(*candidate);
  DragonSkillDesc->SetText(Dragons::SkillTextWithLevel(*candidate));
  entries->Show(candidate->OtherBonus);

  if (auto share = Dragons::PartnerShare(candidate->Quality()))
    percentages->Show(*candidate, *share);
  if (auto chance = Dragons::PartnerChance(candidate->Quality())) {
    // The boost goes by the quality of the main dragon, while the share and the chance go by that
    // of the candidate.
    float boost = Dragons::MainSkillBoost(mainDragonData->Quality());
    ProbablityText->SetText(
        Localize("Common/passive_dragon_des", FloatExtensions::ToPercentage(*chance)));
    Probablity2Text->SetText(
        Localize("Common/active_dragon_des", FloatExtensions::ToPercentage(boost)));
  }
}
