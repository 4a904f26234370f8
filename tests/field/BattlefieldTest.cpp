#include <algorithm>

#include "data/SessionFlags.h"
#include "data/SettingDataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Random.h"
#include "engine/ui/Button.h"
#include "field/bosses/BossRewardUIView.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/Equipment.h"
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
  bool hesitates = false;

  static UIView* Question() {
    auto* screen = UIManager::Instance().Get<ChestOpenUIContext>();
    return screen ? screen->GetView() : nullptr;
  }
  static void Decide() {
    for (auto* name : {"SellBtn", "CommitBtn"}) {
      Node* button = Question()->node->Find(name);
      if (Print(button->Get<Image>()->Sprite()) == "button_primary")
        return button->Get<Button>()->Click();
    }
  }

 protected:
  void OnFrame() override {
    if (!hesitates && Question()) Decide();
    UIManager::Instance().Close<BossRewardUIContext>();
  }
};

constexpr int32_t kOneBlow = 10301;  // a buff

struct BattlefieldTest : FieldTest {
  Follower& player = *Node::Make("Player")->Add<Follower>();

  static UIView* Question() { return Follower::Question(); }
  static Ptr<EquipmentData> Piece() { return Client().GameData->TempEquipments[0]; }
  static size_t Pending() { return Client().GameData->TempEquipments.size(); }
  void Tap() { field->Invoke("boxClick", ""); }
  void ExpectSameState() { EXPECT_EQ(StateOf(Client()), StateOf(Server())); }
};

TEST_F(BattlefieldTest, AnswersTapsAtOnceAndAsACombo) {
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  Client().AttributeInfo->Attack = 2;
  auto& figure = hero->node->Get<Figure>()->State();
  std::vector<std::string> swings;
  figure.onStart.Add([&](auto& event) {
    if (event.track == 0) swings.emplace_back(event.animation);
  });
  int hits = 0;
  hero->onHit.Add([&] { ++hits; });

  Tap();
  EXPECT_EQ(figure.Playing(0), "cs_01");
  Pass(0.2);
  EXPECT_EQ(hits, 1);
  Tap();
  EXPECT_FLOAT_EQ(figure.TimeScale(), 1);
  Tap();
  Pass(0.2);
  EXPECT_GT(figure.TimeScale(), 1.2f);
  ASSERT_TRUE(PassUntil([&] { return hero->Resting(); }));
  EXPECT_EQ(hits, 3);
  Pass(1);
  EXPECT_THAT(swings, ElementsAre("cs_01", "cs_02", "idle"));
  EXPECT_FLOAT_EQ(figure.TimeScale(), 1);
}

TEST_F(BattlefieldTest, AKillIsPaidAndTheNextMonsterComes) {
  Kill();
  EXPECT_EQ(Client().MonsterIndex, 0);
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  EXPECT_THAT(draws, ElementsAre("1,0,0,0,0,0,0,0,0,0"));
  EXPECT_EQ(Client().MonsterIndex, 1);
  Pass(1);
  EXPECT_EQ(Pending(), 0u);
  ExpectSameState();
}

TEST_F(BattlefieldTest, GoesOnWithoutADropWhenTheDrawFails) {
  for (auto* fault :
       {"refuse BuildEquipment 1", "drop BuildEquipment 1", "delay BuildEquipment 12 1"}) {
    SCOPED_TRACE(fault);
    application.Server()->Fault(fault);
    Kill();
    ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }, 13));
    EXPECT_EQ(Pending(), 0u);
    EXPECT_EQ(Client().MonsterIndex, 0);
  }
  // The last one was only late.
  ASSERT_TRUE(PassUntil([] { return Client().MonsterIndex == 1; }, 5));
  Pass(2);
  ExpectSameState();
}

TEST_F(BattlefieldTest, GoesOnAfterAPieceThatCantBeShown) {
  player.hesitates = true;
  ConfigManager::Instance().GetCollectionInstance("DragonQualityConfig")->ParseJsonConfigData("[]");
  Kill();
  EXPECT_TRUE(PassUntil([this] { return monster->Stands(); }));
  EXPECT_THAT(TakeErrors(), testing::Not(IsEmpty()));
}

TEST_F(BattlefieldTest, AsksAgainAboutAPieceThatWasPutOff) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  auto piece = Piece();
  UIManager::Instance().ClearUIAll();  // runs no close action
  Pass(1);
  EXPECT_FALSE(Question());

  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  Tap();
  EXPECT_TRUE(hero->Resting());
  UIManager::Instance().ClearUIAll();
  Pass(0.1);
  DataManager::Instance().IsFlyIntoSpace = true;
  Events.Raise(EVENT_NET_RECONNECT);
  Pass(1);
  EXPECT_FALSE(Question());
  DataManager::Instance().IsFlyIntoSpace = false;
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  EXPECT_EQ(Piece(), piece);
  player.Decide();
  Pass(1);
  EXPECT_EQ(Pending(), 0u);
  ExpectSameState();
}

TEST_F(BattlefieldTest, ARefusedPieceIsTakenOffAgain) {
  player.hesitates = true;
  Kill();
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  application.Server()->Fault("refuse SetupEquipment 1");
  int32_t slot = Piece()->Index;
  DataManager::Instance().SetupEquipment(Piece());
  EXPECT_TRUE(Client().GetEquipment(slot));
  Pass(0.5);
  EXPECT_FALSE(Client().GetEquipment(slot));
  EXPECT_EQ(Pending(), 1u);
}

TEST_F(BattlefieldTest, TheAutomaticModeWaitsOnlyForDecisions) {
  auto& settings = *SettingDataManager::Instance().SettingData->ChestAutoSetting;
  settings.consumeAmountValue = 3;
  settings.isConsumeMultipleChecked = true;
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  ASSERT_TRUE(PassUntil([this] { return draws.size() >= 3; }, 40));
  EXPECT_THAT(draws, Each("3,1,0,0,0,0,0,0,0,0"));

  player.hesitates = true;
  ASSERT_TRUE(PassUntil([] { return Question(); }));
  while (Question()) {
    Question()->Close();
    Pass(1);
  }
  size_t before = draws.size();
  Pass(15);
  EXPECT_THAT(draws, SizeIs(before));
  player.hesitates = false;
  Tap();
  EXPECT_TRUE(PassUntil([&] { return draws.size() > before; }));

  settings.isTicketFullChecked = true;
  Client().PvPTicketMaxCount = 0;
  EXPECT_TRUE(PassUntil([this] { return !field->IsAutoOpen(); }));
}

TEST_F(BattlefieldTest, BossesComeWhenTheyAreCalled) {
  Server().BossStorageCurCount = 1;
  Kill();
  Events.Raise(EVENT_BOSS_CHALLENGE);  // while the other one still falls
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  int64_t health = monster->MaxHealth();
  EXPECT_GE(health, 300);
  Client().SetPropsCount(10003, 0);  // a boss is fought without stamina
  Client().SpecialBuffType = kOneBlow;
  Client().SpecialBuffTimes = 1;
  Client().AttributeInfo->Attack = health / 2;
  Kill();
  EXPECT_EQ(Client().SpecialBuffTimes, 1);
  ASSERT_TRUE(PassUntil([this] { return monster->Stands(); }));
  EXPECT_EQ(draws.back(), "1,0,0,0,0,0,0,0,1,0");
  EXPECT_LT(monster->MaxHealth(), health);
  EXPECT_EQ(Server().BossStorageCurCount, 0);

  // Where such a buff counts, it is spent on one blow.
  Client().AttributeInfo->Attack = 1;
  Client().SetPropsCount(10003, 1);
  Tap();
  EXPECT_TRUE(PassUntil([this] { return !monster->Stands(); }, 0.5));
  EXPECT_EQ(Client().SpecialBuffType, 0);
}

TEST_F(BattlefieldTest, IsLeftInTheMiddleOfAFight) {
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  ASSERT_TRUE(PassUntil([this] { return !monster->Stands() && !draws.empty(); }));
  DataManager::Instance().ChangeServer();
  SessionFlags::InitServer = false;
  Pass(1);
  EXPECT_FALSE(Scene::Find("MainScene"));
}

// A server that refuses, delays and drops one request in twenty.
TEST_F(BattlefieldTest, RunsThroughTheNight) {
  for (auto* fault : {"refuse 2%", "delay 2 2%", "drop 1%"}) application.Server()->Fault(fault);
  for (double end = Time::Game() + 300; Time::Game() < end;) Kill();
  Events.Raise(EVENT_CHEST_AUTO_OPEN_START);
  Pass(300);
  size_t objects = Object::Alive(), before = draws.size();
  Pass(900);
  EXPECT_GT(draws.size(), before + 200);
  EXPECT_LT(Object::Alive(), objects + 100);

  application.Server()->Fault("clear");
  Pass(30);
  EXPECT_TRUE(field->IsAutoOpen());
  field->Invoke("ChestAutoOpenBtnClick", "");
  Pass(15);
  ExpectSameState();
}

}  // namespace
