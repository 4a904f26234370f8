#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// Glides from one page of `content` to the next.
class ImageCarousel : public Component {
  COMPONENT(ImageCarousel, Component, content, scrollSpeed, childWidth, childSpacing)
 public:
  int32_t CurrentIndex() const { return currentIndex; }
  void ScrollToNextImage() { TurnPages(1); }
  void ScrollToPreivousImage() { TurnPages(-1); }
  void SetOnPageChange(std::function<void(int32_t)> handler) { pageChanged = std::move(handler); }

 protected:
  void OnBind() override { firstPageX = content->AnchoredPosition().x; }
  void OnFrame() override;

 private:
  void TurnPages(int pages);

  Ref<Node> content;
  float scrollSpeed = 5;  // the share of the remaining way covered in a second
  float childWidth = 0, childSpacing = 0;
  float firstPageX = 0;  // the content's x on the first page
  int32_t currentIndex = 0;
  std::function<void(int32_t)> pageChanged;
};
