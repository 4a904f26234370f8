/*
 * Adds up frame time while the pointer is down and calls onLongClick, first after startInterval
 * and then after each further interval.
 */
#include "features/goddesses/LongClickListener.h"

#include "engine/base/Time.h"

COMPONENT_SOURCE(LongClickListener)

void LongClickListener::OnPointerDown(PointerEvent&) {
  isPointerDown = true;
  isLongClick = false;
  time = 0;
}

void LongClickListener::OnFrame() {
  if (!isPointerDown) return;
  time += Time::Delta();
  if (time <= (isLongClick ? interval : startInterval)) return;
  isLongClick = true;
  time = 0;
  if (onLongClick) onLongClick();
}
