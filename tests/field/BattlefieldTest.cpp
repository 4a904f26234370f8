#include <algorithm>

#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "engine/base/EventBus.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Views.h"
#include "features/fieldbosses/BossRewardUIView.h"
#include "features/fieldbosses/SpecialMonsterPreviewUIView.h"
#include "features/kingdom/WarEvents.h"
#include "field/FieldEvents.h"
#include "field/battlefield/DropItem2.h"
#include "field/flight/FlyIntoSpaceBattleUIView.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/BuildSettings.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "net/RequestManager.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Settings.h"
#include "tests/field/FieldTest.h"
#include "ui/UIManager.h"

namespace {

using namespace GameEventDef;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Presses whatever button is golden.
class Follower : public Component {
  COMPONENT(Follower, Component)
 public:
  // While this is true an open question stays open until the test closes or decides it. The boss
  // reward is still closed each frame, so a hesitating player doesn't get stuck there.
  bool hesitates = false;

  // Null as long as the screen isn't there, so the tests use it both as a condition and as the
  // view.
  static UIView* Question() {
    auto* screen = UIManager::Instance().Get<ChestOpenUIContext>();
    return screen ? screen->GetView() : nullptr;
  }
  // Needs an open question, since the view is used without a check. The sell button is looked at
  // first, and the first of the two that shows the primary sprite is clicked. If neither does,
  // nothing happens and the next frame tries again.
  static void Decide() {
    for (auto* name : {"SellBtn", "EquipCommitBtn"}) {
      Node* button = Question()->node->Find(name);
      if (Print(button->Get<Image>()->Sprite()) == "button_primary")
        return button->Get<Button>()->Click();
    }
  }

 protected:
  // Runs each frame, so without hesitation a question is gone soon after it opens. Tests that want
  // to look at one set hesitates first.
  void OnFrame() override {
    if (!hesitates && Question()) Decide();
    UIManager::Instance().Close<BossRewardUIContext>();
  }
};
COMPONENT_SOURCE(Follower)

constexpr int32_t kOneBlow = 10301;  // a buff

struct BattlefieldTest : FieldTest {
  // Created with the fixture object itself, hence before the body of a test can set hesitates.
  Follower& player = *Node::Make("Player")->Add<Follower>();

  static UIView* Question() { return Follower::Question(); }
  // The first pending piece. Call it only while Pending() is above 0, as the index isn't checked.
  static Ptr<EquipmentData> Piece() { return Client().GameData->TempEquipments[0]; }
  static size_t Pending() { return Client().GameData->TempEquipments.size(); }
  static bool LiesOnTheGround() { return Scene::Find("DropItem3(Clone)"); }
  // A reference into the client's settings, so assigning to its fields changes the filter of the
  // automatic mode directly.
  static ChestAutoSetting& AutoMode() { return *EditSettings().ChestAutoSetting; }
  // Has the server kick the client, then taps through the login until the main scene is back. The
  // argument is appended right after the last "wait 0.3", so a script passed here has to begin
  // with a line break, as "\ntap Egg" does.
  void LogInAnew(const char* then = "") {
    Play(std::string("server kick\nuntil OKBtn\nwait 0.5\ntap OKBtn\nuntil LoginBtn\nwait 0.5\n"
                     "tap LoginBtn\nuntil ServerMessageBtn\ntap ServerMessageBtn\n"
                     "until MainScene\nwait 0.3") +
         then);
  }
  // Compares the two whole states. Let pending replies arrive first, since the client can be ahead
  // of the server or behind it while a request is on its way.
  void ExpectSameState() { EXPECT_EQ(StateOf(Client()), StateOf(Server())); }
};

TEST_F(BattlefieldTest, AnswersTapsAtOnceAndAsACombo) {
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  // A small attack, because the monster has to outlast all three blows of the combo.
  Client().AttributeInfo->Attack = 2;
  auto& figure = hero->node->Get<Figure>()->State();
  std::vector<std::string> swings;
  figure.onStart.Add([&](auto& event) {
    // Other tracks are left out, so that the list holds just the swings and the return to idle.
    if (event.track == 0) swings.emplace_back(event.animation);
  });
  int hits = 0;
  hero->onHit.Add([&] { ++hits; });

  Strike();
  EXPECT_EQ(figure.Playing(0), "cs_01");
  Pass(0.2);
  EXPECT_EQ(hits, 1);
  Strike();
  // The second tap, 0.2 seconds after the first, leaves the speed alone. The third follows without
  // a pause, and that is what speeds the figure up.
  EXPECT_FLOAT_EQ(figure.TimeScale(), 1);
  Strike();
  Pass(0.2);
  EXPECT_GT(figure.TimeScale(), 1.2f);
  ASSERT_TRUE(PassUntil([&] { return hero->Resting(); }));
  EXPECT_EQ(hits, 3);
  Pass(1);
  // Three taps gave three hits but just two swings, then idle. Whoever changes the combo should
  // not expect one animation per hit.
  EXPECT_THAT(swings, ElementsAre("cs_01", "cs_02", "idle"));
  EXPECT_FLOAT_EQ(figure.TimeScale(), 1);

  // A hero who is faster already isn't slowed down.
  hero->SetSpeed(3);
  // The same burst that raised the scale above 1.2 before must leave a speed of 3 as it is.
  for (int tap = 0; tap < 3; ++tap) hero->Strike(3);
  Pass(0.05);
  EXPECT_FLOAT_EQ(figure.TimeScale(), 3);
}

TEST_F(BattlefieldTest, AKillIsPaidAndTheNextMonsterComes) {
  // The reply to the draw comes late, so the next monster and the reply overlap.
  Fault("delay BuildEquipment 1 1");
  Kill();
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  // One request for one kill. The first number is the amount asked for, and the second is 0 for a
  // kill by hand, where the automatic mode sends 1.
  EXPECT_THAT(draws, ElementsAre("1,0,0,0,0,0,0,0,0,0"));
  EXPECT_EQ(Client().MonsterIndex, 1);
  Pass(1);
  EXPECT_EQ(Pending(), 0u);
  ExpectSameState();
}

// The state sent by "reinit" and the delayed reply can both report the same kill. Adding one to
// the other would give 2.
TEST_F(BattlefieldTest, AStateThatCrossesTheDrawLeavesTheKillCountedOnce) {
  Fault("delay BuildEquipment 1 1");
  Kill();
  Pass(0.1);
  Fault("reinit");
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  EXPECT_EQ(Client().MonsterIndex, 1);

  // The server has carried out this draw, but its reply is still to come, or is lost.
  int64_t kills = 1;
  // The empty string stands for a round without an extra fault, hence the check before Fault().
  // The second round loses the reply altogether.
  for (auto* reply : {"", "lose BuildEquipment 1"}) {
    SCOPED_TRACE(reply);
    if (*reply) Fault(reply);
    Fault("reinit UpdateCounter 1");
    Kill();
    ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }, 13));
    // The increment belongs to the comparison: the first round expects 2, the second 3, and the
    // next line holds the server to the same number.
    EXPECT_EQ(Client().MonsterIndex, ++kills);
    EXPECT_EQ(Server().MonsterIndex, kills);
  }
}

// Without stamina a tap does nothing, a reconnect opens no guide, and the automatic mode switches
// itself off with a message.
TEST_F(BattlefieldTest, TapsNeedStamina) {
  SetPropsCount(Props::Stamina, 0);
  Events.Raise(EVENT_NET_RECONNECT);
  Pass(0.5);
  EXPECT_FALSE(ui.Find("BackpackPropsGuideUIContext"));
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  Strike();
  EXPECT_TRUE(hero->Resting());

  field->ChestAutoAutoOpen();
  Play(R"(until "You are out of drumsticks")");
  EXPECT_FALSE(field->isAutoOpen());
  EXPECT_TRUE(hero->Resting());
}

TEST_F(BattlefieldTest, ATapDoesntStopTheWalkToTheNextLandscape) {
  auto* landscapes = field->node->GetInChildren<Landscapes>();
  // Gives the next level another landscape, so that the kill sets the hero walking.
  Lookup<AdventureLevelConfig>(10002)->MainBackground = {"forest/sky", "forest/ground"};
  Client().GameData->AdventureLevelId = 10002;
  Kill();
  ASSERT_TRUE(PassUntil([&] { return landscapes->IsHeroWalking(); }));
  // The background changes once more under the walking hero. The walk has to survive this as well
  // as the arrival of the drawn piece, before the tap is tried on it.
  Lookup<AdventureLevelConfig>(10002)->MainBackground = {"meadow/sky", "meadow/ground"};
  ASSERT_TRUE(PassUntil([] { return Pending() == 0; }));
  ASSERT_TRUE(landscapes->IsHeroWalking());
  Strike();
  EXPECT_EQ(hero->node->Get<Figure>()->State().Playing(0), "run");
}

TEST_F(BattlefieldTest, TheFirstCampaignWinDoesntLeadBackToTheMeadow) {
  Client().GameData->Level = 9;
  Client().GameData->AdventureLevelId = 10002;
  Kill();
  auto* landscapes = field->node->GetInChildren<Landscapes>();
  ASSERT_TRUE(PassUntil([&] { return landscapes->IsHeroWalking(); }));
  // Read while the hero is still on his way, so it shows where the walk leads.
  Image* sky = landscapes->node->Find("landscape2")->GetInChildren<Image>();
  EXPECT_EQ(Print(sky->Sprite()), "cave/sky");
}

TEST_F(BattlefieldTest, GoesOnWithoutADropWhenTheDrawFails) {
  for (auto* fault :
       {"refuse BuildEquipment 1", "drop BuildEquipment 1", "delay BuildEquipment 12 1"}) {
    SCOPED_TRACE(fault);
    Fault(fault);
    Kill();
    // A longer limit than the default, because with a dropped or late request the battlefield
    // first has to give up waiting.
    ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }, 13));
    EXPECT_EQ(Pending(), 0u);
    // The kill isn't counted as long as the draw has brought nothing, not even for the request
    // that is merely delayed by 12 seconds.
    EXPECT_EQ(Client().MonsterIndex, 0);
  }
  // The last one was only late.
  ASSERT_TRUE(PassUntil([] { return Client().MonsterIndex == 1; }, 5));
  Pass(2);
  // By now the late piece has been received and decided too, so nothing may differ.
  ExpectSameState();
}

TEST_F(BattlefieldTest, GoesOnAfterAPieceThatCantBeShown) {
  player.hesitates = true;
  // An empty table leaves the question without the quality rows it needs to show a piece.
  ConfigManager::Instance().GetCollectionInstance("DragonQualityConfig")->ParseJsonConfigData("[]");
  Kill();
  EXPECT_TRUE(PassUntil([this] { return monster->Stands(); }));
  // Proves that showing the piece did fail, as otherwise the test would pass without testing
  // anything.
  EXPECT_THAT(TakeErrors(), testing::Not(IsEmpty()));
}

TEST_F(BattlefieldTest, APieceThatWasPutOffWaitsUntilItIsTapped) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  std::string first = Piece()->Id;
  // Closing puts the piece off: it stays pending, and the next kill adds a second one.
  Question()->OnCloseTap();
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  EXPECT_EQ(Pending(), 2u);
  // Decides about the newer piece. The older one must neither be decided with it nor hold up the
  // fight.
  player.Decide();
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  Strike();
  EXPECT_FALSE(hero->Resting());
  Pass(2);
  EXPECT_FALSE(Question());
  EXPECT_EQ(Piece()->Id, first);
  Play("tap DropItem3(Clone)\nuntil ChestOpenUIView 1");
}

// The view disappears without an answer, so the piece is still open. It is asked about again, but
// not while the hero is in space.
TEST_F(BattlefieldTest, AQuestionThatWasSweptAwayIsAskedAgainInItsTime) {
  player.hesitates = true;
  int counted = 0;
  Events.Register(EVENT_BUILD_EQUIPMENT, field, [&](int32_t count) { counted += count; });
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  UIManager::Instance().ClearUIAll();  // runs no close action
  FlyIntoSpaceBattleUIView::FlyIntoSpace();
  Events.Raise(EVENT_NET_RECONNECT);
  Pass(3);
  EXPECT_FALSE(Question());
  FlyIntoSpaceBattleUIView::LeaveSpace();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  player.Decide();
  Pass(1);
  EXPECT_EQ(Pending(), 0u);
  // Asking a second time must not announce the piece a second time.
  EXPECT_EQ(counted, 1);
  ExpectSameState();
}

// Two screens compete here: the preview is requested while a question is open and has to queue
// behind it.
TEST_F(BattlefieldTest, ASeniorMonsterIsPresentedOnceThePieceIsDecided) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  field->openNewMonsterPreview(1);
  Pass(1);
  EXPECT_FALSE(ui.Has<SpecialMonsterPreviewUIContext>());
  player.Decide();
  EXPECT_TRUE(PassUntil([this] { return ui.Has<SpecialMonsterPreviewUIContext>(); }));
}

// Closing the hub is enough to bring the question. The kingdom event in between must not bring it
// earlier.
TEST_F(BattlefieldTest, TheQuestionWaitsForAsLongAsTheGuildWarsHubIsOpen) {
  player.hesitates = true;
  Kill();
  Play("open DezariDozerorMainUIContext\nuntil StartBtn");
  Events.Raise(EVENT_DRAGON_KINGDOM_ON_ENTER, false);  // as from the map that the hub replaces
  Pass(4);
  EXPECT_FALSE(Question());
  Play("tap CloseBtn");
  EXPECT_TRUE(PassUntil([] { return Question(); }));
}

TEST_F(BattlefieldTest, TheQuestionDoesntCoverWhatThePlayerHasOpened) {
  player.hesitates = true;
  Kill();
  Play("open SettingUIContext\nwait 4");
  EXPECT_FALSE(Question());
  Play("tap CloseBtn");
  EXPECT_TRUE(PassUntil([] { return Question(); }));
}

// The sheet opens where the player has been tapping "Strike".
TEST_F(BattlefieldTest, ABurstOfTapsDecidesNothingInTheFirstHalfSecond) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  Node* button = Question()->node->Find("EquipCommitBtn");
  // Sends a press and a release through the pointer instead of clicking the button directly, so
  // the tap takes the path of a real one. The position is worked out anew each time, which also
  // follows a button that moves.
  auto tap = [this, button] {
    Vec2 middle = Display::View() * button->World() * button->LocalRect().Center();
    for (auto kind : {InputEvent::Kind::Down, InputEvent::Kind::Up})
      Pointer::Handle({.kind = kind, .position = middle});
    Pass(0.2);
  };
  // These taps fall at about 0, 0.2 and 0.4 seconds, all within the first half second. The one
  // after the checks comes at about 0.6 and counts.
  for (int i = 0; i < 3; ++i) tap();
  EXPECT_TRUE(Question());
  EXPECT_TRUE(hero->Resting());
  EXPECT_THAT(Sent("SetupEquipment"), IsEmpty());
  tap();
  EXPECT_THAT(Sent("SetupEquipment"), SizeIs(1));
}

TEST_F(BattlefieldTest, ARefusedPieceIsTakenOffAndForgotten) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  Fault("refuse SetupEquipment 1");
  // Kept now, because the piece leaves the pending list once it is set up.
  int32_t slot = Piece()->Index;
  DataManager::Instance().SetupEquipment(Piece());
  // The client wears the piece at once, before the server has answered. The refusal then has to
  // undo this.
  EXPECT_TRUE(Client().GetEquipment(slot));
  Pass(1.5);
  EXPECT_FALSE(Client().GetEquipment(slot));
  EXPECT_EQ(Pending(), 0u);
  EXPECT_FALSE(LiesOnTheGround());
}

TEST_F(BattlefieldTest, APieceWhoseRequestFailsIsDecidedInTheEnd) {
  for (auto* fault : {"drop SetupEquipment 1", "drop SellEquipment 1", "refuse SellEquipment 2"}) {
    SCOPED_TRACE(fault);
    // With 99 the filter sorts the pieces out, so sales are sent. With 0 they pass and the player
    // equips them. Each fault thus meets the kind of request it names.
    AutoMode().quality = std::string_view(fault).find("Sell") == std::string::npos ? 0 : 99;
    Fault(fault);
    field->ChestAutoAutoOpen();
    Play("frames 10\nwait 50");
    field->eggAutoStop();
    Play("wait 5\nserver reinit\nwait 5");  // which lists what the client has forgotten
    // Both sides must hold the same number of undecided pieces, so neither has kept one that the
    // other has dropped.
    EXPECT_THAT(Server().GameData->TempEquipments, SizeIs(Pending()));
    Play("expect synced");
  }
}

// Without an answer or a close, the piece doesn't count as put off, so the mode has to ask again
// soon.
TEST_F(BattlefieldTest, TheAutomaticModeAsksAgainWhenItsQuestionIsSweptAway) {
  player.hesitates = true;
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  UIManager::Instance().ClearUIAll();
  EXPECT_TRUE(PassUntil([] { return Question(); }, 3));
}

TEST_F(BattlefieldTest, TheAutomaticModeSellsWhatItSortsOutOnce) {
  // At this level the forge draws three pieces for a monster, whatever is asked for.
  Client().GameData->BuildingDeviceLevel = Server().GameData->BuildingDeviceLevel = 30;
  AutoMode().quality = 99;
  AutoMode().consumeAmountValue = 9;
  AutoMode().isConsumeMultipleChecked = true;
  player.hesitates = true;
  field->ChestAutoAutoOpen();
  Fault("delay SellEquipment 2 1");
  ASSERT_TRUE(PassUntil([this] { return !Sent("SellEquipment").empty(); }));
  field->eggAutoStop();
  // Two commas separate three ids, so the three pieces went in a single request.
  EXPECT_EQ(std::ranges::count(Sent("SellEquipment")[0], ','), 2);

  // This list crosses the sale on its way.
  ASSERT_THAT(Server().GameData->TempEquipments, SizeIs(3));
  PlayerOnServer().Push("TempEquipmentsUpdate", Server().GameData->TempEquipments);
  Pass(0.5);
  EXPECT_EQ(Pending(), 0u);
  Pass(4);
  EXPECT_FALSE(Question() || LiesOnTheGround());
  EXPECT_GT(Client().GameData->TotalExp, 0);
  Play("expect synced");
}

TEST_F(BattlefieldTest, TheAutomaticModeAlsoSortsWhatFellBeforeItBegan) {
  player.hesitates = true;
  Kill();
  Play("open SettingUIContext\nwait 4");  // the question waits for this screen
  AutoMode().quality = 99;
  field->ChestAutoAutoOpen();
  EXPECT_TRUE(PassUntil([this] { return !Sent("SellEquipment").empty(); }));
  EXPECT_FALSE(Question());
}

// The mode is stopped between the request and its reply. The filter still applies to that piece,
// while the next kill by hand leads to a question again.
TEST_F(BattlefieldTest, TheAutomaticModeSortsTheLastPieceThoughItHasEnded) {
  player.hesitates = true;
  AutoMode().quality = 99;
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([this] { return !Sent("BuildEquipment").empty(); }));
  field->eggAutoStop();
  EXPECT_TRUE(PassUntil([this] { return !Sent("SellEquipment").empty(); }));
  EXPECT_FALSE(Question());
  Kill();
  EXPECT_TRUE(PassUntil([] { return Question(); }));
}

TEST_F(BattlefieldTest, AStartBeginsWithWhatTheAutomaticModeWouldKeep) {
  SettingDataManager::Change(
      [](GameSettingData& settings) { settings.ChestAutoSetting->isPowerUpChecked = true; });
  for (auto* firstTap : {"", "\ntap Egg"}) {
    SCOPED_TRACE(firstTap);
    // Clears what an earlier round has left, so each round starts with just the three pieces
    // below.
    Server().GameData->TempEquipments.clear();
    Draw(-512);
    Draw(3250);
    // The argument becomes the piece's battle value. Of -512, 3250 and -278 just the second makes
    // the hero stronger, so it is the one to ask about and the others are sold.
    Draw(-278);
    LogInAnew(firstTap);
    ASSERT_TRUE(PassUntil([] { return Question(); }));
    EXPECT_EQ(Piece()->BattleValue, 3250);
    // One request for both rejected pieces. The list is emptied afterwards so that the next round
    // counts its own.
    EXPECT_EQ(Sent("SellEquipment").size(), 1u);
    Sent("SellEquipment").clear();
  }
}

TEST_F(BattlefieldTest, TheAutomaticModeAsksAboutARewardWhateverItsFilter) {
  player.hesitates = true;
  auto reward = Draw(-5);
  // Moves the piece from the drawn ones to the rewards. A drawn piece would be sold under this
  // filter, a reward must be asked about.
  Client().GameData->TempEquipments.clear();
  Client().GameData->RewardEquipments.push_back(reward);
  AutoMode().quality = 99;
  field->ChestAutoAutoOpen();
  EXPECT_TRUE(PassUntil([] { return Question(); }));
  EXPECT_TRUE(Sent("SellEquipment").empty());
  EXPECT_TRUE(field->isAutoOpen());
}

TEST_F(BattlefieldTest, APieceThatIsPushedBeforeTheReplyIsPendingOnce) {
  player.hesitates = true;
  // The server has drawn, and its reply is still on the way.
  Kill();
  ASSERT_TRUE(PassUntil([this] { return !Server().GameData->TempEquipments.empty(); }));
  ASSERT_EQ(Pending(), 0u);
  // A copy, not the server's own object, so the client can't recognise the piece by its address
  // when the reply brings it again.
  Client().GameData->TempEquipments = {New<EquipmentData>(*Server().GameData->TempEquipments[0])};
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  EXPECT_EQ(Pending(), 1u);
}

TEST_F(BattlefieldTest, AutoNeverSellsAPieceThatWasPutOffAndAsksAboutItOnlyAtItsStart) {
  player.hesitates = true;
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  // A complete state that arrives while the question is open must not close it.
  PlayerOnServer().PushAll();
  Pass(1);
  ASSERT_TRUE(Question());

  AutoMode().quality = 99;  // the next ones are sold without a question
  Question()->OnCloseTap();
  size_t before = draws.size();
  PlayerOnServer().PushAll();
  Events.Raise(EVENT_NET_RECONNECT);
  ASSERT_TRUE(PassUntil([&] { return draws.size() > before + 1; }, 30));
  field->eggAutoStop();
  // Starting the mode by this call is no start by the player, so the piece that was put off isn't
  // brought up. The event used further down is one, and asks each time.
  field->ChestAutoAutoOpen();  // after a tutorial
  ASSERT_TRUE(PassUntil([&] { return draws.size() > before + 3; }, 30));
  EXPECT_FALSE(Question());
  // Still there although the filter would now sell it: closing its question has exempted it from
  // sorting.
  EXPECT_TRUE(LiesOnTheGround());

  for (int start = 0; start < 2; ++start) {
    field->eggAutoStop();
    Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
    ASSERT_TRUE(PassUntil([] { return Question(); }));
    Question()->OnCloseTap();
  }
  EXPECT_FALSE(PassUntil([] { return Question(); }, 10));
  EXPECT_TRUE(LiesOnTheGround());
}

TEST_F(BattlefieldTest, WhatThePlayerHasLookedAtWaitsForHimAcrossALogin) {
  player.hesitates = true;
  std::string seen = Draw(-512)->Id;
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  Question()->OnCloseTap();
  // This one hasn't been looked at, so the filter may sell it at the login. The -512 is worse, but
  // was put off by the player and has to stay.
  Draw(-278);
  SettingDataManager::Change(
      [](GameSettingData& settings) { settings.ChestAutoSetting->isPowerUpChecked = true; });
  LogInAnew();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  EXPECT_EQ(Pending(), 1u);
  EXPECT_EQ(Piece()->Id, seen);
}

TEST_F(BattlefieldTest, WhoeverClosesEveryQuestionIsAskedAgainOnceAutoRestsAndAtEachStart) {
  AutoMode().consumeAmountValue = 3;
  AutoMode().isConsumeMultipleChecked = true;
  player.hesitates = true;
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  Question()->OnCloseTap();
  // The long limit covers the time in which the mode fights on and collects pieces until it rests.
  ASSERT_TRUE(PassUntil([] { return Question(); }, 400));
  EXPECT_TRUE(field->IsAutoModeResting());
  for (int start = 0; start < 3; ++start) {
    Question()->OnCloseTap();
    // Closing a question while the mode rests brings the message, then silence for ten seconds.
    // Just a new start asks again.
    Play("until \"Auto rests until you sort your finds\" 1");
    EXPECT_FALSE(PassUntil([] { return Question(); }, 10));
    field->eggAutoStop();
    Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
    ASSERT_TRUE(PassUntil([] { return Question(); }));
  }

  // Once the player answers, the whole backlog is worked off and the mode is still on.
  player.hesitates = false;
  EXPECT_TRUE(PassUntil([] { return Pending() == 0; }, 60));
  EXPECT_TRUE(field->isAutoOpen());
}

TEST_F(BattlefieldTest, AutoSortsAnewWhatThePlayerHasNotLookedAt) {
  player.hesitates = true;
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([] { return Question() && Pending() > 4; }, 60));
  std::string first = Piece()->Id;
  Question()->OnCloseTap();
  field->eggAutoStop();
  Pass(2);
  // Stopping the mode sells nothing by itself. The stricter filter takes effect at the next start,
  // and then spares just the piece whose question was closed.
  EXPECT_GT(Pending(), 4u);
  AutoMode().quality = 99;
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  EXPECT_TRUE(PassUntil([] { return Pending() == 1; }));
  EXPECT_EQ(Piece()->Id, first);
}

TEST_F(BattlefieldTest, ASlowOrLostDrawOfTheAutomaticModeDisturbsNobody) {
  AutoMode().quality = 99;
  field->ChestAutoAutoOpen();
  auto isDisturbed = [] {
    return Scene::Find("NetLoadingUI") || FindVisible("\"The answer got lost\"");
  };
  for (const char* fault : {"delay BuildEquipment 2 2", "lose BuildEquipment 1"}) {
    size_t before = draws.size();
    Play(std::string("server ") + fault);
    // This condition is meant to run out: neither the loading screen nor the message may show up
    // for 20 seconds.
    EXPECT_FALSE(PassUntil(isDisturbed, 20)) << fault;
    EXPECT_TRUE(PassUntil([&] { return draws.size() > before + 2; }, 30)) << fault;
  }
}

TEST_F(BattlefieldTest, TheAutomaticModeFightsOnWhileItsPiecesCome) {
  AutoMode().quality = 99;
  player.hesitates = true;
  Fault("delay BuildEquipment 3");
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([this] { return !draws.empty(); }));
  // Two seconds are shorter than the delay of the reply, so the next monster can't have waited for
  // it.
  EXPECT_TRUE(PassUntil([this] { return monster->Stands(); }, 2));

  // What is still on its way when the mode ends is sorted, too.
  field->eggAutoStop();
  ASSERT_TRUE(PassUntil([] { return Pending() > 0; }, 5));
  EXPECT_TRUE(PassUntil([] { return Pending() == 0; }));
  EXPECT_FALSE(Question());
}

TEST_F(BattlefieldTest, WhoeverClosesAQuestionOfTheAutomaticModeHasTimeToGoElsewhere) {
  player.hesitates = true;
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  Question()->OnCloseTap();
  size_t before = draws.size();
  // Ends with a question or after more than five further draws, whichever comes first. The next
  // line demands that it was the draws.
  ASSERT_TRUE(PassUntil([&] { return Question() || draws.size() > before + 5; }, 60));
  EXPECT_FALSE(Question());
  Play("open SettingUIContext\nwait 1\ntap CloseBtn");
  EXPECT_TRUE(PassUntil([] { return Question(); }));
}

TEST_F(BattlefieldTest, WhatIsShownFollowsAStateThatArrivesAnew) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  GameData& game = *Server().GameData;
  auto piece = game.TempEquipments[0];
  game.TempEquipments.clear();
  // On the server the piece is now worn instead of pending, as if decided elsewhere. The pushed
  // state must close the open question and fill the slot.
  game.Equipments[piece->Index] = piece;
  game.Asserts[Props::Gold] = 777;
  game.Level = 9;
  Server().AttributeInfo->Attack = 4321;
  PlayerOnServer().PushAll();
  Pass(2);
  EXPECT_EQ(TextOf(field->node, "goldText"), "777");
  EXPECT_EQ(TextOf(field->node, "gameStage"), "Lv9·Traveller I");
  EXPECT_EQ(TextOf(field->node, "AtkText"), "4321");
  EXPECT_TRUE(field->node->Find(fmt::format("slot{}/icon", piece->Index))->Active());
  EXPECT_FALSE(Question() || LiesOnTheGround());
}

TEST_F(BattlefieldTest, TheAutomaticModeFightsOnUntilThirtyPiecesWait) {
  auto& settings = AutoMode();
  settings.consumeAmountValue = 3;
  settings.isConsumeMultipleChecked = true;
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  ASSERT_TRUE(PassUntil([this] { return draws.size() >= 3; }, 40));
  // Amount 3 in the first place, as set above, and 1 in the second for the automatic mode.
  EXPECT_THAT(draws, Each("3,1,0,0,0,0,0,0,0,0"));

  player.hesitates = true;
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  EXPECT_EQ(TextOf(field->node, "AutoText"), "Auto");
  EXPECT_TRUE(PassUntil([this] { return TextOf(field->node, "AutoText") == "Resting"; }, 400));
  EXPECT_EQ(Pending(), 30u);
  size_t before = draws.size();
  Pass(10);
  // Resting means that no further draw is sent, however long the player waits. Closing the
  // question doesn't change this, but a decision does, since fewer than thirty pieces wait then.
  EXPECT_THAT(draws, SizeIs(before));
  Question()->OnCloseTap();
  Play("until \"Auto rests until you sort your finds\" 1\ntap DropItem3(Clone)");
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  player.Decide();
  EXPECT_TRUE(PassUntil([&] { return draws.size() > before; }));

  player.hesitates = false;
  settings.isTicketFullChecked = true;
  // With a maximum of 0 the tickets count as full, which ends the mode.
  Client().PvPTicketMaxCount = 0;
  EXPECT_TRUE(PassUntil([this] { return !field->isAutoOpen(); }));
}

// With a draw, another server may forget what was drawn before.
TEST_F(BattlefieldTest, ElsewhereAPieceIsDecidedBeforeTheNextDraw) {
  BuildSettings.isServerBuiltIn = false;
  player.hesitates = true;
  Kill();
  // Five ways in which the fight could go on with a piece undecided. Each has to lead back to the
  // question without a second draw.
  const std::function<void()> starts[] = {
      [this] { Strike(); },
      [] { Events.Raise(EVENT_NET_RECONNECT); },
      [this] {  // a swing that was under way
        // Twice the monster's health, so this one blow would kill it and cause a draw.
        Client().AttributeInfo->Attack = monster->MaxHealth() * 2;
        hero->Strike(1);
      },
      [this] {
        Server().BossStorageCurCount = 1;
        Events.Raise(EVENT_BOSS_CHALLENGE);
        PassUntil([this] { return field->FacesBoss() && monster->Stands(); });
        Strike();
      },
      [] { Events.Raise(EVENT_CHEST_AUTO_OPEN_START); },
  };
  for (size_t i = 0; i < std::size(starts); ++i) {
    SCOPED_TRACE(i);
    ASSERT_TRUE(PassUntil([] { return Question(); }));
    Question()->OnCloseTap();
    starts[i]();
    ASSERT_TRUE(PassUntil([] { return Question(); }));
    Pass(3);
    EXPECT_THAT(draws, SizeIs(1));
  }

  // The automatic mode goes on as soon as he has decided, also on a slow line.
  Fault("delay 0.7");
  // The last of the starts has switched the automatic mode on, so it is enough that the player now
  // answers.
  player.hesitates = false;
  size_t mostWaiting = 0;
  auto hasFoundMore = [&] {
    // Sampled whenever the condition is checked, so the peak is caught and not just the final
    // number. Above 3, a draw would have been sent before the earlier pieces were decided.
    mostWaiting = std::max(mostWaiting, Server().GameData->TempEquipments.size());
    return draws.size() > 8;
  };
  EXPECT_TRUE(PassUntil(hasFoundMore, 60));
  EXPECT_EQ(mostWaiting, 3u);  // of the boss
}

TEST_F(BattlefieldTest, AStateThatCrossesADecisionDoesntAskForItAgain) {
  for (bool isWorn : {true, false}) {
    for (auto* fault : {"delay SetupEquipment 4 1", "delay SellEquipment 4 1"}) Fault(fault);
    // A value of 5 makes the player equip the piece, -5 makes him sell it, so each round uses one
    // of the two delays.
    auto piece = Draw(isWorn ? 5 : -5);
    ASSERT_TRUE(PassUntil([] { return Pending() == 0; }));
    Fault("reinit");
    // The server hasn't carried out the decision yet and lists the piece as pending. The client
    // takes the list over but must remember that it has decided.
    ASSERT_TRUE(PassUntil([] { return Pending() == 1; }));
    player.hesitates = true;
    Pass(2);
    EXPECT_FALSE(Question() || LiesOnTheGround());
    player.hesitates = false;
    EXPECT_TRUE(PassUntil([] { return Pending() == 0; }));
    Fault("clear");
    // The first round puts the piece on. The second sells its own, so the slot still holds the one
    // from the first.
    EXPECT_EQ(Client().GetEquipment(0)->Id == piece->Id, isWorn);
  }
  EXPECT_THAT(Sent("SetupEquipment"), SizeIs(1));
  EXPECT_THAT(Sent("SellEquipment"), SizeIs(1));
}

TEST_F(BattlefieldTest, TheAutomaticModeAsksForNoMoreThanTheLastStamina) {
  AutoMode().consumeAmountValue = 3;
  AutoMode().isConsumeMultipleChecked = true;
  SetPropsCount(Props::Stamina, 2);
  field->ChestAutoAutoOpen();
  ASSERT_TRUE(PassUntil([this] { return !draws.empty(); }));
  // The setting asks for 3, but 2 stamina are left, so 2 is sent.
  EXPECT_EQ(draws[0], "2,1,0,0,0,0,0,0,0,0");
}

TEST_F(BattlefieldTest, OfWhatMakesTheHeroStrongerTheBestOfEachSlotWaitsWhileThePlayerIsElsewhere) {
  player.hesitates = true;
  AutoMode().isPowerUpChecked = true;
  field->ChestAutoAutoOpen();
  Play("open SettingUIContext");
  int64_t gain = 0;
  // 150 steps of 2 seconds are five minutes of fighting behind the open settings screen.
  for (int i = 0; i < 150; ++i) {
    Pass(2);
    if (Question()) FAIL() << "over the settings";
    int64_t now = 0;
    for (auto& piece : Client().GameData->TempEquipments) now = std::max(now, piece->BattleValue);
    // The best waiting piece may be replaced by a better one but must not get lost, so this value
    // can stay or rise, not fall.
    EXPECT_GE(now, gain);
    gain = now;
  }
  EXPECT_GT(draws.size(), 40u);
  std::set<int32_t> slots;
  for (auto& piece : Client().GameData->TempEquipments)
    EXPECT_TRUE(slots.insert(piece->Index).second);
  EXPECT_GT(slots.size(), 3u);

  // One question decides about all of them, also once the mode has ended.
  field->eggAutoStop();
  Pass(2);
  Play("tap CloseBtn\nuntil OthersText");
  // A single tap. All waiting slots are checked against it below.
  Tap(Question()->node, "EquipCommitBtn");
  Pass(0.1);
  for (int32_t slot : slots) EXPECT_TRUE(Client().GetEquipment(slot)) << slot;
  EXPECT_EQ(Pending(), 0u);
  ExpectSameState();
}

TEST_F(BattlefieldTest, BossesComeWhenTheyAreCalled) {
  Server().BossStorageCurCount = 1;
  Kill();
  Events.Raise(EVENT_BOSS_CHALLENGE);  // while the other one still falls
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  int64_t health = monster->MaxHealth();
  EXPECT_GE(health, 300);
  SetPropsCount(Props::Stamina, 0);  // a boss is fought without stamina
  Client().SpecialBuffType = kOneBlow;
  Client().SpecialBuffTimes = 1;
  // Half the boss's health, so he takes more than one blow unless the buff applies to him. That it
  // is still there after the kill shows that it doesn't.
  Client().AttributeInfo->Attack = health / 2;
  Kill();
  EXPECT_EQ(Client().SpecialBuffTimes, 1);
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  // The ninth number is 1 for this boss, 0 for an ordinary monster and 2 for the Dragon King.
  EXPECT_EQ(draws.back(), "1,0,0,0,0,0,0,0,1,0");
  EXPECT_LT(monster->MaxHealth(), health);
  EXPECT_EQ(Server().BossStorageCurCount, 0);

  // Where such a buff counts, it is spent on one blow.
  Client().AttributeInfo->Attack = 1;
  SetPropsCount(Props::Stamina, 1);
  // With an attack of 1, a monster that falls at this one blow can have fallen to the buff alone.
  Strike();
  EXPECT_TRUE(PassUntil([this] { return !monster->Stands(); }, 0.5));
  EXPECT_EQ(Client().SpecialBuffType, 0);
}

TEST_F(BattlefieldTest, TheDragonKingIsAnnouncedAndComesOnce) {
  Server().GameData->Level = 8;
  Play("skip 2h");
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  Events.Raise(EVENT_SPECIAL_BOSS_CHALLENGE);
  // In between the announcement is shown and no monster can be struck yet.
  Pass(0.3);
  EXPECT_TRUE(field->node->Find("bossComing")->Active());
  EXPECT_FALSE(monster->Stands());
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  EXPECT_EQ(TextOf(monster->node, "nameText"), "Dragon King");
  // Called again while he already stands. This must not queue him a second time, so an ordinary
  // wave follows the kill.
  Events.Raise(EVENT_SPECIAL_BOSS_CHALLENGE);
  Kill();
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  EXPECT_THAT(draws, ElementsAre("1,0,0,0,0,0,0,0,2,0"));
  EXPECT_EQ(TextOf(monster->node, "nameText"), "Wave 1-1");
}

TEST_F(BattlefieldTest, ABossIsFoughtBeforeThePlayerIsAskedAboutPieces) {
  Server().BossStorageCurCount = 1;
  player.hesitates = true;
  Kill();
  Events.Raise(EVENT_BOSS_CHALLENGE);
  ASSERT_TRUE(PassUntil([this] { return monster->Stands() && Pending() > 0; }));
  // The piece is already pending, but the boss comes first. The question appears after his defeat.
  EXPECT_FALSE(PassUntil([] { return Question(); }, 3));
  Client().AttributeInfo->Attack = monster->MaxHealth();
  Kill();
  EXPECT_TRUE(PassUntil([] { return Question(); }));
}

TEST_F(BattlefieldTest, TheDevilNeedsAStoredPursuitAndHasADailyLimit) {
  Play(R"(open CallDevilsUIContext
          wait 0.5
          tap BattleBtn
          until "Defeat monsters to earn a fight"
          wait 1)");
  // Changed on the client alone: the stored fight removes the first obstacle, and the used up day
  // puts up the second.
  Client().BossStorageCurCount = 1;
  Client().BossTodayCount = Client().BossMaxDayCount;
  Play(R"(tap BattleBtn
          until "You have used up today's fights"
          wait 1)");
  --Client().BossTodayCount;
  Play(R"(tap BattleBtn
          until "Demon King"
          gone CallDevilsUIView
          wait 2)");
  EXPECT_EQ(TextOf(monster->node, "nameText"), "Demon King");

  // The server keeps the limit, too.
  Server().BossStorageCurCount = 1;
  Server().BossTodayCount = Server().BossMaxDayCount;
  Kill();
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  // The server refuses to pay for the kill, so the stored fight isn't used and no monster is
  // counted, while the client simply goes on to the next one.
  EXPECT_EQ(Server().BossStorageCurCount, 1);
  EXPECT_EQ(Server().MonsterIndex, 0);
}

TEST_F(BattlefieldTest, ADropTakesOneTapASecondAndBreaksUp) {
  auto* item = Views::Make("DropItem3", field->node)->Get<DropItem2>();
  int taps = 0;
  item->SetOnClickListener([&](const std::string&) { ++taps; });
  Play("tap DropItem3\ntap DropItem3\nwait 1\ntap DropItem3");
  // Two of the three taps: the second follows the first at once and is swallowed, the third comes
  // a second later.
  EXPECT_EQ(taps, 2);
  item->ShowDestroyAnim();
  // This reference turns empty when the item is destroyed, so it can be asked safely where the
  // plain pointer could not.
  Ref<DropItem2> watched = item;
  EXPECT_TRUE(PassUntil([&] { return !watched; }, 1));
}

TEST_F(BattlefieldTest, ADropOnAScreenTakesEveryTapAndLightsUpLater) {
  auto* item = Views::Make("ScreenDrop", field->node)->Get<DropItem>();
  std::vector<std::string> tapped;
  item->EquipmentId = "7";
  item->SetOnClickListener([&](const std::string& id) { tapped.push_back(id); });
  Skeleton& light = item->node->GetInChildren<SkeletonGraphic>()->State();
  Node* shadow = item->node->Find("Shadow");
  Pass(0.3);
  // Checked at 0.3 and again at 0.8 seconds: the light starts and the shadow reaches its full size
  // somewhere in between.
  EXPECT_NE(light.Playing(0), "tx");
  EXPECT_LT(shadow->LocalScale().x, 1);
  Pass(0.5);
  EXPECT_EQ(light.Playing(0), "tx");
  EXPECT_EQ(shadow->LocalScale().x, 1);
  Play("tap ScreenDrop\ntap ScreenDrop");
  EXPECT_THAT(tapped, testing::ElementsAre("7", "7"));
}

TEST_F(BattlefieldTest, IsLeftInTheMiddleOfAFight) {
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  // Picks a moment when the old monster is gone and a draw has been sent, so the scene is left
  // with work under way.
  ASSERT_TRUE(PassUntil([this] { return !monster->Stands() && !draws.empty(); }));
  DataManager::Instance().ChangeServer();
  EditState().Flags.InitServer = false;
  Pass(1);
  EXPECT_FALSE(Scene::Find("MainScene"));
}

TEST_F(BattlefieldTest, ANewDayOffersTheRewardForSharingAgain) {
  Play("set IsClaimShareReward 1\nskip 1d\nwait 1");
  EXPECT_EQ(Preferences::GetInt("IsClaimShareReward"), 0);
}

TEST_F(BattlefieldTest, ARestedHeroComesBackWithTheSpeedBuff) {
  // Logs out, lets the given time go by before the login is completed, and returns the buff's
  // node. The scene is a new one then, so the node is looked up from the root and not through
  // field.
  auto logInAfter = [this](const std::string& span) {
    DataManager::Instance().ChangeServer();
    Play("until ServerMessageBtn\nwait 0.5\nskip " + span +
         "\ntap ServerMessageBtn\nuntil SettingBtn\nwait 0.5");
    return Scene::Root()->GetInChildren<BuildEquipment>()->node->Find("speedBuff");
  };
  Kill();
  Play("wait 2\nskip 8h");
  RequestManager::Instance().AskForState();
  Play("until speedBuff");
  Kill();
  Pass(2);
  // An hour away isn't enough for the buff, eight hours are.
  EXPECT_FALSE(logInAfter("1h")->Active());
  Node* buff = logInAfter("8h");
  EXPECT_TRUE(buff->Active());
  Pass(float(Client().SpecialBuffAccRemainTime));
  EXPECT_FALSE(buff->Active());
  // A state pushed after the buff has run out must not light it again.
  PlayerOnServer().PushAll();
  Pass(0.5);
  EXPECT_FALSE(buff->Active());
}

// A server that refuses, delays and drops one request in twenty.
TEST_F(BattlefieldTest, RunsThroughTheNight) {
  // 2% refused, 2% delayed by two seconds and 1% dropped add up to the 5% named above.
  for (auto* fault : {"refuse 2%", "delay 2 2%", "drop 1%"}) Fault(fault);
  // Five minutes by hand first. The loop relies on Kill() letting game time pass.
  for (double end = Time::Game() + 300; Time::Game() < end;) Kill();
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  Pass(300);
  // Counted after five minutes of the automatic mode, so what it creates once at its start isn't
  // taken for growth.
  size_t objects = Object::Alive(), before = draws.size();
  Pass(900);
  EXPECT_GT(draws.size(), before + 200);
  // Fifteen minutes with more than 200 draws may leave at most 99 additional objects. Anything
  // that stays behind after each kill would exceed that.
  EXPECT_LT(Object::Alive(), objects + 100);

  Fault("clear");
  Pass(30);
  EXPECT_TRUE(field->isAutoOpen());
  // Switches the mode off by its button, so that no new request is sent while the last ones settle
  // before the comparison.
  field->node->Find("ChestAutoOpenBtn")->Get<Button>()->Click();
  Pass(15);
  ExpectSameState();
}

}  // namespace
