/*
 * Fills a notice with its text and lets a coroutine wait for the tap on its button.
 */
#include "ui/common/TipsUIView.h"

#include "engine/scene/Answer.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(TipsUI)

void TipsUIView::OnStart() {
  contentText->SetText(Content);
  // `OKAction` is read at the tap, so Ask can still set it afterwards.
  okBtn->OnClick([this] {
    if (OKAction) OKAction();
  });
}

Routine TipsUIView::Ask(std::string text) {
  Answer<bool> read;
  UIManager::Instance().Open<TipsUIContext>(text)->OnViewCreated(nullptr, [read](TipsUIView* view) {
    view->OKAction = [read, view] {
      read(true);
      view->Close();
    };
  });
  co_await read.Come();
}
