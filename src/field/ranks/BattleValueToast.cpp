/*
 * Shows a change of power as a toast on the popup canvas. The hook at the end settles which span
 * to show, creates the up or down view and writes both values into it; OnStart reads them, so they
 * must be set before it runs. From there the events of the flash skeleton drive the toast: come1
 * starts the count, out0 fades the number and out1 destroys the node. A newer change replaces the
 * toast on screen, and isReadable decides whether the old span is merged into the new one.
 */
#include "data/DataManager.h"
#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/base/Preferences.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Player.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/PowerToast.h"
#include "ui/common/Rating.h"

namespace {

constexpr int64_t kPraisedPower = 500'000;

// A band on which the power counts from its old value to the new one.
class BattleValueToast : public ElementHost {
  COMPONENT(BattleValueToast, ElementHost)
 public:
  int64_t oldValue = 0, newValue = 0;
  bool isReadable = false;  // before that, only the flash is seen

  void CountOtherNumbers() {
    // The exchange lets the event out once per toast, whether its own count gets there first or a
    // newer toast that replaces it.
    if (!std::exchange(isCounted, true))
      Events.Raise(GameEventDef::EVENT_POWER_COUNTS, oldValue, newValue);
  }

  void Pause(float seconds) {
    // The count, the fade and the end hang on events of this skeleton, so holding back the flash
    // holds back the whole toast.
    FireAnimFlash->node->SetActive(false);
    Utils::DelayInvoke(this, seconds, [this] { FireAnimFlash->node->SetActive(true); });
  }

 protected:
  void OnStart() override {
    auto& attributes = Player().AttributeInfo;
    // Without an attribute record the new value stands in for the power.
    int64_t power = attributes ? attributes->BattleValue : newValue;
    int64_t change = newValue - oldValue;
    if (change >= 0) OfferRatingOnce(power);
    value->SetText(Utils::NumberToString(oldValue));
    // The sign is written by hand and the number passed as positive: 1000 to 800 is a change of
    // -200, shown as a red minus before 200.
    changedValue->SetText(change < 0 ? "<color=red>-" + Utils::NumberToString(-change)
                                     : "<color=green>+" + Utils::NumberToString(change));

    FireAnimFlash->State().onEvent.Add([this](const SkeletonEvent& event) {
      if (event.name == "come1") Start(CountToNewValue());
      if (event.name == "out0") FadeOut(value, 0.3f);
      if (event.name == "out1") node->Destroy();
    });
    FireAnimFlash->State().Play(0, "animation", false);
  }

 private:
  static void OfferRatingOnce(int64_t power) {
    // The mark is stored when OfferRating returns true, so an offer that was not made is tried
    // again at a later rise.
    if (power >= kPraisedPower && Preferences::GetInt("NewPower") == 0 && OfferRating())
      Preferences::SetInt("NewPower", 1);
  }

  static void FadeOut(Text* text, float seconds) {
    Tween::Alpha(text, 0, seconds).OnComplete([text] { text->node->SetActive(false); });
  }

  Routine CountToNewValue() {
    isReadable = true;
    value->node->SetActive(true);
    changedValue->node->SetActive(true);
    // Leaves the old value and the change readable for half a second before the change shrinks
    // into the number.
    co_await Seconds(0.5);
    Tween::Scale(changedValue->node, 0, 0.5f);
    Tween::LocalX(changedValue->node, 0, 0.8f);
    FadeOut(changedValue, 0.5f);
    Tween::To(
        this, [this] { return oldValue; },
        [this](int64_t now) { value->SetText(Utils::NumberToString(now)); }, newValue,
        Toast::kPowerCountSeconds);
    CountOtherNumbers();
    Tween::Scale(value->node, 1.2f, 0.3f).OnComplete([this] {
      Tween::Scale(value->node, 1, 0.2f);
    });
  }

  bool isCounted = false;
  Element<Text> value{this, "value"}, changedValue{this, "changedValue"};
  Element<SkeletonGraphic> FireAnimFlash{this, "FireAnimFlash"};
};
COMPONENT_SOURCE(BattleValueToast)

BattleValueToast* CurrentToast() {
  auto& canvases = UIManager::Instance().UIBinder;
  return canvases ? canvases->PopupCavas->GetInChildren<BattleValueToast>() : nullptr;
}

// Belongs to a screen that presents what has raised the power. The toast waits until that is seen.
class PowerToastDelay : public Component {
  COMPONENT(PowerToastDelay, Component, seconds)
 protected:
  void OnStart() override {
    auto* toast = CurrentToast();
    if (toast && !toast->isReadable) toast->Pause(seconds);
  }

 private:
  float seconds = 0;
};
COMPONENT_SOURCE(PowerToastDelay)

const OnHook showBattleValue(Toast::ShowBattleValue, [](int64_t from, int64_t to) {
  auto& canvases = UIManager::Instance().UIBinder;
  if (!canvases) return;
  // A new change takes the place of the last one, and includes it if nobody could read it yet.
  if (auto* last = CurrentToast()) {
    // If 100 to 150 is still unread when 150 to 180 arrives, the new toast runs from 100 and shows
    // +80. Once readable, the old toast keeps its own span, but its event may still be waiting for
    // the half second and has to go out before the node is destroyed.
    if (last->isReadable) {
      last->CountOtherNumbers();
    } else {
      from = last->oldValue;
    }
    last->node->Destroy();
  }
  // Compared after the merge, so an unread 100 to 150 followed by 150 to 120 counts as a rise from
  // 100 to 120.
  const char* view = to < from ? "BattleValueDowngradeSkeleton" : "BattleValueUpgradeSkeleton";
  Node* made = Views::Make(view, canvases->PopupCavas.Get());
  if (!made) return;
  auto* toast = made->Get<BattleValueToast>();
  toast->oldValue = from;
  toast->newValue = to;
});

}  // namespace
