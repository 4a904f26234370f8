/*
 * Holds the state of the alliance war and brings it up to date by a chain of requests. Refresh
 * asks for the phase; past Matching it asks for the own lanes and the opponent, whose reply in
 * turn asks for the enemy's lanes. The callbacks of Refresh don't wait for lanes, which are
 * announced by E_LANE_DATA_UPDATE, so a screen opened from such a callback may find none yet.
 */
#include "features/guild/AllianceWarController.h"

#include "data/DataManager.h"
#include "features/guild/AllianceWarEntry.h"
#include "features/guild/UnionMainUIView.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

void AllianceWarController::OnSingletonInit() {
  DataManager::Instance().Dropped.Add([this] {
    // Stopped along with the rest, or a pending change of phase could still refresh the war for
    // the next role.
    phaseChange.Stop();
    unionAWPhaseData = nullptr;
    CurrentPhase = {};
    mapId.clear();
    ForgetMatch();
  });
}

void AllianceWarController::ForgetMatch() {
  lanesData = enemyLanesData = nullptr;
  opponentUnionId.clear();
  opponentServerId.clear();
}

void AllianceWarController::Start(OnPhase callback) {
  Refresh([this, callback](const UnionAWPhaseData& phase) {
    // Stored before the callback, which may read it. The copy is needed because the phase is only
    // passed by reference.
    unionAWPhaseData = New<UnionAWPhaseData>(phase);
    callback(phase);
  });
}

void AllianceWarController::Refresh(OnPhase callback) {
  mapId.clear();
  GetCurrentPhase([this, callback](const UnionAWPhaseData& phase) {
    // Relies on the order of the phases. The old match is forgotten before the callback, so that
    // FollowAllianceWar finds no opponent.
    if (!phase.isRegistered || phase.currentPhase <= AllianceWarPhaseType::Matching) {
      ForgetMatch();
      return callback(phase);
    }
    FetchLanesData(Player().UnionId);
    // The phase is captured by value, since the reference doesn't last until the opponent's reply.
    FetchOpponentUnionInfo([callback, phase] { callback(phase); });
  });
}

void AllianceWarController::ChangePhase() {
  // Stopping the earlier routine leaves one change under way, even if this is called twice in a
  // row. The new one runs on the UIBinder and not on the screen that called, which may close
  // meanwhile.
  phaseChange.Stop();
  phaseChange = Routines::Start(UIManager::Instance().UIBinder.Get(), RouteAfterPause());
}

Routine AllianceWarController::RouteAfterPause() {
  co_await Seconds(1);
  Ref<UIContext> hub = UIManager::Instance().Get<UnionMainUIContext>();
  while (hub && UIManager::Instance().TopScreen() != hub.Get()) co_await NextFrame();
  // The guild is tested again because the player may have left it during the wait.
  if (hub && Player().SelfUnionData) Refresh(Guild::FollowAllianceWar);
}

void AllianceWarController::GetCurrentPhase(OnPhase callback) {
  Commands::ServerWarGetCurrentPhase([this, callback](const Ptr<UnionAWPhaseData>& phase) {
    if (!phase) return;
    CurrentPhase = phase->currentPhase;
    callback(*phase);
  });
}

void AllianceWarController::FetchOpponentUnionInfo(std::function<void()> callback) {
  auto onReply = [this, callback](const Ptr<UnionAWOpponentInfor>& reply) {
    // An empty reply counts as no opponent: both ids are cleared and no enemy lanes are asked for.
    UnionAWOpponentInfor opponent = reply ? *reply : UnionAWOpponentInfor();
    // With the same opponent the old lanes stay on show until the new ones arrive.
    if (opponent.UnionId != opponentUnionId) enemyLanesData = nullptr;
    opponentUnionId = opponent.UnionId;
    opponentServerId = opponent.serverId;
    if (!opponentUnionId.empty()) FetchLanesData(opponentUnionId);
    callback();
  };
  // Code 0 reaches every pending request, whose own reply may still follow.
  auto onError = [callback](int32_t code, const std::string&) {
    if (code != 0) callback();
  };
  Commands::ServerWarGetOpponentId(onReply, onError);
}

void AllianceWarController::FetchLanesData(const std::string& unionId) {
  if (unionId == Player().UnionId) return Commands::ServerWarGetLane(unionId, StoreOwnLanes({}));
  Commands::ServerWarGetLane(unionId, [this, unionId](const Ptr<LanesData>& lanes) {
    // If the opponent changes from A to B while A's lanes are on their way, they are dropped here.
    // For this the new id has to be stored before the request.
    if (unionId != opponentUnionId) return;
    enemyLanesData = lanes;
    Events.Raise(E_LANE_DATA_UPDATE);
  });
}

void AllianceWarController::FetchLanesOfBoth() {
  FetchLanesData(Player().UnionId);
  if (!opponentUnionId.empty()) FetchLanesData(opponentUnionId);
}

void AllianceWarController::SwapLanes(int32_t currentIndex, int32_t targetIndex, OnLanes callback,
                                      TcpNetworkClient::OnError onError) {
  // Both indices must be valid places in kLaneNames.
  Commands::ServerWarSwapLane(kLaneNames[currentIndex], kLaneNames[targetIndex],
                              StoreOwnLanes(std::move(callback)), std::move(onError));
}

void AllianceWarController::SetLanePosition(const std::string& roleId, int32_t laneIndex,
                                            int32_t lanePos, OnLanes callback,
                                            TcpNetworkClient::OnError onError) {
  Commands::ServerWarSetLane(roleId, kLaneNames[laneIndex], lanePos,
                             StoreOwnLanes(std::move(callback)), std::move(onError));
}

// Wraps a callback so that the reply is stored and announced first. An empty reply changes nothing
// and raises no event, but the callback still runs, with the lanes already held.
AllianceWarController::OnLanes AllianceWarController::StoreOwnLanes(OnLanes then) {
  return [this, then](const Ptr<LanesData>& lanes) {
    if (lanes) {
      lanesData = lanes;
      Events.Raise(E_LANE_DATA_UPDATE);
    }
    if (then) then(lanesData);
  };
}

bool AllianceWarController::IsUnionAdmin() {
  auto& guild = Player().SelfUnionData;
  // Relies on the order of the jobs, with Deputy as the lowest that counts. Without a guild the
  // answer is false.
  return guild && guild->SelfJob >= GuildJob::Deputy;
}
