#include "features/arena/peak/PeakEntries.h"

#include "foundation/config/Arenas.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/growth/Levels.h"
#include "records/modes/PeakArena.h"

RankEntry Peak::EntryOf(const PeakRobotConfig& robot, int32_t index) {
  RankEntry entry;
  entry.index = index;
  entry.name = Localize("PeakRobot/peak_robot_name");
  entry.roleType = robot.RoleType;
  entry.avatar = kAvatar;
  entry.avatarFrame = kAvatarFrame;
  entry.outward = robot.Outward;
  entry.stage = robot.LevelTaskId - kRankOfStageZero;
  return entry;
}

std::optional<RankEntry> Peak::EntryOf(const TopBattlePeakListData& place) {
  if (place.RobotId >= 1) {
    auto& robot = Lookup<PeakRobotConfig>(place.RobotId);
    if (!robot) return std::nullopt;
    RankEntry entry = EntryOf(*robot, place.Index - 1);
    entry.score = Utils::NumberToString(robot->Power);
    entry.server = TranslateCell(robot->AreaName);
    return entry;
  }
  RankEntry entry;
  entry.index = place.Index - 1;
  entry.name = place.PlayerName;
  entry.score = Utils::NumberToString(place.BattleValue);
  entry.server = place.ServerName;
  entry.roleId = place.RoleId;
  entry.serverId = place.ServerId;
  entry.roleType = place.RoleType;
  entry.avatar = kAvatar;
  entry.avatarFrame = kAvatarFrame;
  entry.outward = place.Outward;
  entry.arms = place.Arms;
  entry.title = place.Title;
  entry.stage = place.Stage;
  return entry;
}
