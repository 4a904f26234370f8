#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "records/guild/AllianceWar.h"
#include "ui/UIContext.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

class WarServerRow : public ElementHost {
  COMPONENT(WarServerRow, ElementHost)
 public:
  void Show(const Ptr<UnionAWServerJoin>& server);

 private:
  Element<Text> serverName{this, "serverName"};
};

// The servers whose guilds take part.
class UnionAWServerListJoinUIView : public UIView {
  COMPONENT(UnionAWServerListJoinUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<WarServerRow> servers{this, "Content"};
};
SCREEN(UnionAWServerListJoinUI, .Layer = UILayer::Top)

// How far the season has come, and what the guild can win.
class UnionAWSituationUIView : public UIView {
  COMPONENT(UnionAWSituationUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void UpdateUI(const UnionAWSignUpPhaseData& season);

  Element<Button> InforBtn{this, "InforBtn"};
  Element<RewardCells> ContentReward{this, "ContentReward"};
  Element<Image> FillImg{this, "FillImg"};
};
SCREEN(UnionAWSituationUI, .Layer = UILayer::Top)

// The guild's announcement.
class UnionAWNotificationUIView : public UIView {
  COMPONENT(UnionAWNotificationUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Edit();

  Element<Button> Editbtn{this, "EditBtn"};
  Element<Text> contentTxt{this, "contentTxt"};
};
SCREEN(UnionAWNotificationUI)

class UnionAWRemindCombatUIView : public UIView {
  COMPONENT(UnionAWRemindCombatUIView, UIView)
};
SCREEN(UnionAWRemindCombatUI, .Layer = UILayer::PopupBox)

class UnionAWIntroductionUIView : public UIView {
  COMPONENT(UnionAWIntroductionUIView, UIView)
 protected:
  void OnStart() override;
};
SCREEN(UnionAWIntroductionUI, .Layer = UILayer::Top)

class UnionAWInforGroupUIView : public UIView {
  COMPONENT(UnionAWInforGroupUIView, UIView)
};
SCREEN(UnionAWInforGroupUI, .Layer = UILayer::Middle)

// The hint pages of the war map.
class UnionAWHintUIView : public UIView {
  COMPONENT(UnionAWHintUIView, UIView)
 protected:
  void OnStart() override;
};
SCREEN(UnionAWHintUI, .Layer = UILayer::Top)

// A guild of the own group, or a place that waits for one.
class AWFlag : public ElementHost {
  COMPONENT(AWFlag, ElementHost)
 public:
  void UpdateComingSoon();
  void UpdateFlag(int32_t logo, const std::string& guildName);

 private:
  Element<Node> comingSoon{this, "comingSoon"}, guild{this, "guild"};
  Element<Image> flag{this, "flag"};
  Element<Text> name{this, "name"};
};

// The guilds of the own group, and the own medal.
class UnionAWGroupDivideUIView : public UIView {
  COMPONENT(UnionAWGroupDivideUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void UpdateUI(const List<Ptr<UnionAWInforData>>& group);

  Element<Button> InforBtn{this, "InforBtn"}, RewardBtn{this, "RewardBtn"};
  Element<AWFlag> listFlags[4] = {
      {this, "Flag1"}, {this, "Flag2"}, {this, "Flag3"}, {this, "Flag4"}};
  Element<Image> medalImage{this, "medalImage"};
  Element<Text> rankTxt{this, "rankTxt"};
};
SCREEN(UnionAWGroupDivideUI)
