#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "records/growth/Dragon.h"

struct GameLocalData;

// Genies are dragons that exist only in the save on this device. Their screens send no command and
// spend nothing.
namespace Genies {

GameLocalData& Local();
void Save();
// Fills the name and the description of the genie's skill, which gets this fraction as its value.
void ShowSkill(Text& name, Text& description, const DragonDetail& genie, float value);
// Tells the player how many of the item there are, which is too few.
void ShowShortage(int32_t itemId);

}  // namespace Genies

// A genie's figure with its name, stars, level and bonuses.
class GeniePreviewUI : public ElementHost {
  COMPONENT(GeniePreviewUI, ElementHost)
 public:
  void InitWithData(const Ptr<DragonDetail>& genie);
  void updateLevel();

 private:
  void ShowQuality(int32_t quality);

  Ptr<DragonDetail> data;

  Element<SkeletonGraphic> skeleton{this, "skeleton"};
  Element<Text> levelText{this, "levelText"}, genieNameText{this, "genieNameText"};
  Element<Text> attackText{this, "attackText"}, defenseText{this, "defenseText"};
  Element<Text> hpText{this, "hpText"};
  Element<SkeletonGraphic> genieQualitySkeleton{this, "genieQualitySkeleton"};
  Element<SkeletonGraphic> genieNameSkeleton{this, "genieNameSkeleton"};
  Element<Image> qualityBgImage{this, "qualityBgImage"};
  Element<Node> starImages{this, "starImages"};
};

// A genie in the bag.
class GenieListItem : public ElementHost {
  COMPONENT(GenieListItem, ElementHost)
 public:
  void Show(const Ptr<DragonDetail>& genie) { InitWithData(*genie); }
  void InitWithData(DragonDetail& genie);

  Element<Node> selectBg{this, "selectBg"};

 private:
  Element<Image> borderBg{this, "borderBg"}, genieIcon{this, "genieIcon"};
  Element<Text> genieLevel{this, "genieLevel"};
  Element<Node> lockIcon{this, "lockIcon"}, star{this, "star"}, inUseImage{this, "inUseImage"};
};
