#include "ui/widgets/Tabs.h"

#include "data/DataManager.h"

COMPONENT_SOURCE(TabButton)
COMPONENT_SOURCE(TabBarGroup)

void TabButton::OnStart() {
  if (purchase && !DataManager::Instance().ShowPurchaseEntrance) node->SetActive(false);
}

void TabButton::ShowState() {
  Toggle::ShowState();
  if (page) page->SetActive(IsOn());
}

void TabBarGroup::SetSelectedIndex(int32_t index) {
  Node* tab = node->Child(index);
  Toggle* chosen = tab ? tab->Get<Toggle>() : nullptr;
  if (chosen && !chosen->IsOn()) return chosen->SetOn(true);
  if (!chosen && First()) First()->SetOn(false);
  changed(index);
}

void TabBarGroup::OnBind() {
  for (Node* tab : node->Children())
    if (auto* toggle = tab->Get<Toggle>())
      toggle->OnChange([this](bool on) {
        if (on) changed(Value());
      });
}
