#include "ui/widgets/ButtonLook.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(ButtonLook)

constexpr Color kOnGold = Color::Hex(0x5A2D00), kOnGrey = Color::Hex(0x6B5F88);

void ButtonLook::Show(ButtonPaint value) {
  if (paint == value) return;
  auto* picture = node->Get<Image>();
  if (paint == ButtonPaint::Own) own = picture->Sprite();
  paint = value;
  switch (paint) {
    case ButtonPaint::Own: return picture->SetSprite(own);
    case ButtonPaint::Gold: return picture->SetSprite("button_primary");
    case ButtonPaint::Grey: return picture->SetSprite("button_primary_off");
  }
}

void ButtonLook::OnDrawSubtree(Painter& painter) {
  bool isSwitchedOff = painter.TextDye().has_value();
  if (paint != ButtonPaint::Own && !isSwitchedOff)
    painter.DyeTexts(paint == ButtonPaint::Gold ? kOnGold : kOnGrey);
}
