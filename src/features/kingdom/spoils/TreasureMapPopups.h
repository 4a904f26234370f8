#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

struct TreasureRewardDataList;
struct TreasureSenderReceiverData;

// How many maps of each size a member has released or claimed.
class DKTreasureHistoryItem : public ElementHost {
  COMPONENT(DKTreasureHistoryItem, ElementHost)
 public:
  using Counts = std::pair<std::string, Ptr<TreasureSenderReceiverData>>;  // by role id

  void Show(const Counts& counts, int32_t index);

 private:
  Element<Text> rankTxt{this, "rankTxt"}, userNameTxt{this, "userNameTxt"};
  Element<Text> smallMapTxt{this, "smallMapTxt"}, mediumMapTxt{this, "mediumMapTxt"};
  Element<Text> bigMapTxt{this, "bigMapTxt"};
};

class PopupTreasureMapHistoryUIView : public UIView {
  COMPONENT(PopupTreasureMapHistoryUIView, UIView)
 public:
  void OnShow(bool showClaims = false) { isClaimHistory = showClaims; }

 protected:
  void OnStart() override;

 private:
  Element<TabBarGroup> historyState{this, "HistoryState"};
  ListOf<DKTreasureHistoryItem> releaseItemHolder{this, "ReleaseItemHolder"};
  ListOf<DKTreasureHistoryItem> claimItemHolder{this, "ClaimItemHolder"};
  bool isClaimHistory = false;
};

SCREEN(PopupTreasureMapHistoryUI, .Layer = UILayer::Top)

// A kind of fragment. The guild screen beneath sends the request that turns one into a map.
class DKMapFragmentItem : public ElementHost {
  COMPONENT(DKMapFragmentItem, ElementHost)
 public:
  void Show(int32_t fragmentId, int32_t index);

 protected:
  void OnBind() override;

 private:
  void UseMap();

  Element<Image> icon{this, "icon"}, cell{this, "cell"};
  Element<Text> title{this, "title"}, description{this, "description"}, num{this, "num"};
  Element<Button> confirmBtn{this, "confirmBtn"};
  int32_t mapType = 0;
};

class PopupUseFragmentUIView : public UIView {
  COMPONENT(PopupUseFragmentUIView, UIView)
 public:
  // Shows the player's real counts, which a row runs ahead of while its request is on the way.
  void ShowCounts() { itemHolder.Refresh(); }

 protected:
  void OnStart() override;

 private:
  ListOf<DKMapFragmentItem> itemHolder{this, "ItemHolder"};
};

SCREEN(PopupUseFragmentUI, .Layer = UILayer::Top)

class DKTreasureRewardItem : public ElementHost {
  COMPONENT(DKTreasureRewardItem, ElementHost)
 public:
  void Show(const Ptr<TreasureRewardDataList>& level);

 private:
  Element<Text> levelTxt{this, "levelTxt"}, energyTxt{this, "energyTxt"}, expTxt{this, "expTxt"};
};

// The treasure-map levels with their rewards.
class DKTreasureRewardUIView : public UIView {
  COMPONENT(DKTreasureRewardUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<DKTreasureRewardItem> itemHolder{this, "ItemHolder"};
};

SCREEN(DKTreasureRewardUI, .Layer = UILayer::Top)
