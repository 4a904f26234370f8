/*
 * Fills the popup that invites the player to the event and handles its two exits, while the
 * description and instruction screens are registered here without behaviour of their own. The
 * button and the close tap both run OnCloseTap, so the toggle is read on either way out.
 */
#include "features/kingdom/hub/IntroPopups.h"

#include "data/SettingDataManager.h"
#include "data/TileUtil.h"
#include "engine/ui/StateSwitcher.h"
#include "features/avatars/RoleDetailManager.h"
#include "features/kingdom/hub/DezariDozerorMainUIView.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "records/Settings.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(DKPopupActivityIntroUI)
SCREEN_SOURCE(DKPopupActivityDescriptionUI)
SCREEN_SOURCE(DKPopupActivityInstructionUI)

std::string GuildWar::EventTimeText() {
  // The span runs from the start of the sign-up to the end of the reward distribution. A schedule
  // that lacks either stage also gives an empty text.
  auto& schedule = TileUtil::scheduleDetails();
  if (!schedule || !schedule->RegisterTime || !schedule->DistributeTime) return "";
  return Localize(
      "DezariDozeror/dk_mainevent_time1",
      Utils::DayAndClockText(TileUtil::UnixToLocal(schedule->RegisterTime->StartTimestamp),
                             TileUtil::UnixToLocal(schedule->DistributeTime->EndTimestamp)));
}

void DKPopupActivityIntroUIView::OnInitCompleted() {
  timeText->SetText(GuildWar::EventTimeText());
  goBtn->OnClick([this] {
    OnCloseTap();
    UIManager::Instance().Open<DezariDozerorMainUIContext>();
  });
}

bool DKPopupActivityIntroUIView::OnCloseTap() {
  // A toggle left off writes nothing, so this popup can't take back a choice stored earlier.
  if (doNotAskAgain->IsOn())
    SettingDataManager::Change(
        [](GameSettingData& settings) { settings.SkipsWarIntroduction = true; });
  return UIView::OnCloseTap();
}
