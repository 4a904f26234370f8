#pragma once

#include <vector>

#include "engine/ui/LayoutGroups.h"
#include "ui/UIContext.h"

// A list of running events, with an entry for each row of DoingListConfig of its type. It is built
// once; after that the entries show and hide themselves. One that appears later comes at the end.
class DoingListView : public UIView {
  COMPONENT(DoingListView, UIView, DoingType)
 public:
  // Counts the entries that are shown or only folded away.
  int32_t GetListShowNum() const;

 protected:
  void OnStart() override;
  virtual void updateHidingBtn();
  virtual void FunctionHidingBtnClick();
  virtual void TurnHidingBtn();

  // The fold button is a child of the content, after the entries.
  Element<Node> content{this, "entries"}, HidingBtn{this, "HidingBtn"},
      DoingItemObj{this, "DoingItemObj"}, Background{this, "Background", true};
  bool IsHide = false;

 private:
  Routine updateDoingList();
  void RefreshEntries();
  void OnEntriesChange();
  std::vector<Node*> ShownEntries() const;
  Node* MakeEntry(const std::string& prefabName);

  int32_t DoingType = 1;
  std::vector<Node*> shown;
  double openSince = 0;  // 0 until the list is built
};

// The same in a frame that is as high as its entries need. Beyond its height in the view file, the
// entries scroll.
class DoingListScrollView : public DoingListView {
  COMPONENT(DoingListScrollView, DoingListView)
 protected:
  void OnStart() override;
  void updateHidingBtn() override;
  void FunctionHidingBtnClick() override;
  void TurnHidingBtn() override;

 private:
  void ScheduleRefresh();
  Routine DelayRefresh();
  void FitFrame();

  Element<LayoutGroup> VerticalLayout{this, "entries"};
  Element<Node> BgTransForm{this, "frame"}, MaskTransForm{this, "window"};
  float MaxHeight = 0, MaxMaskHeight = 0;
  RoutineHandle refresh;
};
