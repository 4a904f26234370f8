/*
 * Draws the collection of goddesses with a card for each and a list of their joint bonuses, and
 * opens a goddess's page from her card. UpdataUI rebuilds both lists from the player's stored
 * data, at the start, on an update event and on the return from a page. Each card splits by
 * whether its goddess is unlocked. The change to the detail page overlaps for a moment, so the
 * collection is switched off by a delayed routine.
 */
#include "features/goddesses/FairyMainTabContainer.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/goddesses/FairyDetailTabContainer.h"
#include "features/goddesses/GoddessTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Goddesses.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(FairyItem)
COMPONENT_SOURCE(GoddessBonusRow)
COMPONENT_SOURCE(FairyMainTabContainer)

namespace {

// Only what the goddesses give.
std::vector<GoddessBonusRow::Bonus> ListBonuses(const Map<std::string, float>& bonus) {
  using namespace Goddesses;
  std::vector<GoddessBonusRow::Bonus> rows;
  auto addShare = [&](int32_t type, const char* key) {
    // A share of zero or less gets no row.
    if (float share = bonus.Get(key); share > 0) rows.push_back({type, AttributeText(type, share)});
  };
  // A type in this range can give two rows, its percentage first and then its amount; the types
  // after it have a share alone.
  for (int32_t type = 0; type < kFlatAttributes; ++type) {
    addShare(type, kPercentBonusKeys[size_t(type)]);
    // The fraction is dropped before the test, so an amount of 0.8 becomes 0 and is left out.
    auto amount = int64_t(bonus.Get(kBonusKeys[size_t(type)]));
    if (amount > 0)
      rows.push_back({type, Utils::GainText(AttributeName(type), Utils::NumberToString(amount))});
  }
  for (int32_t type = kFlatAttributes; type < int32_t(kBonusKeys.size()); ++type)
    addShare(type, kBonusKeys[size_t(type)]);
  return rows;
}

}  // namespace

void FairyItem::Show(const Ptr<GoddessConfig>& row, int32_t index) {
  node->SetName(Format("FairyMainItem{0}", index));
  NameText->SetText(Goddesses::NameOf(row->Id));
  Icon->SetSprite(row->Icon);
  QualityBorder->SetSprite(row->QualityBanner);
  QualityIcon0->SetSprite(row->QualityIcon);
  QualityIcon1->SetSprite(row->QualityIcon);
  QualityName->SetText(row->QualityName);

  auto goddess = Goddesses::Stored().DetailOf(row->Id);
  Goddesses::UnlockNeed need(*row);
  Heart->SetActive(goddess->IsUnlock);
  // A goddess who is free to take is shown without the mask even while she is locked.
  LockMask->SetActive(!goddess->IsUnlock && need.kind != need.kFree);
  LockPropsUI->SetActive(!goddess->IsUnlock && need.kind == need.kItem);
  if (goddess->IsUnlock)
    ShowWon(*row, *goddess);
  else
    ShowLocked(*row, *goddess);
}

void FairyItem::ShowWon(const GoddessConfig& row, const FairyDetail& goddess) {
  constexpr int32_t kFirstTalentLevel = 20;
  HeartText->SetText(goddess.Level);
  Goddesses::FightTalent talent(row.FightTalent2);
  // Below level 20 only the name of the attribute is shown, as on a locked card. From 20 on, its
  // value is taken at the stage she has reached.
  AttributeText->SetText(
      goddess.Level < kFirstTalentLevel
          ? Localize("Goddesses/locked_bonus", Goddesses::AttributeName(talent.type))
          : Goddesses::AttributeText(talent.type,
                                     talent.At(Goddesses::ReachedStage(row, goddess.Level))));
  auto date = Goddesses::Stored().GetGoddessDungeonConfig(row.Id);
  // With full favour she takes no more gifts, so the gift dot, which is shared by all the cards,
  // is not shown on hers.
  bool awaitsGift = goddess.MaxExp > 0 && SpendingDots::IsDue(RedPointConst::Territory_Fairy_Gift);
  Badge->SetActive(awaitsGift || (date && goddess.IsReadyFor(*date, Player().GameData->Level)));
}

void FairyItem::ShowLocked(const GoddessConfig& row, const FairyDetail& goddess) {
  Goddesses::UnlockNeed need(row);
  if (need.kind == need.kItem) {
    LockPropsText->SetText(need.count);
    if (auto& item = Lookup<PropsConfig>(need.value)) LockPropsIcon->SetSprite(item->Icon);
  }
  Goddesses::FightTalent talent(row.FightTalent2);
  AttributeText->SetText(Localize("Goddesses/locked_bonus", Goddesses::AttributeName(talent.type)));
  // The badge marks a goddess who can be unlocked now.
  Badge->SetActive(need.IsMetBy(goddess));
}

void GoddessBonusRow::Show(const Bonus& bonus) {
  auto attribute = FirstWith(&AttributeIconConfig::AttributeType, BonusTypeEnum(bonus.type),
                             ConfigManager::Instance().GetList<AttributeIconConfig>());
  // An attribute without an icon row keeps its text and hides the icon, so that no wrong picture
  // is left there.
  icon->node->SetActive(bool(attribute));
  if (attribute) icon->SetSprite(attribute->Icon);
  AttributesText->SetText(bonus.text);
}

void FairyMainTabContainer::OnStart() {
  cards.OnTap([this](const Ptr<GoddessConfig>& row) { OpenDetail(*row); });
  Events.Register(GameEventDef::EVENT_FAIRY_UPDATE, this, [this] { UpdataUI(); });
  UpdataUI();
}

void FairyMainTabContainer::GetDataAndUpdataUI() {
  // The reply is not drawn here: the event makes the detail page redraw itself, while the
  // collection listens for EVENT_FAIRY_UPDATE.
  Commands::GetFairyData(WhileOpen([](const Ptr<FairyData>& goddesses) {
    if (goddesses) Events.Raise(GameEventDef::EVENT_FAIRY_FRFRESH);
  }));
}

void FairyMainTabContainer::Return() {
  node->SetActive(true);
  UpdataUI();
}

void FairyMainTabContainer::UpdataUI() {
  // Before the data has arrived there is no Bonus to read, so the lists are left as they are.
  if (!Player().FairyData) return;
  cards.Show(Goddesses::InCollectionOrder());
  bonuses.Show(ListBonuses(Player().FairyData->Bonus));
}

void FairyMainTabContainer::OpenDetail(const GoddessConfig& row) {
  Start(HideMainTab());
  // The page is switched on before it is filled because UpdateUI hides it again when the goddess
  // has no row; the other way round, an empty page would stay open.
  DetailTabContainer->node->SetActive(true);
  DetailTabContainer->UpdateUI(row.Id, false);
  auto goddess = Goddesses::Stored().DetailOf(row.Id);
  // A locked goddess is reported with level 1, whatever her stored level.
  EventManager::PushEventWithCommon("goddess_info",
                                    {{"rarity", row.QualityName},
                                     {"level_goddess", goddess->IsUnlock ? goddess->Level : 1},
                                     {"id", row.Id},
                                     {"status", goddess->IsUnlock ? "unlocked" : "locked"}});
}

// The collection stays until the detail page has faded in over it.
Routine FairyMainTabContainer::HideMainTab() {
  co_await Seconds(0.2);
  // If the page was closed again within the 0.2 seconds, the collection must stay, or neither
  // would be visible.
  if (DetailTabContainer->node->ActiveSelf()) node->SetActive(false);
}
