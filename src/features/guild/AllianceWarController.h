#pragma once

#include <functional>
#include <string>

#include "engine/base/EventBus.h"
#include "engine/scene/Routine.h"
#include "foundation/Singleton.h"
#include "net/TcpNetworkClient.h"
#include "records/guild/AllianceWar.h"

// What the screens of the alliance war share. It is forgotten with the role. Requests that change
// nothing of it are the rows of net/commands/AllianceWar.h.
class AllianceWarController : public Singleton<AllianceWarController> {
 public:
  using OnPhase = std::function<void(const UnionAWPhaseData&)>;
  using OnLanes = std::function<void(const Ptr<LanesData>&)>;

  // The lanes of either guild have come anew.
  static constexpr Event<> E_LANE_DATA_UPDATE{"event_lane_data_update"};

  Ptr<UnionAWPhaseData> unionAWPhaseData;         // as received at the start
  AllianceWarPhaseType CurrentPhase = {};         // by the server's last answer
  Ptr<LanesData> lanesData, enemyLanesData;       // none until they are fetched
  std::string opponentUnionId, opponentServerId;  // empty without an opponent
  std::string mapId;                              // of the treasure map, once it is joined

  // Brings the war up to date as the guild's hub opens.
  void Start(OnPhase callback);
  // Asks for the phase and, once the guilds are matched, for the opponent and both guilds' lanes.
  // The callback runs when the opponent is known. The treasure map has to be joined anew.
  void Refresh(OnPhase callback);
  // For a screen whose phase has run out. The next phase's screen opens a second later, or once the
  // player has closed what lies over the guild's hub. It doesn't open once the hub has closed.
  void ChangePhase();

  // A reply without a record isn't passed on.
  void GetCurrentPhase(OnPhase callback);
  // The callback also runs after a refusal, which leaves the opponent as it was.
  void FetchOpponentUnionInfo(std::function<void()> callback);
  void FetchLanesData(const std::string& unionId);
  void FetchLanesOfBoth();
  void SwapLanes(int32_t currentIndex, int32_t targetIndex, OnLanes callback,
                 TcpNetworkClient::OnError onError);
  // The position counts from 1.
  void SetLanePosition(const std::string& roleId, int32_t laneIndex, int32_t lanePos,
                       OnLanes callback, TcpNetworkClient::OnError onError = {});

  Ptr<LanesData> GetLanesData(bool isEnemyLane) const {
    return isEnemyLane ? enemyLanesData : lanesData;
  }
  static bool IsUnionAdmin();

 private:
  friend class Singleton<AllianceWarController>;
  AllianceWarController() = default;
  void OnSingletonInit() override;
  void ForgetMatch();
  OnLanes StoreOwnLanes(OnLanes then);
  Routine RouteAfterPause();

  RoutineHandle phaseChange;
};
