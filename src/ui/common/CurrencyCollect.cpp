#include "ui/common/CurrencyCollect.h"

#include <cmath>

#include "engine/anim/Tween.h"
#include "engine/base/Random.h"

void CurrencyCollect::BoombToCollectCurrency(int32_t amount, Vec3 target,
                                             std::function<void()> onEnd) {
  node->SetActive(true);
  if (IsPlaying()) return;
  int32_t sets = maxCurrency > 0 ? amount / maxCurrency : 0;
  int32_t count = int32_t(std::clamp<int64_t>(int64_t(sets) * maxIcon, minIcon, maxIcon));
  ani = Start(Burst(count, target, std::move(onEnd)));
}

void CurrencyCollect::StopAni() {
  if (!IsPlaying()) return;
  ani.Stop();
  parentOfCurrency->Destroy();
}

Routine CurrencyCollect::Burst(int32_t count, Vec3 target, std::function<void()> onEnd) {
  parentOfCurrency = Node::Make("parentOfCurrency", node);
  parentOfCurrency->MakeRect();
  for (int32_t i = 0; i < count; ++i) {
    Node* icon = iconTemplate->node->Clone(parentOfCurrency.Get());
    icon->SetActive(true);
    icon->SetLocalPosition({0, 0, Random::Value()});
    icon->SetLocalScale(icon->LocalScale() * Random::Range(0.8f, 1.f));
    Throw(icon);
  }
  co_await Seconds(timeToBoom + timeToStop);
  for (Node* icon : parentOfCurrency->Children())
    Tween::Position(icon, target, timeToCollect * 0.8f)
        .Delay(Random::Range(0.f, 0.2f) * timeToCollect)
        .Ease(Ease::InQuad);
  co_await Seconds(timeToCollect);
  parentOfCurrency->Destroy();
  if (onEnd) onEnd();
}

void CurrencyCollect::Throw(Node* icon) const {
  Vec3 from = icon->Position(), to = from;
  to.x += range * Random::Range(-1.f, 1.f) * std::sqrt(Random::Value());
  Vec3 top = (from + to) * 0.5f;
  top.y = from.y + std::abs(to.x - from.x) * Random::Range(0.5f, 0.8f);
  // It bounces once where it lands.
  Vec3 bounce = to, rest = to;
  bounce.x += (to.x - from.x) * 0.06f;
  bounce.y += 0.1f;
  rest.x += (to.x - from.x) * 0.1f;
  Tween::Sequence(icon)
      .Then(Tween::Path(icon, {top, to}, timeToBoom * Random::Range(0.6f, 0.8f), true)
                .Ease(Ease::Linear))
      .Then(Tween::Position(icon, bounce, 0.1f).Ease(Ease::OutQuad))
      .Then(Tween::Position(icon, rest, 0.06f).Ease(Ease::InQuad))
      .Delay(timeToBoom * Random::Range(0.f, 0.2f));
}

void CurrencyFloatCount::Play(int32_t amount, std::function<void()> onEnd) {
  Node* shown = countText->node->Clone(node);
  shown->Get<Text>()->SetText("+" + std::to_string(amount));
  shown->SetActive(true);
  shown->SetLocalPosition({});
  Tween::Sequence(shown)
      .Wait(0.1f)
      .Then(Tween::LocalY(shown, toY, 0.2f))
      .Wait(0.2f)
      .Then(Tween::Scale(shown, 0, 0.1f))
      .OnComplete([shown, onEnd] {
        shown->Destroy();
        if (onEnd) onEnd();
      });
}
