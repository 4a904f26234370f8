/*
 * Shows a message whose button first closes the panel and then runs the callback, if there is one;
 * the sample screen uses it to close itself.
 */
#include "features/alliancewar/MessagePanel.h"

#include "foundation/utils/Localize.h"

COMPONENT_SOURCE(MessagePanel)
SCREEN_SOURCE(MessagePanelSample)

void MessagePanel::Show(const std::string& message, std::function<void()> confirmCallback) {
  descriptionLabel->SetText(message);
  confirmBtn->OnClick([this, confirmCallback] {
    OnClickClose();
    if (confirmCallback) confirmCallback();
  });
}

void MessagePanelSampleView::OnStart() {
  WarPanel::Spawn<MessagePanel>(node)->Show(Localize("Guild/war_no_match"), [this] { Close(); });
}
