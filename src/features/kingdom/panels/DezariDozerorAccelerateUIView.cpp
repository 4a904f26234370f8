#include "features/kingdom/panels/DezariDozerorAccelerateUIView.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "data/TileUtil.h"
#include "engine/base/Format.h"
#include "features/kingdom/WarEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "records/guild/GuildWarMap.h"

SCREEN_SOURCE(DezariDozerorAccelerateUI)

int32_t DezariDozerorAccelerateUIView::Price() {
  constexpr int32_t kUsualPrice = 20;
  auto& status = TileUtil::MapStatus();
  return status && status->AccelerateCost > 0 ? status->AccelerateCost : kUsualPrice;
}

void DezariDozerorAccelerateUIView::OnInitCompleted() {
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::Gems), [this] { updateUI(); });
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_QUEUE, [this] {
    if (!TileUtil::IsPlayerMoving()) Close();
  });
  updateUI();
}

void DezariDozerorAccelerateUIView::OnShow(std::function<void()> onConfirmCallback) {
  confirmButton->OnClick([this, onConfirmCallback] {
    if (checkbox->IsOn()) SettingDataManager::Instance().Silence(kQuestion);
    if (onConfirmCallback) onConfirmCallback();
  });
}

void DezariDozerorAccelerateUIView::updateUI() {
  int64_t owned = DataManager::Instance().GetPropsCount(Props::Gems);
  currencyText->SetText(Format("<color={0}>{1}</color> / {2}",
                               owned < Price() ? "#8E2338" : "#35A01B",
                               Utils::NumberToString(owned), Price()));
}
