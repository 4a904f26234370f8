/*
 * Runs the page on which dragon offers are shown, bought, or replaced for lures or for a watched
 * video. Taps lead to server commands, and the screen is drawn from what `Bag()` holds, mostly
 * through `Refresh`. While offers are being replaced, `isRrefreshing` holds back that drawing, the
 * selection and the buttons. `performRefreshAction` raises the flag, and the end of the animation
 * or a refusal lowers it, which redraws the page. Cards, `CatchList` and `SelectedIndex` share one
 * numbering from 0.
 */
#include "features/dragons/DragonCapturePage.h"

#include <algorithm>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Time.h"
#include "features/ads/AdsController.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonChances.h"
#include "features/dragons/DragonFancySelectUIView.h"
#include "features/dragons/DragonResults.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Dragons.h"
#include "records/CountLeft.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Settings.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonValley.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Rating.h"
#include "ui/common/RewardUIView.h"
#include "ui/support/ShowRefusalThen.h"

COMPONENT_SOURCE(FancySelectView)
COMPONENT_SOURCE(DragonCapturePage)

using Dragons::Bag;

namespace {

constexpr int32_t kLifelongCardType = 2;

// Sold offers do not count. With a least quality of 3, an unsold offer of 3 or 4 gives true, while
// a sold 4 does not.
bool IsOfferWaiting(int32_t leastQuality) {
  return std::ranges::any_of(Bag().CatchList, [&](auto& offer) {
    return !offer->IsSold && offer->Quality() >= leastQuality;
  });
}

// Null when no wish is set, that is for an id of 0 or less, so callers test the result.
Ptr<DragonGenieConfig> WishedKind(const DragonGenieData& bag) {
  return bag.WishDragon > 0 ? Lookup<DragonGenieConfig>(bag.WishDragon) : nullptr;
}

// Used both for the label and by `videoDraw`, so the two agree on the number left.
int32_t CountFreeRefreshes() {
  return CountVideosLeft(Player().DragonAdTimes, Bag().AdRefreshTimes);
}

// A null dragon ends it here, with neither the rating nor the reward screen.
void PresentBoughtDragon(const Ptr<DragonDetail>& dragon) {
  if (!dragon) return;
  if (dragon->Quality() >= Dragons::kPreciousQuality) OfferRating();
  UIManager::Instance().Open<DragonRewardUIContext>(dragon);
}

}  // namespace

void FancySelectView::Show(const DragonGenieData& bag) {
  auto kind = WishedKind(bag);
  Dragons::ShowHead(DragonIcon, DragonLevelBg, kind);
  RedDot->SetActive(!kind);
  noWish->SetActive(!kind);
  TimesDescText->SetText(
      Localize("Common/refresh_count", CountLeft(bag.WishMaxTime, bag.WishCurrentTime)));
}

// Handlers are added here, not replaced, so a second call would make the events run them twice.
void DragonCapturePage::initPurchaseTab() {
  stall->SetActive(true);
  // The index is captured by value, so each card keeps its own.
  for (int32_t i = 0; i < int32_t(DragonSellCards.size()); ++i)
    DragonSellCards[size_t(i)]->OnSelectedListener->OnClick([this, i] { SelectOffer(i); });
  BuyBtn->OnClick([this] { Buy(); });
  RefreshBtn->OnClick([this] { RefreshClick(); });
  refreshPrice->ShowCost(Props::DragonLure, Dragons::kRefreshLures);
  videoDraw->CountDrawsLeft = CountFreeRefreshes;
  // The question comes before the video: a yes starts the video, and the refresh itself follows
  // later through `Draw`.
  videoDraw->Confirm = [this](auto showVideo) { ConfirmRefresh(showVideo); };
  videoDraw->Draw = [this] { Start(RefreshInTurn(true)); };
  RefreshTipsBtn->OnClick(OpenScreen<DragonRefreshProbablityUIContext>);
  wishBtn->OnClick(OpenScreen<DragonFancySelectUIContext>);
  LifelongCardTextBtn->OnClick([] { BackpackPropsGuideUIView::OpenPrivileges(); });
  updateRightText("Common/privileges_enabled");

  auto& swirl = RefreshCardSkel->State();
  swirl.onComplete.Add([this](auto&) { RefreshCardSkel->node->SetActive(false); });
  // The cards come back on an event of the animation rather than on a timer, which keeps them in
  // step with the picture.
  swirl.onEvent.Add([this](const SkeletonEvent& event) {
    if (event.name == "come0") BurstOut();
  });

  using namespace GameEventDef;
  AddGlobalEvent(EVENT_FANCY_DRAGON_SELECTED, [this](int32_t id) { SendWish(id); });
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY,
                 [this] { updateRightText("Dragon/privileges_now_enabled"); });
  // This event covers several card types. Those other than the lifelong one leave the label as it
  // is.
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD, [this](int32_t cardType) {
    if (cardType == kLifelongCardType) updateRightText("Dragon/privileges_now_enabled");
  });
  AddGlobalEvent(EVENT_AD_TIMES_FRESH, [this] { Refresh(); });
}

// The mark is set before sending, so a `Refresh` that comes before the answer does not send the
// wish again.
void DragonCapturePage::SendWish(int32_t kindId) {
  hasSentWish = true;
  Commands::SetWishDragon(kindId);
}

// During a refresh the bag already holds the new offers, which the animation has yet to reveal.
void DragonCapturePage::Refresh() {
  // The server wants to hear the stored wish once more.
  if (auto wish = WishedKind(Bag()); wish && !hasSentWish) SendWish(wish->Id);
  // Stands after the wish, which is therefore sent even during a refresh. The drawing is made up
  // for when `SetRefreshing(false)` calls this method again.
  if (isRrefreshing) return;
  RefreshAllSellCards();
  RefreshWishBar();
  SetupDragonSelectedCard();
}

void DragonCapturePage::RefreshAllSellCards() {
  bool isValleyOpen = ActivityManager::Instance().CanEnter(kFirstValley.activity);
  for (size_t i = 0; i < DragonSellCards.size(); ++i)
    DragonSellCards[i]->Show(Utils::TryGetValue(Bag().CatchList, int32_t(i)), isValleyOpen);
}

void DragonCapturePage::RefreshWishBar() {
  DragonSelectBtn->Show(Bag());
  FreeTips->SetText(Localize("Common/free_count", CountFreeRefreshes(), Player().DragonAdTimes));
  TipsText->SetText(Localize("Common/refresh_time",
                             CountToNext(Bag().DragonRefreshTimes, Dragons::kRefreshCycle)));
  TipsText->node->SetActive(DataManager::Instance().ShowPurchaseEntrance);
}

// `ownedKey` counts only once the player has the card. Until then the card's name is shown in
// brackets and the button can be pressed.
void DragonCapturePage::updateRightText(const char* ownedKey) {
  std::string card = Cards::NameOf(Cards::kFirstLifelong);
  LifelongCardTextBtn->SetInteractable(!Player().GotLifelongCard);
  cardLabel->SetText(Player().GotLifelongCard ? Localize(ownedKey)
                                              : Localize("Common/in_brackets", card));
}

void DragonCapturePage::SetupDragonSelectedCard() {
  // Gives the side of the selected card on which each card lies. With 1 selected the cards get -1,
  // 0, 1, and with 0 selected they get 0, 1, 1, since the clamp cuts the distance of 2.
  for (size_t i = 0; i < DragonSellCards.size(); ++i)
    DragonSellCards[i]->Arrange(std::clamp(int32_t(i) - SelectedIndex, -1, 1));
  // There may be no offer at this index. The sheet is then hidden and the rest, which reads the
  // offer, is skipped.
  auto offer = Utils::TryGetValue(Bag().CatchList, SelectedIndex);
  offerSheet->SetActive(bool(offer));
  if (!offer) return;
  DragonSkillDesc2->SetText(
      Dragons::SkillText(offer->ConfigId, offer->SkillValue, offer->SkillValue2));
  percentages->Show(*offer);
  BuyStateContainer->SetActive(!offer->IsSold);
  BoughtStateContainer->SetActive(offer->IsSold);
  buyPrice->ShowCost(Props::DragonLure, offer->BuyCostCount);
  buyPrice->SetIcon(Dragons::PriceIconOf(*offer));
}

// Taps are dropped during a refresh, because the cards on screen may not match the offers in the
// bag then.
void DragonCapturePage::SelectOffer(int32_t index) {
  if (isRrefreshing) return;
  SelectedIndex = index;
  SetupDragonSelectedCard();
}

void DragonCapturePage::Buy() {
  auto offer = Utils::TryGetValue(Bag().CatchList, SelectedIndex);
  if (!offer || !GetPropsCountIsMeet(Props::DragonLure, offer->BuyCostCount, true)) return;
  // With no free place and a further one for sale, the player is asked to buy that place and this
  // purchase ends. If `BagSize` is null or its cost is 0, there is no such question and the
  // command is sent.
  if (FreeDragonSlots(Player().DragonData) < 1 && Bag().BagSize &&
      Bag().BagSize->BuyBagSlotCost > 0)
    return Dragons::AskToBuySlot("Dragon/bag_full");
  Dragons::LogDragonInfo(*offer);
  // The offer is named by its position, not by its kind, so the list must not change between
  // choosing and buying. Holding `BuyBtn` during a refresh serves this.
  Commands::BuyDragon(SelectedIndex, PresentBoughtDragon);
}

void DragonCapturePage::RefreshClick() {
  if (refreshPrice->RequireCost()) ConfirmRefresh([this] { Start(RefreshInTurn(false)); });
}

// Asks first if the refresh would throw a precious offer away.
void DragonCapturePage::ConfirmRefresh(std::function<void()> refresh) {
  // The ticked box narrows the question to unsold offers of the best quality. Unticked, any offer
  // from the precious quality upwards is enough to ask.
  bool onlyBest = Settings().IsCheckUtrNotice;
  if (!IsOfferWaiting(onlyBest ? Dragons::kBestQuality : Dragons::kPreciousQuality))
    return refresh();
  AlertArguments question;
  question.content = Localize("Dragon/refresh_confirm_des");
  question.onConfirm = WhileOpen(refresh);
  question.box = Localize("Dragon/utr_dragon_des");
  question.isBoxTicked = onlyBest;
  // The inner function refers to `isTicked` by reference, so `Change` has to run it before it
  // returns.
  question.onBox = [](bool isTicked) {
    SettingDataManager::Change(
        [&](GameSettingData& settings) { settings.IsCheckUtrNotice = isTicked; });
  };
  AskUnlessSilenced(question);
}

// Lets a running refresh finish before the next one starts. There is no wait between the end of
// the loop and raising the flag, so of two waiting routines one goes first and the other keeps
// waiting.
Routine DragonCapturePage::RefreshInTurn(bool isAd) {
  while (isRrefreshing) co_await NextFrame();
  performRefreshAction(isAd);
}

// The flag is raised before the command is sent, so the buttons are already held while the request
// is on its way.
void DragonCapturePage::performRefreshAction(bool isAd) {
  SetRefreshing(true);
  auto onOffers = WhileOpen([this] {
    refreshAnim.Stop();
    refreshAnim = Start(PlayRefreshAnim());
  });
  // A running animation lowers the flag at its own end. This covers the case in which none is
  // running, which would otherwise leave the buttons held.
  auto restore = WhileOpen([this] {
    if (!refreshAnim.Running()) SetRefreshing(false);
  });
  // The reference binds to either command, so both must keep the same type.
  auto& command = isAd ? Commands::UpdateDragonBuyListByAd : Commands::UpdateDragonBuyList;
  command(onOffers, ShowRefusalThen(restore));
}

// The cards are swallowed by a swirl and redrawn out of sight. An event of the swirl lets them out.
Routine DragonCapturePage::PlayRefreshAnim() {
  constexpr double kRedrawAt = 0.5, kEndAt = 0.8;
  // Changes nothing while the hold from `performRefreshAction` still stands, and takes it up again
  // if it has been lifted meanwhile.
  SetRefreshing(true);
  double start = Time::Game();
  co_await NextFrame();
  RefreshCardSkel->node->SetActive(true);
  RefreshCardSkel->State().Play(0, "buydargon", false);
  AudioManager::Instance().PlaySound(Sound::Spell);
  for (auto& card : DragonSellCards) {
    card->FlyOut();
    co_await Seconds(0.05);
  }
  // Measured from the start, so that the frame and the three pauses do not add to the total. After
  // about 0.15 s of pauses some 0.35 s are left, and the cards are redrawn at 0.5 s.
  co_await Seconds(start + kRedrawAt - Time::Game());
  // Called directly, since `Refresh` would return early while the flag is up.
  RefreshAllSellCards();
  RefreshWishBar();
  co_await Seconds(start + kEndAt - Time::Game());
  // Must come before the flag is lowered, because that redraws the page and arranges the cards
  // around this index.
  SelectedIndex = kMiddleOffer;
  SetRefreshing(false);
}

// The swirl stands still while the other tab is shown, so its event may come after the end.
void DragonCapturePage::BurstOut() {
  if (!isRrefreshing) return;
  for (auto& card : DragonSellCards) card->FlyBack();
  AudioManager::Instance().PlaySound(IsOfferWaiting(Dragons::kPreciousQuality) ? Sound::LevelUp
                                                                               : Sound::Draw);
}

// Repeated calls with the same value do nothing. After a change, `held` has a value exactly while
// the flag is up. The flag has to change before `Refresh`, which draws only when it is down.
void DragonCapturePage::SetRefreshing(bool value) {
  if (std::exchange(isRrefreshing, value) == value) return;
  held.reset();
  if (value) held.emplace(std::initializer_list{BuyBtn.Get(), RefreshBtn.Get(), FreeBtn.Get()});
  if (value) held->TurnGrey();
  Refresh();
}
