#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "ui/widgets/PriceLabel.h"

struct DragonDetail;

// One of the three dragons on offer.
class DragonSellCard : public ElementHost {
  COMPONENT(DragonSellCard, ElementHost, originalPosX, originalPosY)
 public:
  Element<Button> OnSelectedListener{this, "OnSelectedListener"};

  // Without an offer the card is hidden.
  void Show(const Ptr<DragonDetail>& offer, bool showsElement);
  // The selected card grows in its place. The others shrink and give way: `side` is -1 for a card
  // left of the selected one, 1 for one right of it, and 0 for itself.
  void Arrange(int side);
  void FlyOut();
  void FlyBack();

 private:
  float originalPosX = 0, originalPosY = 0;
  Element<SkeletonGraphic> DragonSkel{this, "DragonSkel"};
  Element<Image> Background{this, "Background"}, LevelTextBackground{this, "LevelTextBackground"},
      imgElent{this, "imgElent"}, halo{this, "halo"};
  Element<Text> Name{this, "Name"};
  Element<PriceLabel> price{this, "price"};
  Element<Node> SelectedBg{this, "SelectedBg"}, BoughtContainer{this, "BoughtContainer"},
      sparks{this, "sparks"};
};

namespace Dragons {

// Offers from this quality on shine, and aren't thrown away without a question.
constexpr int32_t kPreciousQuality = 4;

// The icon of the item that an offer costs.
std::string PriceIconOf(const DragonDetail& offer);

}  // namespace Dragons
