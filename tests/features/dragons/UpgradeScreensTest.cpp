#include "driver/Sight.h"
#include "features/dragons/DragonSlotPopupUIView.h"
#include "features/dragons/DragonUpgradeUIView.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct UpgradeScreensTest : VeteranTest {
  // Some of the veteran's dragons.
  static constexpr int32_t kDeployed = 1, kPartner = 2, kYoung = 3, kPyre = 4, kLocked = 6;

  static Ptr<DragonDetail> Dragon(int32_t id) { return Client().DragonData->Find(id); }
  void OpenUpgrade(int32_t id) {
    UIManager::Instance().Close<DragonUpgradeUIContext>();
    UIManager::Instance().Open<DragonUpgradeUIContext>(id);
    Pass(0.1);
  }
  void OpenMenu(int32_t id, int32_t type, Node* tapped = nullptr) {
    UIManager::Instance().Open<DragonSlotPopupUIContext>(id, Ref<Node>(tapped), type, kDeployed);
    Pass(0.1);
  }
};

TEST_F(UpgradeScreensTest, TheExactPriceUpgradesAndAResetRedraws) {
  auto& player = PlayerOnServer();
  player.Add(Props::DragonHoney,
             Dragon(kPyre)->UpgradePropsCount - 1 - player.Count(Props::DragonHoney));
  OpenUpgrade(kPyre);
  Play(R"(until stars/Star5
          tap UpgradeBtn
          until "Where to Find It"
          wait 0.5
          tap BackpackPropsGuideUIView/btnMask
          gone BackpackPropsGuideUIView
          give 10011 1
          wait 0.1
          tap UpgradeBtn
          until "80%"
          expect LvText 20
          tap ResetBtn
          until GenieResetUIView
          wait 0.3
          tap ResetBtn
          until "70%"
          expect synced)");
  EXPECT_EQ(Sent("UpgradeDragon").size(), 1u);
}

TEST_F(UpgradeScreensTest, LockedYoungAndFullyStarredDragonsAreRefused) {
  OpenUpgrade(kLocked);
  for (std::string button : {"ResetBtn", "LetGoBtn"})
    Play("tap " + button + "\nuntil \"Take off this dragon's lock\"\ngone \"The locked dragon\"");
  OpenUpgrade(kYoung);
  Play("tap ResetBtn\nuntil \"It is at its first level already\"");
  Dragon(kYoung)->Star = 40;
  Play("tap EatBtn\nuntil \"It has all its stars\"");
}

TEST_F(UpgradeScreensTest, ATwinThatIsWastedAndAPartnerIsAskedAboutTwice) {
  Server().DragonData->Find(kYoung)->Star = 2;
  Server().DragonData->Find(kPyre)->CooperateId = kYoung;
  Play("server reinit\nwait 0.1");
  OpenUpgrade(kDeployed);
  Play(R"(tap EatBtn
          until DragonDetailBelow
          wait 0.3
          tap DragonDetailBelow/AddClickListener
          tap SelectDragonItem1
          tap SelectDragonContainerConfirmBtn
          server delay DevourDragon 0.9 1
          tap UpgradeBtn
          until btnConfirm
          wait 0.3
          tap btnConfirm
          until "Rime is the co-op partner of Pyre"
          wait 0.5
          tap btnConfirm
          wait 0.6
          tap UpgradeBtn
          until DragonEatSuccessUIView
          expect synced)");
  EXPECT_THAT(Sent("DevourDragon"), ElementsAre("1,3"));
}

TEST_F(UpgradeScreensTest, ASaleClosesTheScreen) {
  OpenUpgrade(kYoung);
  Play(
      "tap LetGoBtn\nuntil SellBtn\nwait 0.3\ntap SellBtn\ngone DragonUpgradeUIView\nexpect "
      "synced");
  EXPECT_FALSE(Dragon(kYoung));
}

TEST_F(UpgradeScreensTest, TheMenuGivesItsRoleAndOutlastsARefusal) {
  OpenMenu(kPyre, 2);
  Play(R"(gone UpBtn 0
          server refuse SetupCooperateDragon 1
          tap Up2Button
          wait 0.6
          tap Up2Button
          expect sent SetupCooperateDragon "1,4"
          gone DragonSlotPopupUIView)");
  OpenMenu(kPyre, 1);
  Play("gone SlotBackground/QualityIcon 0\ntap UpBtn\ngone DragonSlotPopupUIView\nexpect synced");
  EXPECT_EQ(Client().DragonData->InBattleDragonId, kPyre);
}

TEST_F(UpgradeScreensTest, ADragonThatHasTheRoleCanOnlyBeUpgraded) {
  Node* tapped = FindVisible("EventsBtn");
  for (auto [id, type] : {std::pair(kDeployed, 1), std::pair(kPartner, 2)}) {
    OpenMenu(id, type, tapped);
    EXPECT_NEAR(FindVisible("SlotBackground")->Position().y, tapped->Position().y, 0.01);
    EXPECT_FALSE(FindVisible(type == 1 ? "UpBtn" : "Up2Button")->Get<Button>()->Interactable());
    Play(R"(until SlotBackground/QualityIcon 0
            tap UpgradeBtn
            until DragonUpgradeUIView
            gone DragonSlotPopupUIView 0
            tap CloseBtn)");
  }
}

TEST_F(UpgradeScreensTest, TheBagExplainsSkillLevelsAndEntries) {
  auto& kind = *Dragon(kDeployed)->GetConfig();
  kind.SkillLevels = {1, 20, 40};
  kind.SkillAttackInit = 1;
  kind.SkillAttackAdd = 0.2f;
  kind.SkillAttackInit2 = 0.5f;
  kind.SkillAttackAdd2 = 0.075f;
  Play(R"(tap DragonBtn
          until PopupClick
          wait 0.3
          tap SkillLevelBtn
          until level3UnlockText
          expect level1UnlockText "From the start"
          expect level3UnlockText "level 40"
          expect level3SkilldescText "140%"
          expect level3SkilldescText "65%"
          gone level4UnlockText 0
          wait 0.3
          tap panel/CloseBtn
          tap SkillDetailBtn
          until Content/item
          wait 0.3
          tap item/Background 13
          until "Attack +6%"
          expect AmountText "Lv10")");
}

}  // namespace
