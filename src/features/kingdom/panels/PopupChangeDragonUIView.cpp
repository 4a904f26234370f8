#include "features/kingdom/panels/PopupChangeDragonUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/dragons/DragonResults.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/GuildWar.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(PopupChangeDragonUI)

namespace {

constexpr int64_t kShellsPerDragon = 100;

// A server may send the new bag only after its reply.
Routine PresentNewDragon(Ptr<DragonGenieData> bagBefore) {
  std::function<bool()> hasNewBag = [bagBefore] { return Player().DragonData != bagBefore; };
  co_await Until(hasNewBag);
  for (auto& dragon : Player().DragonData->Dragons)
    if (!bagBefore || !bagBefore->Find(dragon->Number()))
      UIManager::Instance().Open<DragonRewardUIContext>(dragon);
}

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
}

void PopupChangeDragonUIView::ChangeDragon() {
  if (OwnedShells() < kShellsPerDragon) {
    UIManager::Instance().Open<BackpackPropsGuideUIContext>(Props::EggShell, 0);
    return;
  }
  Commands::DKChangeDragonEgg([bagBefore = Player().DragonData] {
    UIManager::Instance().UIBinder->Start(PresentNewDragon(bagBefore));
  });
}
