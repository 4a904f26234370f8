#include "ui/common/GenieConfirmDialogUIView.h"

#include "engine/base/Utf8.h"

SCREEN_ARGUMENTS(GenieConfirmDialogUI)

void GenieConfirmDialogUIView::OnShow(std::string text, Box box, std::string icon,
                                      std::string amount) {
  Content->SetText(text);
  cost->SetActive(!icon.empty() && !amount.empty());
  CostIcon->SetSprite(icon);
  DiamondText->SetText(amount);
  isCheck = int32_t(box);
}

void GenieConfirmDialogUIView::OnStart() {
  if (isCheck < 0 || isCheck > 2) return Close();
  if (onCheckBoxTextSetCallback) onCheckBoxTextSetCallback(CheckBoxText);
  CheckBox->node->SetActive(isCheck > 0);
  CheckBox->SetOnSilently(isCheck == 2);
}

bool GenieConfirmDialogUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation != "Confirm") return UIView::Invoke(operation, argument);
  if (onCheckCallback) onCheckCallback(CheckBox->IsOn());
  if (confirmCallback) confirmCallback();
  Close();
  return true;
}
