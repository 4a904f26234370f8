#pragma once

#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

namespace DezariDozeror::DTO {
struct DKGroup;
}

// One group of the round. The texts of the group that the map shows take `defaultColor`, those of
// all others `yoursColor`.
class DKTeamItem : public ElementHost {
  COMPONENT(DKTeamItem, ElementHost, defaultColor, yoursColor)
 public:
  void Show(const Ptr<DezariDozeror::DTO::DKGroup>& group, int32_t index);

 private:
  Color defaultColor, yoursColor;
  Element<Text> locationTxt{this, "locationTxt"}, teamNameTxt{this, "teamNameTxt"};
  Element<Node> yourImage{this, "yourImage"};
};

// Chooses the group whose map is shown. While that is another than the own, the dialog shrinks to a
// bar that names it and leaves the map free. Closing the bar leads back to the own group.
class DezariDozerorSwitchTeamUIView : public UIView {
  COMPONENT(DezariDozerorSwitchTeamUIView, UIView)
 public:
  void OnInitCompleted() override;
  void OnHide() override;
  bool OnCloseTap() override;

 private:
  void TeamItemOnClick(const std::string& groupId);
  void BackBtnOnClick();
  void SetCurrentGroupId(const std::string& groupId);

  ListOf<DKTeamItem> itemHolder{this, "ItemHolder"}, subItemHolder{this, "SubItemHolder"};
  Element<StateSwitcher> popupState{this, "PopupStateMachine"};
  Element<Node> subPopUp{this, "SubPopUp"};
  Element<Button> backBtn{this, "BackBtn"}, teamBtn{this, "TeamBtn"};
  Element<Text> watchedTxt{this, "WatchedTxt"};
  std::string currentGroupId;
};

SCREEN(DezariDozerorSwitchTeamUI, .Layer = UILayer::Top)
