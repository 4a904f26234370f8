#include <fmt/format.h>

#include "data/ActivityManager.h"
#include "driver/LayoutFaults.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/sidebar/DoingItemBase.h"
#include "features/sidebar/SidebarRows.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

TEST(SidebarTable, EveryRowCanBeShownAndLeadsSomewhere) {
  size_t count = 0;
  for (int32_t type : {1, 2}) {
    int32_t place = 0;
    for (auto& row : Sidebar::GetListByType(type)) {
      SCOPED_TRACE(row->Id);
      ++count;
      EXPECT_EQ(row->ListOrder, ++place);
      EXPECT_TRUE(UIManager::Exists(row->ViewName)) << row->ViewName;
      if (!row->ActivityId.empty() || row->UnlockOpenDay > 0) {
        EXPECT_TRUE(row->UnlockLevel > 0 || row->UnlockTaskId > 0);
      }
      if (row->BadgeID > 0) {
        auto point = RedPointSystem::NameOf(RedPointConst(row->BadgeID));
        EXPECT_TRUE(RedPointSystem::Instance().GetNode(point)) << point;
      }
      if (!row->PrefabName.empty()) {
        auto unused = Node::MakeTemplate("Unused");
        Node* entry = Views::Make(row->PrefabName, unused.get());
        EXPECT_TRUE(entry && entry->Get<DoingItemBase>()) << row->PrefabName;
      }
    }
  }
  EXPECT_EQ(count, ConfigManager::Instance().GetList<DoingListConfig>().size());
}

struct LastDayTest : VeteranTest {};

TEST_F(LastDayTest, TheTimesOfTheEntriesStandClearOfTheirNames) {
  Play(
      "skip 6d\nwait 3\nexpect DoingItem1014/time \"13:59:5\"\ntap EventsBtn\nuntil "
      "DoingItem1001\nwait 0.5");
  EXPECT_THAT(FindLayoutFaults(*Scene::Find("MainScene")), testing::IsEmpty());
  EXPECT_THAT(FindLayoutFaults(*FindVisible("DoingSidebarUIView")), testing::IsEmpty());
}

struct SidebarPanelTest : NewPlayerTest {
  void OpenWithRows(int count) {
    std::vector<std::string> rows;
    for (int i = 1; i <= count; ++i) {
      rows.push_back(fmt::format(R"({{"Id": {}, "Type": 1, "ListOrder": {}, "Icon": "entry_trial",
                                      "IsHiding": {}}})",
                                 9000 + i, i * 2, int(i > 3)));
    }
    ConfigDataList<DoingListConfig>::Instance().ParseJsonConfigData(
        fmt::format("[{}]", fmt::join(rows, ",")));
    Play("tap AvatorUI");
    Pass(0.6);
    TakeErrors();  // the rows have no names
  }
  static Rect RectOf(const std::string& name) {
    return ScreenRect(*FindNodes("PanelList/" + name).at(0));
  }
};

TEST_F(SidebarPanelTest, TheFrameFitsItsEntriesUpToItsFullHeight) {
  OpenWithRows(16);
  EXPECT_NEAR(RectOf("frame").height, 1440, 1);
  EXPECT_FALSE(FindVisible("window/entries/HidingBtn"));
  Play(R"(drag DoingItem9010 0 900
          wait 1.5
          tap window/entries/HidingBtn
          wait 1.5)");
  EXPECT_NEAR(RectOf("frame").height, 640, 10);
  EXPECT_EQ(FindNodes("window/entries/HidingBtn").at(0)->LocalScale().x, -1);
  for (auto* name : {"DoingItem9001", "window/entries/HidingBtn"})
    EXPECT_EQ(WhyUntouchable(name), "");
}

TEST_F(SidebarPanelTest, ANewcomersFewEntriesHaveNoFlaws) {
  Play("tap EventsBtn\nwait 1");
  EXPECT_THAT(FindLayoutFaults(*FindVisible("DoingSidebarUIView")), testing::IsEmpty());
}

TEST_F(SidebarPanelTest, FollowsTheNameAndClosesAfterSlidingUp) {
  Play("tap EventsBtn\nwait 0.5");
  Client().Name = "Wren";
  Events.Raise(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE);
  Play(R"(expect header/nameText "Wren"
          tap DoingSidebarUIView/background
          until DoingSidebarUIView 0
          gone DoingSidebarUIView 0.4)");
}

TEST_F(SidebarPanelTest, AnEntryThatComesWhileThePanelIsOpenFollowsTheOthers) {
  auto shown = [] {
    std::vector<std::string> names;
    for (Node* entry : FindNodes("window/entries").at(0)->Children())
      if (entry->ActiveSelf() && entry->Name() != "HidingBtn") names.push_back(entry->Name());
    return names;
  };
  Client().GameData->Level = 7;
  Play("tap EventsBtn\nwait 1");
  auto before = shown();
  Client().GameData->Level = 8;
  Events.Raise(GameEventDef::EVENT_GAME_LEVEL);
  Pass(0.5);
  auto after = shown();
  ASSERT_GT(after.size(), before.size());
  after.resize(before.size());
  EXPECT_EQ(after, before);
}

TEST_F(SidebarPanelTest, TheButtonShowsOnlyTheDotsOfRowsThatThePlayerHasReached) {
  Pass(1.5);
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::CallSpecialBoss_Btn, 1);
  EXPECT_FALSE(FindVisible("DoingDot1001/redpointDisplay"));
  Client().GameData->Level = 8;
  Pass(1.1);
  EXPECT_TRUE(FindVisible("DoingDot1001/redpointDisplay"));
  Client().ServerOpenDay = Lookup<ActivityConfig>(12001)->OverNum + 1;
  Pass(1.1);
  EXPECT_FALSE(FindVisible("DoingDot1001/redpointDisplay"));
}

TEST_F(SidebarPanelTest, AnEntryComesAtTheLevelThatItsEventNeeds) {
  Play("week 1");
  int compared = 0;
  for (auto& row : ConfigManager::Instance().GetList<DoingListConfig>()) {
    for (int32_t id : row->ActivityId) {
      auto activity = ActivityManager::Instance().ActivityList().Get(Activity(id));
      if (!activity) continue;
      EXPECT_EQ(row->UnlockLevel, activity->LimitLevel) << row->Id;
      ++compared;
    }
  }
  EXPECT_GE(compared, 4);
}

}  // namespace
