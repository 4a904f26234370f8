#pragma once

#include <vector>

#include "features/backpack/GoodsCells.h"

struct TalentShowResultData;

// What a show has brought. Its rewards appear one by one.
class TalentActivityTheateSuccessUIView : public UIView {
  COMPONENT(TalentActivityTheateSuccessUIView, UIView)
 public:
  void OnShow(Ptr<TalentShowResultData> result);

 protected:
  void OnStart() override;

 private:
  Routine Reveal();
  void LeaveShow();

  Ptr<TalentShowResultData> data;
  std::vector<Ref<Node>> cells;

  Element<GoodsCells> PropsGroup{this, "PropsGroup"};
  Element<Text> FireText{this, "FireText"}, AddFireText{this, "AddFireText"},
      RankText{this, "RankText"};
};

SCREEN(TalentActivityTheateSuccessUI, .Kind = ScreenKind::Gain)
