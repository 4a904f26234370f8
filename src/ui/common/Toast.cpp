#include "ui/common/Toast.h"

#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/utils/Loading.h"
#include "ui/UIManager.h"

namespace {

constexpr float kLeaveTime = 0.08f, kGap = 12;

Node* PopupCanvas() {
  auto& binder = UIManager::Instance().UIBinder;
  return binder ? binder->PopupCavas.Get() : nullptr;
}

}  // namespace

void Toast::ShowToast(const std::string& text, float duration) {
  Node* canvas = PopupCanvas();
  if (!canvas) return;
  Node* toast = Views::Make("ToastUIView", canvas);
  if (!toast) return;
  auto* content = toast->GetInChildren<Text>();
  content->SetText(text);
  // Earlier toasts move up to make room.
  Vec2 up{0, content->node->Parent()->Size().y + kGap};
  for (Node* each : canvas->Children())
    if (each != toast && each->Name() == toast->Name())
      each->SetAnchoredPosition(each->AnchoredPosition() + up);
  Tween::Alpha(toast->GetOrAdd<CanvasGroup>(), 0, kLeaveTime).Delay(duration).OnComplete([toast] {
    toast->Destroy();
  });
}

void Toast::ShowNotOpen() { Show("Common/not_open_yet"); }

void Toast::ShowStartFightLogo(Vec3 position) {
  if (Node* canvas = PopupCanvas())
    Utils::LoadPrefab("StartFightingLogoAnimUIView", canvas, position);
}
