#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "features/goddesses/TourResults.h"
#include "ui/UIContext.h"

struct FairyTravelResult;

// A way over the sea map, as pairs of x and y from the map's upper left corner.
class SeaRoute : public Component {
  COMPONENT(SeaRoute, Component, points)
 public:
  std::vector<Vec3> WorldPoints() const;

 private:
  std::vector<float> points;
};

// The world tour: energy sends a boat to one of six islands, which the server chooses.
class FairyTravelTabContainer : public UIView {
  COMPONENT(FairyTravelTabContainer, UIView)
 public:
  void OnHide() override;

 protected:
  void OnStart() override;
  void OnActivate() override { Start(CountDownEnergy()); }

 private:
  void ConnectIslands();
  void OpenEnergyPopup();
  void AskForEnergy();
  Routine CountDownEnergy();
  void UpdateUI();

  void SendTour();
  void Sail(const Ptr<FairyTravelResult>& tour);
  void FaceTheWay(float fromX);
  void ShowResult(const FairyTravelResult& tour);
  void EndTour();

  int32_t CurTarget = 0;          // the island where the boat lies
  bool isTouring = false;         // from a tour's reply until its result has been seen
  Ptr<FairyTravelResult> voyage;  // the tour whose boat is at sea
  Element<Node> BoatUI{this, "BoatUI"}, hull{this, "hull"}, BoatPlaceHold{this, "BoatPlaceHold"},
      AllPaths{this, "AllPaths"}, TargetBtns{this, "TargetBtns"};
  Element<Button> GoBtn{this, "GoBtn"}, AddBtn{this, "AddBtn"};
  Element<Toggle> TenGoSelect{this, "TenGoSelect"};
  Element<Text> CountText{this, "CountText"}, AddCountText{this, "AddCountText"};
  Element<FairyResultView> meeting{this, "FairyResultView"};
};
