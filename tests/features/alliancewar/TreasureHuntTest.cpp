/*
 * Tests the treasure hunt of the guild war from both ends: how the map view shows, claims and
 * counts chests, and by which rules the sandbox server pays them out. Play runs scripts of taps,
 * clock skips and server faults, and the tests then read the scene, the saved preferences and the
 * list of sent commands. The marker tests hand their own polls to the open view, while the others
 * let the hunt run by the clock, so SkipIntoHunt has to come before the map is entered or asked
 * for.
 */
#include <fmt/format.h>

#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "features/alliancewar/treasure/UnionAWTreasureCollectView.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/config/Props.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/world/AllianceWar.h"
#include "tests/Asking.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The scale is 0.5 plus 0.1 per tenth of the highest power: 340 of 1000 counts as three tenths and
// gives 0.8. A highest power of 0 leaves the base of 0.5.
TEST(TreasureAvatarTest, GrowsInTenthsOfTheHighestPower) {
  EXPECT_FLOAT_EQ(TreasureMapAvatar::ScaleOf(1000, 1000), 1.5f);
  EXPECT_FLOAT_EQ(TreasureMapAvatar::ScaleOf(500, 1000), 1);
  EXPECT_FLOAT_EQ(TreasureMapAvatar::ScaleOf(340, 1000), 0.8f);
  EXPECT_FLOAT_EQ(TreasureMapAvatar::ScaleOf(0, 0), 0.5f);
}

struct TreasureHuntTest : Asking<VeteranTest> {
  // The skip command takes a distance, so the clock is subtracted from the target time. With 30
  // seconds left until the start, -25 skips 5 seconds and lands before the hunt.
  void SkipIntoHunt(int64_t seconds, int64_t matchesAhead = 0) {
    int64_t match = Sandbox::CurrentWarMatch() + matchesAhead;
    int64_t start = Sandbox::WarPhaseTimes(match, Sandbox::WarPhase::TreasureCollect).start;
    Play(fmt::format("skip {}s", start + seconds - Time::UnixSeconds()));
  }
  void EnterMap() {
    Play("tap UnionBtn\nuntil UnionMainUIView\nwait 0.5\ntap AllianceWarBtn\nuntil Hunter");
  }
  static AllianceWarController& War() { return AllianceWarController::Instance(); }
  static Node* Find(const std::string& path) {
    return Scene::Find("UnionAWTreasureCollectView")->Find(path);
  }

  Ptr<MapInfor> AskForMap() {
    Ptr<MapInfor> map;
    // The callback writes to a local variable, so the wait has to stay between request and return.
    Commands::TreasureCollectGetMapInfo("", [&](const Ptr<MapInfor>& reply) { map = reply; });
    EXPECT_TRUE(PassUntil([&] { return bool(map); }));
    return map;
  }
  // Returns the server's refusal, or nothing.
  std::string Claim(const std::string& treasureId) {
    return Ask(Commands::TreasureCollectGetReward, treasureId);
  }
};

// The polls are refused, so that the screen shows only what a test hands it.
struct TreasureMarkerTest : TreasureHuntTest {
  TreasureMarkerTest() {
    SkipIntoHunt(-25);
    EnterMap();
    // Comes after EnterMap, which still needs the server's map. Without a count, the refusal holds
    // for the rest of the test.
    Play("server refuse TreasureCollectGetMapInfo\nwait 0.1");
    chest->Id = "t1";
    chest->Type = "item";
    chest->TreasureMapId = "m7";
    chest->EndCountdown = 10;
  }
  void Poll(const List<Ptr<TreasureInfor>>& treasures) {
    Scene::Find("UnionAWTreasureCollectView")
        ->Get<UnionAWTreasureCollectView>()
        ->UpdateTreasure(treasures);
  }
  void PollScore(int32_t ours, int32_t theirs) {
    chest->CollectData = {{Client().UnionId, ours}, {War().opponentUnionId, theirs}};
    Poll({chest});
  }
  void PollWin() {
    chest->EndCountdown = 0;
    chest->WinnerUnionId = Client().UnionId;
    chest->PlayerPositions = {New<TreasureCollectPlayerInfor>()};
    chest->PlayerPositions[0]->RoleId = Client().RoleId;
    PollScore(9, 3);
  }
  static float Fill(const std::string& bar) {
    return Find("Chest")->Find(bar)->Get<Image>()->FillAmount();
  }

  Ptr<TreasureInfor> chest = New<TreasureInfor>();
};

TEST_F(TreasureMarkerTest, TheBarsFollowTheScoreAndTheListRemovesTheMarker) {
  PollScore(3, 3);
  EXPECT_FLOAT_EQ(Fill("fillBlue"), 0.5f);
  PollScore(4, 3);
  EXPECT_FLOAT_EQ(Fill("fillBlue"), 0.515f);
  EXPECT_FLOAT_EQ(Fill("fillRed"), 0.485f);
  PollScore(4, 8);
  EXPECT_FLOAT_EQ(Fill("fillRed"), 0.5f);
  chest->WinnerUnionId = War().opponentUnionId;
  chest->EndCountdown = 0;
  PollScore(4, 9);
  EXPECT_FLOAT_EQ(Fill("fillRed"), 1);
  EXPECT_FLOAT_EQ(Fill("fillBlue"), 0);
  // A null list is no news and keeps the marker; an empty list says that no chest is left.
  Poll(nullptr);
  EXPECT_TRUE(Find("Chest"));
  Poll(kEmpty);
  EXPECT_FALSE(Find("Chest"));
}

TEST_F(TreasureMarkerTest, AWonChestIsClaimedOnceAndARefusalDoesNotCount) {
  // A win in the very poll that first lists a chest isn't claimed. The claim follows a win in a
  // later poll, which is why other tests call PollWin twice.
  PollWin();
  Pass(1.2);
  EXPECT_THAT(Sent("TreasureCollectGetReward"), IsEmpty());
  for (int poll = 0; poll < 6; ++poll) {
    PollWin();
    Pass(0.5);
  }
  // Six more polls of the same win lead to one claim. The marker goes although the chest stays
  // listed, and the refusal leaves the counter unset.
  EXPECT_THAT(Sent("TreasureCollectGetReward"), ElementsAre("t1"));
  EXPECT_FALSE(Find("Chest"));
  EXPECT_FALSE(Preferences::Has("m7" + Client().RoleId));
}

TEST_F(TreasureMarkerTest, ALostClaimIsSentAgainAlsoAfterTheMapHasClosed) {
  Play("server drop TreasureCollectGetReward 1");
  PollWin();
  PollWin();
  Pass(1.2);
  // The view is gone before the repeat is due, so the repeat can't depend on it.
  Play("tap CloseBtn\ngone UnionAWTreasureCollectView");
  Pass(15);
  EXPECT_THAT(Sent("TreasureCollectGetReward"), ElementsAre("t1", "t1"));
}

TEST_F(TreasureMarkerTest, AChestThatStaysListedIsOpenedAndCountedAtOneVisitOnly) {
  Play("server drop TreasureCollectGetReward 1");  // the refusal that follows tells of the success
  PollWin();
  PollWin();
  Pass(15);
  Sent("TreasureCollectGetReward").clear();
  Play("tap CloseBtn\nwait 1\ntap AllianceWarBtn\nuntil UnionAWTreasureCollectView\nwait 1");
  for (const char* id : {"t1", "t2"}) {
    chest->Id = id;
    PollWin();
    PollWin();
    Pass(1.2);
  }
  // t1 is remembered as opened from the first visit. t2 is sent but refused with no lost claim
  // before it, so the count stays at 1.
  EXPECT_THAT(Sent("TreasureCollectGetReward"), ElementsAre("t2"));
  EXPECT_EQ(Preferences::GetInt("m7" + Client().RoleId), 1);
}

TEST_F(TreasureMarkerTest, AWonChestIsClaimedAlsoOnceItHasLeftTheList) {
  PollScore(1, 0);
  PollWin();
  Poll(kEmpty);
  Pass(1.2);
  EXPECT_THAT(Sent("TreasureCollectGetReward"), ElementsAre("t1"));
}

TEST_F(TreasureMarkerTest, AWonBuffFliesOnlyForAPlayerWhoStandsThere) {
  chest->Type = "buff";
  chest->BuffType = 2;
  Poll({chest});
  Ref<Node> icon = Find("Buff")->Find("buffHp");
  Vec3 place = icon->Position();
  EXPECT_TRUE(icon->Active());
  EXPECT_TRUE(Find("Buff")->Find("circleGray")->Active());
  chest->EndCountdown = 0;
  chest->WinnerUnionId = Client().UnionId;
  // The guild has won, but no player positions are given yet, so the icon stays. PollWin then adds
  // the player.
  PollScore(9, 3);
  Pass(0.4);
  EXPECT_EQ(icon->Position(), place);
  PollWin();
  Pass(0.4);
  EXPECT_GT(icon->Position().y, place.y);
  Pass(2);
  EXPECT_FALSE(Find("Buff"));
  EXPECT_THAT(Sent("TreasureCollectGetReward"), IsEmpty());
}

TEST_F(TreasureMarkerTest, TheSixthChestOnlyShowsAToast) {
  Preferences::SetInt("m7" + Client().RoleId, 5);
  PollScore(1, 0);
  PollWin();
  Play("until \"You have opened all your 5 chests\"");
  EXPECT_THAT(Sent("TreasureCollectGetReward"), IsEmpty());
}

TEST_F(TreasureMarkerTest, OnlyPlacesOnTheMapAreSentAndOthersStopTheAvatar) {
  auto* avatar = Find("Player")->Get<PlayerMovement>();
  // Coordinates are cut toward zero: 499.9 and -699.9 are sent as 499 and -699. An x of 500 is off
  // the map, so nothing is sent for it.
  avatar->WalkTo({499.9f, -699.9f});
  Pass(0.3);
  Vec2 place = avatar->node->AnchoredPosition();
  EXPECT_NEAR(place.x, 147, 20);
  avatar->WalkTo({500, 0});
  Play("tap CombatHistoryBtn\nwait 0.3");
  EXPECT_EQ(avatar->node->AnchoredPosition(), place);
  EXPECT_THAT(Sent("TreasureCollectChangePos"), ElementsAre(War().mapId + ",499,-699"));
}

TEST_F(TreasureHuntTest, AClaimedChestIsCountedAndTheNextMatchHasANewMap) {
  SkipIntoHunt(0);
  EnterMap();
  std::string firstMap = War().mapId;
  Play("tap Chest\nwait 1\nskip 15s\nuntil RewardUIView 6\nwait 1\ntap RewardUIView/CloseBtn");
  EXPECT_EQ(Preferences::GetInt(firstMap + Client().RoleId), 1);

  Play("gone RewardUIView\ntap CloseBtn");
  SkipIntoHunt(0, 1);
  Play("wait 1\ntap AllianceWarBtn\nuntil Hunter");
  EXPECT_THAT(War().mapId, testing::AllOf(testing::Not(IsEmpty()), testing::Ne(firstMap)));
}

TEST_F(TreasureHuntTest, TheAvatarStandsWhereItWasAlsoWhenTheFirstMapIsLost) {
  SkipIntoHunt(0);
  EnterMap();
  Find("Player")->Get<PlayerMovement>()->WalkTo({300, 100});
  // The drop is ordered after the view is gone, so that it hits the first request of the new visit
  // and not a last poll of the old one.
  Play(R"(wait 2
          tap CloseBtn
          gone UnionAWTreasureCollectView
          server drop TreasureCollectGetMapInfo 1
          tap AllianceWarBtn
          until Hunter)");
  EXPECT_EQ(Find("Player")->AnchoredPosition(), Vec2(300, 100));
}

TEST_F(TreasureHuntTest, ARefusedWalkEndsWhereTheServerSeesTheAvatar) {
  SkipIntoHunt(0);
  EnterMap();
  Play("wait 0.5");
  Vec2 start = Find("Player")->AnchoredPosition();
  Play("server refuse TreasureCollectChangePos 1\ntap Chest\nwait 1");
  EXPECT_EQ(Find("Player")->AnchoredPosition(), start);
  // The refusal was good for one command. The same tap now moves the avatar, which shows that the
  // tap itself wasn't at fault before.
  Play("tap Chest\nwait 1");
  EXPECT_NE(Find("Player")->AnchoredPosition(), start);
}

TEST_F(TreasureHuntTest, TheGuildsOfTheMatchMeetOnTheMap) {
  SkipIntoHunt(-60);
  auto& server = PlayerOnServer().server;
  auto match = Sandbox::WarMatchOf(server, Client().UnionId);
  std::string other;
  for (auto& guild : Sandbox::WarGuilds(server))
    if (guild.IsRegistered() && match->SideOf(guild.id) < 0) other = guild.id;
  // Puts a registered guild from outside into the match while the hunt is still a minute away, so
  // its chests have to take up the new pairing.
  match->Sides[1].GuildId = other;
  SkipIntoHunt(0);
  EXPECT_TRUE(AskForMap()->Treasures[0]->CollectData.contains(other));
}

TEST_F(TreasureHuntTest, TheServerPaysFiveChestsOnceEachAndOnlyToWhoStoodThere) {
  EXPECT_EQ(Claim("any"), "It isn't time for the treasure hunt");
  int64_t medals = PlayerOnServer().Count(Props::WarMedal);
  // Waves follow at 25 seconds, and a chest is won by second 21: wave 2 is read at 50 seconds and
  // claimed at 71. The map is asked for anew per wave to get that wave's chests. Waves 0 to 4
  // bring the 50 medals checked at the end; wave 5 meets the limit.
  for (int wave = 0; wave < 6; ++wave) {
    SkipIntoHunt(wave * 25);
    auto treasures = AskForMap()->Treasures;
    auto even = treasures[treasures.size() - 2];
    Commands::TreasureCollectChangePos("", int32_t(even->PosX), int32_t(even->PosY));
    EXPECT_EQ(Claim(even->Id), "You haven't won this chest");
    SkipIntoHunt(wave * 25 + 21);
    EXPECT_EQ(Claim(treasures.back()->Id), "You haven't won this chest");
    EXPECT_EQ(Claim(even->Id), wave < 5 ? "" : "You have opened all your 5 chests");
    if (wave == 0) {
      EXPECT_EQ(Claim(even->Id), "Already claimed");
    }
  }
  EXPECT_EQ(PlayerOnServer().Count(Props::WarMedal), medals + 50);
}

TEST_F(TreasureHuntTest, ASkippedHuntStillSharesOutItsBuffs) {
  auto& server = PlayerOnServer().server;
  int64_t match = Sandbox::CurrentWarMatch();
  std::string opponent = Sandbox::WarOpponent(server, Client().UnionId, match).id;
  Play("skip 2h");
  auto ours = Sandbox::WarBuffSource::Of(server, match, Client().UnionId);
  auto theirs = Sandbox::WarBuffSource::Of(server, match, opponent);
  EXPECT_EQ(ours.attack + theirs.attack, 10);
  EXPECT_EQ(ours.health + theirs.health, 10);
  EXPECT_EQ(ours.defence + theirs.defence, 10);
}

TEST_F(TreasureHuntTest, TheMapOutlastsAFailingServer) {
  SkipIntoHunt(26);
  Play("server drop TreasureCollectJoinEvent 1\nserver null TreasureCollectGetBuffInfo 1");
  EnterMap();
  // The pattern is a loop variable, so fmt can't check it at compile time and needs fmt::runtime.
  // The third one becomes "server delay TreasureCollectGetMapInfo 0.8 2".
  for (const char* fault : {"null {0} 2", "holes {0} 2", "delay {0} 0.8 2", "drop {0} 1"})
    Play("server " + fmt::format(fmt::runtime(fault), "TreasureCollectGetMapInfo") + "\nwait 1");
  Play("tap Buff\nwait 1\nskip 15s\nuntil \"Attack +5%\"");
  EXPECT_EQ(Find("ContentPlayer")->ChildCount(), 10);
  EXPECT_FALSE(War().mapId.empty());
}

}  // namespace
