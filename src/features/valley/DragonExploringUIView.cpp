/*
 * Holds the valley's pages together: it opens the wanted one, keeps the valley's data fresh by
 * polling and counts down to the end of the event. DoUpdate passes each update on to the map and
 * the wish tree, then renews the time.
 */
#include "features/valley/DragonExploringUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "engine/base/Utf8.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/DragonValley.h"
#include "records/Player.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(DragonExploringUI)

void DragonExploringUIView::OnShow(std::string page) {
  Valley::EnterRunningVersion();
  exploring->Init();
  // A share may finish a task.
  AddGlobalEvent(GameEventDef::EVENT_SHARE_SUCCESS, [] { Commands::GetDragonExploring(); });
  AddGlobalEvent(EVENT_SHOW_VALLEY_MAP, [this] { ChangeSelectedIndex(DefaultIndex); });
  Asks(AsPoll([] { Commands::GetDragonExploring(); }));
  ChangeSelectedIndex(PageOf(page));
  ShowRemainingTime();
  LogValleyAnalytics("click_dragon_valley");
}

int32_t DragonExploringUIView::PageOf(std::string_view text) const {
  // Text that is no number, or a number without a child in the group, leads to the default page.
  // "0" is the first page.
  int32_t index = 0;
  return Utf8::ParseNumber(text, index) && contentGroup->node->Child(index) ? index : DefaultIndex;
}

void DragonExploringUIView::ChangeSelectedIndex(int32_t selectedIndex) {
  contentGroup->SetSelectedIndex(selectedIndex);
}

// The pages go on while another one is shown.
void DragonExploringUIView::DoUpdate() {
  if (!DataManager::Instance().ServerData) return;
  exploring->DoUpdate();
  wishTree->DoUpdate();
  ShowRemainingTime();
}

void DragonExploringUIView::ShowRemainingTime() {
  auto& valley = Player().dragonExploringData;
  if (!valley) return;
  // The time left is counted from the moment of the data: stamp 100 plus 50 remaining at time 120
  // gives 30. It never falls below 0.
  auto seconds =
      int64_t(std::max(0.0, double(valley->_timeStamp) + valley->RemainingTime - Time::Game()));
  int64_t before = std::exchange(shownSeconds, seconds);
  if (before == seconds) return;
  // The next week has another version of the valley, which a new window shows.
  if (before > 0 && seconds == 0) {
    Toast::Show("Common/event_end_des");
    return Close();
  }
  timeText->SetText(seconds > 0 ? Localize("Common/time_remain", Utils::GetTimeFormat(seconds))
                                : Localize("Common/event_end_des"));
}
