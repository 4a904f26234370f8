#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "features/hero/RoleTalentItem.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/MagicCircle.h"
#include "sandbox/world/Hero.h"
#include "tests/features/talents/TalentsFixture.h"

namespace {

using testing::ElementsAre;

struct GiftedRulesTest : CleanTest {};

TEST_F(GiftedRulesTest, EveryTierCanBeOpenedAndFilled) {
  int32_t above = 0;
  for (auto& tier : RoleGiftedData::GetRoleConfigsDataList()) {
    int32_t total = 0;
    for (auto& row : tier->GiftedConfigs) {
      total += row->UpgradeCost * row->MaxLevel;
      EXPECT_EQ(tier->CostMax % row->UpgradeCost, 0) << row->Id;
    }
    EXPECT_LE(tier->NeedNum, above) << tier->GiftedLevel;
    EXPECT_GE(total, tier->CostMax) << tier->GiftedLevel;
    above = tier->CostMax;
  }
}

TEST_F(GiftedRulesTest, AValueIsAPercentageOrAWholeNumber) {
  auto row = New<GiftedConfig>();
  row->BaseAttribute = 0.5f;
  row->AddAttribute = 12.2f;
  row->BaseEffect = 0.25f;
  EXPECT_EQ(RoleGiftedData::GetBonusValue(0, row), "0%");
  EXPECT_EQ(RoleGiftedData::GetBonusValue(1, row), "50%");
  EXPECT_EQ(RoleGiftedData::GetBonusValue(2, row), "12");
  row->BonusType = BonusTypeEnum(-1);
  EXPECT_EQ(RoleGiftedData::GetBonusValue(2, row), "25%");
}

TEST_F(GiftedRulesTest, SumsBeginWithTheLearnedTypesAndLeavePassiveEffectsOut) {
  RoleGiftedData tree;
  Json::Read(R"({"AllGifted": {"10010": {"Level": 4}, "10002": {"Level": 5}, "10005": {"Level": 2},
                               "10016": {"Level": 1}, "7": {"Level": 1}}})",
             tree);
  auto sums = tree.GetCardsBonusTypeSumValues();
  EXPECT_EQ(sums.size(), 31u);
  EXPECT_EQ(sums.begin()->first, BonusTypeEnum::Strength);
  EXPECT_EQ(sums.Get(BonusTypeEnum::Hp), 300);
  using testing::FloatEq;
  EXPECT_THAT(RoleGiftedData::GetDerivedBonuses(sums),
              ElementsAre(FloatEq(0.03f), FloatEq(0.02f), 0, FloatEq(0.01f)));
}

// The veteran's tree ends in its fourth tier, which holds 10007 to 10009 and has taken 10 pages.
struct GiftedTalentsTest : TalentsFixture {
  void OpenTree() { Play("server reinit\nexpect synced\ntap RoleInfoBtn\nuntil StrongBtn"); }
  void Learn(int32_t id, int times) {
    for (int i = 0; i < times; ++i) RefusalOf("UpgradeGifted", {std::to_string(id)});
  }
  static Node* FindGiftedNode(int32_t id) {
    Node* found = nullptr;
    FindNodes("TalentContent").at(0)->EachInChildren<RoleTalentItem>([&](RoleTalentItem* item) {
      if (item->giftedConfig && item->giftedConfig->Id == id) found = item->node;
    });
    return found;
  }
};

TEST_F(GiftedTalentsTest, AnUpgradeBelongsToTheNodeOfItsReply) {
  OpenTree();
  int announced = 0;
  auto listener = Events.Register(EventOf(GameEventDef::EVENT_ROLE_TALENT_UPGRADE, 10007),
                                  [&] { ++announced; });
  Play("server delay UpgradeGifted 0.5\ntap StrongBtn\nwait 0.05\ntap StrongBtn");
  FindGiftedNode(10009)->Get<Button>()->Click();
  Play("until UpgradeParticle\nexpect NextAttText \"Combo\"\nexpect synced");
  EXPECT_TRUE(FindGiftedNode(10007)->Find("UpgradeParticle")->Active());
  EXPECT_EQ(announced, 1);
  EXPECT_THAT(Sent("UpgradeGifted"), ElementsAre("10007"));
  EXPECT_THAT(Logged("click_strengthen", "bonus"), ElementsAre("Light Feet"));
  EXPECT_THAT(Logged("click_strengthen", "score"), ElementsAre("12"));
  Play("wait 1.2\nexpect powerBar1 \"" + Utils::NumberToString(Sandbox::PowerOf(PlayerOnServer())) +
       "\"");
  Play("expect SpdText \"" + std::to_string(Server().AttributeInfo->Speed) + "\"");
}

TEST_F(GiftedTalentsTest, ALostReplyLeavesTheSelectionAsItIs) {
  OpenTree();
  FindGiftedNode(10009)->Get<Button>()->Click();
  Play("server lose UpgradeGifted 1\ntap StrongBtn\nwait 15\nexpect synced\ntap StrongBtn");
  Play("wait 0.3");
  EXPECT_THAT(Sent("UpgradeGifted"), ElementsAre("10009", "10009"));
}

TEST_F(GiftedTalentsTest, TheOpeningOfTheSixthTierIsAnnouncedOnce) {
  Learn(10007, 3);
  Learn(10008, 1);
  Learn(10011, 5);
  Learn(10010, 1);
  OpenTree();
  int announced = 0;
  auto listener =
      Events.Register(EventOf(GameEventDef::EVENT_ROLE_TALENT_ACTIVE, 10012), [&] { ++announced; });
  EXPECT_TRUE(FindGiftedNode(10012)->Find("Lock")->Active());
  Play("tap StrongBtn\nwait 0.2\ntap StrongBtn\nwait 0.2\nexpect pickedItem \"3/5\"");
  EXPECT_FALSE(FindGiftedNode(10012)->Find("Lock")->Active());
  EXPECT_EQ(announced, 1);
}

TEST_F(GiftedTalentsTest, WithoutATalentToGrowNothingIsSelected) {
  for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>()) Learn(row->Id, 5);
  OpenTree();
  Play("tap StrongBtn\nuntil \"Choose a talent first\"");
  EXPECT_FALSE(HasDot(RedPointConst::RoleInfo_Talent_Upgrade));
  EXPECT_EQ(RefusalOf("UpgradeGifted", {"10009"}), "This tier is full");
  EXPECT_EQ(RefusalOf("UpgradeGifted", {"10001"}), "It can't be raised further");
}

TEST_F(GiftedTalentsTest, AResetReturnsEveryPageAndTheirPower) {
  EXPECT_THAT(RefusalOf("UpgradeGifted", {"10010"}), testing::HasSubstr("before this one"));
  int64_t power = Sandbox::PowerOf(PlayerOnServer());
  OpenTree();
  Play("server refuse ResetAllGifted 1\ntap ResetBtn\nuntil btnConfirm\nwait 0.6\ntap btnConfirm");
  Play("wait 0.3\nexpect pickedItem \"2/5\"\ntap ResetBtn\nuntil btnConfirm\nwait 0.3");
  Play("tap btnConfirm\nuntil \"Not strengthened\"\nexpect synced");
  EXPECT_EQ(Client().GetPropsCount(Props::TalentPage), 5037);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), 24'600);
  EXPECT_LT(Client().AttributeInfo->BattleValue, power);
  EXPECT_FALSE(Sight(*FindGiftedNode(10001)).hidden);
  EXPECT_EQ(RefusalOf("ResetAllGifted"), "There is nothing to reset");
}

TEST_F(GiftedTalentsTest, EachLevelBringsPagesOnceTheTreeIsOpen) {
  Sandbox::PlaceAtLevel(PlayerOnServer(), 42);
  Sandbox::AddExp(PlayerOnServer(), 1'000'000);
  EXPECT_EQ(Server().GameData->Level, 45);
  EXPECT_EQ(PlayerOnServer().Count(Props::TalentPage), 5009);
}

TEST_F(GiftedTalentsTest, TheHeroStandsOnTheCircleThatIsWorn) {
  OpenTree();
  Client().MagicCircle = New<MagicCircle>();
  Client().MagicCircle->BattleCircleId = 10002;
  Play("tap magicCircleTabButton\ntap roleInfoTabButton\nuntil Shield");
  EXPECT_EQ(Print(FindNodes("heroPreview/circleFloor").at(0)->Get<Image>()->Sprite()),
            "circle_floor_2");
}

}  // namespace
