#include "data/StateChanges.h"

#include <algorithm>
#include <set>
#include <utility>

#include "data/DungeonTries.h"
#include "data/Editing.h"
#include "engine/base/EventBus.h"
#include "engine/base/Utf8.h"
#include "engine/json/Json.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Goddess.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"

namespace {

using namespace GameEventDef;

template <class Value>
bool Differ(const Value& first, const Value& second) {
  return Json::Write(first) != Json::Write(second);
}

// The keys of entries that were added, changed or removed.
template <class Key, class Value>
std::set<Key> ChangedKeys(const Map<Key, Value>& before, const Map<Key, Value>& now) {
  std::set<Key> changed;
  for (auto* map : {&before, &now})
    for (auto& [key, value] : *map)
      if (Differ(before.Get(key), now.Get(key))) changed.insert(key);
  return changed;
}

template <class Record>
struct Versions {
  const Record &before, &now;

  template <class Key, class... Fields>
  void RaiseIfChanged(Key event, Fields Record::*... fields) const {
    if ((Differ(before.*fields, now.*fields) || ...)) Events.Raise(event);
  }
};

void AnnounceProgress(const GameData& before, const GameData& now) {
  for (int32_t id : ChangedKeys(before.Asserts, now.Asserts))
    Events.Raise(EventOf(EVNET_UPDATE_PROPS, id));
  for (int32_t slot : ChangedKeys(before.Equipments, now.Equipments))
    Events.Raise(EVENT_DRAGON_DATA_UPDATE, slot);

  Versions<GameData> game{before, now};
  game.RaiseIfChanged(EVNET_UPDATE_ASSETS, &GameData::Asserts);
  game.RaiseIfChanged(EVENT_GAME_LEVEL, &GameData::Level);
  game.RaiseIfChanged(EVENT_GAME_EXP, &GameData::TotalExp);
  game.RaiseIfChanged(EVENT_CHEST_LEVEL_UP, &GameData::BuildingDeviceLevel);
  game.RaiseIfChanged(EVENT_ADVANCED_LEVEL_CHANGE, &GameData::AdventureLevelId);
}

void AnnounceUnlocks(const GamePlayerData& before, const GamePlayerData& now) {
  for (auto& [key, status] : now.UnLockIds) {
    int32_t id = 0;
    if (!before.UnLockIds.contains(key) && Utf8::ParseNumber(key, id))
      Events.Raise(EventOf(EVENT_SYSTEM_UNLOCK, id));
  }
}

// Both events open a window, so they tell only of new offers.
void AnnounceOffers(const GamePlayerData& before, const GamePlayerData& now) {
  auto isNewPack = [&](auto& pack) {
    return !FirstWith(&LimitGiftPack::Id, pack->Id, before.GiftPacks);
  };
  if (std::ranges::any_of(now.GiftPacks, isNewPack)) Events.Raise(EVENT_GIFTPACKS_CHANGE);
  auto isNewUpgrade = [&](auto& entry) {
    return !before.UpgradeLimitGiftPacks.contains(entry.first);
  };
  if (std::ranges::any_of(now.UpgradeLimitGiftPacks, isNewUpgrade))
    Events.Raise(EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE);
}

void AnnounceDragonChanges(const Ptr<DragonGenieData>& before, const Ptr<DragonGenieData>& now) {
  if (!Differ(before, now)) return;
  Events.Raise(EVENT_DRAGON_BATTLE_CHANE);
  Events.Raise(EVENT_DRAGON_MAIN_VIEW_REFRESH);
}

}  // namespace

void StoreDragons(GamePlayerData& player, const Ptr<DragonGenieData>& dragons) {
  // A partner that isn't in the bag counts as none, or the red points would wait for it.
  for (auto& dragon : dragons->Dragons)
    if (!dragons->Find(dragon->CooperateId)) dragon->CooperateId = 0;
  auto before = std::exchange(player.DragonData, dragons);
  if (before) AnnounceDragonChanges(before, dragons);
}

void ReserveDragonSlots(const List<Ptr<AssertUpdate>>& granted,
                        const Ptr<DragonGenieData>& bagBefore) {
  auto& bag = EditPlayer().DragonData;
  if (!bag || bag != bagBefore) return;
  for (auto& each : granted)
    for (int64_t left = std::min(each->Count, FreeDragonSlots(bag)); left > 0; --left)
      bag->Dragons.push_back(New<DragonDetail>());
}

void AnnounceTalentChanges(const Ptr<Talent>& before, const Ptr<Talent>& now) {
  if (!Differ(before, now)) return;
  Events.Raise(EVENT_TALENT_UPGRADE);
  Events.Raise(EVENT_GENIE_ISLAND_DATA_REFRESH);
}

void AnnounceStateChanges(const GamePlayerData& before, const GamePlayerData& now) {
  AnnounceProgress(*before.GameData, *now.GameData);
  AnnounceUnlocks(before, now);
  AnnounceOffers(before, now);

  using Data = GamePlayerData;
  Versions<Data> player{before, now};
  player.RaiseIfChanged(EVENT_ATTRIBUTE_INFO_UPDATE, &Data::AttributeInfo, &Data::Name);
  player.RaiseIfChanged(EVENT_TITLE_MEN_CHANGED, &Data::UpgradeTask);
  player.RaiseIfChanged(EVENT_TASK_UPDATE, &Data::CurrentTask);
  player.RaiseIfChanged(EVENT_COUNTER_UPDATE, &Data::Counter);
  player.RaiseIfChanged(EventOf(EVNET_UPDATE_PROPS, Props::ArenaTicket), &Data::PvPTicketMaxCount);
  player.RaiseIfChanged(EVENT_APPEARENCE_UPDATE, &Data::RoleType, &Data::Avatar, &Data::AvatarFrame,
                        &Data::Outward, &Data::Arms, &Data::Bubble, &Data::Title,
                        &Data::IsSelectOutward, &Data::UpgradeTask, &Data::AppearanceUnlockDict);
  player.RaiseIfChanged(EVENT_BOSS_UPDATE, &Data::BossStorageMaxCount, &Data::BossStorageCurCount,
                        &Data::BossMaxProgress, &Data::BossCurProgress, &Data::BossMaxDayCount,
                        &Data::BossTodayCount);
  player.RaiseIfChanged(EVENT_SPECIAL_MONSTER_UPDATE, &Data::SpecialMonsterDailyCount,
                        &Data::SpecialMonsterCurProgress);
  player.RaiseIfChanged(EVENT_SPECIAL_BUFF_UPDATE, &Data::SpecialBuffType, &Data::SpecialBuffTimes);
  player.RaiseIfChanged(EVNET_UPDATE_STRIKE_UPDATE, &Data::OneStrikeProgress);
  player.RaiseIfChanged(EVENT_MAGIC_CIRCLE_UPDATE, &Data::MagicCircle);
  player.RaiseIfChanged(EVENT_FAIRY_UPDATE, &Data::FairyData);
  player.RaiseIfChanged(EVENT_PVP_RANK_CHANGE, &Data::PvPRankData);
  player.RaiseIfChanged(EVENT_UNION_ASSITANCE_CHANGED, &Data::UnionAssistance);
  player.RaiseIfChanged(EVENT_RING_UNION_ASSITANCE, &Data::AssistanceTime);
  player.RaiseIfChanged(EVENT_AD_TIMES_FRESH, &Data::DragonAdTimes, &Data::SymbolAdTimes,
                        &Data::TalentAdTimes);
  AnnounceTalentChanges(before.Talent, now.Talent);
  AnnounceDragonChanges(before.DragonData, now.DragonData);
  player.RaiseIfChanged(EVENT_ROLE_TALENT_RESET, &Data::GiftedData);
  player.RaiseIfChanged(EVENT_TOTAL_RECHARGE, &Data::TotalRechargeAmount);
  player.RaiseIfChanged(EVENT_WEEKLY_CARD_DATA_UPDATE, &Data::WeeklyCardData);
  player.RaiseIfChanged(EVENT_DUNGEON_TRIES_UPDATE, &Data::DailyData);
  player.RaiseIfChanged(EVENT_DAILY_RECHARGE_DATA_UPDATE, &Data::DailyRechargePack);
  for (auto event : {EVENT_SYMBOL_DATA_UPDATE, EVENT_SYMBOL_INSCRIPT_UPDATE, EVENT_SYMBOL_AD_UPDATE,
                     EVENT_SYMBOL_GET_TIMES_UPDATE, EVENT_COLLECTION_DATA_UPDATE})
    player.RaiseIfChanged(event, &Data::SymbolData);
  if (now.SelfUnionData) player.RaiseIfChanged(EVENT_UNION_UPDATE, &Data::SelfUnionData);
  if (!before.UnionId.empty() && now.UnionId.empty()) Events.Raise(EVENT_UNION_EXIST);
  if (before.UnionId.empty() && now.SelfUnionData) Events.Raise(EVENT_UNION_JOIN_SUCCESS);
}
