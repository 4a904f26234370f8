/*
 * Runs the ring of prizes, whose boxes are opened with keys or by videos. An open sends a command,
 * and WaitForOpen holds the open buttons until the reply has ended. The prizes reach the ring
 * through EVENT_SPECIALBOX_GET_REWARDS: GetRewards collects them in unrevealed and starts
 * ShowPrizes, which moves the light and then opens the prize popup. If the screen hides first,
 * OnHide opens that popup instead.
 */
#include "features/specialbox/SpecialboxUIView.h"

#include <algorithm>
#include <utility>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "features/ads/AdsController.h"
#include "features/packs/TreasurePackageUIView.h"
#include "features/specialbox/SpecialBoxRules.h"
#include "features/specialbox/SpecialBoxTaskUIView.h"
#include "features/specialbox/SpecialboxDots.h"
#include "features/valley/DragonWishGainUIView.h"
#include "features/valley/LuckyRewardDetailUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/Asker.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/support/ButtonsOnHold.h"
#include "ui/support/SettingSwitch.h"

COMPONENT_SOURCE(SpecialboxItem)
SCREEN_SOURCE(SpecialboxUI)

using namespace GameEventDef;

namespace {

constexpr const char* kAdsName = "treasure_box";
constexpr const char* kSkipFlag = "SpecialboxSkip";
constexpr int32_t kLuckyId = 101;

void RevealPrizes(const List<Ptr<AssertUpdate>>& won) {
  UIManager::Instance().Open<DragonWishGainUIContext>(won);
}

// Makes the handler for a reply with prizes. It first passes them to the awaited reply, which lets
// WaitForOpen go on, and then shows the popup itself unless the ring's screen is open, since there
// GetRewards leads to the popup after the spin.
auto OnPrizes(const AwaitedReply<List<Ptr<AssertUpdate>>>& reply) {
  return [onData = reply.OnData(), reveal = UnlessOpen("SpecialboxUIContext", RevealPrizes)](
             const List<Ptr<AssertUpdate>>& won) {
    onData(won);
    reveal(won);
  };
}

int32_t VideoQuota() { return AdsController::Instance().GetAdsSettingByName(kAdsName).adsQuota; }

// The device counts its own videos only.
int32_t VideosLeft() {
  auto& ads = AdsController::Instance();
  // The check also resets a count that is from an earlier day.
  ads.CanShowAds(kAdsName);
  int32_t left = CountVideosLeft(VideoQuota(), ads.GetAdsDataByName(kAdsName).adsCount);
  auto& state = DataManager::Instance().specialboxData;
  // The lower count wins: with 2 videos left on the device but 1 free open left in the state, the
  // answer is 1. Until the state has arrived, the device's count stands alone.
  return state ? std::min(left, SpecialBox::FreeOpensLeft(*state)) : left;
}

}  // namespace

void SpecialboxItem::SetData(int32_t index, int32_t id, int64_t count) {
  _index = index;
  propsItem->ShowItem(id, count, true);
}

void SpecialboxUIView::OnStart() {
  InitUI();
  InitFreeOpen();
  InitRewards();
  AddGlobalEvent(EVENT_SPECIALBOX_GET_RESULT, [this] { UpdateUI(); });
  AddGlobalEvent(EVENT_SPECIALBOX_GET_REWARDS, [this](const Prizes& won) { GetRewards(won); });
  UpdateUI();
  Asks(AsPoll([] { Commands::GetCarouselActivityData(); }));
  Shows(EVENT_ACTIVITY_DATA_REFRESH, [this] {
    if (!ActivityManager::Instance().CanEnter(Activity::SpecialBox))
      CloseAsGone("Common/event_end_des");
  });
}

void SpecialboxUIView::InitUI() {
  btnMission->OnClick(OpenScreen<SpecialBoxTaskUIContext>);
  btnGift->OnClick(OpenScreen<TreasurePackageUIContext>);
  btnDropProb->OnClick([] { UIManager::Instance().Open<LuckyRewardDetailUIContext>(kLuckyId); });
  btnOpen->OnClick([this] { OnBtnOpenHandler(); });
  // KeepTick comes before the calls below because OnTglTenHandler doesn't look at the toggle: it
  // reads kTenFlag through OpensAtOnce.
  KeepTick(*tglTen, SpecialBox::kTenFlag);
  tglTen->OnChange([this](bool) { OnTglTenHandler(); });
  // Called once by hand so that the price, the label and the key dot fit the tick before the
  // player touches it.
  OnTglTenHandler();
  KeepTick(*tglSkip, kSkipFlag);
}

void SpecialboxUIView::InitFreeOpen() {
  // A device that can't show ads now offers no free open, even if the state has some left.
  videoDraw->CountDrawsLeft = [] {
    return AdsController::Instance().CanShowAds(kAdsName) ? VideosLeft() : 0;
  };
  // The screen may be gone when this runs, so it is held as a Ref and tested. The request goes out
  // in either case; only the wait needs the screen.
  videoDraw->Draw = [self = Ref<SpecialboxUIView>(this)] {
    AwaitedReply<Prizes> reply;
    // The video is reported as completed only when prizes arrive, so a failed request doesn't use
    // it up. This comes before onData, so that the UpdateUI after the wait sees the new count.
    auto onPrizes = [onData = OnPrizes(reply)](const Prizes& won) {
      AdsController::Instance().OnWatchAdsCompleted(kAdsName);
      onData(won);
    };
    Commands::GetCarouselActivityRewardsByAd(onPrizes, reply.OnError());
    if (self) self->Start(self->WaitForOpen(reply));
  };
}

void SpecialboxUIView::InitRewards() {
  auto& row = Lookup<LuckyConfig>(kLuckyId);
  for (int32_t index = 0; index < SpecialBox::kBoxes; ++index) {
    // The places are named from box_1 to box_10, while index runs from 0 to 9.
    Node* place = ring->Child(Format("box_{0}", index + 1));
    // A place beyond the end of the row's items is hidden and gets no entry in boxes; without the
    // row, that goes for the whole ring.
    place->SetActive(row && size_t(index) < row->LotteryItem.size());
    if (!place->Active()) continue;
    auto* box = place->Get<SpecialboxItem>();
    box->SetData(index, row->LotteryItem[size_t(index)], Utils::TryGetValue(row->ItemCount, index));
    box->SetSelectedIndex(_selectedIndex);
    boxes.push_back(box);
  }
}

void SpecialboxUIView::UpdateUI() {
  auto& state = DataManager::Instance().specialboxData;
  btnMission->node->SetActive(state && state->Overtime > Time::UnixSeconds());
  int32_t opensLeft =
      CountToNext(state ? state->Num : 0, GlobalNumber(GlobalSetting::BoxOpensPerGrandPrize));
  txtGrandPrize->SetText(Localize("Common/special_chest_des", opensLeft));
  txtFree->SetText(Localize("Common/free_count", VideosLeft(), VideoQuota()));
}

void SpecialboxUIView::OnTglTenHandler() {
  txtCost->ShowCost(Props::SpecialKey, SpecialBox::OpensAtOnce());
  txtOpen->SetText(Localize("Common/multi_open", SpecialBox::OpensAtOnce()));
  SpecialboxLogic::CountKeys();
}

void SpecialboxUIView::OnBtnOpenHandler() {
  if (!txtCost->RequireCost()) return;
  AwaitedReply<Prizes> reply;
  Commands::GetCarouselActivityRewards(SpecialBox::OpensAtOnce(), OnPrizes(reply), reply.OnError());
  Start(WaitForOpen(reply));
}

// The reply is taken by value because the routine outlives the click handler that made it. The
// hold lives as long as the routine, so the buttons come back after an error as well as after
// prizes.
Routine SpecialboxUIView::WaitForOpen(AwaitedReply<Prizes> reply) {
  ButtonsOnHold hold{btnOpen.Get(), btnFree.Get()};
  co_await reply.Ended();
  UpdateUI();
}

void SpecialboxUIView::GetRewards(const Prizes& prizes) {
  UpdateUI();
  // A very late reply may meet the spin of the next open.
  for (auto& prize : prizes) unrevealed.push_back(prize);
  // Prizes that arrive during a spin just join the list, which the running ShowPrizes hands over
  // whole at its end. The test for an empty list matters because ShowPrizes reads unrevealed[0]
  // straight away.
  if (!unrevealed.empty() && !reveal.Running()) reveal = Start(ShowPrizes());
}

// A player who doesn't wait for the light sees the prizes at once.
void SpecialboxUIView::OnHide() {
  if (!unrevealed.empty()) RevealPrizes(std::exchange(unrevealed, {}));
}

Routine SpecialboxUIView::ShowPrizes() {
  ButtonsOnHold hold{btnOpen.Get(), btnFree.Get()};
  hold.TurnGrey();
  auto row = Lookup<LuckyConfig>(kLuckyId);
  // One spin serves the whole batch: with ten prizes the light goes to the first, and the others
  // appear only in the popup. An item that the ring lacks sends the light to box 0.
  int32_t target = row ? SpecialBox::GetSelectIndex(*row, unrevealed[0]->Id) : 0;
  StartPlay(target);
  while (spin.Running()) co_await NextFrame();
  AudioManager::Instance().PlaySound(Sound::Open);
  // The target falls back to 0 even when there are no boxes, hence the size check. The two yoyo
  // loops grow the box and shrink it again in 0.4 seconds, within the half second before the
  // popup.
  if (size_t(target) < boxes.size())
    Tween::Scale(boxes[size_t(target)]->node, 1.25f, 0.2f).Loops(2, Loop::Yoyo);
  co_await Seconds(0.5);
  RevealPrizes(std::exchange(unrevealed, {}));
}

// The tween counts upwards past the end of the ring and moveLight folds the number back: from 8, a
// plan of 15 steps runs to 23, and 23 % 10 leaves the light on box 3. The start is copied into a
// local because _selectedIndex changes during the spin.
void SpecialboxUIView::StartPlay(int32_t target) {
  int32_t from = _selectedIndex;
  auto plan = SpecialBox::PlanSpin(from, target, DataManager::Instance().IsNoReminded(kSkipFlag));
  auto moveLight = [this](int32_t step) { SetSelectedIndex(step % SpecialBox::kBoxes); };
  spin = Tween::To(
             this, [from] { return from; }, moveLight, from + plan.steps, plan.seconds)
             .Ease(GetValue<Curve>("specialboxCurveData"));
}

void SpecialboxUIView::SetSelectedIndex(int32_t index) {
  // The tween can give the same step on several frames. Returning early then keeps the sound to
  // one tap for each box the light reaches.
  if (std::exchange(_selectedIndex, index) == index) return;
  for (auto& box : boxes) box->SetSelectedIndex(index);
  AudioManager::Instance().PlaySound(Sound::Tap);
}
