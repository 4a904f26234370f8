#pragma once

#include <vector>

#include "engine/ui/Graphic.h"
#include "engine/ui/TextInput.h"

ENUM(ButtonPaint, Own, Gold, Grey)

// Paints the button that it stands on: gold while it gives something for nothing, grey while it
// can't do anything yet. A grey one still takes taps, and its screen then says what is missing.
// `Own` is the look of the view.
class ButtonLook : public Component {
  COMPONENT(ButtonLook, Component, paint, shown, isChosen, isPayable, own)
 public:
  void Show(ButtonPaint value);
  // Whether the player has made the choice that the button confirms. Until then it is grey.
  void ShowChosen(bool value);
  // Whether the player can pay its price. A PriceLabel on the button tells that by itself.
  void ShowPayable(bool value);
  bool IsGrey() const { return shown == ButtonPaint::Grey; }

 protected:
  void OnDrawSubtree(Painter& painter) override;

 private:
  void Repaint();

  ButtonPaint paint{}, shown{};
  bool isChosen = true, isPayable = true;
  SpriteRef own;
};

// Keeps the button around it grey while one of the fields is empty:
//
//   <ButtonPrimary name="btnRedeem" ...><_NeedsText fields="codeInput"/></ButtonPrimary>
class NeedsText : public Component {
  COMPONENT(NeedsText, Component, fields)
 protected:
  void OnFrame() override;

 private:
  std::vector<Ref<TextInput>> fields;
};
