#include "progress/guide/GuideMessageUI.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "progress/guide/GuideForms.h"
#include "progress/guide/GuideTextEffect.h"
#include "ui/support/UGUITool.h"

COMPONENT_SOURCE(GuideMessageUI)
COMPONENT_SOURCE(GuideBubble)

namespace {

constexpr float kPopSeconds = 0.2f;
constexpr float kBubbleGap = 50, kScreenMargin = 24, kCornerWidth = 72;
constexpr float kSpeakerWidth = 340, kSpeakerHeight = 360;

float OffsetOr(const std::string& text, float otherwise) {
  float offset = 0;
  return Utf8::ParseNumber(text, offset) ? offset : otherwise;
}

}  // namespace

void GuideMessageUI::SetContent(const std::string& content, float speed) {
  contentStr = content;
  TextEffect().StartTextEffext(content, speed);
}

bool GuideMessageUI::IsTextEffectFinish() const { return ContentText->GetText() == contentStr; }

GuideTextEffect& GuideMessageUI::TextEffect() const {
  return *ContentText->node->GetOrAdd<GuideTextEffect>();
}

void GuideMessageUI::PopIn() {
  node->SetLocalScale(0);
  node->SetActive(true);
  Tween::Scale(node, 1, kPopSeconds);
}

void GuideBubble::ShowAt(Node* newTarget, const GuideHint& hint) {
  if (hint.BubbleMessage.empty()) return node->SetActive(false);
  ContentText->SetText(hint.BubbleMessage);
  target = newTarget;
  wantedOffset = {OffsetOr(hint.BubbleMoveX, 0),
                  OffsetOr(hint.BubbleMoveY, node->Size().y + kBubbleGap)};
  Place();
  PopIn();
}

void GuideBubble::OnLateFrame() {
  if (target) Place();
}

void GuideBubble::Place() {
  Vec2 center = UGUITool::CalculateBounds(node->Parent(), target.Get()).Center();
  Vec2 half = node->Size() / 2;
  Vec2 room = node->Parent()->Size() / 2 - Vec2(kScreenMargin, kScreenMargin);
  Vec2 offset = wantedOffset;
  if (center.y + offset.y + kSpeakerHeight / 2 > room.y || center.y + offset.y - half.y < -room.y)
    offset.y = -offset.y;
  Vec2 place = center + offset;
  float side = place.x < 0 ? -1.f : 1.f;
  float nearest = half.x + kSpeakerWidth - room.x;
  place.x = side * std::min(std::max(std::abs(place.x), nearest), room.x - half.x);
  node->SetAnchoredPosition(place);

  float down = offset.y < 0 ? -1.f : 1.f;
  float reach = half.x - kCornerWidth;
  tail->SetAnchoredPosition({std::clamp(center.x - place.x, -reach, reach), -down * half.y});
  tail->SetLocalScale({1, down});
  speaker->SetAnchoredPosition({-side * (half.x + kSpeakerWidth / 2), 0});
  speaker->SetLocalScale({side, 1});
}
