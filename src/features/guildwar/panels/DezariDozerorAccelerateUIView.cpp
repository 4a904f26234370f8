/*
 * Shows the player's gems against the fixed price of an acceleration, and runs the caller's
 * callback on confirmation. Payment isn't made here.
 */
#include "features/guildwar/panels/DezariDozerorAccelerateUIView.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Format.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"

SCREEN_SOURCE(DezariDozerorAccelerateUI)

namespace {

constexpr int32_t kAccelerationPrice = 20;

}  // namespace

void DezariDozerorAccelerateUIView::OnInitCompleted() {
  // Keeps the amount current while the dialog is open; the direct call below fills it in for the
  // start.
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::Gems), [this] { updateUI(); });
  updateUI();
}

void DezariDozerorAccelerateUIView::OnShow(std::function<void()> onConfirmCallback) {
  if (!onConfirmCallback) return;
  confirmButton->OnClick([this, onConfirmCallback] {
    // The choice to silence the question counts only when the player confirms.
    if (checkbox->IsOn()) SettingDataManager::Instance().Silence(kQuestion);
    onConfirmCallback();
  });
}

void DezariDozerorAccelerateUIView::updateUI() {
  std::string owned = Utils::NumberToString(DataManager::Instance().GetPropsCount(Props::Gems));
  currencyText->SetText(Format("<color=#35A01B>{0}</color> / {1}", owned, kAccelerationPrice));
}
