#pragma once

#include <optional>

#include "engine/ui/StateSwitcher.h"
#include "features/kingdom/hub/HubState.h"
#include "features/kingdom/hub/Participants.h"
#include "ui/UIContext.h"

// What the hub and the event's summary share: the buttons of <DKSideButtons/>.
class DKLobbyView : public UIView {
  COMPONENT_BASE(DKLobbyView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  Element<Button> infoBtn{this, "InfoBtn"}, rankBtn{this, "RankBtn"};
  Element<Button> rewardBtn{this, "RewardBtn"}, predictBtn{this, "PredictBtn"};
  Element<Button> blackMarketBtn{this, "BlackMarketBtn"}, changeDragonBtn{this, "ChangeDragonBtn"};
  Element<Button> guildTopupBtn{this, "GuildTopupBtn"}, packageBtn{this, "PackageBtn"};
  Element<Button> spoilsBtn{this, "SpoilsBtn"};
  // The two screens give this button different names.
  Element<Button> achievementBtn{this, "AchievementRewardBtn", true};
  Element<Button> achieveBtn{this, "AchieveBtn", true};
};

// The guild war's hub. It says which stage runs and for how long, and leads to the battle map.
class DezariDozerorMainUIView : public DKLobbyView {
  COMPONENT(DezariDozerorMainUIView, DKLobbyView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  void ConnectLink(Text* text, std::string list);
  void SpawnListServer(const List<std::string>& servers);
  // Asks for the schedule and the groups. The main button waits for them.
  void GetGroup();
  void GetGroups();
  void EndRefresh();
  void GetJoinedUnions();
  void ShowLastRound();
  void OfferSummary();
  Routine OpenSummary();
  // The argument holds until the server has listed the registered guilds.
  GuildWar::HubState CurrentState(bool isRegistered = true) const;
  void UpdateRemainingTime();
  void SetUpButton(std::string_view labelKey, bool isLit);
  void OnStartBtnClick();

  int64_t shownSecond = 0;
  int64_t askedAt = 0;  // when schedule and groups were last asked for
  bool isRefreshing = false;
  std::optional<List<std::string>> currentUnionIds;  // the registered guilds
  int64_t summaryEnd = 0;                            // of the last event whose summary was due

  Element<StateSwitcher> participantState{this, "ParticipantState"};
  ListOf<DKParticipantItem> participantServerHolder{this, "ParticipantServerHolder"};
  Element<Text> description{this, "Description"}, serverTxt{this, "ServerTxt"};
  Element<Text> timeBound{this, "TimeBound"}, timeRemaining{this, "TimeRemaining"};
  Element<Node> countdownPlate{this, "CountdownPlate"};
  Element<Button> startBtn{this, "StartBtn"};
  Element<Text> startLabel{this, "StartLabel"};
  Element<Button> closeUsersBtn{this, "CloseUsersBtn"}, closeServersBtn{this, "CloseServersBtn"};
  Element<Button> activityBtn{this, "ActivityBtn"}, scheduleBtn{this, "ScheduleBtn"};
};

SCREEN(DezariDozerorMainUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
