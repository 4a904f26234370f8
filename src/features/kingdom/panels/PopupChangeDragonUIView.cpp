#include "features/kingdom/panels/PopupChangeDragonUIView.h"

#include <algorithm>
#include <set>
#include <string>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/GuildWar.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(PopupChangeDragonUI)

namespace {

constexpr int64_t kShellsPerDragon = 100;

int64_t OwnedShells() { return DataManager::Instance().GetPropsCount(Props::EggShell); }

Ptr<DragonDetail> FindNewDragon(const std::set<std::string>& known) {
  if (auto& bag = Player().DragonData)
    for (auto& dragon : bag->Dragons)
      if (!known.contains(dragon->Id)) return dragon;
  return nullptr;
}

// The reply doesn't tell which dragon has come, and the server may list it later.
Routine PresentNewDragon(std::set<std::string> known) {
  std::function<bool()> hasCome = [known] { return bool(FindNewDragon(known)); };
  co_await Until(hasCome);
  UIManager::Instance().OpenScreen("DragonRewardUIContext", Arguments::Of(FindNewDragon(known)));
}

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
  std::set<std::string> known;
  if (auto& bag = Player().DragonData)
    for (auto& dragon : bag->Dragons) known.insert(dragon->Id);
  Commands::DKChangeDragonEgg([known] {
    if (auto& binder = UIManager::Instance().UIBinder) binder->Start(PresentNewDragon(known));
  });
}
