#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Session.h"
#include "records/Equipment.h"
#include "tests/features/campaign/CampaignTest.h"

namespace {

using testing::ElementsAre;

struct ChapterRewardsTest : CampaignTest {
  ChapterRewardsTest() { PlaceAt(10090); }

  void OpenList(const std::string& entries) {
    Play(R"(server drop GetAdventureLevelInfo
            open ChapterRewardUIContext {"LevelId": 10090, "RewardInfo": [)" +
         entries + "]}\nwait 0.5");
  }
  static std::vector<std::string> Rows() {
    std::vector<std::string> rows;
    for (Node* row : Scene::Find("ListContent")->Children()) {
      if (!row->Active()) continue;
      rows.push_back(TextOn(*row->Find("ContentText")));
      for (const char* state : {"GetBtn", "UndoneBtn", "GotTips"})
        if (row->Find(state)->Active()) rows.back() += std::string(" ") + state;
    }
    return rows;
  }
};

TEST_F(ChapterRewardsTest, ALateClaimMarksItsOwnEntry) {
  OpenList(R"({"ConfigId": 10009}, {"ConfigId": 10003, "GotReward": true}, {"ConfigId": 10008},)"
           R"({"ConfigId": 10007}, null, {"ConfigId": 5})");
  EXPECT_THAT(Rows(), ElementsAre("Adventure 4-10 GetBtn", "Adventure 4-20 GetBtn",
                                  "Adventure 5-10 UndoneBtn", "Adventure 2-10 GotTips"));

  Play("server delay ReceiveAdventureReward 0.8 1\ntap GetBtn 2\ntap GetBtn 1\nuntil RewardUIView");
  EXPECT_EQ(WaitingRewards(), 1);
  Pass(1);
  EXPECT_THAT(Rows(), ElementsAre("Adventure 4-10 GotTips", "Adventure 4-20 GotTips",
                                  "Adventure 5-10 UndoneBtn", "Adventure 2-10 GotTips"));
  EXPECT_EQ(WaitingRewards(), 0);
}

TEST_F(ChapterRewardsTest, AClaimWithAnUnreadableReplyCounts) {
  Pass(1);  // until the login's reminder has come
  OpenList(R"({"ConfigId": 10007}, {"ConfigId": 10008})");
  EXPECT_EQ(WaitingRewards(), 2);
  Play("server garble ReceiveAdventureReward 1\nserver clear\ntap GetBtn\nwait 3");
  EXPECT_THAT(Rows(), testing::Contains("Adventure 4-20 GetBtn"));
  EXPECT_THAT(Rows(), testing::Not(testing::Contains("Adventure 4-10 GetBtn")));
}

TEST_F(ChapterRewardsTest, ALoginRemindsOfAnUnclaimedReward) {
  Pass(1);
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Adventure_Reward_Available, 0);
  Play("server disconnect 1");
  Commands::HeartBeat();
  Play("until AdventureBtn/Node/redpointDisplay");
}

}  // namespace
