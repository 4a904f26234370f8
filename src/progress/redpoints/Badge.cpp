#include "progress/redpoints/Badge.h"

#include "progress/redpoints/BadgeManager.h"

COMPONENT_SOURCE(Badge)

void Badge::OnCreate() {
  if (!target) target = node;
  onChange = Events.Register(GameEventDef::EVENT_BADGE_CHANGE, this, [this] { updateBadge(); });
  updateBadge();
}

void Badge::SetBadgeID(EBadgeIDEnum id) {
  badgeID = id;
  updateBadge();
}

void Badge::SetIsVolley(bool muted) {
  isVolley = muted;
  updateBadge();
}

void Badge::updateBadge() {
  if (!target) return;
  int32_t number = BadgeManager::GetNumber(badgeID);
  target->SetActive(number > 0 && !isVolley);
  if (!label) return;
  bool overflows = maxNumber > 0 && number > maxNumber;
  label->SetText(overflows ? std::to_string(maxNumber) + overflowMark : std::to_string(number));
}
