#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct CardCollectionConfig;
struct CardConfig;

// A card of the manual. A tap unlocks or raises it.
class ManualCardItem : public ElementHost {
  COMPONENT_BASE(ManualCardItem, ElementHost)
 protected:
  void OnBind() override;
  void ShowCard(const CardConfig& row);
  // What the card gives at its level, or will give once it is unlocked: "Attack+12".
  static std::string DescribeBonus(const CardConfig& row);
  int32_t Level() const;

  Element<Image> Icon{this, "Icon"};
  Element<Text> LevelText{this, "LevelText"};

 private:
  void Upgrade();
  void Celebrate();

  int32_t configId = 0;
  Element<Image> Border{this, "Border"};
  Element<Text> NameText{this, "NameText"}, CountText{this, "CountText"};
  Element<Slider> Bar{this, "Bar"};
  Element<Node> Light{this, "Light"}, CanRise{this, "CanRise"}, Lock{this, "Lock"},
      UpgradeParticleParent{this, "UpgradeParticleParent"};
};

// A monster's card, which is a silhouette while it is locked.
class MonsterItem : public ManualCardItem {
  COMPONENT(MonsterItem, ManualCardItem)
 public:
  void Show(const Ptr<CardConfig>& row);

 private:
  Element<Image> Mask{this, "Mask"};
  Element<Text> AttText{this, "AttText"}, LockingAttText{this, "LockingAttText"};
};

// A card of a collection.
class ThemeItem : public ManualCardItem {
  COMPONENT(ThemeItem, ManualCardItem)
 public:
  void Show(const Ptr<CardConfig>& row);

 private:
  Element<Text> BonesText{this, "BonesText"}, LockingBonesText{this, "LockingBonesText"};
};

// A collection with its cards.
class ThemeListItem : public ElementHost {
  COMPONENT(ThemeListItem, ElementHost)
 public:
  void Show(const Ptr<CardCollectionConfig>& row);

 private:
  Element<Text> GroupNameText{this, "GroupNameText"};
  ListOf<ThemeItem> Group{this, "Group"};
};
