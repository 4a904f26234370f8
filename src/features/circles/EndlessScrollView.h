#pragma once

#include <cmath>
#include <functional>

#include "engine/anim/Tween.h"
#include "engine/ui/Element.h"
#include "engine/ui/Graphic.h"

// One choice of the carousel, marked while it is worn or not yet bought.
class MagicCircleItem : public ElementHost {
  COMPONENT(MagicCircleItem, ElementHost, index)
 public:
  void SetSelected(bool isSelected) { selectedImage->SetActive(isSelected); }

 protected:
  void OnStart() override;

 private:
  void Refresh();

  int32_t index = 0;
  Element<Node> usedImage{this, "usedImage"}, lockImage{this, "lockImage"},
      selectedImage{this, "selectedImage"};
};

// A ring of cells, the children of its node, that follows the finger in both directions without
// end and comes to rest with one of them in the middle.
class EndlessScrollView : public Component {
  COMPONENT(EndlessScrollView, Component, itemWidth, padding)
 public:
  // Called at once for a tap on a cell and for the two moves; after a drag, when the ring has come
  // to rest on another cell.
  std::function<void(int32_t index)> OnCenterIndexChangeAction;

  void SetCenterIndex(int32_t index, bool animated);
  int32_t GetCenterIndex() const { return centerIndex; }
  void MoveLeft() { Choose(Wrap(centerIndex - 1)); }
  void MoveRight() { Choose(Wrap(centerIndex + 1)); }
  int32_t Wrap(int32_t index) const;

 protected:
  void OnCreate() override;
  void OnDeactivate() override { SetCenterIndex(centerIndex, false); }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  bool CanFollow(Vec2 way) const override { return std::abs(way.x) > std::abs(way.y); }

 private:
  void Choose(int32_t index);
  // How many cells lie between the middle and that cell, the shorter way round; right is positive.
  float DistanceTo(int32_t index) const;
  float ItemTotalWidth() const { return itemWidth + padding; }
  Tween MoveTo(float end, float seconds);
  void SetPosition(float value);

  float itemWidth = 145, padding = 20;
  int32_t centerIndex = 0;
  float position = 0;   // in cells: the index in the middle, with a fraction while the ring moves
  float dragSpeed = 0;  // in cells a second
  double lastDragTime = 0;
  Tween tweener;
};
