#include <concepts>
#include <utility>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "net/TcpNetworkClient.h"
#include "net/commands/Arena.h"
#include "records/Activities.h"
#include "records/Chat.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/Runes.h"
#include "records/modes/Bay.h"
#include "records/modes/TreasureMine.h"
#include "records/modes/WorldBoss.h"

// What the server tells without being asked: a row for each push.

namespace {

using namespace GameEventDef;

DataManager& Store() { return DataManager::Instance(); }

template <class Payload>
bool IsAbsent(const Payload& payload) {
  if constexpr (requires { payload.IsNone(); }) {
    return payload.IsNone();
  } else if constexpr (std::derived_from<Payload, AnyPtr>) {
    return !payload;
  } else {
    return false;
  }
}

// `use` takes the payload. If it also takes the player's state, it waits for that to come.
template <class Payload, class Use>
void On(const char* push, Use use) {
  TcpNetworkClient::RegisterEventCallback<Payload>(push, [use](const Payload& payload) {
    if (IsAbsent(payload)) return;
    if constexpr (std::invocable<Use, GamePlayerData&, const Payload&>) {
      if (auto player = Store().ServerData) use(*player, payload);
    } else {
      use(payload);
    }
  });
}

// The payload becomes the value of a field.
template <class Record, class Field>
void Set(const char* push, Field Record::*field, Event<> event = {}) {
  On<Field>(push, [=](GamePlayerData& player, const Field& value) {
    if constexpr (std::same_as<Record, GameData>) {
      (*player.GameData).*field = value;
    } else {
      player.*field = value;
    }
    if (event.name) Events.Raise(event);
  });
}

// Only these fields of the payload count.
template <class... Fields>
void Take(const char* push, Event<> event, Fields GamePlayerData::*... fields) {
  On<Ptr<GamePlayerData>>(push, [=](GamePlayerData& player, auto& given) {
    ((player.*fields = (*given).*fields), ...);
    Events.Raise(event);
  });
}

// The payload goes on to whoever listens.
template <class Payload>
void Tell(const char* push, Event<Payload> event) {
  On<Payload>(push, [event](const Payload& payload) { Events.Raise(event, payload); });
}

// The session is over, and the player learns why.
void End(const char* push, const char* text) {
  TcpNetworkClient::RegisterFrameCallback(
      push, [text](const std::string&) { Store().TipsAlert(Texts::Get("Common", text)); });
}

// Whether it was another one.
template <class Number>
bool Change(Number& number, int32_t value) {
  return std::exchange(number, Number(value)) != value;
}

}  // namespace

void DataManager::RegisterEvent() {
  TcpNetworkClient::ClearCallback();

  using Assets = List<Ptr<AssertUpdate>>;
  using Player = GamePlayerData;

  On<Assets>("AssertsUpdate", [](Player& player, auto& assets) {
    for (auto& each : assets) player.SetPropsCount(each->Id, each->Count);
    Events.Raise(EVNET_UPDATE_ASSETS);
  });
  On<Ptr<ExpUpdate>>("ExpUpdate", [](Player& player, auto& now) {
    if (Change(player.GameData->Level, now->Level)) Events.Raise(EVENT_GAME_LEVEL);
    if (Change(player.GameData->TotalExp, now->Exp)) Events.Raise(EVENT_GAME_EXP);
  });
  On<Ptr<ExpUpdate>>("DragonSoulExpUpdate", [](Player& player, auto& now) {
    auto& souls = *player.DragonSoulData;
    if (Change(souls.Level, now->Level)) Events.Raise(EVENT_DRAGON_SOUL_LEVEL, now->Level);
    if (Change(souls.TotalExp, now->Exp)) Events.Raise(EVENT_DRAGON_SOUL_EXP, now->Exp);
  });
  On<Ptr<DragonSoulAttributeInfo>>("DragonSoulAttributeUpdate", [](Player& player, auto& sum) {
    player.DragonSoulData->AttributeInfo = sum;
    Events.Raise(EVENT_DRAGON_SOUL_ATTR_INGO_UPDATE);
  });
  On<int32_t>("BuildingDeviceLevelUp", [](Player& player, int32_t level) {
    player.GameData->BuildingDeviceLevel = level;
    player.EndBuildingDeviceUpgrade();
    Store().isBuildingDeviceUpgaded = true;
    Events.Raise(EVENT_CHEST_LEVEL_UP);
  });
  On<Ptr<ResCollectionData>>("ResCollectFinish", [](auto& bay) {
    Store().ResCollectionDatas[bay->OwnerId] = bay;
    Events.Raise(EVENT_COLLECTION_FINISH);
  });
  On<Ptr<CollectionData>>("ResCollectionUpdate", [](Player& player, auto& node) {
    auto* own = Store().ResCollectionDatas.Find(player.RoleId);
    if (!own) return;
    (*own)->Collections[node->Index] = node;
    Events.Raise(EVENT_COLLECTION_UPDATE);
  });
  Set("DailyDataUpdate", &Player::DailyData);
  Set("AttributeInfoUpdate", &Player::AttributeInfo, EVENT_ATTRIBUTE_INFO_UPDATE);
  On<List<Ptr<ChatMessageItem>>>("Chat", [](auto& messages) { Store().ChatReceived(messages); });
  On<Ptr<AssertUpdate>>("BuildEquipmentDrop", [](auto& drop) {
    Events.Raise(EVENT_BUILD_EQUIPMENT_DROP, drop->Id, drop->Count);
  });
  Tell<Assets>("AssertsGet", EVENT_ASSERT_GET);
  End("KickOnLine", "player_kick");
  End("BanPlayer", "player_ban");
  Set("BanPlayerChat", &Player::IsBanChat);
  End("GameLoginDup", "player_multi_log");
  Set("UpgradeTask", &Player::UpgradeTask, EVENT_TITLE_MEN_CHANGED);
  Set("UnionAssistance", &Player::UnionAssistance, EVENT_UNION_ASSITANCE_CHANGED);
  Set("AdventureLevel", &GameData::AdventureLevelId, EVENT_ADVANCED_LEVEL_CHANGE);
  Set("MainTask", &Player::CurrentTask, EVENT_TASK_UPDATE);
  Set("ResDungeonChallenge", &GameData::DungeonChallengeId);
  Set("PvPRankUpdate", &Player::PvPRankData, EVENT_PVP_RANK_CHANGE);
  Tell<Assets>("DragonSell", EVENT_DRAGON_SELL_ASSETS);
  Set("DragonDataUpdate", &Player::DragonData);
  On<List<Ptr<LimitGiftPack>>>("LimitGiftPackAdd", [](Player& player, auto& packs) {
    Log::Debug("Added limited time gift packs");
    auto& all = player.GiftPacks.Edit();
    for (auto& pack : packs) all.insert(all.begin(), pack);
    Events.Raise(EVENT_GIFTPACKS_CHANGE);
  });
  On<List<Ptr<EquipmentData>>>("TempEquipmentsUpdate",
                               [](Player&, auto& pieces) { Store().SetDrawnPieces(pieces); });
  On<Map<std::string, int32_t>>("UpdateAdTimes", [](Player& player, auto& times) {
    player.DragonAdTimes = times.Get("DragonAdTimes", player.DragonAdTimes);
    player.SymbolAdTimes = times.Get("SymbolAdTimes", player.SymbolAdTimes);
    player.TalentAdTimes = times.Get("TalentAdTimes", player.TalentAdTimes);
    Events.Raise(EVENT_AD_TIMES_FRESH);
  });
  On<Ptr<EquipmentData>>("TempEquipmentAdd", [](Player& player, auto& piece) {
    if (piece) player.GameData->RewardEquipments.push_back(piece);
  });
  On<Ptr<PrivilegeData>>("PrivilegeDataUpdate", [](Player& player, auto& limits) {
    player.ResDungeonMaxTimes = limits->ResDungeonMaxTimes;
    player.PvPTicketMaxCount = limits->PvPTicketMaxCount;
    player.BossMaxDayCount = limits->BossMaxDayCount;
    player.BossStorageMaxCount = limits->BossStorageMaxCount;
  });
  On<List<Ptr<ActivityData>>>("ActivityEntrances", [](auto& activities) {
    for (auto& each : activities) Store().Activities[each->Id] = each;
    Events.Raise(EVENT_ACTIVITY_DATA_REFRESH);
  });
  Tell<int32_t>("ActivityStart", DAILY_REWARD_BONUS_ACTIVITY_START);
  Tell<int32_t>("ActivityEnd", DAILY_REWARD_BONUS_ACTIVITY_END);
  Tell<int32_t>("TriggerTalent", EVENT_TALENT_SKILL_SHOW);
  On<List<int32_t>>("Remind", [](auto& points) {
    for (int32_t point : points) Store().Reminded(point);
  });
  On<bool>("UpdateUnionStatus", [](Player& player, bool belongs) {
    if (belongs) return;
    player.UnionId.clear();
    Events.Raise(EVENT_UNION_EXIST);
  });
  On<Map<TaskTypeEnum, int32_t>>("UpdateCounter", [](Player& player, auto& counts) {
    for (auto& [type, count] : counts) player.Counter[type] = count;
    Events.Raise(EVENT_COUNTER_UPDATE);
  });
  Take("BossUpdate", EVENT_BOSS_UPDATE, &Player::BossStorageMaxCount, &Player::BossStorageCurCount,
       &Player::BossMaxProgress, &Player::BossCurProgress, &Player::BossMaxDayCount,
       &Player::BossTodayCount);
  Take("SpecialMonsterUpdate", EVENT_SPECIAL_MONSTER_UPDATE, &Player::SpecialMonsterDailyCount,
       &Player::SpecialMonsterCurProgress);
  On<int32_t>("UpdateTotalRecharge", [](int32_t) { Events.Raise(EVENT_TOTAL_RECHARGE); });
  Set("TotalRechargeChange", &Player::TotalRechargeAmount, EVENT_TOTAL_RECHARGE);
  On<Ptr<ServerPushData>>("UpdateServerInit", [](Player& player, auto& server) {
    player.ServerOpenDay = server->ServerOpenDay;
  });
  On<Ptr<UpdateAppearanceData>>("UpdateAppearance", [](Player& player, auto& looks) {
    auto wear = [](int32_t& worn, int32_t id) {
      if (id > 0) worn = id;
    };
    wear(player.Avatar, looks->Avatar);
    wear(player.Outward, looks->Outward);
    wear(player.AvatarFrame, looks->AvatarFrame);
    wear(player.Arms, looks->Arms);
    wear(player.Bubble, looks->Bubble);
    wear(player.Title, looks->Title);
    wear(player.RoleType, looks->RoleType);
    Events.Raise(EVENT_APPEARENCE_UPDATE);
  });
  On<Ptr<SpecialBossData>>("SpecialBossUpdate", [](auto& boss) {
    Store().specialBossData = boss;
    Events.Raise(EVENT_SPECIAL_BOSS_DATA_UPDATE);
  });
  Set("WeeklyCardUpdate", &Player::WeeklyCardData, EVENT_WEEKLY_CARD_DATA_UPDATE);
  Set("DailyRechargeGiftPackUpdate", &Player::DailyRechargePack, EVENT_DAILY_RECHARGE_DATA_UPDATE);
  Set("UpgradeLimitGiftPackUpdate", &Player::UpgradeLimitGiftPacks,
      EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE);
  On<List<Ptr<Symbol::Inscript>>>("InscriptDataUpdate", [](Player& player, auto& inscripts) {
    auto& all = player.SymbolData->Inscripts.Edit();
    all.insert(all.end(), inscripts.begin(), inscripts.end());
    Events.Raise(EVENT_SYMBOL_INSCRIPT_UPDATE);
  });
  On<Ptr<AssertUpdate>>("SpecialBuffUpdate", [](Player& player, auto& buff) {
    player.SpecialBuffType = buff->Id;
    player.SpecialBuffTimes = int32_t(buff->Count);
    Events.Raise(EVENT_SPECIAL_BUFF_UPDATE);
  });
  On<Ptr<WorldBoss::WorldBossActivety>>("WorldBossActivety", [](auto& activity) {
    Store().worldBossActivety = activity;
    Events.Raise(EVENT_WORLD_BOSS_ACTIVE_UPDATE);
    Commands::GetWorldBoss();
  });
  Set("UpdateOneStrikeProgress", &Player::OneStrikeProgress, EVNET_UPDATE_STRIKE_UPDATE);
  using Bonds = List<Ptr<TreasureData::TreasureBondData>>;
  On<Bonds>("UpdateTreasureBonds", [](auto& bonds) {
    auto& mine = Store().treasureData;
    if (!mine) return;
    mine->TreasureBonds = bonds;
    Events.Raise(EVENT_MINECAVES_COLLECTION_UPDATE);
  });
  On<Bonds>("UpdateMapTreasureBonds", [](auto& bonds) {
    auto& mine = Store().treasureData;
    if (!mine) return;
    mine->TreasureMapBonds = bonds;
    Events.Raise(EVENT_MINECAVES_MAP_BONDS_UPDATE);
  });
  On<Ptr<CarouselUpdateData>>("UpdateCarouselData", [](auto& box) {
    auto& boxes = Store().specialboxData;
    if (!boxes) return;
    boxes->TreasureBowl = box->TreasureBowl;
    boxes->TreasureNum = box->TreasureNum;
    Events.Raise(EVENT_SPECIALBOX_BOWL_BUY);
  });
}
