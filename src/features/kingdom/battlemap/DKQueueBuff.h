#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The name and the icon of a building's buff.
class DKQueueBuff : public ElementHost {
  COMPONENT(DKQueueBuff, ElementHost)
 public:
  static constexpr int32_t kNoBuff = -1;

  // An id that has no icon leaves the last one in place.
  void SetBuff(int32_t buffId);

 private:
  Element<Text> buffText{this, "buffText"};
  Element<Image> buffIcon{this, "buffIcon"};
};
