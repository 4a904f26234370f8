#include "features/arena/peak/TopBattleLogUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/PeakLadder.h"
#include "features/arena/peak/PeakEntries.h"
#include "foundation/config/Arenas.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(PeakLogSide)
COMPONENT_SOURCE(TopBattleLogListItem)
SCREEN_SOURCE(TopBattleLogUI)

void PeakLogSide::ShowPlayer(const std::string& name, int32_t level) {
  NameText->SetText(Texts::Literal(name));
  LevelText->SetText(Utils::LevelText(level));
}

void PeakLogSide::ShowResult(int32_t rank, bool attacked, bool won) {
  RankText->SetText(Localize("Common/labelled", Localize("Common/rankings"), rank));
  Challenger->SetActive(attacked);
  ResultIcon->SetSprite(won ? "topbattlefield_icon_winmark" : "topbattlefield_icon_losemark");
}

void TopBattleLogListItem::Show(const Ptr<TopBattlePeakLogData>& fight) {
  left->ShowPlayer(Player().Name, Player().GameData->Level);
  left->ShowResult(fight->MyRanking, fight->Challenge, fight->Win);
  left->AvatarUI->SetRoleId(Player().RoleId);
  ShowOpponent(*fight);
  right->ShowResult(fight->EnemyRanking, !fight->Challenge, !fight->Win);
}

void TopBattleLogListItem::ShowOpponent(const TopBattlePeakLogData& fight) {
  bool isRobot = fight.RobotId >= 1;
  auto robot = isRobot ? Lookup<PeakRobotConfig>(fight.RobotId) : nullptr;
  if (robot) {
    right->ShowPlayer(Localize("PeakRobot/peak_robot_name"), robot->Level);
  } else {
    right->ShowPlayer(fight.EnemyName, fight.EnemyLevel);
  }
  RoleDetailManager& card = *right->AvatarUI;
  card.SetAvatarData(robot ? robot->RoleType : fight.EnemyRoleType, Peak::kAvatar,
                     Peak::kAvatarFrame, 0, 0);
  card.SetRoleId(isRobot ? "" : fight.EnemyRoleId);
  card.SetServerId(isRobot ? "" : fight.EnemyServerId);
}

void TopBattleLogUIView::OnStart() {
  Shows(EVENT_PEAK_LADDER_UPDATE, [this] {
    std::vector<Ptr<TopBattlePeakLogData>> log;
    if (auto& ladder = PeakLadder::Current()) log.assign(ladder->Log.begin(), ladder->Log.end());
    std::ranges::stable_sort(log, std::greater(), [](auto& fight) { return fight->CreatTime; });
    fights.ShowInOrder(log);
  });
}
