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

// All that the client knows of the role that plays. ChangeServer drops it as a whole.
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
  int32_t flyMonsterCount = 0;
  int32_t treasureLineCount = 0;
  bool IsTreasureLimitDig = false;
  bool isBuildingDeviceUpgaded = false;  // since the forge screen last looked
  bool IsFlyIntoSpace = false;           // the screen of the one-strike battle is open

  // Questions that the player doesn't want to be asked again during this login.
  void SetNoReminded(const std::string& key, bool value);
  bool IsNoReminded(const std::string& key) const;
  // Before the player's state has come nothing is owned or unlocked.
  int64_t GetPropsCount(int32_t id) const;
  bool IsUnlock(int32_t unlockId) const;

 private:
  std::set<std::string> noReminded;
};

// Mirrors the state that the player has on the server. It follows the server's pushes, and the
// replies to commands; a screen never writes to it but calls an operation of the store or a record.
class DataManager : public Singleton<DataManager>, public RoleState {
 public:
  // Of the chosen game server.
  struct HttpData {
    int32_t HttpPort = 0;
    std::string HttpUrl, ServerId, ServerName;
  };
  HttpData Http;
  bool ShowPurchaseEntrance = true;

  // For what the features above keep and do themselves.
  Signal<> Loaded;   // the player's state has come, and everyone was told
  Signal<> Dropped;  // ChangeServer has removed it, and every subscription to events
  Signal<List<Ptr<ChatMessageItem>>> ChatReceived;
  Signal<int32_t> Reminded;  // a RedPointConst

  void Init(Ptr<GamePlayerData> data);
  // Just before the connection is opened.
  void RegisterEvent();
  // What the main scene needs beyond the player's state.
  void RequestMyData();
  void SetHttpUrl(const std::string& port, const std::string& url, const std::string& serverId,
                  const std::string& serverName);

  // Ends the session with a notice. Its button logs the account out.
  void TipsAlert(const std::string& text);
  // Back to the loading scene, with nothing left of this role.
  void ChangeServer();

  // Replaces the drawn pieces that wait for a decision. The server's list may have crossed a
  // request on the way, so pieces that the player has just sold or equipped are left out.
  void SetDrawnPieces(const List<Ptr<EquipmentData>>& pieces);
  void SellEquipment(const List<Ptr<EquipmentData>>& equipment);
  // Leaves the pieces that came as rewards where they are.
  void SellEquipment(std::function<void()> callback, const List<Ptr<EquipmentData>>& equipment);
  // Wears a piece that waits for a decision, at once; a refusal takes it off again.
  void SetupEquipment(const Ptr<EquipmentData>& piece, std::function<void()> onWorn = {});
  void SetDungeonTowerLevelId(int32_t id);

 private:
  friend class Singleton<DataManager>;
  DataManager() = default;

  void SellPieces(const List<Ptr<EquipmentData>>& equipment, std::function<void()> callback,
                  bool includeRewards);

  std::set<std::string> soldIds;  // of pieces whose sale the server hasn't confirmed
};

// What the server has sent, for whoever comes after that.
GamePlayerData& Player();

// Returns whether the player owns that many of an item. If not, and `isShowPropsGuide` is set, the
// player is shown where to get more.
bool GetPropsCountIsMeet(int32_t id, int64_t targetCount, bool isShowPropsGuide);
