/*
 * Asks the player to confirm or cancel and hands the choice to the answer given in OnShow. The
 * quick gain dialog shares the buttons and the answer, and adds an amount.
 */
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

void DragonAlertUIView::OnStart() {
  btnCancel->OnClick([this] { Finish(false); });
  btnConfirm->OnClick([this] { Finish(true); });
}

void DragonAlertUIView::Finish(bool isConfirmed) {
  // The answer is emptied before it runs, so a second tap can't run it again. Without an answer
  // the dialog just closes.
  if (auto callback = std::exchange(answer, nullptr)) callback(isConfirmed);
  Close();
}

void DragonQuickGainAlertUIView::OnShow(int64_t quickGain, Valley::Answer callback) {
  txtQuickGain->SetText(Format("+{0}", quickGain));
  answer = std::move(callback);
}
