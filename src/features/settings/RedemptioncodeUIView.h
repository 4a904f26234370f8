#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"

struct AssertUpdate;

// Sends a gift code, which the server checks.
class RedemptioncodeUIView : public UIView {
  COMPONENT(RedemptioncodeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void SendCode();
  // A push may announce the gift, too, and then the main screen shows it.
  Routine ShowUnlessAnnounced(List<Ptr<AssertUpdate>> gift);

  Element<TextInput> CodeInputField{this, "CodeInputField"};
  Element<Button> OKBtn{this, "OKBtn"};
  bool isAnnounced = false;
};
SCREEN(RedemptioncodeUI, .Layer = UILayer::Top)
