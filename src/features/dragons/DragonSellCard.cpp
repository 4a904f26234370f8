#include "features/dragons/DragonSellCard.h"

#include "engine/anim/Tween.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonWidgets.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"

COMPONENT_SOURCE(DragonSellCard)

std::string Dragons::PriceIconOf(const DragonDetail& offer) {
  auto& item = Lookup<PropsConfig>(offer.BuyCostPropsId);
  return item ? item->Icon : "dragon_material";
}

void DragonSellCard::Show(const Ptr<DragonDetail>& offer, bool showsElement) {
  auto kind = offer ? offer->GetConfig() : nullptr;
  node->SetActive(bool(kind));
  if (!kind) return;
  Dragons::ShowFigure(DragonSkel, kind);
  Background->SetSprite(kind->PurchaseCardBackground);
  LevelTextBackground->SetSprite(kind->QualityBanner);
  Name->SetText(Dragons::NameOf(kind->Id));
  imgElent->node->SetActive(showsElement);
  imgElent->SetSprite(kind->ElementIcon);

  bool shines = kind->Quality >= Dragons::kPreciousQuality && !offer->IsSold;
  halo->node->SetActive(shines);
  halo->SetSprite(kind->UpgradeQualityBg);
  sparks->SetActive(shines);
  if (shines) node->SetFirst();  // so that its rays lie behind the other cards

  price->node->SetActive(!offer->IsSold);
  BoughtContainer->SetActive(offer->IsSold);
  price->ShowCost(Props::DragonLure, offer->BuyCostCount);
  price->SetIcon(Dragons::PriceIconOf(*offer));
}

void DragonSellCard::Arrange(int side) {
  constexpr float moveXpos = 21, kSeconds = 0.1f;
  SelectedBg->SetActive(side == 0);
  Tween::LocalPosition(node, Vec2{originalPosX + moveXpos * float(side), originalPosY}, kSeconds);
  Tween::Scale(node, side == 0 ? 1.1f : 0.9f, kSeconds);
}

void DragonSellCard::FlyOut() {
  SelectedBg->SetActive(false);
  Tween::LocalPosition(node, Vec2{5, -203}, 0.3f);
  Tween::Scale(node, 0.f, 0.3f);
}

void DragonSellCard::FlyBack() {
  Tween::LocalPosition(node, Vec2{originalPosX, originalPosY}, 0.2f).Ease(Ease::OutBack);
  Tween::Scale(node, 1.f, 0.2f).Ease(Ease::OutBack);
}
