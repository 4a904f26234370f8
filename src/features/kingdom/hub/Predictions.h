#pragma once

#include "engine/ui/Toggle.h"
#include "features/eventwidgets/BusinessRechargeItem.h"
#include "records/guild/GuildWarEvent.h"
#include "ui/lists/ListOf.h"

// One of the three places, with the guild that the player expects there.
class DKPredictTop3Union : public ElementHost {
  COMPONENT(DKPredictTop3Union, ElementHost, index)
 public:
  void Init(const DKPredictionDataCollection& data);

 protected:
  void OnStart() override;

 private:
  void ShowGuild(const DKPredictionData* guild);

  int32_t index = 0;

  Element<Button> flag{this, "flag"};
  Element<Image> flagImage{this, "flagImage"};
  Element<Node> emptyUnionFlag{this, "emptyUnionFlag"};
  Element<Text> unionName{this, "unionName"}, predictCount{this, "predictCount"};
};

// A guild with the number of those who bet on it. In the selection panel it has a toggle.
class DKPredictionClanItem : public ElementHost {
  COMPONENT(DKPredictionClanItem, ElementHost)
 public:
  void Show(const Ptr<DKPredictionData>& data);

 protected:
  void OnBind() override;

 private:
  std::string unionId;

  Element<Image> clanImage{this, "clanImage"};
  Element<Text> clanName{this, "clanName"}, memberAmmountTxt{this, "memberAmmountTxt"};
};

// The panel in which the guild for one place is chosen.
class DKPopUpSelectUnion : public UIView {
  COMPONENT(DKPopUpSelectUnion, UIView)
 public:
  void Init(int32_t slot);
  void ShowGuilds(const List<Ptr<DKPredictionData>>& guilds);

 protected:
  void OnStart() override;

 private:
  void Save();
  void ClearChoice();

  int32_t index = 0;
  std::string unionId;

  ListOf<DKPredictionClanItem> popupPredictionItemHolder{this, "PopupPredictionItemHolder"};
  Element<ToggleGroup> toggleGroup{this, "PopupPredictionItemHolder"};
  Element<Text> placeTxt{this, "placeTxt"};
  Element<Button> closeButton{this, "CancelBtn"}, saveButton{this, "SaveBtn"};
};

// The player's bet on the three best guilds of the event.
class DKPredictionPopupUIView : public UIView {
  COMPONENT(DKPredictionPopupUIView, UIView)
 public:
  void OnInitCompleted() override;

 private:
  void ShowPredictions();
  void UpdateUnion(const Ptr<DKPredictionDataCollection>& data);

  ListOf<DKPredictionClanItem> predictionItemHolder{this, "PredictionItemHolder"};
  Element<DKPopUpSelectUnion> popUpSelectUnion{this, "PopUpSelectUnion"};
  Element<DKPredictTop3Union> top1{this, "Top1"}, top2{this, "Top2"}, top3{this, "Top3"};
  Element<Node> backgroundImage{this, "Background"}, notYet{this, "NotYet"};
  Element<Text> description{this, "Description"};
  Element<Button> rewardBtn{this, "RewardBtn"};
};

SCREEN(DKPredictionPopupUI, .Layer = UILayer::Top)

// What predictions earn.
class DKPopupPredictionRewardUIView : public UIView {
  COMPONENT(DKPopupPredictionRewardUIView, UIView)
 public:
  void OnInitCompleted() override;

 private:
  void RequestTasks();
  void SpawnRewardItem(const List<Ptr<DKPredictionRewardData>>& tasks);
  void Claim(int64_t id);

  ListOf<BusinessRechargeItem> rewardItemHolder{this, "RewardItemHolder"};
};

SCREEN(DKPopupPredictionRewardUI, .Layer = UILayer::Top)
