/*
 * Declares a view that sets itself up in OnStart and afterwards acts only on taps and global
 * events.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "ui/UIContext.h"

// The player's home: a building for each feature of it, with the fielded companions among them.
class TerritoryUIView : public UIView {
  COMPONENT(TerritoryUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ConnectEntries();
  void ShowTalents();
  void ShowDragons();
  void ShowGoddess();
  // No event calls this again, so a new choice shows when the screen next starts.
  void ShowHomeLook();

  Element<Button> CloseBtn{this, "CloseBtn"};
  Element<SkeletonGraphic> WaterSkeleton{this, "WaterSkeleton"},
      FairySkeletonGraphic{this, "FairySkeletonGraphic"},
      HomeSkeletonGraphic{this, "HomeSkeletonGraphic"};
  // The length of this array is the limit: a fourth fielded talent would not be shown.
  Element<SkeletonGraphic> TalentSkeletonGraphics[3]{{this, "TalentSkeletonGraphic0"},
                                                     {this, "TalentSkeletonGraphic1"},
                                                     {this, "TalentSkeletonGraphic2"}};
  // The first is for the deployed dragon, the second for its partner.
  Element<SkeletonGraphic> DragonSkeletonGraphics[2]{{this, "DragonSkeletonGraphic0"},
                                                     {this, "DragonSkeletonGraphic1"}};
};

SCREEN(TerritoryUI, .Layer = UILayer::Bottom, .ScreenFillRate = 100)
