/*
 * Checks the ranking pop-up and the rows that list prizes by place. A ranking made up for these
 * tests gives fixed scores, so each expected place can be worked out beforehand. The pop-up is
 * filled by the sandbox server or by an event raised by hand, and its parts are then looked up by
 * name. The prize rows are built from their views alone, without opening a screen.
 */
#include "engine/base/EventBus.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/rankings/GeneralRankPopUIView.h"
#include "features/rankings/PvPRewardListItem.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "sandbox/Player.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using GeneralRank::GeneralRankData;

// The first four rivals are ranked by their number, and the player between the best two.
int64_t SampleScore(Sandbox::Player& player) {
  for (int i = 0; i < 4; ++i)
    if (player.id == Sandbox::RivalId(i)) return 50000 * (i + 1);
  // Further rivals get 0. The player's 176543 lies between the fourth rival's 200000 and the
  // third's 150000, which makes place 2.
  return Sandbox::IsRivalId(player.id) ? 0 : 176543;
}
// Nothing refers to this object again: constructing it is what makes the ranking available as
// 9001.
const Sandbox::RankingType sampleType(9001, SampleScore);

struct RankingsTest : NewPlayerTest {
  // The pop-up must be open and the place must exist, as both are used unchecked. Only the part
  // may be missing, which counts the same as inactive.
  static bool Shown(std::string_view place, std::string_view part) {
    Node* screen = UIManager::Instance().Get<GeneralRankPopUIContext>()->node;
    Node* found = screen->Find(place)->Find(part, true);
    return found && found->Active();
  }
};

TEST_F(RankingsTest, ThePopUpShowsPodiumListAndOwnPlace) {
  // The podium takes three places, so the list's first row carries number 4.
  Play(R"(open GeneralRankPopUIContext "9001"
          expect sent GetRandDataList 9001
          until Top1
          expect Top1 Tadpole
          expect Top1 "200000"
          expect Top3 Mossy
          expect item/rankIndex 4
          expect ListContent Wren
          expect SelfRankItem/rankIndex 2
          expect SelfRankItem "176543"
          wait 0.3
          tap Top1
          expect sent GetPlayerInfo 10000904)");
}

TEST_F(RankingsTest, NobodyIsCalledUnrankedBeforeTheServerAnswers) {
  // Holding the answer back for a second leaves time to see the own row without data.
  Play("server delay GetRandDataList 1 1\nopen GeneralRankPopUIContext 9001\nuntil SelfRankItem");
  EXPECT_FALSE(Shown("SelfRankItem", "noRankIndex"));
  Play("until Top1\nexpect SelfRankItem/rankIndex 2");
}

TEST_F(RankingsTest, AShorterRankingReplacesTheOneThatIsShown) {
  Play("open GeneralRankPopUIContext 9001\nuntil Top3");
  // All rows were filled before, so whatever the two new entries don't overwrite would still be
  // visible. The second entry has no name and a dragon id without a figure.
  auto shorter = New<GeneralRankData>();
  Json::Read(R"({"List": [{"PlayerName": "Ann", "DragonId": 10001}, {"DragonId": 7}]})", *shorter);
  Events.Raise(GameEventDef::EVENT_GENERAL_RANK_DATA, shorter);
  Play("expect Top1 Ann\nexpect SelfRankItem \"Not ranked\"");
  EXPECT_FALSE(Shown("SelfRankItem", "score"));
  EXPECT_TRUE(Shown("Top1", "skeletonGraphicDragon"));
  EXPECT_FALSE(Shown("Top2", "skeletonGraphicDragon"));
  EXPECT_FALSE(Shown("Top3", "name"));
  EXPECT_FALSE(Shown("ListContent", "name"));
  EXPECT_FALSE(Shown("SelfRankItem", "rankIndex"));
  Play("wait 0.3\ntap Top1\nwait 0.5");
  EXPECT_TRUE(Sent("GetPlayerInfo").empty()) << "the row has no role id";
}

struct RankPrizeTest : CleanTest {};

TEST_F(RankPrizeTest, APlaceShowsAMedalOrItsNumbers) {
  Views::Define("RealmPrize", "<View><RankPrizeRow numbersSinglePlaces='false'/></View>");
  // A single place from 1 to 3 earns a medal, others a number. Where single places aren't
  // numbered, {4} shows nothing, but the range {1, 3} is still written out.
  const std::tuple<const char*, List<int32_t>, std::string> cases[] = {
      {"RankPrizeRow", {2}, "top2Bg"},   {"RankPrizeRow", {15}, "15"},
      {"RankPrizeRow", {4, 10}, "4-10"}, {"RankPrizeRow", {}, ""},
      {"RealmPrize", {1, 3}, "1-3"},     {"RealmPrize", {4}, ""}};
  for (auto& [view, ranks, expected] : cases) {
    Node* row = Views::Make(view);
    row->Get<PvPRewardListItem>()->Show({ranks, {}});
    // Medals and text are joined, so a row showing both would give "top2Bg2" and fail.
    std::string shown;
    for (const char* medal : {"top1Bg", "top2Bg", "top3Bg"})
      if (row->Find(medal, true)) shown += medal;
    if (Node* text = row->Find("rankText", true)) shown += text->Get<Text>()->GetText();
    EXPECT_EQ(shown, expected);
  }
}

}  // namespace
