#pragma once

#include "features/shop/UnionStoreShelf.h"
#include "ui/widgets/Tabs.h"

struct UnionData;

// Sells the guild's daily rows in one tab and its weekly rows in the other. The rows are cached in
// the guild's record.
class UnionStoreUIView : public UIView {
  COMPONENT(UnionStoreUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void FetchUpdatedData();
  void ShowRows(const UnionData& store);

  Element<UnionStoreShelf> UnionShelf{this, "UnionShelf"}, HonorShelf{this, "HonorShelf"};
  Element<TabBarGroup> tabs{this, "tabs"};
  Element<Node> HonorBtn{this, "HonorBtn"};
  int32_t lastRequest = 0;
};

SCREEN(UnionStoreUI)
