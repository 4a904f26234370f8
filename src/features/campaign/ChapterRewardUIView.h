#pragma once

#include "features/campaign/ChapterRewardListItem.h"
#include "ui/lists/ListOf.h"

struct AdventureLevelInfo;
struct AssertUpdate;

// Lists the chapter rewards of the opener's level record, which it sorts and marks in place.
class ChapterRewardUIView : public UIView {
  COMPONENT(ChapterRewardUIView, UIView)
 public:
  void OnShow(Ptr<AdventureLevelInfo> level = {});

 protected:
  void OnStart() override;

 private:
  void UpdateUI();
  void Claim(int32_t configId);
  void ReloadRewards();

  ListOf<ChapterRewardListItem> rows{this, "ScrollView"};
  Ptr<AdventureLevelInfo> data;
};

SCREEN(ChapterRewardUI, .Layer = UILayer::Top)
