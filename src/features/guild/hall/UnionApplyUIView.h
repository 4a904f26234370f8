#pragma once

#include "features/guild/GuildJoinSettings.h"
#include "features/guild/GuildWidgets.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct UnionApplyData;

class UnionApplyListItem : public ElementHost {
  COMPONENT(UnionApplyListItem, ElementHost)
 public:
  void Show(const Ptr<UnionApplyData>& applicant);

 private:
  Element<Text> NameText{this, "NameText"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
  Element<PowerBar> fightBar{this, "fightBar"};
};

// Where officers answer applications, and decide who may apply.
class UnionApplyUIView : public UIView {
  COMPONENT(UnionApplyUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateUI();
  // Both tell the player why not, once the guild is known.
  bool CheckMayChangeSettings() const;
  void ModifyUnionApplySetting();

  Ptr<UnionData> data;  // none until the first reply
  GuildJoinSettings::Settings accepted;
  int32_t latestChange = 0;

  Element<GuildJoinSettings> settings{this, "settings"};
  Element<Text> MemberText{this, "MemberText"};
  ListOf<UnionApplyListItem> applications{this, "ScrollView"};
  Element<Button> AllRejectBtn{this, "AllRejectBtn"}, AllPassBtn{this, "AllPassBtn"};
};
SCREEN(UnionApplyUI)
