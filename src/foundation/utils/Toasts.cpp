#include "foundation/utils/Toasts.h"

#include <algorithm>
#include <ranges>

#include "engine/anim/Tween.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/utils/TextExtension.h"

namespace {

// Counts bytes, of which a Chinese character has three and takes as much longer to read.
float ReadingTime(const std::string& text) {
  return std::max(2.f, 0.4f + 0.04f * float(text.size()));
}

// Whatever a server sends, most of the game stays in sight.
void SetToastText(Text& label, float mostHeight, const std::string& text) {
  label.SetText(text);
  float width = label.node->Size().x;
  if (label.PreferredSize(width).y <= mostHeight) return;
  auto counts = std::views::iota(size_t(0), label.Laid().CharacterCount());
  auto fits = [&](size_t count) {
    TextExtension::SetTextWithEllipsis(&label, text, count);
    return label.PreferredSize(width).y <= mostHeight;
  };
  fits(*std::ranges::partition_point(counts, fits) - 1);
}

}  // namespace

void Utils::ShowToastIn(Node* parent, const std::string& text, float duration,
                        std::vector<SpriteRef> pictures) {
  constexpr float kLeaveTime = 0.08f, kGap = 12, kMargins = 64;
  constexpr float kRoomAbove = 180;     // between the toast of the view and the edge of the screen
  if (!parent || text.empty()) return;  // a server may refuse without a message
  Node* toast = Views::Make("ToastUIView", parent);
  if (!toast) return;
  toast->GetInChildren<Text>()->SetSprites(std::move(pictures));
  SetToastText(*toast->GetInChildren<Text>(), Screen::Size().y / 3 - kMargins, text);
  // Earlier toasts stand above it, the oldest on top, and one that says the same is replaced.
  float height = 0;
  for (Node* each : std::views::reverse(std::vector<Node*>(parent->Children()))) {
    if (each == toast || each->Name() != toast->Name()) continue;
    auto* content = each->GetInChildren<Text>();
    if (content->GetText() == text) {
      each->Destroy();
      continue;
    }
    height += content->node->Parent()->Size().y + kGap;
    if (height > kRoomAbove) {
      each->Destroy();
    } else {
      each->SetAnchoredPosition({0, height});
    }
  }
  Tween::Alpha(toast->GetOrAdd<CanvasGroup>(), 0, kLeaveTime)
      .Delay(std::max(duration, ReadingTime(text)))
      .OnComplete([toast] { toast->Destroy(); });
}
