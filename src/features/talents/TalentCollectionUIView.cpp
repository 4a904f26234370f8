#include "features/talents/TalentCollectionUIView.h"

#include "data/EventManager.h"
#include "data/TalentData.h"
#include "features/talents/TalentDetailUIView.h"
#include "features/talents/TalentSkillDetailUIView.h"
#include "features/talents/Talents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Talents.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/Rating.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(TalentCollectionListItem)
SCREEN_SOURCE(TalentCollectionUI)

namespace {

bool IsAtHighestLevel(const TalentCollection& collection) {
  return size_t(collection.Level) >= collection.GetConfig()->MinTalentLevels.size();
}

std::string DescribeNextNeed(const TalentCollection& collection) {
  if (IsAtHighestLevel(collection)) return Localize("Common/full_level");
  if (collection.Level == 0) return Localize("Common/unlock_all_des");
  return Localize("Common/unlock_all_require_des", collection.GetThreshold());
}

}  // namespace

void TalentCollectionListItem::OnStart() {
  listContent.OnTap([](const Ptr<TalentConfig>& member) {
    UIManager::Instance().Open<TalentDetailUIContext>(member->Id);
    int32_t level = GetTalents().GetLevel(member->Id);
    EventManager::PushEventWithCommon("fairy_info", {{"rarity", member->QualityName},
                                                     {"level_fairy", level},
                                                     {"id", member->Id},
                                                     {"status", level > 0 ? "unlock" : "lock"}});
  });
}

void TalentCollectionListItem::Show(const Ptr<TalentCollection>& collection) {
  auto row = collection->GetConfig();
  std::vector<Ptr<TalentConfig>> members;
  for (int32_t id : collection->TalentIds) members.push_back(Lookup<TalentConfig>(id));
  listContent.Show(members);
  Icon->SetSprite(row->Icon);

  bool isActive = collection->Level > 0;
  bool isHighest = IsAtHighestLevel(*collection);
  int32_t threshold = collection->GetThreshold();
  std::string name = Talents::CollectionNameOf(row->Id);
  nameText->SetText(isActive ? Utils::LevelText(name, collection->Level) : name);
  float bonus = isActive ? collection->BonusValue : Talents::GetPromisedBonus(*row, 1);
  bonusText->SetText(Talents::DescribeBonus(*row, bonus));
  bonusText->SetColor(isActive ? greenMat : redMat);
  tipsText->SetText(DescribeNextNeed(*collection));
  std::string progress =
      Localize("Common/in_brackets",
               Format("{0}/{1}", GetTalents().CountAtLevel(collection->TalentIds, threshold),
                      collection->TalentIds.size()));
  countText1->SetText(isActive ? "" : progress);
  countText2->SetText(isActive && !isHighest ? progress : "");

  bool isReady = GetTalents().IsReady(*collection);
  activeBtn->node->SetActive(!isActive);
  upgradeBtn->node->SetActive(isActive && !isHighest);
  (isActive ? upgradeBtn : activeBtn)
      ->node->Get<ButtonLook>()
      ->Show(isReady ? ButtonPaint::Own : ButtonPaint::Grey);
  btnTipsMask->SetActive(isReady);
}

void TalentCollectionUIView::OnStart() {
  for (const char* button : {"activeBtn", "upgradeBtn"})
    ListContent.OnTap(button, [this](const Ptr<TalentCollection>& each) { Raise(*each); });
  ListContent.OnTap("skillTipBtn", [](const Ptr<TalentCollection>& collection) {
    UIManager::Instance().Open<TalentSkillDetailUIContext>(0, collection->ConfigId);
  });
  AddGlobalEvent(GameEventDef::EVENT_TALENT_UPGRADE, [this] { updateUI(); });
  AddGlobalEvent(GameEventDef::EVENT_COLLECTION_UPDATE, [this] { updateUI(); });
  Shows(GameEventDef::EVNET_UPDATE_ASSETS, [this] { updateUI(); });
}

void TalentCollectionUIView::updateUI() {
  std::vector<Ptr<TalentCollection>> known;
  for (auto& collection : GetTalents().Collections)
    if (collection->GetConfig()) known.push_back(collection);
  ListContent.Show(known);
}

void TalentCollectionUIView::Raise(const TalentCollection& collection) {
  if (!GetTalents().IsReady(collection)) return Toast::ShowToast(DescribeNextNeed(collection));
  auto confirm = [isActivation = collection.Level == 0](const Ptr<TalentCollection>& raised) {
    if (!raised) return;
    Toast::Show(isActivation ? "Common/active_success" : "Common/upgrade_success");
    if (isActivation) OfferRating();
  };
  Commands::UpgradeTalentCollection(collection.ConfigId, WhileOpen(confirm));
}
