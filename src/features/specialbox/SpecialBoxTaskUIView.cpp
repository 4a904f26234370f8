/*
 * Fills the day tabs and the task list of the chosen day from the shared specialboxData.
 * OnGetResult opens or locks the tabs and then calls UpdateUI, which redraws the savings, the list
 * and the countdown. Claims, the bowl's purchase and counter changes call UpdateUI alone.
 */
#include "features/specialbox/SpecialBoxTaskUIView.h"

#include "data/DataManager.h"
#include "features/specialbox/SpecialBoxBuyUIView.h"
#include "features/specialbox/SpecialboxDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "ui/OpenScreen.h"

COMPONENT_SOURCE(SpecialBoxDayTab)
SCREEN_SOURCE(SpecialBoxTaskUI)

using namespace GameEventDef;

void SpecialBoxDayTab::Show(int32_t day, bool isOpen) {
  // Days count from 0 in the code but from 1 in the text.
  textOff->SetText(Localize("Common/day_index", day + 1));
  textOn->SetText(Localize("Common/day_index", day + 1));
  lock->SetActive(!isOpen);
  node->Get<TabButton>()->SetInteractable(isOpen);
  dot->SetRedPointKey(SpecialboxLogic::GetSpecialboxTaskByDay(day));
}

void SpecialBoxTaskUIView::OnStart() {
  ClickBtn->OnClick(OpenScreen<SpecialBoxBuyUIContext>);
  // A tab's position is its day, so UpdateUI reads the choice back from DayBtns and the handler
  // can ignore its argument.
  DayBtns->OnChange([this](int32_t) { UpdateUI(); });
  AddGlobalEvent(EVENT_SPECIALBOX_GET_RESULT, [this] { OnGetResult(); });
  for (auto event : {EVENT_SPECIALBOX_TASK_REVICE, EVENT_SPECIALBOX_BOWL_BUY, EVENT_COUNTER_UPDATE})
    AddGlobalEvent(event, [this] { UpdateUI(); });
  OnGetResult();
  Asks(AsPoll([] { Commands::GetCarouselActivityData(); }));
}

void SpecialBoxTaskUIView::OnGetResult() {
  auto& state = DataManager::Instance().specialboxData;
  for (int32_t day = 0; day < SpecialBox::kDays; ++day) {
    // Without state each tab is locked, and UpdateUI returns before it touches its texts or the
    // list.
    bool isOpen = state && Utils::IsNextDay(state->StartTime, day);
    DayBtns->node->Child(day)->Get<SpecialBoxDayTab>()->Show(day, isOpen);
  }
  UpdateUI();
}

void SpecialBoxTaskUIView::UpdateUI() {
  auto& state = DataManager::Instance().specialboxData;
  if (!state) return;
  ValueText->SetText(std::to_string(state->TreasureNum));
  BowlNote->SetText(
      Localize(state->TreasureBowl ? "SpecialBox/bowl_note_bought" : "SpecialBox/bowl_note"));
  tasks.Show(SpecialBox::TasksOfDay(DayBtns->SelectedIndex(), *state));
  ActivityTimeText->RunUntil(state->Overtime);
}
