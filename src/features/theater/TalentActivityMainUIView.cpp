#include "features/theater/TalentActivityMainUIView.h"

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/Expiry.h"
#include "engine/base/Utf8.h"
#include "features/theater/TheaterRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/commands/Activities.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"

SCREEN_SOURCE(TalentActivityMainUI)

using namespace GameEventDef;

void TalentActivityMainUIView::OnShow(std::string tab) {
  int32_t index = 0;
  if (Utf8::ParseNumber(tab, index) && TabBtns->node->Child(index)) DefaultIndex = index;
}

void TalentActivityMainUIView::OnStart() {
  constexpr int32_t kShowsTab = 1;
  packsTab->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  topUpTab->SetActive(DataManager::Instance().ShowPurchaseEntrance);
  TabBtns->OnChange([this](int32_t index) { FireAndTicket->SetActive(index == kShowsTab); });
  for (auto event : {EVENT_TALENT_THEATER_UPDATE, EVENT_GENIE_THREATER_DATA_REFRESH})
    AddGlobalEvent(event, [this] { ShowPopularity(); });
  AddGlobalEvent(EVENT_GENIE_THREATER_DATA_REFRESH, [this] { ShowTimes(); });
  // The event may end while the window is open, and then brings no more tickets.
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, [] {
    if (!ActivityManager::Instance().CanEnter(Activity::Theater)) Expiry::StopTheater();
  });
  // A share may finish a task.
  AddGlobalEvent(EVENT_SHARE_SUCCESS, [] { Commands::GetGenieTheaterData(); });
  // The window listens, because a pack may be bought before the top-up page has been shown.
  AddGlobalEvent(EVENT_TOTAL_RECHARGE, [] { Commands::GetGenieTotalRechargeData(); });
  Asks(Commands::GetGenieTheaterData, [this] {
    if (TabBtns->SelectedIndex() < 0) TabBtns->SetSelectedIndex(DefaultIndex);
    if (!countdown.Running()) countdown = Start(CountDown());
  });
}

void TalentActivityMainUIView::ShowPopularity() {
  if (auto& theater = Player().talentTheaterData)
    FireCountText->SetText(Utils::NumberToString(theater->Value));
}

void TalentActivityMainUIView::ShowTimes() {
  auto& theater = Player().talentTheaterData;
  if (!theater) return;
  ActivityTimeText->SetText(
      theater->RemainingTime > 0
          ? Localize("Common/time_remain", Utils::GetTimeFormat(theater->RemainingTime))
          : Localize("Common/event_end_des"));
  TicketTimeText->node->SetActive(theater->TicketsTime > 0);
  TicketTimeText->SetText(
      Localize("Common/ticket_restore_des", Utils::TimeToString(theater->TicketsTime)));
}

Routine TalentActivityMainUIView::CountDown() {
  while (true) {
    co_await Seconds(1);
    if (DataManager::Instance().ServerData && !Expiry::PassTheaterSecond()) ShowTimes();
  }
}
