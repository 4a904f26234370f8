/*
 * Adds the winners, their leader and the daily honour to the side buttons of the lobby view, whose
 * OnStart the summary's own has to call.
 */
#pragma once

#include "engine/anim/Animator.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/kingdom/hub/DezariDozerorMainUIView.h"
#include "features/kingdom/rankings/DezariDozerorRankingUIView.h"
#include "ui/widgets/Countdown.h"

struct RoleDetailInfoData;

// The winners of the event, and the honour reward. It lies over the hub while rewards are given
// out.
class DKEventSummaryUIView : public DKLobbyView {
  COMPONENT(DKEventSummaryUIView, DKLobbyView)
 protected:
  void OnStart() override;

 private:
  void UpdateUI(const Ptr<DKGuildRankData>& data);
  void ShowLeader(const RoleDetailInfoData& leader);
  void HonorBtnOnClick();
  void GetHonorReward();
  void ClaimHonour();
  void OnCloseBtnClick();

  Element<MainRoleSkeleton> character{this, "Character"};
  Element<LevelTitleBar> levelTitleBar{this, "LevelTitleBar"};
  Element<Text> leaderName{this, "LeaderName"}, serverId{this, "Server"};
  Element<DkGuildRankItem> top1{this, "Top1"}, top2{this, "Top2"}, top3{this, "Top3"};
  // collectBtn names the same node, so once HonorBtnOnClick has shown the animation, a tap on it
  // collects the reward.
  Element<Animator> honorAnim{this, "Honor"};
  Element<Node> lightAnim{this, "LightAnim"}, coinAnim{this, "CoinAnim"};
  Element<Node> prize{this, "prize"}, collectText{this, "CollectText"};
  Element<Text> ownPlaceText{this, "OwnPlace"};
  Element<Countdown> timeTxt{this, "Time"};
  Element<Button> honorBtn{this, "HonorBtn"}, collectBtn{this, "Honor"};
  Element<Button> closeBtn{this, "CloseBtn"};
  // The day of the last hail in this view, empty before the first. ClaimHonour can be repeated by
  // it without another tap.
  std::string hailedOn;
};

SCREEN(DKEventSummaryUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
