#include <concepts>
#include <utility>

#include "data/ActivityManager.h"
#include "data/DungeonTries.h"
#include "data/Editing.h"
#include "data/OwnGuild.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "net/Hooks.h"
#include "net/TcpNetworkClient.h"
#include "net/commands/Arena.h"
#include "net/commands/Guild.h"
#include "records/Activities.h"
#include "records/Appearance.h"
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

// What each push of the server changes in the player's state.

namespace {

using namespace GameEventDef;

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

// Calls `use` with the payload, unless that is absent. If `use` also takes the player's state,
// pushes that arrive before that state are dropped.
template <class Payload, class Use>
void OnPush(const char* push, Use use) {
  TcpNetworkClient::RegisterEventCallback<Payload>(push, [use](const Payload& payload) {
    if (IsAbsent(payload)) return;
    if constexpr (std::invocable<Use, GamePlayerData&, const Payload&>) {
      if (auto player = EditState().ServerData) use(*player, payload);
    } else {
      use(payload);
    }
  });
}

// Stores the payload in a field of the player.
template <class Record, class Field>
void StoreField(const char* push, Field Record::* field, Event<> event = {}) {
  OnPush<Field>(push, [=](GamePlayerData& player, const Field& value) {
    if constexpr (std::same_as<Record, GameData>) {
      (*player.GameData).*field = value;
    } else {
      player.*field = value;
    }
    if (event.name) Events.Raise(event);
  });
}

// The payload is a player record, of which only the given fields are copied.
template <class... Fields>
void CopyFields(const char* push, Event<> event, Fields GamePlayerData::*... fields) {
  OnPush<Ptr<GamePlayerData>>(push, [=](GamePlayerData& player, auto& given) {
    ((player.*fields = (*given).*fields), ...);
    Events.Raise(event);
  });
}

template <class Payload>
void RaiseAsEvent(const char* push, Event<Payload> event) {
  OnPush<Payload>(push, [event](const Payload& payload) { Events.Raise(event, payload); });
}

void EndSessionOn(const char* push, const char* text) {
  TcpNetworkClient::RegisterFrameCallback(
      push, [text](const std::string&) { EditState().TipsAlert(Texts::Get("Common", text)); });
}

// Returns whether the value changed.
template <class Number>
bool SetIfChanged(Number& number, int32_t value) {
  return std::exchange(number, Number(value)) != value;
}

using AssetUpdates = List<Ptr<AssertUpdate>>;
using Bonds = List<Ptr<TreasureData::TreasureBondData>>;

void RegisterSessionPushes() {
  StoreField("DailyDataUpdate", &GamePlayerData::DailyData, EVENT_DUNGEON_TRIES_UPDATE);
  OnPush<List<Ptr<ChatMessageItem>>>("Chat",
                                     [](auto& messages) { EditState().ChatReceived(messages); });
  EndSessionOn("KickOnLine", "player_kick");
  EndSessionOn("BanPlayer", "player_ban");
  StoreField("BanPlayerChat", &GamePlayerData::IsBanChat);
  EndSessionOn("GameLoginDup", "player_multi_log");
  OnPush<List<int32_t>>("Remind", [](auto& points) {
    for (int32_t point : points) {
      EditState().Reminded(point);
      if (EBadgeIDEnum(point) == EBadgeIDEnum::EMAIL) Events.Raise(EVENT_EMAIL_RECEIVE_CHANGE);
    }
    NetHooks::OutdatePages();
  });
  OnPush<Ptr<ServerPushData>>("UpdateServerInit", [](GamePlayerData& player, auto& server) {
    player.ServerOpenDay = server->ServerOpenDay;
  });
}

void RegisterHeroPushes() {
  OnPush<AssetUpdates>("AssertsUpdate", [](GamePlayerData& player, auto& assets) {
    for (auto& each : assets) player.SetPropsCount(each->Id, each->Count);
    Events.Raise(EVNET_UPDATE_ASSETS);
  });
  OnPush<Ptr<ExpUpdate>>("ExpUpdate", [](GamePlayerData& player, auto& now) {
    int32_t levelBefore = player.GameData->Level;
    bool isNewLevel = SetIfChanged(player.GameData->Level, now->Level);
    bool isNewExp = SetIfChanged(player.GameData->TotalExp, now->Exp);
    if (isNewLevel) {
      Events.Raise(EVENT_GAME_LEVEL);
      ActivityManager::Instance().FollowLevel(levelBefore);
    }
    if (isNewExp) Events.Raise(EVENT_GAME_EXP);
  });
  StoreField("AttributeInfoUpdate", &GamePlayerData::AttributeInfo, EVENT_ATTRIBUTE_INFO_UPDATE);
  RaiseAsEvent<AssetUpdates>("AssertsGet", EVENT_ASSERT_GET);
  OnPush<Ptr<UpgradeTask>>("UpgradeTask", [](GamePlayerData& player, auto& rank) {
    player.UpgradeTask = rank;
    Looks::WearOutfitOfRank(player);
    Events.Raise(EVENT_TITLE_MEN_CHANGED);
  });
  // Null is a value here: it follows the last quest.
  TcpNetworkClient::RegisterEventCallback<Ptr<GameTask>>("MainTask", [](const Ptr<GameTask>& task) {
    if (!EditState().ServerData) return;
    EditPlayer().CurrentTask = task;
    Events.Raise(EVENT_TASK_UPDATE);
  });
  OnPush<Map<TaskTypeEnum, int32_t>>("UpdateCounter", [](GamePlayerData& player, auto& counts) {
    for (auto& [type, count] : counts) player.Counter[type] = count;
    Events.Raise(EVENT_COUNTER_UPDATE);
  });
  OnPush<Ptr<UpdateAppearanceData>>("UpdateAppearance", [](GamePlayerData& player, auto& looks) {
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
}

void RegisterFieldPushes() {
  OnPush<int32_t>("BuildingDeviceLevelUp", [](GamePlayerData& player, int32_t level) {
    player.GameData->BuildingDeviceLevel = level;
    player.EndBuildingDeviceUpgrade();
    EditState().isBuildingDeviceUpgaded = true;
    Events.Raise(EVENT_CHEST_LEVEL_UP);
  });
  OnPush<Ptr<AssertUpdate>>("BuildEquipmentDrop", [](auto& drop) {
    Events.Raise(EVENT_BUILD_EQUIPMENT_DROP, drop->Id, drop->Count);
  });
  OnPush<List<Ptr<EquipmentData>>>("TempEquipmentsUpdate", [](GamePlayerData&, auto& pieces) {
    EditState().SetDrawnPieces(pieces);
  });
  OnPush<Ptr<EquipmentData>>("TempEquipmentAdd", [](GamePlayerData& player, auto& piece) {
    player.GameData->RewardEquipments.push_back(piece);
  });
  RaiseAsEvent<int32_t>("TriggerTalent", EVENT_TALENT_SKILL_SHOW);
  CopyFields("BossUpdate", EVENT_BOSS_UPDATE, &GamePlayerData::BossStorageMaxCount,
             &GamePlayerData::BossStorageCurCount, &GamePlayerData::BossMaxProgress,
             &GamePlayerData::BossCurProgress, &GamePlayerData::BossMaxDayCount,
             &GamePlayerData::BossTodayCount);
  CopyFields("SpecialMonsterUpdate", EVENT_SPECIAL_MONSTER_UPDATE,
             &GamePlayerData::SpecialMonsterDailyCount, &GamePlayerData::SpecialMonsterCurProgress);
  OnPush<Ptr<SpecialBossData>>("SpecialBossUpdate", [](auto& boss) {
    EditState().specialBossData = boss;
    Events.Raise(EVENT_SPECIAL_BOSS_DATA_UPDATE);
  });
  OnPush<Ptr<AssertUpdate>>("SpecialBuffUpdate", [](GamePlayerData& player, auto& buff) {
    player.SpecialBuffType = buff->Id;
    player.SpecialBuffTimes = int32_t(buff->Count);
    Events.Raise(EVENT_SPECIAL_BUFF_UPDATE);
  });
  StoreField("UpdateOneStrikeProgress", &GamePlayerData::OneStrikeProgress,
             EVNET_UPDATE_STRIKE_UPDATE);
}

void RegisterGrowthPushes() {
  OnPush<Ptr<ExpUpdate>>("DragonSoulExpUpdate", [](GamePlayerData& player, auto& now) {
    if (!player.DragonSoulData) return;
    auto& souls = *player.DragonSoulData;
    bool isNewLevel = SetIfChanged(souls.Level, now->Level);
    bool isNewExp = SetIfChanged(souls.TotalExp, now->Exp);
    if (isNewLevel) Events.Raise(EVENT_DRAGON_SOUL_LEVEL, now->Level);
    if (isNewExp) Events.Raise(EVENT_DRAGON_SOUL_EXP, now->Exp);
  });
  OnPush<Ptr<DragonSoulAttributeInfo>>("DragonSoulAttributeUpdate",
                                       [](GamePlayerData& player, auto& sum) {
                                         if (!player.DragonSoulData) return;
                                         player.DragonSoulData->AttributeInfo = sum;
                                         Events.Raise(EVENT_DRAGON_SOUL_ATTR_INGO_UPDATE);
                                       });
  RaiseAsEvent<AssetUpdates>("DragonSell", EVENT_DRAGON_SELL_ASSETS);
  OnPush<Ptr<DragonGenieData>>("DragonDataUpdate", StoreDragons);
  OnPush<Map<std::string, int32_t>>("UpdateAdTimes", [](GamePlayerData& player, auto& times) {
    player.DragonAdTimes = times.Get("DragonAdTimes", player.DragonAdTimes);
    player.SymbolAdTimes = times.Get("SymbolAdTimes", player.SymbolAdTimes);
    player.TalentAdTimes = times.Get("TalentAdTimes", player.TalentAdTimes);
    Events.Raise(EVENT_AD_TIMES_FRESH);
  });
  OnPush<List<Ptr<Symbol::Inscript>>>("InscriptDataUpdate",
                                      [](GamePlayerData& player, auto& inscripts) {
                                        if (!player.SymbolData)
                                          player.SymbolData = New<Symbol::SymbolData>();
                                        // A reply may have listed the new ones already.
                                        auto& all = player.SymbolData->Inscripts;
                                        for (auto& each : inscripts)
                                          if (!player.SymbolData->GetInscriptById(each->Id))
                                            all.push_back(each);
                                        Events.Raise(EVENT_SYMBOL_INSCRIPT_UPDATE);
                                      });
}

void RegisterModePushes() {
  OnPush<Ptr<ResCollectionData>>("ResCollectFinish", [](auto& bay) {
    EditState().ResCollectionDatas[bay->OwnerId] = bay;
    Events.Raise(EVENT_COLLECTION_FINISH);
  });
  OnPush<Ptr<CollectionData>>("ResCollectionUpdate", [](GamePlayerData& player, auto& node) {
    auto* own = EditState().ResCollectionDatas.Find(player.RoleId);
    if (!own) return;
    (*own)->Collections[node->Index] = node;
    Events.Raise(EVENT_COLLECTION_UPDATE);
  });
  StoreField("UnionAssistance", &GamePlayerData::UnionAssistance, EVENT_UNION_ASSITANCE_CHANGED);
  StoreField("AdventureLevel", &GameData::AdventureLevelId, EVENT_ADVANCED_LEVEL_CHANGE);
  StoreField("ResDungeonChallenge", &GameData::DungeonChallengeId);
  StoreField("PvPRankUpdate", &GamePlayerData::PvPRankData, EVENT_PVP_RANK_CHANGE);
  OnPush<bool>("UpdateUnionStatus", [](GamePlayerData& player, bool belongs) {
    if (!belongs) {
      ForgetGuild();
    } else if (player.UnionId.empty()) {
      // An application has been accepted, but the push doesn't say by which guild.
      Commands::GetSelfUnionData();
    }
  });
  OnPush<Ptr<WorldBoss::WorldBossActivety>>("WorldBossActivety", [](auto& activity) {
    EditState().worldBossActivety = activity;
    Events.Raise(EVENT_WORLD_BOSS_ACTIVE_UPDATE);
    Commands::GetWorldBoss();
  });
  OnPush<Bonds>("UpdateTreasureBonds", [](auto& bonds) {
    auto& mine = EditState().treasureData;
    if (!mine) return;
    mine->TreasureBonds = bonds;
    Events.Raise(EVENT_MINECAVES_COLLECTION_UPDATE);
  });
  OnPush<Bonds>("UpdateMapTreasureBonds", [](auto& bonds) {
    auto& mine = EditState().treasureData;
    if (!mine) return;
    mine->TreasureMapBonds = bonds;
    Events.Raise(EVENT_MINECAVES_MAP_BONDS_UPDATE);
  });
}

void RegisterOfferPushes() {
  OnPush<List<Ptr<LimitGiftPack>>>("LimitGiftPackAdd", [](GamePlayerData& player, auto& packs) {
    Log::Debug("Added limited time gift packs");
    auto& all = player.GiftPacks.Edit();
    for (auto& pack : packs) all.insert(all.begin(), pack);
    Events.Raise(EVENT_GIFTPACKS_CHANGE);
  });
  OnPush<Ptr<PrivilegeData>>("PrivilegeDataUpdate", [](GamePlayerData& player, auto& limits) {
    player.ResDungeonMaxTimes = limits->ResDungeonMaxTimes;
    player.PvPTicketMaxCount = limits->PvPTicketMaxCount;
    player.BossMaxDayCount = limits->BossMaxDayCount;
    player.BossStorageMaxCount = limits->BossStorageMaxCount;
    // Where the tickets are counted, their limit is shown too.
    Events.Raise(EventOf(EVNET_UPDATE_PROPS, Props::ArenaTicket));
  });
  OnPush<List<Ptr<ActivityData>>>("ActivityEntrances", [](auto& activities) {
    for (auto& each : activities) ActivityManager::Instance().SetActivityDictionary(each);
    Events.Raise(EVENT_ACTIVITY_DATA_REFRESH);
    NetHooks::OutdatePages();
    ActivityManager::Instance().StartCountDown();
  });
  OnPush<int32_t>("ActivityStart",
                  [](int32_t id) { ActivityManager::Instance().ActivityStart(id); });
  OnPush<int32_t>("ActivityEnd", [](int32_t id) { ActivityManager::Instance().ActivityEnd(id); });
  OnPush<int32_t>("UpdateTotalRecharge", [](int32_t) { Events.Raise(EVENT_TOTAL_RECHARGE); });
  StoreField("TotalRechargeChange", &GamePlayerData::TotalRechargeAmount, EVENT_TOTAL_RECHARGE);
  StoreField("WeeklyCardUpdate", &GamePlayerData::WeeklyCardData, EVENT_WEEKLY_CARD_DATA_UPDATE);
  StoreField("DailyRechargeGiftPackUpdate", &GamePlayerData::DailyRechargePack,
             EVENT_DAILY_RECHARGE_DATA_UPDATE);
  StoreField("UpgradeLimitGiftPackUpdate", &GamePlayerData::UpgradeLimitGiftPacks,
             EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE);
  OnPush<Ptr<CarouselUpdateData>>("UpdateCarouselData", [](auto& box) {
    auto& boxes = EditState().specialboxData;
    if (!boxes) return;
    boxes->TreasureBowl = box->TreasureBowl;
    boxes->TreasureNum = box->TreasureNum;
    Events.Raise(EVENT_SPECIALBOX_BOWL_BUY);
  });
}

}  // namespace

void DataManager::RegisterEvent() {
  TcpNetworkClient::ClearCallback();
  RegisterSessionPushes();
  RegisterHeroPushes();
  RegisterFieldPushes();
  RegisterGrowthPushes();
  RegisterModePushes();
  RegisterOfferPushes();
}
