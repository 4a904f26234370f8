#pragma once

#include <string>

#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/config/Enums.h"

// Shows the number of one badge, and hides its target while that is 0.
class Badge : public Component {
  COMPONENT(Badge, Component, target, label, badgeID, maxNumber, overflowMark)
 public:
  void SetBadgeID(EBadgeIDEnum id);
  // A muted badge stays hidden.
  bool IsVolley() const { return isVolley; }
  void SetIsVolley(bool muted);

 protected:
  void OnCreate() override;
  void Dispose() override { onChange.Unregister(); }

 private:
  void updateBadge();

  Ref<Node> target;  // its own node, if the view names none
  Ref<Text> label;
  EBadgeIDEnum badgeID = EBadgeIDEnum::NONE;
  int32_t maxNumber = 0;     // no limit when 0
  std::string overflowMark;  // follows maxNumber in place of a larger number
  bool isVolley = false;
  EventBus::Handle onChange;
};
