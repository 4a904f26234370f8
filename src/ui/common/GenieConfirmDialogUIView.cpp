#include "ui/common/GenieConfirmDialogUIView.h"

#include "engine/base/Utf8.h"

void GenieConfirmDialogUIView::OnShow(const Arguments& arguments) {
  size_t count = arguments.Count();
  Content->SetText(arguments.Get<std::string>(0));
  std::string icon, amount;
  if (count > 2) {
    icon = arguments.Get<std::string>(1);
    amount = arguments.Get<std::string>(2);
  }
  cost->SetActive(!icon.empty() && !amount.empty());
  CostIcon->SetSprite(icon);
  DiamondText->SetText(amount);
  if (count == 2 || count == 4) Utf8::ParseNumber(arguments.Get<std::string>(count - 1), isCheck);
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
