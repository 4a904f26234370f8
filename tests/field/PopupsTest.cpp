#include "driver/Sight.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "net/commands/Field.h"
#include "records/growth/Dragon.h"
#include "records/growth/Goddess.h"
#include "records/growth/Talent.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Records.h"
#include "tests/field/FieldTest.h"
#include "ui/AudioManager.h"
#include "ui/common/RewardUIView.h"

namespace {

using testing::Each;
using testing::ElementsAre;

struct PopupsTest : VeteranTest {
  UIManager& ui = UIManager::Instance();
};

TEST_F(PopupsTest, TheTerritoryShowsTheFieldedCompanionsAndSilencesTheField) {
  Client().Talent->InBattleTalents = {10001, 777, 10003, 10004};
  Client().DragonData = Record<DragonGenieData>(R"({"InBattleDragonId": 7, "Dragons": [
      {"Id": "7", "ConfigId": 10001, "CooperateId": 8}, {"Id": "8", "ConfigId": 10002}]})");
  Play("tap TerritoryBtn\nuntil MinecavesBtn\nwait 0.5");
  auto isShown = [](const char* name) { return FindNodes(name).at(0)->Active(); };
  EXPECT_TRUE(isShown("TalentSkeletonGraphic0"));
  EXPECT_FALSE(isShown("TalentSkeletonGraphic1"));
  EXPECT_TRUE(isShown("TalentSkeletonGraphic2"));
  EXPECT_TRUE(isShown("DragonSkeletonGraphic1"));
  EXPECT_TRUE(AudioManager::Instance().isNeedPause());

  Client().DragonData->Dragons[0]->CooperateId = 0;
  Events.Raise(GameEventDef::EVENT_DRAGON_BATTLE_CHANE);
  Pass(0.2);
  EXPECT_TRUE(isShown("DragonSkeletonGraphic0"));
  EXPECT_FALSE(isShown("DragonSkeletonGraphic1"));

  std::vector<std::string> analytics;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    analytics.push_back(name + " " + values.Get("mode") + values.Get("location"));
  });
  Play("tap MinecavesBtn\nuntil btnAuto\ntap btnClose\ntap CloseBtn\nuntil Egg");
  EXPECT_THAT(analytics, ElementsAre("click_enter_home_mode mine", "click_back_home home"));
  EXPECT_FALSE(AudioManager::Instance().isNeedPause());
}

TEST_F(PopupsTest, TheTerritoryShowsTheFirstUnlockedGoddessThatHasARow) {
  ReplaceTable<GoddessConfig>(
      R"([{"Id": 1, "SkeletonName": "hero"}, {"Id": 3, "SkeletonName": "goddess_dawn"}])");
  Client().FairyData = Record<FairyData>(R"({"Fairies": {"1": {"ConfigId": 1},
      "2": {"ConfigId": 2, "IsUnlock": true}, "3": {"ConfigId": 3, "IsUnlock": true}}})");
  Play("tap TerritoryBtn\nuntil MinecavesBtn\nwait 0.5");
  Node* goddess = FindNodes("FairySkeletonGraphic").at(0);
  EXPECT_TRUE(goddess->Active());
  EXPECT_EQ(Print(goddess->Get<SkeletonGraphic>()->State().Data()), "goddess_dawn");
  EXPECT_EQ(goddess->Get<SkeletonGraphic>()->State().Playing(0), "wait");

  // The second update arrives while the first one's figure is still loading.
  Events.Raise(GameEventDef::EVENT_FAIRY_UPDATE);
  Client().FairyData->Fairies.clear();
  Events.Raise(GameEventDef::EVENT_FAIRY_UPDATE);
  Pass(0.2);
  EXPECT_FALSE(goddess->Active());
}

TEST_F(PopupsTest, RewardsForUnlockedFeaturesCallFromTheLogin) {
  EXPECT_TRUE(PassUntil([&] { return DotsAt("ActivityPreview") == 1; }, 2));
}

TEST_F(PopupsTest, ThePreviewTellsWhenTheLastRewardIsTaken) {
  std::vector<bool> reports;
  Events.Register(GameEventDef::EVENT_DOING_FUNCTION_PRE_CHANGE, Scene::Root(),
                  [&](bool areAllTaken) { reports.push_back(areAllTaken); });
  int64_t gems = Client().GetPropsCount(Props::Gems);
  Play("open FunctionPreviewUIContext\nuntil RewardBtn\nwait 0.5");
  for (int id : {10025, 10038, 10061}) {
    EXPECT_THAT(reports, Each(false));
    Play(fmt::format("tap RewardBtn\nexpect sent GetUnlockReward {}\nwait 2", id));
    ui.Close<RewardUIContext>();
    Pass(0.5);
  }
  EXPECT_EQ(DotsAt("ActivityPreview"), 1);
  // The last reply comes after the preview has closed.
  Play(R"(server delay GetUnlockReward 1 1
          tap RewardBtn
          wait 0.3
          tap CloseBtn
          gone FunctionPreviewUIView
          until RewardUIView
          expect sent GetUnlockReward 10034)");
  EXPECT_TRUE(reports.back());
  EXPECT_EQ(DotsAt("ActivityPreview"), 0);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 200);
}

TEST_F(PopupsTest, TheServerRefusesUnlockRewardsThatAreNotDue) {
  constexpr auto kTaken = Feature::AutoForging, kLocked = Feature::PeakArena,
                 kWithoutReward = Feature::FirstSteps, kUnknown = Feature(7);
  Server().UnLockIds.erase(KeyOf(kLocked));
  int64_t gems = Server().GetPropsCount(Props::Gems);
  for (Feature each : {kTaken, kLocked, kWithoutReward, kUnknown}) {
    bool isRefused = false;
    Commands::GetUnlockReward(
        int32_t(each), [](const List<Ptr<AssertUpdate>>&) {},
        [&](int32_t, const std::string&) { isRefused = true; });
    Pass(1);
    EXPECT_TRUE(isRefused) << KeyOf(each);
  }
  EXPECT_EQ(Server().GetPropsCount(Props::Gems), gems);
}

}  // namespace
