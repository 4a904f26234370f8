/*
 * Passes the choice made in a quantity dialog on to its opener, once the dialog's view exists.
 */
#include "ui/common/BuyConfirmView.h"

void BuyConfirmView::WhenChosen(UIContext* dialog, ElementHost* opener,
                                std::function<void(int32_t, int64_t)> buy) {
  dialog->OnViewCreatedCallback.Set(opener, [confirm = opener->WhileOpen(buy)](UIView* view) {
    dynamic_cast<BuyConfirmView&>(*view).BuyConfirmCallback.Add(confirm);
  });
}
