#pragma once

#include "engine/anim/Figures.h"
#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "records/Common.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

namespace GameEventDef {

EVENT(EVENT_SYMBOL_REST_BOX)

}  // namespace GameEventDef

// Fragments from the chest, which appear out of a flash in the colour of their quality.
class RuneStoneChipItem : public UIView {
  COMPONENT(RuneStoneChipItem, UIView)
 public:
  void SetData(const AssertUpdate& fragments);

 protected:
  void OnStart() override;

 private:
  Element<Node> itemGroup{this, "itemGroup"};
  Element<SkeletonGraphic> effectSkeletonAnim{this, "effectSkeletonAnim"};
  Element<Image> imgIcon{this, "imgIcon"}, imgGenie{this, "imgGenie"};
  Element<Text> txtNum{this, "txtNum"}, txtName{this, "txtName"};
};

// Opens the chest. Offers gems in place of missing keys.
void DrawRunes(int32_t times);
void ShowPriceOfDraws(PriceLabel& label, int32_t times);  // one or ten
void DrawRuneByVideo();
// Returns none if nothing was drawn.
UIContext* ShowDrawnRunes(const List<Ptr<AssertUpdate>>& drawn);

// Ignores taps in its first moments, and shuts the chest when it goes.
class RuneDrawResultView : public UIView {
  COMPONENT_BASE(RuneDrawResultView, UIView, closeDelay)
 public:
  using Drawn = List<Ptr<AssertUpdate>>;

  void OnHide() override;

 protected:
  void OnCreate() override;

 private:
  float closeDelay = 0.35f;
};

class RuenGetOneUIView : public RuneDrawResultView {
  COMPONENT(RuenGetOneUIView, RuneDrawResultView)
 protected:
  void OnShow(Drawn drawn);

 private:
  Element<RuneStoneChipItem> runeStoneChipItem{this, "runeStoneChipItem"};
};
SCREEN(RuenGetOneUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Kind = ScreenKind::Gain)

// Stays open for further draws of ten.
class RuenGetTenUIView : public RuneDrawResultView {
  COMPONENT(RuenGetTenUIView, RuneDrawResultView)
 protected:
  void OnShow(Drawn drawn) { Fill(drawn); }
  void OnStart() override;

 private:
  void Fill(const Drawn& drawn);

  Element<Button> btnOpen{this, "btnOpen"};
  Element<PriceLabel> txtKey{this, "txtKey"};
};
SCREEN(RuenGetTenUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false,
       .Kind = ScreenKind::Gain)

class RuneGetProbUIView : public UIView {
  COMPONENT(RuneGetProbUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Text> rates[4] = {
      {this, "txtNProb"}, {this, "txtRProb"}, {this, "txtSRProb"}, {this, "txtSSRProb"}};
};
SCREEN(RuneGetProbUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)
