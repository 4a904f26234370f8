#include "features/dragons/DragonConfirmations.h"

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonProceeds.h"
#include "features/dragons/DragonWidgets.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/common/RewardUIView.h"

SCREEN_SOURCE(GenieResetUI)
SCREEN_SOURCE(GenieSellUI)

void GenieResetUIView::OnShow(Ptr<DragonDetail> data) {
  if (!data) return Close();
  Dragons::ShowHead(DragonIcon, frame, data->GetConfig());
  MaterialAmount->SetText(data->ResetTotalCount);
  DiamondText->ShowCost(Props::Gems, data->Rules() ? data->Rules()->RefreshDiamondCount : 0);

  auto close = WhileOpen([this] { Close(); });
  auto onReset = [data, close](const Ptr<DragonDetail>& reset) mutable {
    if (!reset || !Dragons::Bag().Find(data->Number())) return;
    RewardList refund;
    refund.Add(Props::DragonHoney, data->ResetTotalCount);
    ShowRewardsBriefly(refund);
    close();
  };
  ResetBtn->OnClick([this, data, onReset] {
    if (DiamondText->RequireCost()) Commands::ResetDragonLevel(data->Number(), onReset);
  });
}

void GenieSellUIView::OnShow(Ptr<DragonDetail> data, std::function<void()> sellAction) {
  if (!data) return Close();
  Dragons::ShowHead(DragonIcon, frame, data->GetConfig());
  MaterialCountText->SetText(data->SellAssets.Get(Props::DragonHoney));

  // The opener learns of the sale even if the player has closed this screen meanwhile.
  auto onAnswer = [self = Ref<UIView>(this), sellAction] {
    if (self) self->Close();
    Dragons::ShowProceeds();
    if (sellAction) sellAction();
  };
  SellBtn->OnClick([data, onAnswer] {
    Dragons::AwaitProceeds();
    Commands::SellDragon(data->Number(), onAnswer);
  });
}
