#include "field/battlefield/FieldMonster.h"

#include "battle/bodies/BattleEffects.h"
#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Numbers.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(FieldMonster)

namespace {

constexpr int kMonsterBody = 0, kFlinch = 1;
constexpr float kEntrance = 0.2f, kEntranceDelay = 0.05f, kDepth = 20;
constexpr float kFall = 0.4f, kFallDelay = 0.3f;
constexpr float kNumberRise = 115;
constexpr float kBossSize = 0.74f;  // the kings are drawn so tall that they would hide their bar
constexpr float kMaxTopOffsetY = 0.7f;

}  // namespace

FieldMonster::FieldMonster() : numbers([this] { return number->Clone(number->Parent()); }) {}

void FieldMonster::OnCreate() {
  place = body->AnchoredPosition();
  barPlace = bar->AnchoredPosition();
  bar->SetActive(false);
  figure->State().onComplete.Add([this](auto& event) {
    if (event.track == kFlinch) figure->State().Clear(kFlinch);
  });
}

int64_t FieldMonster::MaxHealth() const { return healthBar->getMaxHp(); }

void FieldMonster::ShowHealth() {
  healthText->SetText(Utils::NumberToString(healthBar->getCurrentHp()));
}

// A boss has its bar at the highest place allowed, and no other monster's is higher.
void FieldMonster::PlaceHealthBar() {
  bar->SetAnchoredPosition(barPlace + Vec2{0, look.barHeight});
  float maxTopY = topMarker->Position().y - kMaxTopOffsetY;
  Vec3 position = bar->Position();
  if (look.isBoss || position.y > maxTopY) bar->SetPosition({position.x, maxTopY, position.z});
  bar->SetActive(true);
}

void FieldMonster::Hide() {
  stands = false;
  body->SetActive(false);
  bar->SetActive(false);
}

Routine FieldMonster::Enter(Look newLook, int64_t health) {
  look = std::move(newLook);
  body->SetActive(true);
  stands = false;
  Tweens::StopAll(body);
  Tweens::StopAll(figure);

  figure->SetFigure(look.figure, true);
  figure->node->SetLocalScale(look.isBoss ? kBossSize : 1);
  figure->State().Play(kMonsterBody, look.idle, true);
  figure->SetColor(look.tint);
  body->SetLocalScale(look.scale);
  body->SetAnchoredPosition(place - Vec2{0, kDepth});
  Tween::AnchoredPosition(body.Get(), place, kEntrance).Delay(kEntranceDelay);

  nameText->SetText(look.name);
  bossImage->SetActive(look.isBoss);
  healthBar->setMaxHealth(health);
  ShowHealth();
  PlaceHealthBar();

  co_await Seconds(kEntranceDelay + kEntrance);
  stands = true;
}

void FieldMonster::TakeHit(int64_t damage) {
  healthBar->damage(damage);
  ShowHealth();
  stands = healthBar->getCurrentHp() > 0;

  auto scale = [this](float part) { return Tween::Scale(body.Get(), look.scale * part, 0.1f); };
  Tween::Sequence(body.Get()).Then(scale(0.95f)).Then(scale(1.05f)).Then(scale(1));
  BattleEffects::Flush(figure, look.tint);
  figure->State().Play(stands ? kFlinch : kMonsterBody, stands ? "Hit" : "death", false);
  if (!stands) AudioManager::Instance().PlaySound(Sound::Fall, true);
  Start(ShowDamageNumber(damage));
}

Routine FieldMonster::ShowDamageNumber(int64_t damage) {
  Ref<Node> shown = numbers.Take();
  shown->Get<Text>()->SetText("-" + Utils::NumberToString(damage, 3));
  // The numbers are scattered, so that those of quick hits don't cover each other.
  Vec2 from = number->AnchoredPosition() + Vec2{Random::Range(-60.f, 60.f), 0};
  shown->SetAnchoredPosition(from);
  shown->SetLocalScale(0.5f);
  Tween::Scale(shown, 1, 0.1f).Ease(Ease::OutBack);
  Tween::AnchoredPosition(shown, from + Vec2{0, kNumberRise}, 0.3f).Delay(0.1f);
  co_await Seconds(0.4);
  numbers.Return(shown.Get());
}

Routine FieldMonster::Fall() {
  Tween::Scale(body.Get(), 0, kFall).Delay(kFallDelay);
  Tween::Alpha(Ref<Graphic>(figure.Get()), 0, kFall).Delay(kFallDelay);
  co_await Seconds(kFallDelay);
  bar->SetActive(false);
  co_await Seconds(kFall);
}
