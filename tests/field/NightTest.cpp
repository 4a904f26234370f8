#include <fstream>

#include "data/Editing.h"
#include "driver/Script.h"
#include "engine/scene/Component.h"
#include "records/Shop.h"
#include "sandbox/Player.h"
#include "sandbox/world/Ranks.h"
#include "tests/field/FieldTest.h"

namespace {

// Looks at the game once an hour.
class Watchman : public Component {
  COMPONENT(Watchman, Component)
 public:
  struct Round {
    int64_t kills = 0;
    size_t objects = Object::Alive(), subscriptions = Events.Count(), pages = 0;
  };
  std::vector<Round> rounds;

 protected:
  void OnFrame() override {
    if (Time::Game() < next) return;
    next += 3600;
    Round round{DataManager::Instance().ServerData->MonsterIndex};
    size_t reserved;
    std::ifstream("/proc/self/statm") >> reserved >> round.pages;
    rounds.push_back(round);
  }

 private:
  double next = Time::Game() + 3600;
};
COMPONENT_SOURCE(Watchman)

constexpr int32_t kHighStage = 14;

struct NightTest : GameTest {};

// The sanitizers would take minutes over it.
TEST_F(NightTest, AnEveningAndANightOnABadNetwork) {
  auto* watchman = Node::Make("Watchman")->Add<Watchman>();
  Scene::Keep(watchman->node);
  Play("start new");
  UnlockAutoMode(*this);
  // At a low rank the level would stop at its cap, and the monsters would outgrow the hero.
  Sandbox::BeginRank(PlayerOnServer(), kHighStage);
  PlayerOnServer().PushAll();
  Script::Load("tests/field/night.txt").Play(Pilot());

  auto& client = *EditState().ServerData;
  EXPECT_EQ(StateOf(client), StateOf(Server()));
  EXPECT_TRUE(client.GameData->TempEquipments.empty());
  auto& rounds = watchman->rounds;
  ASSERT_EQ(rounds.size(), 8u);
  EXPECT_GT(rounds[7].kills, rounds[6].kills + 1000);
  EXPECT_LT(rounds[7].objects, rounds[0].objects + 500);
  EXPECT_LT(rounds[7].subscriptions, rounds[0].subscriptions + 10);
  EXPECT_LT(rounds[7].pages, rounds[0].pages + 1000);
}

struct EveningTest : VeteranTest {
  UIManager& ui = UIManager::Instance();

  std::vector<std::string> OpenScreens() {
    std::vector<std::string> names;
    for (auto& each : ui.Contexts())
      if (each && each->GetView()) names.emplace_back(each->Class().name);
    return names;
  }
};

TEST_F(EveningTest, NothingInterruptsWhoeverIsOnOtherScreens) {
  Play(R"(wait 1
          give 10003 -4900
          open ShanGuUIContext
          until ShanGuListItem0
          wait 0.3
          tap ShanGuListItem0/Middle/packItem
          until SnatchBtn2
          wait 0.3
          tap SnatchBtn2
          gone ShanGuItemDetailUIView
          tap CloseBtn
          wait 0.5
          tap ChestAutoOpenBtn
          until ChestAutoOpenUIView
          wait 0.3
          tap CheckBoxPower
          tap CommitBtn)");
  auto offer = New<LimitGiftPack>();
  offer->Id = 6001;
  offer->EndTime = 7200;
  for (std::string button : {"SettingBtn", "MailBtn", "ShopBtn", "EventsBtn", "RoleInfoBtn",
                             "DragonBtn", "TerritoryBtn", "FuBenBtn", "PkBtn", "UnionBtn"}) {
    while (ui.TopScreen()) {
      ui.RemoveAll();
      Pass(0.1);
    }
    Play("tap " + button + "\nwait 2");
    auto open = OpenScreens();
    EXPECT_FALSE(open.empty()) << button;
    EditPlayer().GiftPacks = {offer};
    Events.Raise(GameEventDef::EVENT_GIFTPACKS_CHANGE);
    Events.Raise(GameEventDef::EVENT_TASK_UPDATE);
    Play("wait 40\nskip 10m\nwait 10");
    EXPECT_EQ(OpenScreens(), open) << button;
  }
  EXPECT_GT(Sent("BuildEquipment").size(), 60u);
}

}  // namespace
