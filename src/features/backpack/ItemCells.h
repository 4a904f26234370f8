#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "progress/redpoints/Badge.h"
#include "ui/common/PropsUI.h"

// RUN marks an item that can be claimed now.
enum class BackpackGoodsAnimatiorEnum : int32_t { IDLE, RUN };

struct GoodsState {
  bool isShowMask = false;  // already received
  bool isShowLock = false;
  BackpackGoodsAnimatiorEnum animatiorEnum = BackpackGoodsAnimatiorEnum::IDLE;
  EBadgeIDEnum badgeId = EBadgeIDEnum::NONE;  // NONE keeps the badge that the cell has
};

// A reward or something on sale: the view "BackpackGoodsItem", or <GoodsCell/> within a view. A tap
// opens the item's details; while the item can be claimed, the tap goes to ClickListener instead.
class BackpackGoodsItem : public ElementHost {
  COMPONENT(BackpackGoodsItem, ElementHost)
 public:
  // The screen adds the handler that claims or buys.
  Element<Button> ClickListener{this, "ClickListener"};
  // The name below the cell. A screen may hide it; filling the cell again leaves it hidden.
  Element<Text> Name{this, "Name"};
  Element<::Badge> Badge{this, "Badge"};

  // SetGoods(item, 5, {.isShowMask = true})
  void SetGoods(const Ptr<PropsConfig>& item, int64_t amount, const GoodsState& state = {});
  void SetAnimation(BackpackGoodsAnimatiorEnum animatiorEnum);
  void SetMask(bool received);
  void SetLock(bool locked);
  int64_t Count() const { return count; }
  void SetCount(int64_t value);

 protected:
  void OnBind() override;

 private:
  Element<PropsUI> cell{this, "cell"};
  Element<Text> CountText{this, "CountText"};
  Element<Button> ClickDetailsr{this, "ClickDetailsr"};  // lies over ClickListener
  Element<Node> MaskReceived{this, "MaskReceived"};
  Element<Node> ready{this, "ready"};
  Ptr<PropsConfig> propsConfig;
  int64_t count = 0;
};

// An item in the backpack: the view "BackpackItem", or <BackpackCell/> within a view.
class BackpackItem : public ElementHost {
  COMPONENT(BackpackItem, ElementHost)
 public:
  Element<Button> ClickListener{this, "ClickListener"};
  Element<Node> NewIcon{this, "NewIcon"};  // can be used

  void SetItem(const Ptr<PropsConfig>& item, int64_t count);

 private:
  Element<PropsUI> cell{this, "cell"};
};

// Lets the player choose how many of an item to take out of a pack: the view "DebrisListItem".
class DebrisListItem : public ElementHost {
  COMPONENT(DebrisListItem, ElementHost)
 public:
  // Asks the owner for one more, or tells it of one less. It returns whether one more is allowed.
  std::function<bool(int32_t propsId, bool plusOne)> canChanged;

  // `amount` is how many of the item one choice gives.
  void SetItem(const Ptr<PropsConfig>& item, int64_t amount);
  int32_t Count() const { return count; }
  void SetCount(int32_t value);

 protected:
  void OnBind() override;

 private:
  Element<PropsUI> cell{this, "cell"};
  Element<Text> CountText{this, "CountText"};
  Element<Button> AddBtn{this, "AddBtn"}, MinusBtn{this, "MinusBtn"};
  int32_t propsId = 0, count = 0;
};

// The same choice for a rune pack: the view "RunePackItem". A pack that draws at random hides
// CountContainer.
class RunePackItem : public DebrisListItem {
  COMPONENT(RunePackItem, DebrisListItem)
 public:
  Element<Button> PropListener{this, "PropListener"};  // the screen opens the details from it
  Element<Node> OwnIcon{this, "OwnIcon"}, CountContainer{this, "CountContainer"};
};

// A row of the guide that lists where an item is found.
class PropsGuideItem : public ElementHost {
  COMPONENT(PropsGuideItem, ElementHost)
 public:
  Element<Text> PropName{this, "PropName"}, PropDesc{this, "PropDesc"};
  Element<Button> ClickPropBtn{this, "ClickPropBtn"};
};
