/*
 * Declares the screen that changes a member's position and the one that confirms an expulsion.
 * Both take a role id in OnShow, which the lookups set up in OnStart then use.
 */
#pragma once

#include "features/guild/hall/UnionHallListUIView.h"
#include "records/guild/Guild.h"

// Gives a member another position, hands the leadership over, or leads to the expulsion.
class UnionPositionChangeUIView : public UIView {
  COMPONENT(UnionPositionChangeUIView, UIView)
 protected:
  void OnShow(std::string roleId) { id = std::move(roleId); }
  void OnStart() override;

 private:
  // Shown beside the current counts and also used to refuse an appointment, so the display and the
  // check agree.
  static constexpr int32_t MaxNo2Count = GuildLimits::kDeputies, MaxNo3Count = GuildLimits::kElders;

  // Needs `data` and `memberData` to be set.
  void updateUI();
  // Changes only the look: the button still answers, with the reason why not.
  void SetIsAble(Button* button, bool able);
  void ChooseLeader();
  void ChooseDeputy();
  void ChooseElder();
  void AppointMemberJob(int32_t job);
  // Switches between the question and the normal view, where the member can be expelled.
  void ShowTransfer(bool shown);
  void Transfer();

  // Kept so that the member can be found again in each new guild record.
  std::string id;
  // Replaced together with `memberData`, so the two belong to the same update.
  Ptr<UnionData> data;
  Ptr<UnionMembersData> memberData;

  // A row borrowed from the hall's list; its ChangeJobBtn leads to the expulsion here.
  Element<UnionHallListItem> Item{this, "UnionHallListItem"};
  Element<Button> No1Btn{this, "No1Btn"}, No2Btn{this, "No2Btn"}, No3Btn{this, "No3Btn"},
      No4Btn{this, "No4Btn"};
  Element<Text> No2CountText{this, "No2CountText"}, No3CountText{this, "No3CountText"};
  Element<Node> TransferView{this, "TransferView"};
  Element<Text> transferQuestion{this, "transferQuestion"};
  Element<Button> TransferCloseBtn{this, "TransferCloseBtn"},
      TransferCancelBtn{this, "TransferCancelBtn"}, TransferConfirmBtn{this, "TransferConfirmBtn"};
};
SCREEN(UnionPositionChangeUI)

// Asks before a member is expelled.
class UnionMemberRemoveUIView : public UIView {
  COMPONENT(UnionMemberRemoveUIView, UIView)
 protected:
  void OnShow(std::string roleId) { id = std::move(roleId); }
  void OnStart() override;

 private:
  void Show(const UnionMembersData& member);
  void ConfirmBtnClick();

  std::string id;

  Element<Text> NameText{this, "NameText"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionMemberRemoveUI)
