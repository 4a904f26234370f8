#pragma once

#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ShowSteadily.h"

struct AccumulatePayConfig;
struct ActivityTaskConfig;
struct GamePlayerData;
struct RechargeConfig;

// The valley's window uses these cells, so that they can't include it.
EVENT(EVENT_SHOW_VALLEY_MAP)

// The rows of the event windows' lists. Each sends its own commands, but doesn't change by itself
// afterwards: its window fills it again on the reply's event.

class ActivityCell : public ElementHost {
  COMPONENT_BASE(ActivityCell, ElementHost)
 protected:
  void ShowRewardCells(const List<std::string>& texts, bool received = false);

  Element<Text> NameText{this, "NameText"};

 private:
  Element<RewardCells> PropsItems{this, "PropsItems"};
};

// A pack that is free or costs star diamonds: the view <ActivityGiftRow/>.
class ActivityGiftItem : public ActivityCell {
  COMPONENT(ActivityGiftItem, ActivityCell)
 public:
  void Init(const Ptr<RechargeConfig>& pack, int32_t timesBought);

 protected:
  void OnBind() override;

 private:
  Element<Button> BuyBtn{this, "BuyBtn"};
  Element<Node> Bought{this, "Bought"}, redDot{this, "redDot"};
  Element<Text> TipsText{this, "TipsText"};
  Element<PackPriceLabel> PriceText{this, "PriceText"};
  Ptr<RechargeConfig> config;
};

std::string TitleOfTask(const ActivityTaskConfig& task);

// A task of the dragon valley, the theater or the special boxes: the view <ActivityTaskRow/>.
class ActivityTaskItem : public ActivityCell {
  COMPONENT(ActivityTaskItem, ActivityCell)
 public:
  void Init(const Ptr<ActivityTaskConfig>& task, int32_t startCounter, bool isGetReward);

 protected:
  void OnBind() override;

 private:
  Element<Slider> ExpFill{this, "ExpFill"};
  Element<Text> ExpProgressText{this, "ExpProgressText"};
  Element<Button> GetBtn{this, "GetBtn"}, GoBtn{this, "GoBtn"};
  Element<Node> Got{this, "Got"};
  Ptr<ActivityTaskConfig> config;
};

// A reward for star diamonds spent during the theater's event: the view <ActivityTopUpRow/>.
class ActivityTotalRechargeItem : public ActivityCell {
  COMPONENT(ActivityTotalRechargeItem, ActivityCell)
 public:
  void Init(const Ptr<AccumulatePayConfig>& tier, bool isReceive);

 protected:
  void OnBind() override;

 private:
  Element<Slider> ExpFill{this, "ExpFill"};
  Element<Text> ExpProgressText{this, "ExpProgressText"};
  Element<Button> GetBtn{this, "GetBtn"};
  Element<Node> UnFinishBtn{this, "UnFinishBtn"}, Got{this, "Got"};
};

// The list of an event window: the view <ActivityList/> around a cell named "item".
class ActivityLoopScrollView : public Component {
  COMPONENT(ActivityLoopScrollView, Component)
 public:
  RowList::Refresh RefreshAction;  // fills a row that has come into sight

  void ChangeCount(int32_t count) { node->Get<RowList>()->ChangeCount(count); }
  // Shows records that are sorted by what has been done, and keeps them in `shown`.
  template <class Record, class Id>
  void ShowSorted(std::vector<Record>& shown, std::vector<Record> sorted, Id id) {
    ShowSteadily<Record>(*node->Get<RowList>(), shown, std::move(sorted), id,
                         [this, &shown](std::vector<Record> rows) {
                           shown = std::move(rows);
                           ChangeCount(int32_t(shown.size()));
                         });
  }

 protected:
  void OnBind() override;
};
