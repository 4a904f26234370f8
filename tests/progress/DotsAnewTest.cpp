#include <set>

#include "driver/Differences.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "progress/guide/GuideManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Ranks.h"
#include "sandbox/world/Reminders.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

// Whatever has happened, the red dots are those that a new login would light.

namespace {

struct DotsAnewTest : GameTest {
  std::set<std::string_view> LitDots() {
    Pass(6);
    Sandbox::SendGuildReminders(PlayerOnServer());  // as the server does each minute
    Pass(0.5);
    std::set<std::string_view> lit;
    for (auto member : Utf8::Split(EnumeratorsOf(RedPointConst()), ',')) {
      auto name = member.substr(0, member.find(" ="));
      name.remove_prefix(name.find_first_not_of(' '));
      if (RedPointSystem::Instance().GetNode(name)->PointNum() > 0) lit.insert(name);
    }
    return lit;
  }
  // Puts all dots out, and has both sides do what they do at a login.
  void CountAnew() {
    RedPointSystem::Instance().ClearRedPoint();
    Play("server reinit\nwait 0.2");
    Sandbox::Arrival::RunAll(PlayerOnServer());
    Sandbox::ScheduledActivity::PushSchedule(PlayerOnServer());
  }
  void CompareWithALogin(const std::string& moment) {
    UIManager::Instance().RemoveAll();
    GuideHooks::SwitchAutoForging(false);  // or the hero would finish tasks meanwhile
    auto before = LitDots();
    CountAnew();
    EXPECT_THAT(before, testing::ContainerEq(LitDots())) << moment;
  }
  // As fights do: the level rises, with a new rank where that is needed.
  void RiseALevel() {
    auto& player = PlayerOnServer();
    GameData& game = *player.data.GameData;
    if (game.Level >= Sandbox::LevelCapOf(player)) {
      Sandbox::BeginRank(player, game.Stage + 1);
      player.Push("UpgradeTask", player.data.UpgradeTask);
    }
    auto row = ConfigManager::Instance().GetConfigByIndex<GameLevelConfig>(game.Level - 1);
    Sandbox::AddExp(player, row->TotalExp - game.TotalExp);
  }
};

TEST_F(DotsAnewTest, OfAVeteranAreLitAsAfterALogin) {
  Play("start veteran");
  for (auto* steps : {"skip 1d", "finish rank", "gain 3 levels", "week 1", "play 3m", "week 2",
                      "play 3m", "skip 1d", "week 3", "play 3m", "week 4", "play 3m", "skip 3d"}) {
    Play(steps);
    CompareWithALogin(steps);
  }
}

// Features and events open on the way, some with items that can be used at once.
TEST_F(DotsAnewTest, OfANewcomerFollowEachLevel) {
  Play("start new");
  while (Server().GameData->Level < 85) {
    RiseALevel();
    Pass(1);
    CompareWithALogin("level " + std::to_string(Server().GameData->Level));
  }
}

TEST_F(DotsAnewTest, OfAVeteranFollowEachItem) {
  Play("start veteran");
  auto& player = PlayerOnServer();
  for (auto* week : {"week 1", "week 2", "week 3", "week 4"}) {
    Play(week);
    Pass(6);
    for (auto& row : ConfigManager::Instance().GetList<PropsConfig>()) {
      for (int64_t count : {0, 1000}) {
        player.Add(row->Id, count - player.Count(row->Id));
        Pass(0.1);
        EXPECT_THAT(FindWrongDots(), testing::IsEmpty()) << week << ", item " << row->Id;
      }
    }
  }
}

// Energy, prizes and events come by the hour, and some end before the next login.
struct DotsAnewLongTest : DotsAnewTest {
  void FollowAWeek(const char* start) {
    Play(start);
    Play("frames 6\nwait 5");
    for (int hours = 3; hours <= 7 * 24; hours += 3) {
      Play("skip 3h\nwait 605");
      CompareWithALogin(std::string(start) + ", hour " + std::to_string(hours));
    }
    Play("frames 60");
  }
};

TEST_F(DotsAnewLongTest, OfLevel14FollowTheHours) { FollowAWeek("start new\ngain 13 levels"); }
TEST_F(DotsAnewLongTest, OfLevel60FollowTheHours) { FollowAWeek("start new\ngain 59 levels"); }
TEST_F(DotsAnewLongTest, OfAVeteranFollowTheHours) { FollowAWeek("start veteran"); }

}  // namespace
