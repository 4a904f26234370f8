/*
 * Opens one of two reward screens on a tap, depending on whether DragonExploringUIContext is found
 * at that moment; the other screen gets rankType.
 */
#include "features/activitycells/RankRewardButton.h"

#include "engine/ui/Button.h"
#include "features/rankings/GenieDungeonwardUIView.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(RankRewardButton)

void RankRewardButton::OnBind() {
  node->GetInParents<Button>()->OnClick([this] {
    auto& ui = UIManager::Instance();
    if (ui.Find("DragonExploringUIContext")) {
      ui.OpenScreen("DragonExploringRewardUIContext");
    } else {
      ui.Open<GenieDungeonwardUIContext>(rankType);
    }
  });
}
