#include "ui/common/BuyConfirmView.h"

#include "ui/common/NetLoadingUI.h"

void BuyConfirmView::WhenChosen(UIContext* dialog, ElementHost* opener,
                                std::function<void(int32_t, int64_t)> buy, Ref<Button> button) {
  auto confirm = opener->WhileOpen([buy, button](int32_t configId, int64_t count) {
    NetLoadingUI::RunFor(button, [&] { buy(configId, count); });
  });
  dialog->OnViewCreatedCallback.Set(opener, [confirm](UIView* view) {
    dynamic_cast<BuyConfirmView&>(*view).BuyConfirmCallback.Add(confirm);
  });
}
