/*
 * Ties each push of the server to the code that writes it into the state and tells the screens.
 * DataManager::RegisterEvent clears the callbacks and registers the groups one after another.
 * Nearly all handlers go through OnPush, which filters out absent payloads and, for handlers that
 * take the player, pushes that come too early. StoreField, CopyFields and RaiseAsEvent cover the
 * plain cases, and lambdas the rest. Handlers write their fields before they announce them, so
 * that listeners read the new values.
 */
#include <concepts>
#include <cstdlib>
#include <utility>

#include "data/ActivityManager.h"
#include "data/DungeonTries.h"
#include "data/Editing.h"
#include "data/Expiry.h"
#include "data/Hooks.h"
#include "data/OwnGuild.h"
#include "data/PeakLadder.h"
#include "data/StateChanges.h"
#include "data/replies/Dragons.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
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
  // Tested while compiling, so payload types without IsNone can still use this template.
  if constexpr (requires { payload.IsNone(); }) {
    return payload.IsNone();
  } else if constexpr (std::derived_from<Payload, AnyPtr>) {
    return !payload;
  } else {
    // Other payloads count as present whatever their value, so a level of 0 or a status of false
    // still reaches its handler.
    return false;
  }
}

// Calls `use` with the payload, unless that is absent. If `use` also takes the player's state,
// pushes that arrive before that state are dropped.
template <class Payload, class Use>
void OnPush(const char* push, Use use) {
  // The handler is captured by copy, because the callback runs long after this function has
  // returned.
  TcpNetworkClient::RegisterEventCallback<Payload>(push, [use](const Payload& payload) {
    if (IsAbsent(payload)) return;
    // The handler's parameters make the choice. One that names GamePlayerData& without using it
    // still gets the check for the player's state.
    if constexpr (std::invocable<Use, GamePlayerData&, const Payload&>) {
      if (auto player = EditState().ServerData) use(*player, payload);
    } else {
      use(payload);
    }
  });
}

// Stores the payload in a field of the player.
template <class Record, class Field>
void StoreField(const char* push, Field Record::* field) {
  OnPush<Field>(push, [field](GamePlayerData& player, const Field& value) {
    // GameData is a record inside the player, so its fields are reached through player.GameData.
    // Other member pointers apply to the player directly.
    if constexpr (std::same_as<Record, GameData>) {
      (*player.GameData).*field = value;
    } else {
      player.*field = value;
    }
    AnnounceChange(field);
  });
}

// The payload is a player record, of which only the given fields are copied.
template <class... Fields>
void CopyFields(const char* push, Fields GamePlayerData::*... fields) {
  // All fields are copied before a single joint announcement, so that no listener sees some of
  // them new and others old.
  OnPush<Ptr<GamePlayerData>>(push, [=](GamePlayerData& player, auto& given) {
    ((player.*fields = (*given).*fields), ...);
    AnnounceChanges({fields...});
  });
}

template <class Payload>
void RaiseAsEvent(const char* push, Event<Payload> event) {
  // Nothing is stored, so the event is raised even before the player's state has come.
  OnPush<Payload>(push, [event](const Payload& payload) { Events.Raise(event, payload); });
}

void EndSessionOn(const char* push, const char* text) {
  // Listens to the raw frame and ignores its content, so the notice appears whatever the push
  // carries. `text` is kept as a bare pointer and must outlive the callback, as a string literal
  // does.
  TcpNetworkClient::RegisterFrameCallback(
      push, [text](const std::string&) { EditState().TipsAlert(Texts::Get("Common", text)); });
}

// Returns whether the value changed.
template <class Number>
bool SetIfChanged(Number& number, int32_t value) {
  // exchange stores the new value and hands back the old one for the comparison: 7 over 5 returns
  // true, 7 over 7 false.
  return std::exchange(number, Number(value)) != value;
}

// The countdowns here and on the server may differ by a late tick.
bool IsSamePeriod(const ActivityData& known, const ActivityData& now) {
  auto isSame = [](int64_t one, int64_t other) {
    constexpr int64_t kLateTick = 2;
    // Two running countdowns match if they are at most 2 seconds apart: 600 and 598 do, 600 and
    // 590 don't. Two at zero or below match whatever their values, and a running one doesn't match
    // one that has run out.
    return one > 0 && other > 0 ? std::abs(one - other) <= kLateTick : one <= 0 && other <= 0;
  };
  return isSame(known.StartCountdown, now.StartCountdown) &&
         isSame(known.EndCountdown, now.EndCountdown) && known.LimitLevel == now.LimitLevel;
}

using AssetUpdates = List<Ptr<AssertUpdate>>;
using Bonds = List<Ptr<TreasureData::TreasureBondData>>;

void RegisterSessionPushes() {
  StoreField("DailyDataUpdate", &GamePlayerData::DailyData);
  OnPush<List<Ptr<ChatMessageItem>>>("Chat",
                                     [](auto& messages) { EditState().ChatReceived(messages); });
  EndSessionOn("KickOnLine", "player_kick");
  EndSessionOn("BanPlayer", "player_ban");
  StoreField("BanPlayerChat", &GamePlayerData::IsBanChat);
  EndSessionOn("GameLoginDup", "player_multi_log");
  // Doesn't take the player, so reminders that come before the player's state are kept too.
  OnPush<List<int32_t>>("Remind", [](auto& points) {
    for (int32_t point : points) {
      EditState().Reminded(point);
      if (EBadgeIDEnum(point) == EBadgeIDEnum::EMAIL) Events.Raise(EVENT_EMAIL_RECEIVE_CHANGE);
    }
    // Once after the loop, since one refresh serves all the points of the push.
    DataHooks::OutdatePages();
  });
  OnPush<Ptr<ServerPushData>>("UpdateServerInit", [](GamePlayerData& player, auto& server) {
    // Only the day is taken from the record, and nothing is announced here.
    player.ServerOpenDay = server->ServerOpenDay;
  });
}

void RegisterHeroPushes() {
  // The player is named only so that counts are dropped while there is no state to hold them.
  OnPush<AssetUpdates>("AssertsUpdate", [](GamePlayerData&, auto& assets) {
    for (auto& each : assets) {
      // Has to come before SetPropsCount. FollowTicketCount compares the new count with the stored
      // one, and afterwards the two would be equal, so that no ticket would seem to have come.
      if (each->Id == Props::PeakTicket) PeakLadder::FollowTicketCount(each->Count);
      if (each->Id == Props::TheatreTicket) Expiry::FollowTheaterTickets(each->Count);
      SetPropsCount(each->Id, each->Count);
    }
    AnnounceChange(&GameData::Asserts);
  });
  OnPush<Ptr<ExpUpdate>>("ExpUpdate", [](GamePlayerData& player, auto& now) {
    // Read before the level is overwritten, because FollowLevel needs to know from which level the
    // player rose.
    int32_t levelBefore = player.GameData->Level;
    bool isNewLevel = SetIfChanged(player.GameData->Level, now->Level);
    // Level and experience are both stored before either is announced, so a listener to the level
    // already finds the experience that belongs to it.
    bool isNewExp = SetIfChanged(player.GameData->TotalExp, now->Exp);
    if (isNewLevel) {
      AnnounceChange(&GameData::Level);
      ActivityManager::Instance().FollowLevel(levelBefore);
    }
    if (isNewExp) AnnounceChange(&GameData::TotalExp);
  });
  StoreField("AttributeInfoUpdate", &GamePlayerData::AttributeInfo);
  RaiseAsEvent<AssetUpdates>("AssertsGet", EVENT_ASSERT_GET);
  OnPush<Ptr<UpgradeTask>>("UpgradeTask", [](GamePlayerData& player, auto& rank) {
    player.UpgradeTask = rank;
    // No push carries the stage, which is the rank's number.
    if (rank->Stage() > 0) player.GameData->Stage = rank->Stage();
    // Comes after the rank and the stage are stored, as it works on the player's record, and
    // before the announcement, so that listeners find the outfit settled.
    Looks::WearOutfitOfRank(player);
    AnnounceChange(&GamePlayerData::UpgradeTask);
  });
  // Null is a value here: it follows the last quest.
  TcpNetworkClient::RegisterEventCallback<Ptr<GameTask>>("MainTask", [](const Ptr<GameTask>& task) {
    // OnPush would drop the null, so this push is registered directly and makes the check for the
    // player's state itself.
    if (!EditState().ServerData) return;
    EditPlayer().CurrentTask = task;
    AnnounceChange(&GamePlayerData::CurrentTask);
  });
  OnPush<Map<TaskTypeEnum, int32_t>>("UpdateCounter", [](GamePlayerData& player, auto& counts) {
    // The push carries totals, not increases: a stored 5 and a pushed 8 make 8. Types that it
    // doesn't name keep their counts.
    for (auto& [type, count] : counts) player.Counter[type] = count;
    AnnounceChange(&GamePlayerData::Counter);
  });
  OnPush<Ptr<UpdateAppearanceData>>("UpdateAppearance", [](GamePlayerData& player, auto& looks) {
    std::vector<FieldId> changed;
    auto wear = [&](int32_t GamePlayerData::* worn, int32_t id) {
      // An id below 1 leaves that part of the look alone. With Avatar 12 and Title 0, only the
      // avatar is written and announced.
      if (id < 1) return;
      player.*worn = id;
      changed.push_back(worn);
    };
    wear(&GamePlayerData::Avatar, looks->Avatar);
    wear(&GamePlayerData::Outward, looks->Outward);
    wear(&GamePlayerData::AvatarFrame, looks->AvatarFrame);
    wear(&GamePlayerData::Arms, looks->Arms);
    wear(&GamePlayerData::Bubble, looks->Bubble);
    wear(&GamePlayerData::Title, looks->Title);
    wear(&GamePlayerData::RoleType, looks->RoleType);
    AnnounceChanges(changed);
  });
}

void RegisterFieldPushes() {
  OnPush<int32_t>("BuildingDeviceLevelUp", [](GamePlayerData& player, int32_t level) {
    player.GameData->BuildingDeviceLevel = level;
    player.EndBuildingDeviceUpgrade();
    // Set before the announcement, so that a listener to the new level already finds the flag.
    EditState().isBuildingDeviceUpgaded = true;
    AnnounceChanges({&GamePlayerData::AssistanceTime, &GameData::BuildingDeviceLevel});
  });
  OnPush<Ptr<AssertUpdate>>("BuildEquipmentDrop", [](auto& drop) {
    Events.Raise(EVENT_BUILD_EQUIPMENT_DROP, drop->Id, drop->Count);
  });
  OnPush<List<Ptr<EquipmentData>>>("TempEquipmentsUpdate", [](GamePlayerData&, auto& pieces) {
    EditState().SetDrawnPieces(pieces);
  });
  OnPush<Ptr<EquipmentData>>("TempEquipmentAdd", [](GamePlayerData& player, auto& piece) {
    // Adds to the pieces already there and announces nothing here.
    player.GameData->RewardEquipments.push_back(piece);
  });
  RaiseAsEvent<int32_t>("TriggerTalent", EVENT_TALENT_SKILL_SHOW);
  CopyFields("BossUpdate", &GamePlayerData::BossStorageMaxCount,
             &GamePlayerData::BossStorageCurCount, &GamePlayerData::BossMaxProgress,
             &GamePlayerData::BossCurProgress, &GamePlayerData::BossMaxDayCount,
             &GamePlayerData::BossTodayCount);
  CopyFields("SpecialMonsterUpdate", &GamePlayerData::SpecialMonsterDailyCount,
             &GamePlayerData::SpecialMonsterCurProgress);
  OnPush<Ptr<SpecialBossData>>("SpecialBossUpdate", [](auto& boss) {
    // Kept beside the player's record, not in it, so this push counts even before that record has
    // come.
    EditState().specialBossData = boss;
    AnnounceChange(&RoleState::specialBossData);
  });
  OnPush<Ptr<AssertUpdate>>("SpecialBuffUpdate", [](GamePlayerData& player, auto& buff) {
    // A general update is reused here: Id is the buff's type and Count its charges, so Id 3 with
    // Count 2 means two charges of type 3. Both replace what was held.
    player.SpecialBuffType = buff->Id;
    player.SpecialBuffTimes = int32_t(buff->Count);
    AnnounceChanges({&GamePlayerData::SpecialBuffType, &GamePlayerData::SpecialBuffTimes});
  });
  StoreField("UpdateOneStrikeProgress", &GamePlayerData::OneStrikeProgress);
}

void RegisterGrowthPushes() {
  OnPush<Ptr<ExpUpdate>>("DragonSoulExpUpdate", [](GamePlayerData& player, auto& now) {
    // Without a record of the dragon souls there is nothing to update, and the push is dropped.
    if (!player.DragonSoulData) return;
    auto& souls = *player.DragonSoulData;
    bool isNewLevel = SetIfChanged(souls.Level, now->Level);
    bool isNewExp = SetIfChanged(souls.TotalExp, now->Exp);
    // Unlike AnnounceChange, this also hands over the new number. What hasn't changed isn't
    // announced.
    if (isNewLevel) AnnounceNumber(&DragonSoulData::Level, now->Level);
    if (isNewExp) AnnounceNumber(&DragonSoulData::TotalExp, now->Exp);
  });
  OnPush<Ptr<DragonSoulAttributeInfo>>("DragonSoulAttributeUpdate",
                                       [](GamePlayerData& player, auto& sum) {
                                         if (!player.DragonSoulData) return;
                                         player.DragonSoulData->AttributeInfo = sum;
                                         AnnounceChange(&DragonSoulData::AttributeInfo);
                                       });
  RaiseAsEvent<AssetUpdates>("DragonSell", EVENT_DRAGON_SELL_ASSETS);
  OnPush<Ptr<DragonGenieData>>("DragonDataUpdate", StoreDragons);
  OnPush<Map<std::string, int32_t>>("UpdateAdTimes", [](GamePlayerData& player, auto& times) {
    // The present value is the fallback, so a push with only DragonAdTimes leaves the other two as
    // they are. All three are announced even then.
    player.DragonAdTimes = times.Get("DragonAdTimes", player.DragonAdTimes);
    player.SymbolAdTimes = times.Get("SymbolAdTimes", player.SymbolAdTimes);
    player.TalentAdTimes = times.Get("TalentAdTimes", player.TalentAdTimes);
    AnnounceChanges({&GamePlayerData::DragonAdTimes, &GamePlayerData::SymbolAdTimes,
                     &GamePlayerData::TalentAdTimes});
  });
  OnPush<List<Ptr<Symbol::Inscript>>>("InscriptDataUpdate",
                                      [](GamePlayerData& player, auto& inscripts) {
                                        // The first inscripts may come before there is a record
                                        // for them, so an empty one is made instead of dropping
                                        // the push.
                                        if (!player.SymbolData)
                                          player.SymbolData = New<Symbol::SymbolData>();
                                        // A reply may have listed the new ones already.
                                        auto& all = player.SymbolData->Inscripts;
                                        // With 1 and 2 stored, a push of 2 and 3 adds only 3, and
                                        // the stored 2 keeps its record.
                                        for (auto& each : inscripts)
                                          if (!player.SymbolData->GetInscriptById(each->Id))
                                            all.push_back(each);
                                        AnnounceChange(&Symbol::SymbolData::Inscripts);
                                      });
}

void RegisterModePushes() {
  OnPush<Ptr<ResCollectionData>>("ResCollectFinish", [](auto& bay) {
    // Replaces the owner's whole bay, or adds it if it wasn't known.
    EditState().ResCollectionDatas[bay->OwnerId] = bay;
    Events.Raise(EVENT_COLLECTION_FINISH);
  });
  OnPush<Ptr<CollectionData>>("ResCollectionUpdate", [](GamePlayerData& player, auto& node) {
    auto& bays = EditState().ResCollectionDatas;
    // Until the own bay is known, all updates are dropped, even those for other bays. After that,
    // an empty OwnerId means the own bay, and an update for a bay that isn't in the map changes
    // nothing.
    if (!bays.contains(player.RoleId)) return;
    // The own sailors may work in another bay.
    if (auto* bay = bays.Find(node->OwnerId.empty() ? player.RoleId : node->OwnerId))
      (*bay)->Collections[node->Index] = node;
    AnnounceChange(&ResCollectionData::Collections);
  });
  StoreField("UnionAssistance", &GamePlayerData::UnionAssistance);
  StoreField("AdventureLevel", &GameData::AdventureLevelId);
  StoreField("ResDungeonChallenge", &GameData::DungeonChallengeId);
  StoreField("PvPRankUpdate", &GamePlayerData::PvPRankData);
  // Three cases: false forgets the guild, true without a known guild asks the server for it, and
  // true with a known guild changes nothing.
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
    AnnounceChange(&RoleState::worldBossActivety);
    // The push brings only the activity, so the boss itself is asked for separately.
    Commands::GetWorldBoss();
  });
  OnPush<Bonds>("UpdateTreasureBonds", [](auto& bonds) {
    auto& mine = EditState().treasureData;
    // The bonds are part of the mine's record. Before that has been received they have no place,
    // and the push is dropped.
    if (!mine) return;
    mine->TreasureBonds = bonds;
    AnnounceChange(&TreasureData::TreasureData::TreasureBonds);
  });
  OnPush<Bonds>("UpdateMapTreasureBonds", [](auto& bonds) {
    auto& mine = EditState().treasureData;
    if (!mine) return;
    // A list of its own beside TreasureBonds; neither push touches the other's list.
    mine->TreasureMapBonds = bonds;
    AnnounceChange(&TreasureData::TreasureData::TreasureMapBonds);
  });
}

void RegisterOfferPushes() {
  OnPush<List<Ptr<LimitGiftPack>>>("LimitGiftPackAdd", [](GamePlayerData& player, auto& packs) {
    Log::Debug("Added limited time gift packs");
    auto& all = player.GiftPacks.Edit();
    // Each pack goes to the front, so A and B pushed onto a list with C give B, A, C.
    for (auto& pack : packs) all.insert(all.begin(), pack);
    AnnounceChange(&GamePlayerData::GiftPacks);
  });
  OnPush<Ptr<PrivilegeData>>("PrivilegeDataUpdate", [](GamePlayerData& player, auto& limits) {
    // Only limits are replaced here; what the player has used up of them stays.
    player.ResDungeonMaxTimes = limits->ResDungeonMaxTimes;
    player.PvPTicketMaxCount = limits->PvPTicketMaxCount;
    player.BossMaxDayCount = limits->BossMaxDayCount;
    player.BossStorageMaxCount = limits->BossStorageMaxCount;
    AnnounceChanges({&GamePlayerData::ResDungeonMaxTimes, &GamePlayerData::PvPTicketMaxCount,
                     &GamePlayerData::BossMaxDayCount});
  });
  OnPush<List<Ptr<ActivityData>>>("ActivityEntrances", [](auto& activities) {
    auto& schedule = ActivityManager::Instance();
    bool hasChanged = false;
    for (auto& each : activities) {
      // Looked up before SetActivityDictionary stores the new entry, which would otherwise be
      // compared with itself.
      auto known = schedule.ActivityList().Get(Activity(each->Id));
      // An unknown activity counts as a change, and the test for null keeps it from being
      // dereferenced. One change among the entries is enough, and later equal ones don't undo it.
      // An activity that the push leaves out isn't noticed here.
      hasChanged |= !known || !IsSamePeriod(*known, *each);
      schedule.SetActivityDictionary(each);
    }
    // Runs even if the schedule is the same, because the entries just stored carry new countdowns.
    schedule.StartCountDown();
    // A server repeats the schedule after each reconnect.
    if (!hasChanged) return;
    AnnounceChange(&RoleState::Activities);
    DataHooks::OutdatePages();
  });
  OnPush<int32_t>("ActivityStart",
                  [](int32_t id) { ActivityManager::Instance().ActivityStart(id); });
  OnPush<int32_t>("ActivityEnd", [](int32_t id) { ActivityManager::Instance().ActivityEnd(id); });
  // The number is ignored, and listeners are only told to look at the total again.
  // TotalRechargeChange is the push that stores it.
  OnPush<int32_t>("UpdateTotalRecharge",
                  [](int32_t) { AnnounceChange(&GamePlayerData::TotalRechargeAmount); });
  StoreField("TotalRechargeChange", &GamePlayerData::TotalRechargeAmount);
  StoreField("WeeklyCardUpdate", &GamePlayerData::WeeklyCardData);
  StoreField("DailyRechargeGiftPackUpdate", &GamePlayerData::DailyRechargePack);
  StoreField("UpgradeLimitGiftPackUpdate", &GamePlayerData::UpgradeLimitGiftPacks);
  OnPush<Ptr<CarouselUpdateData>>("UpdateCarouselData", [](auto& box) {
    auto& boxes = EditState().specialboxData;
    // Only two values of the boxes are replaced, so without the boxes' record the push is dropped.
    // The announcement of TreasureBowl stands for both values.
    if (!boxes) return;
    boxes->TreasureBowl = box->TreasureBowl;
    boxes->TreasureNum = box->TreasureNum;
    AnnounceChange(&SpecialboxData::TreasureBowl);
  });
}

}  // namespace

void DataManager::RegisterEvent() {
  // Has to come first, since after the registrations it would remove them again. The order of the
  // groups below doesn't matter, as each registers pushes of its own.
  TcpNetworkClient::ClearCallback();
  RegisterSessionPushes();
  RegisterHeroPushes();
  RegisterFieldPushes();
  RegisterGrowthPushes();
  RegisterModePushes();
  RegisterOfferPushes();
}
