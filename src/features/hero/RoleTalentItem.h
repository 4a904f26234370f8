#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct GiftedConfig;
struct RoleConfigsData;

// What a gifted talent does at a level.
std::string DescribeGiftedTalent(const Ptr<GiftedConfig>& row, int32_t level);

// A gifted talent with its level: a node of the tree, or a cell by itself.
class RoleTalentItem : public ElementHost {
  COMPONENT(RoleTalentItem, ElementHost)
 public:
  void Show(const Ptr<GiftedConfig>& row);
  void ShowLinks(bool hasNextTier, bool isNextTierOpen);
  void ShowSelected(const Ptr<GiftedConfig>& selected);
  void PlayUpgrade();

  Ptr<GiftedConfig> giftedConfig;

 private:
  bool IsOpen() const;

  Element<Image> Frame{this, "Frame"}, Icon{this, "Icon"};
  Element<Image> TopLink{this, "TopLink"}, BottomLink{this, "BottomLink"};
  Element<Node> Pick{this, "Pick"}, Light{this, "Light"}, Full{this, "Full"}, Lock{this, "Lock"};
  Element<Text> Count{this, "Count"};
  Element<SkeletonGraphic> UpgradeParticle{this, "UpgradeParticle"};
};

// One tier of the tree. It has five places: three talents take the odd ones, two the even ones.
class RoleTalentListItem : public ElementHost {
  COMPONENT(RoleTalentListItem, ElementHost)
 public:
  static constexpr int32_t kPlaces = 5;
  void Show(const Ptr<RoleConfigsData>& tier, int32_t index);

 private:
  void ShowRowLinks(size_t widestTier, bool isOpen);

  Element<Image> LoadBar{this, "LoadBar"}, LinkPoint{this, "LinkPoint"};
  Element<Text> LoadCount{this, "LoadCount"};
  Element<Node> RoleTalentItems{this, "RoleTalentItems"}, RowLinks{this, "RowLinks"};
};
