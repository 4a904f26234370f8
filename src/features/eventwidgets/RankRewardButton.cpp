/*
 * Makes the button that encloses this component open the screen named in rewardScreen or, without
 * a name, the prizes of rankType.
 */
#include "features/eventwidgets/RankRewardButton.h"

#include "engine/ui/Button.h"
#include "features/rankings/GenieDungeonwardUIView.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(RankRewardButton)

void RankRewardButton::OnBind() {
  node->GetInParents<Button>()->OnClick([this] {
    auto& ui = UIManager::Instance();
    if (rewardScreen.empty()) {
      ui.Open<GenieDungeonwardUIContext>(rankType);
    } else {
      ui.OpenScreen(rewardScreen);
    }
  });
}
