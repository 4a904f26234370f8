/*
 * Declares the log screen and its row; the screen passes the entries to the list, and the row's
 * Show draws one of them.
 */
#pragma once

#include "features/avatars/RoleDetailManager.h"
#include "ui/lists/ListOf.h"

struct CollectionLog;

class ShanGuLogListItem : public UIView {
  COMPONENT(ShanGuLogListItem, UIView)
 public:
  void Show(const Ptr<CollectionLog>& entry);

 private:
  Element<Text> TimeText{this, "TimeText"}, ContentText{this, "ContentText"},
      RoleNameText{this, "RoleNameText"};
  Element<Node> GoBtn{this, "GoBtn"}, MeIcon{this, "MeIcon"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
};

// Who has collected what in the player's bay, the latest first.
class ShanGuLogUIView : public UIView {
  COMPONENT(ShanGuLogUIView, UIView)
  void OnStart() override;
  // Also works while no bay data is held yet: the list is then shown empty.
  void Rebuild();

  ListOf<ShanGuLogListItem> rows{this, "LogList"};
};
SCREEN(ShanGuLogUI)
