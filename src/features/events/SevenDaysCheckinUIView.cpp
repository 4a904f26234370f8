#include "features/events/SevenDaysCheckinUIView.h"

#include "data/SettingDataManager.h"
#include "engine/base/Calendar.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Settings.h"
#include "ui/common/Rating.h"

namespace {

constexpr int32_t kCheckInDays = 7;

// Keeps the main screen from bringing the check-in up again today.
void NoteAllDaysClaimed() {
  auto& settings = SettingDataManager::Instance();
  settings.Init();
  settings.SettingData->SevenDaySigninDay = Calendar::Now().Day();
  settings.SaveSettingData();
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 0);
}

}  // namespace

void CheckInDayView::OnBind() {
  ElementHost::OnBind();
  ClaimBtn->OnClick([this] { OnClaim(); });
  rewards->onClaim = [this] { OnClaim(); };
}

void CheckInDayView::Show(const SevenLogConfig& row, bool isClaimable, bool isClaimed) {
  Complete->SetActive(isClaimable);
  ClaimBtn->node->SetActive(isClaimable);
  ClaimText->SetText(Localize("Events/claim_day", row.Day));
  DayText->node->SetActive(!isClaimable);
  DayText->SetText(Localize("Common/day_index", row.Day));
  rewards->Show(row.Reward, StateOfReward(isClaimable, isClaimed), size_t(rewardCount));
}

void SevenDaysCheckinUIView::OnStart() {
  for (int32_t day = 0; day < kCheckInDays; ++day) {
    auto* cell = node->Find("DayView" + std::to_string(day + 1))->Get<CheckInDayView>();
    cell->OnClaim = [this, day] { Claim(day); };
    checkInDayViews.emplace_back(cell);
  }
  BuildDays();
  Commands::Get7thStatus(
      WhileOpen([this](const List<std::string>& status) { ShowStatus(status); }));
}

void SevenDaysCheckinUIView::ShowStatus(const List<std::string>& status) {
  if (status.size() < 2 || !Utf8::ParseNumber(status[1], today)) return;
  for (std::string_view text : Utf8::Split(status[0], ','))
    if (int32_t day = 0; Utf8::ParseNumber(text, day)) doneList.insert(day);
  BuildDays();
  // The dot may still stand for a claim whose reply was lost.
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn,
                                            AvailableDays > 0);
  if (AvailableDays == 0) OfferRating();
}

void SevenDaysCheckinUIView::BuildDays() {
  auto& rows = ConfigManager::Instance().GetList<SevenLogConfig>();
  AvailableDays = 0;
  for (int32_t day = 0; day < kCheckInDays; ++day) {
    bool hasRow = size_t(day) < rows.size();
    checkInDayViews[day]->node->SetActive(hasRow);
    if (!hasRow) continue;
    bool isClaimed = doneList.contains(day), isClaimable = !isClaimed && day <= today;
    AvailableDays += isClaimable;
    checkInDayViews[day]->Show(*rows[day], isClaimable, isClaimed);
  }
}

// The dot goes out also when the window has closed before the reply.
void SevenDaysCheckinUIView::Claim(int32_t day) {
  Commands::Get7thgetDay(
      day, [view = Ref<SevenDaysCheckinUIView>(this), day, wasLast = AvailableDays == 1] {
        if (view) {
          view->doneList.insert(day);
          view->BuildDays();
        }
        if (view ? view->AvailableDays == 0 : wasLast) NoteAllDaysClaimed();
      });
}
