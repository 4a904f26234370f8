/*
 * Plays the bay from both ends: scripts work the client's screens while the tests read and change
 * the sandbox server's records directly. Own() is what the client has loaded and OnServer() what
 * the harbour describes when asked, so a change on the server can be seen before the client knows
 * of it. Many tests delay, refuse or drop a reply to check what the screens do in the meantime.
 * Such orders have to be given before the step that sends the command.
 */
#include "data/DeviceChoices.h"
#include "data/ResCollectionManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "features/bay/BayCommon.h"
#include "features/bay/BayViews.h"
#include "features/bay/ShanGuItemDetailUIView.h"
#include "features/bay/ShanGuSnatchUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Times.h"
#include "net/commands/Bay.h"
#include "records/Player.h"
#include "records/modes/BayRules.h"
#include "sandbox/handlers/bay/Harbour.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Sailors.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

// The veteran's one sailor hauls slot 1, and two hold slot 4 against a raider.
struct BayTest : VeteranTest {
  // Waiting for the first item means that the bay has been loaded, so a test can use Own() from
  // its first line.
  BayTest() { Play("open ShanGuUIContext\nuntil ShanGuListItem0"); }

  static Ptr<ResCollectionData> Own() { return ResCollectionManager::GetSelfResCollectionData(); }
  Ptr<ResCollectionData> OnServer() {
    return Sandbox::Harbour(PlayerOnServer().server).DescribeOwn(PlayerOnServer());
  }
  void Visit(const std::string& ownerId) {
    Bay::GoToBay(ownerId);
    Play("until ShanGuOtherUIView/ShanGuListItem0");
  }
  bool IsDispatchRefused(const std::string& ownerId, const std::string& nodeId, int32_t sailors) {
    // The flag is shared with the callback because a reply might come after this method has
    // returned.
    auto refused = std::make_shared<bool>(false);
    Commands::CollectResource(ownerId, nodeId, sailors, {},
                              [refused](int32_t, const std::string&) { *refused = true; });
    // A refusal has to arrive within this time, or the dispatch is taken for accepted.
    Pass(0.2);
    return *refused;
  }

  UIManager& screens = UIManager::Instance();
};

TEST_F(BayTest, GainsAreClaimedOnceThoughTheBayReloadsMeanwhile) {
  int64_t frogs = Server().GameData->Asserts[Props::SeaFrog];
  // The finished haul is claimed without a tap, so the delay is set before the skip. The event
  // below then reloads the bay while the claim is still waiting for its reply, which must not lead
  // to a second claim.
  Play("server delay GetCollectRewards 1\nskip 40m\nwait 0.3");
  Events.Raise(GameEventDef::EVENT_COLLECTION_UPDATE);
  Play("until ShanGuRewardUIView\nwait 1.5\nexpect synced");
  EXPECT_EQ(Sent("GetCollectRewards").size(), 1u);
  EXPECT_EQ(Client().GameData->Asserts[Props::SeaFrog], frogs + 6);
  EXPECT_TRUE(Own()->CollectedResources.empty());
  EXPECT_EQ(Own()->WorkingStaffCount, 0);
  // Fatigue stands four above the task's count, and the hauls that have just ended must keep that
  // distance.
  EXPECT_EQ(Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::CollectResTimes),
            Own()->CollectFatigue - 4);
}

TEST_F(BayTest, WhoLeavesBeforeTheReplyStillSeesTheGains) {
  // The claim must be on its way before the bay is closed, which is why the script checks that it
  // was sent before it taps CloseBtn.
  Play(R"(server delay GetCollectRewards 1
          skip 40m
          wait 0.5
          expect sent GetCollectRewards
          tap CloseBtn
          gone ShanGuUIView
          until ShanGuRewardUIView)");
}

TEST_F(BayTest, GainsDoNotCoverTheShop) {
  // The reply takes 2 seconds and the wait in the shop 3, so the gains have arrived by then and
  // are being held back. They appear once the shop is closed.
  Play(R"(server delay GetCollectRewards 2
          skip 40m
          wait 0.5
          tap CloseBtn
          gone ShanGuUIView
          tap ShopBtn
          until BusinessMainUIView
          wait 3
          gone ShanGuRewardUIView 0
          tap CloseBtn
          until ShanGuRewardUIView)");
}

TEST_F(BayTest, ARefusedOrLostClaimIsMadeAgainByItself) {
  // One claim is refused and another gets no reply, so the gains can only come from a further one.
  // Nothing is tapped in between.
  Play("server refuse GetCollectRewards 1\nserver drop GetCollectRewards 1\nskip 40m");
  Play("until ShanGuRewardUIView\nexpect synced");
}

TEST_F(BayTest, AReconnectLoadsTheOpenBayAgain) {
  // Opening the bay has already sent this command, so only a rise in the count proves a new load.
  size_t asked = Sent("GetPlayerResCollection").size();
  Events.Raise(GameEventDef::EVENT_NET_RECONNECT);
  Pass(0.3);
  EXPECT_GT(Sent("GetPlayerResCollection").size(), asked);
}

TEST_F(BayTest, AReconnectCountsTheIdleSailorsThoughNoBayIsOpen) {
  screens.RemoveAll();
  ASSERT_EQ(DotsAt("Fuben_Bay_Free"), 5);
  // Three sailors are out, one in slot 1 and two in slot 4. The dot therefore shows 8 - 3 = 5 at
  // first and has to show 10 - 3 = 7 after the reconnect.
  Sandbox::SailorsOf(PlayerOnServer()) = 10;
  Events.Raise(GameEventDef::EVENT_NET_RECONNECT);
  Pass(0.3);
  EXPECT_EQ(DotsAt("Fuben_Bay_Free"), 7);
}

TEST_F(BayTest, TheServerRefusesWhatTheRulesForbid) {
  auto node = Own()->Collections[3];
  EXPECT_TRUE(IsDispatchRefused(node->OwnerId, node->Id, 0));
  EXPECT_TRUE(IsDispatchRefused(node->OwnerId, node->Id, node->getConfig()->MaxStaff + 1));
  EXPECT_TRUE(IsDispatchRefused(node->OwnerId, "gone", 1));
  EXPECT_TRUE(IsDispatchRefused("nobody", node->Id, 1));
  // With a crew of four and three of them out, one sailor is idle: two are refused and one may go.
  // The accepted dispatch comes last because it uses up that sailor.
  Sandbox::SailorsOf(PlayerOnServer()) = 4;
  EXPECT_TRUE(IsDispatchRefused(node->OwnerId, node->Id, 2));
  EXPECT_FALSE(IsDispatchRefused(node->OwnerId, node->Id, 1));
}

TEST_F(BayTest, ATieGoesToTheOwnerAndMoreSailorsWin) {
  Sandbox::Harbour harbour(PlayerOnServer().server);
  auto& slots = harbour.BayOf(Client().RoleId).Slots;
  auto& raider = Sandbox::FindCharacter(PlayerOnServer().server, Sandbox::RivalId(7));
  // Slot 4 becomes two against two, which the owner keeps, and slot 1 one against four, which the
  // raider takes. The last two log entries below show these results in that order.
  harbour.Dispatch(raider, *slots[4], 2);
  harbour.Dispatch(raider, *slots[1], 4);
  harbour.Publish();
  Play("until ShanGuListItem1/TopClock\nuntil ShanGuListItem4/BottomClock\nskip 30m\nwait 0.3");
  auto log = Own()->Log;
  EXPECT_EQ(log[log.size() - 2]->GetRewardPlayerId, Client().RoleId);
  EXPECT_EQ(log.back()->GetRewardPlayerId, raider.id);
  EXPECT_EQ(harbour.BayOf(Client().RoleId).Enemies[0], raider.id);
  EXPECT_FALSE(Own()->Collections[1]->IsFinish) << "the slot has refilled";
}

TEST_F(BayTest, FatigueSlowsTheCrewUntilTheNewDay) {
  float rested = OnServer()->CollectSpeed;
  // Fatigue is set on the server's bay itself, and OnServer() describes the bay anew, so the
  // client needs no reload here.
  Sandbox::Harbour(PlayerOnServer().server).BayOf(Client().RoleId).Fatigue = 13;
  EXPECT_LT(OnServer()->CollectSpeed, rested);
  Play("skip 1d");
  EXPECT_EQ(OnServer()->CollectSpeed, rested);
}

TEST_F(BayTest, TheDetailFollowsItsGoodsUntilTheyHaveBeenHauledAway) {
  auto& bay = Sandbox::Harbour(PlayerOnServer().server).BayOf(Client().RoleId);
  auto node = bay.Slots[4]->Node;
  // With no direction and no time needed the goods stand still, so the haul can't end by itself
  // during the waits below.
  node->Direction = node->NeedTime = 0;
  screens.Open<ShanGuItemDetailUIContext>(Client().RoleId, 4);
  Play("wait 1\nuntil RecallBtn\nexpect RightCount \"1\"");
  node->RightStaffCount = 3;
  Events.Raise(GameEventDef::EVENT_COLLECTION_UPDATE);
  Play("wait 0.3\nexpect RightCount \"3\"");
  // NeedTime is still 0, so giving the goods a direction finishes the haul at once. The open
  // detail must then close and say why.
  node->Direction = 1;
  Events.Raise(GameEventDef::EVENT_COLLECTION_UPDATE);
  Play("gone ShanGuItemDetailUIView 1\nuntil \"This is no longer there\" 0.3");
}

TEST_F(BayTest, TheTimeToHaulIsReckonedFromWhereTheRaftIs) {
  Sandbox::Harbour harbour(PlayerOnServer().server);
  auto& slot = *harbour.BayOf(Client().RoleId).Slots[3];
  auto& raider = Sandbox::FindCharacter(PlayerOnServer().server, Sandbox::RivalId(7));
  harbour.Dispatch(raider, slot, 1);
  harbour.Publish();
  // NeedTime is in milliseconds, so dividing it by 2000 gives half of the haul in seconds. The
  // raft is then well away from its start when the detail opens, and an estimate made from the
  // start would be wrong.
  App().SkipTime(slot.Node->NeedTime / 2000);
  screens.Open<ShanGuItemDetailUIContext>(Client().RoleId, 3);
  Play("until SnatchBtn2\nwait 0.6");
  std::string promised = TextOn(*FindVisible("TimeText"));
  Play("tap SnatchBtn2\ngone ShanGuItemDetailUIView");
  EXPECT_EQ(slot.Node->Direction, -1);
  int64_t seconds = slot.Node->NeedTime / 1000;
  // The raft drifts on towards the raider's end between reading the text and the dispatch, so the
  // real time may be one second longer than the promised one.
  EXPECT_THAT(promised,
              testing::AnyOf(Utils::TimeToString(seconds - 1), Utils::TimeToString(seconds)));
}

TEST_F(BayTest, ARefusedDispatchLeavesTheDetailAsItWas) {
  // The choice starts at one sailor, so ReduceBtn only brings the message. The first two taps on
  // AddBtn lead to three and the third changes nothing. The refused dispatch must keep that
  // choice, so that the next tap sends the same three.
  Play(R"(tap ShanGuListItem3/Middle/packItem
          until AddBtn
          wait 0.3
          tap ReduceBtn
          until "Send at least one sailor"
          tap AddBtn
          tap AddBtn
          tap AddBtn
          expect StaffCount "3/3"
          server refuse CollectResource 1
          tap SnatchBtn2
          wait 0.6
          expect StaffCount "3/3"
          server delay CollectResource 0.2
          tap SnatchBtn2)");
  // The detail is closed before the delayed reply arrives. The bay must still take it in: 8
  // sailors less 3 already out and 3 just sent leaves 2.
  screens.Close<ShanGuItemDetailUIContext>();
  Play("wait 0.6\nexpect FreeCountText \"(2/8)\"");
}

TEST_F(BayTest, GoingHomeFromAVisitedBayOpensNoList) {
  Visit(Sandbox::RivalId(3));
  Play("tap StaffBtn\nuntil GoBtn\nwait 0.3\ntap GoBtn 1\nwait 0.2");
  EXPECT_EQ(screens.Contexts().back()->Class().name, "ShanGuUIContext");

  Visit(Sandbox::RivalId(3));
  // Closing every screen during a visit must not open the list either.
  screens.RemoveAll();
  EXPECT_FALSE(screens.Has<ShanGuSnatchUIContext>());
}

TEST_F(BayTest, ALateReplyDoesNotBringBackTheBayThatWasLeft) {
  Visit(Sandbox::RivalId(3));
  Play("server delay GetPlayerResCollection 1 1");
  Bay::GoToBay(Sandbox::RivalId(4));
  // The items of the bay just left must vanish at once, not when the next bay has loaded.
  EXPECT_FALSE(Scene::Find("ShanGuOtherUIView/ShanGuListItem0/Middle"));
  Bay::GoToBay(Sandbox::RivalId(5));
  // This is long enough for the delayed reply to come in after the newer visit, and the title must
  // still name the owner of the last bay.
  Pass(1.5);
  auto name = ResCollectionManager::GetResCollectionData(Sandbox::RivalId(5))->OwnerName;
  Play("expect ShanGuOtherUIView/Controls/TitleText \"" + name + "\"");
}

TEST_F(BayTest, TheListCanBeRefreshedAgainAfterFiveMinutes) {
  Play(
      "tap SnatchBtn\nuntil CoveSnatchGoBtn3\nwait 0.3\nserver refuse RefreshResourceSnatchList 1");
  // A refused refresh must not start the cooldown, so no time is shown and the button can be
  // tapped again.
  Play("tap RefreshBtn\nwait 0.6");
  EXPECT_FALSE(Scene::Find("RefreshTimeText"));
  // The cooldown lasts 300 seconds. After 298 the button is still off, and the 2 seconds skipped
  // below complete the time.
  Play("tap RefreshBtn\nuntil RefreshTimeText\nskip 298s\nwait 0.1");
  auto* button = Scene::Find("panel/RefreshBtn")->Get<Button>();
  EXPECT_FALSE(button->Interactable());
  Play("skip 2s\nwait 0.1");
  EXPECT_TRUE(button->Interactable());
}

TEST_F(BayTest, ARefreshCostsWhatItsButtonSays) {
  int64_t gems = Client().GetPropsCount(Props::Gems);
  // Slot 0 is free and slot 1 is being hauled. A refresh replaces the free goods only, so the
  // second id has to survive it.
  std::string freeId = Own()->Collections[0]->Id, hauledId = Own()->Collections[1]->Id;
  Play(
      "expect RefreshBtn 20\ntap RefreshBtn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm\nwait 0.5");
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems - 20);
  EXPECT_NE(Own()->Collections[0]->Id, freeId);
  EXPECT_EQ(Own()->Collections[1]->Id, hauledId);
  screens.Get<ShanGuUIContext>()->View()->AdRefresh();
  Play("wait 0.5\nexpect sent AdRefreshCollections");
  // This brings the gems to exactly 19, one short of the price, so confirming must lead to the
  // guide instead of a refresh.
  PlayerOnServer().Add(Props::Gems, 19 - PlayerOnServer().Count(Props::Gems));
  Play("wait 0.5\ntap RefreshBtn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm");
  Play("until BackpackPropsGuideUIView");
}

TEST_F(BayTest, HiringNeedsFrogsAndRoom) {
  // Twenty-nine frogs are too few to hire a sailor. The client has to notice this itself, as no
  // BuyStaff may be sent.
  PlayerOnServer().Add(Props::SeaFrog, 29 - PlayerOnServer().Count(Props::SeaFrog));
  Play("tap StaffBtn\nuntil BuyBtn\nwait 0.3\ntap BuyBtn\nuntil \"Haul goods ashore.\"");
  EXPECT_TRUE(Sent("BuyStaff").empty());
  Sandbox::SailorsOf(PlayerOnServer()) = Sandbox::Crew::kMost;
  Events.Raise(GameEventDef::EVENT_COLLECTION_UPDATE);
  Play("gone BuyCostObject\nexpect BuyBtnText \"Limit reached\"");
}

}  // namespace
