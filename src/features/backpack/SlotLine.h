#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"

// Colours the label of a <SlotLine/>. Red is hard to read on the dark slot, so a warning stands on
// paper.
inline void ColorSlotLine(Text& label, Color color, bool isWarning) {
  label.SetColor(color);
  label.node->Parent()->Get<Image>()->SetSprite(isWarning ? "row" : "panel_slot");
}
