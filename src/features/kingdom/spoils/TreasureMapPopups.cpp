#include "features/kingdom/spoils/TreasureMapPopups.h"

#include "data/DataManager.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/spoils/MemberNames.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "net/commands/GuildWar.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/TreasureMaps.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DKTreasureHistoryItem)
SCREEN_SOURCE(PopupTreasureMapHistoryUI)
COMPONENT_SOURCE(DKMapFragmentItem)
SCREEN_SOURCE(PopupUseFragmentUI)
COMPONENT_SOURCE(DKTreasureRewardItem)
SCREEN_SOURCE(DKTreasureRewardUI)

using namespace GameEventDef;

void DKTreasureHistoryItem::Show(const Counts& counts, int32_t index) {
  auto maps = counts.second ? *counts.second : TreasureSenderReceiverData();
  rankTxt->SetText(index + 1);
  smallMapTxt->SetText(maps.type1);
  mediumMapTxt->SetText(maps.type2);
  bigMapTxt->SetText(maps.type3);
  userNameTxt->SetText("");
  MemberNames::Request(this, counts.first,
                       [this](const std::string& name) { userNameTxt->SetText(name); });
}

void PopupTreasureMapHistoryUIView::OnStart() {
  if (isClaimHistory) historyState->SetSelectedIndex(1);
  Asks(Commands::GetDKTreasureMapHistory, [this](const Ptr<TreasureMapDataCollection>& reply) {
    auto treasure = reply ? *reply : TreasureMapDataCollection();
    releaseItemHolder.ShowInOrder(treasure.senderMap);
    claimItemHolder.ShowInOrder(treasure.receiverMap);
  });
}

void DKMapFragmentItem::OnBind() {
  ElementHost::OnBind();
  confirmBtn->OnClick([this] { UseMap(); });
}

void DKMapFragmentItem::Show(int32_t fragmentId, int32_t index) {
  mapType = fragmentId;
  title->SetText(Localize(Format("DezariDozeror/dk_usemap_item_title{0}", index + 1)));
  description->SetText(Localize(Format("DezariDozeror/dk_usemap_item{0}", index + 1)));
  if (auto& item = Lookup<PropsConfig>(fragmentId)) {
    icon->SetSprite(item->Icon);
    cell->SetSprite(item->Border);
  }
  num->SetText(Player().GetPropsCount(fragmentId));
}

void DKMapFragmentItem::UseMap() {
  if (!GetPropsCountIsMeet(mapType, 1, true)) return;
  Events.Raise(EVENT_DRAGON_KINGDOM_TREASUREMAP_ON_SEND,
               New<TresureMapInfo>(std::to_string(mapType), 1));
  num->SetText(Player().GetPropsCount(mapType) - 1);
}

void PopupUseFragmentUIView::OnStart() {
  std::vector<int32_t> fragments;
  for (auto& size : TreasureMaps::kSizes) {
    fragments.push_back(size.fragment);
    AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, size.fragment), [this] { ShowCounts(); });
  }
  itemHolder.Show(fragments);
}

void DKTreasureRewardItem::Show(const Ptr<TreasureRewardDataList>& level) {
  levelTxt->SetText(level->Level);
  expTxt->SetText(level->ExpRequired);
  energyTxt->SetText(level->Ammount);
}

void DKTreasureRewardUIView::OnStart() { itemHolder.Show(TreasureMaps::ReadLevels()); }
