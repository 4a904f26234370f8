#pragma once

#include "engine/ui/Button.h"
#include "features/alliancewar/lanes/WarPanel.h"
#include "ui/UIContext.h"

// A message over a screen of the alliance war, which the player can confirm.
class MessagePanel : public WarPanel {
  COMPONENT(MessagePanel, WarPanel)
 public:
  void Show(const std::string& message, std::function<void()> confirmCallback = {});

 private:
  Element<Text> descriptionLabel{this, "descriptionLabel"};
  Element<Button> confirmBtn{this, "confirmBtn"};
};

// Holds a MessagePanel for the gallery, which draws only screens.
class MessagePanelSampleView : public UIView {
  COMPONENT(MessagePanelSampleView, UIView)
 protected:
  void OnStart() override;
};
SCREEN(MessagePanelSample)
