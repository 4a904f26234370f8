#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Text.h"
#include "progress/guide/GuideTextEffect.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct AssertUpdate;
struct GoddessConfig;
struct GoddessTravelConfig;

// A goddess's head with a word below it.
class FairyMeetItem : public ElementHost {
  COMPONENT(FairyMeetItem, ElementHost)
 public:
  Element<Image> Icon{this, "Icon"};
  Element<Text> NameText{this, "NameText"};

  // Adds a copy of this hidden cell to a list. A goddess without a row gets none.
  FairyMeetItem* AddTo(Node* list, int32_t goddessId) const;
};

// A goddess greets the player who has met her on a tour.
class FairyResultView : public ElementHost {
  COMPONENT(FairyResultView, ElementHost)
 public:
  void Show(const GoddessConfig& goddess, int64_t favour);

 private:
  Element<SkeletonGraphic> FairySkeletonAnim{this, "FairySkeletonAnim"};
  Element<Text> NameText{this, "NameText"}, GoodText{this, "GoodText"};
  Element<GuideTextEffect> ContentText{this, "ContentText"};
};

// What tours have brought: items first, then the favour of the goddesses who were met.
class FairyGetRewardUIView : public UIView {
  COMPONENT(FairyGetRewardUIView, UIView)
 protected:
  void OnShow(List<Ptr<AssertUpdate>> finds, int32_t islandId);
  void OnStart() override;

 private:
  List<Ptr<AssertUpdate>> Asserts;
  Element<Node> PropsItemContainer{this, "PropsItemContainer"};
  Element<PropsUI> PropsItem{this, "PropObject"};
  Element<FairyMeetItem> FairyRewardItem{this, "FairyRewardItem"};
  Element<Text> TravelText{this, "TravelText"}, AutoCloseText{this, "AutoCloseText"};
};

SCREEN(FairyGetRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Kind = ScreenKind::Gain)

// What an island may give.
class FairyTravelTargetDetailUIView : public UIView {
  COMPONENT(FairyTravelTargetDetailUIView, UIView)
 protected:
  void OnShow(Ptr<GoddessTravelConfig> island) { goddessTravelConfig = island; }
  void OnStart() override;

 private:
  void ShowItems(const GoddessTravelConfig& island);
  void ShowGoddesses(const GoddessTravelConfig& island);

  Ptr<GoddessTravelConfig> goddessTravelConfig;
  Element<Text> TitleText{this, "TitleText"};
  Element<Image> picture{this, "picture"};
  Element<Node> Rewards{this, "Rewards"}, Fairys{this, "Fairys"};
  Element<PropsUI> RewardItem{this, "RewardItem"};
  Element<FairyMeetItem> MeetItem{this, "MeetItem"};
};

SCREEN(FairyTravelTargetDetailUI)

namespace Goddesses {

// Island n, from 1 to 6, has the row of this id plus n. Island 0 is the home berth.
constexpr int32_t kIslandRowZero = 10000, kIslands = 6;

std::string IslandName(int32_t islandId);

}  // namespace Goddesses
