#include "data/DataManager.h"
#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/base/Preferences.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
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

 protected:
  void OnStart() override {
    auto& attributes = Player().AttributeInfo;
    int64_t power = attributes ? attributes->BattleValue : newValue;
    int64_t change = newValue - oldValue;
    if (change >= 0) OfferRatingOnce(power);
    value->SetText(Utils::NumberToString(oldValue));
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
    co_await Seconds(0.5);
    Tween::Scale(changedValue->node, 0, 0.5f);
    Tween::LocalX(changedValue->node, 0, 0.8f);
    FadeOut(changedValue, 0.5f);
    Tween::To(
        this, [this] { return oldValue; },
        [this](int64_t now) { value->SetText(Utils::NumberToString(now)); }, newValue, 0.5f);
    Tween::Scale(value->node, 1.2f, 0.3f).OnComplete([this] {
      Tween::Scale(value->node, 1, 0.2f);
    });
  }

  Element<Text> value{this, "value"}, changedValue{this, "changedValue"};
  Element<SkeletonGraphic> FireAnimFlash{this, "FireAnimFlash"};
};
COMPONENT_SOURCE(BattleValueToast)

const OnHook showBattleValue(Toast::ShowBattleValue, [](int64_t from, int64_t to) {
  auto& canvases = UIManager::Instance().UIBinder;
  if (!canvases) return;
  Node* canvas = canvases->PopupCavas.Get();
  // A new change takes the place of the last one, and includes it if nobody could read it yet.
  if (auto* last = canvas->GetInChildren<BattleValueToast>()) {
    if (!last->isReadable) from = last->oldValue;
    last->node->Destroy();
  }
  const char* view = to < from ? "BattleValueDowngradeSkeleton" : "BattleValueUpgradeSkeleton";
  Node* made = Views::Make(view, canvas);
  if (!made) return;
  auto* toast = made->Get<BattleValueToast>();
  toast->oldValue = from;
  toast->newValue = to;
});

}  // namespace
