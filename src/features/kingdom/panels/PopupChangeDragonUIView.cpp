#include "features/kingdom/panels/PopupChangeDragonUIView.h"

#include <algorithm>
#include <utility>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/GuildWar.h"
#include "progress/redpoints/SpendingDots.h"
#include "ui/UIManager.h"
#include "ui/common/ClaimMemory.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(PopupChangeDragonUI)

namespace {

constexpr int64_t kShellsPerDragon = 100;

int64_t OwnedShells() { return DataManager::Instance().GetPropsCount(Props::EggShell); }

}  // namespace

void PopupChangeDragonUIView::OnStart() {
  SpendingDots::Take(RedPointConst::DragonKingdom_Hatch);
  ChangeBtn->OnClick([this] { ChangeDragon(); });
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::EggShell),
                 [this] { UpdateText(); });
  UpdateText();
}

void PopupChangeDragonUIView::UpdateText() {
  ammountTxt->SetText(Format("{0}/{1}", OwnedShells(), kShellsPerDragon));
  ammountFill->SetFillAmount(std::min(1.f, float(OwnedShells()) / kShellsPerDragon));
  ChangeBtn->node->Get<ButtonLook>()->ShowPayable(OwnedShells() >= kShellsPerDragon);
}

void PopupChangeDragonUIView::ChangeDragon() {
  if (OwnedShells() < kShellsPerDragon) {
    UIManager::Instance().Open<BackpackPropsGuideUIContext>(Props::EggShell, 0);
    return;
  }
  ClaimMemory memory(ClaimMemory::Items{});
  OnReply<NoReplyData> onReply = [memory] {
    if (!memory.HasShownGains()) memory.ShowGainsNow();
  };
  onReply.onLoss = [memory] { memory.ShowGains(); };
  Commands::DKChangeDragonEgg(std::move(onReply));
}
