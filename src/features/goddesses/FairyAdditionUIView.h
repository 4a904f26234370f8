#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct GoddessConfig;
struct GoddessLevelConfig;

// A favour stage with the two talents that it brings.
class FairyAdditionItem : public ElementHost {
  COMPONENT(FairyAdditionItem, ElementHost)
 public:
  struct Stage {
    Ptr<GoddessConfig> row;
    int32_t level;  // her favour
  };
  void Show(const Stage& stage, int32_t index);

 private:
  Element<Text> NameText{this, "NameText"}, Tanlent1Text{this, "Tanlent1Text"},
      Tanlent2Text{this, "Tanlent2Text"}, TalentlevelText{this, "TalentlevelText"};
  Element<Node> Finish{this, "Finish"}, UnFinish{this, "UnFinish"}, LastFinish{this, "LastFinish"},
      LastUnFinish{this, "LastUnFinish"};
};

// A favour level with its attribute, or the name of the stage that begins there.
class FairyAttAdditionContentItem : public ElementHost {
  COMPONENT(FairyAttAdditionContentItem, ElementHost)
 public:
  struct Line {
    Ptr<GoddessLevelConfig> row;
    bool isHeader, isReached;
  };
  void Show(const Line& line);

 private:
  Element<Text> header{this, "header"}, LevelText{this, "LevelText"},
      AttNameText{this, "AttNameText"}, AttValueText{this, "AttValueText"};
  Element<Node> gain{this, "gain"}, reachedMark{this, "reachedMark"};
};

// What a goddess's favour brings, by stages and by levels.
class FairyAdditionUIView : public UIView {
  COMPONENT(FairyAdditionUIView, UIView)
 protected:
  void OnShow(int32_t goddessId) { FairyId = goddessId; }
  void OnStart() override;

 private:
  int32_t FairyId = 0;
  ListOf<FairyAdditionItem> stages{this, "ScrollView1"};
  ListOf<FairyAttAdditionContentItem> levels{this, "ScrollView2"};
};

SCREEN(FairyAdditionUI)
