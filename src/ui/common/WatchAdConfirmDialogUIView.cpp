#include "ui/common/WatchAdConfirmDialogUIView.h"

#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

void WatchAdConfirmDialogUIView::OnShow(const Arguments& arguments) {
  Content->SetText(arguments.Get<std::string>(0));
  auto id = arguments.Get<std::string>(1), count = arguments.Get<std::string>(2);
  bool priced = !id.empty() && !count.empty();
  DiamondText->node->SetActive(priced);
  CostIcon->node->SetActive(priced);
  if (!priced) return;
  DiamondText->SetText(count);
  int32_t item = 0;
  if (Utf8::ParseNumber(id, item))
    if (auto& row = Lookup<PropsConfig>(item)) CostIcon->SetSprite(row->Icon);
}

bool WatchAdConfirmDialogUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "Confirm") {
    if (confirmCallback) confirmCallback();
    Close();
  } else if (operation == "Watch") {
    auto reward = WhileOpen([this] {
      if (cancelCallback) cancelCallback();
      Close();
    });
    if (!ShowVideo || !ShowVideo(reward))
      Toast::ShowToast(Texts::Get("Common", "ads_not_available"));
  } else {
    return UIView::Invoke(operation, argument);
  }
  return true;
}
