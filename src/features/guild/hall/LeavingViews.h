#pragma once

#include "engine/ui/Button.h"
#include "ui/UIContext.h"

// The two questions before a player gives up a guild. Both lead to the list of guilds.

class UnionDisbandUIView : public UIView {
  COMPONENT(UnionDisbandUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionDisbandUI)

class UnionExitUIView : public UIView {
  COMPONENT(UnionExitUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionExitUI)
