/*
 * Fills a popup with the buildings that carry a buff and with the time at which the buffs start or
 * reset. The reply to DKGetBuffs goes to SpawnBuffItem, which fills the list once at the start and
 * again when the wait for the buffs ends. A row looks up its owner in the own group's tiles and
 * then asks for the guild's name. A tap on a row's button closes the popup and raises the event by
 * which the battle map moves to the building.
 */
#include "features/kingdom/battlemap/DezariDozerorBuffPopupUIView.h"

#include <cstdlib>

#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/spoils/DragonIcon.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/commands/GuildWar.h"

COMPONENT_SOURCE(DKBuffItem)
SCREEN_SOURCE(DezariDozerorBuffPopupUI)

using namespace DezariDozeror::DTO;

namespace {

// The side of the island and the owner. Two of the buildings may share their dragon's name.
std::string DescribePlace(Cell position, const std::string& owner) {
  // The longer axis decides: (3, -5) is south and (-6, 2) is west. Equal lengths count as north or
  // south.
  bool isBeside = std::abs(position.x) > std::abs(position.y);
  const char* side =
      isBeside ? (position.x > 0 ? "east" : "west") : (position.y > 0 ? "north" : "south");
  return Localize(Format("DezariDozeror/dk_dragonbuff_{0}", side), owner);
}

}  // namespace

void DKBuffItem::Show(const Ptr<TileBuff>& dkBuff) {
  dragonNameTxt->SetText(TileUtil::GetDragonName(dkBuff->Position));
  GuildWar::ShowDragonIcon(dragonIcon, dkBuff->Position);
  std::string key = Format("dk_dragonbuff_buff{0}", int64_t(dkBuff->BuffId) + 1);
  descriptionTxt->SetText(Texts::Find("DezariDozeror", key).value_or(""));
  // The tiles are looked up by a building's top position, so the buff's cell is converted first. A
  // building without an entry is shown as unowned.
  auto tile = TileUtil::OwnTileDict().find(TileUtil::GetTopPosition(dkBuff->Position));
  ShowOwner(dkBuff->Position, tile == TileUtil::OwnTileDict().end() ? "" : tile->second->UnionId);
}

void DKBuffItem::ShowOwner(Cell position, const std::string& unionId) {
  auto showName = [=, this](const std::string& name) {
    dragonTypeTxt->SetText(DescribePlace(position, name));
  };
  emptyImage->SetActive(unionId.empty());
  if (unionId.empty()) return showName(Localize("DezariDozeror/dk_none"));
  auto onCard = [showName](const Ptr<DKUnionInfo>& card) {
    // Without a card the text stays as it was.
    if (card) showName(Texts::Literal(card->Name));
  };
  AskedBy poll(Asker::Poll);
  Commands::DKGetUnionInfo(unionId, WhileOpen(onCard));
}

void DKBuffItem::ShowTimeLeft(int64_t timeStamp, bool isActivate) {
  timeTxt->node->SetActive(isActivate);
  timeTxt->format = TileUtil::ConvertSecondsToDaysRemaining;
  timeTxt->RunUntil(timeStamp);
}

void DezariDozerorBuffPopupUIView::OnStart() {
  buffItemHolder.OnTap("goButton", [this](const Ptr<TileBuff>& buff) {
    Close();
    Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_NAVIGATE_BUFF, buff->Position);
  });
  // A null reply is shown as an empty list.
  Asks(Commands::DKGetBuffs,
       [this](const Ptr<DKBuffs>& buffs) { SpawnBuffItem(buffs ? *buffs : DKBuffs()); });
}

void DezariDozerorBuffPopupUIView::OnHide() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}

void DezariDozerorBuffPopupUIView::SpawnBuffItem(const DKBuffs& buffs) {
  bool isActivate = buffs.ActiveTimestamp <= TileUtil::GetUnixSecond();
  buffItemHolder.OnFill([end = buffs.ResetTimestamp, isActivate](DKBuffItem& row, auto&) {
    row.ShowTimeLeft(end, isActivate);
  });
  buffItemHolder.Show(buffs.TileBuffs);

  noti->node->SetActive(!isActivate);
  noti->format = [](int64_t left) { return Format("{0:00}:{1:00}", left / 60 % 60, left % 60); };
  // The callback keeps its own copy of the buffs, since the reference may not outlive this call.
  // When the wait ends, the list is filled again, now with the rows' time visible and this
  // countdown hidden.
  noti->RunUntil(buffs.ActiveTimestamp, [this, buffs] { SpawnBuffItem(buffs); });
}
