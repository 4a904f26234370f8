/*
 * Tests the looks a player can wear, first through the screen and then, in WardrobeTest, by the
 * server's rules alone. A look is picked, bought, raised and used by scripted taps, and the tests
 * compare what the preview, the figure on the battlefield and the server's save make of it.
 * Outfits are recognised by the parts a skeleton draws, not by a name, which is what PartsOf and
 * Wears are for. Several tests change the save or the client state directly, and most of these do
 * so before the screen opens, since it reads the state then.
 */
#include <algorithm>
#include <set>

#include "driver/Sight.h"
#include "engine/anim/Figures.h"
#include "engine/scene/Node.h"
#include "features/appearance/AppearanceUIView.h"
#include "foundation/config/Props.h"
#include "net/commands/Profile.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Looks.h"
#include "sandbox/world/Ranks.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct AppearanceTest : VeteranTest {
  // Confirms the purchase of the picked look and ends with the tap. What to wait for is left to
  // the caller, because the server may accept, refuse or delay it.
  const std::string kUnlock = "tap UnlockBtn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm";
  void Open() { Play("open AppearanceUIContext\nuntil SkinItem\nwait 0.3"); }

  // Texture coordinates tell which parts are drawn, whatever the pose or place of the figure. A
  // set drops the repeats, so two figures can be compared by their parts.
  static std::set<std::pair<float, float>> PartsOf(Skeleton& figure) {
    std::set<std::pair<float, float>> corners;
    for (auto& corner : figure.Draw().vertices) corners.emplace(corner.u, corner.v);
    return corners;
  }
  static auto PartsOf(const char* skin, const char* weapon) {
    SkeletonRef data;
    Parse("hero", data);
    Skeleton hero;
    hero.Reset(data);
    hero.SetSkin(skin);
    hero.SetAttachment("weapon", weapon);
    return PartsOf(hero);
  }
  // Parts that all outfits share, such as the blinking eyes, aren't compared.
  static bool Wears(const char* figure, const char* skin, const char* weapon) {
    auto shown = PartsOf(FindNodes(figure).at(0)->Get<Figure>()->State());
    // Corners that the plain outfit draws too are let through, so what decides is the parts that
    // belong to the wanted skin and weapon.
    auto shared = PartsOf("boy_traveller", "");
    return std::ranges::all_of(PartsOf(skin, weapon), [&](auto& corner) {
      return shared.contains(corner) || shown.contains(corner);
    });
  }
  static Image* ImageOf(const char* path) { return FindNodes(path).at(0)->Get<Image>(); }
};

TEST_F(AppearanceTest, ALookIsTriedOnAtOnceAndWornOnTheBattlefieldOnlyAfterUse) {
  Open();
  Play("tap ActivityTab\ngone UpgradeBtn 0\ntap SkinItem");
  EXPECT_TRUE(Wears("SkinSkeletonGraphic", "boy_frost", "sword"));
  // Picking changes the preview alone; the figure on the battlefield keeps its outfit until OKBtn
  // is tapped.
  EXPECT_TRUE(Wears("hero", "boy_stargazer", "sword"));
  Play("tap OKBtn\nuntil inUse\ntap WeaponTab\ntap SkinItem 3");
  EXPECT_TRUE(Wears("SkinSkeletonGraphic", "boy_frost", "axe"));
  Play(kUnlock + "\nuntil OKBtn\ntap OKBtn\nuntil inUse");
  EXPECT_TRUE(Wears("hero", "boy_frost", "axe"));

  Play("tap TabBtn1\ndrag looks 0 -900\nwait 1\ntap AvatarUI 2\ntap OKBtn\nuntil inUse");
  Play("tap FrameTab\ntap AvatarUI 5\ntap OKBtn\nuntil inUse\nexpect synced");
  EXPECT_EQ(ImageOf("AvatorUI/RoleIcon")->Sprite()->name, "avatar_panda");
  EXPECT_EQ(ImageOf("AvatorUI/BoxIcon")->Sprite()->name, "avatar_frame_frost");
  EXPECT_EQ(ImageOf("PickAvatarUI/RoleIcon")->Sprite()->name, "avatar_panda");
  Play("tap TabBtn0\nexpect pane Axe");
}

TEST_F(AppearanceTest, WhoeverReturnsToTheOutfitOfHisRankGetsTheNextOne) {
  constexpr int32_t kFrostRanger = 101;
  auto wear = [this](int32_t outfit) {
    Commands::UseAppearance(outfit);
    Pass(0.3);
    EXPECT_EQ(Client().Outward, outfit);
  };
  // The rank changes on the server, and the push brings the client the new state; without it the
  // client wouldn't hear of the promotion here.
  auto promote = [this] {
    Sandbox::BeginRank(PlayerOnServer(), Server().GameData->Stage + 1);
    PlayerOnServer().Push("UpgradeTask", Server().UpgradeTask);
    Play("wait 0.3\nexpect synced");
  };
  int32_t rank = Client().GameData->Stage;
  wear(kFrostRanger);
  // Outfits of ranks have the number of the rank. Worn again, this one moves on to rank + 1 with
  // the promotion, while the chosen outfit 101 stays through the next one.
  wear(rank);
  promote();
  EXPECT_EQ(Client().Outward, rank + 1);
  wear(kFrostRanger);
  promote();
  EXPECT_EQ(Client().Outward, kFrostRanger);
}

TEST_F(AppearanceTest, TheOutfitOfTheRankIsNoChoiceForGoodInAnOlderSave) {
  // Set by hand in the save. The arrival steps, run once more, have to take it back.
  Server().IsSelectOutward = true;
  Sandbox::Arrival::RunAll(PlayerOnServer());
  EXPECT_FALSE(Server().IsSelectOutward);
}

TEST_F(AppearanceTest, TheDotLeadsToAnAvatarThatIsDarkUntilItIsUnlocked) {
  auto countDark = [] {
    return std::ranges::count_if(FindNodes("AvatarUI/RoleIcon"), [](Node* icon) {
      return icon->Get<Image>()->GetColor() != Color{1, 1, 1};
    });
  };
  Open();
  Play("tap TabBtn1\nuntil AvatarItem/Node/RedPoint\ntap AvatarUI 4\nexpect pane \"Hatchling\"");
  // The number of locked avatars depends on the save, so the test compares before and after: a
  // purchase lights up exactly one.
  auto locked = countDark();
  Play(kUnlock + "\nuntil UpgradeBtn");
  EXPECT_EQ(countDark(), locked - 1);
}

TEST_F(AppearanceTest, WhoHasChosenNoOutfitTriesAWeaponInTheClothesOfHisRank) {
  Client().Outward = 0;
  Open();
  Play("tap WeaponTab\ntap SkinItem 3");
  EXPECT_TRUE(Wears("SkinSkeletonGraphic", "boy_stargazer", "axe"));
}

TEST_F(AppearanceTest, TheWeaponOfTheClassIsWornUntilAnotherIsChosen) {
  for (auto [roleType, weapon] : {std::pair(10001, "Sword"), {10002, "Staff"}}) {
    Client().RoleType = roleType;
    Client().Arms = 0;
    Open();
    Play(fmt::format("tap WeaponTab\nuntil inUse\nexpect pane {}", weapon));
    // Closes the screen, so that the next class gets a newly built one and not the old page.
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(AppearanceTest, TheScreenAsksForLooksThatWereGrantedSinceTheLogin) {
  Pass(3);
  // Granted behind the client's back, after login. The screen's own request brings the look, and
  // its reply is delayed so that it arrives while the screen is already in use.
  Sandbox::GrantLook(PlayerOnServer(), 1305);
  Play(R"(server delay GetAppearanceData 0.5 1
          open AppearanceUIContext
          until TabBtn2
          wait 0.3
          tap TabBtn2
          wait 0.5
          tap MedalTab
          expect OwnText "2/3"
          tap TitleIconItem 2
          expect OverTimeText "Days left: 7"
          tap SpecialTab
          expect pane "First of the Vale"
          gone OKBtn 0
          tap TitleIconItem 3
          expect UnlockText "Comes at level 180"
          gone UnlockBtn 0)");
}

TEST_F(AppearanceTest, ALookThatEndsWhileItIsPickedLosesItsButton) {
  Open();
  Play("tap TabBtn2\ntap MedalTab\ntap TitleIconItem\nuntil OKBtn 0.1\nskip 7d\ngone OKBtn 1");
}

TEST_F(AppearanceTest, TapsOnAvatarsAndWeaponsAreReported) {
  std::vector<std::string> events;
  // Declared after the list it fills, so it is destroyed first.
  AnalyticsWatch watch([&](auto& name, auto& values) {
    if (name.ends_with("_info"))
      events.push_back(name + " " + values.Get("rarity") + " " + values.Get("id") + " " +
                       values.Get("status"));
  });
  Open();
  Play("tap SkinItem\ntap WeaponTab\ntap SkinItem 3\ntap TabBtn1\ntap AvatarUI 2");
  // The outfit tap adds no entry here. Two spaces after arm_info mean that the event carries no
  // rarity.
  EXPECT_THAT(events, ElementsAre("arm_info  902 lock", "character_info 2 322 False"));
}

TEST_F(AppearanceTest, FaultsOfTheServerLeaveTheScreenUsable) {
  Pass(3);
  Play(R"(server null GetAppearanceData 1
          open AppearanceUIContext
          wait 1
          gone pane 0
          tap TabBtn0
          tap ActivityTab
          tap SkinItem 2
          server refuse ActivateAppearance 1)");
  Play(kUnlock);
  Play(R"(until "Refused by order"
          gone OKBtn 0
          wait 0.6
          server delay ActivateAppearance 1 1)");
  Play(kUnlock);
  Play("wait 0.6\ntap UnlockBtn\nwait 0.1");
  // One is the refused purchase, the other the delayed one. The tap made while the latter was
  // under way has sent nothing.
  EXPECT_EQ(Sent("ActivateAppearance").size(), 2u);
  Play(R"(until UpgradeBtn
          server reorder UpgradeAppearance 1
          tap UpgradeBtn
          until btnConfirm
          wait 0.3
          tap btnConfirm
          wait 0.5)");
  Play("expect UpgradeBtn 100");
  Play("server delay UseAppearance 1 1\ntap OKBtn\nwait 0.1");
  // Closes the screen before the delayed reply arrives; the outfit has to change all the same.
  UIManager::Instance().Close<AppearanceUIContext>();
  Play("wait 2\nexpect synced");
  EXPECT_EQ(Client().Outward, 102);
}

TEST_F(AppearanceTest, AStateWithoutLooksKeepsThoseThatAreKnown) {
  Server().AppearanceUnlockDict = nullptr;
  Play("server reinit\nwait 0.1");
  EXPECT_TRUE(Client().AppearanceUnlockDict.contains(101));
}

struct WardrobeTest : Serving<NewPlayerTest> {
  bool Owns(int32_t id) { return Server().AppearanceUnlockDict.contains(id); }
};

TEST_F(WardrobeTest, TheServerSellsRaisesAndDressesOnlyByTheRules) {
  EXPECT_EQ(RefusalOf("ActivateAppearance", {"101"}), "Not enough items");
  EXPECT_EQ(RefusalOf("ActivateAppearance", {"1305"}), "This look isn't for sale");
  EXPECT_EQ(RefusalOf("UseAppearance", {"606"}), "Unlock this look first");
  EXPECT_EQ(RefusalOf("UpgradeAppearance", {"101"}), "Unlock this look first");
  EXPECT_EQ(RefusalOf("UpgradeAppearance", {"301"}), "This look can't rise any further");
  EXPECT_EQ(RefusalOf("UseAppearance", {"99999"}), "No such look");

  // Adds the difference, so that the player has exactly 400. Purchase and rise use them up
  // together, and the refused second purchase costs nothing, or the rise would fail.
  PlayerOnServer().Add(Props::StarDiamonds, 400 - PlayerOnServer().Count(Props::StarDiamonds));
  EXPECT_EQ(RefusalOf("ActivateAppearance", {"101"}), "");
  EXPECT_EQ(RefusalOf("ActivateAppearance", {"101"}), "You own this look");
  EXPECT_EQ(RefusalOf("UseAppearance", {"606"}), "");
  EXPECT_EQ(RefusalOf("UpgradeAppearance", {"101"}), "");
  EXPECT_EQ(PlayerOnServer().Count(Props::StarDiamonds), 0);
  EXPECT_FLOAT_EQ(Server().AttributeInfo->AttackBonus, 0.03f);

  int64_t life = Server().AttributeInfo->Hp;
  Sandbox::GrantLook(PlayerOnServer(), 321);
  // The look gives 200 and the trait a tenth of it, 20.
  EXPECT_EQ(Server().AttributeInfo->Hp, life + 220) << "with a tenth by the trait";
}

TEST_F(WardrobeTest, LevelsDragonsAndFairiesEarnLooks) {
  EXPECT_TRUE(Owns(1) && Owns(301) && Owns(601) && Owns(901));
  EXPECT_FALSE(Owns(311) || Owns(322) || Owns(332));
  Server().GameData->Level = 10;
  Sandbox::PutIntoBag(PlayerOnServer(), Sandbox::MakeDragon(10001));
  Server().Talent->AllTalents[10003]->Level = 1;
  // Level, dragon and fairy are changed directly, so the looks they earn are handed out by this
  // call. The check after next shows that the following looks aren't given along with them.
  Sandbox::UpdatePower(PlayerOnServer());
  EXPECT_TRUE(Owns(311) && Owns(322) && Owns(332));
  EXPECT_FALSE(Owns(312) || Owns(323) || Owns(333));
}

TEST_F(WardrobeTest, ATimedLookStartsAnewWhenGrantedAgainAndTakesItsBonusAway) {
  // The look lasts 7 days. Granted again on day 3, it ends on day 10: it is still there on day 9,
  // past the first end on day 7, and gone a day later. Adding up both terms would keep it until
  // day 14.
  Sandbox::GrantLook(PlayerOnServer(), 1305);
  Play("skip 3d\nwait 0.1");
  Sandbox::GrantLook(PlayerOnServer(), 1305);
  Play("skip 6d\nwait 0.1");
  EXPECT_FLOAT_EQ(Client().AttributeInfo->AttackBonus, 0.05f);
  Play("skip 1d\nwait 0.1");
  EXPECT_FALSE(Owns(1305));
  EXPECT_EQ(Client().AttributeInfo->AttackBonus, 0);
  Play(R"(tap MailBtn
          until EmailListUIView
          wait 0.3
          scroll "A title has run out"
          tap "A title has run out"
          until "First of the Vale" 2)");
}

}  // namespace
