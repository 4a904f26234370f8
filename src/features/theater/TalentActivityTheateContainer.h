#pragma once

#include "features/backpack/GoodsCells.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/AppearanceUnlockBtn.h"

struct ShowTalentData;

// A show on offer.
class TalentActivityTheateItem : public ElementHost {
  COMPONENT(TalentActivityTheateItem, ElementHost)
 public:
  void Show(const Ptr<ShowTalentData>& show);

 private:
  Element<Image> BG{this, "BG"};
  Element<Text> NameText{this, "NameText"};
  Element<Node> Stars{this, "Stars"}, GoBtn{this, "GoBtn"}, DoneBtn{this, "DoneBtn"};
  Element<GoodsCells> PropsGroup{this, "PropsGroup"};
};

// The page with the shows on offer.
class TalentActivityTheateContainer : public UIView {
  COMPONENT(TalentActivityTheateContainer, UIView)
 protected:
  void OnCreate() override;

 private:
  void Rebuild();

  Element<AppearanceUnlockBtn> RefreshBtn{this, "RefreshBtn"};
  ListOf<TalentActivityTheateItem> ScrollView{this, "ScrollView"};
};
