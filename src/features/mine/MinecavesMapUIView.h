#pragma once

#include <vector>

#include "features/mine/MinecavesShaft.h"
#include "ui/UIContext.h"

struct TreasureConfig;

// The slot of one kind of treasure. A tap shows the details of the part in it.
class MinecavesTreasureItem : public ElementHost {
  COMPONENT(MinecavesTreasureItem, ElementHost)
 public:
  void Show(const TreasureConfig& slot, const Mine::Part& worn);

 protected:
  void OnBind() override;

 private:
  Mine::Part part;
  Element<Button> btnOpt{this, "btnOpt"};
  Element<Image> imgBorder{this, "imgBorder"}, imgIcon{this, "imgIcon"};
  Element<Text> txtName{this, "txtName"}, txtLevel{this, "txtLevel"}, txtLock{this, "txtLock"};
  Element<Node> txtEmpty{this, "txtEmpty"}, lockGroup{this, "lockGroup"};
};

// A suit's skill, with the number of worn parts that carry it.
class MinecavesSkillItem : public ElementHost {
  COMPONENT(MinecavesSkillItem, ElementHost)
 public:
  // It is hidden without a skill.
  void Show(const Ptr<TreasureData::TreasureSkillData>& skill);

 private:
  Element<Image> imgIcon{this, "imgIcon"};
  Element<Text> txtName{this, "txtName"}, txtCount{this, "txtCount"};
};

// The treasure mine: the shaft, and above it what the player has found.
class MinecavesMapUIView : public UIView {
  COMPONENT(MinecavesMapUIView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void ConnectButtons();
  void ListenToDigs();
  void ListenToPanels();
  void OnAutoButton();

  void OnGridClick(int32_t x, int32_t y);
  void PlayHammer(int32_t x, int32_t y);
  void BeginDig();
  Routine FinishDig();
  Routine DigNext();
  void RevealInTurn();
  Routine AwaitReveal();
  void RevealIfDue();
  void OnShowDigResultHandler(const Mine::DigResult& result);
  void OnShowFuyunFlyHandler(int32_t amount);

  void ShowMine();
  void UpdateTreasureItems();
  void OnSkillUpdateHandler();
  void OnAtrributeUpdateHandler();
  void OnExpUpdateHandler();
  void OnMapUpdateHandler();
  void ShowAutoState();
  // Returns nullptr for a type that has no slot.
  Node* SlotOf(int32_t type) const;

  RoutineHandle dig, reveal;
  std::vector<Ref<MinecavesGrid>> next;  // the blocks that the player has tapped during a dig
  Element<MinecavesShaft> shaft{this, "shaft"};
  Element<RuneYunFlight> runeYunGetContent{this, "runeYunGetContent"};
  Element<Button> btnAttrTips{this, "btnAttrTips"}, btnExoticBook{this, "btnExoticBook"},
      btnSwitchMap{this, "btnSwitchMap"}, btnUpgrateHammer{this, "btnUpgrateHammer"},
      btnUseFuyun{this, "btnUseFuyun"}, btnAuto{this, "btnAuto"};
  Element<Text> txtCaveName{this, "txtCaveName"}, txtLevel{this, "txtLevel"},
      txtExp{this, "txtExp"}, txtAuto{this, "txtAuto"};
  Element<Image> imgBackground{this, "imgBackground"}, imgExpBar{this, "imgExpBar"};
  Element<Node> treasureSlots{this, "treasureSlots"}, skills{this, "skills"},
      attributes{this, "attributes"}, autoIndicator{this, "fX_ui_icon_buff"},
      autoLock{this, "autoLock"}, _goldBarContent{this, "goldBar"},
      _diamondBarContent{this, "diamondBar"};
};

SCREEN(MinecavesMapUI, .ScreenFillRate = 100)
