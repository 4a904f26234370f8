#include "foundation/utils/Toasts.h"

#include "engine/anim/Tween.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"

void Utils::ShowToastIn(Node* parent, const std::string& text, float duration) {
  constexpr float kLeaveTime = 0.08f, kGap = 12;
  if (!parent || text.empty()) return;  // a server may refuse without a message
  Node* toast = Views::Make("ToastUIView", parent);
  if (!toast) return;
  auto* content = toast->GetInChildren<Text>();
  content->SetText(text);
  // Earlier toasts move up to make room.
  Vec2 up{0, content->node->Parent()->Size().y + kGap};
  for (Node* each : parent->Children())
    if (each != toast && each->Name() == toast->Name())
      each->SetAnchoredPosition(each->AnchoredPosition() + up);
  Tween::Alpha(toast->GetOrAdd<CanvasGroup>(), 0, kLeaveTime).Delay(duration).OnComplete([toast] {
    toast->Destroy();
  });
}
