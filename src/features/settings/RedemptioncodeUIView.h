#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"

// Sends a gift code. The server checks it, and announces the gift with a push.
class RedemptioncodeUIView : public UIView {
  COMPONENT(RedemptioncodeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void SendCode();

  Element<TextInput> CodeInputField{this, "CodeInputField"};
  Element<Button> OKBtn{this, "OKBtn"};
};
SCREEN(RedemptioncodeUI, .Layer = UILayer::Top)
