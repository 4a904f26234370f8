/*
 * Shows the seven days of the check-in and claims their gifts. The days are drawn once from the
 * config before the server answers, and again with the status when it does. CheckInStatus holds
 * what is claimed, and BuildDays derives AvailableDays from it, so each change of status has to be
 * followed by BuildDays before that count is used.
 */
#include "features/events/SevenDaysCheckinUIView.h"

#include "data/ActivityManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Calendar.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Settings.h"
#include "ui/common/Rating.h"

COMPONENT_SOURCE(CheckInDayView)
SCREEN_SOURCE(SevenDaysCheckinUI)

namespace {

// Keeps the main screen from bringing the check-in up again today.
void NoteAllDaysClaimed() {
  SettingDataManager::Change(
      [](GameSettingData& settings) { settings.SevenDaySigninDay = Calendar::Now().Day(); });
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 0);
}

}  // namespace

void CheckInDayView::OnBind() {
  ElementHost::OnBind();
  // OnClaim is read at the tap and not copied here, so the window can set it after the cell is
  // bound.
  ClaimBtn->OnClick([this] { OnClaim(); });
  rewards->onClaim = [this] { OnClaim(); };
}

void CheckInDayView::Show(const SevenLogConfig& row, bool isClaimable, bool isClaimed) {
  // The claim button and the day's label take turns: one shows when the other is hidden.
  Complete->SetActive(isClaimable);
  ClaimBtn->node->SetActive(isClaimable);
  ClaimText->SetText(Localize("Events/claim_day", row.Day));
  DayText->node->SetActive(!isClaimable);
  DayText->SetText(Localize("Common/day_index", row.Day));
  rewards->Show(row.Reward, StateOfReward(isClaimable, isClaimed), size_t(rewardCount));
}

void SevenDaysCheckinUIView::OnStart() {
  for (int32_t day = 0; day < CheckInStatus::kDays; ++day) {
    // Days count from 0 in the status and the commands, but from 1 in the names of the cells, so
    // day 0 is DayView1.
    auto* cell = node->Find("DayView" + std::to_string(day + 1))->Get<CheckInDayView>();
    cell->OnClaim = [this, day] { Claim(day); };
    checkInDayViews.emplace_back(cell);
  }
  BuildDays();
  Asks(Commands::Get7thStatus, [this](const List<std::string>& reply) {
    status = CheckInStatus(reply);
    // A negative today leaves the days as they were first drawn and does not touch the dot.
    if (status.today >= 0) ShowStatus();
  });
}

void SevenDaysCheckinUIView::ShowStatus() {
  BuildDays();
  // The dot may still stand for a claim whose reply was lost.
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn,
                                            AvailableDays > 0);
  if (AvailableDays == 0) OfferRating();
}

void SevenDaysCheckinUIView::BuildDays() {
  auto& rows = ConfigManager::Instance().GetList<SevenLogConfig>();
  AvailableDays = status.CountClaimable();
  for (int32_t day = 0; day < CheckInStatus::kDays; ++day) {
    bool hasRow = size_t(day) < rows.size();
    // With five rows in the config, the last two cells are hidden and their missing rows are never
    // read.
    checkInDayViews[day]->node->SetActive(hasRow);
    if (hasRow)
      checkInDayViews[day]->Show(*rows[day], status.CanClaim(day), status.doneList.contains(day));
  }
}

// The dot goes out also when the window has closed before the reply.
void SevenDaysCheckinUIView::Claim(int32_t day) {
  Commands::Get7thgetDay(
      day, [view = Ref<SevenDaysCheckinUIView>(this), day, wasLast = AvailableDays == 1] {
        if (view) {
          view->status.doneList.insert(day);
          view->BuildDays();
          if (view->status.HasEnded()) ActivityManager::Instance().FinishCheckIn();
        }
        if (view ? view->AvailableDays == 0 : wasLast) NoteAllDaysClaimed();
      });
}
