/*
 * Lists who took goods from the player's own bay. The screen first draws the log that
 * ResCollectionManager already holds, then hands Bay::FollowBay a callback that fetches the bay
 * again and ends in the same Rebuild. A row offers the way to the taker's bay unless the taker is
 * the player.
 */
#include "features/bay/ShanGuLogUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/ResCollectionManager.h"
#include "features/bay/BayCommon.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Times.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/Bay.h"

COMPONENT_SOURCE(ShanGuLogListItem)
SCREEN_SOURCE(ShanGuLogUI)

void ShanGuLogListItem::Show(const Ptr<CollectionLog>& entry) {
  auto& row = Lookup<CollectablePropsConfig>(entry->ConfigId);
  bool isOwn = entry->GetRewardPlayerId == Bay::OwnId();
  ContentText->SetText(Localize("Bay/grabbed", row->Count, ItemNameOf(row->PropsId)));
  ContentText->SetColor(GetValue<Color>(isOwn ? "colorOwn" : "colorRaider"));
  TimeText->SetText(Utils::CompareTimestamps(entry->Time));
  // Own rows take the player's current name; the others show the name stored in the entry.
  RoleNameText->SetText(Texts::Literal(isOwn ? Player().Name : entry->GetRewardPlayerName));
  AvatarUI->SetRoleId(entry->GetRewardPlayerId);
  AvatarUI->SetAvatarData(entry->RoleType, entry->Avatar, entry->AvatarFrame);
  MeIcon->SetActive(isOwn);
  GoBtn->SetActive(!isOwn);
}

void ShanGuLogUIView::OnStart() {
  rows.OnTap("GoBtn",
             [](const Ptr<CollectionLog>& entry) { Bay::GoToBay(entry->GetRewardPlayerId); });
  Rebuild();
  Bay::FollowBay(*this, [this] {
    ResCollectionManager::GetResCollectionDataByPlayerId(Bay::OwnId(),
                                                         WhileOpen([this](auto&) { Rebuild(); }));
  });
}

void ShanGuLogUIView::Rebuild() {
  std::vector<Ptr<CollectionLog>> entries;
  // Entries whose goods are missing from the table are dropped here, because the row's Show uses
  // the config without checking it.
  if (auto own = ResCollectionManager::GetSelfResCollectionData())
    for (auto& entry : own->Log)
      if (Lookup<CollectablePropsConfig>(entry->ConfigId)) entries.push_back(entry);
  std::ranges::reverse(entries);
  rows.ShowInOrder(entries);
}
