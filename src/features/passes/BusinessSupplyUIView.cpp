/*
 * Shows the supply track of the selected tab; the handler is attached before tab 0 is selected, so
 * that selection reaches it.
 */
#include "features/passes/BusinessSupplyUIView.h"

SCREEN_SOURCE(BusinessSupplyUI)

void BusinessSupplyUIView::OnStart() {
  TabBtns->OnChange(
      [this](int32_t index) { SupplyTabContainer->Choose(Passes::SupplyTrack(index)); });
  TabBtns->SetSelectedIndex(0);
}

void BusinessSupplyUIView::DoUpdate() {
  if (SupplyTabContainer->TakeTimeUp()) Pages::Outdate();
}
