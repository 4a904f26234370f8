#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Element.h"
#include "ui/common/CurrencyCollect.h"

// A dropped piece of equipment: its icon before a light in the colour of its quality.
class DropItemBase : public ElementHost {
  COMPONENT_BASE(DropItemBase, ElementHost)
 public:
  using ClickListener = std::function<void(const std::string& equipmentId)>;
  std::string EquipmentId;

  void LoadIcon(std::string_view sprite) { icon->SetSprite(sprite); }
  void SetBackgroundColor(Color color) { Background->SetColor(color); }
  void SetOnClickListener(ClickListener listener) { clickListener = std::move(listener); }
  void showBackground() { Background->State().Play(0, "tx", true); }

 protected:
  void NotifyClick();

  Element<Image> icon{this, "icon"};
  Element<Node> Shadow{this, "Shadow"};
  Element<SkeletonGraphic> Background{this, "Background"};

 private:
  ClickListener clickListener;
};

// A drop on a screen: the view "ScreenDrop". It reports every tap on the button of its node.
class DropItem : public DropItemBase {
  COMPONENT(DropItem, DropItemBase)
 protected:
  void OnStart() override;
};

// A drop on the battlefield. It reports one tap a second at most.
class DropItem2 : public DropItemBase {
  COMPONENT(DropItem2, DropItemBase)
 public:
  void ShowItem();
  void HideItem();
  // Shows or hides the arrow that marks a piece better than the worn one.
  void MarkAsBetter(bool isBetter) { better->SetActive(isBetter); }
  void SetLit(bool isLit) { Background->node->SetActive(isLit); }
  // Turns the item into coins and experience, which fly to their counters.
  void BurstIntoCoins(Vec3 coinEntry, Vec3 expEntry, std::function<void()> onEnd);
  // Breaks the item up and then destroys its node.
  void ShowDestroyAnim();

 protected:
  void OnPointerClick(PointerEvent&) override;

 private:
  Element<Node> better{this, "better"};
  Element<SkeletonGraphic> DestroyAnim{this, "DestroyAnim"};
  Element<CurrencyCollect> CoinCollect{this, "CoinCollect"}, ExpCollect{this, "ExpCollect"};
  double nextClickTime = 0;
};
