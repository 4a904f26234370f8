#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// Glides from one page of `content` to the next.
class ImageCarousel : public Component {
  COMPONENT(ImageCarousel, Component, content, scrollSpeed, childWidth, childSpacing)
 public:
  int32_t CurrentIndex() const { return currentIndex; }
  void ScrollToNextImage() { Turn(1); }
  void ScrollToPreivousImage() { Turn(-1); }
  void SetOnPageChange(std::function<void(int32_t)> handler) { pageChanged = std::move(handler); }

 protected:
  void OnBind() override { first = content->AnchoredPosition().x; }
  void OnFrame() override;

 private:
  void Turn(int pages);

  Ref<Node> content;
  float scrollSpeed = 5;  // the part of the way that is left, a second
  float childWidth = 0, childSpacing = 0;
  float first = 0;  // where the content shows its first page
  int32_t currentIndex = 0;
  std::function<void(int32_t)> pageChanged;
};
