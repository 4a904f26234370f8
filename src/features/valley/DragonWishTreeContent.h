#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/PriceLabel.h"

struct AssertUpdate;
struct DragonExploringLuckyTree;

// A prize on the wish tree. A rare one also shows how many can still be won.
class DragonWishTreeItem : public ElementHost {
  COMPONENT(DragonWishTreeItem, ElementHost)
 public:
  void Init(const DragonExploringLuckyTree& lottery, int32_t index);
  void ShowRemaining();
  bool HasRarePrize() const { return rareLimit > 0 && remaining > 0; }

 private:
  int32_t itemId = 0, rareLimit = 0;
  int64_t remaining = 0;

  Element<PropsUI> popUI{this, "popUI"};
  Element<Text> txtRemain{this, "txtRemain"};
};

// The valley's lottery.
class DragonWishTreeContent : public UIView {
  COMPONENT(DragonWishTreeContent, UIView)
 public:
  static constexpr int32_t MAX_TREE_COUNT = 12;

  // The window calls it, also while the page is hidden.
  void DoUpdate() override;
  void OnHide() override;

 protected:
  void OnStart() override;

 private:
  void SetUp(const DragonExploringLuckyTree& lottery);
  void ShowStage();
  void ShowTokens();
  void Wish(int32_t count);

  static constexpr double playDelay = 0.5;  // from the start of the animation to the result

  std::vector<Ref<DragonWishTreeItem>> cells;  // none until the lottery has arrived
  int32_t lotteryCost1Id = 0;
  double playTime = -playDelay;
  List<Ptr<AssertUpdate>> wishResultList;  // to be shown
  Cause wish;                              // that has brought them

  Element<Button> btnWishOne{this, "btnWishOne"}, btnWishTen{this, "btnWishTen"};
  Element<Button> btnWishProb{this, "btnWishProb"};
  Element<PriceLabel> priceOne{this, "priceOne"}, priceTen{this, "priceTen"};
  Element<Toggle> tglSkipAnim{this, "tglSkipAnim"};
  Element<SkeletonGraphic> blossoms{this, "treerewardcomeSkeletonGraphic"};
  Element<Text> txtWishCount{this, "txtWishCount"}, txtNextWishStage{this, "txtNextWishStage"};
};
