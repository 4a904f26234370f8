/*
 * Runs the guild's screen of treasure maps, mines, leaders and held objectives. The reward levels
 * are read before maps are requested, since progress is computed with them. A tap on a map raises
 * two events that the view itself handles: one moves the progress bar ahead, the other marks the
 * row and sends the use. Once confirmed, the use is entered in the stored reply; if refused, rows
 * and progress are rebuilt from that reply and a new list is requested. Rows keep their index in
 * the server's list, because they are displayed in another order.
 */
#include "features/kingdom/spoils/DezariDozerorGuildUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/base/Language.h"
#include "engine/base/Utf8.h"
#include "features/guild/GuildWidgets.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/WarDots.h"
#include "features/kingdom/panels/HandOrders.h"
#include "features/kingdom/spoils/DragonIcon.h"
#include "features/kingdom/spoils/MemberNames.h"
#include "features/kingdom/spoils/TreasureMapPopups.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Guild.h"
#include "net/commands/GuildWar.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/support/AwaitedReply.h"

COMPONENT_SOURCE(DKTreasureMapItem)
COMPONENT_SOURCE(DKMiningItem)
SCREEN_SOURCE(DezariDozerorGuildUI)

using namespace GameEventDef;

namespace {

constexpr int32_t kMiningTab = 1;

// Before the first reply there is no collection, and the result is an empty list.
List<Ptr<TreasureNotification>> OwnMapsIn(const Ptr<TreasureMapDataCollection>& treasure) {
  return treasure ? treasure->notiList.Get(Player().RoleId) : kEmpty;
}

void ShowOfficer(Node* place, const UnionMembersData& officer) {
  place->SetActive(true);
  auto* card = place->Get<RoleDetailManager>();
  Guild::ShowFace(card, officer);
  card->SetName(officer.RoleName);
  place->Find("position")->Get<GuildPositionMark>()->Show(officer.Job);
}

}  // namespace

void DKTreasureMapItem::OnBind() {
  ElementHost::OnBind();
  mapImage->OnClick([this] { OnClickUse(); });
  useBtn->OnClick([this] { OnClickUse(); });
}

void DKTreasureMapItem::Show(const ReceivedMap& received) {
  shown = received;
  // The size must exist, as it is used without a check. UpdateMapItems leaves out maps for which
  // SizeOf finds none.
  const TreasureMaps::Size& size = *TreasureMaps::SizeOf(received.map->type);
  bool isUsed = received.map->isReceive;
  if (auto& fragment = Lookup<PropsConfig>(size.fragment)) mapCell->SetSprite(fragment->Border);
  notiIcon->SetActive(!isUsed);
  usedMark->SetActive(isUsed);
  useBtn->node->SetActive(!isUsed);
  useBtn->SetInteractable(!received.isBeingUsed);
  // The picture takes taps as the button does, so it needs the same limits, or a map whose use is
  // on its way could be sent again.
  mapImage->SetInteractable(!isUsed && !received.isBeingUsed);
  expTxt->SetText(Localize("DezariDozeror/dk_treasuremap_exp", size.exp));
  // Blank until the sender's name is known, so that a reused row doesn't show the former sender.
  descriptionTxt->SetText("");
  std::string sizeName =
      Language::Lower(Localize(Format("DezariDozeror/dk_treasuremap_{0}", size.word)));
  MemberNames::Request(this, received.map->senderId, [this, sizeName](const std::string& name) {
    descriptionTxt->SetText(Localize("DezariDozeror/dk_treasuremap_content2", name, sizeName));
  });
}

// The first event moves the bar by the map's exp, the second marks the row and sends the use. In
// this order the gain is on the bar before a refusal can reset it.
void DKTreasureMapItem::OnClickUse() {
  Events.Raise(EVENT_DRAGON_KINGDOM_TREASUREMAP_ON_USE, TreasureMaps::SizeOf(shown.map->type)->exp);
  Events.Raise(EVENT_DRAGON_KINGDOM_TREASUREMAP_UPDATE_USE, this);
}

void DKMiningItem::Show(const Ptr<MiningResourceData>& tile) {
  GuildWar::ShowDragonIcon(dragonIcon, tile->Position);
  dragonNameTxt->SetText(GuildWar::BuildingName(tile->Position));
  // A speed of 0 or less selects the text for a mine that is over.
  miningSpeedTxt->SetText(Localize(tile->DragonScalePerMin > 0 ? "DezariDozeror/dk_mining_content2"
                                                               : "DezariDozeror/dk_mining_over",
                                   tile->DragonScalePerMin));
  resourceAmmountTxt->SetText(tile->Amount);
}

// The choice is only noted here; OnStart turns the tabs once their handler is bound.
void DezariDozerorGuildUIView::OnShow(int32_t guide) { startsOnMining = guide == kMiningGuide; }

void DezariDozerorGuildUIView::OnStart() {
  BindButtons();
  treasureRewardData = TreasureMaps::ReadLevels();
  ShowHeldObjectives();
  Asks(Commands::GetUnionWithId, Player().UnionId, [this](const Ptr<UnionData>& guild) {
    if (guild) ShowLeaders(*guild);
  });
  Asks([this] {
    RequestMaps();
    // Mines are requested here only if their tab is open. Otherwise the tabs' change handler does
    // so when the player turns to it.
    if (tabs->SelectedIndex() == kMiningTab) RequestMines();
  });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_TREASUREMAP_ON_SEND,
                 [this](const Ptr<TresureMapInfo>& map) { SpawnNoti(map->Type); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_TREASUREMAP_ON_USE,
                 [this](int32_t exp) { UpdateMapProgress(exp); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_TREASUREMAP_UPDATE_USE,
                 [this](DKTreasureMapItem* row) { OnUseMap(row->Shown().itemIndex); });
  if (startsOnMining) tabs->SetSelectedIndex(kMiningTab);
}

void DezariDozerorGuildUIView::Dispose() { Events.Raise(EVENT_DRAGON_KINGDOM_ON_POP_UP, false); }

void DezariDozerorGuildUIView::BindButtons() {
  auto& ui = UIManager::Instance();
  auto bind = [this](const char* name, std::function<void()> handler) {
    node->Find(name)->Get<Button>()->OnClick(std::move(handler));
  };
  // The captured ui refers to the manager itself and not to a local object, so it stays valid
  // after this method returns.
  bind("ReleaseBtn", [&ui] { ui.Open<PopupTreasureMapHistoryUIContext>(false); });
  bind("UseMapBtn", [&ui] { ui.Open<PopupUseFragmentUIContext>(); });
  bind("InfoBtn", [&ui] { ui.Open<DKTreasureRewardUIContext>(); });
  useAllBtn->OnClick([this] { ClaimBtnOnClick(); });
  bind("ButtonClaim", [this] { ClaimMiningResource(); });
  tabs->OnChange([this](int32_t tab) {
    if (tab == kMiningTab) RequestMines();
  });
}

void DezariDozerorGuildUIView::ShowHeldObjectives() {
  struct Kind {
    int32_t tileType;
    const char *element, *key;
  };
  // The tile types don't follow the order of the text keys: type 4 goes with content2 and type 2
  // with content4.
  constexpr Kind kKinds[] = {
      {1, "Battle Drake", "DezariDozeror/dk_strategic_owneddragon_content1"},
      {4, "Noble Dragons", "DezariDozeror/dk_strategic_owneddragon_content2"},
      {3, "High Lord Dragon", "DezariDozeror/dk_strategic_owneddragon_content3"},
      {2, "Dark Dragon", "DezariDozeror/dk_strategic_owneddragon_content4"}};
  std::map<int32_t, int32_t> heldByType;
  // A player without a guild has an empty id, which would also match tiles whose own id is empty.
  if (!Player().UnionId.empty()) {
    for (auto& [cell, tile] : TileUtil::OwnTileDict())
      if (tile->UnionId == Player().UnionId) ++heldByType[TileUtil::GetDragonType(cell)];
  }
  // Reading a type that was never counted inserts 0, so each kind gets a number.
  for (const Kind& kind : kKinds)
    node->Find(kind.element)->Get<Text>()->SetText(Localize(kind.key, heldByType[kind.tileType]));
}

// There is one place for each of the two jobs, so with several deputies the last in the list stays
// on display.
void DezariDozerorGuildUIView::ShowLeaders(const UnionData& guild) {
  for (auto& member : guild.Members) {
    if (member->Job == GuildJob::Leader) ShowOfficer(node->Find("Leader"), *member);
    if (member->Job == GuildJob::Deputy) ShowOfficer(node->Find("ViceLeader"), *member);
  }
}

void DezariDozerorGuildUIView::RequestMaps() {
  Commands::GetDKTreasureMapHistory(
      WhileOpen([this](const Ptr<TreasureMapDataCollection>& reply) { UpdateMapItems(reply); }));
}

void DezariDozerorGuildUIView::SpawnNoti(const std::string& fragmentId) {
  // The pop-up may have been closed by now, hence the two checks before its counts are refreshed.
  auto onRefusal = [fragmentId](int32_t, const std::string& message) {
    auto* popup = UIManager::Instance().Get<PopupUseFragmentUIContext>();
    if (popup && popup->View()) popup->View()->ShowCounts();
    // Without a fragment the pop-up has told the player already.
    int32_t id = 0;
    // The id is text. If it doesn't parse, the count isn't looked up and no toast appears.
    bool hasFragment = Utf8::ParseNumber(fragmentId, id) && Player().GetPropsCount(id) > 0;
    if (hasFragment) Toast::ShowToast(message);
  };
  auto show = [this](const Ptr<TreasureMapDataCollection>& reply) { UpdateMapItems(reply); };
  Commands::DKSendTreasureMap(fragmentId, WhileOpen(show), WhileOpen(onRefusal));
}

// Takes the collection as the new basis for rows and progress, and drops whatever progress had run
// ahead. Also called with the stored collection itself, to undo or redraw. A null reply changes
// nothing.
void DezariDozerorGuildUIView::UpdateMapItems(const Ptr<TreasureMapDataCollection>& reply) {
  if (!reply) return;
  treasure = reply;
  progress = TreasureMaps::ProgressOf(*treasure);
  // Adding 0 redraws the bar and its labels without a gain.
  UpdateMapProgress(0);

  std::vector<ReceivedMap> rows;
  auto own = OwnMapsIn(treasure);
  // Runs from the end, so later maps come first, and keeps each map's index in the full list even
  // where others are left out. If maps 0 and 2 are unused and 1 is used, the rows are 2, 1, 0 here
  // and 2, 0, 1 after the partition.
  for (size_t i = own.size(); i-- > 0;)
    if (TreasureMaps::SizeOf(own[i]->type)) rows.push_back({own[i], int32_t(i)});
  std::ranges::stable_partition(rows, [](const ReceivedMap& row) { return !row.map->isReceive; });
  ShowMaps(rows);
}

void DezariDozerorGuildUIView::ShowMaps(const std::vector<ReceivedMap>& rows) {
  listMapItem.Show(rows);
  // Maps whose use is on its way don't count, so the button goes dark once no other unused map is
  // left.
  useAllBtn->SetInteractable(std::ranges::any_of(
      rows, [](const ReceivedMap& row) { return !row.map->isReceive && !row.isBeingUsed; }));
}

void DezariDozerorGuildUIView::UpdateMapProgress(int32_t exp) {
  progress = progress.After(exp, treasureRewardData);
  mapProgress->SetFillAmount(progress.Fill());
  mapLevel->SetText(
      Utils::LevelText(Localize("DezariDozeror/dk_treasuremap_btn4"), progress.level));
  mapExp->SetText(Format("{0}/{1}", progress.exp, progress.maxExp));
}

void DezariDozerorGuildUIView::OnUseMap(int32_t itemIndex) {
  std::vector<ReceivedMap> rows = listMapItem.Records();
  // The mark is added and never cleared here, so several uses can be on their way at once.
  for (ReceivedMap& row : rows) row.isBeingUsed |= row.itemIndex == itemIndex;
  ShowMaps(rows);
  Start(SendUse(itemIndex));
}

Routine DezariDozerorGuildUIView::SendUse(int32_t itemIndex) {
  AwaitedReply<NoReplyData> reply;
  Commands::DKUseTreasureMap(itemIndex, reply.OnData(), reply.OnError());
  co_await reply.Ended();
  if (!reply.Succeeded()) {
    // Returns the rows and the bar to the last confirmed state at once, without waiting for the
    // new list.
    UpdateMapItems(treasure);
    RequestMaps();  // at midnight the server begins a new list, and refuses the maps of the old one
    co_return;
  }
  Events.Raise(EVENT_DRAGON_KINGDOM_ON_CLAIM, RedPointConst::DragonKingdom_Spoils_Maps);
  // A newer list may have come meanwhile, with the map used or not.
  auto own = OwnMapsIn(treasure);
  // A newer list may be shorter: index 5 in a list of three ends here. A negative index turns into
  // a huge unsigned one and ends here too.
  if (size_t(itemIndex) >= own.size()) co_return;
  TreasureMaps::Use(*treasure, *own[size_t(itemIndex)], treasureRewardData);
  // A row that still has its mark had its exp added to the bar by the tap, so redrawing the rows
  // is enough. If the mark is gone, the rows and progress were rebuilt without this use, and both
  // must be rebuilt with it.
  if (std::ranges::any_of(listMapItem.Records(), [=](const ReceivedMap& row) {
        return row.itemIndex == itemIndex && row.isBeingUsed;
      })) {
    listMapItem.Refresh();
  } else {
    UpdateMapItems(treasure);
  }
}

void DezariDozerorGuildUIView::ClaimBtnOnClick() {
  // The stored collection is updated first, so the result shows at once. The request then replaces
  // it with the server's list.
  auto markUsed = [this] {
    for (auto& map : OwnMapsIn(treasure)) TreasureMaps::Use(*treasure, *map, treasureRewardData);
    UpdateMapItems(treasure);
    RequestMaps();
  };
  Commands::DKUseAllTreasureMap(
      GuildWar::RecountingDot(RedPointConst::DragonKingdom_Spoils_Maps, WhileOpen(markUsed)));
}

void DezariDozerorGuildUIView::RequestMines() {
  Commands::GetDKMiningResource(WhileOpen([this](const Ptr<MiningResourceDataCollection>& reply) {
    // A null reply empties the list, which also puts the claim button in its state for nothing to
    // collect. One mine with an amount above 0 is enough for the other state.
    listMiningItem.Show(reply ? reply->Tiles : kEmpty);
    buttonState->Show(
        std::ranges::any_of(listMiningItem.Records(), [](auto& mine) { return mine->Amount > 0; }));
  }));
}

void DezariDozerorGuildUIView::ClaimMiningResource() {
  // The mines are requested again after the claim, so that amounts and button state come from the
  // server and not from a local guess.
  Commands::DKGetScalePoint(GuildWar::RecountingDot(RedPointConst::DragonKingdom_Spoils_Mines,
                                                    WhileOpen([this] { RequestMines(); })));
}
