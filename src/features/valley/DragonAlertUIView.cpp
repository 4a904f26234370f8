#include "features/valley/DragonAlertUIView.h"

#include "engine/base/Format.h"
#include "ui/common/NetLoadingUI.h"

SCREEN_SOURCE(DragonAlertUI)
SCREEN_SOURCE(DragonQuickGainAlertUI)

Valley::Answer Valley::WhenConfirmed(std::function<void()> request) {
  return [opener = Ref<Button>(Button::Tapped()), request](bool isConfirmed) {
    if (isConfirmed) NetLoadingUI::RunFor(opener, request);
  };
}

void DragonAlertUIView::OnShow(std::string message, Valley::Answer callback) {
  txtContent->SetText(message);
  answer = std::move(callback);
}

bool DragonAlertUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation != "Confirm" && operation != "Cancel") return UIView::Invoke(operation, argument);
  if (auto callback = std::exchange(answer, nullptr)) callback(operation == "Confirm");
  Close();
  return true;
}

void DragonQuickGainAlertUIView::OnShow(int64_t quickGain, Valley::Answer callback) {
  txtQuickGain->SetText(Format("+{0}", quickGain));
  answer = std::move(callback);
}
