/*
 * Chooses a button's picture and text colour from the requested paint and two conditions, chosen
 * and payable. Each setter stores its value and calls Repaint, which swaps the sprite only when
 * the result changes. NeedsText sets the chosen condition from its text fields on each frame.
 */
#include "ui/widgets/ButtonLook.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(ButtonLook)
COMPONENT_SOURCE(NeedsText)

constexpr Color kOnGold = Color::Hex(0x5A2D00), kOnGrey = Color::Hex(0x6B5F88);

void ButtonLook::Show(ButtonPaint value) {
  paint = value;
  Repaint();
}

void ButtonLook::ShowChosen(bool value) {
  isChosen = value;
  Repaint();
}

void ButtonLook::ShowPayable(bool value) {
  isPayable = value;
  Repaint();
}

void ButtonLook::Repaint() {
  // Grey wins over the requested paint, which stays stored: Gold on a button that can't be paid
  // shows Grey, and Gold returns with the means to pay.
  ButtonPaint wanted = isChosen && isPayable ? paint : ButtonPaint::Grey;
  if (shown == wanted) return;
  auto* picture = node->Get<Image>();
  // The view's sprite must be saved before it is replaced, or Own couldn't bring it back.
  if (shown == ButtonPaint::Own) own = picture->Sprite();
  shown = wanted;
  switch (shown) {
    case ButtonPaint::Own: return picture->SetSprite(own);
    case ButtonPaint::Gold: return picture->SetSprite("button_primary");
    case ButtonPaint::Grey: return picture->SetSprite("button_primary_off");
  }
}

void ButtonLook::OnDrawSubtree(Painter& painter) {
  // A dye that is already set on the painter takes precedence over the button's text colours.
  bool isSwitchedOff = painter.TextDye().has_value();
  if (shown != ButtonPaint::Own && !isSwitchedOff)
    painter.DyeTexts(shown == ButtonPaint::Gold ? kOnGold : kOnGrey);
}

void NeedsText::OnFrame() {
  // Inactive fields don't count, and one with only blanks counts as empty.
  bool isAnyEmpty = std::ranges::any_of(
      fields, [](auto& field) { return field->Active() && Utf8::Trim(field->GetText()).empty(); });
  node->GetInParents<ButtonLook>()->ShowChosen(!isAnyEmpty);
}
