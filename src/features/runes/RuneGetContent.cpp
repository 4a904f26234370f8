/*
 * Runs the page of the rune chest: it starts draws, queues their replies and plays the chest
 * before the results appear. A reply goes into `unshown`, OpenChest moves one into `drawn` and
 * starts the animation, and the burst event calls ShowAssetUpdate, which opens the results.
 * EVENT_SYMBOL_REST_BOX then frees the chest for the next reply. At most one reply is on its way
 * at a time, which `isOpening` and `results` guard together.
 */
#include <algorithm>
#include <deque>

#include "data/DataManager.h"
#include "features/ads/AdsController.h"
#include "features/ads/VideoDraw.h"
#include "features/runes/RuneCells.h"
#include "features/runes/RuneDrawResults.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Runes.h"
#include "records/CountLeft.h"
#include "records/Player.h"
#include "records/growth/RuneRules.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/support/SettingSwitch.h"
#include "ui/widgets/PriceLabel.h"

using namespace GameEventDef;

// The page of the rune chest, whose opening tells the best quality before the results show.
class RuneGetContent : public UIView {
  COMPONENT(RuneGetContent, UIView, toggleTenKey, toggleSkipKey)
 protected:
  void OnStart() override;
  // "show" passes into "idle" through the handler in ListenToChest.
  void OnActivate() override { PlayChest("show"); }
  void OnDeactivate() override;
  void OnHide() override;
  void Dispose() override;

 private:
  using Drawn = RuneDrawResultView::Drawn;

  int32_t DrawsPerTap() const { return tglTen->IsOn() ? 10 : 1; }
  void ConnectControls();
  void ListenToChest();
  void ShowVideosLeft();
  void ShowDrawsToBest();
  void OpenChest();
  void ShowAssetUpdate();
  void SetOpening(bool opening);
  void PlayChest(std::string_view animation);

  // The session's flags that remember the two check boxes.
  std::string toggleTenKey = "RuneGetToggleTen", toggleSkipKey = "RuneGetSkip";
  // True from the start of the chest's animation until its results open. Meanwhile the buttons are
  // off and OpenChest leaves the queue alone.
  bool isOpening = false;
  std::deque<Drawn> unshown;  // a late reply waits until the results of the next draw have closed
  Drawn drawn;                // what the results will show
  // Holds back the queue while it is set. EVENT_SYMBOL_REST_BOX clears it.
  Ref<UIContext> results;
  Element<Button> btnFree{this, "btnFree"}, btnShowProb{this, "btnShowProb"},
      btnOpen{this, "btnOpen"};
  Element<VideoDraw> videoDraw{this, "videoDraw"};
  Element<Toggle> tglTen{this, "tglTen"}, tglSkip{this, "tglSkip"};
  Element<PriceLabel> txtCostKey{this, "txtCostKey"};
  Element<Text> txtFree{this, "txtFree"}, txtSsr{this, "txtSsr"};
  Element<Node> imgEffect{this, "imgEffect"};
  Element<SkeletonGraphic> chestSkeletonAnim{this, "chestSkeletonAnim"};
};
COMPONENT_SOURCE(RuneGetContent)

void RuneGetContent::OnStart() {
  // Comes first, because ShowVideosLeft below calls the CountDrawsLeft that is set here, and the
  // price depends on the tick that KeepTick looks after.
  ConnectControls();
  ListenToChest();
  AddGlobalEvent(EVENT_SYMBOL_GET_RESULT, [this](const Drawn& fragments) {
    // The open results of ten draws show the next ten themselves.
    if (UIManager::Instance().Has<RuenGetTenUIContext>()) return;
    if (!fragments.empty()) unshown.push_back(fragments);
    OpenChest();
  });
  AddGlobalEvent(EVENT_SYMBOL_AD_UPDATE, [this] { ShowVideosLeft(); });
  AddGlobalEvent(EVENT_AD_TIMES_FRESH, [this] { ShowVideosLeft(); });
  AddGlobalEvent(EVENT_SYMBOL_GET_TIMES_UPDATE, [this] { ShowDrawsToBest(); });
  AddGlobalEvent(EVENT_SYMBOL_REST_BOX, [this] {
    // Both guards must be down before OpenChest, or it would return at once and a waiting reply
    // would stay in the queue. "idle" is played before it too, so that it can't replace a new
    // opening.
    results = nullptr;
    SetOpening(false);
    PlayChest("idle");
    OpenChest();
  });
  ShowPriceOfDraws(*txtCostKey, DrawsPerTap());
  ShowVideosLeft();
  ShowDrawsToBest();
}

// A hidden chest stands still, so it would never reach its burst.
void RuneGetContent::OnDeactivate() {
  // ShowAssetUpdate clears the flag, so when both this and OnHide run, the results still open
  // once.
  if (isOpening) ShowAssetUpdate();
}

// A player who doesn't wait for the chest sees the runes at once.
void RuneGetContent::OnHide() {
  if (isOpening) ShowAssetUpdate();
}

// With the flag down, a hide or deactivation that follows opens no results for a page that is
// gone.
void RuneGetContent::Dispose() { isOpening = false; }

void RuneGetContent::ConnectControls() {
  btnOpen->OnClick([this] { DrawRunes(DrawsPerTap()); });
  btnShowProb->OnClick(OpenScreen<RuneGetProbUIContext>);
  videoDraw->CountDrawsLeft = [] {
    return CountVideosLeft(Player().SymbolAdTimes, OwnRunes().AdGetTimes);
  };
  videoDraw->Draw = DrawRuneByVideo;

  KeepTick(*tglTen, toggleTenKey);
  KeepTick(*tglSkip, toggleSkipKey);
  tglTen->OnChange([this](bool) { ShowPriceOfDraws(*txtCostKey, DrawsPerTap()); });
}

void RuneGetContent::ListenToChest() {
  Skeleton& chest = chestSkeletonAnim->State();
  chest.onComplete.Add([this](const SkeletonEvent& event) {
    if (event.animation == "show") PlayChest("idle");
  });
  chest.onEvent.Add([this](const SkeletonEvent& event) {
    // The flag keeps this event from opening results when no draw is under way.
    if (event.name == "tuanzhuangbei" && isOpening) ShowAssetUpdate();
  });
}

void RuneGetContent::ShowVideosLeft() {
  int32_t left = videoDraw->CountDrawsLeft();
  txtFree->SetText(Localize("Common/free_count", left, Player().SymbolAdTimes));
  imgEffect->SetActive(left > 0);
}

void RuneGetContent::ShowDrawsToBest() {
  int32_t left = CountToNext(OwnRunes().GetSymbolTimes, Symbol::DrawsPerCycle());
  txtSsr->SetText(Localize("Common/get_more", left));
}

void RuneGetContent::OpenChest() {
  // Nothing waits, the chest is busy, or results are still open. In the last two cases the reply
  // stays queued for a later call.
  if (unshown.empty() || isOpening || results) return;
  drawn = unshown.front();
  unshown.pop_front();
  // An inactive page would never get the burst event, so its results open without the animation,
  // as with the skip box ticked.
  if (tglSkip->IsOn() || !Active()) return ShowAssetUpdate();
  // Starts at 1, so fragments without a rune still have an animation to play. Qualities 1, 3 and 2
  // play "lv3", unless kBestQuality is lower.
  int32_t bestQuality = 1;
  for (auto& each : drawn)
    if (auto rune = ConfigManager::Instance().GetSymbolConfigByFragmentId(each->Id))
      bestQuality = std::max(bestQuality, rune->Quality);
  SetOpening(true);
  PlayChest(Format("lv{0}", std::min(bestQuality, Symbol::kBestQuality)));
}

void RuneGetContent::ShowAssetUpdate() {
  // The buttons are freed before the results open. From then on `results` holds the queue back in
  // place of the flag.
  SetOpening(false);
  results = ShowDrawnRunes(drawn);
}

void RuneGetContent::SetOpening(bool opening) {
  isOpening = opening;
  btnFree->SetInteractable(!opening);
  btnOpen->SetInteractable(!opening);
}

void RuneGetContent::PlayChest(std::string_view animation) {
  // Only "idle" loops. The others play once, and "show" needs its end to reach "idle".
  chestSkeletonAnim->State().Play(0, animation, animation == "idle");
}
