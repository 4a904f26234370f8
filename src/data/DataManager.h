#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/base/Shared.h"
#include "engine/base/Signal.h"
#include "foundation/Singleton.h"

struct ActivityData;
struct AssertUpdate;
struct ChatMessageItem;
struct EquipmentData;
struct GamePlayerData;
struct ResCollectionData;
struct SpecialBossData;
struct SpecialboxData;
struct SymbolConfig;

namespace TreasureData {
struct TreasureData;
}  // namespace TreasureData

namespace WorldBoss {
struct WorldBossActivety;
struct WorldBossData;
}  // namespace WorldBoss

// Everything the client knows about the current role. ChangeServer resets all of it.
struct RoleState {
  Ptr<GamePlayerData> ServerData;  // none until the server has sent it
  Ptr<WorldBoss::WorldBossData> worldBossData;
  Ptr<WorldBoss::WorldBossActivety> worldBossActivety;
  Ptr<SpecialBossData> specialBossData;
  Ptr<SpecialboxData> specialboxData;
  Ptr<TreasureData::TreasureData> treasureData;
  Map<int32_t, Ptr<ActivityData>> Activities = kEmpty;                   // by id
  Map<std::string, Ptr<ResCollectionData>> ResCollectionDatas = kEmpty;  // by owner
  List<Ptr<AssertUpdate>> symbolGetDataProvider;                         // the last runes drawn
  List<Ptr<SymbolConfig>> symbolListdataProvider;                        // the runes on show
  Ptr<EquipmentData> SelectDragonData;  // the piece that slot cells mark as selected
  int64_t LocalBattleValue = -1;        // the power that the main screen last showed
  int32_t flyMonsterCount = 0;
  int32_t treasureLineCount = 0;
  bool IsTreasureLimitDig = false;
  bool isBuildingDeviceUpgaded = false;  // the forge gained a level that its screen hasn't shown
  bool IsFlyIntoSpace = false;           // the screen of the one-strike battle is open

  // Confirmations for which the player has ticked "don't remind me" during this login.
  void SetNoReminded(const std::string& key, bool value);
  bool IsNoReminded(const std::string& key) const;
  // These return 0 and false until the player's state has arrived.
  int64_t GetPropsCount(int32_t id) const;
  bool IsUnlock(int32_t unlockId) const;

 private:
  std::set<std::string> noReminded;
};

// Mirrors the state that the player has on the server. It follows the server's pushes, and the
// replies to commands; a screen never writes to it but calls an operation of the store or a record.
class DataManager : public Singleton<DataManager>, public RoleState {
 public:
  // The address and name of the chosen game server.
  struct HttpData {
    int32_t HttpPort = 0;
    std::string HttpUrl, ServerId, ServerName;
  };
  HttpData Http;
  bool ShowPurchaseEntrance = true;

  // For features that keep state of their own. Unlike events, these outlive ChangeServer.
  Signal<> Loaded;   // after EVENT_PLAYERDATA_INIT
  Signal<> Dropped;  // after ChangeServer has removed the state and all event handlers
  Signal<List<Ptr<ChatMessageItem>>> ChatReceived;
  Signal<int32_t> Reminded;  // a RedPointConst

  void Init(Ptr<GamePlayerData> data);
  // Registers the push handlers. Call it just before connecting.
  void RegisterEvent();
  // Requests the data that the main scene needs besides the player's state.
  void RequestMyData();
  void SetHttpUrl(const std::string& port, const std::string& url, const std::string& serverId,
                  const std::string& serverName);

  // Ends the session with a notice. Its button logs the account out.
  void TipsAlert(const std::string& text);
  // Disconnects, forgets the role and returns to the loading scene.
  void ChangeServer();

  // Replaces the drawn pieces that wait for a decision. The server's list may have crossed a
  // request on the way, so pieces that the player has just sold or equipped are left out.
  void SetDrawnPieces(const List<Ptr<EquipmentData>>& pieces);
  void SellEquipment(const List<Ptr<EquipmentData>>& equipment);
  // This form doesn't remove the pieces from RewardEquipments.
  void SellEquipment(std::function<void()> callback, const List<Ptr<EquipmentData>>& equipment);
  // Puts a pending piece on without waiting for the server. A refusal takes it off again.
  void SetupEquipment(const Ptr<EquipmentData>& piece, std::function<void()> onWorn = {});
  void SetDungeonTowerLevelId(int32_t id);

 private:
  friend class Singleton<DataManager>;
  DataManager() = default;

  void SellPieces(const List<Ptr<EquipmentData>>& equipment, std::function<void()> callback,
                  bool includeRewards);

  std::set<std::string> soldIds;  // of pieces whose sale the server hasn't confirmed
};

// The player's state. Throws before the server has sent it.
GamePlayerData& Player();

// Returns whether the player owns that many of an item. If not, and `isShowPropsGuide` is set, the
// player is shown where to get more.
bool GetPropsCountIsMeet(int32_t id, int64_t targetCount, bool isShowPropsGuide);
