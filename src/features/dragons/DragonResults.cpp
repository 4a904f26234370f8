#include "features/dragons/DragonResults.h"

#include "features/dragons/DragonTexts.h"
#include "foundation/config/Dragons.h"
#include "records/growth/Dragon.h"

SCREEN_SOURCE(DragonRewardUI)
SCREEN_SOURCE(DragonEatSuccessUI)

void DragonPresentation::Present(DragonDetail& dragon) {
  auto& kind = dragon.GetConfig();
  Dragons::ShowFigure(DragonSkel, kind);
  Dragons::ShowFigure(SkelShare, kind);
  DragonName->SetText(Dragons::NameOf(dragon.ConfigId));
  ShareName->SetText(Dragons::NameOf(dragon.ConfigId));
  if (kind) banner->SetSprite(kind->QualityBanner);
  percentages->Show(dragon);
}

void DragonRewardUIView::OnShow(Ptr<DragonDetail> data) {
  if (!data) return Close();
  Present(*data);
  skills->Show(data->OtherBonus);
}

void DragonEatSuccessUIView::OnShow(Ptr<DragonDetail> data, Ptr<DragonDetail> newData) {
  if (!data || !newData) return Close();
  Present(*data);
  newPercentages->Show(*newData);
  skills->ShowChanges(data->OtherBonus, newData->OtherBonus);
  if (data->Star == 0)
    Star1->SetZero();
  else
    Star1->Stars(data->Star);
  Star2->Stars(newData->Star);
}
