#pragma once

#include "net/Command.h"

struct AppearanceUnlockData;
struct AssertUpdate;
struct MonsterCardCollectionDetail;
struct MonsterCardDetail;
struct RoleDetailInfoData;

namespace Commands {

// Appearance.
QUERY(List<Ptr<AppearanceUnlockData>>, GetAppearanceData, ())
COMMAND(void, ActivateAppearance, (int32_t appearanceId))
COMMAND(void, UpgradeAppearance, (int32_t appearanceId))
COMMAND(void, UseAppearance, (int32_t appearanceId))
COMMAND(List<Ptr<AssertUpdate>>, Getgif, (std::string code))

// Other players.
QUERY(Ptr<RoleDetailInfoData>, GetPlayerInfo, (std::string roleId))
COMMAND(void, ReportPlayer, (std::string roleId))
QUERY(Ptr<RoleDetailInfoData>, GetCrossPlayerInFo, (std::string roleId, std::string serverId))
// The same request through the send queue, for screens that ask about many players at once. It may
// wait there for seconds, during which the overlay would block the screen.
QUERY(Ptr<RoleDetailInfoData>, QueueCrossPlayerInFo, (std::string roleId, std::string serverId),
      .cmd = "GetCrossPlayerInFo", .overlay = false, .queued = true)

// Monster manual.
COMMAND(Ptr<MonsterCardDetail>, UpgradeMonsterCard, (int32_t configId))
COMMAND(Ptr<MonsterCardCollectionDetail>, UpgradeMonsterCardCollection, (int32_t configId))

}  // namespace Commands
