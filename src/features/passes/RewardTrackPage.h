#pragma once

#include "features/backpack/GoodsCells.h"
#include "features/passes/TimedPage.h"
#include "features/passes/Tracks.h"
#include "ui/lists/LoopScrollView.h"
#include "ui/widgets/PriceLabel.h"

// One step of a track: the view <TrackStep/>.
class BusinessWarOrderItem : public ElementHost {
  COMPONENT(BusinessWarOrderItem, ElementHost)
 public:
  void updateView(const Passes::Track& track, const Passes::TrackState& state, size_t index,
                  const std::function<void()>& claim);

 private:
  void ShowLine(Passes::Reach reach, bool isFirst, bool isLast);

  Element<Text> LevelText{this, "LevelText"};
  Element<GoodsCells> NormalGoodsItem{this, "NormalGoodsItem"},
      SuperGoodsItem{this, "SuperGoodsItem"};
  Element<Node> Top{this, "Top"}, Bottom{this, "Bottom"}, TopMiddle{this, "TopMiddle"},
      Middle{this, "Middle"}, BottomMiddle{this, "BottomMiddle"};
};

// The page of every track: a <TrackSheet/> below a banner that holds an <UnlockButton/>.
class RewardTrackPage : public TimedPage {
  COMPONENT(RewardTrackPage, TimedPage)
 public:
  // Until the track's state has come, the list is empty and the unlock waits. Only funds are kept
  // from an earlier selection.
  void Select(const Passes::Track& value);
  void Request() override { RequestState(track); }
  void Store(const Passes::Track& about, Passes::TrackState state);

 protected:
  void OnBind() override;
  // Runs when the second lane of a track has been bought.
  virtual void OnUnlocked(const Passes::Track& bought) { RequestState(bought); }

  Passes::Track track = Passes::kLevelTrack;

 private:
  void RequestState(const Passes::Track& about);
  void Claim();
  void Unlock();
  void InitView();
  void UpdateBtn();
  // Returns none while the selected track's state hasn't come.
  const Passes::TrackState* State() const;

  Element<LoopScrollView> steps{this, "steps"};
  Element<Button> BuyBtn{this, "BuyBtn"};
  Element<PriceLabel> price{this, "price"};
  Element<Node> BoughtTips{this, "BoughtTips"}, TopLockTips{this, "TopLockTips"};
  std::map<int32_t, Passes::TrackState> states;  // by the track's pack
  bool isSelected = false;
  std::optional<float> scrolledTo;  // see Passes::ScrollTarget
};

// The page of the funds and of the supplies, whose banner follows the selected track.
class TrackChoicePage : public RewardTrackPage {
  COMPONENT(TrackChoicePage, RewardTrackPage)
 public:
  void Choose(const Passes::Track& value);

 private:
  void ShowPictures(const RechargeConfig& pack);
  void ShowBonus(const RechargeConfig& pack);

  Element<Image> BuyUI{this, "BuyUI"}, TitleImage{this, "TitleImage"},
      AnimatorImage{this, "AnimatorImage"};
  Element<Text> title{this, "title"}, UnlockGetTips{this, "UnlockGetTips"},
      BuyGetPropText{this, "BuyGetPropText"};
  Element<Node> worth{this, "worth"};
  Element<PropsUI> BuyGetProp{this, "BuyGetProp"};
};
