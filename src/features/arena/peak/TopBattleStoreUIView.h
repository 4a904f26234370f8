#pragma once

#include "features/shop/UnionStoreShelf.h"

// Sells goods for the coins of the peak arena.
class TopBattleStoreUIView : public UIView {
  COMPONENT(TopBattleStoreUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Reload();

  Element<UnionStoreShelf> shelf{this, "shelf"};
  int32_t lastRequest = 0;
};

SCREEN(TopBattleStoreUI)
