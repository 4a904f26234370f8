#include "ui/common/TipsUIView.h"

#include "ui/UIManager.h"

void TipsUIView::OnStart() {
  contentText->SetText(Content);
  okBtn->OnClick([this] {
    if (OKAction) OKAction();
  });
}

Routine TipsUIView::Ask(std::string text) {
  auto read = std::make_shared<bool>(false);
  UIManager::Instance().Open<TipsUIContext>(text)->OnViewCreatedCallback = [read](UIView* view) {
    static_cast<TipsUIView*>(view)->OKAction = [read, view] {
      *read = true;
      view->Close();
    };
  };
  auto over = [read] { return *read; };
  co_await Until(over);
}
