#pragma once

#include "features/guild/GuildWidgets.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// A member of the player's own guild, with the last visit and the contribution.
class UnionHallListItem : public UnionDetailListItem {
  COMPONENT(UnionHallListItem, UnionDetailListItem)
 public:
  Element<Button> ChangeJobBtn{this, "ChangeJobBtn"};

  void SetData(const UnionMembersData& member) override;
  // Shows the whole contribution in place of the power, and leaves the card to the screen.
  void SetDataInChangePositionView(const UnionMembersData& member);

 private:
  void ShowActivity(const UnionMembersData& member);

  Element<Text> OnlineText{this, "OnlineText"}, TodayContributeText{this, "TodayContributeText"},
      AllContributeText{this, "AllContributeText", true};
};

// The card and the members of the player's guild, with the buttons that the player's position
// allows.
class UnionHallListUIView : public UIView {
  COMPONENT(UnionHallListUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateUI();
  void ShowButtons();
  void FillRow(UnionHallListItem& row, const UnionMembersData& member) const;
  void AnnouncementEditBtnClick();

  Ptr<UnionData> data;

  Element<GuildCardUI> card{this, "card"};
  Element<Text> AnnouncementText{this, "AnnouncementText"}, ProgressText{this, "ProgressText"};
  Element<Image> ProgressIcon{this, "ProgressIcon"};
  ListOf<UnionHallListItem> members{this, "ScrollView"};
  Element<Button> NameEditBtn{this, "NameEditBtn"}, ChangeFlagBtn{this, "ChangeFlagBtn"},
      AnnouncementEditBtn{this, "AnnouncementEditBtn"}, ManagerBtn{this, "ManagerBtn"},
      ExitBtn{this, "ExitBtn"}, LogBtn{this, "LogBtn"};
};
SCREEN(UnionHallListUI)
