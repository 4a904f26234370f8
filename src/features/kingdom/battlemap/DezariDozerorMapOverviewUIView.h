#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// The name of a guild on its colour.
class DKGuildTag : public ElementHost {
  COMPONENT(DKGuildTag, ElementHost)
 public:
  void Show(const std::string& unionId);

 private:
  Element<Text> guildName{this, "guildName"};
};

// Stands over the battle map while its camera shows the whole minimap, and lets all taps through.
class DezariDozerorMapOverviewUIView : public UIView {
  COMPONENT(DezariDozerorMapOverviewUIView, UIView)
 public:
  void OnInitCompleted() override;
  void OnHide() override;

 private:
  ListOf<DKGuildTag> guilds{this, "guilds"};
};

SCREEN(DezariDozerorMapOverviewUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
