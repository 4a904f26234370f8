#include "driver/Sight.h"
#include "engine/base/Format.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

// A command that brings something, the way to its button, and where the reply is shown when that
// button's screen has gone.
const struct {
  const char *command, *way, *button, *shown;
} kClaims[] = {
    {"GetMainTaskReward", "", "\"Claim\"", "RewardUIView"},
    {"FairyTravel", "open FairyUIContext \"Study Tour\"", "GoBtn", "FairyGetRewardUIView"},
    {"BuyBattleCurrencyShopItem", "open UnionAWShopUIContext\nuntil BuyBtn\nwait 0.3\ntap BuyBtn 2",
     "PurchaseBtn", "RewardUIView"},
    {"BuyDiamondShopItem",
     "open BusinessMainUIContext \"Packages\"\nuntil BuyBtn\nwait 0.3\ntap BuyBtn\n"
     "until PurchaseBtn",
     "PurchaseBtn", "RewardUIView"},
    {"UseProps",
     "open BackpackUIContext\nuntil Item10403\nwait 0.3\ntap Item10403\nuntil AddBtn\nwait "
     "0.3\ntap AddBtn",
     "ConfirmBtn", "RewardUIView"},
    {"GetTalent", "open TalentMainUIContext\nuntil CallBtn\ntap CallBtn", "CallOneBtn",
     "GenisWishGainUIView"},
    {"GetSymbol", "open DragonMasterMainUIContext\nuntil runeGetTabButton\ntap runeGetTabButton",
     "btnOpen", "RuenGetOneUIView"},
    {"GetCarouselActivityRewards", "week 3\ngive 10080 1\nopen SpecialboxUIContext", "btnOpen",
     "DragonWishGainUIView"},
    {"BuyFirstChargePack",
     "open BusinessFirstRechargeUIContext\nuntil BuyBtn\nwait 0.3\ntap BuyBtn\nuntil btnConfirm",
     "btnConfirm", "RewardUIView"},
};

struct LateRewardsTest : VeteranTest {};

TEST_F(LateRewardsTest, WhoseReplyIsLostAreShownOnceTheNewStateIsThere) {
  for (auto& each : kClaims) {
    SCOPED_TRACE(each.command);
    Play(each.way);
    Play(Format("until {0}\nwait 0.3\nserver lose {1} 1\ntap {0}\nexpect sent {1}", each.button,
                each.command));
    Play("until RewardUIView 20");
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

TEST_F(LateRewardsTest, WhoLeavesTheScreenBeforeTheReplyStillSeesWhatItBrought) {
  for (auto& each : kClaims) {
    SCOPED_TRACE(each.command);
    Play(each.way);
    Play(Format("until {0}\nwait 0.3\nserver delay {1} 1 1\ntap {0}\nexpect sent {1}", each.button,
                each.command));
    UIManager::Instance().RemoveAll();
    Play("wait 0.3");
    EXPECT_FALSE(FindVisible(each.shown));
    Play(Format("until {0} 3", each.shown));
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

}  // namespace
