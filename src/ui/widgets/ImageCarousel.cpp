/*
 * Turns pages by changing the index, after which OnFrame slides the content towards that page's
 * place and switches itself off on arrival.
 */
#include "ui/widgets/ImageCarousel.h"

#include <algorithm>

#include "engine/base/Time.h"

COMPONENT_SOURCE(ImageCarousel)

void ImageCarousel::TurnPages(int pages) {
  auto& children = content->Children();
  // Hidden children are no pages. A turn beyond either end is ignored, and the handler isn't
  // called.
  auto count = std::count_if(children.begin(), children.end(),
                             [](Node* each) { return each->ActiveSelf(); });
  if (currentIndex + pages < 0 || currentIndex + pages >= count) return;
  currentIndex += pages;
  SetFrames(true);
  if (pageChanged) pageChanged(currentIndex);
}

void ImageCarousel::OnFrame() {
  Vec2 place = content->AnchoredPosition();
  // With pages 300 wide, 20 apart and a first x of 0, page index 2 belongs at -640.
  float left = firstPageX - float(currentIndex) * (childWidth + childSpacing) - place.x;
  bool arrived = std::abs(left) < 0.1f;
  // The cap keeps a long frame from overshooting. At speed 5, a frame of 0.02 seconds covers a
  // tenth of the way.
  place.x += arrived ? left : left * std::min(1.f, Time::Delta() * scrollSpeed);
  content->SetAnchoredPosition(place);
  if (arrived) SetFrames(false);
}
