#include <algorithm>
#include <set>

#include "data/Editing.h"
#include "driver/Sight.h"
#include "engine/base/Format.h"
#include "engine/ui/Text.h"
#include "progress/guide/GuideManager.h"
#include "records/Settings.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

// A command that brings something, the way to its button, and where the reply is shown when that
// button's screen has gone.
const struct {
  const char *command, *way, *button, *shown;
  const char* afterLoss = "RewardUIView";
} kClaims[] = {
    {"GetMainTaskReward", "count BuildEquipmentTimes 60", "\"Claim\"", "RewardUIView"},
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
    {"BuyDragon", "open DragonMainUIContext\nwait 1\ntap \"Capture\"", "BuyBtn",
     "DragonRewardUIView", "DragonRewardUIView"},
    {"UseProps", "give 10404 1\nopen BackpackUIContext\nuntil Item10404\nwait 0.3\ntap Item10404",
     "ConfirmBtn", "RewardUIView", "DragonRewardUIView"},
    {"UseProps", "give 10406 1\nopen BackpackUIContext\nuntil Item10406\nwait 0.3\ntap Item10406",
     "ConfirmBtn", "RuneInscriptRewardUIView", "RuneInscriptRewardUIView"},
    {"MergeInscript", "open RuneInscriptUIContext 0 1 10005", "btnMerge",
     "RuneInscriptRewardUIView", "RuneInscriptRewardUIView"},
    // The equipment that it brings asks for the player last.
    {"BuyFirstChargePack",
     "open BusinessFirstRechargeUIContext\nuntil BuyBtn\nwait 0.3\ntap BuyBtn\nuntil btnConfirm",
     "btnConfirm", "RewardUIView"},
};

struct LateRewardsTest : VeteranTest {
  // The automatic mode asks about no piece.
  static void LetTheHeroGoOn() {
    EditSettings().ChestAutoSetting->quality = 99;
    GuideHooks::SwitchAutoForging(true);
  }
  static bool IsListed(const std::string& item, const std::string& count) {
    return std::ranges::any_of(FindNodes("PropsItemContainer/PropObject"), [&](Node* cell) {
      std::set<std::string> texts;
      cell->EachInChildren<Text>([&](Text* each) { texts.insert(each->GetText()); });
      return cell->Active() && texts.contains(item) && (count.empty() || texts.contains(count));
    });
  }
};

TEST_F(LateRewardsTest, WhoseReplyIsLostAreShownOnceTheNewStateIsThere) {
  for (auto& each : kClaims) {
    SCOPED_TRACE(each.command);
    Play(each.way);
    Play(Format("until {0}\nwait 0.3\nserver lose {1} 1\ntap {0}\nexpect sent {1}", each.button,
                each.command));
    Play(Format("until {0} 20", each.afterLoss));
    EXPECT_FALSE(FindVisible("\"The answer got lost\""));
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

// The pushes have come before the line is given up. Meanwhile the automatic mode uses drumsticks.
TEST_F(LateRewardsTest, AllThatALostCommandHasBroughtIsListedWhileTheHeroGoesOn) {
  const struct {
    const char *command, *way, *button, *item;
    const char* count = "";  // none where the fight decides
  } kCommands[] = {
      {"GetMilitaryRankDailySalary", "tap TuPoBtn", "GetBtn", "Gem", "160"},
      {"GetUpgradeTaskReward", "tap TuPoBtn", "TaskItemTupoTwo", "Gem", "170"},
      {"GetMainTaskReward", "count BuildEquipmentTimes 60", "\"Claim\"", "Drumstick", "44"},
      {"StartAdventureBattle", "tap AdventureBtn", "BtnChallenge", "Dragon Honey", "3"},
      {"StartResDungeonChallenge", "open EggDungeonUIContext", "DragonKingBattleBtn6", "Gem", "30"},
      {"StartDamageDungeon", "open GenieDungeonUIContext", "BattleBtn", "Dragon Honey"},
      {"GetPvPBattleData", "open PvPChallengeUIContext", "challengeBtn", "Enhancing Stone", "2"},
      {"QuickChallengeDungeonTower", "skip 1d\nopen DungeonMainUIContext", "btnPass", "Gem", "36"},
  };
  Play("wait 1");
  LetTheHeroGoOn();
  for (auto& each : kCommands) {
    SCOPED_TRACE(each.command);
    Play(Format("{0}\nuntil {1}\nwait 0.5\nserver lose {2} 1\ntap {1}\nexpect sent {2}", each.way,
                each.button, each.command));
    Play("until RewardUIView 20\nwait 0.3");
    EXPECT_TRUE(IsListed(each.item, each.count));
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

TEST_F(LateRewardsTest, OfTwoCommandsTheListHasOnlyWhatHasntBeenShown) {
  const std::string quest =
      "count BuildEquipmentTimes 60\nuntil \"Claim\"\nwait 0.3\nserver lose GetMainTaskReward 1\n"
      "tap \"Claim\"\nexpect sent GetMainTaskReward\nwait 3.5\n";
  const std::string salary =
      "server {0} GetMilitaryRankDailySalary {1}\ntap TuPoBtn\nuntil GetBtn\nwait 0.5\ntap GetBtn\n"
      "expect sent GetMilitaryRankDailySalary\n";
  const struct {
    const char* order;
    std::string steps;
    const char* gems;  // 80 for the quest, and 160 for the salary
  } kCases[] = {{"both are lost", quest + Format(salary, "lose", 1), "240"},
                {"the second is answered", quest + Format(salary, "reorder", 1) + "wait 1", "80"},
                {"the second is answered long after its push",
                 quest + Format(salary, "delay", "1 1") + "give 10002 500\nwait 2", "80"},
                {"the first is answered last",
                 Format(salary, "delay", "6 1") + "wait 3.2\ntap CloseBtn\n" + quest, "80"}};
  for (auto& each : kCases) {
    SCOPED_TRACE(each.order);
    Launch();
    Play("start veteran\nwait 1\n" + each.steps);
    UIManager::Instance().RemoveAll();
    Play("until RewardUIView 20\nwait 0.3");
    EXPECT_TRUE(IsListed("Gem", each.gems));
    EXPECT_TRUE(IsListed("Drumstick", "44"));
  }
}

// The player has seen a list of what the hero has found, and the server only gets to the claim
// then.
TEST_F(LateRewardsTest, WhatALateAnswerHasBroughtIsListedAfterAnotherList) {
  Play("wait 1");
  LetTheHeroGoOn();
  Play("count BuildEquipmentTimes 60\nuntil \"Claim\"\nserver delay GetMainTaskReward 16 1");
  Play("tap \"Claim\"\nuntil RewardUIView 15\nwait 0.3");
  EXPECT_FALSE(FindVisible("\"Gem\""));
  UIManager::Instance().RemoveAll();
  Play("until RewardUIView 10\nwait 0.3");
  EXPECT_TRUE(IsListed("Gem", "80"));
  UIManager::Instance().RemoveAll();
  EXPECT_FALSE(PassUntil([] { return FindVisible("\"Gem\""); }, 10));
}

TEST_F(LateRewardsTest, WhatIsSeenAnywayNeedsNoWordAndALostDuelSaysSo) {
  for (auto* tap :
       {"wait 1\nserver lose BuildEquipment 1\nalways tap Egg\nexpect sent BuildEquipment\n"
        "never tap Egg",
        "give 10001 9999999\nopen DragonEggUpgradeUIContext\nuntil UpgradeBtn\n"
        "wait 0.5\nserver lose UpgradeBuildingDeviceLevel 1\ntap UpgradeBtn"}) {
    Play(tap);
    EXPECT_FALSE(PassUntil([] { return FindVisible("\"The answer got lost\""); }, 15)) << tap;
    UIManager::Instance().RemoveAll();
  }
  Server().GameData->Equipments = kEmpty;
  Play("open PvPChallengeUIContext\nuntil challengeBtn\nwait 0.5");
  Play("server lose GetPvPBattleData 1\ntap challengeBtn 5\nuntil \"You lost that fight\" 20");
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

TEST_F(LateRewardsTest, WhatAVideoHasBroughtWaitsUntilThePlayerLeavesWhereHeHasGoneOnTo) {
  Play("tap RoleInfoBtn\nuntil runeGetTabButton\nwait 0.3\ntap runeGetTabButton\nuntil btnFree");
  Play("wait 0.3\ntap btnFree\nuntil VideoCollectBtn 7\nserver delay GetSymbolByAd 2 1");
  Play("tap VideoCollectBtn\nwait 0.2\ntap closeBtn\nwait 0.2\ntap SettingBtn");
  Play("expect sent GetSymbolByAd\nwait 3\ngone RuenGetOneUIView 0");
  Play("tap CloseBtn\nuntil RuenGetOneUIView 1");
}

TEST_F(LateRewardsTest, AnAnswerThatComesJustAfterItWasGivenUpNeedsNoWarning) {
  Play("count BuildEquipmentTimes 60\nuntil \"Claim\"\nserver delay GetMainTaskReward 10.5 1");
  Play("tap \"Claim\"\nuntil RewardUIView 12");
  EXPECT_FALSE(PassUntil([] { return FindVisible("\"The answer got lost\""); }, 5));
}

TEST_F(LateRewardsTest, SeveralDragonsAreListedAndAClaimThatNeverArrivedSaysSo) {
  for (auto& [fault, shown] :
       {std::pair("drop", "\"The answer got lost\""), std::pair("lose", "RewardUIView")}) {
    SCOPED_TRACE(fault);
    Play("open BackpackUIContext\nuntil Item10404\nwait 0.3\ntap Item10404\nuntil RandomCountAdd");
    Play("wait 0.3\ntap RandomCountAdd");
    Play(Format("server {0} UseProps 1\ntap ConfirmBtn\nexpect sent UseProps \"10404,2\"", fault));
    Play(Format("until {0} 20\nwait 1\ngone DragonRewardUIView 0", shown));
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

// The server shows what a mail holds with a push of its own.
TEST_F(LateRewardsTest, AClaimThatTheServerShowsIsSeenOnceAlsoWhenAllOfItsAnswerIsLost) {
  for (auto* lost : {"", "server garble AssertsUpdate 1\nserver garble AssertsGet 1\n"}) {
    SCOPED_TRACE(lost);
    Play(Format("open EmailDetailUIContext \"{0}\"\nuntil ReceiveBtn\nwait 0.3\n{1}", *lost ? 4 : 3,
                lost));
    Play("server lose ReceiveMail 1\ntap ReceiveBtn\nuntil RewardUIView 20\nuntil \"Drumstick\"");
    UIManager::Instance().RemoveAll();
    EXPECT_FALSE(PassUntil(
        [] { return FindVisible("RewardUIView") || FindVisible("\"The answer got lost\""); }, 20));
  }
}

TEST_F(LateRewardsTest, WhatComesWithTimeIsNoGainOfALostCommand) {
  Play("wait 1\nskip 2h\ntap RoleInfoBtn\nuntil StrongBtn\nwait 0.5\nserver lose UpgradeGifted 1");
  Play("tap StrongBtn\nuntil \"The answer got lost\" 20\ngone RewardUIView 0");
}

TEST_F(LateRewardsTest, ADialogThatClosesLongAfterALossSaysWhy) {
  Play("week 3\ngive 10080 1\nopen SpecialboxUIContext\nuntil btnOpen\nwait 0.3");
  Play("server lose GetCarouselActivityRewards 1\ntap btnOpen\nuntil RewardUIView 20");
  Play("skip 1w\nuntil \"The event is over\" 3");
}

TEST_F(LateRewardsTest, ADialogWhoseDeedWasDoneUnseenClosesWithoutAWord) {
  const struct {
    const char *command, *dialog, *button, *word;
  } kDeeds[] = {
      {"SellDragon", "GenieSellUIContext 10", "SellBtn", "\"This is no longer there\""},
      {"ResetDragonLevel", "GenieResetUIContext 4", "ResetBtn", "\"lowest level\""},
  };
  for (auto& each : kDeeds) {
    SCOPED_TRACE(each.command);
    Play(Format("open {1}\nuntil {2}\nwait 0.3\nserver lose {0} 1\ntap {2}\nexpect sent {0}",
                each.command, each.dialog, each.button));
    EXPECT_FALSE(PassUntil([&] { return FindVisible(each.word); }, 20));
    Play(Format("gone {0} 0", each.button));
    EXPECT_TRUE(FindVisible("RewardUIView"));
    UIManager::Instance().RemoveAll();
  }
}

}  // namespace
