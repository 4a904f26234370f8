/*
 * Plays a timed ceremony and lets the player dismiss it at the end. OnStart fills in the result
 * while it is still hidden and starts StartAnim, which steps through the scenes by fixed waits.
 * Meanwhile the events inside the skeleton animations reach HandleEvent, which shows the bubble,
 * the floating amounts and the parts of the result. Once StartAnim has set closeable, a press
 * starts Leave, which raises EVENT_CIFU_FINISHED and closes the screen.
 */
#include "field/ranks/TupoSuccessAnimUIView.h"

#include <utility>

#include "data/DataManager.h"
#include "engine/ui/Pointer.h"
#include "field/hud/MainUI2.h"
#include "field/ranks/RankGains.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Player.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(TupoSuccessAnimUI)

namespace {

// The events of the closing figure, and the parts of the result that they reveal.
constexpr std::pair<std::string_view, std::string_view> kResultParts[] = {
    {"text1", "SuccessContent"},
    {"text2", "ATKobject"},
    {"text3", "HPobject"},
    {"text4", "DEFobject"},
    {"text5", "SPDobject"}};

void ShowAndPlay(SkeletonGraphic* figure, std::string_view animation, bool loop) {
  figure->node->SetActive(true);
  figure->State().Play(0, animation, loop);
}

// Does nothing when there is no main screen or no HUD in it, which OnDestroy may meet.
void SilencePowerToast(bool silent) {
  auto& mainScreen = UIManager::Instance().MainUI;
  if (auto* hud = mainScreen ? mainScreen->GetInChildren<MainUI2>() : nullptr)
    hud->IsPowerToastSilent = silent;
}

}  // namespace

void TupoSuccessAnimUIView::OnStart() {
  SilencePowerToast(true);
  for (SkeletonGraphic* figure : {ManSkel.Get(), SuccessSkel.Get(), ProgressSkel.Get()})
    figure->State().onEvent.Add([this](const SkeletonEvent& event) { HandleEvent(event.name); });
  HideAnim();
  if (auto& rank = Player().UpgradeTask) {
    // At the highest rank this is the insignia of the current one, because NextRowOf then returns
    // its row.
    Ranks::ShowInsignia(insignia, Ranks::NextRowOf(*rank));
    Ranks::ShowGains(node, *rank, [](int64_t value) { return std::to_string(value); });
  }
  Start(StartAnim());
}

void TupoSuccessAnimUIView::OnFrame() {
  if (!closeable || !Pointer::WentDown()) return;
  // Cleared at once, or a second press during the farewell would start Leave again and raise its
  // event twice.
  closeable = false;
  Start(Leave());
}

void TupoSuccessAnimUIView::OnDestroy() {
  // Undone here and not in Leave, so that the toast comes back even if the screen is destroyed in
  // mid-ceremony.
  SilencePowerToast(false);
  UIView::OnDestroy();
}

void TupoSuccessAnimUIView::HideAnim() {
  for (auto* figure : {ManSkel.Get(), WomenSkel.Get(), RaySkel.Get(), ProgressSkel.Get()})
    figure->node->SetActive(false);
  ProgressSkel->State().ClearAll();
  ProgressText->node->SetActive(false);
  Bubble->SetActive(false);
  HideResult();
}

void TupoSuccessAnimUIView::HideResult() {
  SuccessSkelContainer->SetActive(false);
  ClostText->SetActive(false);
  for (auto& part : kResultParts) node->Find(part.second)->SetActive(false);
}

// The waits add up to 1.2 + 1 + 10 + 1 + 3.3 = 16.5 seconds before a press can close the screen.
Routine TupoSuccessAnimUIView::StartAnim() {
  ShowAndPlay(YunSkel, "cover", false);
  co_await Seconds(1.2);

  // The backdrop comes on when the cloud has had its time to close, so that it doesn't pop up in
  // plain view.
  backdrop->SetActive(true);
  ShowAndPlay(YunSkel, "clear", false);
  ShowAndPlay(WomenSkel, "idle", true);
  ShowAndPlay(ManSkel, "idle", true);
  co_await Seconds(1);

  YunSkel->node->SetActive(false);
  ShowAndPlay(RaySkel, "animation", true);
  ShowAndPlay(WomenSkel, "greet", true);
  ShowAndPlay(ProgressSkel, "cifu", false);
  co_await Seconds(10);

  ProgressSkel->node->SetActive(false);
  ProgressText->node->SetActive(false);
  co_await Seconds(1);

  // This hides SuccessSkelContainer and the parts of the result too, so it must come before they
  // are shown.
  HideAnim();
  SuccessSkelContainer->SetActive(true);
  ShowAndPlay(SuccessSkel, "come", false);
  co_await Seconds(3.3);

  ShowAndPlay(SuccessSkel, "idle", true);
  ClostText->SetActive(true);
  closeable = true;
}

Routine TupoSuccessAnimUIView::Leave() {
  ShowAndPlay(YunSkel, "cover", false);
  co_await Seconds(1.2);
  // Raised after the cloud has closed and before the backdrop goes, so listeners can change the
  // scene behind it.
  Events.Raise(GameEventDef::EVENT_CIFU_FINISHED);
  ShowAndPlay(YunSkel, "clear", false);
  HideResult();
  backdrop->SetActive(false);
  co_await Seconds(1);
  Close();
}

void TupoSuccessAnimUIView::HandleEvent(std::string_view name) {
  if (name == "cifu") Bubble->SetActive(true);
  if (name.find('%') != name.npos) ShowProgress(name);
  for (auto& [event, part] : kResultParts)
    if (name == event) node->Find(part)->SetActive(true);
}

void TupoSuccessAnimUIView::ShowProgress(std::string_view eventName) {
  // Ends a fade left from the previous amount. If it ran on, its completion would hide the new
  // text.
  progressFade.Finish();
  ProgressText->node->SetActive(true);
  // Must follow the activation above, because for "40%" GetProgressText hides the text again.
  if (auto text = GetProgressText(eventName)) ProgressText->SetText(*text);
  ProgressText->node->SetLocalScale(0);
  Tween::Scale(ProgressText->node, 1, 0.2f);
  progressFade = Tween::Alpha(ProgressText.Get(), 0, 1.5f).Ease(Ease::InQuint).OnComplete([this] {
    ProgressText->node->SetActive(false);
    // The next amount resets only the scale, so without this it would stay transparent.
    ProgressText->SetAlpha(1);
  });
}

std::optional<std::string> TupoSuccessAnimUIView::GetProgressText(std::string_view eventName) {
  int64_t power = Player().AttributeInfo ? Player().AttributeInfo->BattleValue : 0;
  // Multiplying first keeps the integer division from giving 0. A power of 1000 yields 300 here
  // and 600 for "20%".
  if (eventName == "10%" || eventName == "30%") return "+" + Utils::NumberToString(power * 3 / 10);
  if (eventName == "20%") return "+" + Utils::NumberToString(power * 6 / 10);
  if (eventName == "40%") ProgressText->node->SetActive(false);
  return std::nullopt;
}
