#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct EquipmentData;

// A cell that shows a piece of equipment, or an empty slot. View files write <EquipmentSlot/>.
class DragonItem : public ElementHost {
  COMPONENT(DragonItem, ElementHost)
 public:
  Element<Text> level{this, "level"};
  Element<Node> selectIcon{this, "selectIcon"};

  // Without a piece the slot is shown empty.
  void Show(const Ptr<EquipmentData>& piece);
  void EmptySlot();
  void StarCount(int32_t count);
  // Plays this animation of the light around the frame. An empty name hides the light.
  void AnimName(const std::string& name);
  // Swells and flashes to point out a new piece.
  void PlayRefreshAnimation();

 protected:
  void OnCreate() override { originalScale = node->LocalScale().x; }

 private:
  Element<Image> icon{this, "icon"}, elementBg{this, "elementBg"}, qualityBg{this, "qualityBg"};
  Element<Node> Stars{this, "Stars"};
  Element<SkeletonGraphic> lightAnimator{this, "lightAnimator"}, RefreshAnim{this, "RefreshAnim"};
  float originalScale = 1;
};
