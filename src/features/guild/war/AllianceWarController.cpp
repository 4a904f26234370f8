#include "features/guild/war/AllianceWarController.h"

#include "data/DataManager.h"
#include "net/commands/AllianceWar.h"

void AllianceWarController::OnSingletonInit() {
  DataManager::Instance().Dropped.Add([this] {
    unionAWPhaseData = nullptr;
    CurrentPhase = {};
    opponentUnionId.clear();
    opponentServerId.clear();
  });
}

void AllianceWarController::Start() {
  GetCurrentPhase([this](const UnionAWPhaseData& phase) {
    unionAWPhaseData = New<UnionAWPhaseData>(phase);
    if (phase.isRegistered && phase.currentPhase > AllianceWarPhaseType::Matching)
      FetchOpponentUnionInfo();
  });
}

void AllianceWarController::GetCurrentPhase(std::function<void(const UnionAWPhaseData&)> callback) {
  Commands::ServerWarGetCurrentPhase([callback](const Ptr<UnionAWPhaseData>& phase) {
    if (phase) callback(*phase);
  });
}

void AllianceWarController::FetchOpponentUnionInfo() {
  Commands::ServerWarGetOpponentId([this](const Ptr<UnionAWOpponentInfor>& opponent) {
    if (!opponent) return;
    opponentUnionId = opponent->UnionId;
    opponentServerId = opponent->serverId;
  });
}
