#include "features/guild/hall/LeavingViews.h"

#include "features/guild/hall/UnionHallListUIView.h"
#include "features/guild/hall/UnionManageUIView.h"
#include "features/guild/joining/UnionAllListUIView.h"
#include "net/commands/Guild.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionDisbandUI)
SCREEN_SOURCE(UnionExitUI)

namespace {

// The callback outlives its dialog on purpose: by the time it runs, the hub has closed itself and
// its screens.
auto OnGuildGivenUp(const char* successKey, const char* failureKey) {
  return [=](bool hasLeft) {
    Toast::Show(hasLeft ? successKey : failureKey);
    if (!hasLeft) return;
    UIManager& screens = UIManager::Instance();
    screens.Close<UnionDisbandUIContext>();
    screens.Close<UnionExitUIContext>();
    screens.Close<UnionManageUIContext>();
    screens.Close<UnionHallListUIContext>();
    screens.Open<UnionAllListUIContext>();
  };
}

}  // namespace

void UnionDisbandUIView::OnStart() {
  ConfirmBtn->OnClick([] {
    Commands::DismissUnion(OnGuildGivenUp("Common/disband_success", "Common/disband_unsuccess"));
  });
}

void UnionExitUIView::OnStart() {
  ConfirmBtn->OnClick(
      [] { Commands::LeaveUnion(OnGuildGivenUp("Guild/left", "Guild/leave_failed")); });
}
