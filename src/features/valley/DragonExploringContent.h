#pragma once

#include <vector>

#include "engine/base/EventBus.h"
#include "features/valley/DragonExploringItem.h"

namespace GameEventDef {

EVENT(EVENT_DRAGONEXPLORING_SLOT, int32_t, int32_t)  // the area id and the slot

}  // namespace GameEventDef

// The valley's map: five areas of four slots, and the income of the dragons in them.
class DragonExploringContent : public UIView {
  COMPONENT(DragonExploringContent, UIView)
 public:
  static constexpr int32_t MAX_AREA_COUNT = 5, MAX_POS_COUNT = 4;

  // The window calls both, also while the page is hidden.
  void Init();
  void DoUpdate() override;

 private:
  void InitAreas();
  void ReadQuickCost();
  void OnData();
  void OnAssets();
  void OnSlot(int32_t areaRowId, int32_t pos);
  void RefreshSlots();
  void ShowIncome();
  void ShowTotalGain();
  void ShowWaitingMask();
  void PollIncome();
  void AskQuickGain();
  DragonExploringItem* SlotAt(int32_t areaId, int32_t pos) const;

  std::vector<Ref<DragonExploringItem>> slots;
  int64_t quickCost = 0, gainPlus = 0;
  double nextPollTime = 0;
  bool isPolling = false;
  int64_t shownSeconds = INT64_MIN;  // nothing yet

  Element<Button> btnGet{this, "btnGet"}, btnQuickGet{this, "btnQuickGet"};
  Element<Button> btnMask{this, "btnMask"};
  Element<Text> txtKeyCount{this, "txtKeyCount"}, txtCrystalCount{this, "txtCrystalCount"};
  Element<Text> txtQuickCost{this, "txtQuickCost"}, txtDragonCrystal{this, "txtDragonCrystal"};
  Element<Text> txtGain{this, "txtGain"}, txtGatherTime{this, "txtGatherTime"};
};
