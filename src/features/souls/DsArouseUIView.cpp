/*
 * Lets the player spend Props::SoulSpark on arousal and previews the chance of each quality
 * afterwards. The slider, the step buttons and changes in the stock all lead to SetCount(), which
 * keeps controls, texts and labels in step. Arouse() checks the stock and sends the command, whose
 * answer calls SetCount() again. The reminder dialog works apart from this and passes the player's
 * choice to ActionCallback.
 */
#include "features/souls/DsArouseUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Log.h"
#include "features/souls/Souls.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Dragons.h"
#include "records/Player.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(DsQualityLabelItem)
SCREEN_SOURCE(DsArouseUI)
SCREEN_SOURCE(DsArouseConfirmDialogUI)

void DsQualityLabelItem::Show(int32_t quality, float curV, float newV) {
  swatch->SetSprite(Utils::GetQualityConfig(quality)->IconName);
  QualityNameText->SetText(Souls::QualityName(quality));
  Souls::PaintByQuality(QualityNameText, quality);
  CurText->SetText(FloatExtensions::ToPercentage(std::max(curV, 0.f)));
  // From 0.10 to 0.12 the arrow shows; from -0.02 to 0 it stays hidden, since a chance of zero is
  // no gain.
  bool rises = newV > 0 && newV > curV;
  ArrowIcon->SetActive(rises);
  NextText->node->SetActive(rises);
  NextText->SetText(FloatExtensions::ToPercentage(newV));
}

void DsArouseUIView::OnStart() {
  // The slider's float can't hold every large count, so its end stands for all that are owned.
  slider->OnChange([this](float value) {
    // With 16,777,217 owned, the slider's end is 16,777,216 as a float, and the test still yields
    // the exact count. At position 0 the count becomes 1.
    SetCount(std::max<int64_t>(value >= slider->Max() ? MaxCount : int64_t(value), 1));
  });
  AddBtn->OnClick([this] { SetCount(count + 1); });
  MinusBtn->OnClick([this] { SetCount(count - 1); });
  Confirm->OnClick([this] { Arouse(); });
  // All are chosen until the player picks fewer.
  Shows(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::SoulSpark),
        [this] { SetCount(count == MaxCount ? Player().GetPropsCount(Props::SoulSpark) : count); });
}

void DsArouseUIView::SetCount(int64_t wanted) {
  // Until here MaxCount holds the earlier stock, by which the refresh in OnStart() tells that all
  // were chosen. Both fields start at 0, so the first refresh takes all.
  MaxCount = Player().GetPropsCount(Props::SoulSpark);
  // A lower range would move the slider, which then sets another count.
  slider->SetValueSilently(0);
  slider->SetRange(0, float(std::max<int64_t>(MaxCount, 1)));
  // The command takes an int32_t, so a larger count would not survive the cast in Arouse().
  count = std::min<int64_t>(wanted, INT32_MAX);
  slider->SetValueSilently(float(count));
  MinusBtn->SetInteractable(count > 1);
  AddBtn->SetInteractable(count < MaxCount);
  OwnText->SetText(Localize("Souls/owned", MaxCount));
  UseText->SetText(Localize("Souls/to_use", count));

  int32_t arouseValue = Souls::Owned().Arousal;
  CurArouseCountText->SetText(arouseValue);
  QualityChances now = SoulChancesAt(arouseValue), next = SoulChancesAt(arouseValue + count);
  for (size_t i = 0; i < now.size(); ++i) {
    auto* label = node->Find(Format("QualityItem{0}", i + 1))->Get<DsQualityLabelItem>();
    label->Show(int32_t(i + 1), now[i], next[i]);
  }
}

void DsArouseUIView::Arouse() {
  // With nothing owned the count can be 0; asking for at least 1 keeps an empty command from being
  // sent.
  if (!GetPropsCountIsMeet(Props::SoulSpark, std::max<int64_t>(count, 1), true)) return;
  Commands::ArousalDragonSoul(int32_t(count), WhileOpen([this](int32_t arousal) {
                                Log::Debug("data: {}", arousal);
                                AudioManager::Instance().PlaySound(Sound::LevelUp);
                                SetCount(1);
                              }));
}

void DsArouseConfirmDialogUIView::OnShow(std::string text) {
  Content->SetText(text);
  // Confirming means to arouse first and cancelling means to build, hence the reversed values.
  Confirm->OnClick([this] { Reply(false); });
  CancelBtn->OnClick([this] { Reply(true); });
}

void DsArouseConfirmDialogUIView::Reply(bool builds) {
  if (CheckBox->IsOn()) SettingDataManager::Instance().Silence(kQuestion);
  // Copied first, so that the answer does not depend on this view after Close().
  auto answer = ActionCallback;
  Close();
  if (answer) answer(builds);
}
