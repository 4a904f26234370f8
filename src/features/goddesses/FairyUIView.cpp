/*
 * Keeps one of two tabs active, the collection or the world tour, and lets the close button leave
 * the detail page before it closes the screen.
 */
#include "features/goddesses/FairyUIView.h"

#include "foundation/utils/Localize.h"
#include "net/Asker.h"

SCREEN_SOURCE(FairyUI)

void FairyUIView::OnStart() {
  FairyTabContainer->DetailTabContainer = DetailTabContainer.Get();
  DetailTabContainer->OnHidden = [this] { FairyTabContainer->Return(); };
  SwitchTab(IsHome);
  // The tour asks by itself.
  Asks(AsPoll([this] {
    if (!TravelTabContainer->ActiveSelf()) FairyTabContainer->GetDataAndUpdataUI();
  }));
}

void FairyUIView::SwitchTab(bool isHome) {
  TitleText->SetText(Localize(isHome ? "Common/goddess" : "Common/world_tour"));
  FairyBtn->SetActive(isHome);
  FairyTabContainer->node->SetActive(isHome);
  TravelBtn->SetActive(!isHome);
  TravelTabContainer->SetActive(!isHome);
}

bool FairyUIView::OnCloseTap() {
  CloseBtnClick();
  return true;
}

// From an open detail page the first tap leads back to the collection, and the next one closes the
// screen.
void FairyUIView::CloseBtnClick() {
  if (DetailTabContainer->node->ActiveSelf())
    DetailTabContainer->Hide();
  else
    Close();
}
