#include "battle/bodies/BattleTexts.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"

COMPONENT_SOURCE(TextStack)
COMPONENT_SOURCE(TalentBattleText)
COMPONENT_SOURCE(TalentBattleUI)

namespace {

// Remembers the motion of a text that is used again and again.
class ReusedText : public Component {
  COMPONENT(ReusedText, Component)
 public:
  Tween motion;
};
COMPONENT_SOURCE(ReusedText)

Tween PopAndRise(Node* text, float scale, float endY, float speed, float delay) {
  text->SetActive(true);
  auto* group = text->GetOrAdd<CanvasGroup>();
  group->SetAlpha(1);
  return Tween::Sequence(text)
      .Wait(delay)
      .Then(Tween::Scale(text, scale, 0.1f / speed).Ease(Ease::OutCubic))
      .Then(Tween::Scale(text, 1.f, 0.1f / speed))
      .Then(Tween::LocalY(text, endY, 0.4f / speed).Ease(Ease::InQuad))
      .With(Tween::Alpha(Ref(group), 0, 0.4f / speed).Ease(Ease::InQuart));
}

void PopOnce(Node* text, float speed, float moveY, float delay) {
  PopAndRise(text, 1.5f, text->LocalPosition().y + moveY, speed, delay).OnComplete([text] {
    text->Destroy();
  });
}

}  // namespace

void TransformExtension::BattleTextShow(Node* text, float speed, float delay) {
  PopOnce(text->Clone(text->Parent()), speed, kTextRise, delay);
}

void TransformExtension::BattleTextShowAndDestory(Node* text, float speed, float moveY) {
  PopOnce(text, speed, moveY, 0);
}

void UITransformExtension::BattleUITextShow(Node* text, float speed) {
  constexpr float kEndY = 250;
  Tween& motion = text->GetOrAdd<ReusedText>()->motion;
  motion.Finish();
  Vec3 home = text->LocalPosition();
  motion = PopAndRise(text, 2, kEndY, speed, 0).OnComplete([text, home] {
    text->SetLocalPosition(home);
    text->SetActive(false);
  });
}

void TextStack::OnLateFrame() {
  float floor = std::numeric_limits<float>::lowest();
  for (int i = node->ChildCount() - 1; i >= 0; --i) {
    Node* text = node->Child(i);
    if (!text->ActiveSelf()) continue;
    float half = text->Size().y * text->LocalScale().y / 2;
    Vec3 place = text->LocalPosition();
    place.y = std::max(place.y, floor + half);
    text->SetLocalPosition(place);
    floor = place.y + half;
  }
}
