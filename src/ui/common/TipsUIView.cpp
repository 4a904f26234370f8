#include "ui/common/TipsUIView.h"

void TipsUIView::OnStart() {
  contentText->SetText(Content);
  okBtn->OnClick([this] {
    if (OKAction) OKAction();
  });
}
