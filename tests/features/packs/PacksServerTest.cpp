/*
 * Checks the server's rules for selling and granting packs by serving commands directly and
 * reading the reply, the refusal or the player's records. A refusal arrives as a thrown Refusal,
 * so a plain call to Serve is itself a check that the command is accepted. The clock is moved with
 * "skip", since offers, choices and later rewards depend on the day.
 */
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/handlers/packs/Packs.h"
#include "tests/Serving.h"

namespace {

using Sandbox::Refusal;

struct PacksServerTest : Serving<VeteranTest> {
  Sandbox::Player& player = PlayerOnServer();

  // Asking is not a mere query: a "true" also puts the pack on sale and uses up the day's new
  // offer. The step pack test relies on this to be able to buy at all.
  bool IsOffered(PackType type) {
    return Serve("CheckLimitGiftPack", {std::to_string(int32_t(type))}) == "true";
  }
};

// Each command fails for a reason of its own, such as a pack out of turn, a reward not yet due, a
// missing choice or an option the pack doesn't have. The balance is compared once at the end, so a
// charge made by any of them would show.
TEST_F(PacksServerTest, WhatIsNotOnOfferIsRefusedAndCostsNothing) {
  const std::pair<const char*, Sandbox::Words> cases[] = {
      {"BuyFirstChargePack", {"202", "1"}},
      {"BuyFirstChargePack", {"201", "0"}},
      {"ReceiveFirstChargePack", {"201", "2"}},
      {"BuyLimitGiftPack", {"301", "1"}},
      {"DragonCrystalPay", {"201"}},
      {"DragonCrystalPay", {"251"}},
      {"DragonCrystalPay", {"301"}},
      {"DragonCrystalPay", {"330"}},
      {"DragonCrystalPay", {"331"}},
      {"DragonCrystalPay", {"353"}},
      {"DragonCrystalPay", {"502"}},
      {"DragonCrystalPay", {"502", "10002"}},
      {"DragonCrystalPay", {"503", "10009"}},
      {"DragonCrystalPay", {"503", "10003", "10009"}},
  };
  int64_t before = player.Count(Props::StarDiamonds);
  for (auto& [command, arguments] : cases)
    EXPECT_THROW(Serve(command, arguments), Refusal) << command << " " << arguments[0];
  EXPECT_EQ(player.Count(Props::StarDiamonds), before);
}

// The day is counted from the purchase: the second reward is refused on the same day, the third
// after one day. After two days both are open and may be claimed in either order, but each only
// once.
TEST_F(PacksServerTest, AFirstPackGivesItsPieceAndWeaponAndEachLaterDayOnce) {
  Serve("BuyFirstChargePack", {"201", "1"});
  auto& pieces = Server().GameData->RewardEquipments;
  ASSERT_EQ(pieces.size(), 1u);
  EXPECT_GT(pieces[0]->TertiaryValue, 0);  // like any piece of its quality
  EXPECT_EQ(player.Count(19101), 0);
  EXPECT_TRUE(Server().AppearanceUnlockDict.contains(1101));
  EXPECT_THROW(Serve("ReceiveFirstChargePack", {"201", "2"}), Refusal);
  Play("skip 1d");
  EXPECT_THROW(Serve("ReceiveFirstChargePack", {"201", "3"}), Refusal);
  Play("skip 1d");
  int64_t feathers = player.Count(Props::Feather);
  Serve("ReceiveFirstChargePack", {"201", "3"});
  EXPECT_EQ(player.Count(Props::Feather), feathers + 5);
  EXPECT_THROW(Serve("ReceiveFirstChargePack", {"201", "3"}), Refusal);
  EXPECT_NO_THROW(Serve("ReceiveFirstChargePack", {"201", "2"}));
}

TEST_F(PacksServerTest, AChoiceIsGrantedAndListedForTheDay) {
  // Gives the id of the item listed for the pack at that place, or 0 when the pack lists none.
  auto choiceOf = [&](size_t index) {
    DailyRechargeData packs;
    Json::Read(Serve("GetDailyPurchase", {std::to_string(int32_t(PackType::Selectable))}), packs);
    return packs.List[index]->Items.empty() ? 0 : packs.List[index]->Items[0]->Id;
  };
  int64_t keys = player.Count(Props::RuneKey);
  // Pack 501 is accepted without a choice and lists stamina, whereas 502 is refused unless an
  // option is named.
  Serve("DragonCrystalPay", {"501"});
  Serve("DragonCrystalPay", {"502", "10104"});
  EXPECT_EQ(player.Count(Props::RuneKey), keys + 2);
  EXPECT_EQ(choiceOf(0), Props::Stamina);
  EXPECT_EQ(choiceOf(1), Props::RuneKey);
  Play("skip 1d");
  EXPECT_EQ(choiceOf(1), 0);
}

// The forge offer uses up the first day, so neither the dragon offer nor upgrade pack 353 can
// follow. On the second day the forge offer is refused without using up the day, which leaves room
// for 353, and that in turn blocks the dragon offer.
TEST_F(PacksServerTest, ANewOfferComesAtMostOnceADay) {
  EXPECT_FALSE(IsOffered(PackType::None));
  EXPECT_TRUE(IsOffered(PackType::ForgeOffer));
  EXPECT_FALSE(IsOffered(PackType::DragonOffer));
  Sandbox::OfferUpgradePack(player);
  EXPECT_FALSE(Server().UpgradeLimitGiftPacks.contains(353));
  Play("skip 1d");
  EXPECT_FALSE(IsOffered(PackType::ForgeOffer));
  Sandbox::OfferUpgradePack(player);
  Play("wait 0.1\nopen BuisinessLimitPack2UIContext\nuntil btnBuy 1\nexpect synced");
  EXPECT_TRUE(Client().UpgradeLimitGiftPacks.contains(353));
  EXPECT_FALSE(IsOffered(PackType::DragonOffer));
  Play("skip 1d");
  // The dragon offer was turned down both times, so its pack 301 can't be bought even on the third
  // day.
  EXPECT_THROW(Serve("BuyLimitGiftPack", {"301", "1"}), Refusal);
  EXPECT_TRUE(IsOffered(PackType::ForgeOffer));
}

// One payment hands over the three parts together, 60 + 120 + 200 = 380 stones. The limit is two,
// so the total gain is 760 and the third payment is refused.
TEST_F(PacksServerTest, AStepPackGivesAllItsPartsAsOftenAsItsLimitAllows) {
  EXPECT_TRUE(IsOffered(PackType::StepPart));
  int64_t stones = player.Count(Props::MagicStone);
  Serve("DragonCrystalPay", {"330"});
  Serve("DragonCrystalPay", {"330"});
  EXPECT_THROW(Serve("DragonCrystalPay", {"330"}), Refusal);
  EXPECT_EQ(player.Count(Props::MagicStone), stones + 2 * (60 + 120 + 200));
}

}  // namespace
