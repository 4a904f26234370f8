#include "features/monstermanual/ManualCells.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/ui/Views.h"
#include "features/monstermanual/ManualDots.h"
#include "features/monstermanual/MonsterManualUIView.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Markup.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Profile.h"
#include "records/Lookup.h"
#include "records/growth/MonsterCards.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(MonsterItem)
COMPONENT_SOURCE(ThemeItem)
COMPONENT_SOURCE(ThemeListItem)

void ManualCardItem::OnBind() {
  ElementHost::OnBind();
  node->Get<Button>()->OnClick([this] { Upgrade(); });
}

int32_t ManualCardItem::Level() const {
  return MonsterCardsAllData::Of(Player()).GetMonsterLevel(configId);
}

void ManualCardItem::ShowCard(const CardConfig& row) {
  configId = row.Id;
  NameText->SetText(Colored(row.TextColor, Utils::TextOf("CardConfig", row.Id, "_card_name")));
  Icon->SetSprite(row.Icon);
  auto& fragment = Lookup<PropsConfig>(row.FragmentId);
  Border->SetSprite(fragment ? fragment->Border : "cell_stone");
  LevelText->SetText(Level() > 0 ? Utils::LevelText(Level()) : "");
  CountText->SetText(MonsterCardsAllData::GetFragmentText(Player(), row.Id));
  Bar->SetValue(std::min(MonsterCardsAllData::GetFragmentValue(Player(), row.Id), 1.f));
  Light->SetActive(MonsterCardsAllData::GetIsCanUpdrede(Player(), row.Id));
  CanRise->SetActive(Light->ActiveSelf());
  Lock->SetActive(Level() == 0);
}

std::string ManualCardItem::DescribeBonus(const CardConfig& row) {
  auto& cards = MonsterCardsAllData::Of(Player());
  int32_t value =
      cards.GetMonsterLevel(row.Id) > 0 ? cards.GetMonsterBonusValue(row.Id) : row.BaseAttribute;
  return Utils::GainText(TranslateCell(row.ComnonName), Utils::NumberToString(value));
}

void ManualCardItem::Upgrade() {
  auto fragments = MonsterCardsAllData::GetFragments(Player(), configId);
  if (!fragments) return Toast::Show("Common/full_level");
  if (!GetPropsCountIsMeet(Lookup<CardConfig>(configId)->FragmentId, fragments->needed, true))
    return;
  auto celebrate = WhileOpen([this](const Ptr<MonsterCardDetail>& card) {
    if (card) Celebrate();
  });
  // The red points outlive the manual, so they follow a late reply too.
  Commands::UpgradeMonsterCard(configId, [celebrate](const Ptr<MonsterCardDetail>& card) mutable {
    MonsterManualLogic::Count();
    celebrate(card);
  });
}

void ManualCardItem::Celebrate() {
  node->GetInParents<MonsterManualUIView>()->RebuildAfter(
      Views::Make("UpgradeParticle", UpgradeParticleParent));
}

void MonsterItem::Show(const Ptr<CardConfig>& row) {
  ShowCard(*row);
  bool isUnlocked = Level() > 0;
  Icon->node->SetActive(isUnlocked);
  Mask->node->SetActive(!isUnlocked);
  Mask->SetSprite(row->Mask);
  AttText->SetText(isUnlocked ? DescribeBonus(*row) : "");
  LockingAttText->SetText(isUnlocked ? ""
                                     : Localize("Manual/after_unlocking") + DescribeBonus(*row));
}

void ThemeItem::Show(const Ptr<CardConfig>& row) {
  ShowCard(*row);
  bool isUnlocked = Level() > 0;
  BonesText->SetText(isUnlocked ? DescribeBonus(*row) : "");
  LockingBonesText->SetText(isUnlocked ? "" : DescribeBonus(*row));
}

void ThemeListItem::Show(const Ptr<CardCollectionConfig>& row) {
  int32_t level = MonsterCardsAllData::Of(Player()).GetCollectionLevel(row->Id);
  std::string name = TranslateCell(row->Name);
  GroupNameText->SetText(level > 0 ? Utils::LevelText(name, level) : name);
  std::vector<Ptr<CardConfig>> cards;
  for (int32_t id : row->CollectionIds) cards.push_back(Lookup<CardConfig>(id));
  Group.Show(cards);
}
