#pragma once

#include "features/eventwidgets/BusinessRechargeItem.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct DKAchievementData;

// A milestone of the event's points. It stands on a <TaskRow/>.
class DKAchievementItem : public ElementHost {
  COMPONENT(DKAchievementItem, ElementHost, canReceiveColor, defaultColor)
 public:
  void Show(const TaskRow& milestone);

 private:
  Element<Text> ammountTxt{this, "BarProText"};
  Color canReceiveColor, defaultColor;
};

class PopupAchievementRewardUIView : public UIView {
  COMPONENT(PopupAchievementRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void RequestMilestones();
  void SpawnAchievementItem(const Ptr<DKAchievementData>& reply);
  void UpdateUI();
  void Claim(int64_t id);
  void GoBtnOnClick();

  ListOf<DKAchievementItem> itemHolder{this, "ItemHolder"};
  Element<Text> points{this, "points"};
  std::vector<TaskRow> listAchievementItems;
};

SCREEN(PopupAchievementRewardUI, .Layer = UILayer::Top)
