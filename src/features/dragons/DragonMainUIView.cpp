#include "features/dragons/DragonMainUIView.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "foundation/GameEventDef.h"
#include "net/Asker.h"
#include "net/commands/Dragons.h"
#include "records/Player.h"

SCREEN_SOURCE(DragonMainUI)

void DragonMainUIView::OnShow(std::string tab) { switchToCall = tab == "Capture"; }

void DragonMainUIView::OnStart() {
  BagTabBtn->OnChange([](bool isOn) {
    if (isOn) EventManager::PushEventWithCommon("click_tab_dragon_nest");
  });
  PurchaseBtn->OnChange([](bool isOn) {
    if (isOn) EventManager::PushEventWithCommon("click_tab_capture");
  });
  bagPage->ShowCaptureTab = [this] { SwitchTab(false); };
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, [this] { RefreshAllViews(); });
  ShowDragonData();
  Asks(AsPoll([] { Commands::GetDragonData(); }));
}

// A push or a reconnect replaces the dragons without an event.
void DragonMainUIView::DoUpdate() {
  if (Player().DragonData != knownData) ShowDragonData();
}

void DragonMainUIView::ShowDragonData() {
  knownData = Player().DragonData;
  if (!knownData) return;
  if (!std::exchange(isBuilt, true)) {
    capturePage->initPurchaseTab();
    if (switchToCall) SwitchTab(false);
  }
  RefreshAllViews();
}

void DragonMainUIView::RefreshAllViews() {
  if (!isBuilt) return;
  bagPage->Refresh();
  capturePage->Refresh();
}

void DragonMainUIView::SwitchTab(bool isBag) {
  BagTabBtn->SetOnSilently(isBag);
  PurchaseBtn->SetOnSilently(!isBag);
}
