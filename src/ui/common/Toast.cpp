#include "ui/common/Toast.h"

#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "ui/UIManager.h"

void Toast::ShowToast(const std::string& text, float duration) {
  auto& binder = UIManager::Instance().UIBinder;
  Node* toast = binder ? Views::Make("ToastUIView", binder->PopupCavas.Get()) : nullptr;
  if (!toast) return;
  toast->GetInChildren<Text>()->SetText(text);
  Tween::Alpha(toast->GetOrAdd<CanvasGroup>(), 0, 0.15f).Delay(duration).OnComplete([toast] {
    toast->Destroy();
  });
}
