#include "data/DataManager.h"

#include <algorithm>

#include "data/Editing.h"
#include "data/Hooks.h"
#include "data/MonthlyCards.h"
#include "data/SettingDataManager.h"
#include "data/StateChanges.h"
#include "data/TileUtil.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Scene.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Trace.h"
#include "net/Asker.h"
#include "net/Hooks.h"
#include "net/RequestManager.h"
#include "net/commands/Activities.h"
#include "net/commands/Field.h"
#include "net/commands/TreasureMine.h"
#include "records/Activities.h"
#include "records/Appearance.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"

const GamePlayerData& Player() { return *DataManager::Instance().ServerData; }
DataManager& EditState() { return DataManager::Singleton::Instance(); }
GamePlayerData& EditPlayer() { return *EditState().ServerData; }

void SetPropsCount(int32_t id, int64_t count) {
  EditPlayer().GameData->Asserts[id] = count;
  AnnounceNumber(&GameData::Asserts, id);
}

bool RoleState::IsNoReminded(const std::string& key) const {
  return ServerData && Settings().TickedBoxes.Get(key);
}

int64_t RoleState::GetPropsCount(int32_t id) const {
  return ServerData ? ServerData->GetPropsCount(id) : 0;
}
bool RoleState::IsUnlock(Feature feature) const {
  return ServerData && ServerData->UnLockIds.contains(KeyOf(feature));
}

bool GetPropsCountIsMeet(int32_t id, int64_t targetCount, bool isShowPropsGuide) {
  if (Player().GetPropsCount(id) >= targetCount) return true;
  if (!isShowPropsGuide) return false;
  // Gems are only found in the shop.
  if (id == Props::Gems && !DataManager::Instance().ShowPurchaseEntrance) {
    NetHooks::ShowRefusal(Localize("Common/out_of_props", ItemNameOf(id)));
    return false;
  }

  auto& row = Lookup<PropsConfig>(id);
  // The server may offer a pack, which waits until the player is back on the main screen.
  if (row && row->BuyPackType != PackType::None) Commands::CheckLimitGiftPack(row->BuyPackType);
  DataHooks::ShowPropsGuide(id, targetCount);
  return false;
}

namespace {

// When a tutorial is over. Nothing follows.
constexpr int32_t kLastUnlockStatus = 2;

// Carries over what the server doesn't know.
void KeepChoices(const GamePlayerData& before, GamePlayerData& now) {
  now.ServerName = before.ServerName;  // the one under which the player chose the server
  // A valley that is open depends on the entry that was tapped last.
  if (before.GameData) now.GameData->IdActivityClick = before.GameData->IdActivityClick;
  // The client unlocks the features, and its report may still be on its way.
  for (auto& [feature, status] : before.UnLockIds)
    if (status <= kLastUnlockStatus)
      now.UnLockIds[feature] = std::max(status, now.UnLockIds.Get(feature));
}

// These records have requests or pushes of their own, so a server may leave them out of the state.
// Screens that are open still show them.
void KeepRecordsLeftOut(const GamePlayerData& before, GamePlayerData& now) {
  auto keep = [&](auto GamePlayerData::* record) {
    if (!(now.*record)) now.*record = before.*record;
  };
  keep(&GamePlayerData::AttributeInfo);
  keep(&GamePlayerData::DragonData);
  keep(&GamePlayerData::Talent);
  keep(&GamePlayerData::FairyData);
  keep(&GamePlayerData::DragonSoulData);
  keep(&GamePlayerData::CycleActivityData);
  if (now.AppearanceUnlockDict.IsNone()) now.AppearanceUnlockDict = before.AppearanceUnlockDict;
  if (now.SupplyData.IsNone()) now.SupplyData = before.SupplyData;
}

}  // namespace

void DataManager::Init(Ptr<GamePlayerData> data) {
  Ptr<GamePlayerData> before = EditState().ServerData;
  if (before) KeepRecordsLeftOut(*before, *data);
  data->CheckNull();
  if (before) KeepChoices(*before, *data);
  Looks::WearOutfitOfRank(*data);
  if (data->GameData->BuildingDeviceUpgradeNeedTime > 0)
    data->SetBuildingDeviceUpgradeStartTime(Time::UnixSeconds());
  else
    data->AssistanceTime = 0;  // without an upgrade no help has been asked for
  EditState().ServerData = data;
  StoreMonthlyCardEnds(*data);
  if (!before) EditState().decidedIds.clear();
  Utils::DescribeRole = []() -> Map<std::string, std::string> {
    auto& role = Instance().ServerData;
    if (!role) return nullptr;
    return {{"serverId", role->ServerId},
            {"serverName", role->ServerName},
            {"roleId", role->RoleId},
            {"roleName", role->Name}};
  };
  Events.Raise(GameEventDef::EVENT_PLAYERDATA_INIT);
  if (before && before->GameData) AnnounceStateChanges(*before, *data);
  Instance().Loaded();
  NetHooks::OutdateAllPages();
}

void DataManager::RequestMyData() {
  AskedBy poll(Asker::Poll);  // a server may refuse what isn't open yet
  Commands::GetCarouselActivityData();
  Commands::GetTreasure();
}

void DataManager::SetHttpUrl(const std::string& port, const std::string& url,
                             const std::string& serverId, const std::string& serverName) {
  auto& server = EditState().Http = {0, url, serverId, serverName};
  Utf8::ParseNumber(port, server.HttpPort);
}

void DataManager::SetServerName(const std::string& name) { EditPlayer().ServerName = name; }

void DataManager::SetShowPurchaseEntrance(bool isShown) {
  EditState().ShowPurchaseEntrance = isShown;
}

void DataManager::SetNoReminded(const std::string& key, bool value) {
  if (key.empty()) return;
  SettingDataManager::Change([&](GameSettingData& settings) { settings.TickedBoxes[key] = value; });
}

void DataManager::SetDungeonTowerLevelId(int32_t id) { EditPlayer().DungeonTowerLevelId = id; }

void DataManager::SetUnlockStatus(Feature feature, int32_t status) {
  EditPlayer().SetUnlockStatus(feature, status);
}

void DataManager::TipsAlert(const std::string& text) {
  RequestManager::Instance().EndSession(text, true);
}

void DataManager::ChangeServer(bool SessionFlags::* reason) {
  auto& flags = EditState().Flags;
  flags = {.InitServer = true};
  if (reason) flags.*reason = true;
  DataHooks::CloseAllScreens();
  RequestManager::Instance().DisConnectServer();
  NetHooks::EndAllWaits();
  Scene::Load("LoadingScene");
  ConfigManager::Instance().Clear();
  static_cast<RoleState&>(EditState()) = RoleState();
  TileUtil::ForgetServer();
  Events.RemoveAll();
  Instance().Dropped();
}

void DataManager::SetDrawnPieces(const List<Ptr<EquipmentData>>& pieces) {
  List<Ptr<EquipmentData>> pending = kEmpty;
  std::set<std::string> listed;
  for (auto& piece : pieces) {
    if (!piece || EditState().decidedIds.contains(piece->Id) || !listed.insert(piece->Id).second)
      continue;
    auto worn = Player().GetEquipment(piece->Index);
    if (!worn || worn->Id != piece->Id) pending.push_back(piece);
  }
  EditPlayer().GameData->TempEquipments = pending;
}

void DataManager::SellEquipment(const List<Ptr<EquipmentData>>& equipment) {
  if (!equipment.empty()) SellPieces(equipment, {}, true);
}
void DataManager::SellEquipment(std::function<void()> callback,
                                const List<Ptr<EquipmentData>>& equipment) {
  if (!equipment.empty()) {
    SellPieces(equipment, std::move(callback), false);
  } else if (callback) {
    callback();
  }
}

namespace {

// Returns whether the piece was in the list.
bool RemovePiece(List<Ptr<EquipmentData>>& pieces, const std::string& id) {
  return std::erase_if(pieces.Edit(), [&](auto& each) { return each->Id == id; }) > 0;
}

}  // namespace

void DataManager::SellPieces(const List<Ptr<EquipmentData>>& equipment,
                             std::function<void()> callback, bool includeRewards) {
  List<std::string> ids;
  List<Ptr<SellEquipmentData>> sold;
  for (auto& piece : equipment) {
    ids.push_back(piece->Id);
    EditState().decidedIds.insert(piece->Id);
    sold.push_back(New<SellEquipmentData>(piece->Id, piece->Gold, piece->Exp));
  }
  auto endSale = [ids] {
    for (auto& id : ids) EditState().decidedIds.erase(id);
  };
  auto onSold = [callback, endSale](const List<std::string>& confirmed) {
    endSale();
    auto& game = *EditPlayer().GameData;
    for (auto& id : confirmed) {
      // A new state that came before the sale has listed the piece again.
      RemovePiece(game.TempEquipments, id);
      RemovePiece(game.RewardEquipments, id);
    }
    Events.Raise(GameEventDef::EVENT_SELL_EQUIPMENT, int32_t(confirmed.size()));
    if (callback) callback();
  };
  // The server no longer knows a piece that it refuses. If it does, it lists the piece again.
  auto onRefused = [endSale](int32_t, const std::string& message) {
    DataHooks::ShowToast(message);
    endSale();
  };
  Commands::SellEquipment(ids, onSold, onRefused);

  auto isSold = [&ids](const Ptr<EquipmentData>& piece) {
    return std::find(ids.begin(), ids.end(), piece->Id) != ids.end();
  };
  auto& game = *EditPlayer().GameData;
  std::erase_if(game.TempEquipments.Edit(), isSold);
  if (includeRewards) std::erase_if(game.RewardEquipments.Edit(), isSold);
  Events.Raise(GameEventDef::EVENT_TEMP_EQUIPMENT_REMOVAL, sold);
}

namespace {

// Returns whether the piece was a reward.
bool WearPiece(GameData& game, const Ptr<EquipmentData>& piece) {
  game.Equipments[piece->Index] = piece;
  RemovePiece(game.TempEquipments, piece->Id);
  return RemovePiece(game.RewardEquipments, piece->Id);
}

// The slot is left alone if the player has put on another piece meanwhile.
void TakeOffPiece(GameData& game, const Ptr<EquipmentData>& piece,
                  const Ptr<EquipmentData>& wornBefore) {
  if (game.Equipments.Get(piece->Index) != piece) return;
  game.Equipments[piece->Index] = wornBefore;
  if (!wornBefore) game.Equipments.erase(piece->Index);
}

}  // namespace

void DataManager::SetupEquipment(const Ptr<EquipmentData>& piece, std::function<void()> onWorn) {
  using namespace GameEventDef;
  auto worn = Player().GetEquipment(piece->Index);
  bool wasReward = WearPiece(*EditPlayer().GameData, piece);
  // The other pieces for this slot now gain that much less over what is worn.
  auto rivals = Player().GameData->PendingPiecesOfSlot(piece->Index);
  for (auto& rival : rivals) rival->BattleValue -= piece->BattleValue;

  EditState().decidedIds.insert(piece->Id);
  auto onReply = [=](const Ptr<EquipmentData>& confirmed) {
    EditState().decidedIds.erase(piece->Id);
    WearPiece(*EditPlayer().GameData, confirmed && confirmed->Id == piece->Id ? confirmed : piece);
    AnnounceNumber(&GameData::Equipments, piece->Index);
    Events.Raise(EVENT_BATTLE_VALUE_UPGRADE, piece->BattleValue);
    if (onWorn) onWorn();
  };
  auto onError = [=, player = Ptr<GamePlayerData>(EditState().ServerData)](
                     int32_t code, const std::string& message) {
    if (code == TcpNetworkClient::kUnreadableReply) return onReply(nullptr);
    EditState().decidedIds.erase(piece->Id);
    DataHooks::ShowToast(message);
    // The new state, which says whether the piece is worn, may equal what was put on already.
    if (code == TcpNetworkClient::kNoReply)
      return AnnounceNumber(&GameData::Equipments, piece->Index);
    for (auto& rival : rivals) rival->BattleValue += piece->BattleValue;
    auto& game = *player->GameData;
    TakeOffPiece(game, piece, worn);
    // A push may have listed the piece again.
    for (auto* pieces : {&game.TempEquipments, &game.RewardEquipments})
      RemovePiece(*pieces, piece->Id);
    // The server no longer knows a piece that it refuses.
    if (!TcpNetworkClient::IsRefusal(code))
      (wasReward ? game.RewardEquipments : game.TempEquipments).push_back(piece);
    AnnounceNumber(&GameData::Equipments, piece->Index);
  };
  Commands::SetupEquipment(piece->Id, onReply, onError);

  // The piece leaves the ground, and the one that it replaces is sold.
  auto& paid = worn ? worn : piece;
  auto left = New<SellEquipmentData>(piece->Id, paid->Gold, paid->Exp);
  if (worn) {
    Events.Raise(EVENT_TEMP_EQUIPMENT_REMOVAL, List<Ptr<SellEquipmentData>>{left});
  } else {
    Events.Raise(EVENT_TEMP_EQUIPMENT_CHANGE_REMOVAL, left);
  }
  Events.Raise(EVENT_SETUP_EQUIPMENT, piece);
  if (worn) Events.Raise(EVENT_EGG_SELL);
}
