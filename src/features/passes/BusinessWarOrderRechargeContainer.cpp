/*
 * Sells the packs of the season, with a free gift for each day and gifts for the number of packs
 * bought. The last reply is kept in data, from which each part of the page is drawn. A daily claim
 * or a purchase changes data in place and redraws the parts concerned, while claiming a gift for
 * several packs requests everything anew.
 */
#include "features/passes/BusinessWarOrderRechargeContainer.h"

#include <algorithm>

#include "features/shop/Spending.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"
#include "records/Passes.h"
#include "records/Shop.h"

COMPONENT_SOURCE(BusinessWarOrderRechargeItem)
COMPONENT_SOURCE(BusinessWarOrderRechargeContainer)

namespace {

// The one pack whose card gets the background BgSptie1.
constexpr int32_t kFeaturedPack = 811;
constexpr size_t kCellsOfPack = 2;

}  // namespace

bool Passes::IsPackGiftDue(const WarOrderGiftPackData& packs) {
  // Level is the number of packs the next gift asks for. If it is 3, the gift is due at Value 3
  // but not at 2. The second test rules out a Level for which there is no gift.
  return packs.Value >= packs.Level &&
         std::ranges::count(PackGifts(), packs.Level, &PackGift::packs) > 0;
}

void BusinessWarOrderRechargeItem::Show(const Ptr<RechargeConfig>& pack) {
  BgImage->SetSprite(GetValue<std::string>(pack->Id == kFeaturedPack ? "BgSptie1" : "BgSptie2"));
  TitleText->SetText(PackName(*pack));
  MoneyText->ShowCost(Props::StarDiamonds, pack->NowPrice);
  goods->Show(pack->DropItem, {}, kCellsOfPack);
}

void BusinessWarOrderRechargeItem::updateBtn(bool isBought) {
  BtnReceive->SetActive(!isBought);
  NodeReceived->SetActive(isBought);
}

void BusinessWarOrderRechargeContainer::OnBind() {
  TimedPage::OnBind();
  goodsItem->onClaim = [this] { ClaimDaily(); };
  AccumulateGoodsItem->onClaim = [this] { ClaimAccumulated(); };
  packs.OnTap("BtnReceive", [this](const Ptr<RechargeConfig>& pack) { Buy(pack); });
  // Asks GetIsBuy at each fill, so after a purchase a Refresh is enough to swap a card's button
  // for its bought mark.
  packs.OnFill([this](BusinessWarOrderRechargeItem& item, const Ptr<RechargeConfig>& pack) {
    item.updateBtn(GetIsBuy(pack->Id));
  });
}

void BusinessWarOrderRechargeContainer::Request() {
  auto onReply = [this](const Ptr<WarOrderGiftPackData>& reply) {
    // A missing reply leaves the earlier data and the page as they are.
    if (!reply) return;
    data = reply;
    InitView();
  };
  Commands::GetWarOrderGiftPack(UnlessOutdated<Ptr<WarOrderGiftPackData>>(onReply));
}

void BusinessWarOrderRechargeContainer::InitView() {
  CountDown(data->Countdown);
  InitDaily();
  InitAccumulate();
  std::vector<Ptr<RechargeConfig>> rows;
  for (auto& row : ConfigManager::Instance().GetList<RechargeConfig>())
    if (row->RechargeType == PackType::SeasonPack) rows.push_back(row);
  // The cards read data->List while they are filled, so data must be set before this.
  packs.Show(rows);
}

void BusinessWarOrderRechargeContainer::InitDaily() {
  bool isClaimed = data->DailyIsReceive != 0;
  goodsItem->Show(DailyGiftOf(GlobalSetting::SeasonDailyGift),
                  StateOfReward(!isClaimed, isClaimed));
  ShowDot(RedPointConst::WARORDER_GIFT_DAILY, !isClaimed);
}

void BusinessWarOrderRechargeContainer::InitAccumulate() {
  auto gifts = Passes::PackGifts();
  // Matches Level exactly. If no gift has that number, the whole block is hidden.
  auto gift = std::ranges::find(gifts, data->Level, &Passes::PackGift::packs);
  bool isKnown = gift != gifts.end(), isClaimable = Passes::IsPackGiftDue(*data);
  accumulated->SetActive(isKnown);
  // Comes before the early return, so that the dot also goes out when there is no gift left.
  ShowDot(RedPointConst::WARORDER_GIFT_REWARD, isClaimable);
  if (!isKnown) return;
  AccumulateTipText->SetText(Localize("Common/purchase_accumulate_des", gift->packs));
  AccumulateText->SetText(Utils::ProgressText(data->Value, gift->packs));
  // With 2 of 5 packs the bar stands at 0.4. A due gift gives exactly 1, even at 7 of 5, and max
  // keeps a gift for 0 packs from dividing by zero.
  AccumulateImage->SetValue(isClaimable ? 1 : float(data->Value) / float(std::max(gift->packs, 1)));
  // Never drawn as claimed: after a claim the new reply decides which gift comes next.
  AccumulateGoodsItem->Show(gift->reward, StateOfReward(isClaimable, false));
}

void BusinessWarOrderRechargeContainer::ClaimDaily() {
  auto tickOff = WhileOpen([this] {
    data->DailyIsReceive = 1;
    InitDaily();
  });
  Commands::ReceiveWarOrderDaily(ClearingDot(RedPointConst::WARORDER_GIFT_DAILY, tickOff));
}

void BusinessWarOrderRechargeContainer::ClaimAccumulated() {
  // Only the server's reply brings the next Level, so this can't be ticked off locally like the
  // daily gift.
  Commands::ReceiveWarOrderGiftPack(
      ClearingDot(RedPointConst::WARORDER_GIFT_REWARD, WhileOpen([this] { Request(); })));
}

void BusinessWarOrderRechargeContainer::Buy(const Ptr<RechargeConfig>& pack) {
  BuyPack(pack, WhileOpen([this, id = pack->Id] {
            // A reply that came in between may have counted the pack already.
            if (GetIsBuy(id)) return;
            // Value and List change together, as the gift is counted from one and the cards from
            // the other. If Level is 3, going from 2 to 3 makes the gift due at once, and
            // InitAccumulate shows it.
            ++data->Value;
            data->List.push_back(id);
            packs.Refresh();
            InitAccumulate();
          }));
}

bool BusinessWarOrderRechargeContainer::GetIsBuy(int32_t id) const {
  return std::ranges::count(data->List, id) > 0;
}
