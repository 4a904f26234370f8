#pragma once

#include "features/backpack/ItemCells.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// The items that the player owns and, on a second tab, those that can be merged from fragments.
class BackpackUIView : public UIView {
  COMPONENT(BackpackUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateUI();

  ListOf<BackpackItem> ItemView{this, "ItemView"}, SysthesisView{this, "SysView"};
};
SCREEN(BackpackUI)
