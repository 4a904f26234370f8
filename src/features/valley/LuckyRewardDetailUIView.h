#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

// A prize of a lottery. One with a limit also shows how many of it can still be won.
class LuckyRewardItem : public ElementHost {
  COMPONENT(LuckyRewardItem, ElementHost)
 public:
  void Init(int32_t id, int64_t count, int32_t rareLimit, int32_t won, bool canShowDetail);

 private:
  Element<PropsUI> popUI{this, "popUI"};
  Element<Text> txtRemain{this, "txtRemain"};
};

// Shows a lottery's three tiers of prizes with their chances.
class LuckyRewardDetailUIView : public UIView {
  COMPONENT(LuckyRewardDetailUIView, UIView)
 public:
  void UpdateUI();
  // The wish tree's prizes come from the server, whatever the local table holds.
  void UpdateUIForDragonExploring();

 protected:
  void OnShow(int32_t luckyId, bool isWishTree = false);

 private:
  template <class Lottery>
  void ShowLottery(const Lottery& lottery);
  // Returns whether any of the prizes can still be won.
  bool ShowPrizes(Node* tier, const List<std::string>& prizes, const List<int32_t>& limits = {});
  int32_t CopiesWon(int32_t itemId) const;

  int32_t _luckyId = 0;
  Element<Node> propsItem{this, "propsItem"}, rareRewards{this, "rareRewards"},
      highRewards{this, "highRewards"}, lowerRewards{this, "lowerRewards"};
  Element<Text> txtRareProbability{this, "txtRareProbability"},
      txtHighProbability{this, "txtHighProbability"},
      txtLowerProbability{this, "txtLowerProbability"};
};

SCREEN(LuckyRewardDetailUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)
