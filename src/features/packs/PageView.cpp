/*
 * Lays the pages out side by side and moves the scroll view to the chosen one. OnStart fills
 * posList, and until then pageTo finds no page and does nothing.
 */
#include "features/packs/PageView.h"

#include <utility>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

COMPONENT_SOURCE(PageView)

void PageView::OnStart() {
  int count = content->ChildCount();
  Vec2 size = node->Size();
  content->SetSize({size.x * float(count), size.y});
  // Positions run from 0 to 1, so 5 pages lie at 0, 0.25, 0.5, 0.75 and 1. The first is set apart
  // because a single page would divide by 0.
  for (int i = 0; i < count; ++i) posList.push_back(i == 0 ? 0 : float(i) / float(count - 1));
  if (LeftBtn) LeftBtn->OnClick([this] { OnLeftClick(); });
  if (RightBtn) RightBtn->OnClick([this] { OnRightClick(); });
  for (int i = 1; i < count; ++i) toggleList->Child(0)->Clone(toggleList.Get());
  TurnDotOn(0);
}

void PageView::pageTo(int32_t index) {
  if (index < 0 || index >= std::ssize(posList)) return;
  node->Get<ScrollView>()->SetPosition(0, posList[size_t(index)]);
  SetPageIndex(index);
  TurnDotOn(index);
}

void PageView::SetPageIndex(int32_t index) {
  // The index is stored before the callback runs, so a callback that turns the page starts from
  // the new one. The same page isn't reported twice.
  if (std::exchange(currentPageIndex, index) != index && OnPageChanged) OnPageChanged(index);
}

void PageView::TurnDotOn(int32_t index) {
  for (Node* dot : toggleList->Children()) dot->Get<Toggle>()->SetOn(dot->Index() == index);
}
