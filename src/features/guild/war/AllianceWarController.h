#pragma once

#include <functional>
#include <string>

#include "foundation/Singleton.h"
#include "records/guild/AllianceWar.h"

// What the screens of the alliance war share. It is forgotten with the role.
class AllianceWarController : public Singleton<AllianceWarController> {
 public:
  Ptr<UnionAWPhaseData> unionAWPhaseData;         // as received at the start
  AllianceWarPhaseType CurrentPhase = {};         // the one that was last routed
  std::string opponentUnionId, opponentServerId;  // empty without an opponent

  // Asks for the phase and, once the guilds are matched, for the opponent. The guild's hub calls
  // it as it opens.
  void Start();
  // A reply without a record isn't passed on.
  void GetCurrentPhase(std::function<void(const UnionAWPhaseData&)> callback);
  void FetchOpponentUnionInfo();

 private:
  friend class Singleton<AllianceWarController>;
  AllianceWarController() = default;
  void OnSingletonInit() override;
};
