/*
 * Plays one script in the treasure window, from the first purchase until nothing is left to buy.
 * The reply for 1612 is delayed while another price tab is chosen, so it has to mark the pack that
 * was sent and not the one on show. The selection then passes to a pack still on sale: the one for
 * 10 is 1611, the one for 60 is 1613. After the last purchase the buy button goes, and a reopened
 * window shows only what was purchased.
 */
#include "tests/Fixture.h"

namespace {

struct TreasurePacksTest : VeteranTest {};

TEST_F(TreasurePacksTest, APurchaseMarksThePackThatWasSentAndTheLastOneClosesTheWindow) {
  Play(R"(open TreasurePackageUIContext
          until BuyButton
          expect sent GetDailyPurchase 32
          expect BuyButtonText 10
          tap PriceTabBtn 2
          server delay DragonCrystalPay 0.4 1
          tap BuyButton
          until btnConfirm
          tap btnConfirm
          gone btnConfirm
          tap PriceTabBtn 3
          expect BuyButtonText 60
          until RewardUIView
          expect sent DragonCrystalPay 1612
          expect BuyButtonText 10
          always tap RewardUIView/CloseBtn
          gone RewardUIView
          tap CloseBtn
          open TreasurePackageUIContext
          until "Purchased"
          tap BuyButton
          until btnConfirm
          tap btnConfirm
          expect sent DragonCrystalPay 1611
          wait 1
          expect BuyButtonText 60
          tap BuyButton
          until btnConfirm
          tap btnConfirm
          expect sent DragonCrystalPay 1613
          gone BuyButton
          wait 1
          open TreasurePackageUIContext
          until Purchased
          gone BuyButton)");
}

}  // namespace
