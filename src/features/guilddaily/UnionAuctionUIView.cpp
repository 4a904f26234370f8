/*
 * Runs the boat trader's screen, where a player first bargains and then buys. Load fetches the
 * sale at intervals and redraws goods, prices, buttons and people from it. Bargain and Buy change
 * the held sale after the server's answer and redraw through the same initData and initPeople, so
 * the screen needn't wait for the next load. When no sale can be had, the guild's record decides
 * between closing the screen and showing the refusal.
 */
#include "features/guilddaily/UnionAuctionUIView.h"

#include <utility>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "features/guilddaily/GuildDailyRules.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Times.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/ClaimDots.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(UnionAuctionItem)
COMPONENT_SOURCE(UnionAuctionCallerView)
COMPONENT_SOURCE(UnionAuctionUncallerView)
SCREEN_SOURCE(UnionAuctionUI)

namespace {

constexpr float kCupSeconds = 1.1f, kPriceFillSeconds = 0.2f, kSecondsPerLetter = 0.05f;

// Indexed by the result of TraderMood, so the entries must stay in its order, from 0 to 2.
constexpr struct {
  const char *icon, *animation, *speech;
} kTraderMoods[] = {{"club_icon_specialshopsboss", "idle", "Common/auction_des1"},
                    {"club_icon_specialshopsboss02", "uneasy", "Common/auction_des2"},
                    {"club_icon_specialshopsboss03", "weeping", "Common/auction_des3"}};

}  // namespace

void UnionAuctionItem::Show(const UnionAuctionProp& goods) {
  // Goods without a config row leave the slot as it is.
  if (!Lookup<PropsConfig>(goods.Id)) return;
  ClickListener->node->SetActive(true);
  ClickListener->ShowItem(goods.Id, goods.Count, true);
  NameText->SetText(ItemNameOf(goods.Id));
}

void UnionAuctionCallerView::Show(const Ptr<UnionBoatTraderRecord>& record) {
  background->SetSprite(record->RoleId == Player().RoleId ? "row_own" : "row");
  NameText->SetText(Texts::Literal(record->RoleName));
  PriceText->SetText(std::to_string(record->Reduce));
  BuyNode->SetActive(record->IsBuy);
}

void UnionAuctionUncallerView::Show(const Ptr<UnionMembersData>& member) {
  NameText->SetText(Texts::Literal(member->RoleName));
  TimeText->SetText(Utils::GetTimeDifference(member->LastOnlineTime));
}

void UnionAuctionUIView::OnStart() {
  CupButton->OnClick([this] { Bargain(); });
  BuyButton->OnClick([this] { AskToBuy(); });
  UncallerViewPopupBtn->OnClick([this] { UncallerView->SetActive(true); });
  for (Button* dismiss : {UncallerViewDismissBtn.Get(), UncallerViewMask.Get()})
    dismiss->OnClick([this] { UncallerView->SetActive(false); });
  constexpr float kOthersBuySeconds = 5;
  // Loading again and again brings in what other members have done while the screen is open.
  AsksEvery(kOthersBuySeconds, [this] { Load(); });
}

void UnionAuctionUIView::Load() {
  auto show = [this](const Ptr<UnionAuctionData>& sale) {
    // There is no message to pass on here, and the empty text keeps a toast from appearing if the
    // trader is still there.
    if (!sale) return CloseIfTraderLeft("");
    data = sale;
    initProps();
    initData();
    initPeople();
  };
  auto onRefused = [this](int32_t, const std::string& message) { CloseIfTraderLeft(message); };
  Commands::GetUnionBoatTraderData(WhileOpen(show), WhileOpen(onRefused));
}

// The guild's record tells whether that is the reason of a refusal.
void UnionAuctionUIView::CloseIfTraderLeft(const std::string& refusal) {
  Commands::GetSelfUnionData(WhileOpen([this, refusal](const Ptr<UnionData>& guild) {
    // The end time is compared with the present second, and equality counts as gone. The refusal
    // is shown only if the trader should still be here.
    bool hasLeft = !guild || guild->BoatTraderEndTime() <= Time::UnixSeconds();
    if (hasLeft) return CloseAsGone("GuildDaily/trader_left");
    if (!refusal.empty()) Toast::ShowToast(refusal);
  }));
}

void UnionAuctionUIView::initProps() {
  // Bounded by both sides: of six goods the first four are shown, and with two the last two slots
  // aren't touched.
  for (size_t i = 0; i < std::size(slots) && i < data->SellProps.size(); ++i)
    slots[i]->Show(*data->SellProps[i]);
}

void UnionAuctionUIView::initData() {
  // Three stages follow from the two flags. Before the bargain only the cup button shows; after it
  // the buy button takes its place; after the purchase that button stays, disabled and relabelled.
  bool canBargain = !data->IsReduce && !data->IsBuy, canBuy = data->IsReduce && !data->IsBuy;
  CupButton->node->SetActive(canBargain);
  BuyButton->node->SetActive(!canBargain);
  BuyButton->SetInteractable(canBuy);
  BuyText->SetText(Localize(data->IsBuy ? "Common/purchased" : "GuildDaily/buy"));
  auto& points = RedPointSystem::Instance();
  // The flag becomes 1 or 0, so this dot is lit only while the lot can be had for nothing.
  points.SetRedPointNum(RedPointConst::Union_Shop_Buy, canBuy && data->CurrentPrice < 1);
  // Put out here but never lit, as an open bargain alone doesn't set it.
  if (!canBargain) points.SetRedPointNum(RedPointConst::Union_Shop_Auction, 0);
  OriginalPriceText->SetText(std::to_string(data->OriginPrice));
  RefreshNewPrice();
  ShowMood();
}

void UnionAuctionUIView::RefreshNewPrice() {
  std::string price = std::to_string(data->CurrentPrice);
  // The label itself remembers the last price, so a load that brings the same one doesn't restart
  // the fill.
  if (NewestPriceText->GetText() == price) return;
  NewestPriceText->SetText(price);
  NewestPriceBg->SetFillAmount(0);
  Tween::Fill(NewestPriceBg.Get(), 1, kPriceFillSeconds);
}

void UnionAuctionUIView::ShowMood() {
  auto newMood = GuildDaily::TraderMood(*data);
  // The exchange stores the new mood and returns the old one. The empty optional equals no mood,
  // so the first sale always gets its icon and speech, and later loads replay them only on a
  // change.
  if (std::exchange(shownMood, newMood) == newMood) return;
  auto& mood = kTraderMoods[newMood];
  ShoppermanIcon->SetSprite(mood.icon);
  trader->State().Play(0, mood.animation, true);
  ShoppermanBubbleImg->SetActive(true);
  ShoppermanBubbleText->StartTextEffext(Localize(mood.speech), kSecondsPerLetter);
}

void UnionAuctionUIView::initPeople() {
  List<Ptr<UnionMembersData>> members;
  // Without a guild the list stays empty, and the tip counts 0 members.
  if (auto& guild = Player().SelfUnionData) members = guild->Members;
  TotalCallerTipsText->SetText(
      Localize("Common/negotiated_des", data->Records.size(), members.size()));
  // The sum of all reductions so far, taken from the prices: 1000 now at 850 shows 150.
  TotalCallerPriceText->SetText(std::to_string(int64_t(data->OriginPrice) - data->CurrentPrice));
  callers.ShowInOrder(GuildDaily::SortedBargains(*data));
  uncallers.Show(GuildDaily::MembersYetToBargain(members, *data));
}

void UnionAuctionUIView::Bargain() {
  auto onReduced = [this](int32_t reduction) {
    CupButton->SetInteractable(false);
    Start(RaiseCups(reduction));
  };
  // The reply is handled in two layers. The dot goes out even if the screen has closed meanwhile,
  // while the part that touches the screen is wrapped in WhileOpen.
  auto onReply = [raiseCups = WhileOpen(onReduced)](int32_t reduction) mutable {
    ShowDot(RedPointConst::Union_Shop_Auction, false);
    raiseCups(reduction);
  };
  Commands::UnionBoatTraderReduce(onReply);
}

Routine UnionAuctionUIView::RaiseCups(int32_t reduction) {
  CupAnimContainer->SetActive(true);
  CupAnimSkel->State().Play(0, "jinjiu", false);
  // A load may replace the sale during this wait, so `data` is read only afterwards.
  co_await Seconds(kCupSeconds);
  CupAnimContainer->SetActive(false);
  // A newer answer of the server may hold the bargain already.
  if (!std::exchange(data->IsReduce, true)) {
    // Skipped if the loaded sale has the bargain, or the reduction would be taken off twice and
    // the player listed twice.
    data->CurrentPrice = CountLeft(data->CurrentPrice, reduction);
    data->Records.push_back(New<UnionBoatTraderRecord>(Player().RoleId, Player().Name, reduction));
  }
  Toast::Show("Common/bargain_des", reduction);
  initData();
  initPeople();
}

void UnionAuctionUIView::AskToBuy() {
  // A lot that costs nothing is bought without a question.
  if (data->CurrentPrice < 1) return Buy();
  AskUnlessSilenced({.content = Localize("GuildDaily/buy_question"),
                     .title = Localize("GuildDaily/trader"),
                     .confirm = Localize("GuildDaily/buy"),
                     .costId = Props::Gems,
                     .cost = data->CurrentPrice,
                     .asker = this,
                     .onConfirm = WhileOpen([this] { Buy(); })});
}

void UnionAuctionUIView::Buy() {
  auto onBought = [this] {
    // Both the sale and the player's own record are marked: the first drives the buttons, the
    // second the mark in the list of bargains.
    data->IsBuy = true;
    for (auto& record : data->Records)
      if (record->RoleId == Player().RoleId) record->IsBuy = true;
    initData();
    initPeople();
  };
  Commands::UnionBoatTraderBuy(
      ShowRewardsThen(ClearingDot(RedPointConst::Union_Shop_Buy, WhileOpen(onBought))));
}
