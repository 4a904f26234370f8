/*
 * Handles the confirmation screens for resetting and for selling a dragon. Both are opened with a
 * dragon's id, are drawn again on the event that refreshes the dragon view, and send a command
 * once the player agrees. What the dragon brought in is shown when the answer arrives.
 */
#include "features/dragons/DragonConfirmations.h"

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonProceeds.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/common/RewardUIView.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(GenieResetUI)
SCREEN_SOURCE(GenieSellUI)

void GenieResetUIView::OnShow(int64_t dragonId) {
  // Keeps the id and looks the dragon up at the tap, since it may have changed or gone while the
  // screen was open.
  ResetBtn->OnClick([this, dragonId] { Reset(dragonId); });
  ShowYouHave(txtOwned, Props::Gems);
  // A dragon at level 1 counts as not found, because there is nothing left to reset.
  auto find = [dragonId] {
    auto dragon = Dragons::Bag().Find(dragonId);
    return dragon && dragon->Level > 1 ? dragon : nullptr;
  };
  ShowsOne(
      GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, find,
      [this](const Ptr<DragonDetail>& dragon) { Show(dragon); }, "Dragon/lowest_level");
}

void GenieResetUIView::Show(const Ptr<DragonDetail>& dragon) {
  Dragons::ShowHead(DragonIcon, frame, dragon->GetConfig());
  MaterialAmount->SetText(dragon->ResetTotalCount);
  // `Reset` later asks this label whether the cost can be paid, so the amount shown is also the
  // one checked.
  DiamondText->ShowCost(Props::Gems, dragon->Rules() ? dragon->Rules()->RefreshDiamondCount : 0);
}

void GenieResetUIView::Reset(int64_t id) {
  auto dragon = Dragons::Bag().Find(id);
  if (!dragon || !DiamondText->RequireCost()) return;
  auto close = WhileOpen([this] { Close(); });
  // The honey is read before the command, as the dragon's count may differ after the reset.
  // Without a reset dragon, or if the id is no longer in the bag, no refund is shown and the
  // screen stays open.
  auto onReset = [id, honey = dragon->ResetTotalCount,
                  close](const Ptr<DragonDetail>& reset) mutable {
    if (!reset || !Dragons::Bag().Find(id)) return;
    RewardList refund;
    refund.Add(Props::DragonHoney, honey);
    ShowRewardsBriefly(refund);
    close();
  };
  Commands::ResetDragonLevel(id, onReset);
}

void GenieSellUIView::OnShow(int64_t dragonId, std::function<void()> sellAction) {
  SellBtn->OnClick([this, dragonId, sellAction] {
    Dragons::AskBeforeLosing(
        *this, {dragonId}, WhileOpen([this, dragonId, sellAction] { Sell(dragonId, sellAction); }));
  });
  ShowsOne(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, Dragons::Finder(dragonId),
           [this](const Ptr<DragonDetail>& dragon) { Show(dragon); });
}

void GenieSellUIView::Show(const Ptr<DragonDetail>& dragon) {
  LevelBackground->Show(*dragon);
  Dragons::ShowHead(DragonIcon, frame, dragon->GetConfig());
  MaterialCountText->SetText(dragon->SellAssets.Get(Props::DragonHoney));
}

void GenieSellUIView::Sell(int64_t dragonId, const std::function<void()>& sellAction) {
  // Has to come before the command, so that the proceeds are already awaited when the answer calls
  // `ShowProceeds`.
  Dragons::AwaitProceeds();
  // The opener learns of the sale even if the player has closed this screen meanwhile.
  Commands::SellDragon(dragonId, [self = Ref<UIView>(this), sellAction] {
    if (self) self->Close();
    Dragons::ShowProceeds();
    // Empty by default, and calling an empty function would throw.
    if (sellAction) sellAction();
  });
}
