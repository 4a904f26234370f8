#pragma once

#include <vector>

#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

struct AccumulatePayConfig;
struct ActivityTaskConfig;
struct GamePlayerData;
struct RechargeConfig;

// The valley's window uses these cells, so that they can't include it.
EVENT(EVENT_SHOW_VALLEY_MAP)

// The rows of the event windows' lists, which stand in an <ActivityList/>. Each sends its own
// commands, but doesn't change by itself afterwards: its window fills it again on the reply's
// event.

class ActivityCell : public ElementHost {
  COMPONENT_BASE(ActivityCell, ElementHost)
 protected:
  void ShowRewardCells(const List<std::string>& texts, bool received = false);

  Element<Text> NameText{this, "NameText"};

 private:
  Element<RewardCells> PropsItems{this, "PropsItems"};
};

struct EventPack {
  Ptr<RechargeConfig> row;
  int32_t timesBought = 0;
  int32_t RowId() const;
};

// A pack that is free or costs star diamonds: the view <ActivityGiftRow/>.
class ActivityGiftItem : public ActivityCell {
  COMPONENT(ActivityGiftItem, ActivityCell)
 public:
  void Show(const EventPack& pack);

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

struct EventTask {
  Ptr<ActivityTaskConfig> row;
  int32_t startCounter = 0;
  bool isClaimed = false;
  int32_t RowId() const;
};

// Those to claim come first, then those to do, and the claimed ones last.
void SortTasks(std::vector<EventTask>& tasks);

// A task of the dragon valley, the theater or the special boxes: the view <ActivityTaskRow/>.
class ActivityTaskItem : public ActivityCell {
  COMPONENT(ActivityTaskItem, ActivityCell)
 public:
  void Show(const EventTask& task);

 protected:
  void OnBind() override;

 private:
  Element<Slider> ExpFill{this, "ExpFill"};
  Element<Text> ExpProgressText{this, "ExpProgressText"};
  Element<Button> GetBtn{this, "GetBtn"}, GoBtn{this, "GoBtn"};
  Element<Node> Got{this, "Got"};
  Ptr<ActivityTaskConfig> config;
};

struct SpendingTier {
  Ptr<AccumulatePayConfig> row;
  bool isClaimed = false;
  int32_t RowId() const;
};

// A reward for star diamonds spent during the theater's event: the view <ActivityTopUpRow/>.
class ActivityTotalRechargeItem : public ActivityCell {
  COMPONENT(ActivityTotalRechargeItem, ActivityCell)
 public:
  void Show(const SpendingTier& tier);

 protected:
  void OnBind() override;

 private:
  Element<Slider> ExpFill{this, "ExpFill"};
  Element<Text> ExpProgressText{this, "ExpProgressText"};
  Element<Button> GetBtn{this, "GetBtn"};
  Element<Node> UnFinishBtn{this, "UnFinishBtn"}, Got{this, "Got"};
};
