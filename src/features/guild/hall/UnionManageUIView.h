#pragma once

#include "features/guild/GuildWidgets.h"
#include "ui/UIContext.h"

// Where the leader and the vice leader change the guild's texts, and the leader all the rest.
class UnionManageUIView : public UIView {
  COMPONENT(UnionManageUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Show(const UnionData& guild);

  Element<GuildCardUI> card{this, "card"};
  Element<Text> PowerText{this, "PowerText"}, SloganText{this, "SloganText"},
      AnnouncementText{this, "AnnouncementText"};
  Element<Button> NameEditBtn{this, "NameEditBtn"}, ChangeFlagBtn{this, "ChangeFlagBtn"},
      SloganEditBtn{this, "SloganEditBtn"}, AnnouncementEditBtn{this, "AnnouncementEditBtn"},
      DismissBtn{this, "DismissBtn"};
};
SCREEN(UnionManageUI)
