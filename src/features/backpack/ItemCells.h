#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/common/PropsUI.h"

// RUN: to be claimed now.
enum class BackpackGoodsAnimatiorEnum : int32_t { IDLE, RUN };

struct GoodsState {
  bool isShowMask = false;  // already received
  bool isShowLock = false;
  BackpackGoodsAnimatiorEnum animatiorEnum = BackpackGoodsAnimatiorEnum::IDLE;
};

// A reward or something on sale: <GoodsCell/>. A tap tells more about the item, or claims it when
// it can be claimed.
class BackpackGoodsItem : public ElementHost {
  COMPONENT(BackpackGoodsItem, ElementHost)
 public:
  // What claims or buys is up to the screen.
  Element<Button> ClickListener{this, "ClickListener"};

  // SetGoods(item, 5, {.isShowMask = true})
  void SetGoods(const Ptr<PropsConfig>& item, int64_t count, const GoodsState& state = {});
  void SetAnimation(BackpackGoodsAnimatiorEnum animatiorEnum);
  void SetMask(bool received);
  void SetLock(bool locked);

 private:
  Element<PropsUI> cell{this, "cell"};
  Element<Node> MaskReceived{this, "MaskReceived"};
  Element<Node> ready{this, "ready"};
};

// Something in the backpack: <BackpackCell/>.
class BackpackItem : public ElementHost {
  COMPONENT(BackpackItem, ElementHost)
 public:
  Element<Button> ClickListener{this, "ClickListener"};
  Element<Node> NewIcon{this, "NewIcon"};  // can be used

  void SetItem(const Ptr<PropsConfig>& item, int64_t count);

 private:
  Element<PropsUI> cell{this, "cell"};
};

// Lets the player choose how many of an item to take out of a pack: <ChoiceCell/>.
class DebrisListItem : public ElementHost {
  COMPONENT(DebrisListItem, ElementHost)
 public:
  // Whether the pack allows one more, or one less.
  std::function<bool(int32_t propsId, bool plusOne)> canChanged;

  // One choice gives `amount` of them.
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

// One of the places where an item is found.
class PropsGuideItem : public ElementHost {
  COMPONENT(PropsGuideItem, ElementHost)
 public:
  Element<Text> PropName{this, "PropName"}, PropDesc{this, "PropDesc"};
  Element<Button> ClickPropBtn{this, "ClickPropBtn"};
};
