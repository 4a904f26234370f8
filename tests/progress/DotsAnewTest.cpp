#include <set>

#include "engine/base/EventBus.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "progress/guide/GuideManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Reminders.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

// Whatever has happened, the red dots are those that a new login would light.

namespace {

struct DotsAnewTest : VeteranTest {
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
    Events.Raise(GameEventDef::EVENT_GENIE_ISLAND_DATA_REFRESH);
    Events.Raise(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH);
  }
};

TEST_F(DotsAnewTest, AreLitAsAfterALogin) {
  for (auto* steps : {"skip 1d", "finish rank", "gain 3 levels", "week 1", "play 3m", "week 2",
                      "play 3m", "skip 1d", "week 3", "play 3m", "week 4", "play 3m", "skip 3d"}) {
    Play(steps);
    UIManager::Instance().RemoveAll();
    GuideHooks::SwitchAutoForging(false);  // or the hero would finish tasks meanwhile
    auto before = LitDots();
    CountAnew();
    EXPECT_THAT(before, testing::ContainerEq(LitDots())) << steps;
  }
}

}  // namespace
