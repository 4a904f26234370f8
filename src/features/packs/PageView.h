#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/ui/Button.h"

// Turns the scroll view on its node page by page, with arrows and a dot for each page. The pages
// are the children of `content`, and the first child of `toggleList` is the dot to copy.
class PageView : public Component {
  COMPONENT(PageView, Component, content, LeftBtn, RightBtn, toggleList)
 public:
  std::function<void(int32_t index)> OnPageChanged;

  // Does nothing for a page that doesn't exist.
  void pageTo(int32_t index);
  void OnLeftClick() { pageTo(currentPageIndex - 1); }
  void OnRightClick() { pageTo(currentPageIndex + 1); }
  // Reports the page, but leaves the scroll position and the dots as they are.
  void SetPageIndex(int32_t index);

 protected:
  void OnStart() override;

 private:
  void TurnDotOn(int32_t index);

  Ref<Node> content, toggleList;
  Ref<Button> LeftBtn, RightBtn;
  std::vector<float> posList;     // the scroll position of each page
  int32_t currentPageIndex = -1;  // until a page has been chosen
};
