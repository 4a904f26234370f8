#include "features/talents/TanlentNewCallView.h"

#include "battle/bodies/BattleEffects.h"
#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/TalentData.h"
#include "features/ads/AdsController.h"
#include "features/ads/VideoDraw.h"
#include "features/talents/SummonPopups.h"
#include "features/talents/TalentDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Talents.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/support/SettingSwitch.h"
#include "ui/support/ShowRefusalThen.h"

COMPONENT_SOURCE(TalentFireBar)
COMPONENT_SOURCE(TanlentNewCallView)

using namespace GameEventDef;

namespace {

constexpr int32_t kSummonsOfPopup = 100;
constexpr float kSpellSeconds = 1.8f, kPopupInterval = 0.02f, kLeastSecondsOfResults = 1;

int32_t SumPopularity(const List<Ptr<AssertUpdate>>& reply) {
  int32_t sum = 0;
  for (auto& entry : reply)
    if (auto& row = Lookup<TalentConfig>(entry->Id))
      sum += Utils::TryGetValue(row->LucyPopularityValue, entry->Count >= kFragmentsOfWholeTalent);
  return sum;
}

// Adds up the entries of each talent, in the order in which the talents first came.
List<Ptr<AssertUpdate>> MergeEntries(const List<Ptr<AssertUpdate>>& reply) {
  Map<int32_t, int64_t> counts;
  for (auto& entry : reply) counts[entry->Id] += entry->Count;
  List<Ptr<AssertUpdate>> merged;
  for (auto& [id, count] : counts) merged.push_back(New<AssertUpdate>(id, count));
  return merged;
}

void ShowInPopup(const List<Ptr<AssertUpdate>>& reply) {
  UIManager::Instance().Open<GenisWishGainUIContext>(MergeEntries(reply), kPopupInterval);
}

int32_t CountFreeDrawsLeft() {
  return CountVideosLeft(Player().TalentAdTimes, GetTalents().AdGetTimes);
}

void LogSummon(const char* kind) {
  EventManager::PushEventWithCommon("fairy_call", {{"summon", kind}});
}

}  // namespace

void TalentFireBar::HideFire() {
  counting.Stop();
  AddFireText->SetText("0");
  AddFireText->node->SetLocalScale(1);
  node->SetActive(false);
}

void TalentFireBar::ShowFire(const List<Ptr<AssertUpdate>>& reply) {
  HideFire();
  if (!ActivityManager::Instance().CanEnter(Activity::Theater)) return;
  auto write = [this](int32_t value) { AddFireText->SetText(fmt::format("+{}", value)); };
  auto zero = [] { return 0; };
  Node* number = AddFireText->node;
  write(0);
  counting = Tween::Sequence(this)
                 .Wait(0.1f)
                 .Then(Tween::To(this, zero, write, SumPopularity(reply), 0.5f))
                 .With(Tween::Scale(number, 1.2f, 0.3f))
                 .With(Tween::Scale(number, 1, 0.2f).Delay(0.3f))
                 .Delay(0.5f)
                 .OnStart([this] { node->SetActive(true); });
}

void TanlentNewCallView::OnStart() {
  BindSummon(CallBtn, 1, "normal");
  BindSummon(StrongCallBtn, 10, "10 times");
  BindSummon(StrongCall100Btn, 100, "100 times");
  StrongCallBtn->node->GetInChildren<RedPointDisplayImp2>()->SetRedPointKey(
      GenieIslandLogic::GetTenDrawKey());
  TipsBtn->OnClick(OpenScreen<TalentCallDetailUIContext>);

  auto* video = FreeBtn->node->GetInChildren<VideoDraw>();
  video->CountDrawsLeft = CountFreeDrawsLeft;
  video->Draw = [this] {
    LogSummon("free");
    SendSummon(1, true);
  };

  BindToSetting(*SkipAnimationSelect, &GameSettingData::IsSkipAnimationSelectInCallGenie);

  for (auto event : {EVENT_GENIE_ISLAND_DATA_REFRESH, EVENT_AD_TIMES_FRESH})
    AddGlobalEvent(event, [this] { updateUI(); });
  for (auto [price, times] : {std::pair{CallCostText.Get(), 1},
                              {StrongCallCostText.Get(), 10},
                              {StrongCall100CostText.Get(), 100}})
    price->ShowCost(Props::Feather, times, Props::Gems,
                    [times](int64_t feathers) { return GemsForMissingFeathers(times, feathers); });
  updateUI();
}

void TanlentNewCallView::BindSummon(Button* button, int32_t times, const char* analytics) {
  button->OnClick([this, times, analytics] {
    CallAction(times);
    LogSummon(analytics);
  });
}

void TanlentNewCallView::updateUI() {
  FreeText->SetText(Localize("Common/free_count", CountFreeDrawsLeft(), Player().TalentAdTimes));
  GetTanlenTimesText->SetText(Localize(
      "Common/summon_more_des", CountToNext(GetTalents().GetTalentTimes, GetSummonsPerCycle())));
}

// The command carries the full number: the server takes gems for the missing feathers.
void TanlentNewCallView::CallAction(int32_t times) {
  int64_t gems = GemsForMissingFeathers(times, Player().GetPropsCount(Props::Feather));
  if (gems == 0) return SendSummon(times, false);
  AskUnlessSilenced({.saveKey = "TalentFeathers",
                     .content = Localize("Common/buy_feather_des"),
                     .confirm = Localize("Talents/summon"),
                     .costId = Props::Gems,
                     .cost = gems,
                     .targetId = Props::Feather,
                     .onConfirm = WhileOpen([this, times] { SendSummon(times, false); })});
}

void TanlentNewCallView::SendSummon(int32_t times, bool byVideo) {
  reveal.Stop();
  ClearResults();
  SetButtonsInteractable(false);
  auto show = WhileOpen([this, times](const Reply& reply) {
    unshown.emplace_back(times, reply);
    if (!reveal.Running()) reveal = Host()->Start(ShowUnshown());
  });
  auto onReply = [show, showElsewhere = UnlessOpen("TalentMainUIContext", ShowInPopup)](
                     const Reply& reply) mutable {
    show(reply);
    showElsewhere(reply);
  };
  auto restore = WhileOpen([this] { SetButtonsInteractable(true); });
  auto& command = byVideo ? Commands::GetTalentByAd : Commands::GetTalent;
  command(times, onReply, ShowRefusalThen(restore));
}

// A player who doesn't wait for the summoner sees the fairies in a pop-up.
void TanlentNewCallView::OnHide() {
  Reply waiting;
  for (auto& [times, reply] : unshown)
    for (auto& entry : reply) waiting.push_back(entry);
  if (!waiting.empty()) ShowInPopup(waiting);
}

void TanlentNewCallView::ClearResults() {
  fireBar->HideFire();
  itemGrid->DestroyChildren();
  for (Node* each : {results.Get(), summoner->node, rareLight.Get()}) each->SetActive(false);
  orb->SetActive(true);
}

// Timers run on the screen, so that they go on while the other tab is shown.
Component* TanlentNewCallView::Host() const { return node->Parent()->GetInParents<UIView>(); }

void TanlentNewCallView::LockButtons(float seconds) {
  SetButtonsInteractable(false);
  unlocking = Utils::DelayInvoke(Host(), seconds, [this] { SetButtonsInteractable(true); });
}

void TanlentNewCallView::SetButtonsInteractable(bool on) {
  unlocking.Stop();
  for (Button* each : {FreeBtn.Get(), CallBtn.Get(), StrongCallBtn.Get(), StrongCall100Btn.Get()})
    each->SetInteractable(on);
}

// A late reply may come while the results of the next summon are shown.
Routine TanlentNewCallView::ShowUnshown() {
  while (!unshown.empty()) {
    auto [times, reply] = unshown.front();
    bool isSkipped = SkipAnimationSelect->IsOn();
    ClearResults();
    LockButtons(isSkipped ? 0.5f : times == 1 ? 2 : 3);
    co_await Reveal(times, reply, isSkipped);
    co_await Seconds(kLeastSecondsOfResults);
  }
}

Routine TanlentNewCallView::Reveal(int32_t times, Reply reply, bool isSkipped) {
  auto isRare = [](auto& entry) { return TalentGetItem::IsRare(*entry); };
  bool hasRare = std::ranges::any_of(reply, isRare);
  if (!isSkipped) co_await PlaySummoner(hasRare);
  unshown.pop_front();
  if (reply.empty()) co_return;
  if (times == kSummonsOfPopup) {
    ShowInPopup(reply);
    co_return;
  }

  auto cells = TalentGetItem::MakeCells(itemGrid, reply);
  results->SetActive(true);
  // A single talent floats in the gate, larger and without the tray.
  results->SetLocalScale(cells.size() == 1 ? 1.6f : 1);
  resultsTray->SetActive(cells.size() > 1);
  orb->SetActive(false);
  fireBar->ShowFire(reply);
  for (auto& cell : cells) {
    cell->Reveal({.grows = true, .bursts = true});
    if (!isSkipped) co_await Seconds(TalentGetItem::kRevealInterval);
  }
}

// A golden light tells of a rare talent before the cells appear.
Routine TanlentNewCallView::PlaySummoner(bool isRare) {
  orb->SetActive(false);
  rareLight->SetActive(isRare);
  BattleEffects::PlayOnce(*summoner, "skill1");
  BattleEffects::PlayOnce(*summoning, "skill1");
  AudioManager::Instance().PlaySound(Sound::Spell);
  co_await Seconds(kSpellSeconds);
  for (Node* each : {summoner->node, rareLight.Get()}) each->SetActive(false);
  orb->SetActive(true);
}
