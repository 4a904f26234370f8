#pragma once

#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct CollectionData;
struct ResCollectionData;

// A node with both its sides. From here sailors are sent to it, and recalled. It closes when the
// goods have been hauled away.
class ShanGuItemDetailUIView : public UIView {
  COMPONENT(ShanGuItemDetailUIView, UIView)
 public:
  // Both get the node as the server returned it.
  using Action = OwnedCallback<const Ptr<CollectionData>&>;
  Action RecallAction, CommitAction;

  void OnShow(std::string owner, int32_t place) {
    ownerId = std::move(owner);
    slot = place;
  }

 private:
  struct Side {
    Element<Node> panel, none, arrow, meIcon;
    Element<Image> icon;
    Element<Text> name, count;

    void Show(const std::string& playerId, const std::string& playerName, int32_t sailors,
              bool leads);
  };

  void OnStart() override;
  // Closes the screen when that bay no longer has these goods.
  void ShowFrom(const Ptr<ResCollectionData>& bay);
  void Begin();
  void ShowItem();
  void ShowDispatch();
  void ChooseSailors(int32_t count);
  std::string GetTakeTime() const;
  // Whether the player's side is pulling the node in, so that a real time is left.
  bool IsHauling() const;
  void ShowTime();
  Routine CountDown();
  void AddSailor();
  void RemoveSailor();
  void Send();
  std::function<void(const Ptr<CollectionData>&)> RunThenClose(const Action& action);

  Element<Button> recallBtn{this, "RecallBtn"}, snatchBtn{this, "SnatchBtn"},
      snatchBtn2{this, "SnatchBtn2"}, reduceBtn{this, "ReduceBtn"}, addBtn{this, "AddBtn"};
  Element<Text> UsefulCount{this, "StaffCount"}, timeTipsText{this, "TimeTipsText"},
      timeText{this, "TimeText"}, maxStaffCount{this, "MaxStaffCount"},
      propsCount{this, "PropsCount"}, propsName{this, "PropsName"};
  Element<PropsUI> propsItem{this, "PropsItem"};
  Element<Image> propsIcon{this, "PropsIcon"};
  Side left{{this, "Left"},     {this, "LeftNone"}, {this, "LeftArrow"}, {this, "LeftMeIcon"},
            {this, "LeftIcon"}, {this, "LeftName"}, {this, "LeftCount"}};
  Side right{{this, "Right"},     {this, "RightNone"}, {this, "RightArrow"}, {this, "RightMeIcon"},
             {this, "RightIcon"}, {this, "RightName"}, {this, "RightCount"}};

  std::string ownerId;
  int32_t slot = 0;
  Ptr<CollectionData> data;
  float speed = 1;
  int32_t currentStaffCount = 0, maxFreeStaffCount = 0;
  int32_t tempCurrentStaffCount = 0;  // the choice to begin with
};
SCREEN(ShanGuItemDetailUI)

// Asks before sailors are recalled from a node.
class ShanGuRecallUIView : public UIView {
  COMPONENT(ShanGuRecallUIView, UIView)
 public:
  OwnedCallback<> OnRecall;

 private:
  void OnStart() override;

  Element<Button> CommitBtn{this, "CommitBtn"};
};
SCREEN(ShanGuRecallUI)
