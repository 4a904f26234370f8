#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "ui/UIContext.h"

struct UnionData;

class UnionFlagItem : public ElementHost {
  COMPONENT(UnionFlagItem, ElementHost)
 public:
  Element<Button> ClickBtn{this, "ClickBtn"};

  void ShowMarks(bool isUsing, bool isChosen);

 private:
  Element<Node> UsingTips{this, "UsingTips"}, SelecttingTips{this, "SelecttingTips"};
};

// Chooses another flag for the guild.
class UnionFlagUIView : public UIView {
  COMPONENT(UnionFlagUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Show(const Ptr<UnionData>& guild);
  void Choose(int32_t flag);
  void ShowMarks();
  void Confirm();

  Ptr<UnionData> data;
  int32_t selectingflag = 0;
  std::vector<Ref<UnionFlagItem>> FlagItems;

  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionFlagUI)
