#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

// A quality, and what holds for it.
class DragonQualityLine : public ElementHost {
  COMPONENT(DragonQualityLine, ElementHost)
 public:
  struct Line {
    int32_t quality;
    std::string text;
  };
  void Show(const Line& line, int32_t index);

 private:
  Element<Image> banner{this, "banner"};
  Element<Text> Name{this, "Name"}, value{this, "value"};
};

// How likely an offer is to have each quality.
class DragonRefreshProbablityUIView : public UIView {
  COMPONENT(DragonRefreshProbablityUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<DragonQualityLine> lines{this, "lines"};
};

SCREEN(DragonRefreshProbablityUI)

// What a partner of each quality lends, and how often it joins in.
class DragonCooperateProbablityUIView : public UIView {
  COMPONENT(DragonCooperateProbablityUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<DragonQualityLine> lines{this, "lines"};
};

SCREEN(DragonCooperateProbablityUI)
