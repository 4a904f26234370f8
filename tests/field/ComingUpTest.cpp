#include "data/Editing.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/Player.h"
#include "tests/Fixture.h"

namespace {

struct ComingUpTest : NewPlayerTest {
  static std::string ShownAt(int32_t heroLevel, int32_t rankId, int32_t campaignLevelId) {
    auto& player = *EditState().ServerData;
    player.GameData->Level = heroLevel;
    player.UpgradeTask->LevelTaskId = rankId;
    player.GameData->AdventureLevelId = campaignLevelId;
    player.UnLockIds.erase("10003");
    if (campaignLevelId > 0) player.UnLockIds["10003"] = 2;  // the campaign is open
    Events.Raise(GameEventDef::EVENT_ADVANCED_LEVEL_CHANGE);
    return Scene::Find("ComingUp")->Get<Text>()->GetText();
  }
};

TEST_F(ComingUpTest, ANearFeatureLeadsAndElseRankAndChapterTakeTurnsByTheDay) {
  const struct {
    int32_t heroLevel, rankId, campaignLevelId;
    const char *today, *tomorrow;
  } cases[] = {
      {3, 20001, 0, "Next: Traveller II at level 5", "Next: Traveller II at level 5"},
      {5, 20001, 0, "Next: Adventure at level 10", "Next: Adventure at level 10"},
      {75, 20014, 10161, "Next: Stargazer III at level 80", "Next: Adventure 10-1"},
      {76, 20014, 10161, "Next: Peak Arena at level 78", "Next: Peak Arena at level 78"},
      {90, 20015, 10161, "Next: Adventure 10-1", "Next: Adventure 10-1"},  // promotion is due
      {84, 20015, 0, "Next: Stargazer IV at level 90", "Next: Stargazer IV at level 90"},
      {220, 20028, 0, "", ""},
  };
  for (auto& each : cases)
    EXPECT_EQ(ShownAt(each.heroLevel, each.rankId, each.campaignLevelId), each.today);
  Play("skip 1d");
  for (auto& each : cases)
    EXPECT_EQ(ShownAt(each.heroLevel, each.rankId, each.campaignLevelId), each.tomorrow);
}

}  // namespace
