#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct DragonExploringConfig;
struct DragonItemData;

// The name of an area. A tap shows its description until the next touch.
class DragonAreaLabel : public ElementHost {
  COMPONENT(DragonAreaLabel, ElementHost, descIds)
 public:
  void SetAreaId(int32_t areaId);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  List<int32_t> descIds;  // rows of GameLevelDescriptionContentConfig, one for each area

  Element<Button> btnAreaInfo{this, "btnAreaInfo"};
  Element<Text> txtAreaName{this, "txtAreaName"}, textDesc{this, "textDesc"};
  Element<Node> descObj{this, "descObj"};
};

// One of an area's slots, which players see as a nest.
class DragonExploringItem : public UIView {
  COMPONENT(DragonExploringItem, UIView)
 public:
  void Init(int32_t areaId, int32_t position);
  void Refresh();

 private:
  Ptr<DragonItemData> Slot() const;
  bool IsPreUnlockable() const;
  int64_t Cost() const;
  void ShowLocked();
  void ShowUnlocked(const DragonItemData& slot);
  void OnTap();

  int32_t AreaId = 0, pos = 0;
  Ptr<DragonExploringConfig> area;

  Element<Button> btnOpration{this, "btnOpration"};
  Element<Image> imgNest{this, "imgNest"}, imgDragon{this, "imgDragon"};
  Element<Image> imgBorder{this, "imgBorder"}, imgIcon{this, "imgIcon"};
  Element<Image> imgOpration{this, "imgOpration"};
  Element<Node> imgDouble{this, "imgDouble"}, imgLock{this, "imgLock"};
  Element<Node> redPoint{this, "redPoint"}, stateObj{this, "stateObj"};
  Element<Text> txtValue{this, "txtValue"};
};
