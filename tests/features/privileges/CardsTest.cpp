/*
 * Checks the monthly, lifelong and weekly cards: who may buy and claim, which limits and speeds
 * they raise, and when they end. Rules of the server are tested with Serve, which throws a
 * Refusal; purchases that the client must know of go through Commands instead. Serving a claim
 * directly therefore leaves the client unaware of it, which one test uses to stand for a lost
 * reply. The last fixture answers the client's packets by hand.
 */
#include "data/MonthlyCards.h"
#include "data/SettingDataManager.h"
#include "engine/base/Texts.h"
#include "field/FieldEvents.h"
#include "foundation/config/Props.h"
#include "net/commands/Shop.h"
#include "records/Chat.h"
#include "records/Common.h"
#include "records/Settings.h"
#include "records/Shop.h"
#include "sandbox/world/Chat.h"
#include "tests/Serving.h"
#include "tests/net/GameServer.h"

namespace {

using Sandbox::Refusal;

struct CardsTest : Serving<VeteranTest> {
  Sandbox::Player& player = PlayerOnServer();

  // Lifelong cards must be bought in order, since 712 is refused without 711, so the loop climbs
  // from the first to the given one. It returns only once the reward windows are gone and can't
  // cover what the test opens next.
  void BuyLifelongUpTo(int32_t last) {
    for (int32_t level = 711; level <= last; ++level) Commands::BuyLifelongCard(1, level);
    Play("always tap RewardUIView/CloseBtn\nwait 1\ngone RewardUIView");
  }
};

TEST_F(CardsTest, WhatThePlayerHasNoRightToIsRefusedAndCostsNothing) {
  const std::pair<const char*, Sandbox::Words> cases[] = {
      {"BuyLifelongCard", {"1", "712"}}, {"BuyLifelongCard", {"1", "701"}},
      {"BuyLifelongCard", {"0", "711"}}, {"DragonCrystalPay", {"702"}},
      {"GetMonthlyCardDailyReward", {}}, {"GetLifelongCardDailyReward", {}},
      {"GetGenieCardDailyReward", {}},   {"GetDragonCardDailyReward", {}}};
  int64_t before = player.Count(Props::StarDiamonds);
  for (auto& [command, arguments] : cases)
    EXPECT_THROW(Serve(command, arguments), Refusal) << command;
  EXPECT_EQ(player.Count(Props::StarDiamonds), before);
}

// The first pass must be accepted in full, as a refusal would end the test. The arrival is run in
// between to show that coming back on the same day renews neither a sale nor a daily reward.
TEST_F(CardsTest, ACardIsSoldOnceAndPaysOnceADay) {
  const std::pair<const char*, Sandbox::Words> cases[] = {
      {"BuyMonthlyCard", {"1"}},          {"BuyLifelongCard", {"1", "711"}},
      {"GetMonthlyCardDailyReward", {}},  {"GetMonthlyXinCardDailyReward", {}},
      {"GetLifelongCardDailyReward", {}}, {"GetWeeklyCardDailyFreeReward", {}}};
  for (auto& [command, arguments] : cases) Serve(command, arguments);
  Sandbox::Arrival::RunAll(player);
  for (auto& [command, arguments] : cases)
    EXPECT_THROW(Serve(command, arguments), Refusal) << command;
}

TEST_F(CardsTest, TheTimeOfAMonthlyCardRunsDown) {
  Play(R"(open BusinessRightUIContext "Monthly Card"
          until card2
          expect card2 "18d"
          skip 1d
          until "17d" 2)");
}

// After 20 hours the time left is no longer a whole number of days, so an end that moved with the
// full state would be off by far more than the 5 allowed.
TEST_F(CardsTest, TheTimeOfAMonthlyCardStaysWhenTheServerSendsTheWholeState) {
  Play("skip 20h");
  auto end = EndsOfMonthlyCards().second;
  player.PushAll();
  Pass(0.5);
  EXPECT_NEAR(double(EndsOfMonthlyCards().second), double(end), 5);
}

// The server's fresh state is garbled, so nothing it sends can end the card. The open window and
// the stored end time have to follow from the client's own clock.
TEST_F(CardsTest, AMonthlyCardEndsEvenIfTheServerSendsNothingThen) {
  Commands::BuyMonthlyCard(1);
  Play(R"(always tap RewardUIView/CloseBtn
          open BusinessRightUIContext "Monthly Card"
          until card1/LastTimeText
          server garble GameInit
          skip 30d
          until Pay1Btn 1
          gone TabButton2/Node/redpointDisplay 1)");
  EXPECT_LT(Client().MonthlyCardEndTime, 1);
}

TEST_F(CardsTest, AClaimWhoseReplyWasLostIsShownAfterTheNextTry) {
  BuyLifelongUpTo(711);
  // Both claims are made on the server alone. One tap on the first card must set that right, and
  // the other card's page must show its own claim as well.
  Serve("GetLifelongCardDailyReward");
  Serve("GetMonthlyXinCardDailyReward");
  Play(R"(open BusinessRightUIContext
          until rewardBtn
          wait 1.2
          tap rewardBtn
          until gotBtn 1
          tap TabButton2
          until card2/Got 0.1)");
}

// The boss limit is 20, plus 5 and 10 from the cards. After 30 days the time-limited cards have
// ended and only the 10 of the lifelong ones remain.
TEST_F(CardsTest, CardsRaiseTheLimitsAndAreAnnouncedUntilTheyEnd) {
  Commands::BuyMonthlyCard(1);
  Commands::DragonCrystalPay(721, {});
  BuyLifelongUpTo(712);
  EXPECT_EQ(Client().BossMaxDayCount, 20 + 5 + 10);
  EXPECT_EQ(Client().PvPTicketMaxCount, 15);
  EXPECT_EQ(Client().ResDungeonMaxTimes, 7);
  auto& chat = Sandbox::ChatHistory(player.server, kWorldRoomId);
  EXPECT_EQ(std::ranges::count_if(chat, [&](auto& each) { return each->MsgSender == player.id; }),
            3);
  // The card from 721 lasts seven days: it still runs after six and is cleared after the seventh.
  // Another 23 days make up the 30 of the monthly card.
  Play("skip 6d\nwait 0.1");
  EXPECT_GT(Client().WeeklyCardData->DragonCardEndTime, 0);
  Play("skip 1d\nwait 0.1");
  EXPECT_EQ(Client().WeeklyCardData->DragonCardEndTime, 0);
  Play("skip 23d");
  // Makes the server settle what has ended before its own record is read.
  Sandbox::Arrival::RunAll(player);
  EXPECT_EQ(Server().MonthlyCardEndTime, 0);
  EXPECT_EQ(Server().BossMaxDayCount, 20 + 10);
}

TEST_F(CardsTest, TheBetterLifelongCardsMultiplyOnlyTheAutomaticDraws) {
  BuyLifelongUpTo(713);
  // Returns the stamina spent by one draw. With card 713 an automatic draw costs three times the
  // manual one, 6 against 2.
  auto staminaFor = [&](const char* isAutomatic) {
    int64_t before = player.Count(Props::Stamina);
    Serve("BuildEquipment", {"2", isAutomatic, "0", "0", "0", "0", "0", "0", "0", "0"});
    return before - player.Count(Props::Stamina);
  };
  EXPECT_EQ(staminaFor("1"), 6);
  EXPECT_EQ(staminaFor("0"), 2);
}

TEST_F(CardsTest, TheForgeRunsFasterOnlyWhileTheMonthlyCardIsHeld) {
  auto& setting = *EditSettings().ChestAutoSetting;
  setting.isAccerlationChecked = true;
  setting.quality = 100;  // sells everything
  Events.Raise(GameEventDef::EVENT_CHEST_AUTO_OPEN_START);
  // Counts the draws sent in a fixed time, with the record cleared first so that the two runs can
  // be compared. The margin of one keeps a draw that falls on the edge of the period from deciding
  // the result.
  auto killsInAWhile = [&] {
    Sent("BuildEquipment").clear();
    Pass(12);
    return Sent("BuildEquipment").size();
  };
  size_t without = killsInAWhile();
  Play("always tap RewardUIView/CloseBtn");
  Commands::BuyMonthlyCard(1);
  EXPECT_GT(killsInAWhile(), without + 1);
}

// The purchase is made while both screens are open, so the note about the missing card has to
// vanish without reopening the one beneath.
TEST_F(CardsTest, OpenScreensLearnOfTheLifelongCard) {
  Play(
      "open DragonSoulAutoOpenUIContext\nuntil CheckBoxAccelrate\nwait 0.3\ntap CheckBoxAccelrate");
  Play("until payBtn");
  BuyLifelongUpTo(711);
  Play("tap CloseBtn\ngone \"Needs the Lifelong Card\" 1");
}

// Buying the card announces it in the chat. The reward windows must be gone before the chat is
// opened, so that its button can be tapped.
TEST_F(CardsTest, ACardInTheChatOpensItsPage) {
  Play("always tap RewardUIView/CloseBtn");
  Commands::BuyMonthlyCard(1);
  Play("wait 1\ngone RewardUIView\nopen ChatMainUIContext\nuntil \"Monthly Card\"\nwait 0.3");
  Play("tap GoBtn\nuntil BusinessRightUIView 1");
}

struct CardRepliesTest : GameServerTest {};

// The player's state came without a record of weekly cards or daily gifts.
TEST_F(CardRepliesTest, AReplyOfFalseChangesNothingAndOneWithoutDataIsASuccess) {
  LogIn();
  // The refused round comes first: a success would leave the three flags set, and a later "false"
  // could no longer show that it changes nothing.
  for (bool succeeds : {false, true}) {
    // Drops the packets of the round before, so that the three awaited below are the ones just
    // sent.
    packets.clear();
    Commands::BuyLifelongCard(1, 711);
    Commands::GetDragonCardDailyReward();
    Commands::GetDailyRechargeFreeReward();
    ASSERT_TRUE(Received(3));
    for (auto& packet : packets) Reply(packet, succeeds ? "null" : "false");
    Settle();
    EXPECT_EQ(Player().GotLifelongCard, succeeds);
    EXPECT_EQ(Player().WeeklyCardData->DragonCardDailyReward, succeeds);
    EXPECT_EQ(Player().DailyRechargePack->DailyFreeReward, succeeds);
  }
}

}  // namespace
