/*
 * Declares the ring's screen and the boxes it is made of. Prizes wait in unrevealed until
 * ShowPrizes or OnHide passes them on, while spin drives _selectedIndex and each box compares that
 * number with its own to switch its light.
 */
#pragma once

#include <vector>

#include "engine/anim/Tween.h"
#include "engine/ui/Toggle.h"
#include "features/ads/VideoDraw.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/support/AwaitedReply.h"
#include "ui/widgets/PriceLabel.h"

struct AssertUpdate;

// One box of the ring, with its light.
class SpecialboxItem : public ElementHost {
  COMPONENT(SpecialboxItem, ElementHost)
 public:
  void SetData(int32_t index, int32_t id, int64_t count);
  void SetSelectedIndex(int32_t index) { light->SetActive(index == _index); }

 private:
  // Until SetData has run, -1 matches no place on the ring and the light stays off.
  int32_t _index = -1;

  Element<PropsUI> propsItem{this, "propsItem"};
  Element<Node> light{this, "item_FX_spcialbox"};
};

// A ring of ten prizes. Each open sends a light round it, which stops on the first prize won.
class SpecialboxUIView : public UIView {
  COMPONENT(SpecialboxUIView, UIView)
 public:
  void OnHide() override;

 protected:
  void OnStart() override;

 private:
  using Prizes = List<Ptr<AssertUpdate>>;

  void InitUI();
  void InitRewards();
  void InitFreeOpen();
  void UpdateUI();
  void OnTglTenHandler();
  void OnBtnOpenHandler();
  Routine WaitForOpen(AwaitedReply<Prizes> reply);
  void GetRewards(const Prizes& prizes);
  Routine ShowPrizes();
  void StartPlay(int32_t target);
  void SetSelectedIndex(int32_t index);

  // From 0 to 9. It keeps the place where the last spin ended, and the next one starts there.
  int32_t _selectedIndex = 0;
  Prizes unrevealed;  // kept while the light moves
  // GetRewards checks this handle so as not to start a second spin over a running one.
  RoutineHandle reveal;
  Tween spin;
  // Filled in ring order without gaps, so a position here is also the box's index.
  std::vector<Ref<SpecialboxItem>> boxes;

  Element<Node> ring{this, "ring"};
  Element<Button> btnMission{this, "btnMission"}, btnGift{this, "btnGift"},
      btnDropProb{this, "btnDropProb"}, btnFree{this, "btnFree"}, btnOpen{this, "btnOpen"};
  Element<VideoDraw> videoDraw{this, "videoDraw"};
  Element<Toggle> tglTen{this, "tglTen"}, tglSkip{this, "tglSkip"};
  Element<Text> txtGrandPrize{this, "txtGrandPrize"}, txtOpen{this, "txtOpen"},
      txtFree{this, "txtFree"};
  Element<PriceLabel> txtCost{this, "txtCost"};
};

SCREEN(SpecialboxUI, .Layer = UILayer::Middle)
