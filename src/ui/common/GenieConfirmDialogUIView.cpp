/*
 * A confirmation whose outcome travels through callbacks. Warn opens it and sets the callbacks
 * once the view exists. OnShow fills in the texts and stores the check box mode, which OnStart
 * then applies, so OnShow has to run first. Confirm reports the box, runs the action and closes.
 */
#include "ui/common/GenieConfirmDialogUIView.h"

#include "engine/base/Utf8.h"
#include "engine/ui/Button.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"

SCREEN_SOURCE(GenieConfirmDialogUI)

UIContext* GenieConfirmDialogUIView::Warn(ElementHost* opener, const std::string& question,
                                          bool& dontAskAgain, std::function<void()> action) {
  auto* dialog = UIManager::Instance().Open<GenieConfirmDialogUIContext>(question, Box::Unticked);
  // The tapped button is taken now, during the opener's tap. When the action runs, the current tap
  // is the one on the dialog.
  auto confirm = opener->WhileOpen(
      [button = Ref<Button>(Button::Tapped()), action] { NetLoadingUI::RunFor(button, action); });
  // The flag is captured by reference, so the caller's variable must outlive the dialog. It is
  // written on confirming only.
  dialog->OnViewCreated(opener, [confirm, &dontAskAgain](GenieConfirmDialogUIView* view) {
    view->onCheckCallback = [&dontAskAgain](bool isTicked) { dontAskAgain = isTicked; };
    view->confirmCallback = confirm;
  });
  return dialog;
}

void GenieConfirmDialogUIView::OnShow(std::string text, Box box, std::string icon,
                                      std::string amount) {
  Content->SetText(text);
  cost->SetActive(!icon.empty() && !amount.empty());
  CostIcon->SetSprite(icon);
  DiamondText->SetText(amount);
  isCheck = int32_t(box);
}

void GenieConfirmDialogUIView::OnStart() {
  // The mode is the number of a Box: 0 hides the check box, 1 shows it empty, 2 shows it ticked.
  // Any other number closes the dialog.
  if (isCheck < 0 || isCheck > 2) return Close();
  if (isTooDear) DiamondText->SetColor(GetValue<Color>("tooDear"));
  if (onCheckBoxTextSetCallback) onCheckBoxTextSetCallback(CheckBoxText);
  CheckBox->node->SetActive(isCheck > 0);
  CheckBox->SetOnSilently(isCheck == 2);
  confirmBtn->OnClick([this] { Confirm(); });
}

void GenieConfirmDialogUIView::Confirm() {
  if (onCheckCallback) onCheckCallback(CheckBox->IsOn());
  if (confirmCallback) confirmCallback();
  Close();
}
