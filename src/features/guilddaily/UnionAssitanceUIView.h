/*
 * Declares the assistance screen and the row for one request. The screen keeps the loaded data and
 * rebuilds its sorted rows from it, while a row keeps no request of its own and is simply filled
 * anew.
 */
#pragma once

#include "features/avatars/RoleDetailManager.h"
#include "ui/lists/ListOf.h"

struct UnionAssistanceItemData;
struct UnionAssistanceListData;

class UnionAssitanceListItem : public ElementHost {
  COMPONENT(UnionAssitanceListItem, ElementHost)
 public:
  void Show(const Ptr<UnionAssistanceItemData>& request);

 private:
  Element<Image> background{this, "background"};
  Element<RoleDetailManager> Avatar{this, "Avatar"};
  Element<Text> NameText{this, "NameText"}, NoticeText{this, "NoticeText"},
      InfoText{this, "InfoText"};
  Element<Node> AssitBtn{this, "AssitBtn"}, DoneContainer{this, "DoneContainer"},
      AssitContainer{this, "AssitContainer"};
};

// The members who ask for help with an upgrade of their forge.
class UnionAssitanceUIView : public UIView {
  COMPONENT(UnionAssitanceUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Load();
  void ShowRequests();
  void Assist(const Ptr<UnionAssistanceItemData>& request);

  ListOf<UnionAssitanceListItem> requests{this, "requests"};
  Element<Text> InfoText{this, "InfoText"};
  Element<Node> EmptyTips{this, "EmptyTips"};
  // Null until the first answer; replaced by each load and edited in place after a successful
  // help.
  Ptr<UnionAssistanceListData> data;
};

SCREEN(UnionAssitanceUI)
