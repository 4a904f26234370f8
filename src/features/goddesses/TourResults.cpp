/*
 * Fills the views that tell what tours give: the greeting of a goddess, the list of finds and the
 * page of an island. Lists grow by copying a template cell with AddTo. In both screens OnShow
 * keeps the data from which OnStart builds the cells, so it has to run first.
 */
#include "features/goddesses/TourResults.h"

#include <algorithm>

#include "features/goddesses/GoddessTexts.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(FairyMeetItem)
COMPONENT_SOURCE(FairyResultView)
SCREEN_SOURCE(FairyGetRewardUI)
SCREEN_SOURCE(FairyTravelTargetDetailUI)

std::string Goddesses::IslandName(int32_t islandId) {
  return Utils::TextOf("GoddessTravel", islandId, "_goddess_travel_name");
}

FairyMeetItem* FairyMeetItem::AddTo(Node* list, int32_t goddessId) const {
  auto& goddess = Lookup<GoddessConfig>(goddessId);
  // Tested before the clone, so that an unknown goddess leaves no blank cell in the list. Callers
  // have to expect nullptr.
  if (!goddess) return nullptr;
  auto* cell = node->Clone(list)->Get<FairyMeetItem>();
  cell->node->SetActive(true);
  cell->Icon->SetSprite(goddess->SeaIcon);
  return cell;
}

void FairyResultView::Show(const GoddessConfig& goddess, int64_t favour) {
  node->SetActive(true);
  // The one who was met before must not show while this one loads.
  FairySkeletonAnim->node->SetActive(false);
  Utils::LoadSkeleton(FairySkeletonAnim, goddess.SkeletonName, "wait");
  std::string name = Goddesses::NameOf(goddess.Id);
  NameText->SetText(name);
  GoodText->SetText(Localize("Godess/goddess_favor", name, favour));
  ContentText->StartTextEffext(Utils::TextOf("Godess", goddess.Id, "_meet_text"), 0.05f);
}

void FairyGetRewardUIView::OnShow(List<Ptr<AssertUpdate>> finds, int32_t islandId) {
  Asserts = finds;
  // An unknown island leaves the text as it was.
  if (Lookup<GoddessTravelConfig>(islandId))
    TravelText->SetText(Utils::TextOf("GoddessTravel", islandId, "_goddess_travel_show_text"));
}

void FairyGetRewardUIView::OnStart() {
  PropsItem->node->SetActive(false);
  // Two passes put the items first whatever the order of the list: goddess, item, goddess becomes
  // item, goddess, goddess.
  for (auto& find : Asserts)
    if (find->Id > Goddesses::kLastGoddessId)
      PropsItem->AddTo(PropsItemContainer)->ShowStock(Lookup<PropsConfig>(find->Id), find->Count);
  for (auto& find : Asserts) {
    if (find->Id > Goddesses::kLastGoddessId) continue;
    if (auto* cell = FairyRewardItem->AddTo(PropsItemContainer, find->Id))
      cell->NameText->SetText(Format("+{0}", find->Count));
  }
  AutoCloseText->SetText(Localize("Common/tap_to_close"));
}

void FairyTravelTargetDetailUIView::OnStart() {
  // An island may come without a row, and everything below reads it.
  if (!goddessTravelConfig) return Close();
  auto& island = *goddessTravelConfig;
  TitleText->SetText(Goddesses::IslandName(island.Id));
  // Row 10004 shows the picture voyage/island_4.
  picture->SetSprite(Format("voyage/island_{0}", island.Id - Goddesses::kIslandRowZero));
  ShowItems(island);
  ShowGoddesses(island);
}

void FairyTravelTargetDetailUIView::ShowItems(const GoddessTravelConfig& island) {
  // Gifts and their counts are matched by index, so a gift without a row is passed over while i
  // still moves on.
  for (int32_t i = 0; size_t(i) < island.GiftItem.size(); ++i) {
    auto item = Lookup<PropsConfig>(island.GiftItem[size_t(i)]);
    if (!item) continue;
    PropsUI* cell = RewardItem->AddTo(Rewards);
    cell->ShowStock(item, Utils::TryGetValue(island.GiftItemCount, i), true);
    // Only an item with an UnlockId above 0 depends on a feature. The first test keeps 0 from
    // being looked up as one.
    cell->LockMask->SetActive(item->UnlockId > 0 &&
                              !UnlockManager::Instance().IsUnlock(Feature(item->UnlockId)));
  }
}

void FairyTravelTargetDetailUIView::ShowGoddesses(const GoddessTravelConfig& island) {
  for (int32_t id : island.GiftGoddess) {
    auto* cell = MeetItem->AddTo(Fairys, id);
    if (!cell) continue;
    // A goddess who hasn't joined shows the word for locked in place of her name, and her icon is
    // tinted grey.
    bool isWon = Goddesses::Stored().DetailOf(id)->IsUnlock;
    cell->NameText->SetText(isWon ? Goddesses::NameOf(id) : Localize("Common/notunlock"));
    cell->NameText->SetColor(Color::Hex(isWon ? 0xFDF5BC : 0xDB4341));
    cell->Icon->SetColor(Color::Hex(isWon ? 0xFFFFFF : 0x808080));
  }
}
