/*
 * Turns changes of the player's state into events for the screens. A caller either names the
 * fields that it has changed, or hands over two whole states to be compared. Both ways use the
 * same tables: kChangeEvents leads from fields to plain events, and kNumberEvents to events that
 * carry a number. The comparison raises the numbered events first, then passes the ids of changed
 * fields to AnnounceChanges, and ends with unlocks and guild membership, which have no row in the
 * tables.
 */
#include "data/StateChanges.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <set>

#include "data/DataManager.h"
#include "data/DungeonTries.h"
#include "data/PeakLadder.h"
#include "engine/base/EventBus.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/DragonValley.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Goddess.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "records/growth/TalentTheater.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"
#include "records/modes/Bay.h"
#include "records/modes/TreasureMine.h"
#include "records/modes/WorldBoss.h"

namespace {

using namespace GameEventDef;

using Data = GamePlayerData;
using Runes = Symbol::SymbolData;
using Mine = TreasureData::TreasureData;
using Boss = WorldBoss::WorldBossData;

template <class Value>
bool Differ(const Value& first, const Value& second) {
  // Comparing the written JSON makes nested records count by content: two pointers to separate but
  // equal records don't differ.
  return Json::Write(first) != Json::Write(second);
}

// Of the records within the player's state, those whose fields have events of their own. Returns
// null for any other record, which has requests of its own.
template <class Record>
const Record* FindPart(const Data& player) {
  // The record type is known when this is compiled, so branches for other types are discarded.
  // They have to be, since their pointers wouldn't fit the return type.
  if constexpr (std::same_as<Record, Data>) return &player;
  if constexpr (std::same_as<Record, GameData>) return player.GameData.Get();
  if constexpr (std::same_as<Record, Runes>) return player.SymbolData.Get();
  if constexpr (std::same_as<Record, DragonSoulData>) return player.DragonSoulData.Get();
  return nullptr;
}

template <class Record, class Value>
Value ReadField(const Data& player, Value Record::* field) {
  auto* record = FindPart<Record>(player);
  // A missing record reads as a default value. If GameData was null before and has level 5 now, 0
  // is compared with 5 and the level counts as changed. For a record that FindPart doesn't know,
  // both sides are defaults, so its fields never differ here and answer only to callers that
  // announce them.
  return record ? record->*field : Value();
}

// Compares the state before a reconnect with the one after it.
template <class Result>
using Comparison = std::function<Result(const Data& before, const Data& now)>;

struct FollowedField {
  // Not explicit, so that a row of the table can list a bare &Data::Name. The other constructor is
  // for fields of which only certain changes count.
  template <class Record, class Value>
  FollowedField(Value Record::* field)
      : id(field), hasChanged([field](auto& before, auto& now) {
          return Differ(ReadField(before, field), ReadField(now, field));
        }) {}
  FollowedField(FieldId id, Comparison<bool> hasChanged)
      : id(id), hasChanged(std::move(hasChanged)) {}

  // AnnounceChanges goes by this id alone.
  FieldId id;
  // Used only when two whole states are compared.
  Comparison<bool> hasChanged;
};

// Open screens ask for these records again after a reconnect, so a new state doesn't announce them.
FollowedField Requested(FieldId field) {
  // This turns off just the comparison. AnnounceChange with the same field still raises the event,
  // as it never calls this function.
  return {field, [](auto&, auto&) { return false; }};
}

// New packs open a window, so a new state announces no other change of them.
bool HasNewPack(const Data& before, const Data& now) {
  // Packs are matched by id. From packs 1 and 2 to packs 2 and 3, pack 3 is new; from 1 and 2 to 2
  // alone, nothing is, and no event follows.
  return std::ranges::any_of(now.GiftPacks, [&](auto& pack) {
    return !FirstWith(&LimitGiftPack::Id, pack->Id, before.GiftPacks);
  });
}
bool HasNewUpgradePack(const Data& before, const Data& now) {
  // The key decides here, so an entry whose content alone has changed isn't new.
  return std::ranges::any_of(now.UpgradeLimitGiftPacks, [&](auto& entry) {
    return !before.UpgradeLimitGiftPacks.contains(entry.first);
  });
}

bool HasNewGuildRecord(const Data& before, const Data& now) {
  // A record that has gone doesn't count. AnnounceMembership tells of leaving the guild, by the
  // guild's id.
  return now.SelfUnionData && Differ(before.SelfUnionData, now.SelfUnionData);
}

Map<int32_t, Ptr<GiftedDetail>> LearntTalents(const Data& player) {
  return player.GiftedData ? player.GiftedData->AllGifted : nullptr;
}
bool IsTreeReset(const Data& before, const Data& now) {
  // Only the step from some talents to none is a reset. A tree that was empty before, or that
  // still holds one talent, doesn't count.
  return !LearntTalents(before).empty() && LearntTalents(now).empty();
}

// The events that say that one of these fields has changed.
const struct {
  // One changed field is enough to raise the event. A field may stand in several rows:
  // &Data::Talent is in two, so announcing it raises both events, in the order of the table.
  Event<> event;
  // Some rows list a record and also fields inside it, such as &Data::Talent and
  // &Talent::AllTalents. The inner ones serve callers that change just that part; a comparison
  // notices the change through the outer one.
  std::vector<FollowedField> fields;
} kChangeEvents[] = {
    {EVNET_UPDATE_ASSETS, {&GameData::Asserts}},
    {EVENT_GAME_LEVEL, {&GameData::Level}},
    {EVENT_GAME_EXP, {&GameData::TotalExp}},
    {EVENT_CHEST_LEVEL_UP, {&GameData::BuildingDeviceLevel}},
    {EVENT_RING_UNION_ASSITANCE, {&Data::AssistanceTime}},
    {EVENT_ADVANCED_LEVEL_CHANGE, {&GameData::AdventureLevelId}},
    {EVENT_ATTRIBUTE_INFO_UPDATE, {&Data::AttributeInfo, &Data::Name}},
    {EVENT_TITLE_MEN_CHANGED, {&Data::UpgradeTask, &GameData::Stage}},
    {EVENT_APPEARENCE_UPDATE,
     {&Data::RoleType, &Data::Avatar, &Data::AvatarFrame, &Data::Outward, &Data::Arms,
      &Data::Bubble, &Data::Title, &Data::IsSelectOutward, &Data::AppearanceUnlockDict}},
    {EVENT_TASK_UPDATE, {&Data::CurrentTask}},
    {EVENT_COUNTER_UPDATE, {&Data::Counter}},
    {EVENT_DUNGEON_TRIES_UPDATE, {&Data::DailyData, &Data::ResDungeonMaxTimes}},
    {EVENT_AD_TIMES_FRESH, {&Data::DragonAdTimes, &Data::SymbolAdTimes, &Data::TalentAdTimes}},

    // Fights of the battlefield
    {EVENT_BOSS_UPDATE,
     {&Data::BossStorageMaxCount, &Data::BossStorageCurCount, &Data::BossMaxProgress,
      &Data::BossCurProgress, &Data::BossMaxDayCount, &Data::BossTodayCount}},
    {EVENT_SPECIAL_BOSS_DATA_UPDATE, {&RoleState::specialBossData}},
    {EVENT_SPECIAL_MONSTER_UPDATE,
     {&Data::SpecialMonsterDailyCount, &Data::SpecialMonsterCurProgress}},
    {EVENT_SPECIAL_BUFF_UPDATE, {&Data::SpecialBuffType, &Data::SpecialBuffTimes}},
    {EVNET_UPDATE_STRIKE_UPDATE, {&Data::OneStrikeProgress}},

    // Growth
    {EVENT_MAGIC_CIRCLE_UPDATE, {&Data::MagicCircle}},
    {EVENT_FAIRY_UPDATE, {&Data::FairyData}},
    {EVENT_TALENT_UPGRADE, {&Data::Talent, &Talent::AllTalents, &Talent::InBattleTalents}},
    {EVENT_GENIE_ISLAND_DATA_REFRESH,
     {&Data::Talent, &Talent::AllTalents, &Talent::InBattleTalents, &Talent::GetTalentTimes}},
    {EVENT_ROLE_TALENT_RESET, {{&Data::GiftedData, IsTreeReset}}},
    {EVENT_DRAGON_BATTLE_CHANE,
     {&Data::DragonData, &DragonGenieData::InBattleDragonId, &DragonDetail::CooperateId}},
    {EVENT_DRAGON_MAIN_VIEW_REFRESH, {&Data::DragonData, &DragonGenieData::Dragons}},
    {EVENT_DRAGON_SOUL_ATTR_INGO_UPDATE, {&DragonSoulData::AttributeInfo}},
    {EVENT_SYMBOL_DATA_UPDATE, {&Runes::AllSymbols, &Runes::InBattleSymbolIds}},
    {EVENT_SYMBOL_INSCRIPT_UPDATE, {&Runes::Inscripts}},
    {EVENT_SYMBOL_GET_TIMES_UPDATE, {&Runes::GetSymbolTimes}},
    {EVENT_SYMBOL_AD_UPDATE, {&Runes::AdGetTimes}},
    {EVENT_COLLECTION_DATA_UPDATE, {&Runes::Collections}},

    // Guild and arenas
    {EVENT_UNION_UPDATE, {{&Data::SelfUnionData, HasNewGuildRecord}}},
    {EVENT_UNION_ASSITANCE_CHANGED, {&Data::UnionAssistance}},
    {EVENT_PVP_RANK_CHANGE, {&Data::PvPRankData}},
    {EventOf(EVNET_UPDATE_PROPS, Props::ArenaTicket), {&Data::PvPTicketMaxCount}},
    {EventOf(EVNET_UPDATE_PROPS, Props::PeakTicket), {&TopBattleData::topBattlePeakData}},
    {EVENT_PEAK_LADDER_UPDATE,
     {&TopBattleData::topBattlePeakData, &TopBattlePeakData::List,
      &TopBattlePeakData::RankingRewards}},
    {EVENT_WORLD_BOSS_ACTIVE_UPDATE, {&RoleState::worldBossActivety}},
    {EVENT_WORLD_BOSS_TURNTABLE_UPDATE, {&RoleState::worldBossData, &Boss::CarouselNum}},
    {EVENT_WORLD_BOSS_DATA_UPDATE,
     {&RoleState::worldBossData, &Boss::WorldBossDamage, &Boss::DamageReward}},
    {EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE, {&RoleState::worldBossData, &Boss::ChallengeTimes}},

    // Shop
    {EVENT_TOTAL_RECHARGE, {&Data::TotalRechargeAmount}},
    {EVENT_WEEKLY_CARD_DATA_UPDATE, {&Data::WeeklyCardData}},
    {EVENT_PURCHASE_RIGHT_CARD_FOREVER_REWARD, {&Data::LifelongDailyReward}},
    {EVENT_DAILY_RECHARGE_DATA_UPDATE, {&Data::DailyRechargePack}},
    {EVENT_GIFTPACKS_CHANGE, {{&Data::GiftPacks, HasNewPack}}},
    {EVENT_GIFTPACKS_DATA_CHANGE, {&LimitGiftPack::IsBuy, &UpgradeLimitGiftPack::BuyLimitTimes}},
    {EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE, {{&Data::UpgradeLimitGiftPacks, HasNewUpgradePack}}},
    {EVENT_SUPPLY_UPDATE, {Requested(&Data::SupplyData)}},

    // Events
    {EVENT_ACTIVITY_DATA_REFRESH, {&RoleState::Activities}},
    {EVENT_POLLARS_CLIMB_DATA_REFRESH, {Requested(&Data::CycleActivityData)}},
    {EVENT_SPECIALBOX_GET_RESULT, {&RoleState::specialboxData, &SpecialboxData::AdCount}},
    {EVENT_SPECIALBOX_BOWL_BUY, {&SpecialboxData::TreasureBowl}},
    {EVENT_SPECIALBOX_TASK_REVICE, {&SpecialboxData::TaskedList}},
    {EVENT_GENIE_THREATER_DATA_REFRESH, {Requested(&Data::talentTheaterData)}},
    {EVENT_DRAGONEXPLORING_DATA, {Requested(&Data::dragonExploringData)}},
    {EVENT_DRAGONEXPLORING_INCOME, {&DragonExploringData::Income}},
    {EVENT_DRAGONEXPLORINGRANK_DATA, {Requested(&Data::dragonExploringRankData)}},
    {EVENT_DRAGONEXPLORINGRANK_STATUS, {Requested(&Data::dragonExploringStatusList)}},

    // The bay. Its event also tells of the fairies' collections.
    {EVENT_STAFF_COUNT_CHANGE, {&ResCollectionData::TotalStaffCount}},
    {EVENT_COLLECTION_UPDATE,
     {&ResCollectionData::Collections, &ResCollectionData::TotalStaffCount, &Talent::Collections}},

    // The treasure mine
    {EVENT_MINECAVES_DATA_UPDATE, {&RoleState::treasureData}},
    {EVENT_MINECAVES_SHOVEL_LEVEL_UPDATE, {&RoleState::treasureData, &Mine::QuaLevel}},
    {EVENT_MINECAVES_TEMP_UPDATE, {&Mine::Temp}},
    {EVENT_MINECAVES_TREASUREITEMS_UPDATE, {&RoleState::treasureData, &Mine::Parts}},
    {EVENT_MINECAVES_SKILL_UPDATE, {&RoleState::treasureData, &Mine::TreasureSkillData}},
    {EVENT_MINECAVES_EXP_UPDATE, {&RoleState::treasureData, &Mine::TotalExp}},
    {EVENT_MINECAVES_MAP_BONDS_UPDATE, {&RoleState::treasureData, &Mine::TreasureMapBonds}},
    {EVENT_MINECAVES_COLLECTION_UPDATE, {&RoleState::treasureData, &Mine::TreasureBonds}},
    {EVENT_MINECAVES_MAP_UPDATE, {&Mine::MapType}},
};

using Numbers = std::set<int64_t>;

template <class Value>
Numbers ChangedNumbers(const Map<int32_t, Value>& before, const Map<int32_t, Value>& now) {
  Numbers changed;
  // Both maps are walked, so that entries which were removed or added count as well as changed
  // ones. From {1: 5, 2: 3} to {2: 4, 7: 1} the result is 1, 2 and 7. The set keeps a key that is
  // found in both maps from being announced twice.
  for (auto* map : {&before, &now})
    for (auto& [key, value] : *map)
      if (Differ(before.Get(key), now.Get(key))) changed.insert(key);
  return changed;
}
// The overload for plain numbers, such as a level or experience. It gives the new value and no
// steps between: from 4 to 7 the result is just 7, and from 7 to 7 it is empty.
Numbers ChangedNumbers(int64_t before, int64_t now) {
  return before == now ? Numbers() : Numbers{now};
}

template <class Record, class Value>
Comparison<Numbers> ChangesOf(Value Record::* field) {
  // The field's type picks the overload of ChangedNumbers, so maps yield keys and numbers yield
  // their new value.
  return [field](auto& before, auto& now) {
    return ChangedNumbers(ReadField(before, field), ReadField(now, field));
  };
}

// An upgrade is shown with its effect, so a reset tree announces none.
Numbers UpgradedTalents(const Data& before, const Data& now) {
  Numbers upgraded;
  for (auto& [id, talent] : LearntTalents(now)) {
    auto known = LearntTalents(before).Get(id);
    // Only the talents of the new state are walked, so one that has gone is passed over. A talent
    // that wasn't there before counts as upgraded, and so does one with a different level, say 3
    // after 2.
    if (!known || known->Level != talent->Level) upgraded.insert(id);
  }
  return upgraded;
}

// The event is a template argument rather than a captured value, so each use is a plain function
// that fits the raise pointer of the table.
template <const Event<>& event>
void RaisePerId(int64_t id) {
  Events.Raise(EventOf(event, int32_t(id)));
}

// The events that carry the key of an entry, or the field's new value.
const struct {
  // What AnnounceNumber looks for. It is separate from the ids in kChangeEvents, though
  // &GameData::Asserts and others stand in both tables.
  FieldId field;
  // A plain function pointer, so a lambda in this column can't capture anything.
  void (*raise)(int64_t number);
  // Gives the numbers to raise after a reconnect. The row of &Runes::Collections gives none: its
  // numbered event comes from AnnounceNumber alone, while a new state raises the plain event
  // through kChangeEvents.
  Comparison<Numbers> changes;
} kNumberEvents[] = {
    {&GameData::Asserts, RaisePerId<EVNET_UPDATE_PROPS>, ChangesOf(&GameData::Asserts)},
    {&GameData::Equipments,
     [](int64_t slot) { Events.Raise(EVENT_DRAGON_DATA_UPDATE, int32_t(slot)); },
     ChangesOf(&GameData::Equipments)},
    {&RoleGiftedData::AllGifted, RaisePerId<EVENT_ROLE_TALENT_UPGRADE>, UpgradedTalents},
    {&Runes::AllSymbols, RaisePerId<EVENT_SYMBOL_DATA_UPDATE>, ChangesOf(&Runes::AllSymbols)},
    {&Runes::Collections, RaisePerId<EVENT_COLLECTION_DATA_UPDATE>,
     [](auto&, auto&) { return Numbers(); }},
    {&DragonSoulData::Level,
     [](int64_t level) { Events.Raise(EVENT_DRAGON_SOUL_LEVEL, int32_t(level)); },
     ChangesOf(&DragonSoulData::Level)},
    {&DragonSoulData::TotalExp, [](int64_t exp) { Events.Raise(EVENT_DRAGON_SOUL_EXP, exp); },
     ChangesOf(&DragonSoulData::TotalExp)},
};

void AnnounceUnlocks(const Data& before, const Data& now) {
  for (auto& [key, status] : now.UnLockIds) {
    int32_t id = 0;
    // Keys are text, and the event needs a number: a new key "12" raises the event for 12, while a
    // key that doesn't parse is skipped. The status isn't compared, so a key that was there before
    // stays silent even when its status changes.
    if (!before.UnLockIds.contains(key) && Utf8::ParseNumber(key, id))
      Events.Raise(EventOf(EVENT_SYSTEM_UNLOCK, id));
  }
}

void AnnounceMembership(const Data& before, const Data& now) {
  // A move straight from one guild to another raises neither event, since the id is empty on
  // neither side.
  if (!before.UnionId.empty() && now.UnionId.empty()) Events.Raise(EVENT_UNION_EXIST);
  // Joining also needs the guild's record, so an id that comes without it isn't announced.
  if (before.UnionId.empty() && now.SelfUnionData) Events.Raise(EVENT_UNION_JOIN_SUCCESS);
}

}  // namespace

void AnnounceChanges(const std::vector<FieldId>& fields) {
  // The outer loop goes over the table and not over the list. So when both &Data::Name and
  // &Data::AttributeInfo are given, their shared event is raised once, and a field that is listed
  // twice does no harm.
  auto hasChanged = [&](auto& field) { return std::ranges::count(fields, field.id) > 0; };
  for (auto& [event, followed] : kChangeEvents)
    if (std::ranges::any_of(followed, hasChanged)) Events.Raise(event);
}

// Raises only the numbered events. A field that also has a row in kChangeEvents needs
// AnnounceChange as well for its plain event.
void AnnounceNumber(FieldId field, int64_t number) {
  for (auto& row : kNumberEvents)
    if (row.field == field) row.raise(number);
}

void AnnounceStateChanges(const GamePlayerData& before, const GamePlayerData& now) {
  // The sets are ordered, so the numbers of a row are raised from the lowest up.
  for (auto& row : kNumberEvents)
    for (int64_t number : row.changes(before, now)) row.raise(number);

  // The ids are gathered first and announced together. Raising events inside the loop would repeat
  // an event for each of its fields that differs.
  std::vector<FieldId> changed;
  for (auto& row : kChangeEvents)
    for (auto& field : row.fields)
      if (field.hasChanged(before, now)) changed.push_back(field.id);
  // The outfit follows the rank. Otherwise the show of a promotion puts it on.
  if (Differ(before.UpgradeTask, now.UpgradeTask)) changed.push_back(&Data::Outward);
  // &Data::Outward has to be in the list by now, as that is what makes a change of rank raise
  // EVENT_APPEARENCE_UPDATE.
  AnnounceChanges(changed);

  AnnounceUnlocks(before, now);
  AnnounceMembership(before, now);
}
