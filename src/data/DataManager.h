#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/base/Shared.h"
#include "engine/base/Signal.h"
#include "foundation/Singleton.h"

enum class Activity : int32_t;
enum class Feature : int32_t;
struct ActivityData;
struct ChatMessageItem;
struct EquipmentData;
struct GamePlayerData;
struct ResCollectionData;
struct SpecialBossData;
struct SpecialboxData;
struct UnionBossData;

namespace TreasureData {
struct TreasureData;
}  // namespace TreasureData

namespace WorldBoss {
struct WorldBossActivety;
struct WorldBossData;
}  // namespace WorldBoss

// Everything the client knows about the current role. ChangeServer resets all of it.
struct RoleState {
  Own<GamePlayerData> ServerData;  // none until the server has sent it
  Own<WorldBoss::WorldBossData> worldBossData;
  Own<WorldBoss::WorldBossActivety> worldBossActivety;
  Own<SpecialBossData> specialBossData;
  Own<SpecialboxData> specialboxData;
  Own<TreasureData::TreasureData> treasureData;
  Own<UnionBossData> unionBossData;
  Map<Activity, Ptr<ActivityData>> Activities = kEmpty;
  Map<std::string, Ptr<ResCollectionData>> ResCollectionDatas = kEmpty;  // by owner
  Ptr<EquipmentData> SelectDragonData;   // the piece that slot cells mark as selected
  int32_t flyMonsterCount = 0;           // in the one-strike battle
  bool isBuildingDeviceUpgaded = false;  // the forge has gained a level since the login

  // These return 0 and false until the player's state has arrived.
  bool IsNoReminded(const std::string& key) const;
  int64_t GetPropsCount(int32_t id) const;
  bool IsUnlock(Feature feature) const;
};

// These tell the loading scene why it is entered again.
struct SessionFlags {
  bool InitServer = false;  // the services have been started already
  bool IsLogout = false, IsSwitch = false;
};

// Mirrors the state that the player has on the server. It follows the server's pushes, and the
// replies to commands. Screens read it and call its operations; only data/ can write to it, with
// data/Editing.h.
class DataManager : public RoleState, private Singleton<DataManager> {
 public:
  // The address and name of the chosen game server.
  struct HttpData {
    int32_t HttpPort = 0;
    std::string HttpUrl, ServerId, ServerName;
  };
  HttpData Http;
  SessionFlags Flags;
  bool ShowPurchaseEntrance = true;

  // For features that keep state of their own. Unlike events, these outlive ChangeServer.
  mutable Signal<> Loaded;   // after EVENT_PLAYERDATA_INIT
  mutable Signal<> Dropped;  // after ChangeServer has removed the state and all event handlers
  mutable Signal<List<Ptr<ChatMessageItem>>> ChatReceived;
  mutable Signal<int32_t> Reminded;  // a RedPointConst

  static const DataManager& Instance() { return Singleton::Instance(); }

  static void Init(Ptr<GamePlayerData> data);
  // Registers the push handlers. Call it just before connecting.
  static void RegisterEvent();
  // Requests the data that the main scene needs besides the player's state.
  static void RequestMyData();
  static void SetHttpUrl(const std::string& port, const std::string& url,
                         const std::string& serverId, const std::string& serverName);
  // Replaces the name that the server has given itself.
  static void SetServerName(const std::string& name);
  static void SetShowPurchaseEntrance(bool isShown);
  // Keeps the state of a check box on this device.
  static void SetNoReminded(const std::string& key, bool value);

  // Ends the session with a notice. Its button logs the account out.
  static void TipsAlert(const std::string& text);
  // Disconnects, forgets the role and returns to the loading scene. A logout and a switch of
  // accounts set their flag.
  static void ChangeServer(bool SessionFlags::* reason = nullptr);

  // Replaces the drawn pieces that wait for a decision. The server's list may have crossed a
  // request on the way, so pieces that the player has just sold or equipped are left out.
  static void SetDrawnPieces(const List<Ptr<EquipmentData>>& pieces);
  static void SellEquipment(const List<Ptr<EquipmentData>>& equipment);
  // This form doesn't remove the pieces from RewardEquipments.
  static void SellEquipment(std::function<void()> callback,
                            const List<Ptr<EquipmentData>>& equipment);
  // Puts a pending piece on without waiting for the server. A refusal takes it off again.
  static void SetupEquipment(const Ptr<EquipmentData>& piece, std::function<void()> onWorn = {});
  // The ids of the pieces that the player has sold or put on, until the server answers. It may list
  // them as pending meanwhile.
  const std::set<std::string>& DecidedPieces() const { return decidedIds; }
  static void SetDungeonTowerLevelId(int32_t id);
  static void SetUnlockStatus(Feature feature, int32_t status);

 private:
  friend class Singleton<DataManager>;
  friend DataManager& EditState();
  DataManager() = default;

  static void SellPieces(const List<Ptr<EquipmentData>>& equipment, std::function<void()> callback,
                         bool includeRewards);

  std::set<std::string> decidedIds;
};

// The player's state. Throws before the server has sent it.
const GamePlayerData& Player();

// Returns whether the player owns that many of an item. If not, and `isShowPropsGuide` is set, the
// player is shown where to get more.
bool GetPropsCountIsMeet(int32_t id, int64_t targetCount, bool isShowPropsGuide);
